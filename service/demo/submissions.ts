/** Creates the submissions of the demonstration's students. */
import type { Submission } from '../state'
import type { SubHomework } from '@/config/service'
import { randomInt } from '@/utils/random'
import { addDays, getDateOfTimestamp } from '../timestamps'

/** Returns a random time on the evening of a day, but not later than `now`. */
function pickEveningTime(day: string, now: string): string {
  const eveningTime = `${getDateOfTimestamp(day)} ${randomInt(16, 20)}:${randomInt(10, 59)}:${randomInt(10, 59)}`
  return eveningTime < now ? eveningTime : now
}

/**
 * Creates a student's submissions of one task. In the first submission, some answers are wrong, and sometimes the last
 * answers are missing. Sometimes a second submission follows a day later, with all mistakes corrected.
 */
export function createSubmissions({ id: taskId, homework_content: { mode, exercise } }: SubHomework, rightAnswerPercentage: number, day: string, now: string): Submission[] {
  const createSubmission = (userAnswers: string[], day: string): Submission => {
    const questionCount = exercise.answers.length
    const correctCount = userAnswers.filter((answer, index) => answer === exercise.answers[index]).length
    return {
      sub_homework_id: taskId,
      duration: questionCount * randomInt(4, 9),
      // An oral task counts as one right answer.
      correct_count: mode === 'kszy' ? 1 : correctCount,
      incorrect_count: questionCount - correctCount,
      student_homework_content: { userAnswers, userAnswers1: [] },
      time: pickEveningTime(day, now),
    }
  }
  const makeWrongAnswer = (answer: string) => `${Number(answer) + (randomInt(0, 1) ? 1 : 10)}`
  const answeredCount = exercise.answers.length - (randomInt(1, 8) === 1 ? randomInt(0, Math.floor(exercise.answers.length / 4)) : 0)
  const firstAnswers = exercise.answers.slice(0, answeredCount).map(answer => randomInt(1, 100) <= rightAnswerPercentage ? answer : makeWrongAnswer(answer))
  const hasSecondSubmission = firstAnswers.some((answer, index) => answer !== exercise.answers[index]) && randomInt(1, 3) === 1
  return hasSecondSubmission ? [createSubmission(firstAnswers, day), createSubmission(exercise.answers, addDays(day, 1))] : [createSubmission(firstAnswers, day)]
}
