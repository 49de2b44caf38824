/** Calculates statistics from the submissions of students. */
import type { Homework, State, StudentHomework, Submission } from './state'
import { keyBy, sumBy } from 'es-toolkit'
import { rate } from '@/utils/practice/summary'

function countAnswers(submissions: (Submission | undefined)[]) {
  return {
    correct: sumBy(submissions, submission => submission?.correct_count ?? 0),
    wrong: sumBy(submissions, submission => submission?.incorrect_count ?? 0),
    time: sumBy(submissions, submission => submission?.duration ?? 0),
  }
}

/**
 * Calculates the statistics of one student's homework. `first` counts the first submission of each task, and `last`
 * counts the latest submission.
 */
export function workFigures({ subHomework }: Homework, { submissions }: StudentHomework) {
  const submissionsByTask = subHomework.map(task => submissions.filter(submission => submission.sub_homework_id === task.id))
  const first = countAnswers(submissionsByTask.map(taskSubmissions => taskSubmissions[0]))
  const last = countAnswers(submissionsByTask.map(taskSubmissions => taskSubmissions.at(-1)))
  const isDone = submissionsByTask.every(taskSubmissions => taskSubmissions.length)
  return {
    done: isDone ? 1 as const : 0 as const,
    /** Time when the student had submitted every task once. Empty if a task is still missing. */
    done_time: isDone ? submissionsByTask.map(taskSubmissions => taskSubmissions[0]!.time).sort().at(-1) ?? '' : '',
    totalSmallCount: last.correct + last.wrong,
    incorrectTotalCount: last.wrong,
    correctRate: rate(last.correct, last.correct + last.wrong),
    totalTime: sumBy(submissions, submission => submission.duration),
    firstTotalTime: first.time,
    firstCorrectRate: rate(first.correct, first.correct + first.wrong),
    first,
    last,
  }
}

export interface Work { homework: Homework, own: StudentHomework, figures: ReturnType<typeof workFigures> }

/** Returns all homework of a student with its statistics, newest first. Withdrawn homework is left out. */
export function worksOf(state: State, studentId: number): Work[] {
  const homeworkById = keyBy(state.homework, homework => homework.id)
  return state.studentHomework
    .filter(copy => copy.student_id === studentId)
    .map(copy => ({ own: copy, homework: homeworkById[copy.homework_id]! }))
    .filter(({ homework }) => !homework.withdrawn)
    .map(result => ({ ...result, figures: workFigures(result.homework, result.own) }))
    .reverse()
}

/** Returns the combined statistics of several homework assignments of one student. */
export function summary(results: Work[]) {
  const sumAnswers = (attempt: 'first' | 'last') => {
    const correctCount = sumBy(results, result => result.figures[attempt].correct)
    return { correct: correctCount, all: correctCount + sumBy(results, result => result.figures[attempt].wrong) }
  }
  const firstAttempts = sumAnswers('first')
  const latestAttempts = sumAnswers('last')
  return {
    totalCount: results.length,
    notCount: results.filter(result => !result.figures.done).length,
    totalSmallCount: latestAttempts.all,
    correctRate: rate(latestAttempts.correct, latestAttempts.all),
    firstCorrectRate: rate(firstAttempts.correct, firstAttempts.all),
  }
}
