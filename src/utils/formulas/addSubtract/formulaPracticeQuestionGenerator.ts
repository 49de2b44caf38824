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
  const minFirstDigit = getMinFirstDigit(settings, draft)
  const isRandomDigitEnough = minFirstDigit <= averageFirstDigit
  for (let attempt = 0; attempt < maxAttempts; attempt++) {
    const stroke = isRandomDigitEnough
      ? generateRandomOperand(settings, draft, attempt)
      : generateLargeOperand(settings, draft, minFirstDigit)
    if (stroke && isSmallEnough(settings, draft, stroke))
      return stroke
  }
  return undefined
}

function generateRandomOperand(settings: PracticeSettings, draft: QuestionDraft, attempt: number): StrokeData | undefined {
  const { allowedMoves } = settings
  const sign = chooseSign(allowedMoves, draft, attempt)
  return generateOperand(draft, sign, position => choosePracticeDigit(settings, draft, position), allowedMoves.mainFormulas)
}

/** Generates an operand that is added. If possible, its first digit is at least `minFirstDigit`. */
function generateLargeOperand(settings: PracticeSettings, draft: QuestionDraft, minFirstDigit: number): StrokeData | undefined {
  const chooseDigit = (position: DigitPosition) => position.isFirstDigit
    ? chooseLargePracticeDigit(settings, draft, position, minFirstDigit)
    : choosePracticeDigit(settings, draft, position)
  return generateOperand(draft, 1, chooseDigit, settings.allowedMoves.mainFormulas)
}

function isSmallEnough({ request }: PracticeSettings, draft: QuestionDraft, stroke: StrokeData): boolean {
  const [firstStroke] = draft.strokes
  return !request.largestFirst || !firstStroke || Math.abs(stroke.num) <= firstStroke.num
}

/** Returns how large the first digit of the next operand should be at least. */
function getMinFirstDigit({ allowedMoves, request }: PracticeSettings, draft: QuestionDraft): number {
  const minDigitForTotal = getFirstDigitForTotal(allowedMoves, draft)
  const mustBeLargest = request.largestFirst && !draft.strokes.length
  return mustBeLargest ? Math.max(minDigitForTotal, minLargestFirstDigit) : minDigitForTotal
}

/**
 * Returns the first digit that the remaining operands need on average to make the total large enough for the formula.
 * The result can be a fraction.
 */
function getFirstDigitForTotal({ requirements, mainFormulas }: AllowedMoves, draft: QuestionDraft): number {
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
  return missingTotal / totalWithFirstDigitsOf1
}

/** Chooses the sign of an operand: by the allowed moves in the first attempts, at random in later attempts. */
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
