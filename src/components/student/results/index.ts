/**
 * Stores results on the device until the service has received them, even if the page is closed or the child signs out.
 *
 * Only this module submits results: one after the other, even if several tabs are open, and only while the child who
 * earned them is signed in. Screens display the state, and can call a function to submit the results now.
 */
import type { Result, Target } from './rules'
import type { Hear } from './submission'
import type { CalcStatisticalRow } from '@/utils/practice/judge'
import { groupBy, sumBy, uniq } from 'es-toolkit'
import { watch } from 'vue'
import { quietMoment } from '@/composables/quietMoment'
import { useStore } from '@/store'
import { Lifetime } from '@/utils/lifetime'
import { newId } from '@/utils/newId'
import { alert, toast } from '@/utils/notice'
import { Refusal } from '@/utils/request'
import { now } from '@/utils/serviceTime'
import { inTurn } from '@/utils/turns'
import { lotOf, meaning } from './rules'
import { all, isWaiting, look, nextNumber, put, remove } from './shelf'
import { isFinished, isListed, toHomework, toStage } from './submission'

export { departures } from './shelf'
export { isComplete } from './submission'

/**
 * Where the results of an attempt are submitted: each drill to its own homework task (in the same order), or all drills
 * together to one sub-stage of the stage challenge (闯关).
 */
export type Goal = { homework: number, tasks: number[] } | { stage: number, subStage: number }

export type KeptRun = ReturnType<typeof keepResult>

/**
 * What happened to submitted results. "complete": every task of the homework has a result now. Undefined: nothing was
 * sent, for example because another tab had already sent the results.
 */
type Outcome = 'complete' | 'arrived' | ReturnType<typeof meaning> | undefined

/** Ids of homework that doesn't exist any more, as far as this page knows. */
const withdrawnHomeworkIds = new Set<number>()
export const isWithdrawn = (homeworkId: number): boolean => withdrawnHomeworkIds.has(homeworkId)

/** Asks the service whether a homework was withdrawn. If the request fails, returns what was known before. */
export async function lookForWithdrawal(homeworkId: number): Promise<boolean> {
  if (!await isListed({ homework: homeworkId }).catch(() => true))
    withdrawnHomeworkIds.add(homeworkId)
  return isWithdrawn(homeworkId)
}

/** Stores the results of an attempt on the device. The returned object submits them. */
export function keepResult(title: string, goal: Goal, drills: CalcStatisticalRow[]) {
  const account = getCurrentAccount()
  const ended = now()
  const createResult = (target: Target, drills: CalcStatisticalRow[]): Result => ({ id: newId(), account, title, target, drills, ended, ...nextNumber() })
  const results = 'stage' in goal ? [createResult(goal, drills)] : goal.tasks.map((task, index) => createResult({ homework: goal.homework, task }, [drills[index]!]))
  results.forEach(put)

  const storedAttempt = {
    /** Whether a result still has to be submitted. */
    get waits(): boolean {
      return results.some(isWaiting)
    },
    /**
     * Submits the results now. Returns whether every task of the homework has a result then, even if another tab has
     * submitted these results. Calls `onEarlierDuration` with the total duration of earlier attempts at these tasks.
     */
    async send(onEarlierDuration?: (seconds: number) => void): Promise<boolean> {
      const onSubmissionsLoaded: Hear = (submissions) => {
        const submissionsOfTasks = submissions.filter(submission => 'tasks' in goal && goal.tasks.includes(Number(submission.sub_homework_id)))
        const submittedDrills = results.filter(result => !isWaiting(result)).flatMap(({ drills }) => drills)
        onEarlierDuration?.(sumBy(submissionsOfTasks, submission => Number(submission.duration)) - sumBy(submittedDrills, drill => drill.duration))
      }
      const outcome = await submitGroup(results, onEarlierDuration && onSubmissionsLoaded)
      if (outcome || storedAttempt.waits || 'stage' in goal || isWithdrawn(goal.homework))
        return outcome === 'complete'
      // The results were already submitted, in the background or by another tab.
      return isFinished(goal.homework, onSubmissionsLoaded)
    },
  }
  return storedAttempt
}

let currentSubmission: Promise<void> | undefined

/** Submits all stored results of the signed-in child. Results that can't be submitted now stay on the device. */
export function sendWaiting(): Promise<void> {
  return currentSubmission ??= submitAll().finally(() => currentSubmission = undefined)
}

/**
 * Submits all stored results after the device is online again. First waits for a submission that is already running,
 * because it started offline and can still fail.
 */
export async function sendAnew(): Promise<void> {
  await currentSubmission
  return sendWaiting()
}

async function submitAll() {
  const ownResults = getCurrentAccount() ? all().filter(isFromCurrentUser) : []
  for (const results of Object.values(groupBy(ownResults, lotOf))) {
    const outcome = await submitGroup(results)
    if (outcome === 'unreachable')
      return
    if (outcome === 'complete' || outcome === 'arrived')
      uniq(results.map(({ title }) => title)).forEach(title => void showWhenIdle(results[0]!, () => toast('success', `“${title}”的成绩已经提交`)))
  }
}

/** Returns '' until the profile of the signed-in user is loaded. */
function getCurrentAccount(): string {
  return useStore().user?.account ?? ''
}

function isFromCurrentUser({ account }: Result): boolean {
  return account === getCurrentAccount()
}

/** Shows a message about a result after the running drill. Shows nothing if another child is signed in by then. */
async function showWhenIdle(result: Result, showMessage: () => unknown) {
  await quietMoment()
  if (isFromCurrentUser(result))
    void showMessage()
}

/** Submits results of one homework, or the result of one attempt at a sub-stage. */
async function submitGroup(results: Result[], onSubmissionsLoaded?: Hear): Promise<Outcome> {
  // Stop waiting when the user signs out, because the requests never resolve then. The next submission finds out
  // whether the service has received the results.
  const session = new Lifetime()
  session.own(watch(() => useStore().token, () => session.end(), { flush: 'sync' }))
  const sessionEnd = new Promise<Outcome>(resolve => session.own(() => resolve('unreachable')))
  try {
    return await inTurn('beadwise-results', () => session.ended ? sessionEnd : Promise.race([sendResults(results, onSubmissionsLoaded), sessionEnd]))
  }
  finally {
    session.end()
  }
}

async function sendResults(results: Result[], onSubmissionsLoaded?: Hear): Promise<Outcome> {
  // While this tab waited, another tab may have submitted a result, or a later attempt may have replaced a result.
  const unsentResults = results.flatMap(result => isFromCurrentUser(result) && isWaiting(result) ? look(result)! : [])
  const [firstResult] = unsentResults
  if (!firstResult)
    return
  const { target, title } = firstResult
  try {
    if ('stage' in target)
      await toStage(target.stage, target.subStage, firstResult)
    else if (await toHomework(target.homework, unsentResults, onSubmissionsLoaded))
      return 'complete'
    return 'arrived'
  }
  catch (error) {
    const reason = meaning(error)
    // Close the general error message. The screen that submits the result shows its own message.
    if (error instanceof Refusal)
      void error.takeBack()
    if (reason === 'unreachable' || meaning(error, await isListed(target).catch(() => true)) !== 'gone')
      return reason
    if ('homework' in target)
      withdrawnHomeworkIds.add(target.homework)
    // Remove all unsent results of this homework together, so that the message below is shown only once.
    all().filter(other => isFromCurrentUser(other) && lotOf(other) === lotOf(firstResult)).forEach(remove)
    void showWhenIdle(firstResult, () => alert(`“${title}”已经过期或被老师撤销，成绩不能提交了`))
    return 'gone'
  }
}
