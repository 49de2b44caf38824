/** Calculates statistics from the submissions of students. */
import type { Database } from './database'
import type { StudentHomework, Submission } from './schema'
import { groupBy, sumBy, uniq } from 'es-toolkit'
import { formatPercentage } from '@/utils/practice/summary'

/** The result of a submission, without the answers. */
type SubmissionResult = Pick<Submission, 'sub_homework_id' | 'correct_count' | 'incorrect_count' | 'duration' | 'time'>

function countAnswers(submissions: (SubmissionResult | undefined)[]): AnswerCounts {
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

/** Calculates the statistics of one student's homework. The oldest submission is first. */
export function calculateHomeworkStatistics(taskIds: number[], submissions: SubmissionResult[]): HomeworkStatistics {
  const submissionsByTask = taskIds.map(taskId => submissions.filter(submission => submission.sub_homework_id === taskId))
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

/** Adds the statistics to students' copies of homework. */
export function addStatistics<Copy extends Pick<StudentHomework, 'id' | 'homework_id'>>(database: Database, copies: Copy[]): (Copy & { statistics: HomeworkStatistics })[] {
  const tasks = database.selectAll<{ id: number, homework_id: number }>(`
    SELECT id, homework_id FROM subHomework WHERE homework_id IN (SELECT value FROM json_each(:homeworkIds)) ORDER BY id
  `, { homeworkIds: uniq(copies.map(copy => copy.homework_id)) })
  const submissions = database.selectAll<SubmissionResult & { student_homework_id: number }>(`
    SELECT student_homework_id, sub_homework_id, correct_count, incorrect_count, duration, time
    FROM submissions WHERE student_homework_id IN (SELECT value FROM json_each(:copyIds)) ORDER BY student_homework_id, position
  `, { copyIds: copies.map(copy => copy.id) })
  const tasksByHomework = groupBy(tasks, task => task.homework_id)
  const submissionsByCopy = groupBy(submissions, submission => submission.student_homework_id)
  return copies.map((copy) => {
    const taskIds = (tasksByHomework[copy.homework_id] ?? []).map(task => task.id)
    return { ...copy, statistics: calculateHomeworkStatistics(taskIds, submissionsByCopy[copy.id] ?? []) }
  })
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

export function summarizeHomeworkStatistics(statistics: HomeworkStatistics[]): HomeworkSummary {
  const sumAnswers = (attempt: 'first' | 'last') => {
    const correctCount = sumBy(statistics, homework => homework[attempt].correct)
    return { correct: correctCount, all: correctCount + sumBy(statistics, homework => homework[attempt].wrong) }
  }
  const firstAttempts = sumAnswers('first')
  const latestAttempts = sumAnswers('last')
  return {
    totalCount: statistics.length,
    notCount: statistics.filter(homework => !homework.done).length,
    totalSmallCount: latestAttempts.all,
    correctRate: formatPercentage(latestAttempts.correct, latestAttempts.all),
    firstCorrectRate: formatPercentage(firstAttempts.correct, firstAttempts.all),
  }
}
