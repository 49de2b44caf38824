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
const formulaTypePairs: Record<number, FormulaTypePair> = {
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

function listMoves(formulaType: BasicFormulaType): Move[] {
  return createBasicFormulaRules(formulaType).flatMap(({ inputF }) =>
    inputF.flatMap(({ d: rodDigit, p: addedValues, n: subtractedValues }) =>
      [...addedValues, ...subtractedValues].map((value): Move => ({ rodDigit, value }))))
}

/**
 * Returns whether two moves are easily confused.
 * 相同 (same): both move the same number of earth beads, such as 4 and 9.
 * 互补 (complementary): both values add up to ten, such as 3 and 7. Two moves of 5 must not be the same move.
 */
function areConfusable(first: Move, second: Move, isComplementary: boolean): boolean {
  return isComplementary
    ? Math.abs(first.value) + Math.abs(second.value) === 10 && !isEqual(first, second)
    : Math.abs(first.value) % 5 === Math.abs(second.value) % 5 && first.value !== -second.value
}

function findConfusableMoves(pairs: FormulaTypePair[], isComplementary: boolean) {
  const movePairs = pairs.flatMap(([firstType, secondType]) => listMoves(firstType).flatMap(first =>
    listMoves(secondType)
      .filter(second => areConfusable(first, second, isComplementary))
      .map(second => [first, second] as const)))
  return movePairs.length ? movePairs : rejectRequest('所选组合没有题目，请调整选项')
}

/** Returns the first operand of a question. Adds 20 if a later operand is negative, so that a borrow is possible. */
const createFirstOperand = (rodDigit: number, ...values: number[]) => BigInt(values.some(value => value < 0) ? 20 + rodDigit : rodDigit)

/**
 * Returns a function that returns the operands of the next question: a start number and a bead move. Two questions
 * whose moves are easily confused follow each other. A move can belong to several pairs, so the next pair is always one
 * whose moves were asked least often.
 */
function createTwoOperandQuestionGenerator(formulaCombinationCodes: number[], isComplementary: boolean): () => bigint[] {
  const questionPairs = findConfusableMoves(formulaCombinationCodes.map(code => formulaTypePairs[code]!), isComplementary)
    .map(moves => moves.map(({ rodDigit, value }) => [createFirstOperand(rodDigit, value), BigInt(value)]))
  const useCounts = new Map<string, number>()
  const getUseCount = (operands: bigint[]) => useCounts.get(operands.join()) ?? 0
  let remainingQuestions: bigint[][] = []
  return () => {
    if (!remainingQuestions.length)
      remainingQuestions = [...minBy(shuffle(questionPairs), pair => sumBy(pair, getUseCount))!]
    const operands = remainingQuestions.shift()!
    useCounts.set(operands.join(), getUseCount(operands) + 1)
    return operands
  }
}

/**
 * Returns a function that returns the operands of the next question: a start number, then two bead moves that are
 * easily confused. The two moves may come from different combinations that the user selected.
 */
function createThreeOperandQuestionGenerator(formulaCombinationCodes: number[], isComplementary: boolean): () => bigint[] {
  const formulaTypes = [...new Set(formulaCombinationCodes.flatMap(code => formulaTypePairs[code]!))]
  const movePairs = findConfusableMoves(
    formulaTypes.flatMap(first => formulaTypes.map((second): FormulaTypePair => [first, second])),
    isComplementary,
  )
  const consecutiveMoves = movePairs.filter(([first, second]) => (first.rodDigit + first.value + 10) % 10 === second.rodDigit)
  const getNextMoves = createNonRepeatingPicker(consecutiveMoves.length ? consecutiveMoves : rejectRequest('所选组合没有题目，请调整选项'))
  return () => {
    const [first, second] = getNextMoves()
    return [createFirstOperand(first.rodDigit, first.value, second.value), BigInt(first.value), BigInt(second.value)]
  }
}

export function generateConfusableMoveQuestions(body: RequestBody, questionCount: number): AddSubtractItem[] {
  const hasThreeOperands = readWholeNumber(body.strokes_num, '笔数', 2, 3) === 3
  const isComplementary = readOptionCode(body.type, 2) === 2
  const combinationCodes = validateList(body.groups_and, code => readOptionCode(code, 8), '请选择组合', 8)
  if (!combinationCodes.length)
    rejectRequest('请选择组合')
  const createQuestionGenerator = hasThreeOperands ? createThreeOperandQuestionGenerator : createTwoOperandQuestionGenerator
  const getNextOperands = createQuestionGenerator(combinationCodes, isComplementary)
  // Two similar questions must follow each other. `generateQuestionList` would separate them, because it replaces
  // repeated questions.
  return Array.from({ length: questionCount }, () => ({ list: formatOperands(getNextOperands()) }))
}
