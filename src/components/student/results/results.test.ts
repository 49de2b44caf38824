// @vitest-environment client
import type { HomeworkSubmission, ThroughSubmission } from '@/config/service'
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it, vi } from 'vitest'
import { student } from '@/api'
import { useStore } from '@/store'
import { Refusal } from '@/utils/request'
import { noteServiceTime } from '@/utils/serviceTime'
import { storage } from '@/utils/storage'
import { inTurn } from '@/utils/turns'
import { isComplete, isWithdrawn, keepResult, sendAnew, sendWaiting } from './index'
import { all } from './shelf'

const told = vi.hoisted(() => [] as string[])
vi.mock('@/utils/notice', () => {
  const tell = (...words: string[]) => told.push(words.at(-1)!)
  return { toast: tell, alert: tell }
})

/**
 * What becomes of the next results; all others are taken. One that is unheard is taken, but its reply gets lost, and after
 * one that is unseen nobody can look whether it is there, either.
 */
let replies: ('refused' | 'lost' | 'unheard' | 'unseen')[]
let unreadable: boolean
const noReply = () => new Refusal('网络连接失败，请检查网络', true, true)
function look<Seen>(seen: Seen): Seen {
  if (!unreadable)
    return seen
  unreadable = false
  throw noReply()
}
let homework: HomeworkSubmission[]
let stages: ThroughSubmission[]
/** The homework that the child still has: what is running, and what is over. */
let listed: [number[], number[]]

async function take<Sent>(list: Sent[], sent: Sent) {
  const reply = replies.shift()
  if (reply === 'refused')
    throw new Refusal('找不到该作业', true, false, true)
  if (reply !== 'lost')
    list.push(sent)
  unreadable = reply === 'unseen'
  if (reply)
    throw noReply()
  return { done: 0 } as never
}

/** Its entries are its own fields. */
const localStorageOfBrowsers = {
  getItem(key: string) {
    return (this as Record<string, unknown>)[key] ?? null
  },
  setItem(key: string, text: string) {
    Object.assign(this, { [key]: text })
  },
  removeItem(key: string) {
    delete (this as Record<string, unknown>)[key]
  },
}

beforeEach(() => {
  setActivePinia(createPinia())
  vi.stubGlobal('localStorage', Object.create(localStorageOfBrowsers))
  let turn = Promise.resolve()
  vi.stubGlobal('navigator', { ...navigator, locks: { request: (_: string, __: object, work: () => Promise<void>) => turn = turn.then(work) } })
  told.length = 0
  replies = []
  unreadable = false
  homework = []
  stages = []
  listed = [[5], []]
  as('anna')
  vi.spyOn(student, 'getStudentHomework').mockImplementation(async () => look({
    done: 0,
    studentSubHomework: homework.map(run => ({ ...run, sub_homework_id: Number(run.sub_homework_id) })),
  }) as never)
  vi.spyOn(student, 'postStudentHomework').mockImplementation(sent => take(homework, sent))
  vi.spyOn(student, 'getStudentHomeworks').mockImplementation(async ({ expired, page: at }) => {
    const page = Number(at)
    // One on each page.
    const rows = listed[expired]
    return { list: { total: rows.length, per_page: 1, data: rows.slice(page - 1, page).map(id => ({ id })) } } as never
  })
  vi.spyOn(student, 'studentThrough').mockImplementation(async () => look({ list: { last_page: 1, data: [{ id: 1, subThrough: [{ id: 2 }], studentThrough: [...stages] }] } }) as never)
  vi.spyOn(student, 'getStarRange').mockResolvedValue({ through_star: [{ rate: 60, star: 1 }] })
  vi.spyOn(student, 'sumbitStudentThrough').mockImplementation(sent => take(stages, sent))
})

function as(account: string) {
  useStore().userInfo = { userInfo: { account } } as never
}

const run = (duration: number) => ({ duration, correct_count: 1, incorrect_count: 0, student_homework_content: { userAnswers: ['3'], userAnswers1: [] } })
const tasks = () => keepResult('加法', { homework: 5, tasks: [6, 7] }, [run(10), run(20)])
const stage = () => keepResult('闯关', { stage: 1, subStage: 2 }, [run(10)])
const arrived = () => [...homework.map(sent => sent.sub_homework_id), ...stages.map(sent => sent.sub_through_id)]
const tellEarlier = vi.fn()

it.each([
  ['a homework', tasks, ['6', '7']],
  ['a stage', stage, [2]],
] as const)('sends each result of %s once, whatever becomes of the first try', async (_, begin, expected) => {
  for (const reply of ['refused', 'lost', 'unheard', 'unseen'] as const) {
    homework = []
    stages = []
    const own = begin()
    replies = [reply]
    await own.send(tellEarlier)
    expect(own.waits).toBe(reply !== 'unheard')
    await own.send(tellEarlier)
    expect(arrived()).toEqual(expected)
    expect([own.waits, all()]).toEqual([false, []])
  }
})

it('tells what earlier runs took, also when a part of the new one has arrived', async () => {
  await tasks().send(tellEarlier)
  const again = tasks()
  replies = ['unseen']
  for (const _ of [1, 2]) {
    tellEarlier.mockClear()
    await again.send(tellEarlier)
    expect(tellEarlier.mock.calls).toEqual([[30]])
  }
})

it('hands in later what a session left, for its own child only', async () => {
  tasks()
  stage()
  as('ben')
  await sendWaiting()
  expect(arrived()).toEqual([])

  as('anna')
  replies = ['unseen']
  await sendWaiting()
  expect(arrived()).toEqual(['6'])
  await sendWaiting()
  await sendWaiting()
  expect(arrived()).toEqual(['6', '7', 2])
  await vi.waitFor(() => expect(told).toEqual(['“加法”的成绩已经提交', '“闯关”的成绩已经提交']))
})

