/** 珠心算等级鉴定(2020): the grading exam of 2020 with ten levels. */
import { parseLevelTable } from '../levelTable'

/**
 * Returns the text of several exam sections: three additions and two mixed chains, repeated `times` times.
 * `operandCounts` is the number of operands for each length. For example, "0,5,2" means five operands with two digits
 * and two operands with three digits.
 */
export function buildChainSections(times: number, operandCounts: string, subtractions: number): string {
  return Array.from({ length: times }).fill(`+3 ${operandCounts}; ±2 ${operandCounts} -${subtractions}`).join('; ')
}

export const level = parseLevelTable('diy2', [
  `${buildChainSections(4, '0,0,10', 3)}; x15 2 2; x3 2 3; x2 3 2; ÷20 2 2`,
  `${buildChainSections(4, '0,5,5', 3)}; x10 3 1; x10 2 2; ÷5 1 3; ÷5 2 1; ÷10 2 2`,
  `${buildChainSections(4, '0,6,2', 2)}; x5 1 3; x10 3 1; x5 2 2; ÷5 1 2; ÷15 1 3`,
  `${buildChainSections(4, '0,8', 2)}; x10 1 3; x10 3 1; ÷10 1 2; ÷10 1 3`,
  `${buildChainSections(4, '2,6', 2)}; x10 2 1; x10 1 3; ÷20 1 2`,
  `${buildChainSections(4, '4,4', 2)}; x20 1 2; x20 2 1`,
  `${buildChainSections(4, '2,4', 2)}; ${buildChainSections(2, '0,5', 2)}`,
  `${buildChainSections(4, '4,2', 1)}; ${buildChainSections(2, '0,4', 1)}`,
  `${buildChainSections(4, '6', 1)}; ${buildChainSections(2, '4,1', 1)}`,
  buildChainSections(6, '4', 1),
])
