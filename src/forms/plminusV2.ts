/** 加减综合: chains of additions and subtractions. One number of a chain is a 笔, one place of a number a 位. */
import type { Field, Fields, Form, OpenForm, Side } from './form'
import type { DigitCounts } from '@/config/dataConfig/params'
import type { Request } from '@/config/service/generationCalls'
import { sum, uniq } from 'es-toolkit'
import { ask } from '@/config/service/generationCalls'
import { big, sum as sumOf } from '@/utils/decimal'
import { counts, lengths, longest } from '@/utils/questions/counts'
import { countsOf, lengthsOf } from '@/utils/questions/plmin'
import { sample } from '@/utils/random'
import { bounded } from '@/utils/stepper'
import { counted, listed, named, signs, sorts } from './options'
import { allModes, noNumbers, wholeModes } from './questions'
import { requestOf } from './request'

/**
 * Has no shortest or longest length and no total: `digits` alone says how many numbers there are
 * of each length.
 */
interface EvenBlock { digits: DigitCounts, mode: number, multiSort: number, multiNum: number, advance: boolean }

/** `strokes` numbers of `mindigits` to `maxdigits` digits; `digits` counts them by length when the two differ. */
interface Span { digits: DigitCounts, mindigits: number, maxdigits: number, strokes: number }

/** One block for each family. */
interface PlminusV2Params {
  /**
   * The Chinese name of the chosen family. `fields`, `requests`, `refusals` and `questions`
   * compare or look up this text, so a renamed family must change in all of them.
   */
  calc: string
  uniformity: EvenBlock
  random: EvenBlock
  decimal: Span & { mode: number, multiSort: number, advance: boolean, numCode: number, decimal: number }
  /**
   * Option 4 uses only `strokeCount`, `type` and `group`; options 1 to 3 use the others. `strokes`
   * and `strokeCount` are therefore separate numbers.
   */
  fallibleMix: Span & { option: number, multiSort: number, pattern: number, strokeCount: number, type: number, group: number[] }
  /**
   * Option 4 uses only `array`, `loop`, `type` and `mode`. The values of `mode` mean different
   * things there on the child's side, see `loopRefusal`.
   */
  extendDigit: Span & { option: number, multiSort: number, addNum: number, gradeNum: number, multiple: boolean, mode: number, array: string[], loop: number, type: number }
}

type SpanBlock = 'decimal' | 'fallibleMix' | 'extendDigit'

/**
 * Decides which numbers count. If the bounds differ, `digits` is the source and `strokes` is its
 * sum; if they are equal, `digits` is ignored and `strokes` is the user's own number.
 */
const mixed = (block: Span) => block.mindigits !== block.maxdigits
/** A child's numbers have one digit at least. */
const within = ({ mindigits, maxdigits, digits }: Span, length: number) => length >= mindigits && length <= maxdigits && `digit${length}` in digits

/**
 * The position gives the value that is stored in `group` and sent to the service. The first six
 * entries belong to type 1 and the last two to type 2, so a new or moved entry also affects the
 * limit of 6 in `pairs`.
 */
const bases = ['5的组合、6-9的组合', '5的组合、10的组合', '10的组合、6-9的组合', '5的分解、6-9的分解', '5的分解、10的分解', '10的分解、6-9的分解', '10的组合', '10的分解']
/** The pairs of formulas of 易混动珠: those of one kind, and those that are each other's opposite. */
const pairs = (type: number) => counted(...bases).filter(({ value }) => type === 1 ? Number(value) <= 6 : Number(value) > 6)

/** What the options of 易错易混 begin with: the longest number, and how many there are of some length. */
const widest: Record<number, number> = { 1: 3, 2: 4, 3: 2 }
/**
 * Laid over the existing counts by `chooseMix`, on the teacher's side only; lengths that are not
 * named keep their counts.
 */
const begun: Record<number, DigitCounts> = { 1: { digit3: 1 }, 2: { digit3: 0 }, 3: { digit2: 2 } }

