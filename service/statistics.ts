/** Calculates statistics from the submissions of students. */
import type { Homework, State, StudentHomework, Submission } from './state'
import { keyBy, sumBy } from 'es-toolkit'
import { formatPercentage } from '@/utils/practice/summary'

function countAnswers(submissions: (Submission | undefined)[]): AnswerCounts {
  return {
    correct: sumBy(submissions, submission => submission?.correct_count ?? 0),
    wrong: sumBy(submissions, submission => submission?.incorrect_count ?? 0),
    time: sumBy(submissions, submission => submission?.duration ?? 0),
  }
}

interface AnswerCounts { correct: number, wrong: number, time: number }

/** Statistics of one student's homework. */
interface HomeworkStatistics {
  /** 1 if the student has submitted every task. */
  done: 0 | 1
  /** Time when the student had submitted every task once. Empty if a task is still missing. */
  done_time: string
  /**
   * Number of questions in the latest submission of each task, with or without an answer. An oral task counts as one.
   */
  totalSmallCount: number
  incorrectTotalCount: number
  correctRate: string
  /** Duration of all submissions, in seconds. */
  totalTime: number
  firstTotalTime: number
  firstCorrectRate: string
  /** Counts only the first submission of each task. */
  first: AnswerCounts
  /** Counts only the latest submission of each task. */
  last: AnswerCounts
}

export function calculateHomeworkStatistics({ subHomework }: Homework, { submissions }: StudentHomework): HomeworkStatistics {
  const submissionsByTask = subHomework.map(task => submissions.filter(submission => submission.sub_homework_id === task.id))
  const first = countAnswers(submissionsByTask.map(taskSubmissions => taskSubmissions[0]))
  const last = countAnswers(submissionsByTask.map(taskSubmissions => taskSubmissions.at(-1)))
  const isDone = submissionsByTask.every(taskSubmissions => taskSubmissions.length)
  return {
    done: isDone ? 1 as const : 0 as const,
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

export interface HomeworkResult { homework: Homework, copy: StudentHomework, statistics: HomeworkStatistics }

/** Returns all homework of a student with its statistics, newest first. Leaves out withdrawn homework. */
export function getHomeworkResults(state: State, studentId: number): HomeworkResult[] {
  const homeworkById = keyBy(state.homework, homework => homework.id)
  return state.studentHomework
    .filter(copy => copy.student_id === studentId)
    .map(copy => ({ copy, homework: homeworkById[copy.homework_id]! }))
    .filter(({ homework }) => !homework.withdrawn)
    .map(result => ({ ...result, statistics: calculateHomeworkStatistics(result.homework, result.copy) }))
    .reverse()
}

/** Statistics of several homework assignments of one student. */
interface HomeworkSummary {
  /** Number of homework assignments. */
  totalCount: number
  /** Number of homework assignments with tasks that the student hasn't submitted. */
  notCount: number
  /** Number of questions. */
  totalSmallCount: number
  correctRate: string
  firstCorrectRate: string
}

export function summarizeHomeworkResults(results: HomeworkResult[]): HomeworkSummary {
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
