/**
 * Questions that practise an abacus formula (口诀), and what they are made of.
 *
 * - `chain.ts` makes the numbers of every question that a person is asked, and the plain chains of the free drills.
 *   `firstEngine` makes chains for a list of rules without a teaching order; no screen asks for them.
 * - `families.ts` derives the formulas from the beads, `teachingOrders.ts` puts them in the orders of the schools, and
 *   `course.ts` tells what has been taught up to one of them.
 * - `pickerOrders.ts` holds the same orders with the labels that people tick.
 */
import { NewFormulas } from './chain'
import { FirstEngine } from './firstEngine'

/** The operands of one chain, a subtraction negative, and their total. No operands: no chain was found. */
export interface FormulaQuestion {
  questions: number[]
  sum: number
}

/** Every digit several times: 4, 3 and -2 as 444, 333 and -222. */
export const repeated = (values: readonly number[], times: number) => values.map(value => Number(`${value}`.replace(/\d/g, digit => digit.repeat(times))))

/** Makes one question that practises a formula. A generator serves one question. */
export class FormulasQAGenerator extends FirstEngine {
  /** `order` is a teaching order, counted from 0. */
  genQA(order?: number): FormulaQuestion {
    const times = this.sameNum && !this.param2?.length ? this.digits : 1
    if (this.sameNum)
      this.digits = 1
    const questions = repeated(order === undefined ? this.planned() : this.#chain(order), times)
    return { questions, sum: questions.reduce((sum, value) => sum + value, 0) }
  }

  #chain(order: number) {
    const { formulasTestId, digits, strokes, param2 } = this
    const mixed = !!param2?.length
    // Setting a number on the empty abacus takes direct moves alone.
    const least = this.mainFms.cfg ? 2 : 1
    if (!mixed && strokes < least)
      throw new Error(`预检程序提示：至少要有${least}笔`)
    const engine = new NewFormulas(order, formulasTestId, mixed ? { type: 3, param2 } : { type: 1, strokes, digits })
    engine.getQA()
    return engine.strokeResult.map(({ num }) => num)
  }
}
