/**
 * Generates add-subtract questions such as 12+5-3. Each operand (stroke) is generated digit by digit from the highest
 * rod to the lowest, as a child works on an abacus. Each digit is chosen from the moves that were taught so far.
 */
import type { QuestionDraft } from './generateOperand'
import type { AddSubtractRequest, StrokeData, StrokeSetting } from './operandSettings'
import type { QuestionGenerator } from './searchValidQuestion'
import { sumBy } from 'es-toolkit'
import { createAddSubtractQuestionGenerator } from './addSubtractQuestionGenerator'
import { getAllowedMoves } from './allowedMoves'
import { createFormulaPracticeQuestionGenerator } from './formulaPracticeQuestionGenerator'
import { getDraftTotal } from './generateOperand'
import { createOperandSettings } from './operandSettings'
import { createDraft, searchValidQuestion } from './searchValidQuestion'

export class NewFormulas {
  /** Operands of the last question that was found. Empty if no question was found yet. */
  strokeResult: readonly StrokeData[] = []
  /** A question should use the practised formula more often than this. */
  displayCountTarget = 0

  readonly #allowedMoves
  /** The draft with which the last search ended, even if it was rejected. Has no operands before the first search. */
  #lastDraft: QuestionDraft

  /**
   * `formulasIndex` is the position of a formula in the teaching order, from 1. With `enableFormulasFirst`, questions
   * practise this formula. Otherwise, they may use all formulas up to this position, and have `minusCountTarget`
   * subtractions.
   */
  constructor(
    fOrderIndex: number,
    readonly formulasIndex: number,
    readonly param: AddSubtractRequest,
    readonly enableFormulasFirst = true,
    /** If negative, one use of the practised formula is always enough. Otherwise, the target is calculated. */
    displayCountTarget = 0,
    /** If negative, questions have no subtractions. */
    readonly minusCountTarget = -1,
  ) {
    this.#allowedMoves = getAllowedMoves(fOrderIndex, formulasIndex, param.practisedMove)
    this.#lastDraft = createDraft(createOperandSettings(param))
    const isOneUseEnough = displayCountTarget < 0
    if (!isOneUseEnough) {
      // Operands with different numbers of digits count as operands with 2 digits.
      const digits = param.type === 1 ? param.digits : 2
      this.setDisplayCountTarget(this.strokeSettings.length, digits)
    }
  }

  get formulasSequence() { return this.#allowedMoves.formulasSequence }
  get mainFormulas() { return this.#allowedMoves.mainFormulas }
  get availableFormulasSequence() { return this.#allowedMoves.availableFormulasSequence }
  get availableNumbers() { return this.#allowedMoves.availableNumbers }

  get strokeSettings(): readonly StrokeSetting[] { return this.#lastDraft.strokeSettings }
  /** Total of the last draft. */
  get result(): number { return getDraftTotal(this.#lastDraft) }
  /** How often the last draft uses the practised formula. */
  get displayCount(): number { return sumBy(this.#lastDraft.strokes, stroke => stroke.displayCount) }
  /** Number of drafts that the last search rejected. */
  get regenerateCount(): number { return this.#lastDraft.rejectedDrafts }
  /** How often each digit was used. The index is the digit. The next question continues these counts. */
  get numberCounter(): readonly number[] { return this.#lastDraft.digitUses }

  setDisplayCountTarget(strokes: number, digits: number): void {
    const isShortQuestion = digits < 2 ? strokes < 8 : strokes * digits < 16
    const isSecondUseUnlikely = strokes > this.#allowedMoves.requirements.maxOperandsForTwoUses
    this.displayCountTarget = isShortQuestion || isSecondUseUnlikely ? 0 : 1
  }

  /** Generates a new question and stores it in `strokeResult`. If none is found, `strokeResult` isn't changed. */
  getQA(): void {
    const { isFound, draft } = searchValidQuestion(this.#createGenerator(), this.param, this.strokeSettings, this.numberCounter)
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
}
