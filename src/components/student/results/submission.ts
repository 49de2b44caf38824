/** What the service is told of results, and what it tells of them. */
import type { Result, Target } from './rules'
import type { RunMark, StudentSubHomework } from '@/config/service'
import { sumBy } from 'es-toolkit'
import { student } from '@/api'
import { fetchStages } from '@/api/stages'
import { useStore } from '@/store'
import { Changes } from '@/utils/changes'
import { toast } from '@/utils/notice'
import { starsFor } from '@/utils/practice/stars'
import { now } from '@/utils/serviceTime'
import { isThere } from './rules'
import { isWaiting, put, remove } from './shelf'

/** Is told of all runs of a homework that the service has. */
export type Hear = (runs: StudentSubHomework[]) => void

/** The service says 1; other editions of it say it in a word. */
export const isComplete = (done: unknown) => typeof done === 'number' ? done !== 0 : done === true || done === '1'

const withoutTime = '获取作业总时长失败！'

/** However often a run is sent, it counts once; however late, it stands where it was done. */
function markOf({ id, device, number, ended }: Result): RunMark {
  return { run_id: id, run_device: device, run_number: number, ended_ago: Math.max(0, Math.floor((now() - ended) / 1000)) }
}

/** Tells whether every task of a homework has a result, where none is left to send. */
export async function isFinished(homework: number, hear: Hear): Promise<boolean> {
  try {
    const { studentSubHomework, done } = await student.getStudentHomework({ id: homework })
    hear(studentSubHomework)
    return isComplete(done)
  }
  catch {
    toast('error', withoutTime)
    return false
  }
}

/**
 * Sends results of one homework. Tells whether the service says that every task of it has one now. `hear` comes before
 * the first is sent.
 */
export async function toHomework(homework: number, results: Result[], hear?: Hear): Promise<boolean> {
  const inDoubt = results.filter(({ tried }) => tried)
  const detail = (hear || inDoubt.length) && await student.getStudentHomework({ id: homework }).catch((error) => {
    if (inDoubt.length || !useStore().token)
      throw error
  })
  const { studentSubHomework: runs, done } = detail || { studentSubHomework: [], done: 0 }
  const arrived = inDoubt.filter(result => isThere(result, runs))
  arrived.forEach(remove)
  hear?.(runs)

  let complete = arrived.length === results.length && isComplete(done)
  for (const result of results) {
    // It has arrived, or a later run has taken its place.
    if (!isWaiting(result))
      continue
    put({ ...result, tried: now() })
    complete = isComplete(await postTask(homework, result)) || complete
    remove(result)
  }
  // Said only now: while nothing arrives, that is all that matters.
  if (hear && !detail)
    toast('error', withoutTime)
  return complete
}

async function postTask(homework: number, result: Result) {
  const { target, drills: [drill] } = result
  const { correct_count, incorrect_count, ...rest } = drill!
  let reply: { done?: unknown } = {}
  const post = async () => reply = await student.postStudentHomework({
    ...rest,
    ...markOf(result),
    correct_count: `${correct_count}`,
    incorrect_count: `${incorrect_count}`,
    sub_homework_id: `${'task' in target && target.task}`,
    student_homework_id: `${homework}`,
  })
  async function found() {
    const detail = await student.getStudentHomework({ id: homework })
    reply = detail
    return isThere(result, detail.studentSubHomework)
  }
  await new Changes().make(post, { of: result.id, found })
  return reply.done
}

/**
 * With the stars that the run earns. Stages don't tell one run from another: when a reply was lost, the run has arrived if
 * there are more with as many stars than before it was sent.
 */
export async function toStage(stage: number, subStage: number, result: Result): Promise<void> {
  const { drills, earlierRuns } = result
  const right = sumBy(drills, drill => drill.correct_count)
  const wrong = sumBy(drills, drill => drill.incorrect_count)
  const star = starsFor(right, wrong, (await student.getStarRange()).through_star)
  const count = async () => (await fetchStages()).flatMap(({ studentThrough }) => studentThrough).filter(run => run.through_id === stage && run.sub_through_id === subStage && run.star === star).length
  const runs = await count()
  if (runs <= (earlierRuns ?? runs)) {
    put({ ...result, earlierRuns: runs, tried: now() })
    const post = () => student.sumbitStudentThrough({
      ...markOf(result),
      through_id: stage,
      sub_through_id: subStage,
      correct_count: right,
      incorrect_count: wrong,
      duration: sumBy(drills, drill => drill.duration),
      star,
      student_through_content: drills.map(drill => drill.student_homework_content),
    })
    await new Changes().make(post, { of: result.id, found: async () => await count() > runs })
  }
  remove(result)
}

/** Whether something still takes results: a homework does so also when its time is over. */
export async function isListed(target: Target | { homework: number }): Promise<boolean> {
  if ('stage' in target)
    return (await fetchStages()).some(({ id, subThrough }) => id === target.stage && subThrough.some(({ id }) => id === target.subStage))
  for (const expired of [0, 1] as const) {
    for (let page = 1, pages = 1; page <= pages; page++) {
      const { data, total, per_page } = (await student.getStudentHomeworks({ expired, page, limit: 100 })).list
      if (data.some(({ id }) => id === target.homework))
        return true
      pages = Math.ceil(total / per_page)
    }
  }
  return false
}
