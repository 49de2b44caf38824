/** Selects the questions that a teacher sees in the review of a student's homework. */
import type { HomeworkWithSubmissions } from './tasks'
import type { SubHomework } from '@/config/service'
import type { ParsedQa, ReviewStatus } from '@/utils/answerReview'
import { sumBy } from 'es-toolkit'
import { checkAndFormatAnswers } from '@/utils/practice/judge'
import { countExpectedAnswers, getQuestionStreams } from '@/utils/practice/questionStreams'
import { getDrillOfTask, getLatestSubmission, getSubmissions } from './tasks'

interface ReviewFilter {
  title: string
  /** Uses the student's first submission of each task instead of the latest submission. */
  isFirstSubmission?: true
  /** Shows only questions with this status. Missing if all questions are shown. */
  status?: ReviewStatus
}

export const reviewFilters: ReviewFilter[] = [
  { title: '当前错题', status: 'error' },
  { title: '首次错题', status: 'error', isFirstSubmission: true },
  { title: '未做题目', status: 'unsolved' },
  { title: '全部题目' },
]

export interface ReviewedQuestion extends ParsedQa {
  /** Number of the question in its list, from 1. The first and the second questions of a pair are two lists. */
  position: number
  /** Number of submissions in which the student answered this question. */
  redoCount: number
}

/** Returns the questions of a task that match the filter. An oral task has no questions. */
export function getReviewedQuestions(homework: HomeworkWithSubmissions, task: SubHomework, { isFirstSubmission, status }: ReviewFilter): ReviewedQuestion[] {
  const drill = getDrillOfTask(task)
  if (!drill)
    return []
  const submissions = getSubmissions(homework, task).map(submission => submission.student_homework_content)
  const reviewedAnswers = isFirstSubmission ? submissions[0] : submissions.at(-1)
  const qa = { ...drill.qa, userAnswers: reviewedAnswers?.userAnswers ?? [], userAnswers1: reviewedAnswers?.userAnswers1 ?? [] }
  return getQuestionStreams({ qa, data: drill.data })
    .flatMap(stream => checkAndFormatAnswers(stream).map((question, index) => ({
      ...question,
      position: index + 1,
      redoCount: submissions.filter(submission => typeof submission[stream.userAnswersKey]?.[index] === 'string').length,
    })))
    .filter(question => !status || question.status === status)
}

/**
 * Counts the questions that the teacher has set, also in tasks that nobody has submitted. A question that expects two
 * answers counts twice.
 */
export function countHomeworkQuestions(tasks: readonly SubHomework[]): number {
  return sumBy(tasks, (task) => {
    const drill = getDrillOfTask(task)
    return drill ? countExpectedAnswers(drill) : 0
  })
}

/**
 * Counts the questions that a student has done, in the latest submission of each task. Skipped questions count, but not
 * those after the last answer. In lists and summaries, use `totalSmallCount` instead.
 */
export function countSubmittedQuestions(homework: HomeworkWithSubmissions): number {
  return sumBy(homework.subHomework, (task) => {
    const { userAnswers = [], userAnswers1 = [] } = getLatestSubmission(homework, task)?.student_homework_content ?? {}
    return userAnswers.length + userAnswers1.length
  })
}
