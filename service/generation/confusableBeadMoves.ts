/** Generates 易混动珠 questions: two bead moves that look alike on the abacus but use different formulas. */
import type { BasicFormulaType } from '@/utils/formulas/formulaRule'
import { isEqual, minBy, sumBy } from 'es-toolkit'
import { createBasicRules } from '@/utils/formulas/createRules'
import { createNonRepeatingPicker, shuffle } from '@/utils/random'
import { rejectRequest } from '../validation'

type FamilyPair = [BasicFormulaType, BasicFormulaType]

/** Two formula groups for each combination code (组合). Groups with "t" are for additions, with "b" for subtractions. */
const familyPairs: Record<number, FamilyPair> = {
  1: ['t5', 't69'],
  2: ['t5', 't10'],
  3: ['t10', 't69'],
  4: ['b5', 'b69'],
  5: ['b5', 'b10'],
  6: ['b10', 'b69'],
  7: ['t10', 't10'],
  8: ['b10', 'b10'],
}

/** A bead move on one rod. `d` is the digit on the rod before the move. A negative `value` is subtracted. */
interface Move { rodDigit: number, value: number }

function listMoves(family: BasicFormulaType): Move[] {
  return createBasicRules(family).flatMap(({ inputF }) =>
    inputF.flatMap(({ d: rodDigit, p: addedValues, n: subtractedValues }) =>
      [...addedValues, ...subtractedValues].map((value): Move => ({ rodDigit, value }))))
}

/**
 * Returns whether two moves are easily confused.
 * 相同 (same): both move the same number of earth beads, such as 4 and 9.
 * 互补 (complementary): both values add up to ten, such as 3 and 7. Two moves of 5 must be different moves.
 */
function areConfusable(first: Move, second: Move, isComplementary: boolean): boolean {
  return isComplementary
    ? Math.abs(first.value) + Math.abs(second.value) === 10 && !isEqual(first, second)
    : Math.abs(first.value) % 5 === Math.abs(second.value) % 5 && first.value !== -second.value
}

function findConfusableMoves(pairs: FamilyPair[], isComplementary: boolean) {
  const movePairs = pairs.flatMap(([firstFamily, secondFamily]) => listMoves(firstFamily).flatMap(first =>
    listMoves(secondFamily)
      .filter(second => areConfusable(first, second, isComplementary))
      .map(second => [first, second] as const)))
  return movePairs.length ? movePairs : rejectRequest('所选组合没有题目，请调整选项')
}

/** Returns the first operand of a chain. If a later operand is negative, 20 is added, so that a borrow is possible. */
const createFirstOperand = (rodDigit: number, ...values: number[]) => BigInt(values.some(value => value < 0) ? 20 + rodDigit : rodDigit)

/**
 * Returns a function that returns the next chain. Each chain has two operands: a start number and a bead move.
 * Two moves that are easily confused are asked one after the other. Moves that were asked least often come first.
 */
export function createTwoOperandChainGenerator(combinationCodes: number[], isComplementary: boolean): () => bigint[] {
  const chainPairs = findConfusableMoves(combinationCodes.map(code => familyPairs[code]!), isComplementary)
    .map(moves => moves.map(({ rodDigit, value }) => [createFirstOperand(rodDigit, value), BigInt(value)]))
  const useCounts = new Map<string, number>()
  const getUseCount = (chain: bigint[]) => useCounts.get(chain.join()) ?? 0
  let remainingChains: bigint[][] = []
  return () => {
    if (!remainingChains.length)
      remainingChains = [...minBy(shuffle(chainPairs), pair => sumBy(pair, getUseCount))!]
    const chain = remainingChains.shift()!
    useCounts.set(chain.join(), getUseCount(chain) + 1)
    return chain
  }
}

/**
 * Returns a function that returns the next chain. Each chain has three operands: a start number, then two bead moves
 * that are easily confused. The moves may come from different combinations that the user selected.
 */
export function createThreeOperandChainGenerator(combinationCodes: number[], isComplementary: boolean): () => bigint[] {
  const families = [...new Set(combinationCodes.flatMap(code => familyPairs[code]!))]
  const movePairs = findConfusableMoves(
    families.flatMap(first => families.map((second): FamilyPair => [first, second])),
    isComplementary,
  )
  const consecutiveMoves = movePairs.filter(([first, second]) => (first.rodDigit + first.value + 10) % 10 === second.rodDigit)
  const getNextMoves = createNonRepeatingPicker(consecutiveMoves.length ? consecutiveMoves : rejectRequest('所选组合没有题目，请调整选项'))
  return () => {
    const [first, second] = getNextMoves()
    return [createFirstOperand(first.rodDigit, first.value, second.value), BigInt(first.value), BigInt(second.value)]
  }
}
