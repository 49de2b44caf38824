/** Chooses the digits of questions that practise one formula, so that the formula can be used often. */
import type { FormulaInput, FormulaRule } from '../formulaRule'
import type { DraftRules } from './draftRules'
import type { DigitPosition } from './possibleDigits'
import type { QuestionDraft } from './questionDraft'
import { pickRandom, randomFraction } from '@/utils/random'
import { getValuesToAddOrSubtract, isMoveOfFormula } from '../formulaRule'
import { getLeastUsedDigits, getPossibleDigits } from './possibleDigits'

/** Returns a digit for one rod, negative if subtracted. */
export function choosePracticeDigit(rules: DraftRules, draft: QuestionDraft, position: DigitPosition): number {
  if (rules.prefersLeadingDigits && randomFraction() < 0.5) {
    const leadingDigits = getDigitsLeadingToFormula(rules, draft, position)
    if (leadingDigits.length)
      return pickRandom(leadingDigits)
  }
  const preferredDigits = getPreferredDigits(rules, draft, position)
  if (shouldLeaveRodEmpty(rules, draft, position))
    return 0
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
  const { isFirstDigit, rodDigit, leftDigit } = position
  const undoingValue = allowsMoreLeadingDigits ? undefined : position.undoingValue
  const possibleDigits = getPossibleDigits(movesByDigit[rodDigit]!, { ...position, undoingValue }, mainFormulas.excludedFormulas)

  if (draft.strokes.length >= firstCountedStroke) {
    const formulaDigits = possibleDigits.filter(digit => isMoveOfFormula(mainFormulas, digit, rodDigit, leftDigit))
    if (formulaDigits.length)
      return formulaDigits
  }

  const canBeZero = allowsMoreLeadingDigits && !draft.strokes.length && !isFirstDigit
  return keepPreparingDigits(canBeZero ? [0, ...possibleDigits] : possibleDigits, mainFormulas, position)
}

/** Returns those of `digits` after which the rod shows a digit that `formula` needs. */
function keepPreparingDigits(digits: number[], formula: FormulaRule, { isLastDigit, rodDigit }: DigitPosition): number[] {
  const getNextRodDigit = (digit: number) => (rodDigit + digit + 10) % 10
  if (formula.preNumbers && !isLastDigit) {
    // The next digit of the operand can use the carry formula if this rod shows the digit that the formula needs.
    const [neededDigit] = formula.preNumbers
    return digits.filter(digit => getNextRodDigit(digit) === neededDigit)
  }
  return digits.filter(digit => formula.inputF.some(({ d }) => d === getNextRodDigit(digit)))
}

/** Returns whether the moves of the practised formula are preferred to other moves. */
function prefersFormulaMoves({ allowedMoves: { mainFormulas }, request }: DraftRules): boolean {
  // Any move can lead to a carry formula. So no moves are preferred, unless the request says how often to use other
  // formulas.
  const isCarryFormula = mainFormulas.preNumbers !== undefined
  return mainFormulas.cfg !== undefined && (!isCarryFormula || request.otherFormulas !== undefined)
}

/** Returns the possible digits of the preferred moves. The list can be empty. */
function getPreferredDigits(rules: DraftRules, draft: QuestionDraft, position: DigitPosition): number[] {
  const { movesByDigit, mainFormulas: { preNumbers, excludedFormulas }, usesDigitsEvenly } = rules.allowedMoves
  const moves = prefersFormulaMoves(rules) ? choosePreferredMoves(rules, position) : movesByDigit[position.rodDigit]!
  const possibleDigits = getPossibleDigits(moves, position, excludedFormulas)
  return usesDigitsEvenly && !preNumbers ? getLeastUsedDigits(possibleDigits, draft.digitUses) : possibleDigits
}

/** Chooses the moves for a rod at random: usually those of the practised formula, if they are possible. */
function choosePreferredMoves(rules: DraftRules, position: DigitPosition): FormulaInput {
  const otherMoves = chooseFormulaOrDirectMoves(rules, position)
  const practisedMoves = rules.allowedMoves.mainFormulas.inputF.find(({ d }) => d === position.rodDigit)
  const isPossible = practisedMoves && getValuesToAddOrSubtract(practisedMoves, position.sign).length > 0
  return isPossible && randomFraction() < 0.9 ? practisedMoves : otherMoves
}

/**
 * Chooses between the moves that need a formula, with the probability `otherFormulas`, and the direct moves. If only one
 * of the two is possible, returns that one.
 */
function chooseFormulaOrDirectMoves({ allowedMoves, request }: DraftRules, { rodDigit, sign }: DigitPosition): FormulaInput {
  const { otherFormulas: formulaChance = 0.3 } = request
  const { formulaMovesByDigit, directMovesByDigit, movesByDigit } = allowedMoves
  const possibleMoves = [formulaMovesByDigit[rodDigit]!, directMovesByDigit[rodDigit]!]
    .filter(moves => getValuesToAddOrSubtract(moves, sign).length > 0)
  for (const moves of possibleMoves) {
    if (randomFraction() < formulaChance)
      return moves
  }
  // The last possible moves are returned in any case, whatever was drawn for them.
  return possibleMoves.at(-1) ?? movesByDigit[rodDigit]!
}

/**
 * Decides at random whether a lower digit of the first operand is 0. A later operand can then practise a formula that
 * borrows, because such a formula is needed to subtract from an empty rod.
 */
function shouldLeaveRodEmpty(rules: DraftRules, draft: QuestionDraft, position: DigitPosition): boolean {
  const isLowerDigitOfFirstOperand = !draft.strokes.length && !position.isFirstDigit
  if (!isLowerDigitOfFirstOperand || !prefersFormulaMoves(rules))
    return false
  const practisedMoves = rules.allowedMoves.mainFormulas.inputF
  const canUseFormulaOnEmptyRod = practisedMoves.some(({ d }) => d === 0)
  return canUseFormulaOnEmptyRod && randomFraction() < getChanceOfEmptyRod(practisedMoves.length, draft, position)
}

function getChanceOfEmptyRod(practisedDigitCount: number, draft: QuestionDraft, position: DigitPosition): number {
  const chanceByLength = position.digitsQuantity === 2 ? 1 : 0.2
  const chance = draft.strokeSettings.length < 3 ? chanceByLength : 0.3 * chanceByLength
  // A formula that can be used on several digits rarely needs an empty rod.
  return practisedDigitCount >= 2 ? chance / (practisedDigitCount + 5) : chance
}
