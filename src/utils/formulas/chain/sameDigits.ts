/**
 * 多档同数: chains of numbers like 444. There are carries between their rods, so what one of them allows the next may not:
 * whole numbers are tried, and what has led nowhere isn't tried again.
 */
import type { Course } from './course'
import { sortBy } from 'es-toolkit'
import { draw, shuffle } from '@/utils/random'
import { digitOn, hasRod, powers } from '../rods'
import { appears, valuesOf } from '../rules'

const digits = [1, 2, 3, 4, 5, 6, 7, 8, 9]
const values = [...digits, ...digits.map(digit => -digit)]

/** So many numbers of `length` equal digits, of which one after the first `idle` works the practised formula; none where there is no such chain. */
export function sameDigits({ moves, mainFormulas }: Course, strokes: number, length: number, idle = 0): number[] {
  const deadEnds = new Set<string>()
  const chain: number[] = []
  /** How often each digit was chosen, so that all take their turn. */
  const turns = Array.from<number>({ length: 10 }).fill(0)

  /** The number that has the digit on every rod; nothing where one of them can't take it. */
  function work(before: number, value: number) {
    let [total, shows] = [before, false]
    for (let rod = length - 1; rod >= 0; rod--) {
      const d = digitOn(total, rod)
      const left = hasRod(total, rod + 1) ? digitOn(total, rod + 1) : undefined
      const isTaught = valuesOf(moves[d]!, value).includes(value) && (left !== undefined || d + value >= 0)
      if (!isTaught || mainFormulas.excludedFormulas?.some(rule => appears(rule, value, d, left)))
        return
      shows ||= chain.length >= idle && appears(mainFormulas, value, d, left)
      total += value * powers[rod]!
    }
    return { value, num: total - before, total, shows }
  }

  function goOn(total: number, previous: number, shown: boolean): boolean {
    if (chain.length === strokes)
      return shown && total > 0
    const place = [chain.length, total, previous, shown].join()
    if (deadEnds.has(place))
      return false
    const eager = draw() < 0.5
    const fitting = shuffle(values).filter(value => value !== -previous).flatMap(value => work(total, value) ?? [])
    for (const next of sortBy(fitting, [({ shows }) => !(eager && shows), ({ value }) => turns[Math.abs(value)]])) {
      chain.push(next.num)
      turns[Math.abs(next.value)]++
      if (goOn(next.total, next.value, shown || next.shows))
        return true
      turns[Math.abs(next.value)]--
      chain.pop()
    }
    deadEnds.add(place)
    return false
  }

  goOn(0, 0, false)
  return chain
}
