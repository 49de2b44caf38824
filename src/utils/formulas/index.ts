/**
 * Generates questions that practise an abacus formula (口诀). There are two engines:
 * - `addSubtract` generates questions such as 12+5-3, also for drills that practise no special formula.
 * - `planned` generates questions with a single number. It also generates longer questions for screens of other
 *   editions that don't choose a teaching order (the order in which a school teaches the formulas).
 */
import type { FormulaQuestion } from './generateFormulaQuestion'
import { generateFormulaQuestion } from './generateFormulaQuestion'
import { FormulasBase } from './planned'

/** For screens of other editions. This application calls `generateFormulaQuestion` instead. */
export class FormulasQAGenerator extends FormulasBase {
  /** Generates one question. `order` is the index of the teaching order, from 0. Without it, `planned` is used. */
  genQA(order?: number): FormulaQuestion {
    return generateFormulaQuestion(this.practice, order)
  }
}
