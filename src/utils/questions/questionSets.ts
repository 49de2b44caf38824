/** Creates question sets, restores stored ones, and splits them for drills that ask two questions at the same time. */
import type { CalcCfg, ExerciseQa, QaInfo } from '@/config/exercise'
import { isNil, omitBy } from 'es-toolkit'

export const createEmptyQuestionSet = (): ExerciseQa => ({ questions: [], answers: [], userAnswers: [], questions1: [], answers1: [], userAnswers1: [] })

/** Returns an expected answer as text without thousands separators: "1,234" becomes "1234". */
export const formatExpectedAnswer = (answer: string | number | null | undefined): string => `${answer ?? ''}`.replaceAll(',', '')

const normalizeInfo = (info: QaInfo): QaInfo => isNil(info?.contrast?.answer) ? info : { ...info, contrast: { ...info.contrast, answer: formatExpectedAnswer(info.contrast.answer) } }

/** Restores a stored question set. Old sets can lack some of the lists, or contain numbers as answers. */
export function restoreStoredQuestionSet(storedSet: Partial<ExerciseQa>): ExerciseQa {
  const qa = { ...createEmptyQuestionSet(), ...omitBy({ ...storedSet }, isNil) }
  return { ...qa, answers: qa.answers.map(formatExpectedAnswer), answers1: qa.answers1.map(formatExpectedAnswer), ...qa.qaInfo && { qaInfo: qa.qaInfo.map(normalizeInfo) } }
}

/** New questions with their expected answers, without the answers of a child. */
export type GeneratedQa = Pick<ExerciseQa, 'questions' | 'answers' | 'qaInfo' | 'statistics'>

/** Returns whether the drill is 闪电算 with the option 一脑双算, which asks two questions at the same time. */
export function authTwins({ calcType, options }: CalcCfg): boolean {
  return calcType === 'lightningcal' && options.twins
}

/**
 * Splits a question set into two halves if the drill asks two questions at the same time. `requestedCount` is the
 * number of questions that were requested for both halves together. The set isn't split if this number is odd.
 */
export function sliceQa(generatedQa: GeneratedQa, requestedCount: number, isTwins: boolean): ExerciseQa {
  if (!isTwins || requestedCount <= 0 || requestedCount % 2)
    return { ...createEmptyQuestionSet(), ...generatedQa }
  const half = Math.floor(generatedQa.questions.length / 2)
  return {
    ...createEmptyQuestionSet(),
    questions: generatedQa.questions.slice(0, half),
    answers: generatedQa.answers.slice(0, half),
    questions1: generatedQa.questions.slice(half),
    answers1: generatedQa.answers.slice(half),
    ...generatedQa.qaInfo && { qaInfo: generatedQa.qaInfo.slice(0, half), qaInfo1: generatedQa.qaInfo.slice(half) },
  }
}
