/** Exam sections of 珠心算等级鉴定(2020), a grading exam with ten levels. `levelTable.ts` explains the format. */
import { parseExamLevels } from '../levelTable'

/**
 * Returns the text of exam sections: 3 questions with additions and 2 questions that also have subtractions, repeated
 * `repetitions` times. `operandCounts` "0,5,2" means 5 operands with two digits and 2 operands with three digits.
 */
export function createAddSubtractExamText(repetitions: number, operandCounts: string, subtractionsPerQuestion: number): string {
  return Array.from({ length: repetitions }).fill(`+3 ${operandCounts}; ±2 ${operandCounts} -${subtractionsPerQuestion}`).join('; ')
}

export const level = parseExamLevels('diy2', [
  `${createAddSubtractExamText(4, '0,0,10', 3)}; x15 2 2; x3 2 3; x2 3 2; ÷20 2 2`,
  `${createAddSubtractExamText(4, '0,5,5', 3)}; x10 3 1; x10 2 2; ÷5 1 3; ÷5 2 1; ÷10 2 2`,
  `${createAddSubtractExamText(4, '0,6,2', 2)}; x5 1 3; x10 3 1; x5 2 2; ÷5 1 2; ÷15 1 3`,
  `${createAddSubtractExamText(4, '0,8', 2)}; x10 1 3; x10 3 1; ÷10 1 2; ÷10 1 3`,
  `${createAddSubtractExamText(4, '2,6', 2)}; x10 2 1; x10 1 3; ÷20 1 2`,
  `${createAddSubtractExamText(4, '4,4', 2)}; x20 1 2; x20 2 1`,
  `${createAddSubtractExamText(4, '2,4', 2)}; ${createAddSubtractExamText(2, '0,5', 2)}`,
  `${createAddSubtractExamText(4, '4,2', 1)}; ${createAddSubtractExamText(2, '0,4', 1)}`,
  `${createAddSubtractExamText(4, '6', 1)}; ${createAddSubtractExamText(2, '4,1', 1)}`,
  createAddSubtractExamText(6, '4', 1),
])