/**
 * Each block lists the child's values first and the teacher's are spread over them, so the order
 * matters. On the child's side `false` is spread, which adds nothing. `settle` calls this again to
 * reset the record when the family changes.
 */
function initial(teacher: boolean): PlminusV2Params {
  // A function rather than a constant, so that `uniformity` and `random` each get a block object
  // of their own and an edit in one doesn't show in the other.
  const even = (): EvenBlock => teacher
    ? { digits: counts(0), mode: 4, multiSort: 1, multiNum: 1, advance: false }
    : { digits: counts(0, { digit2: 2 }), mode: 1, multiSort: 2, multiNum: 1, advance: false }
  return {
    calc: '均匀题型',
    uniformity: even(),
    random: even(),
    decimal: {
      mode: 1,
      multiSort: 2,
      advance: false,
      numCode: 1,
      digits: counts(1),
      mindigits: 1,
      maxdigits: 1,
      decimal: 0,
      strokes: 1,
      ...teacher && { mode: 4, multiSort: 1, digits: counts(1, {}, 0), mindigits: 0, maxdigits: 0, decimal: 2, strokes: 5 },
    },
    fallibleMix: {
      option: 1,
      mindigits: 1,
      maxdigits: 3,
      multiSort: 2,
      pattern: 1,
      strokeCount: 2,
      type: 1,
      group: [],
      digits: counts(1, { digit1: 3, digit2: 2 }),
      strokes: 6,
      ...teacher && { multiSort: 1, digits: counts(1, { digit3: 0 }), strokes: 2 },
    },
    extendDigit: {
      option: 1,
      mindigits: 1,
      maxdigits: 3,
      digits: counts(1, { digit1: 3 }),
      strokes: 5,
      addNum: 1,
      gradeNum: 2,
      multiSort: 2,
      multiple: false,
      array: [],
      loop: 1,
      mode: 1,
      type: 1,
      ...teacher && { maxdigits: 1, loop: 5, mode: 3 },
    },
  }
}

const sign = { label: '题型', kind: 'cycle', options: signs, picked: true } as const
const sort = { label: '多笔排序', kind: 'cycle', options: sorts, picked: true } as const

/**
 * Both even families have the same fields and differ only in the block that the paths point to.
 * The two sides show `advance` and `multiNum` in opposite order.
 */
function even(block: 'uniformity' | 'random', teacher: boolean): Fields<PlminusV2Params> {
  const same: Field<PlminusV2Params> = { at: `${block}.multiNum`, label: '多档设数', kind: 'cycle', options: counted('随机设数', '多档同数', '个位为0', '中档为0', '首档后0'), picked: true }
  const advance: Field<PlminusV2Params> = { at: `${block}.advance`, kind: 'switch', off: '基础', on: '进阶' }
  return [
    { at: `${block}.mode`, ...sign },
    { at: `${block}.multiSort`, ...sort },
    ...teacher ? [advance, same] : [same, advance],
    ...lengths.slice(1).map(digits => ({ at: `${block}.digits.digit${digits}`, label: `${digits}位`, after: '笔', kind: 'number', min: 0, max: 200, apart: digits === 1 } as const)),
  ]
}

/** How many numbers there are in all. */
function inAll(block: SpanBlock): Field<PlminusV2Params> {
  // Locked while the lengths differ, because `settle` then replaces this number with the sum of
  // the counts for each length.
  return { at: `${block}.strokes`, label: '共', after: '笔', kind: 'number', min: 1, max: 50, locked: record => mixed(record[block]) }
}

/** How many numbers there are of each length. */
function perLength(block: SpanBlock, fewest: (record: PlminusV2Params) => number = () => 1): Field<PlminusV2Params>[] {
  // Makes a field for each length and leaves it to `when` to hide those outside the bounds.
  // `fewest` gets the record, so the minimum can depend on the chosen option.
  return lengths.map(digits => ({
    at: `${block}.digits.digit${digits}`,
    label: `${digits}位`,
    after: '笔',
    kind: 'number',
    min: fewest,
    max: 50,
    stepped: block === 'extendDigit' || undefined,
    // With equal bounds none of these fields is shown, since `inAll` then sets the count.
    when: record => mixed(record[block]) && within(record[block], digits),
  }))
}

