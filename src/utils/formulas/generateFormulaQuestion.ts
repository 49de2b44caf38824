/** Generates questions that practise one abacus formula (口诀), with one of the two engines `addSubtract` and `planned`. */
import type { FormulaPractice } from './formulaPractice'
import { sum } from 'es-toolkit'
import { generatePracticeQuestion } from './addSubtract/generateQuestion'
import { generatePlannedOperands } from './planned/generatePlannedOperands'

/** `questions` are the operands of one question, negative if subtracted. The list is empty if none were found. */
export interface FormulaQuestion {
  questions: number[]
  sum: number
}

/** Repeats every digit of the values: with `times` 3, the values 4 and -2 become 444 and -222. */
const repeatDigits = (values: readonly number[], times: number): number[] => values.map(value => Number(`${value}`.replace(/\d/g, digit => digit.repeat(times))))

/** Generates one question. `order` is the index of the teaching order, from 0. Without it, `planned` is used. */
export function generateFormulaQuestion(practice: FormulaPractice, order?: number): FormulaQuestion {
  const { request, position, digitRepetitions } = practice
  const usesAddSubtract = order !== undefined && (request.type !== 1 || request.strokes > 1)
  const operands = usesAddSubtract
    ? generatePracticeQuestion(order, position, request).map(({ num }) => num)
    : generatePlannedOperands(practice)
  const questions = repeatDigits(operands, digitRepetitions)
  return { questions, sum: sum(questions) }
}
