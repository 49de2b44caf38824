import { courseOf } from '@/utils/formulas/chain/course'
import { digitOn, hasRod } from '@/utils/formulas/rods'
import { appears, valuesOf } from '@/utils/formulas/rules'

/**
 * Walks every chain of strokes of one length that a rule allows, and says after how many strokes one of them
 * shows the rule. Slow and without any draw: the measure by which a test judges the search that draws.
 */
export function strokesThatShow(order: number, index: number, digits: number, most: number): number[] {
  const { moves, mainFormulas: main } = courseOf(order, index)

  /** What may be drawn on a rod that shows `d`, and whether it shows the rule. Kept, because few rods differ. */
  const drawn = new Map<string, [value: number, shows: boolean][]>()
  function digitsFor(d: number, left: number | undefined, sign: number, place: 'first' | 'lower' | 'opening') {
    const key = `${d} ${left} ${sign} ${place}`
    let digits = drawn.get(key)
    if (!digits) {
      const values = valuesOf(moves[d]!, sign)
        .filter(value => (left !== undefined || d + value >= 0) && !main.excludedFormulas?.some(rule => appears(rule, value, d, left)))
      // A 0 stands below the first digit: anywhere in the opening stroke, later where the rod offers nothing.
      if (place === 'opening' || (place === 'lower' && !values.length))
        values.push(0)
      digits = values.map(value => [value, appears(main, value, d, left)])
      drawn.set(key, digits)
    }
    return digits
  }

  /** The totals after one more stroke, apart for those that have shown the rule. */
  const after = new Map<number, [quiet: Set<number>, shown: Set<number>]>()
  function totalsAfter(before: number) {
    const known = after.get(before)
    if (known)
      return known
    const totals: [Set<number>, Set<number>] = [new Set(), new Set()]
    const walk = (now: number, rod: number, sign: number, shown: boolean) => {
      if (rod < 0) {
        totals[Number(shown)]!.add(now)
        return
      }
      const left = hasRod(now, rod + 1) ? digitOn(now, rod + 1) : undefined
      const place = rod === digits - 1 ? 'first' : before ? 'lower' : 'opening'
      for (const [value, shows] of digitsFor(digitOn(before, rod), left, sign, place))
        walk(now + value * 10 ** rod, rod - 1, sign, shown || shows)
    }
    walk(before, digits - 1, 1, false)
    if (before)
      walk(before, digits - 1, -1, false)
    after.set(before, totals)
    return totals
  }

  let [quiet, shown] = [new Set([0]), new Set<number>()]
  return Array.from({ length: most }, (_, at) => at + 1).filter(() => {
    const [nextQuiet, nextShown] = [new Set<number>(), new Set<number>()]
    for (const [still, now] of [...quiet].map(totalsAfter)) {
      still.forEach(total => nextQuiet.add(total))
      now.forEach(total => nextShown.add(total))
    }
    for (const totals of [...shown].flatMap(totalsAfter))
      totals.forEach(total => nextShown.add(total));
    [quiet, shown] = [nextQuiet, nextShown]
    return [...shown].some(total => total > 0)
  })
}
