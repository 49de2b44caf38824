/**
 * Makes one chain of additions and subtractions the way it is worked on the abacus: stroke by stroke,
 * from the highest rod to the lowest, each digit out of the moves that the formulas taught so far allow.
 * A chain that misses its aim is thrown away and another is drawn.
 */
import type { FormulaInput, FormulaRule } from './rules'
import type { StrokeData, StrokeRequest, StrokeSetting } from './strokes'
import { draw, pick } from '@/utils/random'
import { courseOf } from './course'
import { digitOn, hasRod, lengthOf, powers } from './rods'
import { appears, valuesOf } from './rules'
import { isMonotonous, offeredSign, owedSign, planStrokes } from './strokes'

const attemptLimit = 5000
/** So many attempts draw freely and want the practised formula early in the chain. Later ones lean towards it instead. */
const freeAttempts = 30
/** Some formulas can't show twice in short strokes. After so many attempts a chain that shows them once will do. */
const strictAttempts = 120
/** Digits drawn for one request. Where no chain exists, the search has to end before anybody notices it. */
const digitLimit = 30_000
/** How often a stroke that spoils its chain is drawn again before the chain is given up. */
const redrawLimit = 100

/** Where a digit is drawn: its place in the stroke from the left, and what the abacus shows there. */
interface Rod {
  place: number
  digitsQuantity: number
  symb: 1 | -1
  d: number
  /** What the stroke before did at the same place. */
  previous: number
  /** The digit of the next higher rod; without one nothing can be borrowed. */
  left?: number
  /** The least digit that keeps the chain's pace; 0 when it doesn't matter. */
  wanted: number
}

/** What a digit is on average. */
const usualDigit = 5
/** The least first digit of a number that none may exceed. */
const largeDigit = 6

/** The total without which a formula has no rod to borrow from, or no rod that its carry would change. */
function leastTotal({ cfg, preNumbers }: FormulaRule) {
  if (preNumbers)
    return 10 * (preNumbers[0] || 10)
  return cfg?.formulasType === 'b10' || cfg?.formulasType === 'b69' ? 10 : 0
}

export class NewFormulas {
  strokeSettings: StrokeSetting[]
  /** The last chain that met its aim; empty when none was found. */
  strokeResult: StrokeData[] = []
  /** The total of the last attempt, accepted or not. */
  result = 0
  regenerateCount = 0
  /** How often the practised formula was at work; it has to be more than `displayCountTarget`. */
  displayCount = 0
  displayCountTarget = 0
  /** How often each digit was drawn, so that all take their turn. */
  numberCounter: number[] = Array.from<number>({ length: 10 }).fill(0)

  readonly #course
  readonly #leastTotal: number
  #digitsDrawn = 0
  /** Subtractions that the current attempt has to make yet. */
  #owed = 0

  /**
   * With `enableFormulasFirst` the chain practises the rule at `formulasIndex` (from 1) of a teaching order.
   * Without it, the rule only bounds the moves, and the chain has `minusCountTarget` subtractions.
   */
  constructor(
    fOrderIndex: number,
    readonly formulasIndex: number,
    readonly param: StrokeRequest,
    readonly enableFormulasFirst = true,
    /** Negative: one appearance is enough, however long the chain. */
    displayCountTarget = 0,
    readonly minusCountTarget = -1,
  ) {
    this.#course = courseOf(fOrderIndex, formulasIndex, param.move)
    this.#leastTotal = enableFormulasFirst ? leastTotal(this.mainFormulas) : 0
    this.strokeSettings = planStrokes(param)
    if (displayCountTarget >= 0)
      this.setDisplayCountTarget(this.strokeSettings.length, param.type === 1 ? param.digits : 2)
  }

  setDisplayCountTarget(strokes: number, digits: number) {
    const short = digits < 2 ? strokes < 8 : strokes * digits < 16
    this.displayCountTarget = short || this.formulasIndex > (strokes < 17 ? 39 : 37) ? 0 : 1
  }