function fields(teacher: boolean): Fields<PlminusV2Params> {
  const family = (name: string) => ({ calc }: PlminusV2Params) => calc === name
  // With options 1 and 2 a teacher may set a length to 0. Option 3 needs at least 1 of each
  // length, and `settle` raises a 0 that was left over from another option.
  const mixLengths = perLength('fallibleMix', ({ fallibleMix }) => teacher && fallibleMix.option < 3 ? 0 : 1)
  const range: Fields<PlminusV2Params> = [
    { at: 'extendDigit.mindigits', label: '最小', after: '位', kind: 'number', min: 1, max: longest, apart: !teacher },
    { at: 'extendDigit.maxdigits', label: '最大', after: '位', kind: 'number', min: 1, max: longest },
  ]
  // The minimum of `addNum` is 1 for option 1 and 0 for the others. `chooseExtension` resets the
  // value to the same minimum, so the two must change together.
  const added: Fields<PlminusV2Params> = [
    { at: 'extendDigit.gradeNum', label: '档数', kind: 'number', min: 0, max: 9, when: ({ extendDigit }) => extendDigit.option === 3 },
    { at: 'extendDigit.addNum', label: '添数', kind: 'number', min: ({ extendDigit }) => extendDigit.option === 1 ? 1 : 0, max: 9 },
  ]
  return [
    { at: 'calc', kind: 'choice', look: 'cards', options: named('均匀题型', '随机题型', '小数训练', '易错易混', '扩位提速') },
    { when: family('均匀题型'), fields: even('uniformity', teacher) },
    { when: family('随机题型'), fields: even('random', teacher) },

    { when: family('小数训练'), fields: [
      { at: 'decimal.mode', ...sign },
      { at: 'decimal.multiSort', ...sort },
      { at: 'decimal.numCode', label: '数码', kind: 'cycle', options: counted('均匀', '随机'), picked: true },
      { at: 'decimal.advance', kind: 'switch', off: '基础', on: '进阶' },
      { at: 'decimal.mindigits', label: '最小', after: '位', kind: 'number', min: 0, max: longest, apart: true },
      { at: 'decimal.maxdigits', label: '最大', after: '位', kind: 'number', min: 0, max: longest },
      { at: 'decimal.decimal', label: '小数', after: '位', kind: 'number', min: 0, max: 6 },
      inAll('decimal'),
      ...perLength('decimal'),
    ] },

    { when: family('易错易混'), fields: [
      { at: 'fallibleMix.option', kind: 'choice', options: counted('连续进位', '连续退位', '多十少十', '易混动珠') },
      { when: ({ fallibleMix }) => fallibleMix.option < 4, fields: [
        { at: 'fallibleMix.pattern', row: '题型', kind: 'choice', options: counted('多十', '少十'), when: ({ fallibleMix }) => fallibleMix.option === 3 },
        { at: 'fallibleMix.mindigits', label: '最小', after: '位', kind: 'number', min: 1, max: ({ fallibleMix }) => teacher ? longest : fallibleMix.maxdigits, apart: true },
        { at: 'fallibleMix.maxdigits', label: '最大', after: '位', kind: 'number', min: ({ fallibleMix }) => teacher ? 1 : widest[fallibleMix.option]!, max: longest },
        ...teacher ? [...mixLengths, inAll('fallibleMix')] : [inAll('fallibleMix'), ...mixLengths],
        { at: 'fallibleMix.multiSort', ...sort, when: ({ fallibleMix }) => !teacher && fallibleMix.option < 3 },
      ] },
      { when: ({ fallibleMix }) => fallibleMix.option === 4, fields: [
        { at: 'fallibleMix.strokeCount', row: '笔数', kind: 'choice', options: listed([2, '2笔'], [3, '3笔']), apart: true },
        { at: 'fallibleMix.type', row: '类型', kind: 'choice', options: counted('相同', '互补') },
        { at: 'fallibleMix.group', row: '组合', kind: 'several', options: ({ fallibleMix }) => pairs(fallibleMix.type), when: ({ fallibleMix }) => fallibleMix.strokeCount === 2 },
      ] },
    ] },

    { when: family('扩位提速'), fields: [
      { at: 'extendDigit.option', kind: 'choice', options: counted('首档添数', '尾档添数', '中间添数', '定数循环') },
      { when: ({ extendDigit }) => extendDigit.option < 4, fields: [
        ...teacher
          ? [{ at: 'extendDigit.mode', ...sign, apart: true } as const, inAll('extendDigit'), ...range, ...perLength('extendDigit'), ...added]
          : [...range, ...added, inAll('extendDigit'), ...perLength('extendDigit')],
        { when: ({ extendDigit }) => mixed(extendDigit), fields: [
          { at: 'extendDigit.multiSort', ...sort },
          { at: 'extendDigit.multiple', label: '多档同数', kind: 'switch' },
        ] },
      ] },
      { when: ({ extendDigit }) => extendDigit.option === 4, fields: [
        {
          at: 'extendDigit.array',
          row: '数组',
          kind: 'text',
          apart: true,
          placeholder: '可输入任意一组数，数与数之间用逗号隔开',
          // The service parts a child's numbers at "|" too.
          clean: text => text.replaceAll('，', ',').replace(teacher ? /[^\d,]/g : /[^\d,|]/g, ''),
          // Empty pieces are dropped, so "1,,2," is stored as "1" and "2". A child's "12|3,4"
          // becomes "12|3" and "4"; the "|" stays inside the piece until `loopRefusal` splits it.
          read: text => text.split(',').filter(Boolean),
          show: (array: string[]) => array.join(','),
        },
        { at: 'extendDigit.loop', row: '', label: '循环', after: '次', kind: 'number', min: 1, max: 50, stepped: true },
        // The third kind is another one in each edition; the service knows whose request it is.
        { at: 'extendDigit.mode', ...sign, options: teacher ? signs : counted('综合', '连加', '加减') },
        { at: 'extendDigit.type', row: '类型', kind: 'choice', options: counted('随机排序', '数组顺序排序') },
      ] },
    ] },
  ]
}

