/** Creates what the demonstration's students have practised besides their homework. */
import type { Stage, StageRun } from '../schema'
import { sumBy } from 'es-toolkit'
import { calculateStars } from '@/utils/practice/stageStars'
import { randomInt } from '@/utils/random'
import { starThresholds } from '../stages'
import { addDays, getDateOfTimestamp } from '../timestamps'

/** Returns a student's results for the first sub-stages of the stage challenge (闯关). */
export function createStageResults(stages: Stage[], student_id: number, subStageCount: number, now: string): StageRun[] {
  const subStages = stages.flatMap(stage => stage.subThrough).slice(0, subStageCount)
  return subStages.map(({ id: sub_through_id, through_id, taskitem }) => {
    const questionCount = sumBy(taskitem, ({ data }) => data.numberOfQuestion)
    const incorrect_count = questionCount < 5 ? 0 : randomInt(0, 2)
    const correct_count = questionCount - incorrect_count
    return {
      student_id,
      through_id,
      sub_through_id,
      star: calculateStars(correct_count, incorrect_count, starThresholds),
      correct_count,
      incorrect_count,
      duration: questionCount * randomInt(4, 9),
      student_through_content: taskitem.map(() => ({ userAnswers: [], userAnswers1: [] })),
      time: addDays(now, -subStageCount),
    }
  })
}

/** Returns the days on which a student used the application: the days of all attempts, and some random days. */
export function createAppUsageDates(attempts: { time: string }[], now: string): string[] {
  const practiceDays = attempts.map(attempt => getDateOfTimestamp(attempt.time))
  const otherDays = Array.from({ length: 12 }, (_, index) => getDateOfTimestamp(addDays(now, -randomInt(5 * index + 1, 5 * index + 5))))
  return [...new Set([...practiceDays, ...otherDays])].sort()
}