  get formulasSequence() { return this.#course.formulasSequence }
  get mainFormulas() { return this.#course.mainFormulas }
  get availableFormulasSequence() { return this.#course.availableFormulasSequence }
  get availableNumbers() { return this.#course.availableNumbers }

  /** Draws a new chain into `strokeResult`. After too many misses `strokeResult` stays as it was. */
  getQA() {
    this.#digitsDrawn = 0
    this.regenerateCount = 0
    if (this.#mostBefore < this.#leastTotal)
      return
    for (; this.regenerateCount < attemptLimit && this.#digitsDrawn < digitLimit; this.regenerateCount++) {
      const chain = this.#attempt()
      if (chain) {
        this.strokeResult = chain
        return
      }
      this.numberCounter.fill(0)
      // Mixed strokes may have come in an order that leaves too little to subtract from.
      if (this.param.type > 1)
        this.strokeSettings = planStrokes(this.param)
    }
  }

  /** The largest total that a chain of these strokes can show before its last digit. */
  get #mostBefore() {
    return this.strokeSettings.reduce((total, { digitsQuantity }) => total + powers[digitsQuantity]! - 1, -9)
  }

  #attempt(): StrokeData[] | undefined {
    this.displayCount = 0
    this.result = 0
    this.#owed = Math.max(this.minusCountTarget, 0)
    const chain: StrokeData[] = []
    for (const setting of this.strokeSettings) {
      const stroke = this.#goodStroke(setting, chain)
      if (!stroke)
        return
      if (this.#counts(chain.length))
        this.displayCount += stroke.displayCount
      chain.push(stroke)
      this.result = stroke.result
      this.#owed -= Number(stroke.symb < 0)
      if (this.enableFormulasFirst && this.#isLate(chain.length))
        return
    }
    const accepted = this.enableFormulasFirst
      ? this.#displayed && this.result > 0
      : !this.#owed
    return accepted ? chain : undefined
  }

  get #displayed() {
    // Nothing leads one-digit strokes back to a ten that they have crossed.
    const repeatable = !this.mainFormulas.preNumbers || this.strokeSettings.some(({ digitsQuantity }) => digitsQuantity > 1)
    return this.displayCount > (repeatable && !this.#lenient ? this.displayCountTarget : 0)
  }

  get #lenient() {
    return this.regenerateCount >= strictAttempts
  }

  /** A single move is worked on what stands there already, not by setting the first number, wherever that can be had. */
  #counts(strokes: number) {
    return strokes > 0 || !this.param.move || this.#lenient
  }

  #isLate(strokes: number) {
    const late = (this.formulasIndex > 30 && strokes >= 10) || (this.formulasIndex < 40 && strokes >= 16)
    return late && !this.#displayed && this.regenerateCount < freeAttempts
  }

  #goodStroke(setting: StrokeSetting, chain: StrokeData[]) {
    const { largestFirst } = this.param
    const wanted = Math.max(this.#pace(chain), largestFirst && !chain.length ? largeDigit : 0)
    for (let redraws = 0; redraws < redrawLimit; redraws++) {
      const stroke = this.#stroke(setting, chain, wanted ? 1 : this.#sign(setting.digitsQuantity, chain, redraws), wanted)
      if (largestFirst && stroke && chain.length && Math.abs(stroke.num) > chain[0]!.num)
        continue
      if (this.enableFormulasFirst ? stroke : !stroke || !chain.length || !isMonotonous(stroke))
        return stroke
    }
  }

  #sign(length: number, chain: StrokeData[], redraws: number): 1 | -1 {
    const total = chain.at(-1)?.result ?? 0
    if (!chain.length || !hasRod(total, length - 1))
      return 1
    if (!this.enableFormulasFirst)
      return owedSign(chain.at(-1)!, this.strokeSettings.length - chain.length, this.#owed)
    // Where 9 may not carry yet, 990 asks for an addition because of its 0 and has none to offer.
    return redraws < 5 ? offeredSign(this.#course, length, total) : draw() < 0.5 ? 1 : -1
  }

  /**
   * The first digit that every stroke has to add from here on, so that the total gets to where the practised formula
   * can show at all; 0 while digits as they come will do.
   */
  #pace(chain: StrokeData[]) {
    const missing = this.#leastTotal - (chain.at(-1)?.result ?? 0)
    if (missing <= 0)
      return 0
    const rest = this.strokeSettings.slice(chain.length)
    // The last stroke can lead its own last digit there, as 83+17 does to 93+7, but not by taking away.
    const last = rest.at(-1)!.digitsQuantity
    if (last === 1 || this.mainFormulas.cfg?.symbol === -1)
      rest.pop()
    const pace = missing / rest.reduce((sum, { digitsQuantity }) => sum + powers[digitsQuantity - 1]!, 0)
    return pace > usualDigit ? pace : 0
  }

  /** One stroke from its highest digit to its lowest; nothing when it would spoil the chain. */
  #stroke({ digitsQuantity, type }: StrokeSetting, chain: StrokeData[], symb: 1 | -1, wanted: number): StrokeData | undefined {
    const last = chain.at(-1)
    const before = last?.result ?? 0
    const lastLength = last ? lengthOf(last.num) : 0
    let [num, displayDigit, displayCount] = [0, -1, 0]
    for (let place = 0; place < digitsQuantity; place++) {
      const rod = digitsQuantity - 1 - place
      const d = digitOn(before, rod)
      const left = hasRod(before + num, rod + 1) ? digitOn(before + num, rod + 1) : undefined
      const previous = last && place < lastLength ? last.symb * digitOn(last.num, lastLength - 1 - place) : 0
      const value = this.#digit({ place, digitsQuantity, symb, d, previous, left, wanted: place ? 0 : wanted }, chain.length)
      if (value === undefined)
        return
      this.#digitsDrawn++
      this.numberCounter[Math.abs(value)]!++
      num += value * powers[rod]!
      if (!value && (digitsQuantity === 1 || (this.enableFormulasFirst && place === 0)))
        return
      if (this.enableFormulasFirst && appears(this.mainFormulas, value, d, left)) {
        displayDigit = place
        displayCount++
      }
    }
    return { digitsQuantity, type, num, symb, result: before + num, displayDigit, displayCount }
  }

  /** A signed digit for one rod; nothing when a plain chain has to be given up. */
  #digit(at: Rod, strokes: number): number | undefined {
    const { place, d } = at
    const { formulasIndex: index, enableFormulasFirst: practising } = this
    const all = this.#course.moves[d]!
    if (practising && !at.wanted && (this.param.move || this.regenerateCount >= freeAttempts) && draw() < 0.5) {
      // In few strokes only a 0 of the first number may be ready for the formula, or a digit that it takes back.
      const scarce = this.regenerateCount >= (this.param.move ? freeAttempts : strictAttempts)
      const options = this.#options(all, scarce ? { ...at, previous: 0 } : at, false)
      const leading = this.#leading(scarce && !strokes && place ? [0, ...options] : options, at, this.#counts(strokes))
      if (leading.length)
        return pick(leading)
    }
    const preferred = practising && index > 3 && (index < 38 || this.param.otherFormulas !== undefined) ? this.#favoured(at, strokes) : all
    const options = this.#options(preferred, at, index > 1 && index < 38)
    if (options.length) {
      const enough = at.wanted ? options.filter(value => value >= at.wanted) : []
      return pick(enough.length ? enough : options)
    }
    if (!strokes && place)
      return 0
    if (!practising && strokes < 3 && !place)
      return undefined
    const second = practising ? this.#options(all, at, index > 1) : []
    return pick(second.length ? second : this.#options(all, { ...at, previous: 0 }, false)) ?? 0
  }

  /** The moves that show the practised formula, or else those after which the rod is ready for it. */
  #leading(values: number[], { place, digitsQuantity, d, left }: Rod, counts: boolean) {
    const { mainFormulas } = this
    const showing = values.filter(value => counts && appears(mainFormulas, value, d, left))
    if (showing.length)
      return showing
    const carriedInto = place < digitsQuantity - 1 ? mainFormulas.preNumbers?.[0] : undefined
    return values.filter((value) => {
      const next = (d + value + 10) % 10
      return carriedInto === undefined ? this.#course.main[next] : next === carriedInto
    })
  }