/**
 * Changes `mix` in place. Option 4 has no entry in `widest` or `begun`, so its lengths and counts
 * stay as they are.
 */
function chooseMix(mix: PlminusV2Params['fallibleMix'], teacher: boolean) {
  mix.maxdigits = widest[mix.option] ?? mix.maxdigits
  if (!teacher)
    return
  Object.assign(mix.digits, begun[mix.option])
  if (mix.option === 3)
    mix.mindigits = 2
}

/**
 * Option 4 works with an array and has neither lengths nor an added number, so nothing is reset
 * for it.
 */
function chooseExtension(extension: PlminusV2Params['extendDigit'], teacher: boolean) {
  if (extension.option === 4)
    return
  extension.addNum = extension.option === 1 ? 1 : 0
  if (teacher && extension.option === 3)
    extension.mindigits = extension.maxdigits = 2
}

/** The lengths differ by `width` at most; the one that was chosen stays. */
function keepSpan(block: Span, width: number, changed: string) {
  // Whatever changed, only a new `mindigits` moves the longest length; in every other case
  // `maxdigits` stands and the shortest follows. With a width of 4 and lengths 1 to 3, raising the
  // longest to 7 pulls the shortest up to 3. An option that has just set `maxdigits` relies on
  // this too.
  if (changed === 'mindigits')
    block.maxdigits = bounded(block.maxdigits, { min: block.mindigits, max: block.mindigits + width })
  else
    block.mindigits = bounded(block.mindigits, { min: block.maxdigits - width, max: block.maxdigits })
}

