/*
 * Turns operands into add-subtract questions and collects converted questions of any operation
 * into the set that a drill returns. The reply converters build `ConvertedQuestion` records first,
 * and `createQuestionSet` comes last.
 */
import type { GeneratedQa } from '../questionSets'
import type { QaInfo } from '@/config/exercise'
import { sumDecimals } from '@/utils/decimal'
import { joinOperands } from '@/utils/drill/operands'
import { createQuestionDisplayInfo } from '../questionDisplayInfo'
import { formatExpectedAnswer } from '../questionSets'

export interface ConvertedQuestion { question: string[], answer: string, info: QaInfo }

/** Calculates the answer of an add-subtract question. `format` is the question on one line: "12-5+7=". */
export function calcAnswer(operands: readonly (string | number)[]): { question: string[], answer: string, format: string } {
  // The operands 12, -5 and 7 become strings, which give the answer 14 and the format "12-5+7=".
  const question = operands.map(String)
  return { question, answer: sumDecimals(question), format: `${joinOperands(question)}=` }
}

export function createAddSubtractQuestion(operands: readonly (string | number)[]): ConvertedQuestion {
  const { question, answer, format } = calcAnswer(operands)
  return { question, answer, info: createQuestionDisplayInfo('plminus', format) }
}

/**
 * Keeps the order of the input, so the same index finds a question, its answer and its info. An
 * empty input gives three empty arrays, which `generateV2` rejects with an error.
 */
export function createQuestionSet(questions: ConvertedQuestion[]): GeneratedQa {
  return {
    questions: questions.map(({ question }) => question),
    answers: questions.map(({ answer }) => formatExpectedAnswer(answer)),
    qaInfo: questions.map(({ info }) => info),
  }
}
