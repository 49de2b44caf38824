/** The bead rules from which every formula table follows. */
import type { Carry, Complement, FormulaInput, FormulaRule, Limits } from './rules'
import { mergeFmsInput } from './rules'

/** One heaven bead worth five and four earth beads: a digit is what they show together. */
const heaven = (digit: number) => digit >= 5 ? 1 : 0
const earth = (digit: number) => digit % 5

/** Whether `value` needs nothing but its own beads: none has to make room, and no other rod helps. */
function direct(d: number, value: number) {
  const size = Math.abs(value)
  return value > 0
    ? heaven(d) + heaven(size) <= 1 && earth(d) + earth(size) <= 4
    : heaven(size) <= heaven(d) && earth(size) <= earth(d)
}

interface Family {
  amounts: number[]
  /** The rod digits on which an amount is worked this way. */
  on: (d: number, k: number) => boolean
  /** How three schools say it. */
  wordings: ((k: number) => string)[]
  limits?: Limits
}

const fromTwoNumbers: Limits = { param1DigitsLimits: [[1, 2]], param2DigitsLimits: [[1, 2]] }

const to4 = [1, 2, 3, 4]
const to9 = [1, 2, 3, 4, 5, 6, 7, 8, 9]
const from6 = [6, 7, 8, 9]

const families: Record<Complement, Family> = {
  t5: {
    amounts: to4,
    on: (d, k) => d >= 5 - k && d <= 4,
    wordings: [k => `+${k}=+5-${5 - k}`, k => `加${k}下${10 - k}`, k => `加${k}下5去${5 - k}`],
    limits: {
      ...fromTwoNumbers,
      symbPlusModes: [[1, -1, 1], [-1, 1, -1], [1, 1, -1]],
      symbPlusModes2: [[1, -1], [1, 1], [1, 1], [1, 1], [1, 1], [1, 1], [-1, 1]],
    },
  },
  b5: {
    amounts: to4,
    on: (d, k) => d >= 5 && d <= 4 + k,
    wordings: [k => `-${k}=+${5 - k}-5`, k => `减${k}上${10 - k}`, k => `减${k}上${5 - k}去5`],
    limits: { ...fromTwoNumbers, symbMinusModes: [[1, -1, -1]], symbMinusModes2: [[1, -1], [-1, 1]] },
  },
  t10: {
    amounts: to9,
    on: (d, k) => d + k >= 10 && direct(d, k - 10),
    wordings: [k => `+${k}=-${10 - k}+10`, k => `加${k}进1减${10 - k}`, k => `加${k}去${10 - k}进1`],
    limits: {
      ...fromTwoNumbers,
      symbPlusModes: [[1, 1, 1], [1, 1, -1], [-1, 1, 1], [1, 1, -1]],
      symbPlusModes2: [[-1, 1], [1, 1], [1, -1]],
    },
  },
  b10: {
    amounts: to9,
    on: (d, k) => d < k && direct(d, 10 - k),
    wordings: [k => `-${k}=-10+${10 - k}`, k => `减${k}退1加${10 - k}`, k => `减${k}退1还${10 - k}`],
  },
  t69: {
    amounts: from6,
    on: (d, k) => d >= 5 && d <= 14 - k,
    wordings: [k => `+${k}=+${k - 5}-5+10`, k => `加${k}进1上${k}`, k => `加${k}上${k - 5}去5进1`],
    limits: fromTwoNumbers,
  },
  b69: {
    amounts: from6,
    on: (d, k) => d >= k - 5 && d <= 4,
    wordings: [k => `-${k}=-10+5-${k - 5}`, k => `减${k}退1下${k}`, k => `减${k}退1下5去${k - 5}`],
  },
}

const digits = [0, ...to9]

const signOf = (family: Complement | Carry) => family.startsWith('t') ? 1 : -1

/** The rules of a complement family in one wording, from the smallest amount up. */
export function complementRules(family: Complement, wording = 0): FormulaRule[] {
  const symbol = signOf(family)
  const { amounts, on, wordings, limits } = families[family]
  return amounts.map(k => ({
    name: wordings[wording]!(k),
    inputF: digits.filter(d => on(d, k)).map(d => symbol > 0 ? { d, p: [k], n: [] } : { d, p: [], n: [-k] }),
    cfg: { formulasType: family, symbol, ...limits },
  }))
}

/** Entries for `rods`, with those of the offered values that need no formula. */
function directMoves(rods: number[], offered: (d: number) => number[]): FormulaInput[] {
  return rods.map((d) => {
    const values = offered(d).filter(value => direct(d, value))
    return { d, p: values.filter(value => value > 0), n: values.filter(value => value < 0) }
  })
}

const both = (values: number[]) => [...values, ...values.map(value => -value)]
const low = [0, 1, 2, 3, 4]
const high = [5, 6, 7, 8, 9]

/** The moves that need no formula. */
export function directRules(): FormulaRule[] {
  return [
    { name: '0-4下珠', inputF: directMoves(low, () => both(to4)) },
    { name: '1-5上下珠', inputF: [...directMoves(low, () => [5]), ...directMoves(high, () => [...both(to4), -5])] },
    {
      name: '6-9上下珠混合',
      inputF: [
        ...directMoves([0, 1, 2, 3], () => from6),
        // On 6 the lesson takes 5 and never 1.
        ...directMoves(from6, d => [...to4, ...(d === 6 ? [-5] : to4.map(k => -k)), ...from6.map(k => -k)]),
      ],
    },
  ]
}

/** The moves of the last direct lesson that can be taught one by one, in this order. */
export const singleMoves = [...from6, ...from6.map(k => -k)]

/**
 * Carries that change the rod on the left in turn. The blank in the later names is meant:
 * within a teaching order it tells them from the earlier ones.
 */
export const carries: Record<Carry, { left: number, rules: [name: string, subOrder: Complement][] }> = {
  t4050: { left: 4, rules: [['10的组合', 't10'], ['6-9的组合', 't69']] },
  b4050: { left: 5, rules: [['10的分解', 'b10'], ['6~9的分解', 'b69']] },
  t90100: { left: 9, rules: [['10 的组合', 't10'], ['6-9 的组合', 't69']] },
  b90100: { left: 0, rules: [['10 的分解', 'b10'], ['6~9 的分解', 'b69']] },
}

export function carryRules(set: Carry): FormulaRule[] {
  const symbol = signOf(set)
  return carries[set].rules.map(([name, subOrder]) => ({
    name,
    inputF: mergeFmsInput(complementRules(subOrder)),
    cfg: { formulasType: set, symbol, subOrder },
    preNumbers: [carries[set].left],
  }))
}
