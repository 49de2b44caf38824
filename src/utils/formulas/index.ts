/**
 * Questions that practise an abacus formula (口诀). Two engines make them: `chain` searches the chains of two and more
 * numbers for every drill, the plain ones too; `planned` makes single numbers, and whole questions for screens of other
 * editions, which name no teaching order.
 *
 * Both live on the same data: `families.ts` derives the formulas from the beads, `teachingOrders.ts` puts them in the
 * orders of the schools, and `pickerOrders.ts` holds these with the labels that people tick.
 */
import { sum } from 'es-toolkit'
import { NewFormulas } from './chain'
import { FormulasBase } from './planned'

/** The operands of one chain, a subtraction negative, and their total. No operands: no chain was found. */
interface FormulaQuestion {
  questions: number[]
  sum: number
}

/** Every digit several times: 4, 3 and -2 as 444, 333 and -222. */
export const repeated = (values: readonly number[], times: number) => values.map(value => Number(`${value}`.replace(/\d/g, digit => digit.repeat(times))))

/** Makes questions that practise a formula, which is given by its place in a list of rules, from 1. */
export class FormulasQAGenerator extends FormulasBase {
  /** One question. `order` is a teaching order, counted from 0. */
  genQA(order?: number): FormulaQuestion {
    const { param2, strokes, digits, sameNum } = this
    const mixed = !!param2?.length
    const made = order !== undefined && (mixed || strokes > 1) ? this.#chain(order) : this.planned()
    const questions = repeated(made, sameNum && !mixed ? digits : 1)
    return { questions, sum: sum(questions) }
  }

  #chain(order: number): number[] {
    const { formulasTestId, param2, strokes, length } = this
    const engine = new NewFormulas(order, formulasTestId, param2?.length ? { type: 3, param2 } : { type: 1, strokes, digits: length })
    engine.getQA()
    return engine.strokeResult.map(({ num }) => num)
  }
}
