/** Calculates statistics from the submissions of students. */
import type { Homework, State, StudentHomework, Submission } from './state'
import { keyBy, sumBy } from 'es-toolkit'
import { formatPercentage } from '@/utils/practice/summary'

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
export function calculateHomeworkStatistics({ subHomework }: Homework, { submissions }: StudentHomework) {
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
    correctRate: formatPercentage(last.correct, last.correct + last.wrong),
    totalTime: sumBy(submissions, submission => submission.duration),
    firstTotalTime: first.time,
    firstCorrectRate: formatPercentage(first.correct, first.correct + first.wrong),
    first,
    last,
  }
}

export interface HomeworkResult { homework: Homework, copy: StudentHomework, statistics: ReturnType<typeof calculateHomeworkStatistics> }

/** Returns all homework of a student with its statistics, newest first. Withdrawn homework is left out. */
export function getHomeworkResults(state: State, studentId: number): HomeworkResult[] {
  const homeworkById = keyBy(state.homework, homework => homework.id)
  return state.studentHomework
    .filter(copy => copy.student_id === studentId)
    .map(copy => ({ copy, homework: homeworkById[copy.homework_id]! }))
    .filter(({ homework }) => !homework.withdrawn)
    .map(result => ({ ...result, statistics: calculateHomeworkStatistics(result.homework, result.copy) }))
    .reverse()
}

/** Returns the combined statistics of several homework assignments of one student. */
export function summarizeHomeworkResults(results: HomeworkResult[]) {
  const sumAnswers = (attempt: 'first' | 'last') => {
    const correctCount = sumBy(results, result => result.statistics[attempt].correct)
    return { correct: correctCount, all: correctCount + sumBy(results, result => result.statistics[attempt].wrong) }
  }
  const firstAttempts = sumAnswers('first')
  const latestAttempts = sumAnswers('last')
  return {
    totalCount: results.length,
    notCount: results.filter(result => !result.statistics.done).length,
    totalSmallCount: latestAttempts.all,
    correctRate: formatPercentage(latestAttempts.correct, latestAttempts.all),
    firstCorrectRate: formatPercentage(firstAttempts.correct, firstAttempts.all),
  }
}
