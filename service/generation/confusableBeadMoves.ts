/** Generates 易混动珠 questions: two bead moves that look alike on the abacus but use different formulas. */
import type { RequestBody } from './requestFields'
import type { AddSubtractItem } from '@/config/service'
import type { BasicFormulaType } from '@/utils/formulas/formulaRule'
import { isEqual, minBy, sumBy } from 'es-toolkit'
import { createBasicFormulaRules } from '@/utils/formulas/createFormulaRules'
import { createNonRepeatingPicker, shuffle } from '@/utils/random'
import { rejectRequest, validateList } from '../validation'
import { formatOperands } from './numbers'
import { readOptionCode, readWholeNumber } from './requestFields'

type FormulaTypePair = [BasicFormulaType, BasicFormulaType]

/** The two formula types of each combination (组合), by its code. Types with "t" add, types with "b" subtract. */
const combinations: Record<number, FormulaTypePair> = {
  1: ['t5', 't69'],
  2: ['t5', 't10'],
  3: ['t10', 't69'],
  4: ['b5', 'b69'],
  5: ['b5', 'b10'],
  6: ['b10', 'b69'],
  7: ['t10', 't10'],
  8: ['b10', 'b10'],
}

/** Adds `value` on a rod that shows `rodDigit`. A negative `value` is subtracted. */
interface Move { rodDigit: number, value: number }
type MovePair = [first: Move, second: Move]

function listMoves(formulaType: BasicFormulaType): Move[] {
  return createBasicFormulaRules(formulaType).flatMap(({ inputF }) =>
    inputF.flatMap(({ d: rodDigit, p: addedValues, n: subtractedValues }) =>
      [...addedValues, ...subtractedValues].map((value): Move => ({ rodDigit, value }))))
}

/** 相同 (same): returns whether both moves move the same number of earth beads, such as +4 and +9. */
function moveSameEarthBeads([first, second]: MovePair): boolean {
  return Math.abs(first.value) % 5 === Math.abs(second.value) % 5
}

/**
 * 互补 (complementary): returns whether both values add up to ten, such as 3 and 7. Two moves of 5 must not be the same
 * move.
 */
function areComplementary([first, second]: MovePair): boolean {
  return Math.abs(first.value) + Math.abs(second.value) === 10 && !isEqual(first, second)
}

/** Returns all pairs of a move of the first formula type and a move of the second type. */
function listMovePairs([firstType, secondType]: FormulaTypePair): MovePair[] {
  const secondMoves = listMoves(secondType)
  return listMoves(firstType).flatMap(first => secondMoves.map((second): MovePair => [first, second]))
}

/**
 * Returns all pairs of moves in which the second move begins with the digit that the first move leaves on the rod. The
 * two moves may come from different combinations. The second move never undoes the first, such as -5 after +5.
 */
function listConsecutiveMovePairs(selectedCombinations: FormulaTypePair[]): MovePair[] {
  const formulaTypes = [...new Set(selectedCombinations.flat())]
  return formulaTypes
    .flatMap(firstType => formulaTypes.flatMap(secondType => listMovePairs([firstType, secondType])))
    .filter(([first, second]) => (first.rodDigit + first.value + 10) % 10 === second.rodDigit)
    .filter(([first, second]) => second.value !== -first.value)
}

/** Returns the first operand of a question. Adds 20 if a later operand is negative, so that a borrow is possible. */
function createFirstOperand(rodDigit: number, ...values: number[]): bigint {
  const needsBorrow = values.some(value => value < 0)
  return BigInt(needsBorrow ? 20 + rodDigit : rodDigit)
}

/**
 * Yields the operands of questions without end. Each question is a start number and one move. The two moves of a pair
 * follow each other. A move can belong to several pairs, so the next pair is always one whose moves were asked least
 * often.
 */
function* generateTwoOperandQuestions(movePairs: MovePair[]): Generator<bigint[], never> {
  const questionPairs = movePairs.map(moves =>
    moves.map(({ rodDigit, value }) => [createFirstOperand(rodDigit, value), BigInt(value)]))
  const useCounts = new Map<string, number>()
  const getUseCount = (operands: bigint[]) => useCounts.get(operands.join()) ?? 0
  for (;;) {
    const leastUsedPair = minBy(shuffle(questionPairs), pair => sumBy(pair, getUseCount))!
    for (const operands of leastUsedPair) {
      useCounts.set(operands.join(), getUseCount(operands) + 1)
      yield operands
    }
  }
}

/** Yields the operands of questions without end. Each question is a start number and both moves of a pair. */
function* generateThreeOperandQuestions(movePairs: MovePair[]): Generator<bigint[], never> {
  const getNextPair = createNonRepeatingPicker(movePairs)
  for (;;) {
    const [first, second] = getNextPair()
    yield [createFirstOperand(first.rodDigit, first.value, second.value), BigInt(first.value), BigInt(second.value)]
  }
}

export function generateConfusableMoveQuestions(body: RequestBody, questionCount: number): AddSubtractItem[] {
  const hasThreeOperands = readWholeNumber(body.strokes_num, '笔数', 2, 3) === 3
  const areConfusable = readOptionCode(body.type, 2) === 2 ? areComplementary : moveSameEarthBeads
  const combinationCodes = validateList(body.groups_and, code => readOptionCode(code, 8), '请选择组合', 8)
  if (!combinationCodes.length)
    rejectRequest('请选择组合')

  const selectedCombinations = combinationCodes.map(code => combinations[code]!)
  const movePairs = hasThreeOperands ? listConsecutiveMovePairs(selectedCombinations) : selectedCombinations.flatMap(listMovePairs)
  const confusablePairs = movePairs.filter(areConfusable)
  if (!confusablePairs.length)
    rejectRequest('所选组合没有题目，请调整选项')

  const questions = hasThreeOperands ? generateThreeOperandQuestions(confusablePairs) : generateTwoOperandQuestions(confusablePairs)
  // Two similar questions must follow each other. `generateQuestionList` would separate them, because it replaces
  // repeated questions.
  return Array.from({ length: questionCount }, () => ({ list: formatOperands(questions.next().value) }))
}
