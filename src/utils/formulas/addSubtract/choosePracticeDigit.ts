/** Chooses the digits of questions that practise one formula, so that the formula can be used often. */
import type { FormulaInput } from '../formulaRule'
import type { DraftRules } from './draftRules'
import type { DigitPosition } from './possibleDigits'
import type { QuestionDraft } from './questionDraft'
import { draw, pickRandom } from '@/utils/random'
import { getValuesWithSign, isMoveOfFormula } from '../formulaRule'
import { getLeastUsedDigits, getPossibleDigits } from './possibleDigits'

/** Returns a digit for one rod, negative if subtracted. */
export function choosePracticeDigit(rules: DraftRules, draft: QuestionDraft, position: DigitPosition): number {
  if (rules.prefersLeadingDigits && draw() < 0.5) {
    const leadingDigits = getDigitsLeadingToFormula(rules, draft, position)
    if (leadingDigits.length)
      return pickRandom(leadingDigits)
  }
  const preferredDigits = getPreferredDigits(rules, draft, position)
  return preferredDigits.length ? pickRandom(preferredDigits) : chooseOtherDigit(rules, draft, position)
}

/** Returns a digit for the first rod of an operand that is added. If possible, the digit is at least `minDigit`. */
export function chooseLargePracticeDigit(rules: DraftRules, draft: QuestionDraft, position: DigitPosition, minDigit: number): number {
  const preferredDigits = getPreferredDigits(rules, draft, position)
  if (!preferredDigits.length)
    return chooseOtherDigit(rules, draft, position)
  const largeDigits = preferredDigits.filter(digit => digit >= minDigit)
  return pickRandom(largeDigits.length ? largeDigits : [Math.max(...preferredDigits)])
}

/** Returns a digit from all allowed moves, or 0 if no move is possible. In the first operand, lower digits are 0. */
function chooseOtherDigit({ allowedMoves }: DraftRules, draft: QuestionDraft, position: DigitPosition): number {
  if (!draft.strokes.length && !position.isFirstDigit)
    return 0
  const { movesByDigit, mainFormulas: { excludedFormulas }, usesDigitsEvenly } = allowedMoves
  const allMoves = movesByDigit[position.rodDigit]!
  const possibleDigits = getPossibleDigits(allMoves, position, excludedFormulas)
  if (possibleDigits.length)
    return pickRandom(usesDigitsEvenly ? getLeastUsedDigits(possibleDigits, draft.digitUses) : possibleDigits)
  const undoingDigits = getPossibleDigits(allMoves, { ...position, undoingValue: undefined }, excludedFormulas)
  return pickRandom(undoingDigits.length ? undoingDigits : [0])
}

/** Returns the digits that use the practised formula, or else the digits after which this formula can be used. */
function getDigitsLeadingToFormula(rules: DraftRules, draft: QuestionDraft, position: DigitPosition): number[] {
  const { allowsMoreLeadingDigits, firstCountedStroke, allowedMoves: { movesByDigit, mainFormulas } } = rules
  const { isFirstDigit, isLastDigit, rodDigit, leftDigit } = position
  const undoingValue = allowsMoreLeadingDigits ? undefined : position.undoingValue
  const possibleDigits = getPossibleDigits(movesByDigit[rodDigit]!, { ...position, undoingValue }, mainFormulas.excludedFormulas)

  if (draft.strokes.length >= firstCountedStroke) {
    const formulaDigits = possibleDigits.filter(digit => isMoveOfFormula(mainFormulas, digit, rodDigit, leftDigit))
    if (formulaDigits.length)
      return formulaDigits
  }

  const canBeZero = allowsMoreLeadingDigits && !draft.strokes.length && !isFirstDigit
  const digits = canBeZero ? [0, ...possibleDigits] : possibleDigits
  const getNextRodDigit = (digit: number) => (rodDigit + digit + 10) % 10
  if (mainFormulas.preNumbers && !isLastDigit) {
    // The next digit of the operand can use the carry formula if this rod shows the digit that the formula needs.
    const [neededDigit] = mainFormulas.preNumbers
    return digits.filter(digit => getNextRodDigit(digit) === neededDigit)
  }
  return digits.filter(digit => mainFormulas.inputF.some(({ d }) => d === getNextRodDigit(digit)))
}

/** Returns the possible digits of the preferred moves. The list can be empty. */
function getPreferredDigits(rules: DraftRules, draft: QuestionDraft, position: DigitPosition): number[] {
  const { movesByDigit, mainFormulas, usesDigitsEvenly } = rules.allowedMoves
  const { cfg, preNumbers, excludedFormulas } = mainFormulas
  // Any move can lead to a carry formula. So no moves are preferred, unless the request says how often to use other
  // formulas.
  const isAnyMoveSuitable = !cfg || (preNumbers && rules.request.otherFormulas === undefined)
  const moves = isAnyMoveSuitable ? movesByDigit[position.rodDigit]! : choosePreferredMoves(rules, draft, position)
  const possibleDigits = getPossibleDigits(moves, position, excludedFormulas)
  return usesDigitsEvenly && !preNumbers ? getLeastUsedDigits(possibleDigits, draft.digitUses) : possibleDigits
}

/** Chooses the moves for a rod at random: usually those of the practised formula, if they are possible. */
function choosePreferredMoves(rules: DraftRules, draft: QuestionDraft, position: DigitPosition): FormulaInput {
  const otherMoves = chooseFormulaOrDirectMoves(rules, position)
  const practisedMoves = rules.allowedMoves.mainFormulas.inputF.find(({ d }) => d === position.rodDigit)
  if (!practisedMoves)
    return otherMoves
  if (draft.strokes.length) {
    const isPossible = getValuesWithSign(practisedMoves, position.sign).length > 0
    return isPossible && draw() < 0.9 ? practisedMoves : otherMoves
  }
  // In the first operand, all rods are empty. Only formulas that subtract have moves there, but no value to add. So the
  // digit becomes 0, and a later operand can use the formula there with a borrow.
  const canBeZero = !position.isFirstDigit
  return canBeZero && draw() < getChanceOfZero(rules, draft, position) ? practisedMoves : otherMoves
}

/**
 * Chooses between the moves that need a formula, with the probability `otherFormulas`, and the direct moves. If only one
 * of the two is possible, returns that one.
 */
function chooseFormulaOrDirectMoves({ allowedMoves, request }: DraftRules, { rodDigit, sign }: DigitPosition): FormulaInput {
  const { otherFormulas: formulaChance = 0.3 } = request
  const { formulaMovesByDigit, directMovesByDigit, movesByDigit } = allowedMoves
  const possibleMoves = [formulaMovesByDigit[rodDigit]!, directMovesByDigit[rodDigit]!]
    .filter(moves => getValuesWithSign(moves, sign).length > 0)
  for (const moves of possibleMoves) {
    if (draw() < formulaChance)
      return moves
  }
  return possibleMoves.at(-1) ?? movesByDigit[rodDigit]!
}

/** Returns how likely a lower digit of the first operand is 0, so that a later operand can borrow there. */
function getChanceOfZero({ allowedMoves }: DraftRules, draft: QuestionDraft, position: DigitPosition): number {
  const chance = (position.digitsQuantity === 2 ? 1 : 0.2) * (draft.strokeSettings.length < 3 ? 1 : 0.3)
  const practisedDigitCount = allowedMoves.mainFormulas.inputF.length
  return practisedDigitCount >= 2 ? chance / (practisedDigitCount + 5) : chance
}
