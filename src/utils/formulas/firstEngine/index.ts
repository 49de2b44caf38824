/**
 * The first engine. It plans four numbers at a time so that one of them, the putout stroke, meets its rod in a state
 * where the practised formula applies. It needs no teaching order, only a list of rules. All screens have an order, so
 * their questions come from `../chain.ts`.
 */
import type { FormulaCfg } from '../rules'
import type { PlannedStroke } from './signPlan'
import { pick } from '@/utils/random'
import { FormulasBase } from './formulasBase'
import { baseRndStrokeSettingHandler } from './signPlan'

/** Begins every message about a request that can't be met, however often it is tried. */
const refusal = '预检程序提示'
const total = (values: readonly number[]) => values.reduce((sum, value) => sum + value, 0)

/** Throws when strokes of these lengths leave the formula no room. */
function checkMixed({ param2DigitsLimits, param2AvgLimits }: Partial<FormulaCfg>, lengths: readonly number[]) {
  if (!param2DigitsLimits)
    return
  const free = [...lengths]
  for (const [digits, count] of [...param2DigitsLimits].sort(([a], [b]) => a - b)) {
    for (let found = 0; found < count; found++) {
      const place = free.findIndex(length => length >= digits)
      if (place < 0)
        throw new Error(`${refusal}：参数2下至少有${count}口${digits}位数`)
      free.splice(place, 1)
    }
  }
  if (param2AvgLimits && param2AvgLimits > total(lengths) / lengths.length)
    throw new Error(`${refusal}：在参数2下，位数个数乘位数之和的均值不能小于${param2AvgLimits}`)
}

function checkUniform({ param1DigitsLimits = [] }: Partial<FormulaCfg>, strokes: number, digits: number) {
  if (!strokes)
    throw new Error(`${refusal}：口数不能为0`)
  for (const [limited, count] of param1DigitsLimits.filter(([limited]) => limited === digits)) {
    if (count < 0)
      throw new Error(`${refusal}：在参数1下，不能用${limited}位出题`)
    if (strokes < count)
      throw new Error(`${refusal}：在参数1 或者使用同位下，用${limited}位出题至少要有${count}口`)
  }
}

export class FirstEngine extends FormulasBase {
  /** One question of `strokes` numbers or of the lengths in `param2`. */
  planned(): number[] {
    for (let attempt = 0; attempt < 5; attempt++) {
      const questions = this.#followPlan(this.buildStrokeSetting())
      if (questions)
        return questions
    }
    throw new Error('尝试出题 出题失败超过次数限制')
  }

  #followPlan(plan: PlannedStroke[]) {
    const questions: number[] = []
    for (let from = 0; from < plan.length; from += 4) {
      const group = this.#tryGroup(plan.slice(from, from + 4), total(questions))
      if (!group)
        return
      questions.push(...group)
    }
    return total(questions) > 0 ? questions : undefined
  }

  #tryGroup(group: PlannedStroke[], sum: number) {
    for (let attempt = 0; attempt < 3; attempt++) {
      try {
        return this.genStrokes(group, sum).questions
      }
      catch {
        // A try that led nowhere; the next one draws other digits.
      }
    }
  }

  /** Checks the request against what the formula needs, and plans the strokes of one attempt. */
  buildStrokeSetting(): PlannedStroke[] {
    const { cfg } = this.mainFms
    const mixed = this.param2?.length ? this.param2 : undefined
    if (mixed)
      checkMixed(cfg ?? {}, mixed)
    else
      checkUniform(cfg ?? {}, this.strokes, this.digits)

    const plan = baseRndStrokeSettingHandler(cfg, mixed ?? Array.from<number>({ length: this.strokes }).fill(this.digits))
    const able = plan.slice(1, 4).filter(stroke => stroke.symb === cfg?.symbol)
    if (able.length)
      pick(able).putout = true
    return plan
  }
}
