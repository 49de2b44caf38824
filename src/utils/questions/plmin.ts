/** Chains of additions and subtractions. No running total falls below 0. */
import type { DigitCounts, PlminCfg, Question } from '@/config/dataConfig/params'
import { big, cut, sum } from '@/utils/decimal'
import { NewFormulas } from '@/utils/formulas/chain'
import { draw, shuffle } from '@/utils/random'
import { another, attempt, noneFound } from './attempt'
import { digits, shifted } from './digits'

/** The signs of one chain: a set of mode "com" takes additions and mixed chains in turn. */
type ChainMode = Exclude<PlminCfg['mode'], 'com'>

/** How the rows of a chain come about. */
interface RowSource {
  /** Whole numbers, the decimals among their digits; those of "minus" are still unsigned. */
  rows: (mode: ChainMode) => string[]
  /** An operand as it is shown; it comes in the shortest form. */
  write?: (number: string, places: number) => string
}

/** Puts rows together to questions: signs, decimals, a number in front, the answer. None comes twice while there are others. */
export function* chains({ mode, fdigits, frac }: PlminCfg, quantity: number, { rows, write = number => number }: RowSource): Iterable<Question> {
  const places = Number(frac?.mode ?? 0)
  function chain(mode: ChainMode) {
    const q = rows(mode).map(number => write(shifted(number, places), places))
    if (mode === 'minus')
      q.splice(0, q.length, write(startFor(sum(q), fdigits), places), ...q.map(number => `-${number}`))
    else if (fdigits > 0)
      q.unshift(write(shifted(digits(fdigits), places), places))
    return { q, a: sum(q) }
  }
  const asked = new Set<string>()
  for (let at = 0; at < quantity; at++)
    yield another(asked, () => chain(mode === 'com' ? at % 2 ? 'plmin' : 'plus' : mode))
}

/** A whole number of at most `length` digits from which `total` can be taken. */
function startFor(total: string, length: number) {
  const largest = '9'.repeat(length) || '0'
  const covering = big(total).round(0, 3) // up
  if (covering.gt(largest))
    throw new Error('首笔位数不够大，请把首笔调大')
  const start = big(cut(big(largest).minus(total).times(draw()).plus(total), 0))
  return (start.lt(covering) ? covering : start).toString()
}

/** How many operands there are of each length, from one digit up. */
export const countsOf = (digits: DigitCounts, longest = 12) => Array.from({ length: longest }, (_, i) => digits[`digit${i + 1}`] ?? 0)

/** The length of every operand, the shortest first. */
export const lengthsOf = (counts: readonly number[]) => counts.flatMap((count, i) => Array.from<number>({ length: count }).fill(i + 1))

/** How many of so many operands are subtracted: three in ten. */
export const getStrokeMinusSetting = (strokes: number) => Math.floor((3 * strokes + 5) / 10)

/** Digits 1 to 9 in rounds, so that each is used as often as the others. */
export function evenDigits() {
  let bag: string[] = []
  return (length: number) => Array.from({ length }, () => {
    if (!bag.length)
      bag = shuffle([...'123456789'])
    return bag.pop()
  }).join('')
}

/** The chains of the free drills and of the grading levels. */
export function plmin(cfg: PlminCfg, quantity: number): Iterable<Question> {
  if (!cfg.digits)
    return []
  const even = evenDigits()
  const counts = countsOf(cfg.digits)
  return chains(cfg, quantity, {
    rows: mode => mode === 'plmin' ? mixedRows(counts, cfg) : shuffle(lengthsOf(counts)).map(even),
  })
}

/** Worked out on the abacus, so that the chain needs no formula beyond those allowed. */
function mixedRows(counts: number[], { minusStrokes, formulasIndex = 45 }: Pick<PlminCfg, 'minusStrokes' | 'formulasIndex'>): string[] {
  const minus = minusStrokes || getStrokeMinusSetting(lengthsOf(counts).length)
  const chain = attempt(() => {
    const engine = new NewFormulas(0, formulasIndex, { type: 2, param2: counts }, false, -1, minus)
    engine.getQA()
    if (!engine.strokeResult.length)
      throw new Error(noneFound)
    return engine.strokeResult
  }, strokes => strokes.every(({ result, symb }, at) => result !== 0 && (symb > 0 || strokes[at - 1]?.symb !== -1)))
  return chain.map(({ num }) => `${num}`)
}

/** The kind of a row: so many digits before the point and behind it. */
interface Size { whole: number, places: number }

/** A mixed chain whose operands have decimals behind the digits that are counted, and beside them some below one. */
export function fractionChain({ digits: counts, fdigits, frac, minusStrokes }: PlminCfg): Question {
  const places = Number(frac.mode)
  const wholes = countsOf(counts, 10)
  const kinds = [
    ...wholes.map((count, i) => ({ count, whole: i + 1, places })),
    { count: frac.digits.digit1, whole: 0, places: 1 },
    { count: frac.digits.digit2, whole: 0, places: 2 },
  ]
  const minus = minusStrokes || getStrokeMinusSetting(lengthsOf(wholes).length)
  const q = attempt(() => {
    const first = fdigits > 0 ? [fraction({ whole: fdigits, places })] : []
    return fractionRows(first, passes(kinds), minus)
  }, rows => rows !== undefined)
  return { q, a: sum(q) }
}

/** One operand of every kind that is left, mixed, again and again until none is. */
function passes(kinds: (Size & { count: number })[]): Size[] {
  const most = Math.max(...kinds.map(({ count }) => count))
  return Array.from({ length: most }, (_, taken) => shuffle(kinds.filter(({ count }) => count > taken))).flat()
}

/** One below one isn't 0. */
function fraction({ whole, places }: Size) {
  return whole
    ? `${digits(whole)}.${digits(places, 0, 0)}`
    : `0.${digits(places - 1, 0, 0)}${digits(1)}`
}

/** Nothing when the last row would have to be subtracted and can't be. */
function fractionRows(rows: string[], sizes: Size[], owed: number): string[] | undefined {
  let total = big(sum(rows))
  for (const [at, size] of sizes.entries()) {
    const left = sizes.length - at
    const previous = rows.at(-1)?.replace('-', '')
    let row = fraction(size)
    for (let redraws = 0; row === previous && redraws < 10; redraws++)
      row = fraction(size)
    if (owed && left === 1 && total.lt(row)) {
      const fitting = within(total.round(size.places, 0).toFixed(size.places), size)
      if (!fitting)
        return
      row = fitting
    }
    if (owed && rows.length && total.gte(row) && draw() <= owed / left) {
      owed--
      row = `-${row}`
    }
    total = total.plus(row)
    rows.push(row)
  }
  return rows
}

/** A number of that size none of whose digits exceeds the total's, so that it can be taken from it. */
function within(total: string, { whole }: Size) {
  if (whole ? total.indexOf('.') === whole && total[0] !== '0' : /^0.*[1-9]$/.test(total))
    return total.replace(/[1-9]/g, most => `${1 + Math.floor(draw() * Number(most))}`)
}
