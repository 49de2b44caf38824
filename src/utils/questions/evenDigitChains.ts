/**
 * Generates addition and subtraction chains that use all ten digits equally often. No form offers these chains
 * (加减算2), but stored drills can contain them.
 */
import type { PlminCfg, Question } from '@/config/dataConfig/generatorSettings'
import { toBig } from '@/utils/decimal'
import { draw, pickRandom } from '@/utils/random'
import { convertDigitCountsToList, listOperandLengths } from './digitCounts'
import { generateUntilAccepted } from './limitedAttempts'
import { generateQuestionsFromOperands } from './plmin'

export function generateEvenDigitChains(cfg: PlminCfg, quantity: number): Iterable<Question> {
  if (!cfg.digits)
    return []
  const lengths = alternateLongAndShort(listOperandLengths(convertDigitCountsToList(cfg.digits)))
  const hasDecimals = Number(cfg.frac?.mode ?? 0) > 0
  return generateQuestionsFromOperands(cfg, quantity, {
    generateOperands: mode => generateUntilAccepted(() => generateOperands(lengths, mode === 'plmin', hasDecimals), operands => operands !== undefined, 400),
    formatOperand: (number, decimalCount) => toBig(number).toFixed(decimalCount),
  })
}

/** Alternates between long and short: [1, 2, 3, 4] becomes [4, 1, 3, 2]. The lengths must be in ascending order. */
export function alternateLongAndShort(ascendingLengths: readonly number[]): number[] {
  const remainingLengths = [...ascendingLengths]
  return ascendingLengths.map((_, index) => (index % 2 ? remainingLengths.shift() : remainingLengths.pop())!)
}

/** After this many failed attempts to generate an operand, the whole chain is generated again. */
const maxAttemptsPerOperand = 20

/** Returns undefined if no suitable operand is found, or if the running total would be negative. */
function generateOperands(lengths: number[], hasSubtractions: boolean, hasDecimals: boolean): string[] | undefined {
  let digitUses = Array.from<number>({ length: 10 }).fill(0)
  const unsignedOperands: string[] = []
  const signedOperands: string[] = []
  let total = 0n

  for (const length of lengths) {
    let next: GeneratedOperand | undefined
    for (let attemptCount = 0; !next && attemptCount < maxAttemptsPerOperand; attemptCount++)
      next = generateOperand(length, unsignedOperands, digitUses, hasDecimals)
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

/** An operand, and how often the chain has used each digit so far. The index of the array is the digit. */
interface GeneratedOperand { operand: string, digitUses: number[] }

/**
 * Generates an operand from the digits that the chain has used least often. Each digit differs from the digit at the
 * same position of the previous operand. Returns undefined if no digit is possible at a position.
 */
function generateOperand(length: number, previousOperands: string[], previousUses: number[], hasDecimals: boolean): GeneratedOperand | undefined {
  const digitUses = [...previousUses]
  // A one-digit operand can't be 0. Count the digit 0 as used, so that it isn't the only digit left.
  if (length === 1)
    digitUses[0]!++
  const previousOperand = previousOperands.at(-1)
  const recentZeroEndings = previousOperands.slice(-10).filter(previous => previous.endsWith('0')).length
  let operand = ''
  while (operand.length < length) {
    const position = operand.length
    const forbiddenDigits = previousOperand === undefined
      ? position === 0 ? '0' : ''
      : `${previousOperand[position] ?? ''}${operand}${position === 0 ? `0${previousOperands.slice(-3).map(previous => previous[0]).join('')}` : ''}`
    const isZeroForbidden = position === length - 1 && ((hasDecimals && length > 2) || (previousOperand !== undefined && recentZeroEndings > 2))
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
