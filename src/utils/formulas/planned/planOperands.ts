/**
 * Plans the length and sign of each operand (stroke) of a question. Every fourth operand starts a group and is added.
 * The signs of the other three follow a pattern.
 */
import type { FormulaCfg } from '../formulaRule'
import { pickRandom, shuffle } from '@/utils/random'

/** An operand whose digits aren't chosen yet. */
export interface PlannedStroke {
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
 * lengths, but 2 if the average is small and either the formula needs a tens digit or fewer than four operands remain.
 */
function getPreferredFirstLength(cfg: FormulaCfg | undefined, remainingLengths: readonly number[]) {
  const average = remainingLengths.reduce((sum, length) => sum + length, 0) / remainingLengths.length
  const needsTensDigit = (cfg?.param2DigitsLimits?.find(([digits]) => digits > 1)?.[1] ?? 0) >= 1
  return (remainingLengths.length < 4 && average < 1.5) || (needsTensDigit && average < 1.7) ? 2 : Math.round(average)
}

/**
 * Puts operands of the given lengths in order and gives each a sign. If possible, one operand of the first group is
 * chosen to use the practised formula.
 */
export function planOperands(cfg: FormulaCfg | undefined, lengths: readonly number[]): PlannedStroke[] {
  const remainingLengths = [...lengths].sort((a, b) => a - b)
  const takeRandomLength = (isSuitable: (length: number) => boolean, fallback: number) => {
    const length = pickRandom(remainingLengths.filter(isSuitable)) ?? fallback
    remainingLengths.splice(remainingLengths.indexOf(length), 1)
    return length
  }
  const plan: PlannedStroke[] = []
  let signPattern: number[] = []
  while (remainingLengths.length) {
    const [shortest, longest] = [remainingLengths[0]!, remainingLengths.at(-1)!]
    const indexInGroup = plan.length % 4
    if (!indexInGroup) {
      const minLength = getPreferredFirstLength(cfg, remainingLengths)
      plan.push({ digits: takeRandomLength(length => length >= minLength, longest), symb: 1, putout: false })
      signPattern = chooseSignPattern(cfg, remainingLengths.length === 2)
      continue
    }
    const previousLength = plan.at(-1)!.digits
    const symb = cfg && lengths.length % 4 === 2 && remainingLengths.length === 1 ? cfg.symbol : signPattern[indexInGroup - 1]!
    const digits = symb > 0
      ? takeRandomLength(length => length >= previousLength, longest)
      : takeRandomLength(length => cfg ? length === shortest : length <= previousLength, shortest)
    plan.push({ digits, symb, putout: false })
  }

  const candidates = plan.slice(1, 4).filter(({ symb }) => symb === cfg?.symbol)
  if (candidates.length)
    pickRandom(candidates).putout = true
  return plan
}
