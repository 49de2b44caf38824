import type { Carry, FormulaInput, FormulaRule } from '../rules'
import type { PlannedStroke } from './signPlan'
import { pick, randomInt } from '@/utils/random'
import { carries } from '../families'
import { digitOn, hasRod, lengthOf, powers } from '../rods'
import { mergeFmsInput, valuesOf } from '../rules'
import everyRule from './formulasConfig'

/** A group of strokes and what is known while one of them is written. */
interface Walk {
  group: PlannedStroke[]
  index: number
  /** Where the putout stroke stands in the group; -1 when there is none. */
  putout: number
  /** The stroke before; 0 for the first. */
  previous: number
  sum: number
}

const at = (table: FormulaInput[], d: number) => table.find(entry => entry.d === d)

/** A value that must exist; without one this try is over. */
function required<T>(value: T | undefined, message = '出题逻辑有误'): T {
  if (value === undefined)
    throw new Error(message)
  return value
}

/** Chooses the rules and writes the strokes of a plan. */
export class FormulasBase {
  mainFms: FormulaRule
  /** The rules whose moves any stroke may use. */
  FmsSequence: FormulaRule[]

  readonly #available: FormulaInput[]
  readonly #main: FormulaInput[]
  /** The moves of the units rod for a formula that shows on the tens rod. */
  readonly #preDigit?: FormulaInput[]
  /** What the route search planned for the stroke before the putout stroke; 0 for nothing. */
  #prenum = 0

  constructor(
    /** The practised rule's place in the list, from 1. */
    public formulasTestId: number,
    public digits: number,
    public strokes: number,
    formulasConfig: readonly FormulaRule[] = everyRule,
    /** The digits of each stroke, in place of `digits` and `strokes`. */
    public param2?: readonly number[],
    public sameNum: 0 | 1 = 0,
  ) {
    this.mainFms = formulasConfig[this.formulasTestId - 1]!

    const { subOrder, preDigitGroup } = this.mainFms.cfg ?? {}
    const lastOfFamily = subOrder ? formulasConfig.findLastIndex(rule => rule.cfg?.formulasType === subOrder) : -1
    this.FmsSequence = formulasConfig.slice(0, lastOfFamily < 0 ? this.formulasTestId : lastOfFamily + 1)
    this.#available = mergeFmsInput(this.FmsSequence)
    this.#main = mergeFmsInput([this.mainFms])
    this.#preDigit = preDigitGroup && mergeFmsInput(preDigitGroup)
  }

  /** Up to four strokes from a running sum. Throws when this try leads nowhere. */
  genStrokes(group: PlannedStroke[], currentSum: number) {
    this.#prenum = 0
    const questions: number[] = []
    const putout = group.findIndex(stroke => stroke.putout)
    group.forEach((planned, index) => {
      const stroke = this.rndGenStroke({ group, index, putout, previous: questions.at(-1) ?? 0, sum: currentSum })
      if (!stroke || lengthOf(stroke) !== planned.digits)
        throw new Error('位数与配置不符')
      questions.push(stroke)
      currentSum += stroke
    })
    return { questions, currentSum }
  }

  rndGenStroke(walk: Walk): number {
    const { group, index, sum } = walk
    const planned = group[index]!
    const type = this.mainFms.cfg?.formulasType
    let stroke = this.#write(walk, type === 'b10' || type === 'b69')
    if (type !== 'b90100' && type !== 't10' && (!stroke || lengthOf(stroke) < planned.digits)) {
      planned.symb = -planned.symb
      stroke = this.#write(walk, false)
    }
    if (sum + stroke < 0)
      throw new Error(`出现负数${stroke}`)
    return stroke
  }

