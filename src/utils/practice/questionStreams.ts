/**
 * Splits the questions of a drill into one or two streams. A stream is a list of questions with their answers. Most
 * drills have one stream. Drills that ask two questions at the same time have two.
 */
import type { CalcCfg, CalcOptionsRow, QaInfo } from '@/config/exercise'
import { sumBy } from 'es-toolkit'
import { extendedDigitsCall } from '@/config/service/generationCalls'
import { isFirstDigitEstimate, normalizeTypedAnswers } from '../questions/rounding'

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
  /** Text before each question, such as "估商 " if the child estimates the quotient. Usually ''. */
  questionPrefix: string
}

/**
 * Returns whether the drill is 扩位提速. This drill reads each question aloud twice: first a short form such as 5+7, then
 * the question with more digits, 15+17. The child answers both.
 */
export function isShortFormAskedFirst({ calcType, params }: Pick<CalcCfg, 'calcType' | 'params'>): boolean {
  return calcType === 'listenheartcal' && !!params && 'apiName' in params && params.apiName === extendedDigitsCall
}

export function getQuestionStreams({ qa, data: drillConfig }: Pick<CalcOptionsRow, 'qa' | 'data'>): QuestionStream[] {
  const createStream = (userAnswersKey: QuestionStream['userAnswersKey'], questions: string[][], answers: string[], questionInfo: QaInfo[] | undefined): QuestionStream =>
    ({ questions, answers, userAnswers: normalizeTypedAnswers(qa[userAnswersKey] ?? [], drillConfig, questions, answers), userAnswersKey, questionInfo, drillConfig, questionPrefix: isFirstDigitEstimate(drillConfig) ? '估商 ' : '' })
  const firstStream = createStream('userAnswers', qa.questions, qa.answers, qa.qaInfo)

  if (isShortFormAskedFirst(drillConfig) && qa.qaInfo) {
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
