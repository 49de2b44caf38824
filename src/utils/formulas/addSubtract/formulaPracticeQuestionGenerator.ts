/** Generates add-subtract questions that practise one formula. All other moves were taught before this formula. */
import type { FormulaInput } from '../formulaRule'
import type { AllowedMoves } from './allowedMoves'
import type { DigitPosition, QuestionDraft } from './generateOperand'
import type { AddSubtractRequest } from './operandSettings'
import type { QuestionGenerator } from './searchValidQuestion'
import { draw, pickRandom } from '@/utils/random'
import { getDigitOnRod, hasDigitOnRod, powersOfTen } from '../abacusDigits'
import { getValuesWithSign, isMoveOfFormula } from '../formulaRule'
import { generateOperand, getDraftTotal, getPossibleDigits } from './generateOperand'

/**
 * The first drafts are rejected if they don't use the practised formula early. After this many rejected drafts, digits
 * that lead to the formula are preferred instead.
 */
const draftsBeforePreference = 30
/**
 * After this many rejected drafts, one use of the practised formula is enough. Some formulas can't be used twice in a
 * question with short operands.
 */
const draftsBeforeRelaxing = 120
/** How many attempts are made to generate a valid operand. Then the whole draft is rejected. */
const maxAttempts = 100
/** What a random first digit adds to the total on average. The value is low because some operands are subtracted. */
const averageFirstDigit = 3
/** Smallest first digit of the first operand, if this operand must be the largest. */
const minLargestFirstDigit = 6

interface PracticeSettings {
  allowedMoves: AllowedMoves
  request: AddSubtractRequest
  /** A question should use the practised formula more often than this. */
  displayCountTarget: number
}

export function createFormulaPracticeQuestionGenerator(settings: PracticeSettings): QuestionGenerator {
  const { requirements } = settings.allowedMoves
  return {
    minTotal: requirements.minTotal,
    generateNextOperand: draft => draft.strokes.length >= requirements.maxOperandsBeforeUse && draft.rejectedDrafts < draftsBeforePreference && !usesFormulaOftenEnough(settings, draft)
      ? undefined
      : generateValidOperand(settings, draft),
    isValidQuestion: draft => usesFormulaOftenEnough(settings, draft) && getDraftTotal(draft) > 0,
  }
}

/**
 * Returns the index of the first operand (stroke) in which a use of the practised formula counts. A single practised
 * move should be used on an abacus that isn't empty, so the first operand counts only after many rejected drafts.
 */
function getFirstCountedStroke({ request: { practisedMove } }: PracticeSettings, { rejectedDrafts }: QuestionDraft) {
  return practisedMove && rejectedDrafts < draftsBeforeRelaxing ? 1 : 0
}

function usesFormulaOftenEnough(settings: PracticeSettings, draft: QuestionDraft) {
  const { strokeSettings, strokes, rejectedDrafts } = draft
  const uses = strokes.slice(getFirstCountedStroke(settings, draft)).reduce((sum, { displayCount }) => sum + displayCount, 0)
  // A carry formula needs a certain digit on the left rod. After the carry, one-digit operands can't set it again.
  const isRepeatable = !settings.allowedMoves.mainFormulas.preNumbers || strokeSettings.some(({ digitsQuantity }) => digitsQuantity > 1)
  return uses > (isRepeatable && rejectedDrafts < draftsBeforeRelaxing ? settings.displayCountTarget : 0)
}

function generateValidOperand(settings: PracticeSettings, draft: QuestionDraft) {
  const { allowedMoves: { mainFormulas }, request: { largestFirst: isFirstLargest } } = settings
  const [firstStroke] = draft.strokes
  const minFirstDigit = Math.max(getMinFirstDigit(settings.allowedMoves, draft), isFirstLargest && !firstStroke ? minLargestFirstDigit : 0)
  for (let attempt = 0; attempt < maxAttempts; attempt++) {
    const sign = minFirstDigit ? 1 : chooseSign(settings.allowedMoves, draft, attempt)
    const stroke = generateOperand(draft, sign, position => chooseDigit(settings, draft, position, position.digitIndex ? 0 : minFirstDigit), mainFormulas)
    if (stroke && !(isFirstLargest && firstStroke && Math.abs(stroke.num) > firstStroke.num))
      return stroke
  }
}