it('gives up only what is gone, and says so when nobody is busy', async () => {
  const own = tasks()
  stage()
  // The service is busy.
  replies = ['refused', 'refused']
  await sendWaiting()
  replies = ['refused']
  vi.mocked(student.getStudentHomeworks).mockRejectedValueOnce(new Refusal('系统繁忙', true, false, true))
  await sendWaiting()
  // Its time is over, and it still takes results.
  listed = [[4], [3, 5]]
  replies = ['refused']
  await sendWaiting()
  expect([own.waits, isWithdrawn(5)]).toEqual([true, false])

  listed = [[4], [3]]
  replies = ['refused']
  useStore().visibleAside = false
  await sendWaiting()
  expect([own.waits, isWithdrawn(5)]).toEqual([false, true])
  expect(told).not.toContain('“加法”已经过期或被老师撤销，成绩不能提交了')
  useStore().visibleAside = true
  await vi.waitFor(() => expect(told.at(-1)).toBe('“加法”已经过期或被老师撤销，成绩不能提交了'))
})

it('keeps every run of a stage, so that the best one counts', async () => {
  stage()
  keepResult('闯关', { stage: 1, subStage: 2 }, [{ ...run(20), correct_count: 0, incorrect_count: 1 }])
  replies = ['lost']
  await sendWaiting()
  await sendWaiting()
  expect(stages.map(({ star }) => star).sort()).toEqual([0, 1])
})

it('sends again what was on its way when the line came back, and is lost', async () => {
  tasks()
  replies = ['lost']
  void sendWaiting()
  await sendAnew()
  expect(arrived()).toEqual(['7', '6'])
})

it('hands in once, whoever asks, and the result page hears of it', async () => {
  const own = tasks()
  await Promise.all([sendWaiting(), own.send(tellEarlier), sendWaiting()])
  expect(own.waits).toBe(false)
  expect(arrived()).toEqual(['6', '7'])
})

it('sends no run after a later one of the same task', async () => {
  vi.useFakeTimers({ toFake: ['Date'] })
  keepResult('减法', { homework: 4, tasks: [1] }, [run(10)])
  tasks()
  // The first homework is on its way when the second one is done again.
  vi.mocked(student.postStudentHomework).mockImplementationOnce(async (sent) => {
    vi.advanceTimersByTime(30_000)
    keepResult('加法', { homework: 5, tasks: [7] }, [run(30)])
    return take(homework, sent)
  })
  await sendWaiting()
  await sendWaiting()
  expect(homework.map(sent => [sent.sub_homework_id, sent.duration])).toEqual([['1', 10], ['6', 10], ['7', 30]])

  // Also when the earlier one is just being sent, and takes its time.
  const first = keepResult('加法', { homework: 5, tasks: [7] }, [run(40)])
  vi.mocked(student.postStudentHomework).mockImplementationOnce(async (sent) => {
    keepResult('加法', { homework: 5, tasks: [7] }, [run(50)])
    vi.advanceTimersByTime(30_000)
    return take(homework, sent)
  })
  await first.send(tellEarlier)
  await sendWaiting()
  const [former, latter] = homework.slice(3)
  expect([former!.duration, latter!.duration, latter!.run_device]).toEqual([40, 50, former!.run_device])
  expect(latter!.run_number).toBeGreaterThan(former!.run_number!)
})

it('knows when a run was done, also when somebody has put the clock of the device right since', async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2023-05-02T08:00:00Z') })
  noteServiceTime('Thu, 02 May 2024 08:00:00 GMT')
  tasks()
  vi.setSystemTime('2024-05-02T08:10:00Z')
  noteServiceTime('Thu, 02 May 2024 08:10:00 GMT')
  await sendWaiting()
  expect(homework.map(sent => sent.ended_ago)).toEqual([600, 600])
})

it('is held up by no entry that is damaged, or that breaks the service', async () => {
  storage.setItem('beadwise-result-task-1-1-anna', '{"id":"x"')
  keepResult('减法', { homework: 4, tasks: [1] }, [run(10)])
  tasks()
  vi.mocked(student.postStudentHomework).mockImplementation(async sent => sent.sub_homework_id === '1' ? Promise.reject(new Refusal('服务出错了', true, true)) : take(homework, sent))
  await sendWaiting()
  await sendWaiting()
  expect(arrived()).toEqual(['6', '7'])
})

it('ends with its session, and finds out later what arrived', async () => {
  tasks()
  useStore().token = 'a'
  // Its reply would belong to somebody else.
  vi.mocked(student.postStudentHomework).mockImplementationOnce((sent) => {
    void take(homework, sent)
    useStore().token = 'b'
    return new Promise(() => {})
  })
  await sendWaiting()
  expect(all().map(({ target, tried }) => [target, !!tried])).toEqual([[{ homework: 5, task: 7 }, false], [{ homework: 5, task: 6 }, true]])
  await sendWaiting()
  expect(arrived()).toEqual(['6', '7'])
})

it('takes a homework for done when the service says so in a number, a word or a text', () => {
  expect([0, '0', false, undefined, 1, 2, '1', true].map(isComplete)).toEqual([false, false, false, false, true, true, true, true])
})

it('takes turns also where the page has no locks', async () => {
  vi.stubGlobal('navigator', {})
  let working = 0
  const most = await Promise.all([1, 2, 3].map(() => inTurn('test', async () => {
    const busy = ++working
    await Promise.resolve()
    working--
    return busy
  })))
  expect(most).toEqual([1, 1, 1])
})
