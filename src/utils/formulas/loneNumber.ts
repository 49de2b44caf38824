import type { FormulaRule } from './rules'
import { pick } from '@/utils/random'
import { mergeFmsInput } from './rules'

/** What a question practises. By itself it can only set one number on the empty abacus, which shows no formula yet. */
export class FormulasBase {
  readonly mainFms: FormulaRule
  /** What has been taught. A carry stands for the family whose moves it makes. */
  readonly FmsSequence: readonly FormulaRule[]

  constructor(
    /** The practised rule's place in the list, from 1. */
    readonly formulasTestId: number,
    readonly digits: number,
    readonly strokes: number,
    rules: readonly FormulaRule[],
    /** The digits of each number, in place of `digits` and `strokes`. */
    readonly param2?: readonly number[],
    /** Whether all places of a number show the same digit. */
    readonly sameNum: 0 | 1 = 0,
  ) {
    this.mainFms = rules[formulasTestId - 1]!
    const subOrder = this.mainFms.cfg?.subOrder
    const lastOfFamily = subOrder ? rules.findLastIndex(rule => rule.cfg?.formulasType === subOrder) : -1
    this.FmsSequence = rules.slice(0, lastOfFamily < 0 ? formulasTestId : lastOfFamily + 1)
  }

  /** Begins with a digit that leaves room on its rod. */
  loneNumber(digits: number): number {
    const { cfg } = this.mainFms
    if (!this.strokes)
      throw new Error('预检程序提示：口数不能为0')
    if (digits === 1 && cfg?.fromTwoNumbers)
      throw new Error('预检程序提示：在参数1 或者使用同位下，用1位出题至少要有2口')
    const taught = mergeFmsInput(this.FmsSequence)
    const roomy = taught.map(({ d }) => d).filter(d => d >= 2 && d <= 8)
    const settable = taught.find(({ d }) => d === 0)!.p
    // Formulas that borrow are met with a small last digit and any digits before it.
    const borrows = cfg?.formulasType === 'b10' || cfg?.formulasType === 'b69'
    const places = Array.from({ length: digits }, (_, rod) => {
      if (!rod)
        return pick(borrows ? settable.filter(value => value < 8) : settable)
      return pick(borrows && rod < digits - 1 ? settable : roomy)
    })
    return Number(places.reverse().join(''))
  }
}