/**
 * Returns the smallest first digit with which the remaining operands make the total large enough for the formula.
 * Returns 0 if random digits are enough.
 */
function getMinFirstDigit({ requirements, mainFormulas }: AllowedMoves, draft: QuestionDraft) {
  const missingTotal = requirements.minTotal - getDraftTotal(draft)
  if (missingTotal <= 0)
    return 0
  const remainingSettings = draft.strokeSettings.slice(draft.strokes.length)
  // The last operand can still raise the total before its last digit: in 83+17, the total is 93 when the 7 is added.
  // If the last operand has one digit or is subtracted, the operands before it must make the total large enough.
  const lastLength = remainingSettings.at(-1)!.digitsQuantity
  if (lastLength === 1 || mainFormulas.cfg?.symbol === -1)
    remainingSettings.pop()
  const firstDigit = missingTotal / remainingSettings.reduce((sum, { digitsQuantity }) => sum + powersOfTen[digitsQuantity - 1]!, 0)
  return firstDigit > averageFirstDigit ? firstDigit : 0
}

function chooseSign(allowedMoves: AllowedMoves, draft: QuestionDraft, attempt: number) {
  const [total, { digitsQuantity }] = [getDraftTotal(draft), draft.strokeSettings[draft.strokes.length]!]
  if (!draft.strokes.length || !hasDigitOnRod(total, digitsQuantity - 1))
    return 1
  // After 5 attempts, the sign is random. Otherwise, 990 could block the search: its 0 requires an addition, but no
  // addition is possible if carries over a 9 aren't allowed yet.
  return attempt < 5 ? chooseSignByMoves(allowedMoves, digitsQuantity, total) : draw() < 0.5 ? 1 : -1
}

/**
 * If a rod allows only one sign, returns this sign. If different rods need different signs, returns -1. Otherwise, the
 * choice is random.
 */
function chooseSignByMoves({ movesByDigit, mainFormulas }: AllowedMoves, digitsQuantity: number, total: number) {
  let [additions, subtractions, mustAdd] = [0, 0, false]
  for (let rod = 0; rod < digitsQuantity; rod++) {
    const { p, n } = movesByDigit[getDigitOnRod(total, rod)]!
    if (!p.length && n.length)
      return -1
    mustAdd ||= !n.length && p.length > 0
    additions += p.length
    subtractions += n.length
  }
  if (mustAdd || (subtractions > 1.5 * additions && draw() < 0.3))
    return 1
  return draw() < (mainFormulas.cfg?.symbol === -1 ? 0.5 : 0.7) ? 1 : -1
}

/** Returns a digit for one rod, negative if subtracted. If possible, the digit is at least `minDigit`. */
function chooseDigit(settings: PracticeSettings, draft: QuestionDraft, position: DigitPosition, minDigit: number): number {
  const { allowedMoves: { movesByDigit, mainFormulas, usesDigitsEvenly }, request: { practisedMove, otherFormulas: otherFormulaChance } } = settings
  const { excludedFormulas, cfg, preNumbers } = mainFormulas
  const { strokes, digitUses, rejectedDrafts } = draft
  const allMoves = movesByDigit[position.rodDigit]!

  if (!minDigit && (practisedMove || rejectedDrafts >= draftsBeforePreference) && draw() < 0.5) {
    const leadingValues = getValuesLeadingToFormula(settings, draft, position)
    if (leadingValues.length)
      return pickRandom(leadingValues)
  }
  // Any move can lead to a carry formula. So no moves are preferred, unless the request says how often to use other
  // formulas.
  const isAnyMoveSuitable = !cfg || (preNumbers && otherFormulaChance === undefined)
  const preferredValues = getPossibleDigits(isAnyMoveSuitable ? allMoves : choosePreferredMoves(settings, draft, position), position, usesDigitsEvenly && !preNumbers ? digitUses : undefined, excludedFormulas)
  if (preferredValues.length) {
    const largeEnoughValues = preferredValues.filter(value => value >= Math.min(minDigit, Math.max(...preferredValues)))
    return pickRandom(minDigit ? largeEnoughValues : preferredValues)
  }
  if (!strokes.length && position.digitIndex)
    return 0
  const otherValues = getPossibleDigits(allMoves, position, usesDigitsEvenly ? digitUses : undefined, excludedFormulas)
  return pickRandom(otherValues.length ? otherValues : getPossibleDigits(allMoves, { ...position, previousDigit: 0 }, undefined, excludedFormulas)) ?? 0
}

