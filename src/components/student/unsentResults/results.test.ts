/*
 * Tests how results are stored on the device and submitted, against a simulated service that
 * consists of the variables below. The spies on `student` put accepted submissions into
 * `savedHomework` and `savedStages`, and reading requests answer from the same arrays, so the
 * tested code can find out what was saved after a lost reply. A typical test stores results, sets
 * `failures` or the homework lists, and then submits. `beforeEach` renews the storage, the store
 * and the service, but state inside the tested modules lasts from test to test.
 */
import type { HomeworkSubmission, ThroughSubmission } from '@/config/service'
import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { student } from '@/api'
import { useStore } from '@/store'
import { ServiceError } from '@/utils/request'
import { updateServiceTime } from '@/utils/serviceTime'
import { storage } from '@/utils/storage'
import { runWithLock } from '@/utils/tabLocks'
import { checkIfHomeworkWithdrawn, isHomeworkComplete, isHomeworkWithdrawn, storeAttemptResults, submitStoredResults, submitStoredResultsAfterReconnect } from './index'
import { getStoredResults } from './resultStorage'

/**
 * Vitest moves `vi.mock` above the imports, so the array must be hoisted too. Otherwise the
 * factory couldn't use it yet.
 */
const shownMessages = vi.hoisted(() => [] as string[])
vi.mock('@/utils/notice', () => {
  // `toast` gets a type before the text and `alert` gets only the text, so the last argument is
  // the message in both cases.
  const showMessage = (...args: string[]) => shownMessages.push(args.at(-1)!)
  return { toast: showMessage, alert: showMessage }
})

/**
 * Simulated failures of the next submissions. All later submissions succeed.
 * - "refused": the service rejects the result.
 * - "lost": the request doesn't reach the service.
 * - "unheard": the service saves the result, but its reply is lost.
 * - "unseen": like "unheard", and the next request that reads the saved results fails too.
 */
let failures: ('refused' | 'lost' | 'unheard' | 'unseen')[]
/**
 * Applies to a single read: `readFromService` resets it before it throws, so the read after that
 * succeeds.
 */
let doesNextReadFail: boolean
const createNetworkError = () => new ServiceError('网络连接失败，请检查网络', true, true)
function readFromService<Data>(data: Data): Data {
  if (!doesNextReadFail)
    return data
  doesNextReadFail = false
  throw createNetworkError()
}
/** 1 if every task of the homework has a result. */
let done: 0 | 1
/**
 * The spies look up these variables at each call, so a test can assign new arrays in the middle.
 */
let savedHomework: HomeworkSubmission[]
let savedStages: ThroughSubmission[]
/** Ids of the child's current homework, and of the past homework. */
let homeworkLists: [number[], number[]]
/** Account of the child. Each test has another child, because messages of the previous test may still be waiting. */
let account: string
/**
 * Isn't reset in `beforeEach`, so that no account is used twice.
 */
let testCount = 0

async function saveOnService<Submission>(savedSubmissions: Submission[], submission: Submission) {
  // Undefined if the list is empty, and then the submission succeeds.
  const failure = failures.shift()
  if (failure === 'refused')
    throw new ServiceError('找不到该作业', true, false, true)
  // "unheard" and "unseen" get here too, so their submission is saved although the caller sees an
  // error below.
  if (failure !== 'lost')
    savedSubmissions.push(submission)
  doesNextReadFail = failure === 'unseen'
  // The same error for all three, because a caller can't tell from it whether the result was
  // saved.
  if (failure)
    throw createNetworkError()
  return { done } as never
}