/**
 * Counts of lengths outside the bounds stay stored but aren't added: lengths 1 to 3 with 3, 2 and
 * 1 numbers give 6. Such a sum can exceed 50, so it is cut to the limit of the field once the
 * bounds become equal and `strokes` can be edited again.
 */
function total(block: Span) {
  return mixed(block)
    ? sum(lengths.filter(digits => within(block, digits)).map(digits => block.digits[`digit${digits}`] ?? 0))
    : Math.min(50, block.strokes)
}

/**
 * Brings the record back into a consistent state after a change, by editing it in place. The steps
 * build on each other: first what a new option presets, then the bounds, then the counts, and the
 * totals last.
 */
function settle(teacher: boolean): Form<PlminusV2Params>['settle'] {
  return (record, changed, before) => {
    const { decimal, fallibleMix: mix, extendDigit: extension } = record
    // "fallibleMix.option" gives the block and the field; "calc" has no dot, so `field` is empty
    // and no block matches.
    const [name, field = ''] = changed.split('.')
    // A change of family resets all blocks to their first values. `calc` is put back because
    // `initial` would return to 均匀题型.
    if (changed === 'calc')
      Object.assign(record, initial(teacher), { calc: record.calc })

    if (name === 'decimal')
      keepSpan(decimal, 4, field)

    // Must come before `keepSpan` below, which fits the shortest length to the longest one set
    // here.
    if (changed === 'fallibleMix.option')
      chooseMix(mix, teacher)
    // A group of one type isn't offered for the other, so the old selection can't stay. With three
    // numbers the field is hidden and two values are drawn at random; with two the selection is
    // emptied, and `mixRefusal` asks the user for one.
    if (changed === 'fallibleMix.strokeCount' || changed === 'fallibleMix.type')
      mix.group = mix.strokeCount === 3 ? sample(pairs(mix.type).map(({ value }) => Number(value)), 2) : []
    if (name === 'fallibleMix')
      keepSpan(mix, mix.option === 3 ? 2 : 4, field)
    // Another option may have left none of a length that this one needs.
    if (mix.option === 3)
      lengths.filter(digits => within(mix, digits)).forEach(digits => mix.digits[`digit${digits}`] ||= 1)

    // Choosing the current option again must not overwrite an added number or lengths that the
    // user has set.
    if (changed === 'extendDigit.option' && before !== extension.option)
      chooseExtension(extension, teacher)
    if (name === 'extendDigit')
      keepSpan(extension, 2, field)

    // Reads the blocks from `record` again: after a change of `calc` the variables taken at the
    // top still point to the replaced blocks. It runs last because the totals depend on the bounds
    // and counts settled above.
    for (const block of [record.decimal, record.fallibleMix, record.extendDigit])
      block.strokes = total(block)
  }
}

/**
 * Both even families use the same call, and only `uniform_random` tells them apart. `multiNum` is
 * a single choice but is sent as a list.
 */
function evenRequest(uniform_random: 1 | 2, { digits, mode, multiSort, multiNum, advance }: EvenBlock): Request {
  return ask('comprehensiveApi', {
    uniform_random,
    question_type: mode,
    sort: multiSort,
    multiple_gear: [multiNum],
    basic_advanced: advance,
    several: countsOf(digits),
  })
}

/**
 * The common part of the requests for blocks with lengths. With equal bounds the list by length is
 * empty and `num_total` carries the count; otherwise each length in the bounds gets an entry, for
 * instance 3 numbers of 1 digit.
 */
function spanBody(block: Span) {
  return {
    num_min: block.mindigits,
    num_max: block.maxdigits,
    num_total: block.strokes,
    digits_strokes: mixed(block)
      ? lengths.filter(digits => within(block, digits)).map(digits => ({ few_digits: digits, few_strokes: block.digits[`digit${digits}`] ?? 0 }))
      : [],
  }
}

