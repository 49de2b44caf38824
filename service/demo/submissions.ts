/** Creates the submissions of the demonstration's students. */
import type { Homework, Submission } from '../state'
import type { PlannedHomework } from './homework'
import type { SubHomework } from '@/config/service'
import { randomInt } from '@/utils/random'
import { addDays, getDateOfTimestamp } from '../timestamps'

/** Returns a random time in the afternoon or evening of a day, or `now` if this time is still in the future. */
function pickSubmissionTime(day: string, now: string): string {
  const submissionTime = `${getDateOfTimestamp(day)} ${randomInt(16, 20)}:${randomInt(10, 59)}:${randomInt(10, 59)}`
  return submissionTime < now ? submissionTime : now
}

/**
 * Creates a student's submissions of one task. In the first submission, some answers can be wrong, and sometimes the
 * last answers are missing. If there are wrong answers, sometimes a second submission without mistakes follows a day
 * later.
 */
function createRandomSubmissions({ id: taskId, homework_content: { mode, exercise } }: SubHomework, rightAnswerPercentage: number, day: string, now: string): Submission[] {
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
      time: pickSubmissionTime(day, now),
    }
  }
  const makeWrongAnswer = (answer: string) => `${Number(answer) + (randomInt(0, 1) ? 1 : 10)}`
  const answeredCount = exercise.answers.length - (randomInt(1, 8) === 1 ? randomInt(0, Math.floor(exercise.answers.length / 4)) : 0)
  const firstAnswers = exercise.answers.slice(0, answeredCount).map(answer => randomInt(1, 100) <= rightAnswerPercentage ? answer : makeWrongAnswer(answer))
  const hasSecondSubmission = firstAnswers.some((answer, index) => answer !== exercise.answers[index]) && randomInt(1, 3) === 1
  return hasSecondSubmission ? [createSubmission(firstAnswers, day), createSubmission(exercise.answers, addDays(day, 1))] : [createSubmission(firstAnswers, day)]
}

/** Returns what one student has submitted until now. The first submissions of all tasks are on the same day. */
export function createSubmissions(
  homework: Homework,
  plan: PlannedHomework,
  studentIndex: number,
  weekIndex: number,
  now: string,
): Submission[] {
  const taskCount = plan.tasks.length
  // In every fifth homework, a student has submitted a random number of tasks, but not all.
  const isUnfinished = (studentIndex + weekIndex) % 5 === 4
  const submittedTaskCount = isUnfinished ? randomInt(0, taskCount - 1) : Math.ceil(taskCount * plan.finishedShare)
  const lastPossibleDay = Math.min(plan.lastDay, 0)
  const submissionDay = addDays(homework.start_time, randomInt(0, lastPossibleDay - plan.firstDay))
  const rightAnswerPercentage = 70 + studentIndex * 7 % 30
  const submittedTasks = homework.subHomework.slice(0, submittedTaskCount)
  return submittedTasks.flatMap(task => createRandomSubmissions(task, rightAnswerPercentage, submissionDay, now))
}
