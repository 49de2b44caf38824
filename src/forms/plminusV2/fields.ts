/** What can be chosen, family by family. */
import type { Field, Fields } from '../form'
import type { PlminusV2Params, SpanBlock } from './record'
import { lengths, longest } from '@/utils/questions/counts'
import { counted, listed, named, signs, sorts } from '../options'
import { mixed, pairs, widest, within } from './record'

/**
 * Has no `at`, because each block supplies its own path. Keys written after the spread win, which
 * lets 定数循环 replace `options` while keeping the rest.
 */
const sign = { label: '题型', kind: 'cycle', options: signs, picked: true } as const
const sort = { label: '多笔排序', kind: 'cycle', options: sorts, picked: true } as const

/**
 * `uniformity` and `random` get the same fields under different paths, so each block keeps its own
 * values when the user switches between them.
 */
function even(block: 'uniformity' | 'random', teacher: boolean): Fields<PlminusV2Params> {
  const same: Field<PlminusV2Params> = { at: `${block}.multiNum`, label: '多档设数', kind: 'cycle', options: counted('随机设数', '多档同数', '个位为0', '中档为0', '首档后0'), picked: true }
  const advance: Field<PlminusV2Params> = { at: `${block}.advance`, kind: 'switch', off: '基础', on: '进阶' }
  // `slice(1)` leaves out the first entry of `lengths`. For the others, a path such as
  // `random.digits.digit3` gets the label 3位 and a count from 0 to 200. Only the field for one
  // digit is set apart from what precedes it.
  return [
    { at: `${block}.mode`, ...sign },
    { at: `${block}.multiSort`, ...sort },
    ...teacher ? [advance, same] : [same, advance],
    ...lengths.slice(1).map(digits => ({ at: `${block}.digits.digit${digits}`, label: `${digits}位`, after: '笔', kind: 'number', min: 0, max: 200, apart: digits === 1 } as const)),
  ]
}

/** How many numbers there are in all. */
function inAll(block: SpanBlock): Field<PlminusV2Params> {
  // The total is locked exactly when `mixed` holds, which is also a condition for showing the
  // counts per length. So the user edits either the total or the separate counts, not both.
  return { at: `${block}.strokes`, label: '共', after: '笔', kind: 'number', min: 1, max: 50, locked: record => mixed(record[block]) }
}

/** How many numbers there are of each length. */
function perLength(block: SpanBlock, fewest: (record: PlminusV2Params) => number = () => 1): Field<PlminusV2Params>[] {
  // Creates a field for each entry of `lengths`, including the first, and leaves it to `when` to
  // hide those that don't apply. `fewest` is a function because the minimum can depend on the
  // current record; without an argument it is 1.
  return lengths.map(digits => ({
    at: `${block}.digits.digit${digits}`,
    label: `${digits}位`,
    after: '笔',
    kind: 'number',
    min: fewest,
    max: 50,
    stepped: block === 'extendDigit' || undefined,
    // Both conditions read the record at the time of the call, so fields appear and disappear as
    // the user changes the minimum or maximum length.
    when: record => mixed(record[block]) && within(record[block], digits),
  }))
}

/**
 * Builds the whole field tree for one edition. `teacher` is fixed at that moment and decides
 * order, limits and options, while the callbacks receive the current record and react to later
 * changes. The tree is nested: the family is chosen first, then often an `option` within it, and
 * each group's `when` tests those values.
 */
export function fields(teacher: boolean): Fields<PlminusV2Params> {
  // Returns a condition for a group. The name must match the value stored in `calc` exactly, or
  // the group stays hidden.
  const family = (name: string) => ({ calc }: PlminusV2Params) => calc === name
  // Teachers can set a count to 0 for options 1 and 2, which leaves a length out. For option 3,
  // and for students, each displayed length needs at least one operand.
  const mixLengths = perLength('fallibleMix', ({ fallibleMix }) => teacher && fallibleMix.option < 3 ? 0 : 1)
  // Set apart only for students, whose group starts with these fields. For teachers, the group
  // starts with the question kind, which is set apart instead.
  const range: Fields<PlminusV2Params> = [
    { at: 'extendDigit.mindigits', label: '最小', after: '位', kind: 'number', min: 1, max: longest, apart: !teacher },
    { at: 'extendDigit.maxdigits', label: '最大', after: '位', kind: 'number', min: 1, max: longest },
  ]
  // The minimum of `addNum` is 1 when digits go at the start, because a leading zero would leave
  // the value unchanged: 0 before 57 is still 57. At the end a zero does count, as in 570.
  // `gradeNum` is shown only for option 3, where digits go in the middle.
  const added: Fields<PlminusV2Params> = [
    { at: 'extendDigit.gradeNum', label: '档数', kind: 'number', min: 0, max: 9, when: ({ extendDigit }) => extendDigit.option === 3 },
    { at: 'extendDigit.addNum', label: '添数', kind: 'number', min: ({ extendDigit }) => extendDigit.option === 1 ? 1 : 0, max: 9 },
  ]
  // The order here is the order of the definition, with `calc` first because the other groups
  // depend on it. In 易错易混, a student's limits depend on each other: the minimum length can't
  // exceed the current `maxdigits`, and the maximum can't go below `widest` for the option.
  // Teachers have fixed limits there.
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
          // Dropping empty parts lets the user type stray commas: "12,,34," gives 12 and 34. The
          // numbers stay strings, so leading zeros and long numbers are kept. A student's "1|2,3"
          // becomes two entries, "1|2" and "3".
          read: text => text.split(',').filter(Boolean),
          // Reverses `read`, apart from the empty parts that it dropped: "12," is stored as one
          // entry and shown as "12".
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
