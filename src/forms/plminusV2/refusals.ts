/** Choices from which no question can be made, and what helps. */
import type { EvenBlock, PlminusV2Params, Span } from './record'
import { uniq } from 'es-toolkit'
import { big, sum as sumOf } from '@/utils/decimal'
import { lengths } from '@/utils/questions/counts'
import { countsOf, lengthsOf } from '@/utils/questions/plmin'
import { noNumbers } from '../questions'
import { mixed, within } from './record'

/** The length of every number. */
function lengthsIn(block: Span) {
  // Counts of 2, 0 and 1 for the lengths 1 to 3 give [1, 1, 3]. With a single length of 2 and 5
  // strokes the result is [2, 2, 2, 2, 2].
  return mixed(block)
    ? lengths.filter(digits => within(block, digits)).flatMap(digits => Array.from<number>({ length: block.digits[`digit${digits}`] ?? 0 }).fill(digits))
    : Array.from<number>({ length: block.strokes }).fill(block.maxdigits)
}

const tooFew = (what: string, least: number) => `${what}至少要有${least}笔，请增加笔数`
const otherOrder = '这样排序没有可减的数，请换一种排序'

/** Subtractions were chosen, and there is nothing to subtract: 连减 takes all numbers from the longest, 加减 each from those before it. */
function noneToSubtract(sign: number, sort: number, lengths: readonly number[]) {
  if (sign > 2 && lengths.length < 2)
    return tooFew('减法', 2)
  // Equal sizes mean that no two numbers share a length: [1, 2] is refused here, while [1, 1, 2]
  // passes.
  if (sign === 4 && sort === 3 && uniq(lengths).length === lengths.length)
    return otherOrder
}

function evenRefusal({ digits, mode, multiSort }: EvenBlock) {
  const lengths = lengthsOf(countsOf(digits))
  return lengths.length ? noneToSubtract(mode, multiSort, lengths) : noNumbers
}

function mixRefusal(mix: PlminusV2Params['fallibleMix']) {
  // Option 4 is handled first because it depends on `group`, and its `strokes` say nothing about
  // the question.
  if (mix.option === 4)
    return mix.group.length ? undefined : '请选择组合'
  const borrows = mix.option === 3 ? mix.pattern === 1 : mix.option === 2
  // A borrow needs a ten, and numbers of one digit come to one first.
  const least = borrows && mix.maxdigits === 1 ? 3 : 2
  // Comes before the comparison with `least`, which would otherwise answer an empty choice with
  // the message about too few numbers.
  if (!mix.strokes)
    return noNumbers
  if (mix.strokes < least)
    return tooFew(borrows ? '退位' : '进位', least)
  if (mix.option === 2 && mix.multiSort === 3 && mixed(mix))
    return otherOrder
}

function loopRefusal({ array, loop, mode, type }: PlminusV2Params['extendDigit'], teacher: boolean) {
  // A piece can hold several numbers: '12||5' gives 12 and 5, as empty parts are dropped.
  const numbers = array.flatMap(piece => piece.split('|')).filter(Boolean)
  if (!numbers.length)
    return '数组不能为空'
  if (numbers.some(({ length }) => length > 20))
    return '数组里的数不能超过20位'
  // Repetition counts too, so one number in two loops is enough.
  if (mode > 2 && numbers.length * loop < 2)
    return tooFew('减法', 2)
  // The same kind of question has a different `mode` number in the two editions.
  const inTurn = mode === (teacher ? 4 : 3)
  // Refused if each number exceeds the sum of those before it: 1, 2, 4 is, but 1, 2, 3 isn't,
  // since 3 can be taken from 3. The first number has nothing before it and is skipped. `big` is
  // needed because 20 digits exceed what a plain number holds exactly.
  if (inTurn && type === 2 && loop === 1 && numbers.every((number, at) => !at || big(number).gt(sumOf(numbers.slice(0, at)))))
    return otherOrder
}

/**
 * Looked up by `calc`. A returned text is the reason for the refusal, and undefined lets the
 * request go ahead.
 */
export const refusals: Record<string, (record: PlminusV2Params, teacher: boolean) => string | undefined> = {
  均匀题型: ({ uniformity }) => evenRefusal(uniformity),
  随机题型: ({ random }) => evenRefusal(random),
  小数训练: ({ decimal }) => {
    // A length of 0 stands for numbers such as 0.5, which can't exist without decimal places. The
    // teacher's default of five such numbers is therefore refused once `decimal` is set to 0.
    const lengths = lengthsIn(decimal)
    return !decimal.decimal && lengths.includes(0) ? '没有小数时，位数不能是0' : noneToSubtract(decimal.mode, decimal.multiSort, lengths)
  },
  易错易混: ({ fallibleMix }) => mixRefusal(fallibleMix),
  扩位提速: ({ extendDigit: extension }, teacher) => {
    if (extension.option === 4)
      return loopRefusal(extension, teacher)
    // A child chooses no sign here.
    return teacher ? noneToSubtract(extension.mode, extension.multiSort, lengthsIn(extension)) : undefined
  },
}