/** Stores each entry as a property, because the tested code lists the keys with `Object.keys`. */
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
  // The methods are inherited from the prototype, so `Object.keys` lists only the entries that
  // were stored. Each test starts with an empty storage.
  vi.stubGlobal('localStorage', Object.create(localStorageOfBrowsers))
  let previousWork = Promise.resolve()
  // Simulates Web Locks with one chain of promises: each piece of work starts when the one before
  // it has finished, whatever the name of the lock.
  vi.stubGlobal('navigator', { ...navigator, locks: { request: (_: string, __: object, work: () => Promise<void>) => previousWork = previousWork.then(work) } })
  shownMessages.length = 0
  failures = []
  doesNextReadFail = false
  done = 0
  savedHomework = []
  savedStages = []
  homeworkLists = [[5, 10], []]
  account = `child${++testCount}`
  signInAs(account)
  vi.spyOn(student, 'getStudentHomework').mockImplementation(async () => readFromService({
    done,
    studentSubHomework: savedHomework.map(submission => ({ ...submission, sub_homework_id: Number(submission.sub_homework_id) })),
  }) as never)
  vi.spyOn(student, 'postStudentHomework').mockImplementation(submission => saveOnService(savedHomework, submission))
  // `expired` is 0 or 1 and selects the current or the past homework. With the default lists, page
  // 2 of the current homework contains only homework 10.
  vi.spyOn(student, 'getStudentHomeworks').mockImplementation(async ({ expired, page: requestedPage }) => {
    const page = Number(requestedPage)
    // Each page contains one homework, so that the code must read several pages.
    const rows = homeworkLists[expired]
    return { list: { total: rows.length, per_page: 1, data: rows.slice(page - 1, page).map(id => ({ id })) } } as never
  })
  vi.spyOn(student, 'studentThrough').mockImplementation(async () => readFromService({ list: { last_page: 1, data: [{ id: 1, subThrough: [{ id: 2 }], studentThrough: [...savedStages] }] } }) as never)
  // With this range, an attempt with 1 of 1 correct answers gets 1 star, and one with 0 of 1 gets
  // none.
  vi.spyOn(student, 'getStarRange').mockResolvedValue({ through_star: [{ rate: 60, star: 1 }] })
  vi.spyOn(student, 'sumbitStudentThrough').mockImplementation(submission => saveOnService(savedStages, submission))
})

afterEach(() => vi.useRealTimers())

/**
 * Changes only the profile, not the token. So it doesn't end a running submission, but decides
 * which stored results belong to the signed-in child.
 */
function signInAs(userAccount: string) {
  useStore().userInfo = { userInfo: { account: userAccount } } as never
}

const createDrillResult = (duration: number) => ({ duration, correct_count: 1, incorrect_count: 0, student_homework_content: { userAnswers: ['3'], userAnswers1: [] } })
/**
 * Each test that withdraws a homework needs a homework id of its own, because the tested module remembers the ids of
 * withdrawn homework for all later tests.
 */
const storeHomeworkResults = (homework = 5) => storeAttemptResults('加法', { homework, tasks: [6, 7] }, [createDrillResult(10), createDrillResult(20)])
/**
 * The ids must match the stage that `studentThrough` returns, because the tested code checks there
 * whether the sub-stage exists.
 */
const storeStageResult = () => storeAttemptResults('闯关', { stage: 1, subStage: 2 }, [createDrillResult(10)])
/** Ids of the tasks and sub-stages whose results the service has saved. */
const getSavedIds = () => [...savedHomework.map(submission => submission.sub_homework_id), ...savedStages.map(submission => submission.sub_through_id)]
const onEarlierDuration = vi.fn()

it.each([
  ['a homework', storeHomeworkResults, ['6', '7']],
  ['a stage', storeStageResult, [2]],
] as const)('saves each result of %s exactly once, even if the first submission fails', async (_, storeResults, expectedIds) => {
  for (const failure of ['refused', 'lost', 'unheard', 'unseen'] as const) {
    savedHomework = []
    savedStages = []
    const results = storeResults()
    failures = [failure]
    await results.submit(onEarlierDuration)
    // After "unheard", the code reads from the service that the result was saved, and goes on.
    // After the other failures, the first submission stops and something stays on the device.
    expect(results.isUnsent).toBe(failure !== 'unheard')
    await results.submit(onEarlierDuration)
    // After "unseen", the first result is already saved but still stored on the device. Sending it
    // again would give 6, 6, 7 here.
    expect(getSavedIds()).toEqual(expectedIds)
    expect([results.isUnsent, getStoredResults()]).toEqual([false, []])
  }
})

it('reports the duration of earlier attempts, even if only a part of the new attempt was submitted', async () => {
  await storeHomeworkResults().submit(onEarlierDuration)
  const secondAttempt = storeHomeworkResults()
  failures = ['unseen']
  for (const _ of [1, 2]) {
    onEarlierDuration.mockClear()
    await secondAttempt.submit(onEarlierDuration)
    // In the second round the service has 40 s for these tasks: 10 + 20 from the first attempt,
    // and 10 from the result of the second attempt whose reply was lost. The code must subtract
    // these 10 s again.
    expect(onEarlierDuration.mock.calls).toEqual([[30]])
  }
})

