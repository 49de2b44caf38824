/*
 * Checks the chains of numbers that the generator returns for ticked formulas, starting from the
 * set-up form and ending at the reply. A chain is replayed move by move, and each move is turned
 * into ticks by bead arithmetic, without the tables that the generator relies on. The tests then
 * compare these ticks with the ticked tags, or look at the lengths, order and repetition of the
 * numbers. Each test starts from the same random seed.
 */
import type { FormulasV2Params, FormulaTag, V2GenParams } from '@/config/dataConfig/served'
import { beforeEach, expect, it } from 'vitest'
import { serviceModes } from '@/config/trainingModes'
import { formulasV2 } from '@/forms'
import { replay } from '@/testing/replay'
import { formulaGroups, orderCount, tagsOf } from '@/utils/questions/formulaGroups'
import { drawFrom, seeded } from '@/utils/random'
import { generate } from './index'

// Without a fresh seed, the chains of a test would depend on how many random numbers the tests
// before it had used.
beforeEach(() => drawFrom(seeded(9)))

/** The chains of one set, from what was chosen on the set-up screen. */
function ask(order: number, choices: Partial<FormulasV2Params>, quantity = 40) {
  const form = formulasV2('student', order)
  const { apiParams } = form.params({ ...form.initial(), ...choices }, { ...serviceModes(), numberOfQuestion: quantity }) as V2GenParams
  const { process } = generate('formulasApi', JSON.parse(JSON.stringify(apiParams)))
  const chains = (process as { list: string[] }[]).map(({ list }) => list.map(Number))
  expect(chains).toHaveLength(quantity)
  return chains
}

const lengthsOf = (chain: number[]) => chain.map(number => `${Math.abs(number)}`.length).join('')
/**
 * The position gives the length: counts(0, 6) means six numbers of two digits, and the lengths
 * that are not given become 0.
 */
const counts = (...some: number[]) => Object.fromEntries([1, 2, 3, 4, 5, 6].map((length, at) => [`digit${length}`, some[at] ?? 0]))

const beadsOf = (digit: number) => [Math.floor(digit / 5), digit % 5] as const

/** Whether the beads of a rod can do it without another rod and without making room. */
function isDirect(d: number, value: number) {
  // The upper bead is worth five and each lower bead one, so 7 splits into 1 and 2.
  const [[upper, lower], [five, ones]] = [beadsOf(d), beadsOf(Math.abs(value))]
  const [above, below] = [upper + Math.sign(value) * five, lower + Math.sign(value) * ones]
  return above >= 0 && above <= 1 && below >= 0 && below <= 4
}

/** What a carry or a borrow finds on the rod on the left. */
const carriedInto: Record<string, string> = { p4: '4050p', p9: '90100p', m5: '4050m', m0: '90100m' }

/** The ticks under which a move belongs, told by the beads alone. */
function ticksOf(value: number, d: number, left?: number): string[] {
  const [sign, amount] = value > 0 ? ['p', `+${value}`] : ['m', `${value}`]
  if (isDirect(d, value))
    return [`09b ${Math.abs(value) > 5 ? amount : d < 5 && Math.abs(value) < 5 ? '04b' : '15b'}`]
  // Only moves that aren't direct get this far. 3 + 4 ends at 7 on the same rod and gives "5p +4",
  // while 8 + 4 goes beyond 9 and falls through to the groups 10 and 69.
  if (d + value >= 0 && d + value <= 9)
    return [`5${sign} ${amount}`]
  // Without a rod on the left, the key matches no entry, so no carry is reported. With a 4 there,
  // 8 + 4 reports 4050p as well as "10p +4".
  const carry = carriedInto[`${sign}${left}`]
  return [`${isDirect(d, value - 10 * Math.sign(value)) ? 10 : 69}${sign} ${amount}`, ...carry ? [`${carry} ${carry}`] : []]
}

function workedIn(chain: number[]) {
  const worked: string[] = []
  replay(chain, (...move) => worked.push(...ticksOf(...move)))
  return worked
}

const everyTag = (order: number) => formulaGroups(order, 'new').flatMap(tagsOf)
const tickOf = ({ parentLabel, label }: FormulaTag) => `${parentLabel} ${label}`
/**
 * The text is doubled because a carry tag has the same parent label and label.
 */
const carries = Object.values(carriedInto).map(label => `${label} ${label}`)

it.each<[string, Partial<FormulasV2Params>, string, string[]]>([
  ['two numbers of 2 digits', {}, '请增加笔数或位数', ['90100m 90100m']],
  ['three numbers of 1 digit', { digits: 1, strokes: 3 }, '请增加笔数或位数', carries],
  ['five numbers like 444', { digits: 3, strokes: 5, advance: true }, '请关闭多档同数', carries],
  ['twelve long numbers', { digits: 10, strokes: 12 }, '', []],
  ['numbers of mixed lengths', { index: 1, param2: counts(2, 2, 1) }, '', []],
  ['the same, rising and advanced', { index: 1, param2: counts(1, 4), advance: true, multiSort: 3 }, '', []],
])('works a ticked formula as itself in every question, or says what to change: %s', (_, choices, advice, none) => {
  for (let order = 0; order < orderCount; order++) {
    for (const tag of everyTag(order)) {
      const [tick, label] = [tickOf(tag), `order ${order}, ${tag.name}`]
      if (none.includes(tick)) {
        expect(() => ask(order, { ...choices, tags: [tag] }), label).toThrow(`没有合适的题目，${advice}`)
        continue
      }
      for (const chain of ask(order, { ...choices, tags: [tag] }, 8))
        expect(workedIn(chain), `${label}: ${chain.join(' ')}`).toContain(tick)
    }
  }
}, 30_000)

