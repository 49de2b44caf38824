/**
 * Stores results on the device until the service has received them, even if the page is closed or the child signs out.
 *
 * Only this module submits results: one after the other, even if several tabs are open, and only while the child who
 * earned them is signed in. Screens display the state, and can call a function to submit the results now.
 */
import type { ResultTarget, StoredResult } from './storedResult'
import type { SubmissionsCallback } from './submitResults'
import type { StudentSubHomework } from '@/config/service'
import type { CalcStatisticalRow } from '@/utils/practice/judge'
import { difference, groupBy, sumBy, uniq } from 'es-toolkit'
import { watch } from 'vue'
import { waitUntilNoDrillIsRunning } from '@/composables/avoidInterruptions'
import { useStore } from '@/store'
import { Lifetime } from '@/utils/lifetime'
import { alert, toast } from '@/utils/notice'
import { ServiceError } from '@/utils/request'
import { getServiceTime } from '@/utils/serviceTime'
import { runWithLock } from '@/utils/tabLocks'
import { createUniqueId } from '@/utils/uniqueId'
import { createResultNumber, getStoredResultOfSameTask, getStoredResults, isResultStored, removeStoredResult, storeResult } from './resultStorage'
import { classifySubmissionError, getSubmissionGroupId } from './storedResult'
import { checkIfHomeworkOrStageExists, fetchIsHomeworkComplete, submitHomeworkResults, submitSubStageResult } from './submitResults'

export { removedResultCount } from './resultStorage'
export { isHomeworkComplete } from './submitResults'

/**
 * Where the results of an attempt are submitted: each drill to its own homework task (in the same order), or all drills
 * together to one sub-stage of the stage challenge (闯关).
 */
export type SubmissionTarget = { homework: number, tasks: number[] } | { stage: number, subStage: number }

/** The results of an attempt, which are stored on the device until they have been submitted. */
export interface StoredAttempt {
  /** Whether a result still has to be submitted. */
  readonly isUnsent: boolean
  /**
   * Submits the results now. Returns whether every task of the homework has a result then, even if another tab has
   * submitted these results. Calls `onEarlierDuration` with the total duration of earlier attempts at these tasks.
   */
  submit: (onEarlierDuration?: (seconds: number) => void) => Promise<boolean>
}

/**
 * What happened to submitted results. "complete": every task of the homework has a result now. Undefined: nothing was
 * sent, for example because another tab had already sent the results.
 */
type Outcome = 'complete' | 'arrived' | ReturnType<typeof classifySubmissionError> | undefined

/** Ids of homework that the teacher has withdrawn, as far as this page knows. */
const withdrawnHomeworkIds = new Set<number>()
export const isHomeworkWithdrawn = (homeworkId: number): boolean => withdrawnHomeworkIds.has(homeworkId)

/**
 * Asks the service whether a homework was withdrawn. If the request fails, returns what was known before. Without this
 * function, the page only knows it after the service has rejected a result.
 */
export async function checkIfHomeworkWithdrawn(homeworkId: number): Promise<boolean> {
  if (!await checkIfHomeworkOrStageExists({ homework: homeworkId }).catch(() => true))
    withdrawnHomeworkIds.add(homeworkId)
  return isHomeworkWithdrawn(homeworkId)
}

/** Stores the results of an attempt on the device. `title` is the name of the exercise, for messages to the child. */
export function storeAttemptResults(title: string, submitTo: SubmissionTarget, drillResults: CalcStatisticalRow[]): StoredAttempt {
  const account = getCurrentAccount()
  const ended = getServiceTime()
  const createResult = (target: ResultTarget, drills: CalcStatisticalRow[]): StoredResult => ({ id: createUniqueId(), account, title, target, drills, ended, ...createResultNumber() })
  const results = 'stage' in submitTo
    ? [createResult(submitTo, drillResults)]
    : submitTo.tasks.map((task, index) => createResult({ homework: submitTo.homework, task }, [drillResults[index]!]))
  results.forEach(storeResult)

  const storedAttempt: StoredAttempt = {
    get isUnsent() {
      return results.some(isResultStored)
    },
    async submit(onEarlierDuration) {
      const onSubmissionsLoaded: SubmissionsCallback = (submissions) => {
        const earlierDuration = calculateEarlierDuration(results, submissions)
        onEarlierDuration?.(earlierDuration)
      }
      const outcome = await submitGroup(results, onEarlierDuration && onSubmissionsLoaded)
      if (outcome)
        return outcome === 'complete'
      // Another tab is still submitting results, or another child is signed in now.
      if (storedAttempt.isUnsent)
        return false
      if ('stage' in submitTo || isHomeworkWithdrawn(submitTo.homework))
        return false
      // The results were already submitted, in the background or by another tab.
      return fetchIsHomeworkComplete(submitTo.homework, onSubmissionsLoaded)
    },
  }
  return storedAttempt
}

/**
 * Returns the total duration of earlier attempts at the tasks of `results`, in seconds. `submissions` are all
 * submissions of the homework that the service has. They include those of `results` that were already submitted.
 */
function calculateEarlierDuration(results: StoredResult[], submissions: StudentSubHomework[]): number {
  const taskIds = results.map(({ target }) => 'task' in target && target.task)
  const submissionsOfTasks = submissions.filter(submission => taskIds.includes(Number(submission.sub_homework_id)))
  const submittedDrills = results.filter(result => !isResultStored(result)).flatMap(({ drills }) => drills)
  return sumBy(submissionsOfTasks, submission => Number(submission.duration)) - sumBy(submittedDrills, drill => drill.duration)
}

