/** Handing in the results of a run. */
import type { StudentSubHomework } from '@/config/service'
import type { Target, UnsentResult } from '@/store/unsent'
import type { CalcStatisticalRow } from '@/utils/practice/judge'
import { isEqual, sumBy } from 'es-toolkit'
import { student } from '@/api'
import { fetchStages } from '@/api/stages'
import { useStore } from '@/store'
import { toast } from '@/utils/notice'
import { starsFor } from '@/utils/practice/stars'

interface Receipt {
  /** Every task of the homework now has a result. */
  completed?: boolean
}

/** The service says 1; other editions of it say it in a word. */
export const isComplete = (done: unknown) => !!done

/**
 * Keeps a result on the device until it is handed in, in place of an earlier one of the same homework. Of a stage every
 * run counts, since the best one earns the stars.
 */
export function keep(title: string, target: Target, results: CalcStatisticalRow[]): UnsentResult {
  const store = useStore()
  const account = store.user?.account ?? ''
  const others = store.unsentResults.filter(other => other.account !== account || 'stage' in target || !isEqual(other.target, target))
  store.unsentResults = [...others, { account, title, target, results, taken: 0, tried: false }]
  return store.unsentResults.at(-1)!
}

/** It has arrived, or can't any more. */
export function drop(own: UnsentResult) {
  const store = useStore()
  store.unsentResults = store.unsentResults.filter(other => other !== own)
}

/** Those on their way, with the session that sends them: once it has ended, no answer comes. */
const sending = new WeakMap<UnsentResult, string>()
export const isOnItsWay = (own: UnsentResult) => sending.get(own) === useStore().token

/**
 * Fails unless the service has taken all of a result; called again, it sends the rest. `tellEarlier` hears what earlier
 * runs of the same tasks took, as soon as that is known.
 */
export async function handIn(own: UnsentResult, tellEarlier = (_seconds: number) => {}): Promise<Receipt> {
  const { target } = own
  sending.set(own, useStore().token)
  try {
    const receipt = 'stage' in target ? await toStage(own, target) : await toHomework(own, target, tellEarlier)
    drop(own)
    return receipt
  }
  finally {
    sending.delete(own)
  }
}

async function toHomework(own: UnsentResult, { homework, tasks }: Extract<Target, { homework: number }>, tellEarlier: (seconds: number) => void): Promise<Receipt> {
  const { results } = own
  const detail = await student.getStudentHomework({ id: homework }).catch((error) => {
    if (own.tried || !useStore().token)
      throw error
    toast('error', '获取作业总时长失败！')
  })
  const runs = detail?.studentSubHomework ?? []
  let completed = false
  if (own.tried && isSameRun(runs.findLast(run => run.sub_homework_id === tasks[own.taken]), results[own.taken]!)) {
    own.taken++
    completed = isComplete(detail?.done)
  }
  tellEarlier(sumBy(runs.filter(run => tasks.includes(run.sub_homework_id)), run => Number(run.duration))
    - sumBy(results.slice(0, own.taken), ({ duration }) => duration))

  own.tried = true
  for (; own.taken < tasks.length; own.taken++) {
    const { correct_count, incorrect_count, ...rest } = results[own.taken]!
    const { done } = await student.postStudentHomework({
      ...rest,
      correct_count: `${correct_count}`,
      incorrect_count: `${incorrect_count}`,
      sub_homework_id: `${tasks[own.taken]}`,
      student_homework_id: `${homework}`,
    })
    completed ||= isComplete(done)
  }
  return { completed }
}

function isSameRun(kept: StudentSubHomework | undefined, { duration, correct_count, student_homework_content }: CalcStatisticalRow) {
  return !!kept && Number(kept.duration) === duration && Number(kept.correct_count) === correct_count
    && isEqual(kept.student_homework_content.userAnswers, student_homework_content.userAnswers)
}

/** With the stars that the run earns. Another run that has earned as many is as good as this one. */
async function toStage(own: UnsentResult, { stage, subStage }: Extract<Target, { stage: number }>): Promise<Receipt> {
  const { results } = own
  const right = sumBy(results, result => result.correct_count)
  const wrong = sumBy(results, result => result.incorrect_count)
  const [stages, { through_star }] = await Promise.all([fetchStages(), student.getStarRange()])
  const star = starsFor(right, wrong, through_star)
  const runs = stages.flatMap(({ studentThrough }) => studentThrough).filter(run => run.through_id === stage && run.sub_through_id === subStage && run.star === star).length
  if (runs > (own.earlierRuns ?? runs))
    return {}
  own.earlierRuns = runs

  await student.sumbitStudentThrough({
    through_id: stage,
    sub_through_id: subStage,
    correct_count: right,
    incorrect_count: wrong,
    duration: sumBy(results, result => result.duration),
    star,
    student_through_content: results.map(result => result.student_homework_content),
  })
  return {}
}
