// @vitest-environment client
import type { HomeworkSubmission, ThroughSubmission } from '@/config/service'
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it, vi } from 'vitest'
import { student } from '@/api'
import { useStore } from '@/store'
import { Refusal } from '@/utils/request'
import { handInEarlier } from './earlierResults'
import { handIn, keep } from './submission'

/**
 * Vitest moves `vi.mock` above the other code, so the list that its factory uses must be hoisted
 * too. Toasts and alerts both add their last argument, which is the message.
 */
const told = vi.hoisted(() => [] as string[])
vi.mock('@/utils/notice', () => {
  const tell = (...words: string[]) => told.push(words.at(-1)!)
  return { toast: tell, alert: tell }
})

/** What becomes of the next results; all others are taken. One that is unheard is taken, but its reply gets lost. */
let replies: ('refused' | 'lost' | 'unheard')[]
let homework: HomeworkSubmission[]
let stages: ThroughSubmission[]
/** The homework that the child still has. */
let running: number[]

/**
 * Plays the service for one result and uses up one planned reply. “refused” and “lost” throw
 * before the result is stored, “unheard” stores it and then throws. Without a planned reply, the
 * result is stored and the call succeeds.
 */
async function take<Sent>(list: Sent[], sent: Sent) {
  const reply = replies.shift()
  if (reply === 'refused')
    throw new Refusal('找不到该作业', true, false, true)
  if (reply !== 'lost')
    list.push(sent)
  // “lost” and “unheard” throw the same error, so the sender can't tell from it whether the result
  // has arrived.
  if (reply)
    throw new Refusal('网络连接失败，请检查网络', true, true)
  return { done: 0 } as never
}

beforeEach(() => {
  setActivePinia(createPinia())
  told.length = 0
  replies = []
  homework = []
  stages = []
  running = [5]
  // This writes to the store, so it must come after the new Pinia is active.
  as('anna')
  // Results are sent with text ids, but `handIn` compares the ids in this reply with numeric task
  // ids. Without the conversion it wouldn't recognize a task that has already arrived.
  vi.spyOn(student, 'getStudentHomework').mockImplementation(async () => ({
    done: 0,
    studentSubHomework: homework.map(run => ({ ...run, sub_homework_id: Number(run.sub_homework_id) })),
  }) as never)
  vi.spyOn(student, 'postStudentHomework').mockImplementation(sent => take(homework, sent))
  vi.spyOn(student, 'getStudentHomeworks').mockImplementation(async () => ({ list: { total: running.length, data: running.map(id => ({ id })) } }) as never)
  vi.spyOn(student, 'studentThrough').mockImplementation(async () => ({ list: { last_page: 1, data: [{ id: 1, subThrough: [{ id: 2 }], studentThrough: [...stages] }] } }) as never)
  // From 60% on, a run earns one star. `run` has one right answer and no wrong one, so it earns
  // that star.
  vi.spyOn(student, 'getStarRange').mockResolvedValue({ through_star: [{ rate: 60, star: 1 }] })
  vi.spyOn(student, 'sumbitStudentThrough').mockImplementation(sent => take(stages, sent))
})

function as(account: string) {
  useStore().userInfo = { userInfo: { account } } as never
}

const run = (duration: number) => ({ duration, correct_count: 1, incorrect_count: 0, student_homework_content: { userAnswers: ['3'], userAnswers1: [] } })
const tasks = () => keep('加法', { homework: 5, tasks: [6, 7] }, [run(10), run(20)])
const stage = () => keep('闯关', { stage: 1, subStage: 2 }, [run(10)])
/**
 * Homework comes before stages here, whatever the order of arrival. Homework ids are text, and
 * stage ids are numbers.
 */
const arrived = () => [...homework.map(sent => sent.sub_homework_id), ...stages.map(sent => sent.sub_through_id)]

