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
    generateOperands: mode => generateUntilAccepted(() => generateOperands(digitCounts, mode === 'plmin', hasDecimals), operands => operands !== undefined, 400),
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
  let digitUses = Array.from<number>({ length: 10 }).fill(0)
  const unsignedOperands: string[] = []
  const signedOperands: string[] = []
  let total = 0n

  for (const digitCount of digitCounts) {
    let next: GeneratedOperand | undefined
    for (let attemptCount = 0; !next && attemptCount < maxAttemptsPerOperand; attemptCount++)
      next = generateOperand(digitCount, unsignedOperands, digitUses, hasDecimals)
    if (!next)
      return
    const isSubtracted = hasSubtractions && unsignedOperands.length > 0 && !signedOperands.at(-1)!.startsWith('-') && draw() < 0.5
    const signedOperand = isSubtracted ? `-${next.operand}` : next.operand
    total += BigInt(signedOperand)
    if (total < 0n)
      return
    digitUses = next.digitUses
    unsignedOperands.push(next.operand)
    signedOperands.push(signedOperand)
  }
  return signedOperands
}

/** An operand, and how often the question has used each digit so far. The index in `digitUses` is the digit. */
interface GeneratedOperand { operand: string, digitUses: number[] }

/**
 * Generates an operand from the digits that the question has used least often. Each digit differs from the digit at the
 * same position of the previous operand. Returns undefined if no digit is possible at a position.
 */
function generateOperand(digitCount: number, previousOperands: string[], previousUses: number[], hasDecimals: boolean): GeneratedOperand | undefined {
  const digitUses = [...previousUses]
  // A one-digit operand can't be 0. Count the digit 0 as used, so that it isn't the only digit left.
  if (digitCount === 1)
    digitUses[0]!++
  const previousOperand = previousOperands.at(-1)
  const recentZeroEndings = previousOperands.slice(-10).filter(previous => previous.endsWith('0')).length
  let operand = ''
  while (operand.length < digitCount) {
    const position = operand.length
    const forbiddenDigits = previousOperand === undefined
      ? position === 0 ? '0' : ''
      : `${previousOperand[position] ?? ''}${operand}${position === 0 ? `0${previousOperands.slice(-3).map(previous => previous[0]).join('')}` : ''}`
    const isZeroForbidden = position === digitCount - 1 && ((hasDecimals && digitCount > 2) || (previousOperand !== undefined && recentZeroEndings > 2))
    const minUses = Math.min(...digitUses)
    const possibleDigits = [...digitUses.keys()].filter(digit => digitUses[digit] === minUses && !forbiddenDigits.includes(`${digit}`) && !(isZeroForbidden && digit === 0))
    if (!possibleDigits.length)
      return
    const digit = pickRandom(possibleDigits)
    digitUses[digit]!++
    operand += digit
  }
  return { operand, digitUses }
}
