/** Chains of additions and subtractions. No running total falls below 0. */
import type { PlminCfg, Question } from '@/config/dataConfig/params'
import { big, cut, sum } from '@/utils/decimal'
import { NewFormulas } from '@/utils/formulas/chain'
import { dealer, draw, shuffle } from '@/utils/random'
import { another, attempt, noneFound } from './attempt'
import { countsOf, lengthsOf } from './counts'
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

/** How many of so many operands are subtracted: three in ten. */
export const getStrokeMinusSetting = (strokes: number) => Math.floor((3 * strokes + 5) / 10)

/** Digits 1 to 9 in rounds, so that each is used as often as the others. */
function evenDigits() {
  const next = dealer([...'123456789'])
  return (length: number) => Array.from({ length }, next).join('')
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