/**
 * Each key must equal a value of `calc`: `params` looks up the entry without a check and would
 * throw if there were none.
 */
const requests: Record<string, (record: PlminusV2Params) => Request> = {
  均匀题型: ({ uniformity }) => evenRequest(1, uniformity),
  随机题型: ({ random }) => evenRequest(2, random),
  小数训练: ({ decimal }) => ask('smallTrainingApi', {
    ...spanBody(decimal),
    question_type: decimal.mode,
    sort: decimal.multiSort,
    uniform_random: decimal.numCode,
    radix_point: decimal.decimal,
    basic_advanced: decimal.advance,
  }),
  // 易混动珠 goes to a service call of its own. For the other options `many_less_ten` is included only
  // with option 3, as spreading `false` adds no property.
  易错易混: ({ fallibleMix: mix }) => mix.option === 4
    ? ask('easyMixBeadsApi', { strokes_num: mix.strokeCount, type: mix.type, groups_and: mix.group })
    : ask('easyWrongMixApi', {
        ...spanBody(mix),
        ...mix.option === 3 && { many_less_ten: mix.pattern },
        question_type: mix.option,
        sort: mix.multiSort,
        basic_advanced: false,
      }),
  // Option 4 sends the array as one text joined by commas, including any "|" within a child's
  // pieces.
  扩位提速: ({ extendDigit: extension }) => extension.option === 4
    ? ask('fixedLoopApi', { questionForm: extension.mode, num_array: extension.array.join(','), loop_count: extension.loop, type: extension.type })
    : ask('increaseSpeedApi', {
        ...spanBody(extension),
        question_type: extension.option,
        questionForm: extension.mode,
        sort: extension.multiSort,
        identical: extension.multiple,
        add_number: extension.addNum,
        how_many: extension.gradeNum,
      }),
}

/** The length of every number. */
function lengthsIn(block: Span) {
  // Lengths 1 to 3 with 3, 2 and 1 numbers give [1, 1, 1, 2, 2, 3]; three numbers with both bounds
  // at 2 give [2, 2, 2]. The list runs from short to long whatever sort is chosen, so it serves
  // for counts and comparisons, not as the order of the question.
  return mixed(block)
    ? lengths.filter(digits => within(block, digits)).flatMap(digits => Array.from<number>({ length: block.digits[`digit${digits}`] ?? 0 }).fill(digits))
    : Array.from<number>({ length: block.strokes }).fill(block.maxdigits)
}

const tooFew = (what: string, least: number) => `${what}至少要有${least}笔，请增加笔数`
const otherOrder = '这样排序没有可减的数，请换一种排序'

/** Subtractions were chosen, and there is nothing to subtract: 连减 takes all numbers from the longest, 加减 each from those before it. */
function noneToSubtract(sign: number, sort: number, lengths: readonly number[]) {
  // Modes 3 and 4 contain subtractions, and these need a number to subtract from. Modes 1 and 2
  // pass with a single number.
  if (sign > 2 && lengths.length < 2)
    return tooFew('减法', 2)
  // Applies when the numbers grow in length and no length occurs twice: [1, 2, 3] is refused,
  // while [1, 2, 2] passes because two numbers of the same length follow each other.
  if (sign === 4 && sort === 3 && uniq(lengths).length === lengths.length)
    return otherOrder
}

/**
 * The empty case comes first, so that a block with all counts at 0 gets the message about missing
 * numbers, not the one about subtraction.
 */
function evenRefusal({ digits, mode, multiSort }: EvenBlock) {
  const lengths = lengthsOf(countsOf(digits))
  return lengths.length ? noneToSubtract(mode, multiSort, lengths) : noNumbers
}

