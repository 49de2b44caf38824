import type { PlannedStroke } from './planned/signs'
/**
 * Questions that practise an abacus formula (口诀). Two engines make them: `chain` searches the chains of two and more
 * numbers, for every drill; `planned` makes the questions of a single number, and whole ones for who names no teaching order.
 *
 * Both live on the same data: `families.ts` derives the formulas from the beads, `teachingOrders.ts` puts them in the
 * orders of the schools, and `pickerOrders.ts` holds these with the labels that people tick.
 */
import type { Limits } from './rules'
import { sum } from 'es-toolkit'
import { NewFormulas } from './chain'
import { FormulasBase } from './planned'
import { planSigns } from './planned/signs'
import { DeadEnd } from './planned/strokes'

/** The operands of one chain, a subtraction negative, and their total. No operands: no chain was found. */
interface FormulaQuestion {
  questions: number[]
  sum: number
}

/** Every digit several times: 4, 3 and -2 as 444, 333 and -222. */
export const repeated = (values: readonly number[], times: number) => values.map(value => Number(`${value}`.replace(/\d/g, digit => digit.repeat(times))))

/** Begins every message about a request that can't be met, however often it is tried. */
const refusal = '预检程序提示'

/** Throws when numbers of these lengths leave the formula no room. */
function checkMixed({ param2DigitsLimits, param2AvgLimits }: Limits, lengths: readonly number[]) {
  if (!param2DigitsLimits)
    return
  const free = [...lengths]
  for (const [digits, count] of param2DigitsLimits.toSorted(([a], [b]) => a - b)) {
    for (let found = 0; found < count; found++) {
      const place = free.findIndex(length => length >= digits)
      if (place < 0)
        throw new Error(`${refusal}：参数2下至少有${count}口${digits}位数`)
      free.splice(place, 1)
    }
  }
  if (param2AvgLimits && param2AvgLimits > sum(lengths) / lengths.length)
    throw new Error(`${refusal}：在参数2下，位数个数乘位数之和的均值不能小于${param2AvgLimits}`)
}

function checkUniform({ param1DigitsLimits = [] }: Limits, strokes: number, digits: number) {
  if (!strokes)
    throw new Error(`${refusal}：口数不能为0`)
  for (const [limited, count] of param1DigitsLimits.filter(([limited]) => limited === digits)) {
    if (count < 0)
      throw new Error(`${refusal}：在参数1下，不能用${limited}位出题`)
    if (strokes < count)
      throw new Error(`${refusal}：在参数1 或者使用同位下，用${limited}位出题至少要有${count}口`)
  }
}

/** Makes questions that practise a formula, which is given by its place in a list of rules, from 1. */
export class FormulasQAGenerator extends FormulasBase {
  /** One question. `order` is a teaching order, counted from 0. */
  genQA(order?: number): FormulaQuestion {
    const { param2, strokes, digits, sameNum } = this
    const mixed = !!param2?.length
    const made = order !== undefined && (mixed || strokes > 1) ? this.#chain(order) : this.#planned()
    const questions = repeated(made, sameNum && !mixed ? digits : 1)
    return { questions, sum: sum(questions) }
  }

  /** Digits that are made one by one; the others repeat them. */
  get #length() {
    return this.sameNum ? 1 : this.digits
  }

  #chain(order: number): number[] {
    const { param2, strokes } = this
    const engine = new NewFormulas(order, this.formulasTestId, param2?.length ? { type: 3, param2 } : { type: 1, strokes, digits: this.#length })
    engine.getQA()
    return engine.strokeResult.map(({ num }) => num)
  }

  #planned(): number[] {
    for (let attempt = 0; attempt < 5; attempt++) {
      const questions = this.#follow(this.buildStrokeSetting())
      if (questions)
        return questions
    }
    throw new Error('尝试出题 出题失败超过次数限制')
  }

  /** Checks the request against what the formula needs, and plans the numbers. */
  buildStrokeSetting(): PlannedStroke[] {
    const { param2, strokes, mainFms: { cfg } } = this
    if (param2?.length)
      checkMixed(cfg ?? {}, param2)
    else
      checkUniform(cfg ?? {}, strokes, this.#length)
    return planSigns(cfg, param2?.length ? param2 : Array.from<number>({ length: strokes }).fill(this.#length))
  }

  #follow(plan: PlannedStroke[]) {
    const questions: number[] = []
    for (let from = 0; from < plan.length; from += 4) {
      const group = this.#tryGroup(plan.slice(from, from + 4), sum(questions))
      if (!group)
        return
      questions.push(...group)
    }
    return sum(questions) > 0 ? questions : undefined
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
}
