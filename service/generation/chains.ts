import { sortOperandLengths } from '@/utils/questions/operandOrder'
/** Generates chains of additions and subtractions, such as 12+5-3. The total never falls below 0 on the way. */
import { getStrokeMinusSetting } from '@/utils/questions/plmin'
import { draw } from '@/utils/random'
import { rejectRequest } from '../validation'
import { insertDecimalPoint } from './numbers'

export type ChainType = 'plus' | 'minus' | 'mixed'

/**
 * Returns the chain type for a code of the form: 2 is 连加 (only additions), 3 is 连减 (only subtractions),
 * 4 is 加减 (mixed), and 1 is 综合 (alternately only additions and mixed).
 */
export const getChainType = (typeCode: number, questionIndex: number): ChainType => (['plus', 'minus', 'mixed'] as const)[typeCode - 2] ?? (questionIndex % 2 ? 'mixed' : 'plus')

interface ChainSettings {
  /** Number of digits of each operand, in any order. */
  lengths: readonly number[]
  /** Code of the sort order (多笔排序). */
  sort: number
  chainType: ChainType
  /** Generates a positive operand with `length` digits. */
  generateOperand: (length: number) => bigint
}

export const sumOperands = (operands: readonly bigint[]): bigint => operands.reduce((total, operand) => total + operand, 0n)
const findLargest = (operands: bigint[]) => operands.reduce((a, b) => a > b ? a : b, 0n)

/** Returns the operands of a new chain. Subtracted operands are negative. */
export function generateChain(settings: ChainSettings): bigint[] {
  if (settings.chainType === 'minus')
    return generateSubtractionChain(settings)
  return retryUntilChainIsMixed(settings.chainType, () => generateDraft(settings))
}

/**
 * Generates a chain. A mixed chain without a subtraction is generated again, up to 50 times, because other operands
 * or another order may allow a subtraction.
 */
export function retryUntilChainIsMixed(chainType: ChainType, generateOperands: () => bigint[]): bigint[] {
  const maxRetries = chainType === 'mixed' ? 50 : 0
  let operands = generateOperands()
  for (let retries = 0; retries < maxRetries && operands.every(operand => operand >= 0n); retries++)
    operands = generateOperands()
  return operands
}

function generateDraft({ lengths, sort, chainType, generateOperand }: ChainSettings) {
  const operands = sortOperandLengths(lengths, sort).map(generateOperand)
  // Sort order 2 begins with the largest operand.
  if (sort === 2) {
    const largestIndex = operands.indexOf(findLargest(operands));
    [operands[0], operands[largestIndex]] = [operands[largestIndex]!, operands[0]!]
  }
  return subtractSomeOperands(operands, chainType)
}

/** Returns a chain that subtracts all other operands from the first one. The result is greater than 0. */
function generateSubtractionChain({ lengths, sort, generateOperand }: ChainSettings): bigint[] {
  const maxLength = Math.max(...lengths)
  const orderedLengths = sortOperandLengths(lengths, sort)
  const otherLengths = orderedLengths.filter((_, index) => index !== orderedLengths.indexOf(maxLength))
  // With many operands, the first one usually has to be longer. So try fewer times before it gets another digit.
  const attemptsPerLength = otherLengths.length < 5 ? 200 : 10
  for (let firstLength = maxLength; firstLength <= 60; firstLength++) {
    for (let attempts = 0; attempts < attemptsPerLength; attempts++) {
      const operands = [generateOperand(firstLength)]
      let remainder = operands[0]!
      while (remainder > 0n && operands.length < lengths.length) {
        const subtracted = generateOperand(otherLengths[operands.length - 1]!)
        remainder -= subtracted
        operands.push(-subtracted)
      }
      if (remainder > 0n)
        return operands
    }
  }
  return rejectRequest('首笔无法覆盖减数，请减少笔数')
}

/** In a mixed chain, makes about 30 % of the operands negative, but only if the total before them is large enough. */
export function subtractSomeOperands(operands: bigint[], chainType: ChainType): bigint[] {
  if (chainType === 'plus')
    return operands
  let remainingSubtractions = getStrokeMinusSetting(operands.length)
  let total = 0n
  return operands.map((operand, index) => {
    const isSubtracted = index > 0
      && remainingSubtractions > 0
      && operand < total + (index === operands.length - 1 ? 0n : 1n)
      && draw() < remainingSubtractions / (operands.length - index)
    if (isSubtracted)
      remainingSubtractions--
    total += isSubtracted ? -operand : operand
    return isSubtracted ? -operand : operand
  })
}

/** Counts carries and borrows. Each carry makes the digit sum 9 smaller: 8+5=13, but 1+3=4. */
function countCarries(operands: readonly bigint[]) {
  const getDigitSum = (number: bigint) => [...`${number}`].reduce((digitSum, digit) => digitSum + Number(digit), 0)
  let total = 0n
  return operands.reduce((carryCount, operand) => {
    const previousTotal = total
    total += operand
    // A subtraction is counted as the reverse addition: 13-5=8 as 8+5=13.
    const [larger, smaller] = operand < 0n ? [previousTotal, total] : [total, previousTotal]
    return carryCount + (getDigitSum(smaller) + getDigitSum(operand < 0n ? -operand : operand) - getDigitSum(larger)) / 9
  }, 0)
}

/** Generates 8 chains and returns the one with the fewest carries (基础, basic) or the most carries (进阶, advanced). */
export function selectChainByDifficulty(isAdvanced: boolean, generateOperands: () => bigint[]): bigint[] {
  const drafts = Array.from({ length: 8 }, generateOperands).map(operands => ({
    operands,
    carryCount: countCarries(operands),
    digitCount: operands.join('').replaceAll('-', '').length,
  }))
  // Some subtraction chains needed a longer first operand than the user chose. Ignore them if there are others.
  const minDigitCount = Math.min(...drafts.map(({ digitCount }) => digitCount))
  const candidates = drafts.filter(({ digitCount }) => digitCount === minDigitCount).sort((a, b) => a.carryCount - b.carryCount)
  return candidates.at(isAdvanced ? -1 : 0)!.operands
}

/** Converts operands to text. The last `decimals` digits of each operand are its decimals. */
export const formatOperands = (operands: readonly bigint[], decimals = 0): string[] => operands.map(operand => `${operand < 0n ? '-' : ''}${insertDecimalPoint(operand < 0n ? -operand : operand, decimals)}`)