it('reports that a homework is complete, even if a reply was lost or its results were submitted in the background', async () => {
  done = 1
  expect(await storeHomeworkResults().submit()).toBe(true)

  const resultWithLostReply = storeAttemptResults('加法', { homework: 5, tasks: [6] }, [createDrillResult(30)])
  failures = ['unseen']
  // Whether the homework is complete is unknown here, because neither the reply nor the saved
  // results could be read. Unknown counts as false.
  expect(await resultWithLostReply.submit()).toBe(false)
  expect(await resultWithLostReply.submit()).toBe(true)

  const resultsSentInBackground = storeHomeworkResults()
  // Leaves nothing for the `submit` below to send, so that one must ask the service whether the
  // homework is complete.
  await submitStoredResults()
  expect(await resultsSentInBackground.submit()).toBe(true)
  // Only results sent in the background are reported, so the attempts above that were submitted
  // directly add no message. Both tasks have the same title, which is named once.
  await vi.waitFor(() => expect(shownMessages).toEqual(['“加法”的成绩已经提交']))
})

it('submits stored results later, but only while the same child is signed in', async () => {
  storeHomeworkResults()
  storeStageResult()
  signInAs('ben')
  await submitStoredResults()
  expect(getSavedIds()).toEqual([])

  signInAs(account)
  // The service saves task 6, but seems unreachable afterwards. So this run sends neither task 7
  // nor the result of the stage.
  failures = ['unseen']
  await submitStoredResults()
  expect(getSavedIds()).toEqual(['6'])
  await submitStoredResults()
  // Finds nothing left to send. It must neither submit a result twice nor repeat a message.
  await submitStoredResults()
  expect(getSavedIds()).toEqual(['6', '7', 2])
  await vi.waitFor(() => expect(shownMessages).toEqual(['“加法”的成绩已经提交', '“闯关”的成绩已经提交']))
})

it.each(['refused', 'lost'] as const)('tells the child which results were submitted, even if the next result of this homework is %s', async (failure) => {
  storeAttemptResults('加法', { homework: 5, tasks: [6] }, [createDrillResult(10)])
  storeAttemptResults('减法', { homework: 5, tasks: [7, 8] }, [createDrillResult(20), createDrillResult(30)])
  // Each time, one result is submitted and the next one fails. So only a part of 减法 is submitted the second time.
  for (const _ of [1, 2]) {
    // Accepts one submission without using an entry of `failures`, so the failure hits the
    // submission after it.
    vi.mocked(student.postStudentHomework).mockResolvedValueOnce({ done: 0 })
    failures = [failure]
    await submitStoredResults()
    await vi.waitFor(() => expect(shownMessages).toEqual(['“加法”的成绩已经提交']))
  }
  storeStageResult()
  await submitStoredResults()
  // 闯关 comes before 减法, although it was stored last, because results that have already failed are
  // sent after the others.
  await vi.waitFor(() => expect(shownMessages).toEqual(['“加法”的成绩已经提交', '“闯关”的成绩已经提交', '“减法”的成绩已经提交']))
})

it('deletes a result only if its homework no longer exists, and tells the child after the drill', async () => {
  // Homework 10 is on the second page of the list, so it is found only if the code reads beyond
  // the first page.
  const results = storeHomeworkResults(10)
  storeStageResult()
  // The service is busy.
  failures = ['refused', 'refused']
  await submitStoredResults()
  failures = ['refused']
  // The result is refused, and then the check whether the homework exists fails as well. That must
  // not count as withdrawn, or results would be lost.
  vi.mocked(student.getStudentHomeworks).mockRejectedValueOnce(new ServiceError('系统繁忙', true, false, true))
  await submitStoredResults()
  // The homework is now in the list of past homework, which still accepts results.
  homeworkLists = [[4], [3, 10]]
  failures = ['refused']
  await submitStoredResults()
  expect([results.isUnsent, isHomeworkWithdrawn(10)]).toEqual([true, false])

  // The homework was withdrawn.
  homeworkLists = [[4], [3]]
  failures = ['refused']
  // Simulates a running drill. The results are removed immediately, but the message has to wait
  // until this is true again.
  useStore().visibleAside = false
  await submitStoredResults()
  expect([results.isUnsent, isHomeworkWithdrawn(10)]).toEqual([false, true])
  expect(shownMessages).not.toContain('“加法”已经过期或被老师撤销，成绩不能提交了')
  useStore().visibleAside = true
  await vi.waitFor(() => expect(shownMessages.at(-1)).toBe('“加法”已经过期或被老师撤销，成绩不能提交了'))
})

