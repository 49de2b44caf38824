/*
 * Turns the operands of an addition and subtraction chain into a question with its answer and
 * display info, then gathers such questions into a set. Operands become strings first, and both
 * the sum and the one-line format are made from these strings.
 */
import type { GeneratedQa } from '../streams'
import type { QaInfo } from '@/config/exercise'
import { sum } from '@/utils/decimal'
import { inLine } from '@/utils/drill/operands'
import { qaInfo } from '../qaInfo'
import { keyText } from '../streams'

export interface Made { question: string[], answer: string, info: QaInfo }

/** Calculates the answer of an addition and subtraction chain. `format` is the question on one line: "12-5+7=". */
export function calcAnswer(operands: readonly (string | number)[]): { question: string[], answer: string, format: string } {
  const question = operands.map(String)
  return { question, answer: sum(question), format: `${inLine(question)}=` }
}

export function chainQuestion(operands: readonly (string | number)[]): Made {
  const { question, answer, format } = calcAnswer(operands)
  return { question, answer, info: qaInfo('plminus', format) }
}

/**
 * The three arrays are parallel: index i is the same question in each. Answers pass through
 * `keyText` here, so `Made` still holds the plain sum.
 */
export function asSet(questions: Made[]): GeneratedQa {
  return {
    questions: questions.map(({ question }) => question),
    answers: questions.map(({ answer }) => keyText(answer)),
    qaInfo: questions.map(({ info }) => info),
  }
}
