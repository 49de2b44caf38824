/**
 * The one owner of results that the service hasn't taken yet. It keeps them on the device, where they outlive the page
 * and the session, and hands them in for the child that earned them: one at a time, whoever asks and however many tabs
 * are open. Screens show what it says, and may ask it to try now.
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

/** Where the results of a run belong: one a task, in the order of the drills, or all to one step of a stage. */
export type Goal = { homework: number, tasks: number[] } | { stage: number, subStage: number }

export type KeptRun = ReturnType<typeof keepResult>

/** What has become of results; nothing where another tab has seen to them, or a later run has taken their place. */
type Fate = 'complete' | 'arrived' | ReturnType<typeof meaning> | undefined

/** Homework that is known to take no results any more. */
const withdrawn = new Set<number>()
export const isWithdrawn = (homework: number) => withdrawn.has(homework)

/** Finds it out where nothing was handed in, or by another tab. */
export async function lookForWithdrawal(homework: number): Promise<boolean> {
  if (!await isListed({ homework }).catch(() => true))
    withdrawn.add(homework)
  return isWithdrawn(homework)
}

/** Keeps what a run has earned until it has arrived. */
export function keepResult(title: string, goal: Goal, drills: CalcStatisticalRow[]) {
  const account = currentAccount()
  const ended = now()
  const keep = (target: Target, drills: CalcStatisticalRow[]): Result => ({ id: newId(), account, title, target, drills, ended, ...nextNumber() })
  const results = 'stage' in goal ? [keep(goal, drills)] : goal.tasks.map((task, at) => keep({ homework: goal.homework, task }, [drills[at]!]))
  results.forEach(put)

  const run = {
    /** It hasn't arrived, and still can. */
    get waits() {
      return results.some(isWaiting)
    },
    /**
     * Tries to hand it in now. Tells whether every task of the homework has a result then, whoever has handed this one in.
     * `tellEarlier` hears what earlier runs of the same tasks took, as soon as that is known.
     */
    async send(tellEarlier?: (seconds: number) => void): Promise<boolean> {
      const hear: Hear = (runs) => {
        const all = runs.filter(run => 'tasks' in goal && goal.tasks.includes(Number(run.sub_homework_id)))
        const own = results.filter(result => !isWaiting(result)).flatMap(({ drills }) => drills)
        tellEarlier?.(sumBy(all, run => Number(run.duration)) - sumBy(own, drill => drill.duration))
      }
      const fate = await handIn(results, tellEarlier && hear)
      if (fate || run.waits || 'stage' in goal || isWithdrawn(goal.homework))
        return fate === 'complete'
      // The returning line or another tab has seen to it.
      return isFinished(goal.homework, hear)
    },
  }
  return run
}

let underway: Promise<void> | undefined

/** Hands in what the signed-in child earned before its session, the line or the page ended. What can't be sent now waits on. */
export function sendWaiting(): Promise<void> {
  return underway ??= sendAll().finally(() => underway = undefined)
}

/** For when the line is back: a try from before that is still under way may yet fail. */
export async function sendAnew(): Promise<void> {
  await underway
  return sendWaiting()
}

async function sendAll() {
  const waiting = currentAccount() ? all().filter(isOwn) : []
  for (const results of Object.values(groupBy(waiting, lotOf))) {
    const fate = await handIn(results)
    if (fate === 'unreachable')
      return
    if (fate === 'complete' || fate === 'arrived')
      uniq(results.map(({ title }) => title)).forEach(title => void tell(results[0]!, () => toast('success', `“${title}”的成绩已经提交`)))
  }
}

/** Empty until the service has said who is signed in. */
function currentAccount() {
  return useStore().user?.account ?? ''
}

/** It goes out only for the child that earned it. */
function isOwn({ account }: Result) {
  return account === currentAccount()
}

/** Nobody hears in the middle of a drill, or as another child, what has become of an earlier one. */
async function tell(result: Result, say: () => unknown) {
  await quietMoment()
  if (isOwn(result))
    void say()
}

/** Results of one homework, or of one run of a stage. */
async function handIn(results: Result[], hear?: Hear): Promise<Fate> {
  // Once the session has ended, no answer comes. What has become of them is found out at the next try.
  const session = new Lifetime()
  session.own(watch(() => useStore().token, () => session.end(), { flush: 'sync' }))
  const cut = new Promise<Fate>(resolve => session.own(() => resolve('unreachable')))
  try {
    return await inTurn('beadwise-results', () => session.ended ? cut : Promise.race([deliver(results, hear), cut]))
  }
  finally {
    session.end()
  }
}

async function deliver(results: Result[], hear?: Hear): Promise<Fate> {
  // By its turn another tab may have sent one, or a later run has taken its place.
  const own = results.flatMap(result => isOwn(result) && isWaiting(result) ? look(result)! : [])
  const [first] = own
  if (!first)
    return
  const { target, title } = first
  try {
    if ('stage' in target)
      await toStage(target.stage, target.subStage, first)
    else if (await toHomework(target.homework, own, hear))
      return 'complete'
    return 'arrived'
  }
  catch (failure) {
    const said = meaning(failure)
    // Whoever has asked for it says so.
    if (failure instanceof Refusal)
      void failure.takeBack()
    if (said === 'unreachable' || meaning(failure, await isListed(target).catch(() => true)) !== 'gone')
      return said
    if ('homework' in target)
      withdrawn.add(target.homework)
    // What else waits for it goes too, so that it is said once.
    all().filter(other => isOwn(other) && lotOf(other) === lotOf(first)).forEach(remove)
    void tell(first, () => alert(`“${title}”已经过期或被老师撤销，成绩不能提交了`))
    return 'gone'
  }
}
