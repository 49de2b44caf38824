/** Generates chains that practise one formula. All other moves were taught before this formula. */
import type { FormulaInput } from '../formulaRule'
import type { AllowedMoves } from './allowedMoves'
import type { ChainDraft, DigitPosition } from './generateOperand'
import type { ChainGenerator } from './searchChain'
import type { ChainRequest } from './strokeSettings'
import { draw, pickRandom } from '@/utils/random'
import { getDigitOnRod, hasDigitOnRod, powersOfTen } from '../abacusDigits'
import { getValuesWithSign, isMoveOfFormula } from '../formulaRule'
import { generateOperand, getDraftTotal, getUsableValues } from './generateOperand'

/** After this many rejected drafts, digits that lead to the practised formula are preferred. */
const draftsBeforePreference = 30
/**
 * After this many rejected drafts, the conditions are relaxed: one use of the practised formula is enough.
 * Some formulas can't be used twice in a chain of short operands.
 */
const draftsBeforeRelaxing = 120
/** How often an invalid operand is generated again. After that, the whole draft is rejected. */
const maxRedraws = 100
/** Average first digit of an operand. The value is low because subtracted digits count as negative. */
const averageFirstDigit = 3
/** Smallest first digit of the first operand, if no later operand may be larger. */
const minLargestFirstDigit = 6

interface PracticeTask {
  allowedMoves: AllowedMoves
  request: ChainRequest
  /** The chain should use the practised formula more often than this. */
  displayCountTarget: number
}

export function createPracticeChainGenerator(task: PracticeTask): ChainGenerator {
  const { requirements } = task.allowedMoves
  return {
    minTotal: requirements.minTotal,
    generateNextOperand: draft => draft.strokes.length >= requirements.maxOperandsBeforeUse && draft.rejectedDrafts < draftsBeforePreference && !usesFormulaOftenEnough(task, draft)
      ? undefined
      : generateValidOperand(task, draft),
    isValidChain: draft => usesFormulaOftenEnough(task, draft) && getDraftTotal(draft) > 0,
  }
}

/**
 * Returns the index of the first operand (stroke) in which a use of the formula counts. A single move should be
 * practised on an abacus that isn't empty, so the first operand doesn't count if possible.
 */
function getFirstCountedStroke({ request: { practisedMove } }: PracticeTask, { rejectedDrafts }: ChainDraft) {
  return practisedMove && rejectedDrafts < draftsBeforeRelaxing ? 1 : 0
}

function usesFormulaOftenEnough(task: PracticeTask, draft: ChainDraft) {
  const { strokeSettings, strokes, rejectedDrafts } = draft
  const uses = strokes.slice(getFirstCountedStroke(task, draft)).reduce((sum, { displayCount }) => sum + displayCount, 0)
  // A carry formula needs a certain digit on the left rod. One-digit operands can't set this digit a second time.
  const isRepeatable = !task.allowedMoves.mainFormulas.preNumbers || strokeSettings.some(({ digitsQuantity }) => digitsQuantity > 1)
  return uses > (isRepeatable && rejectedDrafts < draftsBeforeRelaxing ? task.displayCountTarget : 0)
}

function generateValidOperand(task: PracticeTask, draft: ChainDraft) {
  const { allowedMoves: { mainFormulas }, request: { largestFirst: isFirstLargest } } = task
  const [firstStroke] = draft.strokes
  const minFirstDigit = Math.max(getMinFirstDigit(task.allowedMoves, draft), isFirstLargest && !firstStroke ? minLargestFirstDigit : 0)
  for (let redraws = 0; redraws < maxRedraws; redraws++) {
    const sign = minFirstDigit ? 1 : chooseSign(task.allowedMoves, draft, redraws)
    const stroke = generateOperand(draft, sign, position => chooseDigit(task, draft, position, position.digitIndex ? 0 : minFirstDigit), mainFormulas)
    if (stroke && !(isFirstLargest && firstStroke && Math.abs(stroke.num) > firstStroke.num))
      return stroke
  }
}

/**
 * Returns the smallest first digit with which the remaining operands make the total large enough for the formula.
 * Returns 0 if random digits are enough.
 */
function getMinFirstDigit({ requirements, mainFormulas }: AllowedMoves, draft: ChainDraft) {
  const missingTotal = requirements.minTotal - getDraftTotal(draft)
  if (missingTotal <= 0)
    return 0
  const remainingSettings = draft.strokeSettings.slice(draft.strokes.length)
  // The last operand can prepare its own last digit: in 83+17, the total is 93 when the 7 is added. One-digit operands
  // and subtractions can't do this.
  const lastLength = remainingSettings.at(-1)!.digitsQuantity
  if (lastLength === 1 || mainFormulas.cfg?.symbol === -1)
    remainingSettings.pop()
  const firstDigit = missingTotal / remainingSettings.reduce((sum, { digitsQuantity }) => sum + powersOfTen[digitsQuantity - 1]!, 0)
  return firstDigit > averageFirstDigit ? firstDigit : 0
}

