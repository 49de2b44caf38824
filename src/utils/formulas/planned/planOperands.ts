/**
 * Plans the number of digits and the sign of each operand (stroke) of a question. The operands form groups of four. The
 * first operand of a group is added, and the signs of the other three follow a pattern.
 */
import type { FormulaCfg } from '../formulaRule'
import { mean } from 'es-toolkit'
import { pickRandom, shuffle } from '@/utils/random'

/** An operand whose digits aren't chosen yet. */
export interface PlannedOperand {
  digits: number
  symb: number
  /** Whether this operand must use the practised formula. */
  putout: boolean
}

/**
 * Chooses the signs of the other operands in a group. `remainingCount` is the number of operands that aren't planned
 * yet.
 */
function chooseSignPattern(cfg: FormulaCfg | undefined, remainingCount: number): number[] {
  const {
    symbMinusModes = [[1, 1, -1], [1, -1, 1], [-1, 1, 1], [1, -1, 1], [-1, 1, -1], [-1, -1, 1]],
    symbMinusModes2 = [[-1, 1], [1, -1], [-1, -1]],
    symbPlusModes = [[1, -1, 1], [1, 1, -1], [-1, 1, -1], [1, -1, 1], [1, -1, 1], [1, -1, -1]],
    symbPlusModes2 = [[1, -1], [1, 1], [-1, 1]],
  } = cfg ?? {}
  const needsTwoSigns = remainingCount === 2
  if (cfg?.symbol === -1)
    return pickRandom(needsTwoSigns ? symbMinusModes2 : symbMinusModes)
  if (needsTwoSigns && symbPlusModes2.length === 1)
    return shuffle(symbPlusModes2[0]!)
  return pickRandom(needsTwoSigns ? symbPlusModes2 : symbPlusModes)
}

/**
 * Returns the preferred number of digits for the first operand of a group. This is the average of the remaining
 * operands, but 2 if the average is small and either the formula needs a tens digit or fewer than four operands remain.
 */
function getPreferredFirstDigitCount(cfg: FormulaCfg | undefined, remainingDigitCounts: readonly number[]): number {
  const average = mean(remainingDigitCounts)
  if (remainingDigitCounts.length < 4 && average < 1.5)
    return 2
  const [, minLongOperands = 0] = cfg?.param2DigitsLimits?.find(([digits]) => digits > 1) ?? []
  if (minLongOperands >= 1 && average < 1.7)
    return 2
  return Math.round(average)
}

/** Returns a random number of digits that is at least `minDigitCount`, or the largest one if all are smaller. */
function pickLargeDigitCount(sortedDigitCounts: readonly number[], minDigitCount: number): number {
  return pickRandom(sortedDigitCounts.filter(digitCount => digitCount >= minDigitCount)) ?? sortedDigitCounts.at(-1)!
}

/** Returns a random number of digits that is at most `maxDigitCount`, or the smallest one if all are larger. */
function pickSmallDigitCount(sortedDigitCounts: readonly number[], maxDigitCount: number): number {
  return pickRandom(sortedDigitCounts.filter(digitCount => digitCount <= maxDigitCount)) ?? sortedDigitCounts[0]!
}

function removeOnce(digitCounts: readonly number[], removedDigitCount: number): number[] {
  const removedIndex = digitCounts.indexOf(removedDigitCount)
  return digitCounts.filter((_, index) => index !== removedIndex)
}

/**
 * Plans one operand for each number in `digitCounts`: chooses their order and signs. If possible, one operand of the
 * first group is chosen to use the practised formula.
 */
export function planOperands(cfg: FormulaCfg | undefined, digitCounts: readonly number[]): PlannedOperand[] {
  const plan: PlannedOperand[] = []
  let remaining = [...digitCounts].sort((a, b) => a - b)
  while (remaining.length) {
    const firstDigitCount = pickLargeDigitCount(remaining, getPreferredFirstDigitCount(cfg, remaining))
    plan.push({ digits: firstDigitCount, symb: 1, putout: false })
    remaining = removeOnce(remaining, firstDigitCount)

    const signPattern = chooseSignPattern(cfg, remaining.length)
    // If only one other operand is left, it gets the sign of the practised formula.
    const signs = cfg && remaining.length === 1 ? [cfg.symbol] : signPattern.slice(0, remaining.length)
    for (const symb of signs) {
      const previousDigitCount = plan.at(-1)!.digits
      const digits = symb > 0
        ? pickLargeDigitCount(remaining, previousDigitCount)
        : pickSmallDigitCount(remaining, cfg ? remaining[0]! : previousDigitCount)
      plan.push({ digits, symb, putout: false })
      remaining = removeOnce(remaining, digits)
    }
  }

  const candidates = plan.slice(1, 4).filter(({ symb }) => symb === cfg?.symbol)
  if (candidates.length)
    pickRandom(candidates).putout = true
  return plan
}
