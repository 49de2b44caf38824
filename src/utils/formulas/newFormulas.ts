/**
 * Makes one chain of additions and subtractions the way it is worked on the abacus: stroke by stroke,
 * from the highest rod to the lowest, each digit out of the moves that the formulas taught so far allow.
 * A chain that misses its aim is thrown away and another is drawn.
 */
import type { FormulaInput, FormulaRule } from './rules'
import { draw, pick, shuffle } from '@/utils/random'
import { formulasOrder } from './formulasConfig2'
import { appears, flatten, mergeFmsInput, valuesOf } from './rules'

const attemptLimit = 5000
/** Digits drawn for one request. Where no chain exists, the search has to end before anybody notices it. */
const digitLimit = 100_000
/** A stroke that spoils its chain is drawn again so often; then the chain is given up. */
const redrawLimit = 100

/** Type 1: `strokes` of `digits` each. Type 2: how many strokes have 1, 2, 3… digits. Type 3: the digits of each stroke. */
export type StrokeRequest
  = | { type: 1, strokes: number, digits: number }
    | { type: 2 | 3, param2: readonly number[] }

export interface StrokeSetting {
  digitsQuantity: number
}

export interface StrokeData extends StrokeSetting {
  /** The signed value. */
  num: number
  symb: 1 | -1
  /** The total after this stroke. */
  result: number
  /** The place, from the left, where the practised formula was last at work; -1 when nowhere. */
  displayDigit: number
}

/** What a rule index of a teaching order allows. */
interface Course {
  formulasSequence: FormulaRule[]
  mainFormulas: FormulaRule
  availableFormulasSequence: FormulaRule[]
  availableNumbers: FormulaInput[]
  /** By rod digit: all moves; the same by how hard they are, formulas before direct moves; those of the main rule. */
  moves: FormulaInput[]
  ranks: (FormulaInput | undefined)[][]
  main: (FormulaInput | undefined)[]
}

const byDigit = (entries: FormulaInput[]) => Array.from({ length: 10 }, (_, d) => entries.find(entry => entry.d === d))

function openCourse(order: number, index: number): Course {
  const formulasSequence = flatten(formulasOrder[order]!)
  const mainFormulas = formulasSequence[index - 1]!
  const { subOrder } = mainFormulas.cfg ?? {}
  // A carry is practised before its own family is known, so that nothing but the carry itself makes those moves.
  const availableFormulasSequence = subOrder
    ? [...formulasSequence.slice(0, formulasSequence.findIndex(rule => rule.cfg?.formulasType === subOrder)), mainFormulas]
    : formulasSequence.slice(0, index)
  const availableNumbers = mergeFmsInput(availableFormulasSequence)
  const rank = (formula: boolean) => byDigit(mergeFmsInput(availableFormulasSequence.filter(rule => !!rule.cfg === formula)))
  return {
    formulasSequence,
    mainFormulas,
    availableFormulasSequence,
    availableNumbers,
    moves: byDigit(availableNumbers).map((entry, d) => entry ?? { d, p: [], n: [] }),
    ranks: [rank(true), rank(false)],
    main: byDigit(mainFormulas.inputF),
  }
}

const courses = new Map<string, Course>()

function courseOf(order: number, index: number) {
  const key = `${order}/${index}`
  const course = courses.get(key) ?? openCourse(order, index)
  courses.set(key, course)
  return course
}

const powers = Array.from({ length: 17 }, (_, rod) => 10 ** rod)
const digitOn = (total: number, rod: number) => Math.floor(total / powers[rod]!) % 10
const hasRod = (total: number, rod: number) => rod === 0 || total >= powers[rod]!

function lengthOf(value: number) {
  let length = 1
  while (hasRod(value, length))
    length++
  return length
}

/** The longest stroke is never the last: a chain should not end on a number that nothing was done to. */
function mixLengths(lengths: number[]) {
  const longest = Math.max(...lengths)
  if (!(longest > 0))
    throw new Error('参数2错误')
  const rest = [...lengths]
  rest.splice(rest.indexOf(longest), 1)
  const mixed = shuffle(rest)
  mixed.splice(Math.floor(draw() * mixed.length), 0, longest)
  return mixed
}

function lengthsOf(param: StrokeRequest): number[] {
  if (param.type === 1 && param.strokes >= 1 && param.digits >= 1)
    return Array.from<number>({ length: param.strokes }).fill(param.digits)
  if (param.type !== 1 && param.param2.length)
    return mixLengths(param.type === 2 ? param.param2.flatMap((count, i) => Array.from<number>({ length: count }).fill(i + 1)) : [...param.param2])
  throw new Error('没有指定参数')
}

export class NewFormulas {
  readonly strokeSettings: StrokeSetting[]
  /** The last chain that met its aim; empty when none was found. */
  strokeResult: StrokeData[] = []
  /** The total of the last attempt, accepted or not. */
  result = 0
  regenerateCount = 0
  /** How often the practised formula was at work; it has to be more than `displayCountTarget`. */
  displayCount = 0
  readonly displayCountTarget: number = 0
  /** How often each digit was drawn, so that all take their turn. */
  numberCounter: number[] = Array.from<number>({ length: 10 }).fill(0)

