/**
 * Writes up to four planned numbers, one of which shows the practised formula. It does so on the units rod, and a carry on
 * the tens as well, where two numbers before it have led there. All other rods take what was taught.
 */
import type { Carry, FormulaCfg, FormulaInput } from '../rules'
import type { Draft, Move, Rod } from './draft'
import type { PlannedStroke } from './signs'
import { pick, randomInt } from '@/utils/random'
import { carries } from '../families'
import { valuesOf } from '../rules'
import { DeadEnd, writeNumber } from './draft'

/** What is practised, and the moves that it may use, by rod digit. */
export interface Practised {
  cfg?: FormulaCfg
  main: FormulaInput[]
  taught: FormulaInput[]
  /** The moves of the units rod for a formula that shows on the tens rod. */
  units?: FormulaInput[]
}

const entryOf = (table: FormulaInput[], d: number) => table.find(entry => entry.d === d)

function required<T>(value: T | undefined, message = '出题逻辑有误'): T {
  if (value === undefined)
    throw new DeadEnd(message)
  return value
}

export function writeGroup(practised: Practised, plan: readonly PlannedStroke[], total: number): number[] {
  const type = practised.cfg?.formulasType
  const digitFor = (draft: Draft, rod: Rod) => moveFor(practised, draft, rod)
  const numbers: number[] = []
  let route = 0
  for (const { symb } of plan) {
    const draft = { plan, numbers, total, route }
    let next = writeNumber(draft, { sign: symb, route, fromTop: type === 'b10' || type === 'b69' }, digitFor)
    if (!next.fits && type !== 'b90100' && type !== 't10')
      next = writeNumber(draft, { sign: -next.sign, route: next.route, fromTop: false }, digitFor)
    if (total + next.num < 0)
      throw new DeadEnd(`出现负数${next.num}`)
    if (!next.fits)
      throw new DeadEnd('位数与配置不符')
    numbers.push(next.num)
    total += next.num
    route = next.route
  }
  return numbers
}

function moveFor(practised: Practised, draft: Draft, rod: Rod): Move {
  /** How many numbers it is to the one that shows the formula. */
  const ahead = draft.plan.findIndex(({ putout }) => putout) - draft.numbers.length
  const waits = rod.place === 0 || (rod.place === 1 && practised.units)
  if (waits && ahead === 2)
    return setOut(practised, draft, rod)
  if (waits && ahead === 1)
    return arrive(practised, draft, rod)
  if (waits && ahead === 0)
    return { amount: required(pick(valuesOf(required(entryOf(rod.place ? practised.main : practised.units ?? practised.main, rod.d)), rod.sign))) }
  return rod.stands ? onFreeRod(practised, draft, rod) : onEmptyRod(practised, draft, rod)
}

/** The first of two moves that bring the rod to a digit on which the formula applies; the second is for the next number. */
function setOut({ main, taught }: Practised, { plan, numbers }: Draft, { d, sign }: Rod): Move {
  const next = plan[numbers.length + 1]!
  const moves = ({ p, n }: FormulaInput) => [...p, ...n]
  const routes = moves(required(entryOf(taught, d))).flatMap((amount) => {
    const between = entryOf(taught, d + amount)
    return between
      ? moves(between)
          .filter(route => main.some(entry => [0, 10, -10].includes(d + amount + route - entry.d)))
          .map(route => ({ amount, route }))
      : []
  }).filter(({ amount, route }) => amount * sign > 0 && route * next.symb > 0)
  const varied = routes.filter(({ amount, route }) => d !== Math.abs(amount) && Math.abs(amount) !== Math.abs(route))
  return required(pick(varied) ?? pick(routes), '无法找到可出题路径~~~')
}

/** The second of the two moves, or whatever else leads to the formula. */
function arrive({ main, taught, units }: Practised, { route }: Draft, { place, d, sign }: Rod): Move {
  if (place)
    return { amount: route || taughtAmount(taught, d, sign) }
  if (!units)
    return { amount: route || pick(main).d, route: 0 }
  const amount = pick(valuesOf(entryOf(units, d) ?? { d, p: [], n: [] }, sign))
  return amount ? { amount } : { amount: route || taughtAmount(taught, d, sign), route: 0 }
}

/** The practised formula wherever it fits, otherwise a taught amount that doesn't repeat the last digit. */
function onFreeRod({ cfg, main, taught }: Practised, { plan, numbers }: Draft, { place, d, sign, hasLeft, previous }: Rod): Move {
  const own = entryOf(main, d)
  if (cfg && own && sign === cfg.symbol && (sign > 0 || hasLeft))
    return { amount: required(pick(valuesOf(own, sign))) }

  const next = plan[numbers.length + 1]
  // The direction in which the rod should still have room.
  let room = sign < 0 && !hasLeft ? -1 : 0
  if (!cfg?.param2AvgLimits && next)
    room = next.symb
  if (place === 0 && d === 0 && (cfg?.formulasType === 'b69' || cfg?.formulasType === 'b10'))
    room = sign

  const repeats = (amount: number) => Math.abs(amount) === previous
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
function onEmptyRod({ cfg, taught, units }: Practised, { plan, numbers }: Draft, { place, sign }: Rod): Move {
  const type = cfg?.formulasType
  if (units && (place === 1 || (place === 2 && type === 'b90100')) && required(plan[numbers.length + 1]).digits === 1) {
    // The next number is to carry from here, so this rod has to show what the formula needs.
    return { amount: place === 2 ? randomInt(1, 9) : carries[type as Carry].left }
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
