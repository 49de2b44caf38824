/** Chooses whether the next operand of a question that practises one formula is added or subtracted. */
import type { AllowedMoves } from './allowedMoves'
import type { QuestionDraft } from './questionDraft'
import { randomFraction } from '@/utils/random'
import { getDigitOnRod, hasDigitOnRod } from '../abacusDigits'
import { getDraftTotal, getNextOperandSettings } from './questionDraft'

/**
 * After this many attempts to generate an operand, its sign is random. Otherwise, 990 could block the search: its 0
 * requires an addition, but no addition is possible if carries over a 9 aren't allowed yet.
 */
const attemptsBeforeRandomSign = 5

/** Returns 1 or -1: chosen by the allowed moves in the first attempts, at random in later attempts. */
export function choosePracticeSign(allowedMoves: AllowedMoves, draft: QuestionDraft, attempt: number): 1 | -1 {
  const total = getDraftTotal(draft)
  const { digitsQuantity } = getNextOperandSettings(draft)
  const canSubtract = draft.strokes.length > 0 && hasDigitOnRod(total, digitsQuantity - 1)
  if (!canSubtract)
    return 1
  if (attempt < attemptsBeforeRandomSign)
    return chooseSignByMoves(allowedMoves, digitsQuantity, total)
  return randomFraction() < 0.5 ? 1 : -1
}

/**
 * If a rod allows only one sign, returns this sign. If different rods need different signs, returns -1. Otherwise, the
 * choice is random.
 */
function chooseSignByMoves({ movesByDigit, mainFormulas }: AllowedMoves, digitsQuantity: number, total: number): 1 | -1 {
  let additions = 0
  let subtractions = 0
  let mustAdd = false
  for (let rod = 0; rod < digitsQuantity; rod++) {
    const { p, n } = movesByDigit[getDigitOnRod(total, rod)]!
    if (!p.length && n.length)
      return -1
    if (p.length && !n.length)
      mustAdd = true
    additions += p.length
    subtractions += n.length
  }
  if (mustAdd)
    return 1
  if (subtractions > 1.5 * additions && randomFraction() < 0.3)
    return 1
  const additionChance = mainFormulas.cfg?.symbol === -1 ? 0.5 : 0.7
  return randomFraction() < additionChance ? 1 : -1
}