function chooseSign(allowedMoves: AllowedMoves, draft: ChainDraft, redraws: number) {
  const [total, { digitsQuantity }] = [getDraftTotal(draft), draft.strokeSettings[draft.strokes.length]!]
  if (!draft.strokes.length || !hasDigitOnRod(total, digitsQuantity - 1))
    return 1
  // After 5 attempts, the sign is random. Otherwise, 990 could block the search: its 0 requires an addition, but no
  // addition is possible if carries over a 9 aren't allowed yet.
  return redraws < 5 ? chooseSignByMoves(allowedMoves, digitsQuantity, total) : draw() < 0.5 ? 1 : -1
}

/** Returns the sign for which every affected rod has a move. If both signs are possible, the choice is random. */
function chooseSignByMoves({ moves: movesByDigit, mainFormulas }: AllowedMoves, digitsQuantity: number, total: number) {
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

/** Returns a digit for one rod, negative if subtracted. The digit is at least `minDigit` if such a move exists. */
function chooseDigit(task: PracticeTask, draft: ChainDraft, position: DigitPosition, minDigit: number): number {
  const { allowedMoves: { moves: movesByDigit, mainFormulas, usesDigitsEvenly }, request: { practisedMove, otherFormulas: otherFormulaChance } } = task
  const { excludedFormulas, cfg, preNumbers } = mainFormulas
  const { strokes, digitUses, rejectedDrafts } = draft
  const allMoves = movesByDigit[position.rodDigit]!

  if (!minDigit && (practisedMove || rejectedDrafts >= draftsBeforePreference) && draw() < 0.5) {
    const leadingValues = getValuesLeadingToFormula(task, draft, position)
    if (leadingValues.length)
      return pickRandom(leadingValues)
  }
  // Any move can lead to a carry formula. So no moves are preferred, unless the request says how often to use other
  // formulas.
  const isAnyMoveSuitable = !cfg || (preNumbers && otherFormulaChance === undefined)
  const preferredValues = getUsableValues(isAnyMoveSuitable ? allMoves : choosePreferredMoves(task, draft, position), position, usesDigitsEvenly && !preNumbers ? digitUses : undefined, excludedFormulas)
  if (preferredValues.length) {
    const largeEnoughValues = preferredValues.filter(value => value >= Math.min(minDigit, Math.max(...preferredValues)))
    return pickRandom(minDigit ? largeEnoughValues : preferredValues)
  }
  if (!strokes.length && position.digitIndex)
    return 0
  const otherValues = getUsableValues(allMoves, position, usesDigitsEvenly ? digitUses : undefined, excludedFormulas)
  return pickRandom(otherValues.length ? otherValues : getUsableValues(allMoves, { ...position, previousDigit: 0 }, undefined, excludedFormulas)) ?? 0
}

/** Returns the values that use the practised formula, or else the values after which this formula can be used. */
function getValuesLeadingToFormula(task: PracticeTask, draft: ChainDraft, position: DigitPosition) {
  const { allowedMoves: { moves: movesByDigit, practisedMovesByDigit, mainFormulas }, request: { practisedMove } } = task
  const { strokes, rejectedDrafts } = draft
  const { digitIndex, digitsQuantity, rodDigit, leftDigit } = position
  // After many rejected drafts, also allow a 0 in the first operand, and moves that undo the previous operand. A short
  // chain may need them to reach the formula.
  const allowsMoreMoves = rejectedDrafts >= (practisedMove ? draftsBeforePreference : draftsBeforeRelaxing)
  const values = getUsableValues(movesByDigit[rodDigit]!, allowsMoreMoves ? { ...position, previousDigit: 0 } : position, undefined, mainFormulas.excludedFormulas)
  if (allowsMoreMoves && !strokes.length && digitIndex)
    values.unshift(0)

  const formulaValues = strokes.length >= getFirstCountedStroke(task, draft) ? values.filter(value => isMoveOfFormula(mainFormulas, value, rodDigit, leftDigit)) : []
  if (formulaValues.length)
    return formulaValues
  const digitNeededForCarry = digitIndex < digitsQuantity - 1 ? mainFormulas.preNumbers?.[0] : undefined
  return values.filter((value) => {
    const nextRodDigit = (rodDigit + value + 10) % 10
    return digitNeededForCarry === undefined ? practisedMovesByDigit[nextRodDigit] : nextRodDigit === digitNeededForCarry
  })
}

/**
 * Chooses the moves for a rod at random: preferably those of the practised formula, then other formulas, then direct
 * moves.
 */
function choosePreferredMoves({ allowedMoves, request: { otherFormulas: otherFormulaChance = 0.3 } }: PracticeTask, { strokeSettings, strokes }: ChainDraft, { digitIndex, digitsQuantity, symb, rodDigit }: DigitPosition): FormulaInput {
  let preferredMoves = allowedMoves.moves[rodDigit]!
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
  // In the first operand, a formula that subtracts has no value to add. So the digit becomes 0, from which a later
  // operand can borrow.
  if (practisedMoves && !strokes.length && digitIndex) {
    const chance = (digitsQuantity === 2 ? 1 : 0.2) * (strokeSettings.length < 3 ? 1 : 0.3)
    const practisedDigitCount = allowedMoves.mainFormulas.inputF.length
    if (draw() < (practisedDigitCount >= 2 ? chance / (practisedDigitCount + 5) : chance))
      return practisedMoves
  }
  return preferredMoves
}
