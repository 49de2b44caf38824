/**
 * Generates add-subtract questions such as 12+5-3. Each operand (stroke) is generated digit by digit from the highest
 * rod to the lowest, as a child works on an abacus. Each digit is chosen from the moves that were taught so far.
 */
import type { AddSubtractRequest, StrokeData, StrokeSetting } from './operandSettings'
import type { QuestionGenerator } from './searchValidQuestion'
import { sumBy } from 'es-toolkit'
import { createAddSubtractQuestionGenerator } from './addSubtractQuestionGenerator'
import { getAllowedMoves } from './allowedMoves'
import { createFormulaPracticeQuestionGenerator } from './formulaPracticeQuestionGenerator'
import { getDraftTotal } from './generateOperand'
import { createOperandSettings } from './operandSettings'
import { createDigitCounters, searchValidQuestion } from './searchValidQuestion'

export class NewFormulas {
  strokeSettings: readonly StrokeSetting[]
  /** Operands of the last question that was found. Empty if no question was found yet. */
  strokeResult: readonly StrokeData[] = []
  /** A question should use the practised formula more often than this. */
  displayCountTarget = 0

  // Results of the last search.
  /** Total of the last draft, even if the draft was rejected. */
  result = 0
  /** Number of rejected drafts. */
  regenerateCount = 0
  /** How often the last draft uses the practised formula. */
  displayCount = 0
  /** How often each digit was used. The index is the digit. The next question continues these counts. */
  numberCounter: readonly number[] = createDigitCounters()

  readonly #allowedMoves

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
    readonly minusCountTarget = -1,
  ) {
    this.#allowedMoves = getAllowedMoves(fOrderIndex, formulasIndex, param.practisedMove)
    this.strokeSettings = createOperandSettings(param)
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

  setDisplayCountTarget(strokes: number, digits: number): void {
    const isShortQuestion = digits < 2 ? strokes < 8 : strokes * digits < 16
    const isSecondUseUnlikely = strokes > this.#allowedMoves.requirements.maxOperandsForTwoUses
    this.displayCountTarget = isShortQuestion || isSecondUseUnlikely ? 0 : 1
  }

  /** Generates a new question and stores it in `strokeResult`. If none is found, `strokeResult` isn't changed. */
  getQA(): void {
    const { isFound, draft } = searchValidQuestion(this.#createGenerator(), this.param, this.strokeSettings, this.numberCounter)
    this.strokeSettings = draft.strokeSettings
    this.result = getDraftTotal(draft)
    this.displayCount = sumBy(draft.strokes, stroke => stroke.displayCount)
    if (isFound) {
      this.strokeResult = draft.strokes
      this.numberCounter = draft.digitUses
      this.regenerateCount = draft.rejectedDrafts
    }
    else {
      this.numberCounter = createDigitCounters()
      this.regenerateCount = draft.rejectedDrafts + 1
    }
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
