import type { QaInfo } from '@/config/exercise'
import { sum } from '@/utils/decimal'
import { inLine } from '@/utils/drill/operands'
import { qaInfo } from '../qaInfo'
import { keyText } from '../streams'

/** One question of a set, before the sets' three lists are made. */
export interface Made { question: string[], answer: string, info: QaInfo }

/** The operands as they are worked, their total, and the question on one line. */
export function calcAnswer(list: readonly (string | number)[]): { question: string[], answer: string, format: string } {
  const question = list.map(String)
  return { question, answer: sum(question), format: `${inLine(question)}=` }
}

export function chainQuestion(list: readonly (string | number)[]): Made {
  const { question, answer, format } = calcAnswer(list)
  return { question, answer, info: qaInfo('plminus', format) }
}

export function asSet(made: Made[]) {
  return {
    questions: made.map(({ question }) => question),
    answers: made.map(({ answer }) => keyText(answer)),
    qaInfo: made.map(({ info }) => info),
  }
}
