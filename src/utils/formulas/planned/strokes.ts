/**
 * Writes up to four planned numbers rod by rod, looking two numbers ahead, so that the one that must show the formula
 * meets a rod on which it applies.
 */
import type { Carry, FormulaCfg, FormulaInput } from '../rules'
import type { PlannedStroke } from './signs'
import { pick, randomInt } from '@/utils/random'
import { carries } from '../families'
import { digitOn, hasRod, lengthOf, powers } from '../rods'
import { valuesOf } from '../rules'

/** What is practised, and the moves that it may use, by rod digit. */
export interface Practised {
  cfg?: FormulaCfg
  main: FormulaInput[]
  taught: FormulaInput[]
  /** The moves of the units rod for a formula that shows on the tens rod. */
  units?: FormulaInput[]
}

/** What a digit is drawn from. */
interface Place {
  practised: Practised
  /** The number adds or takes. */
  sign: number
  next?: PlannedStroke
  /** How many numbers it is to the one that shows the formula. */
  ahead: number
  /** The number before; 0 for the first. */
  previous: number
  rod: number
  /** The total, with what this number has done to other rods. */
  sum: number
  /** What the number before the formula's own has to do, so that the formula applies then; 0 for anything. */
  route: number
}

/** An amount for one rod, and what it changes for those after it. */
interface Step {
  amount: number
  route?: number
  /** The number goes on with the other sign. */
  turns?: boolean
}

/** This try leads nowhere; the next one draws other digits. */
export class DeadEnd extends Error {}

function required<T>(value: T | undefined, message = '出题逻辑有误'): T {
  if (value === undefined)
    throw new DeadEnd(message)
  return value
}

const entryOf = (table: FormulaInput[], d: number) => table.find(entry => entry.d === d)
const anyOf = (table: FormulaInput[], d: number, sign: number) => required(pick(valuesOf(required(entryOf(table, d)), sign)))

export function writeGroup(practised: Practised, group: readonly PlannedStroke[], total: number): number[] {
  const putout = group.findIndex(stroke => stroke.putout)
  const type = practised.cfg?.formulasType
  const numbers: number[] = []
  let [sum, route] = [total, 0]
  group.forEach(({ digits, symb }, index) => {
    const start = { practised, sign: symb, next: group[index + 1], ahead: putout - index, previous: numbers.at(-1) ?? 0, sum, route }
    const fits = (end: typeof start) => end.sum !== sum && lengthOf(end.sum - sum) === digits
    let end = walk(start, digits, type === 'b10' || type === 'b69')
    if (type !== 'b90100' && type !== 't10' && !fits(end))
      end = walk({ ...start, route: end.route, sign: -end.sign }, digits, false)
    if (end.sum < 0)
      throw new DeadEnd(`出现负数${end.sum - sum}`)
    if (!fits(end))
      throw new DeadEnd('位数与配置不符')
    numbers.push(end.sum - sum);
    ({ sum, route } = end)
  })
  return numbers
}

function walk<P extends Omit<Place, 'rod'>>(start: P, digits: number, fromTop: boolean): P {
  const rods = Array.from({ length: digits }, (_, rod) => rod)
  return (fromTop ? rods.reverse() : rods).reduce((now, rod) => {
    // From the top, empty rods are met before anything is taken: there the number turns into an addition.
    const sign = fromTop && !hasRod(now.sum, rod) ? 1 : now.sign
    const { amount, turns, route = now.route } = step({ ...now, rod, sign })
    return { ...now, route, sign: turns ? -sign : sign, sum: now.sum + amount * powers[rod]! }
  }, start)
}

function step(place: Place): Step {
  const { practised: { units }, ahead, rod, sum } = place
  const prepares = ahead >= 0 && ahead <= 2
  if (prepares && rod === 0)
    return onUnits(place)
  if (prepares && rod === 1 && units)
    return onTens(place)
  return hasRod(sum, rod) ? onFreeRod(place) : onEmptyRod(place)
}

function onUnits(place: Place): Step {
  const { practised: { main, taught, units }, ahead, sign, sum, route } = place
  const d = digitOn(sum, 0)
  if (ahead === 2)
    return routeTo(place)
  if (ahead === 0)
    return { amount: anyOf(units ?? main, d, sign) }
  if (!units)
    return { amount: route || pick(main).d, route: 0 }
  const amount = pick(valuesOf(entryOf(units, d) ?? { d, p: [], n: [] }, sign))
  return amount ? { amount } : { amount: route || taughtAmount(taught, d, sign), route: 0 }
}

