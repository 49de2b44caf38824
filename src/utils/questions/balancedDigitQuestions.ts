/**
 * Generates add-subtract questions that use all ten digits equally often. Few operands end in 0. No form offers this
 * question type (加减算2), but stored drills can contain it.
 */
import type { PlminCfg, Question } from '@/config/dataConfig/generatorSettings'
import { toBig } from '@/utils/decimal'
import { draw, pickRandom } from '@/utils/random'
import { convertDigitCountsToList, getDigitCountOfEachOperand } from './digitCounts'
import { generateUntilAccepted } from './limitedAttempts'
import { generateAddSubtractQuestions } from './plmin'

export function generateBalancedDigitQuestions(settings: PlminCfg, quantity: number): Iterable<Question> {
  if (!settings.digits)
    return []
  const digitCounts = alternateLargestAndSmallest(getDigitCountOfEachOperand(convertDigitCountsToList(settings.digits)))
  const hasDecimals = Number(settings.frac?.mode ?? 0) > 0
  return generateAddSubtractQuestions(settings, quantity, {
    generateOperands: (mode) => {
      const generateDraft = () => generateOperands(digitCounts, mode === 'plmin', hasDecimals)
      return generateUntilAccepted(generateDraft, operands => operands !== undefined, 400)
    },
    formatOperand: (number, decimalCount) => toBig(number).toFixed(decimalCount),
  })
}

/** Returns the largest number, the smallest, the second largest, and so on: [1, 2, 3, 4] becomes [4, 1, 3, 2]. */
export function alternateLargestAndSmallest(ascendingNumbers: readonly number[]): number[] {
  const remainingNumbers = [...ascendingNumbers]
  return ascendingNumbers.map((_, index) => (index % 2 ? remainingNumbers.shift() : remainingNumbers.pop())!)
}

/** After this many failed attempts to generate an operand, the whole question is generated again. */
const maxAttemptsPerOperand = 20

/** Returns undefined if no suitable operand is found, or if the running total would be negative. */
function generateOperands(digitCounts: number[], hasSubtractions: boolean, hasDecimals: boolean): string[] | undefined {
  const operands: string[] = []
  let digitUses = Array.from<number>({ length: 10 }).fill(0)
  let total = 0n

  for (const digitCount of digitCounts) {
    const recentNumbers = operands.slice(-10).map(operand => operand.replace('-', ''))
    let next: GeneratedNumber | undefined
    for (let attemptCount = 0; !next && attemptCount < maxAttemptsPerOperand; attemptCount++)
      next = generateNumber(digitCount, recentNumbers, digitUses, hasDecimals)
    if (!next)
      return
    const canBeSubtracted = hasSubtractions && operands.length > 0 && !operands.at(-1)!.startsWith('-')
    const isSubtracted = canBeSubtracted && draw() < 0.5
    const operand = isSubtracted ? `-${next.number}` : next.number
    total += BigInt(operand)
    if (total < 0n)
      return
    digitUses = next.digitUses
    operands.push(operand)
  }
  return operands
}

/** An operand without its sign, and how often the question has used each digit so far. The index is the digit. */
interface GeneratedNumber { number: string, digitUses: number[] }

/**
 * Generates a number from the digits that the question has used least often. `recentNumbers` are the last ten operands.
 * Returns undefined if no digit is possible at a position.
 */
function generateNumber(digitCount: number, recentNumbers: string[], previousUses: number[], hasDecimals: boolean): GeneratedNumber | undefined {
  const digitUses = [...previousUses]
  // A one-digit operand can't be 0. Count the digit 0 as used, so that it isn't the only digit left.
  if (digitCount === 1)
    digitUses[0]!++
  const recentZeroEndings = recentNumbers.filter(recentNumber => recentNumber.endsWith('0')).length
  const canEndInZero = recentZeroEndings <= 2 && !(hasDecimals && digitCount > 2)
  let number = ''
  while (number.length < digitCount) {
    const forbiddenDigits = getForbiddenDigits(number, recentNumbers)
    const isLastDigit = number.length === digitCount - 1
    if (isLastDigit && !canEndInZero)
      forbiddenDigits.push('0')
    const minUses = Math.min(...digitUses)
    const leastUsedDigits = [...digitUses.keys()].filter(digit => digitUses[digit] === minUses)
    const possibleDigits = leastUsedDigits.filter(digit => !forbiddenDigits.includes(`${digit}`))
    if (!possibleDigits.length)
      return
    const nextDigit = pickRandom(possibleDigits)
    digitUses[nextDigit]!++
    number += nextDigit
  }
  return { number, digitUses }
}

/** Returns the digits that can't follow `numberStart`, the first digits of a new operand. */
function getForbiddenDigits(numberStart: string, recentNumbers: string[]): string[] {
  const forbiddenDigits: string[] = []
  if (numberStart === '')
    forbiddenDigits.push('0', ...recentNumbers.slice(-3).map(recentNumber => recentNumber[0]!))
  const previousNumber = recentNumbers.at(-1)
  // Only the first operand of a question can contain a digit twice.
  if (previousNumber !== undefined)
    forbiddenDigits.push(...numberStart, previousNumber[numberStart.length] ?? '')
  return forbiddenDigits
}
