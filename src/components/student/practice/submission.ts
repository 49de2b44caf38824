/** Handing in the results of a run. A failure is told here, and never loses what is on show. */
import type { CalcStatisticalRow } from '@/utils/practice/judge'
import { sumBy } from 'es-toolkit'
import { student } from '@/api'
import { toast } from '@/utils/notice'
import { starsFor } from '@/utils/practice/stars'

/** Takes the results of a list, one entry a drill. It never fails. */
export type Submit = (results: CalcStatisticalRow[]) => Promise<{
  /** Every task of the homework now has a result. */
  completed?: boolean
  /** What earlier runs of the same tasks took. */
  earlierSeconds?: number
}>

const tellFailure = () => toast('error', '提交用户数据失败!')

/** The service says 1; other editions of it say "1" or true. */
export const isComplete = (done: unknown) => !!Number(done)

async function earlierRuns(homework: number, tasks: number[]) {
  try {
    const { studentSubHomework } = await student.getStudentHomework({ id: homework })
    return sumBy(studentSubHomework.filter(run => tasks.includes(run.sub_homework_id)), run => Number(run.duration))
  }
  catch {
    toast('error', '获取作业总时长失败！')
    return 0
  }
}

/** To some tasks of a student's homework, in the order of the list that is run. */
export function toHomework(homework: number, tasks: number[]): Submit {
  return async (results) => {
    const earlierSeconds = await earlierRuns(homework, tasks)
    let completed = false
    try {
      for (const [at, task] of tasks.entries()) {
        const { correct_count, incorrect_count, ...rest } = results[at]!
        const { done } = await student.postStudentHomework({
          ...rest,
          correct_count: `${correct_count}`,
          incorrect_count: `${incorrect_count}`,
          sub_homework_id: `${task}`,
          student_homework_id: `${homework}`,
        })
        completed ||= isComplete(done)
      }
    }
    catch {
      tellFailure()
    }
    return { completed, earlierSeconds }
  }
}

/** To a sub-stage of the stage challenge, with the stars that the run earns. */
export function toStage(stage: number, subStage: number): Submit {
  return async (results) => {
    const right = sumBy(results, result => result.correct_count)
    const wrong = sumBy(results, result => result.incorrect_count)
    try {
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
    }
    catch {
      tellFailure()
    }
    return {}
  }
}
