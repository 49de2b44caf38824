/** 易混动珠: moves that look alike on the abacus although they follow different formulas. */
import type { Complement } from '@/utils/formulas/rules'
import { isEqual, minBy, sumBy } from 'es-toolkit'
import { complementRules } from '@/utils/formulas/families'
import { dealer, shuffle } from '@/utils/random'
import { refuse } from '../check'

/** The formulas of each combination, by its code. */
const combinations: Record<number, [Complement, Complement]> = {
  1: ['t5', 't69'],
  2: ['t5', 't10'],
  3: ['t10', 't69'],
  4: ['b5', 'b69'],
  5: ['b5', 'b10'],
  6: ['b10', 'b69'],
  7: ['t10', 't10'],
  8: ['b10', 'b10'],
}

interface Move { d: number, value: number }

/** The rod digits on which a formula works, with the value that is worked on them. */
function movesOf(family: Complement): Move[] {
  return complementRules(family)
    .flatMap(({ inputF }) => inputF.flatMap(({ d, p, n }) => [...p, ...n].map(value => ({ d, value }))))
}

/** 相同: both move the same earth beads, as 4 and 9 do. 互补: together they are ten, as are two different moves of 5. */
function alike(a: Move, b: Move, complementary: boolean) {
  return complementary
    ? Math.abs(a.value) + Math.abs(b.value) === 10 && !isEqual(a, b)
    : Math.abs(a.value) % 5 === Math.abs(b.value) % 5 && a.value !== -b.value
}

function pairs(families: [Complement, Complement][], complementary: boolean) {
  const found = families.flatMap(([first, second]) => movesOf(first).flatMap(one =>
    movesOf(second).filter(other => alike(one, other, complementary)).map(other => [one, other] as const)))
  return found.length ? found : refuse('所选组合没有题目，请调整选项')
}

/** A subtraction may need a ten, so its number has some. */
const shown = (d: number, ...values: number[]) => BigInt(values.some(value => value < 0) ? 20 + d : d)

/**
 * Chains of two rows: the two moves of a pair follow each other, each on a number of its own. A move belongs to several
 * pairs, so the next pair is one whose moves were asked least.
 */
export function singleMoves(codes: number[], complementary: boolean): () => bigint[] {
  const all = pairs(codes.map(code => combinations[code]!), complementary).map(pair => pair.map(({ d, value }) => [shown(d, value), BigInt(value)]))
  const times = new Map<string, number>()
  const asked = (chain: bigint[]) => times.get(chain.join()) ?? 0
  let waiting: bigint[][] = []
  return () => {
    if (!waiting.length)
      waiting = [...minBy(shuffle(all), pair => sumBy(pair, asked))!]
    const chain = waiting.shift()!
    times.set(chain.join(), asked(chain) + 1)
    return chain
  }
}

/** Chains of three rows: both moves on one number, with any two formulas of the combinations. */
export function doubleMoves(codes: number[], complementary: boolean): () => bigint[] {
  const families = [...new Set(codes.flatMap(code => combinations[code]!))]
  const both = pairs(families.flatMap(first => families.map((second): [Complement, Complement] => [first, second])), complementary)
  const linked = both.filter(([one, other]) => (one.d + one.value + 10) % 10 === other.d)
  const next = dealer(linked.length ? linked : refuse('所选组合没有题目，请调整选项'))
  return () => {
    const [one, other] = next()
    return [shown(one.d, one.value, other.value), BigInt(one.value), BigInt(other.value)]
  }
}
