/**
 * Splits the questions of a drill into one or two streams. A stream is a list of questions with their answers. Drills
 * that ask two questions together have two streams, all other drills have one. So code that checks or displays answers
 * only needs a loop over the streams, and no special cases for drills.
 */
import type { CalcCfg, CalcOptionsRow, QaInfo } from '@/config/exercise'
import { sumBy } from 'es-toolkit'
import { extendedDigitsCall } from '@/config/service/generationCalls'
import { isOnlyFirstQuotientDigitAsked, normalizeTypedAnswers } from '../questions/rounding'

export interface QuestionStream {
  questions: string[][]
  /** Expected answers. */
  answers: string[]
  /**
   * The child's answers. Missing answers are null, undefined or beyond the end of the list. In a drill with decimals, a
   * right answer such as 4.50 is already replaced by the expected answer 4.5.
   */
  userAnswers: (string | null | undefined)[]
  /** Name of the list in the question set that contains these answers of the child. */
  userAnswersKey: 'userAnswers' | 'userAnswers1'
  questionInfo?: QaInfo[]
  /** Configuration of the drill. */
  drillConfig: CalcCfg
  /** Text before each question: "估商 " if the child answers only the first digit of a quotient, otherwise empty. */
  questionPrefix: string
}

/**
 * Returns whether a drill reads each question aloud in two forms: first the short form 5+7, then 15+17 with more
 * digits. The child answers both. This is the question type 扩位提速 in the training modes 听心算 and 听珠算.
 */
export function isEachQuestionAskedInTwoForms({ calcType, params }: Pick<CalcCfg, 'calcType' | 'params'>): boolean {
  return calcType === 'listenheartcal' && !!params && 'apiName' in params && params.apiName === extendedDigitsCall
}

export function getQuestionStreams({ qa, data: drillConfig }: Pick<CalcOptionsRow, 'qa' | 'data'>): QuestionStream[] {
  const createStream = (userAnswersKey: QuestionStream['userAnswersKey'], questions: string[][], answers: string[], questionInfo: QaInfo[] | undefined): QuestionStream =>
    ({ questions, answers, userAnswers: normalizeTypedAnswers(qa[userAnswersKey] ?? [], drillConfig, questions, answers), userAnswersKey, questionInfo, drillConfig, questionPrefix: isOnlyFirstQuotientDigitAsked(drillConfig) ? '估商 ' : '' })
  const firstStream = createStream('userAnswers', qa.questions, qa.answers, qa.qaInfo)

  if (isEachQuestionAskedInTwoForms(drillConfig) && qa.qaInfo) {
    const shortForms = qa.questions.map((question, index) => {
      const { question: operands, answer } = qa.qaInfo?.[index]?.contrast ?? {}
      // If a question has no short form, the child answers the same question twice.
      return operands?.length && answer ? { operands, answer } : { operands: question, answer: qa.answers[index]! }
    })
    return [createStream('userAnswers1', shortForms.map(({ operands }) => operands), shortForms.map(({ answer }) => answer), qa.qaInfo), firstStream]
  }
  return qa.questions1?.length && qa.answers1?.length
    ? [firstStream, createStream('userAnswers1', qa.questions1, qa.answers1, qa.qaInfo1)]
    : [firstStream]
}

/** Returns how many answers the child must give in a drill. This can be two answers for each question. */
export const countExpectedAnswers = (drill: Pick<CalcOptionsRow, 'qa' | 'data'>): number => sumBy(getQuestionStreams(drill), ({ questions }) => questions.length)
