/**
 * Plans the number of digits and the sign of each operand (stroke) of a question. The operands form groups of four. The
 * first operand of a group is added, and the signs of the other three follow a pattern.
 */
import type { FormulaCfg } from '../formulaRule'
import { mean } from 'es-toolkit'
import { pickRandom } from '@/utils/random'

interface OperandSize {
  digits: number
  /** 1: the operand is added. -1: it is subtracted. */
  symb: number
}

/** An operand whose digits aren't chosen yet. */
export interface PlannedOperand extends OperandSize {
  /** Whether this operand must use the practised formula. */
  putout: boolean
}

/**
 * Returns the possible signs of the operands after the first one of a group. `operandCount` operands aren't planned yet.
 * If a pattern has more signs than there are operands, only the first ones are used.
 */
function getSignPatterns(cfg: FormulaCfg | undefined, operandCount: number): number[][] {
  const {
    symbMinusModes = [[1, 1, -1], [1, -1, 1], [-1, 1, 1], [1, -1, 1], [-1, 1, -1], [-1, -1, 1]],
    symbMinusModes2 = [[-1, 1], [1, -1], [-1, -1]],
    symbPlusModes = [[1, -1, 1], [1, 1, -1], [-1, 1, -1], [1, -1, 1], [1, -1, 1], [1, -1, -1]],
    symbPlusModes2 = [[1, -1], [1, 1], [-1, 1]],
  } = cfg ?? {}
  // A single other operand gets the sign of the practised formula.
  if (cfg && operandCount === 1)
    return [[cfg.symbol]]
  if (cfg?.symbol === -1)
    return operandCount === 2 ? symbMinusModes2 : symbMinusModes
  if (operandCount !== 2)
    return symbPlusModes
  if (symbPlusModes2.length !== 1)
    return symbPlusModes2
  // The signs of a single pattern can also be used in reverse order.
  const [firstSign, secondSign] = symbPlusModes2[0]!
  return [[secondSign!, firstSign!], [firstSign!, secondSign!]]
}

/**
 * Returns the preferred number of digits for the first operand of a group. This is the average of the remaining
 * operands, but at least 2 if the formula needs a tens digit or fewer than four operands remain.
 */
function getPreferredFirstDigitCount(cfg: FormulaCfg | undefined, remainingDigitCounts: readonly number[]): number {
  const average = Math.round(mean(remainingDigitCounts))
  const [, minLongOperands = 0] = cfg?.param2DigitsLimits?.find(([digits]) => digits > 1) ?? []
  const needsTwoDigits = minLongOperands >= 1 || remainingDigitCounts.length < 4
  return needsTwoDigits ? Math.max(average, 2) : average
}

/** Returns a random number of digits that is at least `minDigitCount`, or the largest one if all are smaller. */
function pickLargeDigitCount(sortedDigitCounts: readonly number[], minDigitCount: number): number {
  return pickRandom(sortedDigitCounts.filter(digitCount => digitCount >= minDigitCount)) ?? sortedDigitCounts.at(-1)!
}

/** Returns a random number of digits that is at most `maxDigitCount`, or the smallest one if all are larger. */
function pickSmallDigitCount(sortedDigitCounts: readonly number[], maxDigitCount: number): number {
  return pickRandom(sortedDigitCounts.filter(digitCount => digitCount <= maxDigitCount)) ?? sortedDigitCounts[0]!
}

/** Chooses the number of digits of an operand that isn't the first one of its group. */
function chooseNextDigitCount(
  cfg: FormulaCfg | undefined,
  sortedDigitCounts: readonly number[],
  symb: number,
  previousDigitCount: number,
): number {
  if (symb > 0)
    return pickLargeDigitCount(sortedDigitCounts, previousDigitCount)
  const smallestDigitCount = sortedDigitCounts[0]!
  return pickSmallDigitCount(sortedDigitCounts, cfg ? smallestDigitCount : previousDigitCount)
}

/** Returns the digit counts that no planned operand has used yet. */
function getUnusedDigitCounts(digitCounts: readonly number[], plan: readonly OperandSize[]): number[] {
  const unused = [...digitCounts]
  for (const { digits } of plan)
    unused.splice(unused.indexOf(digits), 1)
  return unused
}

/** Plans up to four operands. */
function planGroup(cfg: FormulaCfg | undefined, sortedDigitCounts: readonly number[]): OperandSize[] {
  const firstDigitCount = pickLargeDigitCount(sortedDigitCounts, getPreferredFirstDigitCount(cfg, sortedDigitCounts))
  const group: OperandSize[] = [{ digits: firstDigitCount, symb: 1 }]
  const remainingCount = sortedDigitCounts.length - 1
  const signs = pickRandom(getSignPatterns(cfg, remainingCount)).slice(0, remainingCount)
  for (const symb of signs) {
    const unused = getUnusedDigitCounts(sortedDigitCounts, group)
    group.push({ digits: chooseNextDigitCount(cfg, unused, symb, group.at(-1)!.digits), symb })
  }
  return group
}

/**
 * Plans one operand for each number in `digitCounts`: chooses their order and signs. If possible, one operand of the
 * first group is chosen to use the practised formula.
 */
export function planOperands(cfg: FormulaCfg | undefined, digitCounts: readonly number[]): PlannedOperand[] {
  const sortedDigitCounts = [...digitCounts].sort((a, b) => a - b)
  const plan: OperandSize[] = []
  while (plan.length < digitCounts.length)
    plan.push(...planGroup(cfg, getUnusedDigitCounts(sortedDigitCounts, plan)))

  const candidates = plan.slice(1, 4).filter(({ symb }) => symb === cfg?.symbol)
  const formulaOperand = candidates.length ? pickRandom(candidates) : undefined
  return plan.map(operand => ({ ...operand, putout: operand === formulaOperand }))
}
