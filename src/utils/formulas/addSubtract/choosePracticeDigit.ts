/**
 * Chooses the digits of questions that practise one formula, so that the formula can be used often. The first step that
 * finds a digit decides:
 * 1. If the formula is hard to use, about half of the digits are those that use it or prepare its use.
 * 2. A random choice prefers one kind of move: the practised formula (usually), any formula, or direct moves.
 * 3. All allowed moves are possible.
 * In the first operand, lower digits can also be 0.
 */
import type { FormulaInput } from '../formulaRule'
import type { DraftRules } from './draftRules'
import type { DigitPosition } from './possibleDigits'
import type { QuestionDraft } from './questionDraft'
import { pickRandom, randomFraction } from '@/utils/random'
import { findMoves, getNeededLeftDigit, getValuesToAddOrSubtract } from '../formulaRule'
import { getDigitsLeadingToFormula } from './leadingDigits'
import { getLeastUsedDigits, getPossibleDigits } from './possibleDigits'

/** Returns a digit for one rod, negative if subtracted. */
export function choosePracticeDigit(rules: DraftRules, draft: QuestionDraft, position: DigitPosition): number {
  if (rules.prefersLeadingDigits && randomFraction() < 0.5) {
    const leadingDigits = getDigitsLeadingToFormula(rules, draft, position)
    if (leadingDigits.length)
      return pickRandom(leadingDigits)
  }

  const preferredDigits = getPreferredDigits(rules, draft, position)
  const isLowerDigitOfFirstOperand = !draft.strokes.length && !position.isFirstDigit
  if (isLowerDigitOfFirstOperand && (shouldPrepareBorrow(rules, draft, position) || !preferredDigits.length))
    return 0
  return preferredDigits.length ? pickRandom(preferredDigits) : chooseAnyDigit(rules, draft, position)
}

/** Returns a digit for the first rod of an operand that is added. If possible, the digit is at least `minDigit`. */
export function chooseLargePracticeDigit(
  rules: DraftRules,
  draft: QuestionDraft,
  position: DigitPosition,
  minDigit: number,
): number {
  const preferredDigits = getPreferredDigits(rules, draft, position)
  if (!preferredDigits.length)
    return chooseAnyDigit(rules, draft, position)
  const largeDigits = preferredDigits.filter(digit => digit >= minDigit)
  return pickRandom(largeDigits.length ? largeDigits : [Math.max(...preferredDigits)])
}

/** Returns a digit from all allowed moves, or 0 if no move is possible. */
function chooseAnyDigit({ allowedMoves }: DraftRules, draft: QuestionDraft, position: DigitPosition): number {
  const { movesByDigit, mainFormulas: { excludedFormulas }, usesDigitsEvenly } = allowedMoves
  const allMoves = movesByDigit[position.rodDigit]!
  const possibleDigits = getPossibleDigits(allMoves, position, excludedFormulas)
  if (possibleDigits.length)
    return pickRandom(usesDigitsEvenly ? getLeastUsedDigits(possibleDigits, draft.digitUses) : possibleDigits)
  // As a last resort, the digit may undo a digit of the previous operand, as in 13+2-2.
  const undoingDigits = getPossibleDigits(allMoves, { ...position, undoingValue: undefined }, excludedFormulas)
  return pickRandom(undoingDigits.length ? undoingDigits : [0])
}

/** Returns the possible digits of the preferred moves. The list can be empty. */
function getPreferredDigits(rules: DraftRules, draft: QuestionDraft, position: DigitPosition): number[] {
  const { movesByDigit, mainFormulas: practisedFormula, usesDigitsEvenly } = rules.allowedMoves
  const moves = prefersSomeMoves(rules) ? choosePreferredMoves(rules, position) : movesByDigit[position.rodDigit]!
  const possibleDigits = getPossibleDigits(moves, position, practisedFormula.excludedFormulas)
  const isCarryFormula = getNeededLeftDigit(practisedFormula) !== undefined
  return usesDigitsEvenly && !isCarryFormula ? getLeastUsedDigits(possibleDigits, draft.digitUses) : possibleDigits
}

/** Returns whether some moves are preferred to others. Otherwise, all allowed moves are equally likely. */
function prefersSomeMoves({ allowedMoves: { mainFormulas: practisedFormula }, request }: DraftRules): boolean {
  const practisesDirectMoves = !practisedFormula.cfg
  if (practisesDirectMoves)
    return false
  // Any move can lead to a carry formula. So no moves are preferred, unless the request says how often to use other
  // formulas.
  const isCarryFormula = getNeededLeftDigit(practisedFormula) !== undefined
  return !isCarryFormula || request.otherFormulas !== undefined
}

/** Returns whether `moves` contains a move with the sign of the operand. */
const hasMoves = (moves: FormulaInput, { sign }: DigitPosition) => getValuesToAddOrSubtract(moves, sign).length > 0

/** Returns the moves of the practised formula in 90 % of the cases in which it is possible. Otherwise, other moves. */
function choosePreferredMoves(rules: DraftRules, position: DigitPosition): FormulaInput {
  const otherMoves = chooseFormulaOrDirectMoves(rules, position)
  const practisedMoves = findMoves(rules.allowedMoves.mainFormulas.inputF, position.rodDigit)
  const isPossible = practisedMoves && hasMoves(practisedMoves, position)
  return isPossible && randomFraction() < 0.9 ? practisedMoves : otherMoves
}

/** Returns either the moves that need a formula, with the probability `otherFormulas`, or the direct moves. */
function chooseFormulaOrDirectMoves({ allowedMoves, request }: DraftRules, position: DigitPosition): FormulaInput {
  const { otherFormulas: formulaChance = 0.3 } = request
  const formulaMoves = allowedMoves.formulaMovesByDigit[position.rodDigit]!
  const directMoves = allowedMoves.directMovesByDigit[position.rodDigit]!
  const canMoveDirectly = hasMoves(directMoves, position)
  if (hasMoves(formulaMoves, position)) {
    const isFormulaChosen = randomFraction() < formulaChance
    if (isFormulaChosen || !canMoveDirectly)
      return formulaMoves
  }
  // This random number isn't used. Without it, the same random seed would produce other questions than before.
  if (canMoveDirectly)
    randomFraction()
  return directMoves
}

/**
 * Decides at random whether a lower digit of the first operand is 0, so that a later operand can practise a borrow. One
 * formula is possible only on a 0: 30-1 uses -1=-10+9, but 32-1 needs no formula.
 */
function shouldPrepareBorrow(rules: DraftRules, draft: QuestionDraft, position: DigitPosition): boolean {
  const practisedMoves = rules.allowedMoves.mainFormulas.inputF
  const isPossibleOnZero = findMoves(practisedMoves, 0) !== undefined
  if (!prefersSomeMoves(rules) || !isPossibleOnZero)
    return false

  // An operand with two digits has only one lower digit. With more digits, each of them is rarely 0.
  const chanceByLength = position.digitsQuantity === 2 ? 1 : 0.2
  // With three or more operands, a later operand can also produce the 0.
  const chance = draft.strokeSettings.length < 3 ? chanceByLength : 0.3 * chanceByLength
  // A formula that is possible on several digits rarely needs a 0: -5=-10+5 can be used on 0 to 4.
  const digitCount = practisedMoves.length
  return randomFraction() < (digitCount >= 2 ? chance / (digitCount + 5) : chance)
}