it('names all exercises whose results didn\'t arrive if a homework is withdrawn between two results, and keeps other results', async () => {
  storeAttemptResults('加法', { homework: 11, tasks: [6] }, [createDrillResult(10)])
  storeAttemptResults('减法', { homework: 11, tasks: [7] }, [createDrillResult(20)])
  storeAttemptResults('乘法', { homework: 11, tasks: [8] }, [createDrillResult(30)])
  storeStageResult()
  vi.mocked(student.postStudentHomework).mockResolvedValueOnce({ done: 0 })
  failures = ['refused']
  homeworkLists = [[], []]
  await submitStoredResults()
  // 加法 is missing because its result was accepted before the homework disappeared. 乘法 comes first
  // because it was never sent, while 减法 has already failed once.
  await vi.waitFor(() => expect(shownMessages).toEqual(['“乘法”、“减法”已经过期或被老师撤销，成绩不能提交了', '“闯关”的成绩已经提交']))
})

it('considers a homework withdrawn only if the service doesn\'t list it any more, not if the request fails', async () => {
  vi.mocked(student.getStudentHomeworks).mockRejectedValueOnce(createNetworkError())
  expect(await checkIfHomeworkWithdrawn(9)).toBe(false)
  // The first call must not remember its failed request as an answer. This one reads the lists,
  // which don't contain homework 9.
  expect(await checkIfHomeworkWithdrawn(9)).toBe(true)
})

it('submits every attempt at a stage, because the best attempt counts', async () => {
  storeStageResult()
  storeAttemptResults('闯关', { stage: 1, subStage: 2 }, [{ ...createDrillResult(20), correct_count: 0, incorrect_count: 1 }])
  failures = ['lost']
  await submitStoredResults()
  await submitStoredResults()
  // Sorted because the order of arrival differs from the order of the attempts: the first one
  // failed, so it is sent after the second.
  expect(savedStages.map(({ star }) => star).sort()).toEqual([0, 1])
})

it('submits a result again if its request was lost while the device came online again', async () => {
  storeHomeworkResults()
  failures = ['lost']
  void submitStoredResults()
  // A plain `submitStoredResults()` would return the promise of the run that is already failing,
  // and nothing would be sent again.
  await submitStoredResultsAfterReconnect()
  // Task 6 was lost in the first run, so it now comes after task 7.
  expect(getSavedIds()).toEqual(['7', '6'])
})

it('submits results only once if several functions submit them at the same time', async () => {
  const results = storeHomeworkResults()
  // Both calls of `submitStoredResults` share one run. `submit` competes with it for the lock, and
  // whichever comes second finds no unsent results.
  await Promise.all([submitStoredResults(), results.submit(onEarlierDuration), submitStoredResults()])
  expect(results.isUnsent).toBe(false)
  expect(getSavedIds()).toEqual(['6', '7'])
})

it('never submits an old attempt after a newer attempt at the same task', async () => {
  // Only the date is simulated, so that real timers and promises continue to work.
  vi.useFakeTimers({ toFake: ['Date'] })
  storeAttemptResults('减法', { homework: 4, tasks: [1] }, [createDrillResult(10)])
  storeHomeworkResults()
  // The child repeats a task of the second homework while the result of the first homework is being sent.
  vi.mocked(student.postStudentHomework).mockImplementationOnce(async (submission) => {
    vi.advanceTimersByTime(30_000)
    storeAttemptResults('加法', { homework: 5, tasks: [7] }, [createDrillResult(30)])
    return saveOnService(savedHomework, submission)
  })
  await submitStoredResults()
  // The first run listed its results before the task was repeated, so it skips the replaced result
  // of 20 s and doesn't know the new one. This run sends the new one with 30 s.
  await submitStoredResults()
  expect(savedHomework.map(submission => [submission.sub_homework_id, submission.duration])).toEqual([['1', 10], ['6', 10], ['7', 30]])

  // The child repeats a task while the result of the earlier attempt is being sent.
  const firstAttempt = storeAttemptResults('加法', { homework: 5, tasks: [7] }, [createDrillResult(40)])
  vi.mocked(student.postStudentHomework).mockImplementationOnce(async (submission) => {
    // Replaces the stored result while the old one is on its way. When the old one has arrived,
    // the code must not remove this newer one from the device.
    storeAttemptResults('加法', { homework: 5, tasks: [7] }, [createDrillResult(50)])
    vi.advanceTimersByTime(30_000)
    return saveOnService(savedHomework, submission)
  })
  await firstAttempt.submit(onEarlierDuration)
  await submitStoredResults()
  const [former, latter] = savedHomework.slice(3)
  expect([former!.duration, latter!.duration, latter!.run_device]).toEqual([40, 50, former!.run_device])
  // The number increases with each result of a device, so it shows the order of attempts without
  // relying on the clock.
  expect(latter!.run_number).toBeGreaterThan(former!.run_number!)
})

