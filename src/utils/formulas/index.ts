/**
 * Generates questions that practise an abacus formula (口诀). There are two engines:
 * - `addSubtract` generates questions such as 12+5-3, also for drills that practise no special formula.
 * - `planned` generates questions with a single number. It also generates longer questions for screens of other
 *   editions that don't choose a teaching order (the order in which a school teaches the formulas).
 */
import { sum } from 'es-toolkit'
import { NewFormulas } from './addSubtract'
import { FormulasBase } from './planned'

/** `questions` are the operands of one question, negative if subtracted. The list is empty if none were found. */
interface FormulaQuestion {
  questions: number[]
  sum: number
}

/** Repeats every digit of the values: with `times` 3, the values 4 and -2 become 444 and -222. */
const repeatDigits = (values: readonly number[], times: number): number[] => values.map(value => Number(`${value}`.replace(/\d/g, digit => digit.repeat(times))))

/** Generates questions that practise one formula. The formula is given by its position in a list of rules, from 1. */
export class FormulasQAGenerator extends FormulasBase {
  /** Generates one question. `order` is the index of the teaching order, from 0. Without it, `planned` is used. */
  genQA(order?: number): FormulaQuestion {
    const usesAddSubtract = order !== undefined && (this.request.type !== 1 || this.request.strokes > 1)
    const operands = usesAddSubtract ? this.#generateAddSubtractOperands(order) : this.generatePlannedOperands()
    const questions = repeatDigits(operands, this.digitRepetitions)
    return { questions, sum: sum(questions) }
  }

  #generateAddSubtractOperands(order: number): number[] {
    const engine = new NewFormulas(order, this.formulasTestId, this.request)
    engine.getQA()
    return engine.strokeResult.map(({ num }) => num)
  }
}
