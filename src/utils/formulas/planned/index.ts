/**
 * Questions whose numbers are planned: `signs.ts` gives them their lengths and signs and chooses the one that has to
 * show the practised formula, `practice.ts` draws digits so that it can, and `draft.ts` works them on the rods. `rules.ts`
 * holds the formulas as seen from there.
 *
 * This program asks for single numbers, and whether a request can be met at all. Chains of two and more are for screens of
 * other editions.
 */
import type { FormulaRule } from '../rules'
import type { PlannedStroke } from './signs'
import { chunk, sum } from 'es-toolkit'
import { mergeFmsInput } from '../rules'
import { DeadEnd } from './draft'
import { checkMixed, checkUniform } from './limits'
import { writeGroup } from './practice'
import { everyRule } from './rules'
import { planSigns } from './signs'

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
    const last = subOrder ? formulasConfig.map(rule => rule.cfg?.formulasType).lastIndexOf(subOrder) : -1
    this.FmsSequence = formulasConfig.slice(0, last < 0 ? this.formulasTestId : last + 1)
  }

  /** The digits of a number before they are repeated. */
  protected get length() {
    return this.sameNum ? 1 : this.digits
  }

  protected planned(): number[] {
    for (let attempt = 0; attempt < 5; attempt++) {
      const numbers = this.#follow(this.buildStrokeSetting())
      if (sum(numbers) > 0)
        return numbers
    }
    throw new Error('尝试出题 出题失败超过次数限制')
  }

  /** Checks the request against what the formula needs, and plans the numbers. */
  buildStrokeSetting(): PlannedStroke[] {
    const { param2, strokes, length, mainFms: { cfg } } = this
    const mixed = param2?.length ? param2 : undefined
    if (mixed)
      checkMixed(cfg ?? {}, mixed)
    else
      checkUniform(cfg ?? {}, strokes, length)
    return planSigns(cfg, mixed ?? Array.from<number>({ length: strokes }).fill(length))
  }

  /** Nothing where a group leads nowhere. */
  #follow(plan: PlannedStroke[]) {
    const numbers: number[] = []
    for (const group of chunk(plan, 4)) {
      const next = this.#tryGroup(group, sum(numbers))
      if (!next)
        return []
      numbers.push(...next)
    }
    return numbers
  }

  #tryGroup(group: PlannedStroke[], total: number) {
    for (let attempt = 0; attempt < 3; attempt++) {
      try {
        return this.genStrokes(group, total).questions
      }
      catch (error) {
        if (!(error instanceof DeadEnd))
          throw error
      }
    }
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
    return { questions, currentSum: currentSum + sum(questions) }
  }
}
