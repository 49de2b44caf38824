/** What a student of the demonstration handed in. */
import type { Submission } from '../state'
import type { SubHomework } from '@/config/service'
import { randomInt } from '@/utils/random'
import { dayOf, later } from '../dates'

function moment(day: string, now: string) {
  const evening = `${dayOf(day)} ${randomInt(16, 20)}:${randomInt(10, 59)}:${randomInt(10, 59)}`
  return evening < now ? evening : now
}

/**
 * The runs of one task: the first with some answers wrong and now and then the last ones missing, sometimes
 * followed a day later by one with the mistakes mended.
 */
export function run({ id, homework_content: { mode, exercise } }: SubHomework, skill: number, day: string, now: string): Submission[] {
  const submission = (userAnswers: string[], day: string): Submission => {
    const asked = exercise.answers.length
    const correct = userAnswers.filter((answer, at) => answer === exercise.answers[at]).length
    return {
      sub_homework_id: id,
      // An oral task counts as one right answer.
      duration: asked * randomInt(4, 9),
      correct_count: mode === 'kszy' ? 1 : correct,
      incorrect_count: asked - correct,
      student_homework_content: { userAnswers, userAnswers1: [] },
      time: moment(day, now),
    }
  }
  const wrong = (answer: string) => `${Number(answer) + (randomInt(0, 1) ? 1 : 10)}`
  const solved = exercise.answers.length - (randomInt(1, 8) === 1 ? randomInt(0, Math.floor(exercise.answers.length / 4)) : 0)
  const first = exercise.answers.slice(0, solved).map(answer => randomInt(1, 100) <= skill ? answer : wrong(answer))
  const again = first.some((answer, at) => answer !== exercise.answers[at]) && randomInt(1, 3) === 1
  return again ? [submission(first, day), submission(exercise.answers, later(day, 1))] : [submission(first, day)]
}
