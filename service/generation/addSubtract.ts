import type { Generators } from './body'
import type { Signs } from './chains'
import { between, digits } from '@/utils/questions/digits'
import { evenDigits, lengthsOf } from '@/utils/questions/plmin'
import { ordered } from '@/utils/questions/rowOrder'
import { pick, randomInt, shuffle } from '@/utils/random'
import { list, record, refuse } from '../check'
import { doubleMoves, singleMoves } from './beads'
import { checkRows, choice, isOn, quantity, whole } from './body'
import { borrowing, carrying } from './carries'
import { chain, graded, signed, signsOf, sum, texts, withSigns } from './chains'
import { rangeOf } from './numerals'

type Body = Record<string, unknown>

const times = <T>(count: number, make: (at: number) => T) => Array.from({ length: count }, (_, at) => make(at))

/** 多档设数, by its code: what the digits of a number look like. */
const patterns: Record<number, (text: string) => string> = {
  1: text => text,
  2: text => text.charAt(0).repeat(text.length),
  3: text => text.length > 1 ? `${text.slice(0, -1)}0` : text,
  4: text => text.length > 2 ? `${text[0]}${'0'.repeat(text.length - 2)}${text.at(-1)}` : text,
  5: text => text.charAt(0).padEnd(text.length, '0'),
}

/** 均匀 takes all digits equally often, 随机 any. */
const digitSource = (code: unknown) => choice(code, 2) === 1 ? evenDigits() : (length: number) => digits(length, 0)

function comprehensive(body: Body) {
  const count = quantity(body)
  const lengths = lengthsOf(list(body.several, rows => whole(rows, '笔数', 0, 200), '请设置笔数', 12))
  checkRows(lengths.length, count)
  const type = choice(body.question_type, 4)
  const sort = choice(body.sort, 5)
  const gears = list(body.multiple_gear, gear => choice(gear, 5), '请选择多档设数', 5)
  const source = digitSource(body.uniform_random)
  const row = (length: number) => BigInt(patterns[pick(gears.length ? gears : [1])]!(source(length)))
  return times(count, at => ({
    list: texts(graded(isOn(body.basic_advanced), () =>
      chain({ lengths, sort, signs: signsOf(type, at), row }))),
  }))
}

/** The lengths of the rows: counted one by one, or all the same. */
function spanOf(body: Body, least: number): number[] {
  const [min, max] = [whole(body.num_min, '最小位数', least, 12), whole(body.num_max, '最大位数', least, 12)]
  if (min > max)
    refuse('最小位数不能大于最大位数')
  const entries = list(body.digits_strokes, (entry) => {
    const { few_digits, few_strokes } = record(entry)
    return [whole(few_digits, '位数', min, max), whole(few_strokes, '笔数', 0, 50)] as const
  }, '请设置笔数', 13)
  const lengths = entries.length
    ? entries.flatMap(([length, rows]) => times(rows, () => length))
    : times(whole(body.num_total, '笔数', 1, 650), () => max)
  checkRows(lengths.length, quantity(body))
  return lengths
}

function smallTraining(body: Body) {
  const lengths = spanOf(body, 0)
  const places = whole(body.radix_point, '小数位数', 0, 12)
  if (!places && lengths.includes(0))
    refuse('没有小数时，位数不能是0')
  const type = choice(body.question_type, 4)
  const sort = choice(body.sort, 5)
  const source = digitSource(body.uniform_random)
  // The last decimal is never 0: it would not be written.
  const row = (length: number) => BigInt(source(length + places).replace(/0$/, () => places ? `${randomInt(1, 9)}` : '0'))
  return times(quantity(body), at => ({
    list: texts(graded(isOn(body.basic_advanced), () =>
      chain({ lengths, sort, signs: signsOf(type, at), row })), places),
  }))
}

/**
 * Chains in which nearly every row carries (连续进位) or borrows (连续退位) on all its rods. Who forgets that on
 * the tens ends up ten too high (多十) or ten too low (少十): for those the units alone have to borrow or carry.
 */
