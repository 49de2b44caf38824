/**
 * Questions that practise an abacus formula (口诀), and what they are made of.
 *
 * - `chain.ts` makes every chain of two numbers and more, also the plain ones of the free drills. `loneNumber.ts` makes
 *   what is left: questions of a single number.
 * - `families.ts` derives the formulas from the beads, `teachingOrders.ts` puts them in the orders of the schools, and
 *   `course.ts` tells what has been taught up to one of them.
 * - `pickerOrders.ts` holds the same orders with the labels that people tick.
 */
import { NewFormulas } from './chain'
import { FormulasBase } from './loneNumber'

/** The operands of one chain, a subtraction negative, and their total. No operands: no chain was found. */
export interface FormulaQuestion {
  questions: number[]
  sum: number
}

/** 4, 3 and -2 as 444, 333 and -222. */
export const repeated = (values: readonly number[], times: number) => values.map(value => Number(`${value}`.replace(/\d/, digit => digit.repeat(times))))

/** Makes one question that practises a formula. */
export class FormulasQAGenerator extends FormulasBase {
  /** `order` is a teaching order, counted from 0. */
  genQA(order: number): FormulaQuestion {
    const { digits, strokes, param2, sameNum } = this
    const own = sameNum ? 1 : digits
    const made = param2?.length || strokes > 1 ? this.#chain(order, own) : [this.loneNumber(own)]
    const questions = sameNum ? repeated(made, Math.max(digits, 1)) : made
    return { questions, sum: questions.reduce((sum, value) => sum + value, 0) }
  }

  #chain(order: number, digits: number) {
    const { formulasTestId, strokes, param2 } = this
    const engine = new NewFormulas(order, formulasTestId, param2?.length ? { type: 3, param2 } : { type: 1, strokes, digits })
    engine.getQA()
    return engine.strokeResult.map(({ num }) => num)
  }
}
