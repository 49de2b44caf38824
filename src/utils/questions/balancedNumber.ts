/** Generates the numbers of a question that uses all ten digits equally often. */
import { pickRandom } from '@/utils/random'

const allDigits = [...'0123456789']

/**
 * Generates the next number of a question from the digits that were used least often. `previousNumbers` are the numbers
 * of the question so far, without their signs. Returns undefined if 20 attempts fail.
 */
export function generateBalancedNumber(digitCount: number, previousNumbers: readonly string[], hasDecimals: boolean): string | undefined {
  const usedDigits = joinUsedDigits(digitCount, previousNumbers)
  const recentNumbers = previousNumbers.slice(-10)
  const recentZeroEndings = recentNumbers.filter(number => number.endsWith('0')).length
  const canEndInZero = recentZeroEndings <= 2 && !(hasDecimals && digitCount > 2)
  for (let attemptCount = 0; attemptCount < 20; attemptCount++) {
    const number = tryToGenerateNumber(digitCount, usedDigits, recentNumbers, canEndInZero)
    if (number !== undefined)
      return number
  }
}

/**
 * Returns all digits of the previous numbers, and an additional 0 for each one-digit number, including the next number.
 * One-digit numbers are never 0. Without the additional zeros, 0 would soon be the only digit left.
 */
function joinUsedDigits(nextDigitCount: number, previousNumbers: readonly string[]): string {
  const digitCounts = [...previousNumbers.map(number => number.length), nextDigitCount]
  const oneDigitNumbers = digitCounts.filter(digitCount => digitCount === 1).length
  return previousNumbers.join('') + '0'.repeat(oneDigitNumbers)
}

/** Chooses the digits from left to right. Returns undefined if no digit is possible at a position. */
function tryToGenerateNumber(digitCount: number, usedDigits: string, recentNumbers: readonly string[], canEndInZero: boolean): string | undefined {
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

/** Returns the digits that can't follow `numberStart`, the first digits of a new number. */
function getForbiddenDigits(numberStart: string, recentNumbers: readonly string[]): string[] {
  if (numberStart === '')
    return ['0', ...recentNumbers.slice(-3).map(number => number.charAt(0))]
  const previousNumber = recentNumbers.at(-1)
  // Only the first number of a question can contain a digit twice.
  if (previousNumber === undefined)
    return []
  const digitInSamePosition = previousNumber.charAt(numberStart.length)
  return [...numberStart, digitInSamePosition]
}

/** Returns the digits from 0 to 9 that occur least often in `usedDigits`. */
function getLeastUsedDigits(usedDigits: string): string[] {
  const useCounts = allDigits.map(() => 0)
  for (const digit of usedDigits)
    useCounts[Number(digit)]!++
  const lowestCount = Math.min(...useCounts)
  return allDigits.filter((_, index) => useCounts[index] === lowestCount)
}
