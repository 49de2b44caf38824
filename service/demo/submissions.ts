/** Creates the submissions of the demonstration's students. */
import type { PublishedHomework } from '../homework'
import type { Submission } from '../schema'
import type { PlannedHomework } from './homework'
import type { SubHomework } from '@/config/service'
import { randomInt } from '@/utils/random'
import { addDays, getDateOfTimestamp } from '../timestamps'

/** Returns a random time in the afternoon or evening of a day, or `now` if this time is still in the future. */
function pickSubmissionTime(day: string, now: string): string {
  const submissionTime = `${getDateOfTimestamp(day)} ${randomInt(16, 20)}:${randomInt(10, 59)}:${randomInt(10, 59)}`
  return submissionTime < now ? submissionTime : now
}

function createSubmission(task: SubHomework, userAnswers: string[], day: string, now: string): Submission {
  const { mode, exercise: { answers: rightAnswers } } = task.homework_content
  const questionCount = rightAnswers.length
  const correctCount = userAnswers.filter((answer, index) => answer === rightAnswers[index]).length
  return {
    sub_homework_id: task.id,
    duration: questionCount * randomInt(4, 9),
    // An oral task counts as one right answer.
    correct_count: mode === 'kszy' ? 1 : correctCount,
    incorrect_count: questionCount - correctCount,
    student_homework_content: { userAnswers, userAnswers1: [] },
    time: pickSubmissionTime(day, now),
  }
}

function createWrongAnswer(rightAnswer: string): string {
  const difference = randomInt(0, 1) ? 1 : 10
  return `${Number(rightAnswer) + difference}`
}

/** Returns the answers of a first submission. Some can be wrong, and sometimes the last answers are missing. */
function createFirstAnswers(rightAnswers: string[], rightAnswerPercentage: number): string[] {
  const isUnfinished = randomInt(1, 8) === 1
  const missingCount = isUnfinished ? randomInt(0, Math.floor(rightAnswers.length / 4)) : 0
  return rightAnswers
    .slice(0, rightAnswers.length - missingCount)
    .map(rightAnswer => randomInt(1, 100) <= rightAnswerPercentage ? rightAnswer : createWrongAnswer(rightAnswer))
}

/**
 * Creates a student's submissions of one task. If the first submission has wrong answers, sometimes a second submission
 * without mistakes follows a day later.
 */
function createRandomSubmissions(task: SubHomework, rightAnswerPercentage: number, day: string, now: string): Submission[] {
  const rightAnswers = task.homework_content.exercise.answers
  const firstAnswers = createFirstAnswers(rightAnswers, rightAnswerPercentage)
  const hasWrongAnswers = firstAnswers.some((answer, index) => answer !== rightAnswers[index])
  const isCorrectedLater = hasWrongAnswers && randomInt(1, 3) === 1

  const firstSubmission = createSubmission(task, firstAnswers, day, now)
  if (!isCorrectedLater)
    return [firstSubmission]
  return [firstSubmission, createSubmission(task, rightAnswers, addDays(day, 1), now)]
}

/** Returns what one student has submitted until now. The first submissions of all tasks are on the same day. */
export function createSubmissions(
  homework: PublishedHomework,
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
