/** Generates chains that practise one formula. All other moves were taught before this formula. */
import type { FormulaInput } from '../rules'
import type { Course } from './course'
import type { Draft, Rod } from './draft'
import type { Kind } from './search'
import type { StrokeRequest } from './strokes'
import { draw, pick } from '@/utils/random'
import { digitOn, hasRod, powers } from '../rods'
import { appears, valuesOf } from '../rules'
import { movesOn, totalOf, writeStroke } from './draft'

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
  course: Course
  request: StrokeRequest
  /** The chain should use the practised formula more often than this. */
  displayTarget: number
}

export function practisingChains(task: PracticeTask): Kind {
  const { needs: requirements } = task.course
  return {
    least: requirements.total,
    next: draft => draft.strokes.length >= requirements.within && draft.misses < draftsBeforePreference && !usesFormulaOftenEnough(task, draft)
      ? undefined
      : generateValidOperand(task, draft),
    accepts: draft => usesFormulaOftenEnough(task, draft) && totalOf(draft) > 0,
  }
}

/**
 * Returns the index of the first operand (stroke) in which a use of the formula counts. A single move should be
 * practised on an abacus that isn't empty, so the first operand doesn't count if possible.
 */
function getFirstCountedStroke({ request: { move: practisedMove } }: PracticeTask, { misses: rejectedDrafts }: Draft) {
  return practisedMove && rejectedDrafts < draftsBeforeRelaxing ? 1 : 0
}

function usesFormulaOftenEnough(task: PracticeTask, draft: Draft) {
  const { plan: strokeSettings, strokes, misses: rejectedDrafts } = draft
  const uses = strokes.slice(getFirstCountedStroke(task, draft)).reduce((sum, { displayCount }) => sum + displayCount, 0)
  // A carry formula needs a certain digit on the left rod. One-digit operands can't set this digit a second time.
  const isRepeatable = !task.course.mainFormulas.preNumbers || strokeSettings.some(({ digitsQuantity }) => digitsQuantity > 1)
  return uses > (isRepeatable && rejectedDrafts < draftsBeforeRelaxing ? task.displayTarget : 0)
}

function generateValidOperand(task: PracticeTask, draft: Draft) {
  const { course: { mainFormulas }, request: { largestFirst: isFirstLargest } } = task
  const [firstStroke] = draft.strokes
  const minFirstDigit = Math.max(getMinFirstDigit(task.course, draft), isFirstLargest && !firstStroke ? minLargestFirstDigit : 0)
  for (let redraws = 0; redraws < maxRedraws; redraws++) {
    const sign = minFirstDigit ? 1 : chooseSign(task.course, draft, redraws)
    const stroke = writeStroke(draft, sign, position => chooseDigit(task, draft, position, position.place ? 0 : minFirstDigit), mainFormulas)
    if (stroke && !(isFirstLargest && firstStroke && Math.abs(stroke.num) > firstStroke.num))
      return stroke
  }
}

/**
 * Returns the smallest first digit with which the remaining operands make the total large enough for the formula.
 * Returns 0 if random digits are enough.
 */
function getMinFirstDigit({ needs: requirements, mainFormulas }: Course, draft: Draft) {
  const missingTotal = requirements.total - totalOf(draft)
  if (missingTotal <= 0)
    return 0
  const remainingSettings = draft.plan.slice(draft.strokes.length)
  // The last operand can prepare its own last digit: in 83+17, the total is 93 when the 7 is added. One-digit operands
  // and subtractions can't do this.
  const lastLength = remainingSettings.at(-1)!.digitsQuantity
  if (lastLength === 1 || mainFormulas.cfg?.symbol === -1)
    remainingSettings.pop()
  const firstDigit = missingTotal / remainingSettings.reduce((sum, { digitsQuantity }) => sum + powers[digitsQuantity - 1]!, 0)
  return firstDigit > averageFirstDigit ? firstDigit : 0
}

function chooseSign(allowedMoves: Course, draft: Draft, redraws: number) {
  const [total, { digitsQuantity }] = [totalOf(draft), draft.plan[draft.strokes.length]!]
  if (!draft.strokes.length || !hasRod(total, digitsQuantity - 1))
    return 1
  // After 5 attempts, the sign is random. Otherwise, 990 could block the search: its 0 requires an addition, but no
  // addition is possible if carries over a 9 aren't allowed yet.
  return redraws < 5 ? chooseSignByMoves(allowedMoves, digitsQuantity, total) : draw() < 0.5 ? 1 : -1
}

