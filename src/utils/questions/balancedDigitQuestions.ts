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

const allDigits = [...'0123456789']

export function* generateBalancedDigitQuestions(settings: PlminCfg, quantity: number): Iterable<Question> {
  if (!settings.digits)
    return
  const digitCounts = alternateLargestAndSmallest(getDigitCountOfEachOperand(convertDigitCountsToList(settings.digits)))
  const decimalCount = Number(settings.frac?.mode ?? 0)
  const questions = generateAddSubtractQuestions(settings, quantity, (hasSubtractions) => {
    const generateDraft = () => tryToGenerateOperands(digitCounts, hasSubtractions, decimalCount > 0)
    return generateUntilAccepted(generateDraft, operands => operands !== undefined, 400)
  })
  for (const { q, a } of questions)
    yield { q: q.map(operand => toBig(operand).toFixed(decimalCount)), a }
}

/** Returns the largest number, the smallest, the second largest, and so on: [1, 2, 3, 4] becomes [4, 1, 3, 2]. */
export function alternateLargestAndSmallest(ascendingNumbers: readonly number[]): number[] {
  const remainingNumbers = [...ascendingNumbers]
  return ascendingNumbers.map((_, index) => (index % 2 ? remainingNumbers.shift() : remainingNumbers.pop())!)
}

/** Returns undefined if no suitable operand is found, or if the running total would be negative. */
function tryToGenerateOperands(digitCounts: number[], hasSubtractions: boolean, hasDecimals: boolean): string[] | undefined {
  const operands: string[] = []
  let usedDigits = ''
  let total = 0n
  for (const digitCount of digitCounts) {
    // A one-digit operand can't be 0, so 0 counts as used. Otherwise 0 would soon be the only digit left.
    if (digitCount === 1)
      usedDigits += '0'
    const recentNumbers = operands.slice(-10).map(operand => operand.replace('-', ''))
    const number = generateNumber(digitCount, usedDigits, recentNumbers, hasDecimals)
    if (number === undefined)
      return
    usedDigits += number

    const previousOperand = operands.at(-1)
    const canBeSubtracted = hasSubtractions && previousOperand !== undefined && !previousOperand.startsWith('-')
    const isSubtracted = canBeSubtracted && draw() < 0.5
    const operand = isSubtracted ? `-${number}` : number
    total += BigInt(operand)
    if (total < 0n)
      return
    operands.push(operand)
  }
  return operands
}

/**
 * Generates a number from the digits that were used least often. `recentNumbers` are the last ten operands without
 * their signs. Returns undefined after 20 failed attempts.
 */
function generateNumber(digitCount: number, usedDigits: string, recentNumbers: string[], hasDecimals: boolean): string | undefined {
  const recentZeroEndings = recentNumbers.filter(recentNumber => recentNumber.endsWith('0')).length
  const canEndInZero = recentZeroEndings <= 2 && !(hasDecimals && digitCount > 2)
  for (let attemptCount = 0; attemptCount < 20; attemptCount++) {
    const number = tryToGenerateNumber(digitCount, usedDigits, recentNumbers, canEndInZero)
    if (number !== undefined)
      return number
  }
}

/** Returns undefined if no digit is possible at a position. */
function tryToGenerateNumber(digitCount: number, usedDigits: string, recentNumbers: string[], canEndInZero: boolean): string | undefined {
  let number = ''
  while (number.length < digitCount) {
    const forbiddenDigits = getForbiddenDigits(number, recentNumbers)
    const isLastDigit = number.length === digitCount - 1
    if (isLastDigit && !canEndInZero)
      forbiddenDigits.push('0')
    const leastUsedDigits = getLeastUsedDigits(usedDigits + number)
    const possibleDigits = leastUsedDigits.filter(digit => !forbiddenDigits.includes(digit))
    if (!possibleDigits.length)
      return
    number += pickRandom(possibleDigits)
  }
  return number
}

/** Returns the digits from 0 to 9 that occur least often in `usedDigits`. */
function getLeastUsedDigits(usedDigits: string): string[] {
  const useCounts = allDigits.map(() => 0)
  for (const digit of usedDigits)
    useCounts[Number(digit)]!++
  const lowestCount = Math.min(...useCounts)
  return allDigits.filter((_, index) => useCounts[index] === lowestCount)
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