it('asks nothing of numbers like 444 that a child has not met, carries between the rods included', () => {
  for (let order = 0; order < orderCount; order++) {
    // Carries are taken out of the teaching sequence here and out of the worked ticks below. If
    // only one side dropped them, a chain with a carry would fail.
    const met = everyTag(order).filter(({ parentLabel }) => !Object.values(carriedInto).includes(parentLabel))
    met.forEach((tag, at) => {
      const allowed = met.slice(0, at + 1).map(tickOf)
      for (const chain of ask(order, { digits: 2, strokes: 12, advance: true, tags: [tag] }, 4))
        expect(allowed, `order ${order}, ${tag.name}: ${chain.join(' ')}`).toEqual(expect.arrayContaining(workedIn(chain).filter(tick => !carries.includes(tick))))
    })
  }
})

it('asks for every ticked formula in a set', () => {
  // The set has exactly as many chains as ticked formulas, so a formula that gets no chain of its
  // own can only appear by chance in another one.
  const tags = everyTag(1).filter((_, at) => at % 3 === 0)
  const worked = ask(1, { strokes: 3, tags }, tags.length).flatMap(workedIn)
  expect(tags.map(tickOf).filter(tick => !worked.includes(tick))).toEqual([])
})

it('asks no chain twice while there are others', () => {
  // A Set compares arrays by identity, so the chains become text first: equal numbers in the same
  // order then count as one.
  const chains = ask(0, { digits: 1, strokes: 3 }, 20).map(String)
  expect(new Set(chains).size).toBe(20)
})

it('names a formula that has no question, even in a set too short for all', () => {
  // By default a chain has two numbers of two digits. The first stays below 100, so the second
  // finds no hundred to borrow from.
  const tags = everyTag(0).slice(-12)
  for (let again = 0; again < 5; again++)
    expect(() => ask(0, { tags }, 1)).toThrow('“100退90”没有合适的题目，请增加笔数或位数')
})

it('asks single numbers, of one digit only where a formula needs no other number', () => {
  const isOpen = ({ parentLabel }: FormulaTag) => !/^(?:5[pm]|10p|69p)$/.test(parentLabel)
  for (const tag of everyTag(0)) {
    expect(ask(0, { tags: [tag], strokes: 1 }, 5).map(lengthsOf), tag.name).toEqual(['2', '2', '2', '2', '2'])
    if (isOpen(tag))
      expect(ask(0, { tags: [tag], digits: 1, strokes: 1 }, 5).map(lengthsOf), tag.name).toEqual(['1', '1', '1', '1', '1'])
    else
      expect(() => ask(0, { tags: [tag], digits: 1, strokes: 1 }), tag.name).toThrow(`“${tag.name}”没有合适的题目，请增加笔数或位数`)
  }
  expect(ask(0, { tags: everyTag(0).slice(10, 20), index: 1, param2: counts(0, 0, 1) }, 5).map(lengthsOf)).toEqual(['3', '3', '3', '3', '3'])
  // Who ticks a single move sees it.
  expect(ask(0, { tags: everyTag(0).slice(3, 4), digits: 3, strokes: 1 }, 5).every(([number]) => `${number}`.includes('7'))).toBe(true)
})

// The patterns describe the lengths of five numbers with 1, 1, 2, 2 and 3 digits. Setting 1 takes
// any mix, 2 fixes only the longest at the front, 3 rises, 4 falls, and 5 alternates after the
// longest.
it.each([
  [1, /^[123]{5}$/],
  [2, /^3/],
  [3, /^11223$/],
  [4, /^32211$/],
  [5, /^31212$/],
])('多笔排序 %i', (multiSort, expected) => {
  const made = ask(0, { tags: everyTag(0).slice(12, 20), index: 1, param2: counts(2, 2, 1), multiSort }).map(lengthsOf)
  expect(made.filter(lengths => !expected.test(lengths))).toEqual([])
  expect(new Set(made).size > 1).toBe(multiSort < 3)
})

it('begins with the largest number, also among numbers of one length', () => {
  // The largest absolute value is compared with the first number itself, so that number must also
  // be positive.
  for (const chain of ask(0, { tags: everyTag(0).slice(-12), index: 1, param2: counts(0, 6) }))
    expect(Math.max(...chain.map(Math.abs)), chain.join(' ')).toBe(chain[0])
})

it('works more formulas in an advanced set than in a basic one', () => {
  const formulas = (advance: boolean) => ask(0, { tags: everyTag(0).slice(-8), index: 1, param2: counts(0, 6), advance })
    .flatMap(workedIn)
    .filter(tick => !tick.startsWith('09b'))
  expect(formulas(true).length).toBeGreaterThan(1.5 * formulas(false).length)
})

it('asks a question twice for comparison', () => {
  const chains = ask(5, { tags: everyTag(5).slice(-8), index: 1, param2: counts(3, 2), contrast: true })
  // The default quantity of 40 is even, so each chain has a partner: 0 with 1, 2 with 3, and so
  // on.
  for (let at = 0; at < chains.length; at += 2)
    expect(chains[at]).toEqual(chains[at + 1])
})