function easyWrongMix(body: Body) {
  const lengths = spanOf(body, 1)
  const type = choice(body.question_type, 3)
  const unitsOnly = type === 3
  // No form offers an order beside 多十 and 少十.
  const sort = unitsOnly ? 1 : choice(body.sort, 5)
  const row = (unitsOnly ? choice(body.many_less_ten, 2) === 1 : type === 2) ? borrowing : carrying
  const subtracts = row === borrowing
  // Of any order those count from which something can be taken: a long number comes first.
  const inOrder = subtracts && sort === 1 ? 2 : sort
  const build = (first?: bigint) => {
    const rows: bigint[] = []
    let total = 0n
    for (const length of ordered(lengths, inOrder)) {
      const next = rows.length ? row(total, length, unitsOnly ? 1 : length) : first ?? row(0n, length, 0)
      rows.push(next)
      total += next
    }
    return rows
  }
  /** The first number isn't the largest, as it should be, or so many numbers only refill the total. */
  const flaws = ([first = 0n, ...others]: bigint[]) => {
    if (sort === 2 && others.some(other => other > first || -other > first))
      return Infinity
    return subtracts ? others.filter(other => other > 0n).length : 0
  }
  return times(quantity(body), () => {
    let best = build()
    for (let tries = 0; flaws(best) && tries < (flaws(best) === Infinity ? 50 : 10); tries++) {
      const rows = build()
      if (flaws(rows) < flaws(best))
        best = rows
    }
    return { list: texts(flaws(best) < Infinity ? best : build(rangeOf(Math.max(...lengths))[1])) }
  })
}

function easyMixBeads(body: Body) {
  const three = whole(body.strokes_num, '笔数', 2, 3) === 3
  const complementary = choice(body.type, 2) === 2
  const groups = list(body.groups_and, group => choice(group, 8), '请选择组合', 8)
  if (!groups.length)
    refuse('请选择组合')
  const next = (three ? doubleMoves : singleMoves)(groups, complementary)
  return times(quantity(body), () => ({ list: texts(next()) }))
}

/** Where the added digits go: 首档, 尾档, 中间. */
const extensions: Record<number, (text: string, digit: string, count: number) => string> = {
  1: (text, digit) => digit + text,
  2: (text, digit) => text + digit,
  3: (text, digit, count) => {
    const middle = Math.ceil(text.length / 2)
    return text.slice(0, middle) + digit.repeat(count) + text.slice(middle)
  },
}

/** Each chain comes with the same chain whose numbers have more digits. */
function increaseSpeed(body: Body) {
  const lengths = spanOf(body, 1)
  const extend = extensions[choice(body.question_type, 3)]!
  const digit = `${whole(body.add_number, '添数', 0, 9)}`
  const extra = whole(body.how_many, '档数', 0, 9)
  const form = choice(body.questionForm, 4)
  const sort = choice(body.sort, 5)
  const source = evenDigits()
  const row = (length: number) => BigInt(patterns[isOn(body.identical) ? 2 : 1]!(source(length)))
  const extended = (rows: bigint[]) => rows.map(number => number < 0n ? -BigInt(extend(`${-number}`, digit, extra)) : BigInt(extend(`${number}`, digit, extra)))
  return times(quantity(body), (at) => {
    const make = (signs: Signs) => chain({ lengths, sort, signs, row })
    let rows = make(signsOf(form, at))
    // The added digits can turn the total of a chain below 0.
    for (let tries = 0; tries < 50 && fallsBelow0(extended(rows)); tries++)
      rows = make(signsOf(form, at))
    if (fallsBelow0(extended(rows)))
      rows = make('plus')
    return { list: texts(rows), difficult: texts(extended(rows)) }
  })
}

function fallsBelow0(rows: readonly bigint[]) {
  let total = 0n
  return rows.some(row => (total += row) < 0n)
}

/** The same numbers again and again, in their order or mixed anew in every round. */
function fixedLoop(body: Body) {
  const count = quantity(body)
  const numbers = String(body.num_array).split(/[,|]/).filter(Boolean)
  if (!numbers.length || !numbers.every(number => /^\d{1,20}$/.test(number)))
    refuse('数组只能是用逗号隔开的数')
  const loops = whole(body.loop_count, '循环次数', 1, 50)
  checkRows(numbers.length * loops, count)
  const inOrder = choice(body.type, 2) === 2
  const form = choice(body.questionForm, 4)
  const rounds = () => times(loops, () => inOrder ? numbers : shuffle(numbers)).flat().map(BigInt)
  return times(count, (at) => {
    const signs = signsOf(form, at)
    return { list: texts(signs === 'minus' ? allTaken(rounds()) : withSigns(signs, () => signed(rounds(), signs))) }
  })
}

/** All but the first are taken away. Where that one is too small, another comes before it. */
function allTaken(rows: bigint[]) {
  const [first = 0n, ...others] = rows
  const total = sum(rows)
  return 2n * first >= total
    ? [first, ...others.map(row => -row)]
    : [between(total, rangeOf(`${total}`.length)[1]), ...rows.map(row => -row)]
}

export const addSubtract = {
  comprehensiveApi: comprehensive,
  smallTrainingApi: smallTraining,
  easyWrongMixApi: easyWrongMix,
  easyMixBeadsApi: easyMixBeads,
  increaseSpeedApi: increaseSpeed,
  fixedLoopApi: fixedLoop,
} satisfies Partial<Generators>
