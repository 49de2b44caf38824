/** Generates add-subtract questions that practise one formula. All other moves were taught before this formula. */
import type { AllowedMoves } from './allowedMoves'
import type { PracticeSettings } from './draftRules'
import type { DigitPosition, QuestionDraft } from './generateOperand'
import type { StrokeData } from './operandSettings'
import type { QuestionGenerator } from './searchValidQuestion'
import { sumBy } from 'es-toolkit'
import { draw } from '@/utils/random'
import { getDigitOnRod, hasDigitOnRod, powersOfTen } from '../abacusDigits'
import { chooseLargePracticeDigit, choosePracticeDigit } from './choosePracticeDigit'
import { getDraftRules } from './draftRules'
import { generateOperand, getDraftTotal } from './generateOperand'

/** How many attempts are made to generate a valid operand. Then the whole draft is rejected. */
const maxAttempts = 100
/**
 * After this many attempts, the sign of the operand is random. Otherwise, 990 could block the search: its 0 requires an
 * addition, but no addition is possible if carries over a 9 aren't allowed yet.
 */
const attemptsBeforeRandomSign = 5
/** What a random first digit adds to the total on average. The value is low because some operands are subtracted. */
const averageFirstDigit = 3
/** Smallest first digit of the first operand, if this operand must be the largest. */
const minLargestFirstDigit = 6
const largestDigit = 9

export function createFormulaPracticeQuestionGenerator(settings: PracticeSettings): QuestionGenerator {
  const { minTotal, maxOperandsBeforeUse } = settings.allowedMoves.requirements
  return {
    minTotal,
    generateNextOperand(draft) {
      const { requiresEarlyUse } = getDraftRules(settings, draft)
      const mustHaveUsedFormula = requiresEarlyUse && draft.strokes.length >= maxOperandsBeforeUse
      if (mustHaveUsedFormula && !usesFormulaOftenEnough(settings, draft))
        return undefined
      return generateValidOperand(settings, draft)
    },
    isValidQuestion: draft => getDraftTotal(draft) > 0 && usesFormulaOftenEnough(settings, draft),
  }
}

function usesFormulaOftenEnough(settings: PracticeSettings, draft: QuestionDraft): boolean {
  const { firstCountedStroke, minUses } = getDraftRules(settings, draft)
  const uses = sumBy(draft.strokes.slice(firstCountedStroke), stroke => stroke.displayCount)
  return uses >= minUses
}

function generateValidOperand(settings: PracticeSettings, draft: QuestionDraft): StrokeData | undefined {
  const { allowedMoves, request } = settings
  const [firstStroke] = draft.strokes
  const mustBeLargest = request.largestFirst && !firstStroke
  const minFirstDigit = Math.max(getMinFirstDigit(allowedMoves, draft), mustBeLargest ? minLargestFirstDigit : 0)
  const needsLargeDigit = minFirstDigit > 0
  const chooseDigit = (position: DigitPosition) => needsLargeDigit && position.digitIndex === 0
    ? chooseLargePracticeDigit(settings, draft, position, minFirstDigit)
    : choosePracticeDigit(settings, draft, position)

  for (let attempt = 0; attempt < maxAttempts; attempt++) {
    const sign = needsLargeDigit ? 1 : chooseSign(allowedMoves, draft, attempt)
    const stroke = generateOperand(draft, sign, chooseDigit, allowedMoves.mainFormulas)
    const isTooLarge = stroke && firstStroke && request.largestFirst && Math.abs(stroke.num) > firstStroke.num
    if (stroke && !isTooLarge)
      return stroke
  }
  return undefined
}

/**
 * Returns the smallest first digit with which the remaining operands make the total large enough for the formula.
 * Returns 0 if random digits are enough.
 */
function getMinFirstDigit({ requirements, mainFormulas }: AllowedMoves, draft: QuestionDraft): number {
  const missingTotal = requirements.minTotal - getDraftTotal(draft)
  if (missingTotal <= 0)
    return 0
  const remainingSettings = draft.strokeSettings.slice(draft.strokes.length)
  // The last operand can still raise the total before its last digit: in 83+17, the total is 93 when the 7 is added.
  // If the last operand has one digit or is subtracted, the operands before it must make the total large enough.
  const isLastTooLate = remainingSettings.at(-1)!.digitsQuantity === 1 || mainFormulas.cfg?.symbol === -1
  const raisingSettings = isLastTooLate ? remainingSettings.slice(0, -1) : remainingSettings
  if (!raisingSettings.length)
    return largestDigit
  const totalWithFirstDigitsOf1 = sumBy(raisingSettings, ({ digitsQuantity }) => powersOfTen[digitsQuantity - 1]!)
  const firstDigit = missingTotal / totalWithFirstDigitsOf1
  return firstDigit > averageFirstDigit ? firstDigit : 0
}

function chooseSign(allowedMoves: AllowedMoves, draft: QuestionDraft, attempt: number): 1 | -1 {
  const total = getDraftTotal(draft)
  const { digitsQuantity } = draft.strokeSettings[draft.strokes.length]!
  const canSubtract = draft.strokes.length > 0 && hasDigitOnRod(total, digitsQuantity - 1)
  if (!canSubtract)
    return 1
  if (attempt < attemptsBeforeRandomSign)
    return chooseSignByMoves(allowedMoves, digitsQuantity, total)
  return draw() < 0.5 ? 1 : -1
}

/**
 * If a rod allows only one sign, returns this sign. If different rods need different signs, returns -1. Otherwise, the
 * choice is random.
 */
function chooseSignByMoves({ movesByDigit, mainFormulas }: AllowedMoves, digitsQuantity: number, total: number): 1 | -1 {
  const movesOfRods = Array.from({ length: digitsQuantity }, (_, rod) => movesByDigit[getDigitOnRod(total, rod)]!)
  if (movesOfRods.some(({ p, n }) => !p.length && n.length))
    return -1
  if (movesOfRods.some(({ p, n }) => p.length && !n.length))
    return 1

  const additions = sumBy(movesOfRods, ({ p }) => p.length)
  const subtractions = sumBy(movesOfRods, ({ n }) => n.length)
  if (subtractions > 1.5 * additions && draw() < 0.3)
    return 1
  const additionChance = mainFormulas.cfg?.symbol === -1 ? 0.5 : 0.7
  return draw() < additionChance ? 1 : -1
}
