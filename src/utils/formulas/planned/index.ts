/**
 * Generates add-subtract questions for screens of other editions that don't choose a teaching order (the order in which a
 * school teaches the formulas). This application calls `generatePlannedOperands` instead.
 */
import type { FormulaPractice } from '../formulaPractice'
import type { FormulaRule } from '../formulaRule'
import type { PlannedOperand } from './planOperands'
import { sum } from 'es-toolkit'
import { createFormulaPractice } from '../formulaPractice'
import { generateOperandGroup } from './generateOperandGroup'
import { getPracticeMoves, planQuestion } from './generatePlannedOperands'
import { allPlannedRules } from './plannedRules'

export class FormulasBase {
  readonly practice: FormulaPractice

  constructor(
    /** Position of the formula to practise in the list of rules, from 1. */
    formulasTestId: number,
    readonly digits: number,
    readonly strokes: number,
    formulasConfig: readonly FormulaRule[] = allPlannedRules,
    /** Number of digits of each operand. If the list isn't empty, `digits` and `strokes` are ignored. */
    readonly param2?: readonly number[],
    /** 1: all digits of an operand are equal, such as 444. This isn't possible together with `param2`. */
    readonly sameNum: 0 | 1 = 0,
  ) {
    const size = param2?.length ? { digitCounts: param2 } : { digits, strokes }
    this.practice = createFormulaPractice(formulasConfig, { ...size, sameNum }, formulasTestId)
  }

  /** Position of the practised formula in the list of rules, from 1. */
  get formulasTestId(): number { return this.practice.position }
  /** The practised formula. */
  get mainFms(): FormulaRule { return this.practice.practisedRule }
  /** The rules whose moves may be used in all operands. */
  get FmsSequence(): readonly FormulaRule[] { return this.practice.allowedRules }

  /** Plans the size and sign of each operand. Throws an error if the formula can't be practised with this request. */
  buildStrokeSetting(): PlannedOperand[] {
    return planQuestion(this.practice)
  }

  /** Generates up to four operands. Returns them with the new total. Throws `DeadEndError` if the attempt fails. */
  genStrokes(group: readonly PlannedOperand[], currentSum: number): { questions: number[], currentSum: number } {
    const questions = generateOperandGroup(getPracticeMoves(this.practice), group, currentSum)
    return { questions, currentSum: currentSum + sum(questions) }
  }
}
