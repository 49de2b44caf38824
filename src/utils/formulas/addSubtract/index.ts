/**
 * Generates add-subtract questions such as 12+5-3, and remembers the last question and its statistics for the developer
 * screens. The drills call the functions of `generateQuestion.ts` instead.
 */
import type { FormulaInput, FormulaRule } from '../formulaRule'
import type { AllowedMoves } from './allowedMoves'
import type { AddSubtractRequest, StrokeData, StrokeSetting } from './operandSettings'
import type { QuestionGenerator } from './searchValidQuestion'
import { sumBy } from 'es-toolkit'
import { createAddSubtractQuestionGenerator } from './addSubtractQuestionGenerator'
import { getAllowedMoves } from './allowedMoves'
import { createFormulaPracticeQuestionGenerator } from './formulaPracticeQuestionGenerator'
import { estimateDigitsPerOperand } from './generateQuestion'
import { createOperandSettings } from './operandSettings'
import { shouldUseFormulaTwice } from './practiceRequirements'
import { createDraft, getDraftTotal } from './questionDraft'
import { searchValidQuestion } from './searchValidQuestion'

/** Usage: create an engine for a request, call `getQA()`, and read the question from `strokeResult`. */
export class NewFormulas {
  /** All formulas of the teaching order. */
  readonly formulasSequence: readonly FormulaRule[]
  /** The practised formula. */
  readonly mainFormulas: FormulaRule
  /** The formulas and direct moves that a question can use. */
  readonly availableFormulasSequence: readonly FormulaRule[]
  /** All moves of the available formulas: one entry for each rod digit on which a move is possible. */
  readonly availableNumbers: readonly FormulaInput[]
  /** A question should use the practised formula more often than this. */
  displayCountTarget = 0

  /** Operands of the last question that was found. Empty if no question was found yet. */
  strokeResult: readonly StrokeData[] = []

  // Statistics of the last search. If it found no question, they describe the last rejected attempt:

  strokeSettings: readonly StrokeSetting[]
  /** Total of all operands. */
  result = 0
  /** How often the practised formula is used. */
  displayCount = 0
  /** Number of rejected attempts. */
  regenerateCount = 0
  /** How often each digit was used. The index is the digit. The next search continues these counts. */
  numberCounter: number[]

  readonly #allowedMoves: AllowedMoves

  constructor(
    /** Index of the teaching order, from 0. */
    fOrderIndex: number,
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
    this.formulasSequence = this.#allowedMoves.formulasSequence
    this.mainFormulas = this.#allowedMoves.mainFormulas
    this.availableFormulasSequence = this.#allowedMoves.availableFormulasSequence
    this.availableNumbers = this.#allowedMoves.availableNumbers

    const { strokeSettings, digitUses } = createDraft(createOperandSettings(param))
    this.strokeSettings = strokeSettings
    this.numberCounter = digitUses
    const isOneUseEnough = displayCountTarget < 0
    if (!isOneUseEnough)
      this.setDisplayCountTarget(strokeSettings.length, estimateDigitsPerOperand(param))
  }

  setDisplayCountTarget(strokes: number, digits: number): void {
    this.displayCountTarget = shouldUseFormulaTwice(this.mainFormulas, strokes, digits) ? 1 : 0
  }

  /** Searches for a new question and stores it in `strokeResult`. If none is found, `strokeResult` isn't changed. */
  getQA(): void {
    const previousDraft = createDraft(this.strokeSettings, this.numberCounter)
    const { isFound, draft } = searchValidQuestion(this.#createGenerator(), this.param, previousDraft)
    if (isFound)
      this.strokeResult = draft.strokes
    this.strokeSettings = draft.strokeSettings
    this.result = getDraftTotal(draft)
    this.displayCount = sumBy(draft.strokes, stroke => stroke.displayCount)
    this.regenerateCount = draft.rejectedDrafts
    this.numberCounter = draft.digitUses
  }

  #createGenerator(): QuestionGenerator {
    if (!this.enableFormulasFirst)
      return createAddSubtractQuestionGenerator(this.#allowedMoves, this.minusCountTarget)
    return createFormulaPracticeQuestionGenerator({
      allowedMoves: this.#allowedMoves,
      request: this.param,
      displayCountTarget: this.displayCountTarget,
    })
  }
}
