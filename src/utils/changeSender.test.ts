/*
 * Plays a scripted service against `ChangeSender`. In the table test, each request takes the next
 * fate and each check takes the next flag, so the two arrays fix the course of events, and the
 * counter holds what the service really did. The other tests cover a reload, with two senders that
 * share one set of ids, and two different changes in one sender.
 */
import { expect, it, vi } from 'vitest'
import { ChangeSender } from './changeSender'
import { ServiceError } from './request'

const rejection = new ServiceError('名称太长', true)
/**
 * `mayHaveSucceeded` must be true for this error. Otherwise `sendOnce` would forget the change at
 * once and never call the check.
 */
const lostConnection = new ServiceError('网络连接失败，请检查网络', true, true)

/**
 * What happens to a request. "unheard": the service makes the change, but the reply is lost. "lost": the request itself
 * is lost.
 */
type Fate = 'done' | 'refused' | 'unheard' | 'lost'

// Example "finds the change before the second attempt": the first call sends, the count becomes 1,
// and the check throws, so the call rejects and the id stays. The second call checks first, finds
// 1 > 0 and returns true without using another fate.
it.each<[string, Fate[], canCheck: boolean[], expectedResults: unknown[], expectedCount: number]>([
  ['makes two changes if both are confirmed', ['done', 'done'], [], [true, true], 2],
  ['makes no change if the service rejects it, and sends the next one', ['refused', 'done'], [], [rejection, true], 1],
  ['makes the change once if only the reply is lost', ['unheard'], [true], [true], 1],
  ['sends the change again if the request was lost', ['lost', 'done'], [true, true], [lostConnection, true], 1],
  ['finds the change before the second attempt', ['unheard'], [false, true], [lostConnection, true], 1],
  ['finds the change as soon as the check works again', ['unheard'], [false, false, true], [lostConnection, lostConnection, true], 1],
  ['sends the change again if a later check doesn\'t find it', ['lost', 'done'], [false, true], [lostConnection, true], 1],
])('%s', async (_, fates, canCheck, expectedResults, expectedCount) => {
  const changes = new ChangeSender()
  let changeCount = 0
  const sendChange = async () => {
    const fate = fates.shift()!
    changeCount += Number(fate === 'done' || fate === 'unheard')
    if (fate !== 'done')
      throw fate === 'refused' ? rejection : lostConnection
  }
  const checkWasMade = vi.fn(async () => {
    if (!canCheck.shift())
      throw lostConnection
    return changeCount > 0
  })
  // The attempts must run one after another with the same id, because each depends on whether the
  // one before left it unconfirmed.
  for (const expectedResult of expectedResults)
    expect(await changes.sendOnce(sendChange, { changeId: '', checkWasMade }).catch(error => error)).toBe(expectedResult)
  expect(changeCount).toBe(expectedCount)
  expect(canCheck).toEqual([])
})

it('checks first whether the change was made if the page was closed before the reply', async () => {
  const unconfirmedChanges = new Set<string>()
  // This promise never settles, so the call can't be awaited. `sendOnce` adds the id before its
  // first `await`, so the id is already in the set on the next line.
  void new ChangeSender(unconfirmedChanges).sendOnce(() => new Promise(() => {}), { changeId: '重做7', checkWasMade: vi.fn() })
  const sendChange = vi.fn()
  expect(await new ChangeSender(unconfirmedChanges).sendOnce(sendChange, { changeId: '重做7', checkWasMade: async () => true })).toBe(true)
  expect(sendChange).not.toHaveBeenCalled()
  expect(unconfirmedChanges.size).toBe(0)
})

it('sends a change without a check, even if the reply to another change was lost', async () => {
  const changes = new ChangeSender()
  const showToUser = async () => {}
  // The check has to fail too, or the id wouldn't stay unconfirmed for the last step.
  await expect(changes.sendOnce(() => Promise.reject(lostConnection), { changeId: '撤销7', checkWasMade: () => Promise.reject(lostConnection) })).rejects.toBe(lostConnection)
  const sendChange = vi.fn(async () => {})
  expect(await changes.sendOnce(sendChange, { changeId: '重做8', checkWasMade: showToUser })).toBe(true)
  expect(sendChange).toHaveBeenCalledOnce()
  // The reply to the first change is still missing, so that change is checked and not sent again.
  expect(await changes.sendOnce(sendChange, { changeId: '撤销7', checkWasMade: showToUser })).toBeUndefined()
  expect(sendChange).toHaveBeenCalledOnce()
})