  /** Writes a stroke rod by rod; every amount changes the sum that the next rod is read from. */
  #write(walk: Walk, fromTop: boolean) {
    const planned = walk.group[walk.index]!
    const rods = Array.from({ length: planned.digits }, (_, rod) => rod)
    let stroke = 0
    for (const rod of fromTop ? rods.reverse() : rods) {
      const now = { ...walk, sum: walk.sum + stroke }
      if (!hasRod(now.sum, rod) && planned.symb < 0 && fromTop)
        planned.symb = 1
      stroke += this.#amount(now, rod) * powers[rod]!
    }
    return stroke
  }

  #amount(walk: Walk, rod: number): number {
    const { group, index, putout, sum } = walk
    const beforePutout = putout - index
    const d = digitOn(sum, rod)
    const held = hasRod(sum, rod)
    const prepared = putout >= 0 && beforePutout >= 0 && beforePutout <= 2
    if (prepared && rod === 0)
      return this.#preparedUnits(walk, d, beforePutout)
    if (prepared && rod === 1 && this.#preDigit && (held || !beforePutout))
      return this.#preparedTens(walk, d, beforePutout)
    return held ? this.#freeAmount(walk, rod, d) : this.#onEmptyRod(group, index, rod)
  }

  #preparedUnits(walk: Walk, d: number, beforePutout: number) {
    const { symb } = walk.group[walk.index]!
    if (beforePutout === 2)
      return this.getRndRouteForIndex3(walk, d)
    if (beforePutout === 0)
      return required(pick(valuesOf(required(at(this.#preDigit ?? this.#main, d)), symb)))

    const planned = this.#prenum
    this.#prenum = 0
    if (!this.#preDigit)
      return planned || pick(this.#main).d
    const entry = at(this.#preDigit, d)
    return (entry && pick(valuesOf(entry, symb))) ?? (planned || this.getNumFromMerge(d, symb))
  }

  #preparedTens(walk: Walk, d: number, beforePutout: number) {
    const { symb } = walk.group[walk.index]!
    if (beforePutout === 2)
      return this.getRndRouteForIndex3(walk, d)
    if (beforePutout === 1)
      return this.#prenum || this.getNumFromMerge(d, symb)
    return required(pick(valuesOf(required(at(this.#main, d)), symb)))
  }

  /** The practised formula wherever it fits, otherwise an available move that doesn't repeat the last digit. */
  #freeAmount({ group, index, previous, sum }: Walk, rod: number, d: number) {
    const planned = group[index]!
    const { cfg } = this.mainFms
    const sign = planned.symb
    const hasLeft = hasRod(sum, rod + 1)
    const own = at(this.#main, d)
    if (cfg && own && sign === cfg.symbol && (sign > 0 || hasLeft))
      return required(pick(valuesOf(own, sign)))

    let next = sign < 0 && !hasLeft ? -1 : 0
    if (!cfg?.param2AvgLimits && group[index + 1])
      next = group[index + 1]!.symb
    if (rod === 0 && d === 0 && (cfg?.formulasType === 'b69' || cfg?.formulasType === 'b10'))
      next = sign

    const repeats = (amount: number) => hasRod(previous, rod) && Math.abs(amount) === digitOn(previous, rod)
    const drawAmount = (direction: number) => {
      let amount = this.getNumFromMerge(d, direction, next)
      for (let draws = 1; draws < 5 && repeats(amount); draws++)
        amount = this.getNumFromMerge(d, direction, next)
      return amount
    }
    const tens = cfg?.formulasType === 't10' || cfg?.formulasType === 't69'
    let amount = drawAmount(sign)
    if (repeats(amount) && (!cfg || tens)) {
      amount = drawAmount(-sign) || amount
      planned.symb = -sign
    }
    if (!amount && tens)
      throw new Error('10组合出现0')
    return amount
  }

  /** A digit that leaves room for the strokes to come. */
  #onEmptyRod(group: PlannedStroke[], index: number, rod: number) {
    if (this.#preDigit && (rod === 1 || (rod === 2 && this.mainFms.cfg?.formulasType === 'b90100'))) {
      // The next stroke is to carry from here, so this rod has to show what the formula needs.
      if (required(group[index + 1]).digits === 1)
        return rod === 2 ? randomInt(1, 9) : carries[this.mainFms.cfg!.formulasType as Carry].left
    }
    if (group[index]!.symb < 0)
      throw new Error('无数 但是符号不一致')
    const middle = this.#available.filter(({ d }) => d >= 2 && d <= 8)
    return pick(middle.length ? middle : this.#available).d
  }

  /** An available amount for a rod, or 0. `next` is the direction in which the rod should still have room. */
  getNumFromMerge(d: number, direction: number, next = 0): number {
    const entry = at(this.#available, d)
    if (!entry)
      return 0
    const below = (limit: number) => entry.p.filter(value => d + value < limit)
    if (direction < 0)
      return pick(next < 0 ? entry.n.filter(value => d + value >= 0) : entry.n) ?? 0
    if (next <= 0)
      return pick(entry.p) ?? 0
    return pick(below(8)) ?? pick(below(10)) ?? 0
  }

  /** Two moves that bring a rod from `d` to a digit on which the formula applies: returns the first, keeps the second. */
  getRndRouteForIndex3({ group, index }: Walk, d: number): number {
    const moves = ({ p, n }: FormulaInput) => [...p, ...n]
    const routes = moves(required(at(this.#available, d))).flatMap((first) => {
      const between = at(this.#available, d + first)
      return between
        ? moves(between)
            .filter(second => this.#main.some(entry => [0, 10, -10].includes(d + first + second - entry.d)))
            .map(second => ({ first, second }))
        : []
    }).filter(({ first, second }) => first * group[index]!.symb > 0 && second * (group[index + 1]?.symb ?? 0) > 0)
    const varied = routes.filter(({ first, second }) => d !== Math.abs(first) && Math.abs(first) !== Math.abs(second))
    const route = required(pick(varied) ?? pick(routes), '无法找到可出题路径~~~')
    this.#prenum = route.second
    return route.first
  }
}