  readonly #course: Course
  /** Subtractions still owed by a plain chain are `minusCountTarget - #minusCounter`. */
  #minusCounter = 0
  #digitsDrawn = 0

  /**
   * With `enableFormulasFirst` the chain practises the rule at `formulasIndex` (from 1) of a teaching order.
   * Without it, the rule only bounds the moves, and the chain has `minusCountTarget` subtractions.
   */
  constructor(
    fOrderIndex: number,
    readonly formulasIndex: number,
    param: StrokeRequest,
    readonly enableFormulasFirst = true,
    /** Negative: one appearance is enough, however long the chain. */
    displayCountTarget = 0,
    readonly minusCountTarget = -1,
  ) {
    this.#course = courseOf(fOrderIndex, formulasIndex)
    const lengths = lengthsOf(param)
    this.strokeSettings = lengths.map(digitsQuantity => ({ digitsQuantity }))
    if (displayCountTarget >= 0)
      this.displayCountTarget = displayTarget(formulasIndex, lengths.length, param.type === 1 ? param.digits : 2)
  }

  get formulasSequence() { return this.#course.formulasSequence }
  get mainFormulas() { return this.#course.mainFormulas }
  get availableFormulasSequence() { return this.#course.availableFormulasSequence }
  get availableNumbers() { return this.#course.availableNumbers }

  /** Draws a new chain into `strokeResult`. After too many misses `strokeResult` stays as it was. */
  getQA() {
    this.#digitsDrawn = 0
    for (this.regenerateCount = 0; this.regenerateCount < attemptLimit && this.#digitsDrawn < digitLimit; this.regenerateCount++) {
      const chain = this.#attempt()
      if (chain) {
        this.strokeResult = chain
        return
      }
      this.numberCounter.fill(0)
    }
  }

  #attempt(): StrokeData[] | undefined {
    this.displayCount = 0
    this.#minusCounter = 0
    this.result = 0
    const chain: StrokeData[] = []
    for (const setting of this.strokeSettings) {
      const stroke = this.#goodStroke(setting, chain)
      if (!stroke)
        return
      chain.push(stroke)
      this.result = stroke.result
      if (this.enableFormulasFirst && this.#isLate(chain.length))
        return
    }
    const accepted = this.enableFormulasFirst
      ? this.#displayed && this.result > 0
      : this.#minusCounter === Math.max(this.minusCountTarget, 0)
    return accepted ? chain : undefined
  }

  get #displayed() { return this.displayCount > this.displayCountTarget }

  /** A chain that has not shown its formula by now is not worth finishing. */
  #isLate(strokes: number) {
    return !this.#displayed && ((this.formulasIndex > 30 && strokes >= 10) || (this.formulasIndex < 40 && strokes >= 16))
  }

  #goodStroke(setting: StrokeSetting, chain: StrokeData[]) {
    for (let redraws = 0; redraws < redrawLimit; redraws++) {
      const stroke = this.#stroke(setting, chain)
      if (this.enableFormulasFirst ? stroke : !stroke || !chain.length || !isMonotonous(stroke))
        return stroke
    }
  }

  /** One stroke from its highest digit to its lowest; nothing when it would spoil the chain. */
  #stroke({ digitsQuantity }: StrokeSetting, chain: StrokeData[]): StrokeData | undefined {
    const last = chain.at(-1)
    const before = last?.result ?? 0
    const symb = this.#sign(digitsQuantity, before, chain)
    const stroke: StrokeData = { digitsQuantity, num: 0, symb, result: before, displayDigit: -1 }
    const lastLength = last ? lengthOf(Math.abs(last.num)) : 0
    let shown = 0
    for (let place = 0; place < digitsQuantity; place++) {
      const rod = digitsQuantity - 1 - place
      const d = digitOn(before, rod)
      const left = hasRod(stroke.result, rod + 1) ? digitOn(stroke.result, rod + 1) : undefined
      const previous = last && place < lastLength ? last.symb * digitOn(Math.abs(last.num), lastLength - 1 - place) : 0
      const value = this.#digit({ place, digitsQuantity, symb, d, previous, mayBorrow: left !== undefined }, chain.length)
      if (value === undefined)
        return
      this.#digitsDrawn++
      this.numberCounter[Math.abs(value)]!++
      stroke.num += value * powers[rod]!
      stroke.result += value * powers[rod]!
      if (!value && (digitsQuantity === 1 || (this.enableFormulasFirst && place === 0)))
        return
      if (this.enableFormulasFirst && value) {
        if (this.#course.mainFormulas.excludedFormulas?.some(rule => appears(rule, value, d, left)))
          return
        if (appears(this.#course.mainFormulas, value, d, left)) {
          stroke.displayDigit = place
          shown++
        }
      }
    }
    this.displayCount += shown
    return stroke
  }

  #sign(length: number, total: number, chain: StrokeData[]): 1 | -1 {
    if (!chain.length || !hasRod(total, length - 1))
      return 1
    return this.enableFormulasFirst ? this.#freeSign(length, total) : this.#owedSign(chain)
  }

  /** The sign for which the rods offer moves, or a weighted draw when they offer both. */
  #freeSign(length: number, total: number) {
    const entries = Array.from({ length }, (_, rod) => this.#course.moves[digitOn(total, rod)]!).filter(({ p, n }) => p.length || n.length)
    if (entries.some(({ p }) => !p.length))
      return -1
    if (entries.some(({ n }) => !n.length))
      return 1
    const count = (sign: number) => entries.reduce((sum, entry) => sum + valuesOf(entry, sign).length, 0)
    if (count(-1) > 1.5 * count(1) && draw() < 0.3)
      return 1
    return draw() < (this.#course.mainFormulas.cfg?.symbol === -1 ? 0.5 : 0.7) ? 1 : -1
  }

  /** Spreads the subtractions of a plain chain over its strokes, never two in a row. */
  #owedSign(chain: StrokeData[]) {
    const owed = this.minusCountTarget - this.#minusCounter
    if (owed <= 0 || chain.at(-1)!.symb < 0 || draw() >= owed / (this.strokeSettings.length - chain.length))
      return 1
    this.#minusCounter++
    return -1
  }

  /** A signed digit for one rod; nothing when a plain chain has to be given up. */
  #digit(at: Rod, strokes: number): number | undefined {
    const { place, d, symb, previous, mayBorrow } = at
    const all = this.#course.moves[d]!
    const preferred = this.enableFormulasFirst && this.formulasIndex > 3 && this.formulasIndex < 38 ? this.#favoured(at, strokes) : all

    const possible = (entry: FormulaInput) => symb < 0 && !mayBorrow ? entry.n.filter(value => d + value >= 0) : valuesOf(entry, symb)
    // Taking back what the stroke before has just done teaches nothing.
    const fresh = (entry: FormulaInput) => possible(entry).filter(value => value !== -previous)

    const first = fresh(preferred)
    if (first.length)
      return pick(this.formulasIndex > 1 && this.formulasIndex < 38 ? this.#rarest(first) : first)
    if (!strokes && place)
      return 0
    if (!this.enableFormulasFirst && strokes < 3 && !place)
      return undefined
    const second = this.enableFormulasFirst ? fresh(all) : []
    if (second.length)
      return pick(this.formulasIndex > 1 ? this.#rarest(second) : second)
    return pick(possible(all)) ?? 0
  }

  /** Leans towards the practised formula, then towards other formulas, then takes any move. */
  #favoured({ place, digitsQuantity, symb, d }: Rod, strokes: number): FormulaInput {
    const { moves, ranks, main, mainFormulas } = this.#course
    let entry = moves[d]!
    for (const rank of ranks) {
      const harder = rank[d]
      if (harder && valuesOf(harder, symb).length) {
        entry = harder
        if (draw() < 0.3)
          break
      }
    }
    const own = main[d]
    if (own && strokes && valuesOf(own, symb).length && draw() < 0.9)
      return own
    // A subtraction that works on 0 offers nothing to add, which leaves a 0 on this rod to borrow on later.
    if (own && !strokes && place) {
      const chance = (digitsQuantity === 2 ? 1 : 0.2) * (this.strokeSettings.length < 3 ? 1 : 0.3)
      const entries = mainFormulas.inputF.length
      if (draw() < (entries >= 2 ? chance / (entries + 5) : chance))
        return own
    }
    return entry
  }

  #rarest(values: number[]) {
    const counts = values.map(value => this.numberCounter[Math.abs(value)]!)
    const least = Math.min(...counts)
    return values.filter((_, i) => counts[i] === least)
  }
}

/** Where a digit is drawn: its place in the stroke from the left, and what the abacus shows there. */
interface Rod {
  place: number
  digitsQuantity: number
  symb: 1 | -1
  d: number
  /** What the stroke before did at the same place. */
  previous: number
  mayBorrow: boolean
}

/** How many appearances are not yet enough. */
export function displayTarget(formulasIndex: number, strokes: number, digits: number) {
  const short = digits < 2 ? strokes < 8 : strokes * digits < 16
  return short || formulasIndex > (strokes < 17 ? 39 : 37) ? 0 : 1
}

/** 22 or 353: a plain stroke should look like any number. */
function isMonotonous({ num, digitsQuantity }: StrokeData) {
  const digits = Array.from({ length: digitsQuantity }, (_, rod) => digitOn(Math.abs(num), rod)).reverse()
  const total = digits.reduce((sum, digit) => sum + digit, 0)
  return digitsQuantity > 1 && (digits[0]! * digitsQuantity === total || (digitsQuantity === 3 && new Set(digits).size < 3))
}