it.each([
  ['a homework', tasks, ['6', '7']],
  ['a stage', stage, [2]],
] as const)('sends each result of %s once, whatever becomes of the first try', async (_, begin, all) => {
  // After “unheard”, the second try must find what has arrived. For the homework it recognizes the
  // run of task 6 and sends only task 7. For the stage it counts one run with this star instead of
  // the earlier zero, and sends nothing. After the other replies, everything is sent again.
  for (const reply of ['refused', 'lost', 'unheard'] as const) {
    homework = []
    stages = []
    const own = begin()
    replies = [reply]
    await expect(handIn(own)).rejects.toThrow()
    expect(useStore().unsentResults).toHaveLength(1)
    await handIn(own)
    expect(arrived()).toEqual(all)
    expect(useStore().unsentResults).toEqual([])
  }
})

it('tells what earlier runs took, also when the new one is refused', async () => {
  await handIn(tasks())
  replies = ['refused']
  const tell = vi.fn()
  await expect(handIn(tasks(), tell)).rejects.toThrow()
  // The first run took 10 + 20 = 30 seconds. The sum is told before the new results are sent, so
  // the refusal doesn't prevent it.
  expect(tell.mock.calls).toEqual([[30]])
})

it('hands in later what a session left, for its own child only', async () => {
  tasks()
  stage()
  as('ben')
  await handInEarlier()
  expect(arrived()).toEqual([])

  as('anna')
  // As a new start reads it from the device.
  useStore().unsentResults = JSON.parse(JSON.stringify(useStore().unsentResults))
  // The result of task 6 arrives, but its reply is lost. Such an error ends the whole attempt, so
  // task 7 and the stage wait for the next call.
  replies = ['unheard']
  await handInEarlier()
  expect(arrived()).toEqual(['6'])
  await handInEarlier()
  expect(arrived()).toEqual(['6', '7', 2])
  expect(told).toEqual(['“加法”的成绩已经提交', '“闯关”的成绩已经提交'])
  await handInEarlier()
  expect(arrived()).toHaveLength(3)
})

it('gives up only what is gone, and says so', async () => {
  tasks()
  stage()
  // The service is busy.
  replies = ['refused', 'refused']
  // Both results are refused, but the service still lists the homework and the stage, so both are
  // kept.
  await handInEarlier()
  replies = ['refused']
  // If the list of homework can't be loaded either, nothing proves that the homework is gone. It
  // is kept, and the loop goes on to the stage.
  vi.mocked(student.getStudentHomeworks).mockRejectedValueOnce(new Refusal('系统繁忙', true, false, true))
  await handInEarlier()
  expect(told).toEqual(['“闯关”的成绩已经提交'])

  // Homework 5 is no longer listed, so this refusal is final: the result is dropped, and the child
  // is told.
  running = [4]
  replies = ['refused']
  await handInEarlier()
  expect(told.at(-1)).toBe('“加法”已经过期或被老师撤销，成绩不能提交了')
  expect(useStore().unsentResults).toEqual([])
})

it('keeps every run of a stage, so that the best one counts', async () => {
  keep('闯关', { stage: 1, subStage: 2 }, [run(10)])
  keep('闯关', { stage: 1, subStage: 2 }, [{ ...run(20), correct_count: 0, incorrect_count: 1 }])
  // The lost reply stops the first attempt before the second run is tried. The next call sends
  // both in the order in which they were kept, with one star and with none.
  replies = ['lost']
  expect(await handInEarlier()).toBe(false)
  expect(await handInEarlier()).toBe(true)
  expect(stages.map(({ star }) => star)).toEqual([1, 0])
})

it('hands in once, however many ask for it', async () => {
  tasks()
  // The second call gets the promise of the first one, as long as that is still under way in the
  // same session.
  expect(await Promise.all([handInEarlier(), handInEarlier()])).toEqual([true, true])
  expect(arrived()).toEqual(['6', '7'])
})

it('keeps only the latest result of the same drills', async () => {
  tasks()
  // Keeping the same homework again replaces the first result, so nothing is left for
  // `handInEarlier` to send.
  await handIn(tasks())
  await handInEarlier()
  expect(arrived()).toEqual(['6', '7'])
})