function mixRefusal(mix: PlminusV2Params['fallibleMix']) {
  if (mix.option === 4)
    return mix.group.length ? undefined : '请选择组合'
  // For option 3 the pattern decides: 多十 counts as a borrow, 少十 as a carry. Otherwise only option
  // 2 borrows.
  const borrows = mix.option === 3 ? mix.pattern === 1 : mix.option === 2
  // A borrow needs a ten, and numbers of one digit come to one first.
  const least = borrows && mix.maxdigits === 1 ? 3 : 2
  // Can be 0 because a teacher may set each length of options 1 and 2 to 0.
  if (!mix.strokes)
    return noNumbers
  if (mix.strokes < least)
    return tooFew(borrows ? '退位' : '进位', least)
  // Stricter than `noneToSubtract`: it refuses lengths that differ even if one of them occurs
  // several times.
  if (mix.option === 2 && mix.multiSort === 3 && mixed(mix))
    return otherOrder
}

function loopRefusal({ array, loop, mode, type }: PlminusV2Params['extendDigit'], teacher: boolean) {
  // Splits a child's pieces at "|" as well, so "12|3" counts as two numbers and a piece of nothing
  // but "|" as none.
  const numbers = array.flatMap(piece => piece.split('|')).filter(Boolean)
  if (!numbers.length)
    return '数组不能为空'
  if (numbers.some(({ length }) => length > 20))
    return '数组里的数不能超过20位'
  // Counts the numbers over all rounds, so a single number that is looped twice is enough.
  if (mode > 2 && numbers.length * loop < 2)
    return tooFew('减法', 2)
  // 加减 is the fourth choice for a teacher but the third for a child, whose list leaves out 连减.
  const inTurn = mode === (teacher ? 4 : 3)
  // With the array in its own order and one round, this looks for a number that is not greater
  // than the sum of those before it. 1, 2, 4 is refused, since 2 > 1 and 4 > 3; 1, 2, 3 passes,
  // since 3 is not greater than 3. More rounds skip the test, as the first number then comes again
  // after the others. `big` keeps numbers of up to 20 digits exact.
  if (inTurn && type === 2 && loop === 1 && numbers.every((number, at) => !at || big(number).gt(sumOf(numbers.slice(0, at)))))
    return otherOrder
}

const refusals: Record<string, (record: PlminusV2Params, teacher: boolean) => string | undefined> = {
  均匀题型: ({ uniformity }) => evenRefusal(uniformity),
  随机题型: ({ random }) => evenRefusal(random),
  小数训练: ({ decimal }) => {
    const lengths = lengthsIn(decimal)
    // A number with no whole digits and no decimals would have no places at all, so this is tested
    // before the subtractions.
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

export function plminusV2(side: Side): OpenForm<PlminusV2Params> {
  const teacher = side === 'teacher'
  return {
    mode: 'plminusV2',
    title: '加减综合',
    initial: () => initial(teacher),
    fields: fields(teacher),
    settle: settle(teacher),
    questions: ({ calc, uniformity, random, extendDigit }) => {
      // Undefined for the other three families, which then report 0 `strokes` and don't get
      // `allModes`.
      const even = { 均匀题型: uniformity, 随机题型: random }[calc]
      // Both kinds of 扩位提速 get `wholeModes` on the teacher's side. On the child's side only
      // "pairs" does, and the loop falls through to the same list as 小数训练 and 易错易混.
      const extended = calc !== '扩位提速' ? undefined : extendDigit.option === 4 ? 'loop' : 'pairs'
      return {
        kind: 'chain',
        modes: even ? allModes : extended === 'pairs' || (teacher && extended) ? wholeModes : ['看心算', '听心算', '闪电算', '马拉松', '看珠算', '听珠算'],
        layouts: ['看心算', '马拉松'],
        written: ['画珠训练'],
        strokes: even ? sum(countsOf(even.digits)) : 0,
        twins: !extended,
        extended,
      }
    },
    refusal: record => refusals[record.calc]?.(record, teacher),
    params: (record, { numberOfQuestion }) => requestOf(record.calc, requests[record.calc]!(record), numberOfQuestion, record),
  }
}