/** Returns the values that use the practised formula, or else the values after which this formula can be used. */
function getValuesLeadingToFormula(settings: PracticeSettings, draft: QuestionDraft, position: DigitPosition) {
  const { allowedMoves: { movesByDigit, practisedMovesByDigit, mainFormulas }, request: { practisedMove } } = settings
  const { strokes, rejectedDrafts } = draft
  const { digitIndex, digitsQuantity, rodDigit, leftDigit } = position
  // After many rejected drafts, also allow a 0 in the first operand, and moves that undo the previous operand. With few
  // operands, the formula may be possible only after such a move.
  const allowsMoreMoves = rejectedDrafts >= (practisedMove ? draftsBeforePreference : draftsBeforeRelaxing)
  const values = getPossibleDigits(movesByDigit[rodDigit]!, allowsMoreMoves ? { ...position, previousDigit: 0 } : position, undefined, mainFormulas.excludedFormulas)
  if (allowsMoreMoves && !strokes.length && digitIndex)
    values.unshift(0)

  const formulaValues = strokes.length >= getFirstCountedStroke(settings, draft) ? values.filter(value => isMoveOfFormula(mainFormulas, value, rodDigit, leftDigit)) : []
  if (formulaValues.length)
    return formulaValues
  const digitNeededForCarry = digitIndex < digitsQuantity - 1 ? mainFormulas.preNumbers?.[0] : undefined
  return values.filter((value) => {
    const nextRodDigit = (rodDigit + value + 10) % 10
    return digitNeededForCarry === undefined ? practisedMovesByDigit[nextRodDigit] : nextRodDigit === digitNeededForCarry
  })
}

/**
 * Chooses the moves for a rod at random: usually those of the practised formula, if they are possible. Otherwise those
 * of all allowed formulas, with the probability `otherFormulas`, or else direct moves.
 */
function choosePreferredMoves({ allowedMoves, request: { otherFormulas: otherFormulaChance = 0.3 } }: PracticeSettings, { strokeSettings, strokes }: QuestionDraft, { digitIndex, digitsQuantity, symb, rodDigit }: DigitPosition): FormulaInput {
  let preferredMoves = allowedMoves.movesByDigit[rodDigit]!
  for (const movesByDigit of allowedMoves.formulaAndDirectMoves) {
    const moves = movesByDigit[rodDigit]
    if (moves && getValuesWithSign(moves, symb).length) {
      preferredMoves = moves
      if (draw() < otherFormulaChance)
        break
    }
  }
  const practisedMoves = allowedMoves.practisedMovesByDigit[rodDigit]
  if (practisedMoves && strokes.length && getValuesWithSign(practisedMoves, symb).length && draw() < 0.9)
    return practisedMoves
  // In the first operand, all rods are empty. Only formulas that subtract have moves there, but no value to add. So the
  // digit becomes 0, and a later operand can use the formula there with a borrow.
  if (practisedMoves && !strokes.length && digitIndex) {
    const chance = (digitsQuantity === 2 ? 1 : 0.2) * (strokeSettings.length < 3 ? 1 : 0.3)
    const practisedDigitCount = allowedMoves.mainFormulas.inputF.length
    if (draw() < (practisedDigitCount >= 2 ? chance / (practisedDigitCount + 5) : chance))
      return practisedMoves
  }
  return preferredMoves
}
