/** Mixed chains of numbers with decimals, written row by row: the abacus search knows whole numbers only. */
import type { PlminCfg, Question } from '@/config/dataConfig/params'
import { big, sum } from '@/utils/decimal'
import { draw, shuffle } from '@/utils/random'
import { attempt } from './attempt'
import { countsOf, lengthsOf } from './counts'
import { digits } from './digits'
import { getStrokeMinusSetting } from './plmin'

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
