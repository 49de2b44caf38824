/**
 * Plans the number of digits and the sign of each operand (stroke) of a question. The operands form groups of four. The
 * first operand of a group is added, and the signs of the other three follow a pattern.
 */
import type { FormulaCfg } from '../formulaRule'
import { pickRandom, shuffle } from '@/utils/random'

/** An operand whose digits aren't chosen yet. */
export interface PlannedOperand {
  digits: number
  symb: number
  /** Whether this operand must use the practised formula. */
  putout: boolean
}

const defaultPatterns = {
  symbMinusModes: [[1, 1, -1], [1, -1, 1], [-1, 1, 1], [1, -1, 1], [-1, 1, -1], [-1, -1, 1]],
  symbMinusModes2: [[-1, 1], [1, -1], [-1, -1]],
  symbPlusModes: [[1, -1, 1], [1, 1, -1], [-1, 1, -1], [1, -1, 1], [1, -1, 1], [1, -1, -1]],
  symbPlusModes2: [[1, -1], [1, 1], [-1, 1]],
}

function chooseSignPattern(cfg: FormulaCfg | undefined, hasTwoSigns: boolean) {
  const key = `symb${cfg?.symbol === -1 ? 'Minus' : 'Plus'}Modes${hasTwoSigns ? '2' : ''}` as keyof typeof defaultPatterns
  const patterns = cfg?.[key] ?? defaultPatterns[key]
  return key === 'symbPlusModes2' && patterns.length === 1 ? shuffle(patterns[0]!) : pickRandom(patterns)
}

/**
 * Returns the preferred number of digits for the first operand of a group. This is the average of the remaining
 * operands, but 2 if the average is small and either the formula needs a tens digit or fewer than four operands remain.
 */
function getPreferredFirstDigitCount(cfg: FormulaCfg | undefined, remainingDigitCounts: readonly number[]) {
  const average = remainingDigitCounts.reduce((sum, digitCount) => sum + digitCount, 0) / remainingDigitCounts.length
  const needsTensDigit = (cfg?.param2DigitsLimits?.find(([digits]) => digits > 1)?.[1] ?? 0) >= 1
  return (remainingDigitCounts.length < 4 && average < 1.5) || (needsTensDigit && average < 1.7) ? 2 : Math.round(average)
}

/**
 * Plans one operand for each number in `digitCounts`: chooses their order and signs. If possible, one operand of the
 * first group is chosen to use the practised formula.
 */
export function planOperands(cfg: FormulaCfg | undefined, digitCounts: readonly number[]): PlannedOperand[] {
  const remainingDigitCounts = [...digitCounts].sort((a, b) => a - b)
  const takeRandomDigitCount = (isSuitable: (digitCount: number) => boolean, fallback: number) => {
    const digitCount = pickRandom(remainingDigitCounts.filter(isSuitable)) ?? fallback
    remainingDigitCounts.splice(remainingDigitCounts.indexOf(digitCount), 1)
    return digitCount
  }
  const plan: PlannedOperand[] = []
  let signPattern: number[] = []
  while (remainingDigitCounts.length) {
    const [smallest, largest] = [remainingDigitCounts[0]!, remainingDigitCounts.at(-1)!]
    const indexInGroup = plan.length % 4
    if (!indexInGroup) {
      const minDigitCount = getPreferredFirstDigitCount(cfg, remainingDigitCounts)
      plan.push({ digits: takeRandomDigitCount(digitCount => digitCount >= minDigitCount, largest), symb: 1, putout: false })
      signPattern = chooseSignPattern(cfg, remainingDigitCounts.length === 2)
      continue
    }
    const previousDigitCount = plan.at(-1)!.digits
    const symb = cfg && digitCounts.length % 4 === 2 && remainingDigitCounts.length === 1 ? cfg.symbol : signPattern[indexInGroup - 1]!
    const digits = symb > 0
      ? takeRandomDigitCount(digitCount => digitCount >= previousDigitCount, largest)
      : takeRandomDigitCount(digitCount => cfg ? digitCount === smallest : digitCount <= previousDigitCount, smallest)
    plan.push({ digits, symb, putout: false })
  }

  const candidates = plan.slice(1, 4).filter(({ symb }) => symb === cfg?.symbol)
  if (candidates.length)
    pickRandom(candidates).putout = true
  return plan
}
