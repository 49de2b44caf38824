/** Plans the number of digits and the sign of each operand (stroke) of a question. The operands form groups of four. */
import type { FormulaCfg } from '../formulaRule'
import { mean } from 'es-toolkit'
import { pickRandom, pickRandomOrUndefined } from '@/utils/random'
import { chooseSigns } from './signPatterns'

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

/** Plans one operand for each number in `digitCounts`, in a random order. */
export function planOperands(cfg: FormulaCfg | undefined, digitCounts: readonly number[]): PlannedOperand[] {
  const sortedDigitCounts = [...digitCounts].sort((a, b) => a - b)
  const plan: OperandSize[] = []
  while (plan.length < digitCounts.length) {
    const unused = getUnusedDigitCounts(sortedDigitCounts, plan)
    plan.push(...planGroup(cfg, unused))
  }
  const formulaOperand = chooseFormulaOperand(cfg, plan)
  return plan.map(operand => ({ ...operand, putout: operand === formulaOperand }))
}

/** Chooses the operand that must use the practised formula. Returns undefined if no operand of the first group can. */
function chooseFormulaOperand(cfg: FormulaCfg | undefined, plan: readonly OperandSize[]): OperandSize | undefined {
  const candidates = plan.slice(1, 4).filter(({ symb }) => symb === cfg?.symbol)
  return candidates.length ? pickRandom(candidates) : undefined
}

/** Returns the digit counts that no planned operand has used yet. */
function getUnusedDigitCounts(digitCounts: readonly number[], plan: readonly OperandSize[]): number[] {
  const unused = [...digitCounts]
  for (const { digits } of plan)
    unused.splice(unused.indexOf(digits), 1)
  return unused
}

/** Plans up to four operands. The first one is added. */
function planGroup(cfg: FormulaCfg | undefined, sortedDigitCounts: readonly number[]): OperandSize[] {
  const group: OperandSize[] = [{ digits: chooseFirstDigitCount(cfg, sortedDigitCounts), symb: 1 }]
  for (const symb of chooseSigns(cfg, sortedDigitCounts.length - 1)) {
    const unused = getUnusedDigitCounts(sortedDigitCounts, group)
    const previousOperand = group.at(-1)!
    group.push({ digits: chooseNextDigitCount(cfg, unused, symb, previousOperand.digits), symb })
  }
  return group
}

/**
 * Chooses the number of digits of the first operand of a group. This is at least the average, and at least 2 if the
 * formula needs a tens digit or fewer than four operands remain. If all operands are shorter, chooses the longest.
 */
function chooseFirstDigitCount(cfg: FormulaCfg | undefined, sortedDigitCounts: readonly number[]): number {
  const average = Math.round(mean(sortedDigitCounts))
  const needsTensDigit = cfg?.param2DigitsLimits?.some(([digits]) => digits > 1)
  const needsTwoDigits = needsTensDigit || sortedDigitCounts.length < 4
  return pickLargeDigitCount(sortedDigitCounts, needsTwoDigits ? Math.max(average, 2) : average)
}

/** Chooses the number of digits of another operand of the group. A subtracted operand is short. */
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

/** Returns a random number of digits that is at least `minDigitCount`, or the largest one if all are smaller. */
function pickLargeDigitCount(sortedDigitCounts: readonly number[], minDigitCount: number): number {
  const largeDigitCounts = sortedDigitCounts.filter(digitCount => digitCount >= minDigitCount)
  return pickRandomOrUndefined(largeDigitCounts) ?? sortedDigitCounts.at(-1)!
}

/** Returns a random number of digits that is at most `maxDigitCount`, or the smallest one if all are larger. */
function pickSmallDigitCount(sortedDigitCounts: readonly number[], maxDigitCount: number): number {
  const smallDigitCounts = sortedDigitCounts.filter(digitCount => digitCount <= maxDigitCount)
  return pickRandomOrUndefined(smallDigitCounts) ?? sortedDigitCounts[0]!
}
