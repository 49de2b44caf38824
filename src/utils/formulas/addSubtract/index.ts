/**
 * Generates add-subtract questions such as 12+5-3, and remembers the last question and its statistics for the developer
 * screens. The drills call the functions of `generateQuestion.ts` instead.
 */
import type { FormulaInput, FormulaRule } from '../formulaRule'
import type { AllowedMoves } from './allowedMoves'
import type { AddSubtractRequest, StrokeData, StrokeSetting } from './operandSettings'
import type { QuestionDraft } from './questionDraft'
import type { QuestionGenerator } from './searchValidQuestion'
import { sumBy } from 'es-toolkit'
import { getAllRules, mergeFmsInput } from '../formulaRule'
import { formulasOrder } from '../teachingOrders'
import { createAddSubtractQuestionGenerator } from './addSubtractQuestionGenerator'
import { getAllowedMoves } from './allowedMoves'
import { createFormulaPracticeQuestionGenerator } from './formulaPracticeQuestionGenerator'
import { getAssumedDigitCount } from './generateQuestion'
import { createOperandSettings } from './operandSettings'
import { requiresTwoUses } from './practiceRequirements'
import { createDraft, getDraftTotal } from './questionDraft'
import { searchValidQuestion } from './searchValidQuestion'

/** Usage: create an engine for a request, call `getQA()`, and read the question from `strokeResult`. */
export class NewFormulas {
  /** A question should use the practised formula more often than this. */
  displayCountTarget = 0
  /** Operands of the last question that was found. Empty if no question was found yet. */
  strokeResult: readonly StrokeData[] = []
  readonly #allowedMoves: AllowedMoves
  /** The draft with which the last search ended, even if it was rejected. Has no operands before the first search. */
  #lastDraft: QuestionDraft

  constructor(
    /** Index of the teaching order, from 0. */
    readonly fOrderIndex: number,
    /** Position of a formula in the teaching order, from 1. Questions use only formulas up to this position. */
    readonly formulasIndex: number,
    readonly param: AddSubtractRequest,
    /** Whether each question practises the formula at `formulasIndex`. */
    readonly enableFormulasFirst = true,
    /** If negative, one use of the practised formula is always enough. Otherwise, the target is calculated. */
    displayCountTarget = 0,
    /** Number of subtractions if no formula is practised. A negative number means 0. */
    readonly minusCountTarget = -1,
  ) {
    this.#allowedMoves = getAllowedMoves(fOrderIndex, formulasIndex, param.practisedMove)
    this.#lastDraft = createDraft(createOperandSettings(param))
    const isOneUseEnough = displayCountTarget < 0
    if (!isOneUseEnough)
      this.setDisplayCountTarget(this.strokeSettings.length, getAssumedDigitCount(param))
  }

  setDisplayCountTarget(strokes: number, digits: number): void {
    this.displayCountTarget = requiresTwoUses(this.mainFormulas, strokes, digits) ? 1 : 0
  }

  /** Searches for a new question and stores it in `strokeResult`. If none is found, `strokeResult` isn't changed. */
  getQA(): void {
    const { isFound, draft } = searchValidQuestion(this.#createGenerator(), this.param, this.#lastDraft)
    this.#lastDraft = draft
    if (isFound)
      this.strokeResult = draft.strokes
  }

  #createGenerator(): QuestionGenerator {
    if (!this.enableFormulasFirst)
      return createAddSubtractQuestionGenerator(this.#allowedMoves, Math.max(this.minusCountTarget, 0))
    return createFormulaPracticeQuestionGenerator({
      allowedMoves: this.#allowedMoves,
      request: this.param,
      displayCountTarget: this.displayCountTarget,
    })
  }

  /** All formulas of the teaching order. */
  get formulasSequence(): readonly FormulaRule[] { return getAllRules(formulasOrder[this.fOrderIndex]!) }
  /** The practised formula. */
  get mainFormulas(): FormulaRule { return this.#allowedMoves.mainFormulas }
  /** The formulas and direct moves that a question can use. */
  get availableFormulasSequence(): readonly FormulaRule[] { return this.#allowedMoves.availableFormulasSequence }
  /** All moves of the available formulas: one entry for each rod digit on which a move is possible. */
  get availableNumbers(): readonly FormulaInput[] { return mergeFmsInput(this.availableFormulasSequence) }

  // The last draft. It differs from `strokeResult` if the last search found no question:

  get strokeSettings(): readonly StrokeSetting[] { return this.#lastDraft.strokeSettings }
  /** Total of all operands. */
  get result(): number { return getDraftTotal(this.#lastDraft) }
  /** How often the practised formula is used. */
  get displayCount(): number { return sumBy(this.#lastDraft.strokes, stroke => stroke.displayCount) }
  /** Number of drafts that were rejected in this search. */
  get regenerateCount(): number { return this.#lastDraft.rejectedDrafts }
  /** How often each digit was used. The index is the digit. The next question continues these counts. */
  get numberCounter(): readonly number[] { return this.#lastDraft.digitUses }
}
