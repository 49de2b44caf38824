/*
 * Tests that `Changes` makes each change at most once, although replies get lost. The table test
 * scripts the service: `fates` is used up by requests and `readable` by checks, while `count`
 * records the changes really made. The later tests hand the doubts of one instance to another, and
 * keep a doubt about one change apart from the next change.
 */
import { expect, it, vi } from 'vitest'
import { Changes } from './changes'
import { Refusal } from './request'

const refused = new Refusal('名称太长', true)
const lost = new Refusal('网络连接失败，请检查网络', true, true)

/** What the service makes of each request: it is done, refused, or done or not though no reply comes. */
type Fate = 'done' | 'refused' | 'unheard' | 'lost'

// Example "once, found when it can be read again": the first call sends and can't read, so it
// rejects. In the second, `read` throws before it deletes the doubt, so nothing is sent. The third
// reads 1 > 0 and returns true.
it.each<[string, Fate[], readable: boolean[], outcomes: unknown[], made: number]>([
  ['once for each that is confirmed', ['done', 'done'], [], [true, true], 2],
  ['not when it is refused', ['refused', 'done'], [], [refused, true], 1],
  ['once when only the reply got lost', ['unheard'], [true], [true], 1],
  ['at the second try when the request got lost', ['lost', 'done'], [true, true], [lost, true], 1],
  ['once, found at the second try', ['unheard'], [false, true], [lost, true], 1],
  ['once, found when it can be read again', ['unheard'], [false, false, true], [lost, lost, true], 1],
  ['at the second try, once nothing was found', ['lost', 'done'], [false, true], [lost, true], 1],
])('makes a change %s', async (_, fates, readable, outcomes, made) => {
  const changes = new Changes()
  let count = 0
  const change = async () => {
    // A request beyond the script gets undefined and fails like a lost one, without being counted.
    const fate = fates.shift()!
    count += Number(fate === 'done' || fate === 'unheard')
    if (fate !== 'done')
      throw fate === 'refused' ? refused : lost
  }
  const found = vi.fn(async () => {
    if (!readable.shift())
      throw lost
    return count > 0
  })
  for (const outcome of outcomes)
    expect(await changes.make(change, { of: '', found }).catch(error => error)).toBe(outcome)
  expect(count).toBe(made)
  // A flag left over would mean that fewer checks ran than planned.
  expect(readable).toEqual([])
})

it('looks first when the page has ended before the reply', async () => {
  const doubts = new Set<string>()
  void new Changes(doubts).make(() => new Promise(() => {}), { of: '重做7', found: vi.fn() })
  const change = vi.fn()
  // The new instance shares only the set, like a page after a reload.
  expect(await new Changes(doubts).make(change, { of: '重做7', found: async () => true })).toBe(true)
  expect(change).not.toHaveBeenCalled()
  expect(doubts.size).toBe(0)
})

it('makes a change at once, whatever became of another', async () => {
  const changes = new Changes()
  // Resolves to undefined, which `make` passes on instead of sending, because only false allows
  // another request.
  const seen = async () => {}
  await expect(changes.make(() => Promise.reject(lost), { of: '撤销7', found: () => Promise.reject(lost) })).rejects.toBe(lost)
  const change = vi.fn(async () => {})
  expect(await changes.make(change, { of: '重做8', found: seen })).toBe(true)
  expect(change).toHaveBeenCalledOnce()
  // The first one is still to be cleared up.
  expect(await changes.make(change, { of: '撤销7', found: seen })).toBeUndefined()
  expect(change).toHaveBeenCalledOnce()
})
