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
import { getSubmissionGroupId, isServiceUnreachable } from './storedResult'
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
 * What happened when results were submitted together:
 * - "complete": the service has received all of them, and every task of the homework has a result now.
 * - "arrived": the service has received all of them.
 * - "nothingSent": the results were already submitted or replaced, another child is signed in, or another tab was still
 *   submitting results.
 *
 * If one result fails, the results after it aren't sent:
 * - "unreachable": no reply, or the user is signed out now. Other results can't be submitted now either.
 * - "refused": the service rejected only this result, maybe because it was busy. Try again later.
 * - "gone": the homework or sub-stage no longer exists. Its results were removed, because they can never be submitted.
 */
type Outcome = 'complete' | 'arrived' | 'nothingSent' | 'unreachable' | 'refused' | 'gone'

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
      if (outcome !== 'nothingSent')
        return outcome === 'complete'
      // Another tab is still submitting results, or another child is signed in now.
      if (storedAttempt.isUnsent)
        return false
      if ('stage' in submitTo || isHomeworkWithdrawn(submitTo.homework))
        return false
      // The results were already submitted, in the background or by another tab. So ask the service about the homework.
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

/** Returns the names of the exercises whose results were submitted, for a message to the child. */
function getSubmittedTitles(results: StoredResult[], outcome: Outcome): string[] {
  if (outcome === 'nothingSent' || outcome === 'gone')
    return []
  const titles = uniq(results.map(({ title }) => title))
  if (outcome === 'complete' || outcome === 'arrived')
    return titles
  // One result has failed, but the results before it were submitted. Leave out an exercise that still has an unsent
  // result, because a later submission reports it.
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

/**
 * Submits results of one homework, or the result of one attempt at a sub-stage. Waits until no other tab is submitting
 * results.
 */
async function submitGroup(results: StoredResult[], onSubmissionsLoaded?: SubmissionsCallback): Promise<Outcome> {
  /** Ends when the user signs out. The requests never resolve then, so this function must stop waiting for them. */
  const session = new Lifetime()
  session.onEnd(watch(() => useStore().token, () => session.end(), { flush: 'sync' }))
  const signedOut = new Promise<Outcome>(resolve => session.onEnd(() => resolve('unreachable')))

  function sendUntilSignedOut() {
    // The user may have signed out while this tab waited for the lock.
    if (session.hasEnded)
      return signedOut
    // If the user signs out now, the next submission finds out whether the service has received the results.
    return Promise.race([sendResults(results, onSubmissionsLoaded), signedOut])
  }

  try {
    const outcome = await runWithLock('beadwise-results', sendUntilSignedOut)
    // Without an outcome, another tab has kept the lock for too long.
    return outcome ?? 'nothingSent'
  }
  finally {
    session.end()
  }
}

/** Sends those results that are still unsent. If the homework or sub-stage no longer exists, removes its results. */
async function sendResults(results: StoredResult[], onSubmissionsLoaded?: SubmissionsCallback): Promise<Outcome> {
  const unsentResults = getUnsentResults(results)
  const [firstResult] = unsentResults
  if (!firstResult)
    return 'nothingSent'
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
    if (isServiceUnreachable(error))
      return 'unreachable'
    // If this request fails too, keep the results.
    const doesTargetExist = await checkIfHomeworkOrStageExists(target).catch(() => true)
    if (doesTargetExist)
      return 'refused'
    removeResultsOfMissingTarget(firstResult)
    return 'gone'
  }
}

/**
 * Returns those results of the signed-in child that are still stored. While this tab waited for the lock, another tab
 * may have submitted a result, or a new attempt may have replaced it.
 */
function getUnsentResults(results: StoredResult[]): StoredResult[] {
  const unsentResults = results.filter(result => isFromCurrentUser(result) && isResultStored(result))
  // Return the stored copies, because only they say whether a result was sent in the meantime (`tried`).
  return unsentResults.map(result => getStoredResultOfSameTask(result)!)
}

/** Removes a result whose homework or sub-stage no longer exists, and tells the child. */
function removeResultsOfMissingTarget(result: StoredResult) {
  const { target } = result
  if ('homework' in target)
    withdrawnHomeworkIds.add(target.homework)
  // Remove all unsent results of this homework together, so that the message below is shown only once.
  const groupId = getSubmissionGroupId(result)
  const removedResults = getStoredResults().filter(other => isFromCurrentUser(other) && getSubmissionGroupId(other) === groupId)
  removedResults.forEach(removeStoredResult)
  const titles = uniq(removedResults.map(({ title }) => `“${title}”`)).join('、')
  void showWhenIdle(result, () => alert(`${titles}已经过期或被老师撤销，成绩不能提交了`))
}