function onTens(place: Place): Step {
  const { practised: { main, taught }, ahead, sign, sum, route } = place
  const d = digitOn(sum, 1)
  if (ahead === 2)
    return routeTo(place)
  return { amount: ahead ? route || taughtAmount(taught, d, sign) : anyOf(main, d, sign) }
}

/** Two moves that bring the rod to a digit on which the formula applies: the first for now, the second for the next number. */
function routeTo({ practised: { main, taught }, sign, next, sum, rod }: Place): Step {
  const d = digitOn(sum, rod)
  const moves = ({ p, n }: FormulaInput) => [...p, ...n]
  const routes = moves(required(entryOf(taught, d))).flatMap((amount) => {
    const between = entryOf(taught, d + amount)
    return between
      ? moves(between)
          .filter(route => main.some(entry => [0, 10, -10].includes(d + amount + route - entry.d)))
          .map(route => ({ amount, route }))
      : []
  }).filter(({ amount, route }) => amount * sign > 0 && route * next!.symb > 0)
  const varied = routes.filter(({ amount, route }) => d !== Math.abs(amount) && Math.abs(amount) !== Math.abs(route))
  return required(pick(varied) ?? pick(routes), '无法找到可出题路径~~~')
}

/** The practised formula wherever it fits, otherwise a taught amount that doesn't repeat the last digit. */
function onFreeRod({ practised: { cfg, main, taught }, sign, next, previous, rod, sum }: Place): Step {
  const d = digitOn(sum, rod)
  const hasLeft = hasRod(sum, rod + 1)
  const own = entryOf(main, d)
  if (cfg && own && sign === cfg.symbol && (sign > 0 || hasLeft))
    return { amount: anyOf(main, d, sign) }

  // The direction in which the rod should still have room.
  let room = sign < 0 && !hasLeft ? -1 : 0
  if (!cfg?.param2AvgLimits && next)
    room = next.symb
  if (rod === 0 && d === 0 && (cfg?.formulasType === 'b69' || cfg?.formulasType === 'b10'))
    room = sign

  const repeats = (amount: number) => hasRod(previous, rod) && Math.abs(amount) === digitOn(previous, rod)
  const fresh = (direction: number) => {
    let amount = taughtAmount(taught, d, direction, room)
    for (let draws = 1; draws < 5 && repeats(amount); draws++)
      amount = taughtAmount(taught, d, direction, room)
    return amount
  }
  const tens = cfg?.formulasType === 't10' || cfg?.formulasType === 't69'
  const usual = fresh(sign)
  const turns = repeats(usual) && (!cfg || tens)
  const amount = turns ? fresh(-sign) || usual : usual
  if (!amount && tens)
    throw new DeadEnd('10组合出现0')
  return { amount, turns }
}

/** A digit that leaves room for the numbers to come. */
function onEmptyRod({ practised: { cfg, taught, units }, sign, next, rod }: Place): Step {
  const type = cfg?.formulasType
  if (units && (rod === 1 || (rod === 2 && type === 'b90100')) && required(next).digits === 1) {
    // The next number is to carry from here, so this rod has to show what the formula needs.
    return { amount: rod === 2 ? randomInt(1, 9) : carries[type as Carry].left }
  }
  if (sign < 0)
    throw new DeadEnd('无数 但是符号不一致')
  const middle = taught.filter(({ d }) => d >= 2 && d <= 8)
  return { amount: pick(middle.length ? middle : taught).d }
}

/** Anything taught for a rod, or 0. With `room` it doesn't use up the rod in that direction. */
function taughtAmount(taught: FormulaInput[], d: number, direction: number, room = 0): number {
  const { p, n } = entryOf(taught, d) ?? { p: [], n: [] }
  if (direction < 0)
    return pick(room < 0 ? n.filter(value => d + value >= 0) : n) ?? 0
  if (room <= 0)
    return pick(p) ?? 0
  return pick(p.filter(value => d + value < 8)) ?? pick(p.filter(value => d + value < 10)) ?? 0
}