  /** What may be drawn from an entry; when `balanced`, only the digits that had the fewest turns. */
  #options(entry: FormulaInput, { symb, d, previous, left }: Rod, balanced: boolean) {
    const excluded = this.enableFormulasFirst ? this.mainFormulas.excludedFormulas : undefined
    const options: number[] = []
    let least = Infinity
    for (const value of valuesOf(entry, symb)) {
      // Taking back what the stroke before has just done teaches nothing.
      if (value === -previous || (left === undefined && d + value < 0) || excluded?.some(rule => appears(rule, value, d, left)))
        continue
      const turns = balanced ? this.numberCounter[Math.abs(value)]! : 0
      if (turns < least)
        options.length = 0
      least = Math.min(least, turns)
      if (turns === least)
        options.push(value)
    }
    return options
  }

  /** Leans towards the practised formula, then towards other formulas, then takes any move. */
  #favoured({ place, digitsQuantity, symb, d }: Rod, strokes: number): FormulaInput {
    const { moves, ranks, main, mainFormulas } = this.#course
    const { otherFormulas = 0.3 } = this.param
    let entry = moves[d]!
    for (const rank of ranks) {
      const harder = rank[d]
      if (harder && valuesOf(harder, symb).length) {
        entry = harder
        if (draw() < otherFormulas)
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
}
