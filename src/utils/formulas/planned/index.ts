/** Questions whose numbers are planned, so that one of them shows the practised formula. */
import type { FormulaRule } from '../rules'
import type { PlannedStroke } from './signs'
import { mergeFmsInput } from '../rules'
import { everyRule } from './rules'
import { writeGroup } from './strokes'

/** What a question practises, out of a list of rules that ends with it. */
export class FormulasBase {
  /** The practised rule's place in the list, from 1. */
  readonly formulasTestId: number
  readonly mainFms: FormulaRule
  /** The rules whose moves any number may use. */
  readonly FmsSequence: readonly FormulaRule[]

  constructor(
    formulasTestId: number,
    readonly digits: number,
    readonly strokes: number,
    formulasConfig: readonly FormulaRule[] = everyRule,
    /** The digits of each number, in place of `digits` and `strokes`. */
    readonly param2?: readonly number[],
    /** All places of a number show the same digit. */
    readonly sameNum: 0 | 1 = 0,
  ) {
    // Numbers like 444 are taught up to "-4=-10+6"; a later formula falls back to that one.
    const beyond = formulasConfig.findIndex(rule => rule.cfg?.formulasType === 'b10' && rule.inputF.some(entry => entry.n.includes(-6)))
    this.formulasTestId = sameNum && beyond > 0 && formulasTestId >= beyond ? beyond - 1 : formulasTestId
    this.mainFms = formulasConfig[this.formulasTestId - 1]!

    // A carry stands for the family whose moves it makes, so the course ends with that family.
    const subOrder = this.mainFms.cfg?.subOrder
    const last = subOrder ? formulasConfig.findLastIndex(rule => rule.cfg?.formulasType === subOrder) : -1
    this.FmsSequence = formulasConfig.slice(0, last < 0 ? this.formulasTestId : last + 1)
  }

  /** Up to four numbers, and the total that they lead to. Throws when this try leads nowhere. */
  genStrokes(group: readonly PlannedStroke[], currentSum: number) {
    const { cfg, inputF } = this.mainFms
    const questions = writeGroup({
      cfg,
      main: inputF,
      taught: mergeFmsInput(this.FmsSequence),
      units: cfg?.preDigitGroup && mergeFmsInput(cfg.preDigitGroup),
    }, group, currentSum)
    return { questions, currentSum: questions.reduce((sum, value) => sum + value, currentSum) }
  }
}
