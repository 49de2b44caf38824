import type { CalcCfg, CalcOptionsRow } from '@/config/exercise'
import type { ParsedQa } from '@/utils/answerReview'
import { authTwins } from '@/utils/questions/questionSets'
import { checkAndFormatAnswers } from './judge'
import { getQuestionStreams, isEachQuestionAskedInTwoForms } from './questionStreams'

interface Statistics {
  correctCount: number
  /** Wrong answers. Questions without an answer count only in `totalCount`. */
  incorrectCount: number
  totalCount: number
  /** Percentage such as "67%". "NaN%" if there are no questions. */
  correctRate: string
  incorrectRate: string
}

interface DrillSummary extends Statistics {
  title: string
  calcCfg: CalcCfg
  /** Questions in the order in which they are displayed. */
  data: ParsedQa[]
}

interface ResultSummary extends Statistics {
  data: DrillSummary[]
}

/** Returns a percentage, rounded to a whole number. Returns NaN if `whole` is 0. */
export const getPercentage = (part: number, whole: number): number => Math.floor((200 * part + whole) / (2 * whole))

/** Returns a percentage such as "67%", or "-" if `whole` is 0. */
export const formatPercentage = (part: number, whole: number): string => Number.isFinite(part / whole) ? `${getPercentage(part, whole)}%` : '-'

function getStatistics(questions: ParsedQa[]): Statistics {
  const totalCount = questions.length
  const [correctCount, incorrectCount] = (['correct', 'error'] as const)
    .map(countedStatus => questions.filter(({ status }) => status === countedStatus).length) as [number, number]
  return {
    correctCount,
    incorrectCount,
    totalCount,
    correctRate: `${getPercentage(correctCount, totalCount)}%`,
    incorrectRate: `${getPercentage(incorrectCount, totalCount)}%`,
  }
}

/**
 * Returns the questions of a drill in the order in which they are displayed. In 闪电算 and 听心算, two questions that were
 * asked together follow each other. In the drill 一脑双算, all first questions are displayed before all second questions.
 */
export function getQuestionsInDisplayOrder(drill: Pick<CalcOptionsRow, 'qa' | 'data'>): ParsedQa[] {
  const reviewedStreams = getQuestionStreams(drill).map(checkAndFormatAnswers)
  const areShownInPairs = isEachQuestionAskedInTwoForms(drill.data) || authTwins(drill.data)
  const maxLength = Math.max(...reviewedStreams.map(questions => questions.length))
  return areShownInPairs ? Array.from({ length: maxLength }, (_, index) => reviewedStreams.flatMap(questions => questions[index] ?? [])).flat() : reviewedStreams.flat()
}

/** Returns all questions with their answers and statistics, for the result screen. */
export function summarizeResults(drills: readonly CalcOptionsRow[]): ResultSummary {
  const data = drills.map((drill): DrillSummary => {
    const questions = getQuestionsInDisplayOrder(drill)
    return { title: drill.title, calcCfg: drill.data, data: questions, ...getStatistics(questions) }
  })
  return { data, ...getStatistics(data.flatMap(drill => drill.data)) }
}