/** Returns the sign for which every affected rod has a move. If both signs are possible, the choice is random. */
function chooseSignByMoves({ moves: movesByDigit, mainFormulas }: Course, digitsQuantity: number, total: number) {
  let [additions, subtractions, mustAdd] = [0, 0, false]
  for (let rod = 0; rod < digitsQuantity; rod++) {
    const { p, n } = movesByDigit[digitOn(total, rod)]!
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
function chooseDigit(task: PracticeTask, draft: Draft, position: Rod, minDigit: number): number {
  const { course: { moves: movesByDigit, mainFormulas, takesTurns: usesDigitsEvenly }, request: { move: practisedMove, otherFormulas: otherFormulaChance } } = task
  const { excludedFormulas, cfg, preNumbers } = mainFormulas
  const { strokes, turns: digitUses, misses: rejectedDrafts } = draft
  const allMoves = movesByDigit[position.d]!

  if (!minDigit && (practisedMove || rejectedDrafts >= draftsBeforePreference) && draw() < 0.5) {
    const leadingValues = getValuesLeadingToFormula(task, draft, position)
    if (leadingValues.length)
      return pick(leadingValues)
  }
  // Any move can lead to a carry formula. So no moves are preferred, unless the request says how often to use other
  // formulas.
  const isAnyMoveSuitable = !cfg || (preNumbers && otherFormulaChance === undefined)
  const preferredValues = movesOn(isAnyMoveSuitable ? allMoves : choosePreferredMoves(task, draft, position), position, usesDigitsEvenly && !preNumbers ? digitUses : undefined, excludedFormulas)
  if (preferredValues.length) {
    const largeEnoughValues = preferredValues.filter(value => value >= Math.min(minDigit, Math.max(...preferredValues)))
    return pick(minDigit ? largeEnoughValues : preferredValues)
  }
  if (!strokes.length && position.place)
    return 0
  const otherValues = movesOn(allMoves, position, usesDigitsEvenly ? digitUses : undefined, excludedFormulas)
  return pick(otherValues.length ? otherValues : movesOn(allMoves, { ...position, previous: 0 }, undefined, excludedFormulas)) ?? 0
}

/** Returns the values that use the practised formula, or else the values after which this formula can be used. */
function getValuesLeadingToFormula(task: PracticeTask, draft: Draft, position: Rod) {
  const { course: { moves: movesByDigit, main: practisedMovesByDigit, mainFormulas }, request: { move: practisedMove } } = task
  const { strokes, misses: rejectedDrafts } = draft
  const { place: digitIndex, digitsQuantity, d: rodDigit, left: leftDigit } = position
  // After many rejected drafts, also allow a 0 in the first operand, and moves that undo the previous operand. A short
  // chain may need them to reach the formula.
  const allowsMoreMoves = rejectedDrafts >= (practisedMove ? draftsBeforePreference : draftsBeforeRelaxing)
  const values = movesOn(movesByDigit[rodDigit]!, allowsMoreMoves ? { ...position, previous: 0 } : position, undefined, mainFormulas.excludedFormulas)
  if (allowsMoreMoves && !strokes.length && digitIndex)
    values.unshift(0)

  const formulaValues = strokes.length >= getFirstCountedStroke(task, draft) ? values.filter(value => appears(mainFormulas, value, rodDigit, leftDigit)) : []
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
function choosePreferredMoves({ course: allowedMoves, request: { otherFormulas: otherFormulaChance = 0.3 } }: PracticeTask, { plan: strokeSettings, strokes }: Draft, { place: digitIndex, digitsQuantity, symb, d: rodDigit }: Rod): FormulaInput {
  let preferredMoves = allowedMoves.moves[rodDigit]!
  for (const movesByDigit of allowedMoves.ranks) {
    const moves = movesByDigit[rodDigit]
    if (moves && valuesOf(moves, symb).length) {
      preferredMoves = moves
      if (draw() < otherFormulaChance)
        break
    }
  }
  const practisedMoves = allowedMoves.main[rodDigit]
  if (practisedMoves && strokes.length && valuesOf(practisedMoves, symb).length && draw() < 0.9)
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