it('sends the correct time of an attempt, even if the clock of the device was corrected later', async () => {
  // The clock of the device is a year behind the time that the service reports in the next line.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2023-05-02T08:00:00Z') })
  updateServiceTime('Thu, 02 May 2024 08:00:00 GMT')
  storeHomeworkResults()
  vi.setSystemTime('2024-05-02T08:10:00Z')
  updateServiceTime('Thu, 02 May 2024 08:10:00 GMT')
  await submitStoredResults()
  // 10 minutes are 600 s. If the end of the attempt had been stored in the time of the device, the
  // wrong year would be included.
  expect(savedHomework.map(submission => submission.ended_ago)).toEqual([600, 600])
})

it('submits the other results if one stored result is corrupt or causes an error on the service', async () => {
  // Incomplete JSON under the key of a result. It must be skipped without stopping the others.
  storage.setItem(`beadwise-result-task-1-1-${account}`, '{"id":"x"')
  storeAttemptResults('减法', { homework: 4, tasks: [1] }, [createDrillResult(10)])
  storeHomeworkResults()
  vi.mocked(student.postStudentHomework).mockImplementation(async submission => submission.sub_homework_id === '1' ? Promise.reject(new ServiceError('服务出错了', true, true)) : saveOnService(savedHomework, submission))
  await submitStoredResults()
  // The error looks like a lost connection, so the first run ends at task 1. In this run task 1
  // comes last, and tasks 6 and 7 are sent before it.
  await submitStoredResults()
  expect(getSavedIds()).toEqual(['6', '7'])
})

it('stops submitting when the user signs out, and later checks which results were saved', async () => {
  storeHomeworkResults()
  useStore().token = 'a'
  // The token changes while the result is being sent, so the reply is ignored.
  vi.mocked(student.postStudentHomework).mockImplementationOnce((submission) => {
    void saveOnService(savedHomework, submission)
    useStore().token = 'b'
    // A request that never settles. The submission can end only because it also watches the token.
    return new Promise(() => {})
  })
  await submitStoredResults()
  // Task 6 must be marked as tried although no reply came. This mark makes the next run check
  // whether the service already has the result, instead of simply sending it again.
  expect(getStoredResults().map(({ target, tried }) => [target, !!tried])).toEqual([[{ homework: 5, task: 7 }, false], [{ homework: 5, task: 6 }, true]])
  await submitStoredResults()
  expect(getSavedIds()).toEqual(['6', '7'])
})

it('reads whether a homework is complete from a number, a boolean or a text', () => {
  // The text '0' is truthy in JavaScript, so a simple truth check would wrongly report a complete
  // homework.
  expect([0, '0', false, undefined, 1, 2, '1', true].map(isHomeworkComplete)).toEqual([false, false, false, false, true, true, true, true])
})

it('runs work one after the other, even if the browser has no Web Locks', async () => {
  vi.stubGlobal('navigator', {})
  let runningCount = 0
  const runningCounts = await Promise.all([1, 2, 3].map(() => runWithLock('test', async () => {
    const countAtStart = ++runningCount
    // Gives the other work a chance to start. If two ran at the same time, one of them would count
    // 2.
    await Promise.resolve()
    runningCount--
    return countAtStart
  })))
  expect(runningCounts).toEqual([1, 1, 1])
})

it('takes a lock whose tab has crashed, even if the clock of the device was days ahead at that time', async () => {
  vi.stubGlobal('navigator', {})
  // Leaves a lock entry of another tab with a time 3 days ahead. Code that only waited until this
  // time had passed would be blocked for days.
  storage.setItem('turn-test', `crashedTab ${Date.now() + 3 * 86_400_000} `)
  expect(await runWithLock('test', async () => 'done', 2000)).toBe('done')
})