let currentSubmission: Promise<void> | undefined

/** Submits all stored results of the signed-in child. Results that can't be submitted now stay on the device. */
export function submitStoredResults(): Promise<void> {
  return currentSubmission ??= submitAll().finally(() => currentSubmission = undefined)
}

/**
 * Submits all stored results after the device is online again. First waits for a submission that is already running,
 * because it started offline and can still fail.
 */
export async function submitStoredResultsAfterReconnect(): Promise<void> {
  await currentSubmission
  return submitStoredResults()
}

async function submitAll() {
  if (!getCurrentAccount())
    return
  const ownResults = getStoredResults().filter(isFromCurrentUser)
  for (const results of Object.values(groupBy(ownResults, getSubmissionGroupId))) {
    const outcome = await submitGroup(results)
    for (const title of getSubmittedTitles(results, outcome))
      void showWhenIdle(results[0]!, () => toast('success', `“${title}”的成绩已经提交`))
    if (outcome === 'unreachable')
      return
  }
}

/**
 * Returns the names of the exercises whose results were submitted. If a submission failed, the results before it were
 * still submitted. An exercise with another unsent result is left out then, because a later submission reports it.
 */
function getSubmittedTitles(results: StoredResult[], outcome: Outcome): string[] {
  const titles = uniq(results.map(({ title }) => title))
  if (outcome === 'complete' || outcome === 'arrived')
    return titles
  if (!outcome || outcome === 'gone')
    return []
  const unsentTitles = results.filter(result => getStoredResultOfSameTask(result)).map(({ title }) => title)
  return difference(titles, unsentTitles)
}

/** Returns '' until the profile of the signed-in user is loaded. */
function getCurrentAccount(): string {
  return useStore().user?.account ?? ''
}

function isFromCurrentUser({ account }: StoredResult): boolean {
  return account === getCurrentAccount()
}

/** Waits until no drill is running, then shows a message about a result if its child is still signed in. */
async function showWhenIdle(result: StoredResult, showMessage: () => unknown) {
  await waitUntilNoDrillIsRunning()
  if (isFromCurrentUser(result))
    void showMessage()
}

/** Submits results of one homework, or the result of one attempt at a sub-stage. */
async function submitGroup(results: StoredResult[], onSubmissionsLoaded?: SubmissionsCallback): Promise<Outcome> {
  // Stop waiting when the user signs out, because the requests never resolve then. The next submission finds out
  // whether the service has received the results.
  const session = new Lifetime()
  session.onEnd(watch(() => useStore().token, () => session.end(), { flush: 'sync' }))
  const sessionEnd = new Promise<Outcome>(resolve => session.onEnd(() => resolve('unreachable')))
  const sendUntilSessionEnds = () => session.hasEnded ? sessionEnd : Promise.race([sendResults(results, onSubmissionsLoaded), sessionEnd])
  try {
    return await runWithLock('beadwise-results', sendUntilSessionEnds)
  }
  finally {
    session.end()
  }
}

/** Sends those results that are still unsent. If the homework or sub-stage no longer exists, removes its results. */
async function sendResults(results: StoredResult[], onSubmissionsLoaded?: SubmissionsCallback): Promise<Outcome> {
  // While this tab waited for the lock, another tab may have submitted a result, or a new attempt may have replaced it.
  const remainingResults = results.filter(result => isFromCurrentUser(result) && isResultStored(result))
  // The stored copy of a result also says whether the result was sent in the meantime.
  const unsentResults = remainingResults.map(result => getStoredResultOfSameTask(result)!)
  const [firstResult] = unsentResults
  if (!firstResult)
    return
  const { target } = firstResult
  try {
    if ('stage' in target) {
      await submitSubStageResult(target.stage, target.subStage, firstResult)
      return 'arrived'
    }
    const isComplete = await submitHomeworkResults(target.homework, unsentResults, onSubmissionsLoaded)
    return isComplete ? 'complete' : 'arrived'
  }
  catch (error) {
    // Close the general error message. If the child is waiting for the submission, the screen shows its own message.
    if (error instanceof ServiceError)
      void error.closeMessage()
    if (classifySubmissionError(error) === 'unreachable')
      return 'unreachable'
    const doesTargetExist = await checkIfHomeworkOrStageExists(target).catch(() => true)
    const reason = classifySubmissionError(error, doesTargetExist)
    if (reason === 'gone')
      removeResultsOfMissingTarget(firstResult)
    return reason
  }
}

/** Removes a result whose homework or sub-stage no longer exists, and tells the child. */
function removeResultsOfMissingTarget(result: StoredResult) {
  const { target, title } = result
  if ('homework' in target)
    withdrawnHomeworkIds.add(target.homework)
  // Remove all unsent results of this homework together, so that the message below is shown only once.
  const groupId = getSubmissionGroupId(result)
  getStoredResults().filter(other => isFromCurrentUser(other) && getSubmissionGroupId(other) === groupId).forEach(removeStoredResult)
  void showWhenIdle(result, () => alert(`“${title}”已经过期或被老师撤销，成绩不能提交了`))
}
