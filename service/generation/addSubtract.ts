import type { Body, Generators } from './body'
import type { Signs } from './chains'
import { lengthsOf } from '@/utils/questions/counts'
import { between } from '@/utils/questions/digits'
import { pick, randomInt, shuffle } from '@/utils/random'
import { list, refuse } from '../check'
import { doubleMoves, singleMoves } from './beads'
import { checkRows, choice, isOn, questions, spanOf, whole } from './body'
import { easyWrongMix } from './carries'
import { chain, graded, signed, signsOf, sum, texts, withSigns } from './chains'
import { digitSource, evenly } from './digitSource'
import { rangeOf } from './numerals'

/** 多档设数, by its code: what the digits of a number look like. */
const patterns: Record<number, (text: string) => string> = {
  1: text => text,
  2: text => text.charAt(0).repeat(text.length),
  3: text => text.length > 1 ? `${text.slice(0, -1)}0` : text,
  4: text => text.length > 2 ? `${text[0]}${'0'.repeat(text.length - 2)}${text.at(-1)}` : text,
  5: text => text.charAt(0).padEnd(text.length, '0'),
}

/** Chains of 均匀 or 随机 digits, 基础 or 进阶. `row` makes a number of the digits that it asks for. */
function gradedChains(body: Body, count: number, lengths: number[], row: (length: number, digits: (count: number) => string) => string, places = 0) {
  const type = choice(body.question_type, 4)
  const sort = choice(body.sort, 5)
  const source = digitSource(body.uniform_random)
  return questions(count, (at) => {
    const rows = graded(isOn(body.basic_advanced), () => {
      const digits = source.draft()
      return chain({ lengths, sort, signs: signsOf(type, at), row: length => BigInt(row(length, digits)) })
    })
    source.asked(rows)
    return { list: texts(rows, places) }
  })
}

function comprehensive(body: Body, count: number) {
  const lengths = lengthsOf(list(body.several, rows => whole(rows, '笔数', 0, 200), '请设置笔数', 12))
  checkRows(lengths.length, count)
  const gears = list(body.multiple_gear, gear => choice(gear, 5), '请选择多档设数', 5)
  return gradedChains(body, count, lengths, (length, digits) => patterns[pick(gears.length ? gears : [1])]!(digits(length)))
}

function smallTraining(body: Body, count: number) {
  const lengths = spanOf(body, 0, count)
  const places = whole(body.radix_point, '小数位数', 0, 12)
  if (!places && lengths.includes(0))
    refuse('没有小数时，位数不能是0')
  // The last decimal is never 0: it would not be written.
  return gradedChains(body, count, lengths, (length, digits) => digits(length + places).replace(/0$/, () => places ? `${randomInt(1, 9)}` : '0'), places)
}

function easyMixBeads(body: Body, count: number) {
  const three = whole(body.strokes_num, '笔数', 2, 3) === 3
  const complementary = choice(body.type, 2) === 2
  const groups = list(body.groups_and, group => choice(group, 8), '请选择组合', 8)
  if (!groups.length)
    refuse('请选择组合')
  const next = (three ? doubleMoves : singleMoves)(groups, complementary)
  // What looks alike stays together, also where a move belongs to several pairs.
  return Array.from({ length: count }, () => ({ list: texts(next()) }))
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
function increaseSpeed(body: Body, count: number) {
  const lengths = spanOf(body, 1, count)
  const extend = extensions[choice(body.question_type, 3)]!
  const digit = `${whole(body.add_number, '添数', 0, 9)}`
  const extra = whole(body.how_many, '档数', 0, 9)
  const form = choice(body.questionForm, 4)
  const sort = choice(body.sort, 5)
  const source = evenly()
  const extended = (rows: bigint[]) => rows.map(number => number < 0n ? -BigInt(extend(`${-number}`, digit, extra)) : BigInt(extend(`${number}`, digit, extra)))
  return questions(count, (at) => {
    const digits = source.draft()
    const row = (length: number) => BigInt(patterns[isOn(body.identical) ? 2 : 1]!(digits(length)))
    const make = (signs: Signs) => chain({ lengths, sort, signs, row })
    const signs = signsOf(form, at)
    let rows = make(signs)
    // The added digits can turn the total of a chain below 0.
    for (let tries = 0; tries < 50 && fallsBelow0(extended(rows)); tries++)
      rows = make(signs)
    if (signs === 'minus') {
      // All is taken from the first number: a longer one holds it.
      for (let length = `${rows[0]}`.length + 1; fallsBelow0(extended(rows)); length++)
        rows[0] = row(length)
    }
    if (fallsBelow0(extended(rows)))
      rows = make('plus')
    source.asked(rows)
    return { list: texts(rows), difficult: texts(extended(rows)) }
  })
}

function fallsBelow0(rows: readonly bigint[]) {
  let total = 0n
  return rows.some(row => (total += row) < 0n)
}

/** The same numbers again and again, in their order or mixed anew in every round. */
function fixedLoop(body: Body, count: number) {
  const array = String(body.num_array)
  const numbers = array.split(/[,|]/).filter(Boolean)
  if (!numbers.length || !numbers.every(number => /^\d+$/.test(number)))
    refuse('数组只能是用逗号隔开的数')
  const loops = whole(body.loop_count, '循环次数', 1, 50)
  // A very long number is as much work as several.
  checkRows(Math.max(numbers.length, array.length / 20) * loops, count)
  const inOrder = choice(body.type, 2) === 2
  const form = choice(body.questionForm, 4)
  const rounds = () => Array.from({ length: loops }, () => inOrder ? numbers : shuffle(numbers)).flat().map(BigInt)
  return questions(count, (at) => {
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
