/**
 * Questions that practise an abacus formula (口诀), and what they are made of.
 *
 * - `chain` makes the numbers of every question, and the plain chains of the free drills as well.
 * - `families.ts` derives the formulas from the beads, and `teachingOrders.ts` puts them in the orders of the schools.
 * - `pickerOrders.ts` holds the same orders with the labels that people tick.
 */
import type { FormulaRule } from './rules'
import { NewFormulas } from './chain'

/** The operands of one chain, a subtraction negative, and their total. No operands: no chain was found. */
interface FormulaQuestion {
  questions: number[]
  sum: number
}

/** Every digit several times: 4, 3 and -2 as 444, 333 and -222. */
export const repeated = (values: readonly number[], times: number) => values.map(value => Number(`${value}`.replace(/\d/g, digit => digit.repeat(times))))

/** Makes questions that practise a formula, which is given by its place in a list of rules, from 1. */
export class FormulasQAGenerator {
  readonly mainFms: FormulaRule

  constructor(
    readonly formulasTestId: number,
    readonly digits: number,
    readonly strokes: number,
    rules: readonly FormulaRule[],
    /** The digits of each number, in place of `digits` and `strokes`. */
    readonly param2?: readonly number[],
    /** All places of a number show the same digit. */
    readonly sameNum: 0 | 1 = 0,
  ) {
    this.mainFms = rules[formulasTestId - 1]!
  }

  /** One question. `order` is a teaching order, counted from 0. */
  genQA(order: number): FormulaQuestion {
    const { formulasTestId, digits, strokes, param2, sameNum } = this
    const mixed = !!param2?.length
    // Setting a number on the empty abacus takes direct moves alone.
    const least = this.mainFms.cfg ? 2 : 1
    if (!mixed && strokes < least)
      throw new Error(`预检程序提示：至少要有${least}笔`)

    const engine = new NewFormulas(order, formulasTestId, mixed ? { type: 3, param2 } : { type: 1, strokes, digits: sameNum ? 1 : digits })
    engine.getQA()
    const questions = repeated(engine.strokeResult.map(({ num }) => num), sameNum && !mixed ? digits : 1)
    return { questions, sum: questions.reduce((sum, value) => sum + value, 0) }
  }
}
