/** Handing in the results of a run. */
import type { StudentSubHomework } from '@/config/service'
import type { CalcStatisticalRow } from '@/utils/practice/judge'
import { sumBy } from 'es-toolkit'
import { student } from '@/api'
import { toast } from '@/utils/notice'
import { starsFor } from '@/utils/practice/stars'

interface Receipt {
  /** Every task of the homework now has a result. */
  completed?: boolean
  /** What earlier runs of the same tasks took. */
  earlierSeconds?: number
}

/**
 * Takes the results of a list, one entry a drill, and gives what hands them in. That fails unless all of them have been
 * taken; called again, it sends the rest.
 */
export type Submit = (results: CalcStatisticalRow[]) => () => Promise<Receipt>

/** The service says 1; other editions of it say "1" or true. */
export const isComplete = (done: unknown) => !!Number(done)

/** To some tasks of a student's homework, in the order of the list that is run. */
export function toHomework(homework: number, tasks: number[]): Submit {
  return (results) => {
    /** So many, from the first. */
    let taken = 0
    let completed = false
    let tried = false

    return async () => {
      const detail = await student.getStudentHomework({ id: homework }).catch((error) => {
        if (tried)
          throw error
        toast('error', '获取作业总时长失败！')
      })
      const runs = detail?.studentSubHomework ?? []
      // What got lost last time may have been the reply only.
      if (tried && isSameRun(runs.findLast(run => run.sub_homework_id === tasks[taken]), results[taken]!)) {
        taken++
        completed ||= isComplete(detail?.done)
      }
      const earlierSeconds = sumBy(runs.filter(run => tasks.includes(run.sub_homework_id)), run => Number(run.duration))
        - sumBy(results.slice(0, taken), ({ duration }) => duration)

      tried = true
      for (; taken < tasks.length; taken++) {
        const { correct_count, incorrect_count, ...rest } = results[taken]!
        const { done } = await student.postStudentHomework({
          ...rest,
          correct_count: `${correct_count}`,
          incorrect_count: `${incorrect_count}`,
          sub_homework_id: `${tasks[taken]}`,
          student_homework_id: `${homework}`,
        })
        completed ||= isComplete(done)
      }
      return { completed, earlierSeconds }
    }
  }
}

function isSameRun(kept: StudentSubHomework | undefined, { duration, correct_count, student_homework_content }: CalcStatisticalRow) {
  return !!kept && Number(kept.duration) === duration && Number(kept.correct_count) === correct_count
    // As texts, since a question without an answer is kept in another way than it was sent.
    && String(kept.student_homework_content.userAnswers) === String(student_homework_content.userAnswers)
}

/** To a sub-stage of the stage challenge, with the stars that the run earns. */
export function toStage(stage: number, subStage: number): Submit {
  return results => async () => {
    const right = sumBy(results, result => result.correct_count)
    const wrong = sumBy(results, result => result.incorrect_count)
    const { through_star } = await student.getStarRange()
    await student.sumbitStudentThrough({
      through_id: stage,
      sub_through_id: subStage,
      correct_count: right,
      incorrect_count: wrong,
      duration: sumBy(results, result => result.duration),
      star: starsFor(right, wrong, through_star),
      student_through_content: results.map(result => result.student_homework_content),
    })
    return {}
  }
}
