/** 乘算训练: products of many kinds, from the times table to decimals. */
import type { Fields, Form, OpenForm, Path, Side } from './form'
import type { Request } from '@/config/service/generationCalls'
import { ask } from '@/config/service/generationCalls'
import { bounded } from '@/utils/stepper'
import { arrangeWhole } from './arrange'
import { setAt, valueAt } from './form'
import { counted, digits, listed, named } from './options'
import { allModes, wholeModes } from './questions'
import { numbers, requestOf } from './request'

/** 1 with zeros, 2 without, 3 either. */
type Zeros = number

/** One block for each family. Chosen digits are texts; the first factor is called `multiplicand`. */
interface MultidrillV2Params {
  /**
   * Name of the chosen family. The same text is the key in `zeroed`, `refusals` and `requests` and
   * the condition of the field groups, so a renamed family must change in all of them.
   */
  calc: string
  nineNineFormula: { formulas: string[], fill: boolean, fillTypes: string[] }
  /**
   * Type 1 shows `strokes` and `formulas`, type 2 shows the two `oneProduct` numbers. The request
   * carries all of them for either type.
   */
  offsidePlus: { type: number, strokes: number, formulas: string[], oneProductDigit: number, oneProductStroke: number }
  /**
   * `carry` counts the options of its field from 1: 1 to 3 ask for at least one carry, 4 for none,
   * and 5 is random.
   */
  oneDigitMultiTwoDigit: { multiplier: string[], carry: number }
  oneDigitMulti: Places
  twoDigitMulti: Places
  multiSynthesis: { multiplicand: Factor, multiplier: Factor, alternate: boolean, answerRetain: number }
  unitLastCarry: { multiplicand: { digits: number, type: Zeros, includeZeroNum: number }, multiplier: { value: string[] } }
  /**
   * `includeZeroNum` stands under `multiplier` here, but it counts zeros of the first factor, as
   * `zeroed` and the request show.
   */
  onetick: { multiplicand: { digits: number, type: Zeros }, multiplier: { value: string[], includeZeroNum: number } }
}

/** `includeZeroNum` places of the first factor are 0. */
interface Places { multiplicand: number, multiplicandType: Zeros, multiplier: string[], includeZeroNum: number }
/**
 * `digits` counts the places before the decimal point and `frac` those after it. Either may be 0,
 * but `synthesisRefusals` turns down a factor where both are.
 */
interface Factor { digits: number, frac: number, type: Zeros }

/**
 * Several blocks of a new record hold this same array, so changing it in place would change the
 * selection in all of them.
 */
const oneToNine = [...'123456789']

/**
 * Default choices, also used by `settle` when the family changes. The teacher starts 1位数乘 without
 * the digit 1, and 单积一口清 with 2 and 4 instead of 2 and 5.
 */
function initial(teacher: boolean): MultidrillV2Params {
  // Kind 2 has no zeros, so the count of 1 is hidden at first. It becomes visible when the kind
  // changes to 1, where it fits a factor of two places. This local function is unrelated to the
  // `places` further down that adds up the places of a factor.
  const places = () => ({ multiplicand: 2, multiplicandType: 2, includeZeroNum: 1, multiplier: oneToNine })
  const factor = () => ({ digits: 3, frac: 0, type: 2 })
  return {
    calc: '九九口诀',
    nineNineFormula: { formulas: oneToNine, fill: true, fillTypes: ['multiplier', 'multiplicand', 'product'] },
    offsidePlus: { type: 1, strokes: 3, formulas: oneToNine, oneProductDigit: 3, oneProductStroke: 2 },
    oneDigitMultiTwoDigit: { multiplier: oneToNine, carry: 1 },
    oneDigitMulti: { ...places(), ...teacher && { multiplier: oneToNine.slice(1) } },
    twoDigitMulti: places(),
    multiSynthesis: { multiplicand: factor(), multiplier: factor(), alternate: false, answerRetain: 0 },
    unitLastCarry: { multiplicand: { digits: 2, type: 2, includeZeroNum: 0 }, multiplier: { value: ['2', '4', '5', '8'] } },
    onetick: { multiplicand: { digits: 5, type: 2 }, multiplier: { value: teacher ? ['2', '4'] : ['2', '5'], includeZeroNum: 2 } },
  }
}

type At = Path<MultidrillV2Params>

/** The families whose first factor may hold zeros: where its length, its kind and the number of its zeros stand. */
const zeroed: { calc: string, length: At, kind: At, zeros: At, min: number, max: number, always?: true }[] = [
  { calc: '1位数乘', length: 'oneDigitMulti.multiplicand', kind: 'oneDigitMulti.multiplicandType', zeros: 'oneDigitMulti.includeZeroNum', min: 1, max: 10 },
  { calc: '2位数乘', length: 'twoDigitMulti.multiplicand', kind: 'twoDigitMulti.multiplicandType', zeros: 'twoDigitMulti.includeZeroNum', min: 1, max: 10 },
  { calc: '本个后进', length: 'unitLastCarry.multiplicand.digits', kind: 'unitLastCarry.multiplicand.type', zeros: 'unitLastCarry.multiplicand.includeZeroNum', min: 1, max: 12 },
  // Here a long factor has one zero at least, whatever its kind.
  { calc: '单积一口清', length: 'onetick.multiplicand.digits', kind: 'onetick.multiplicand.type', zeros: 'onetick.multiplier.includeZeroNum', min: 0, max: 10, always: true },
]

/**
 * Only factors of three or more places must have a zero: length 5 gives 1 if zeros are needed,
 * length 2 gives 0 even then.
 */
const fewestZeros = (length: number, needed: boolean) => length >= 3 && needed ? 1 : 0

function fields(teacher: boolean): Fields<MultidrillV2Params> {
  const family = (name: string) => ({ calc }: MultidrillV2Params) => calc === name
  const tables = { kind: 'several', options: digits, all: ['1'], keepsOne: true } as const
  const length = { after: '位', kind: 'number' } as const
  // The options are numbered from 1 in this order, and the numbers are the values of `Zeros`, so
  // the order must not change.
  const kinds = { kind: 'choice', options: counted('含“0”', '不含“0”', '随机') } as const

  // Builds the fields of the first factor from its entry in `zeroed`: length, kind and number of
  // zeros. A family without an entry there would fail at the lookup, so add the entry before
  // calling this for a new family.
  const first = (calc: string): Fields<MultidrillV2Params> => {
    const { length: at, kind, zeros, min, max, always } = zeroed.find(family => family.calc === calc)!
    const digitsOf = (record: MultidrillV2Params) => valueAt(record, at) as number
    // The number of zeros is visible only for kind 1, and its limits follow the length: 5 places
    // allow 1 to 4 zeros, 2 places allow 0 or 1. At least one place is thus left for another
    // digit. `settle` applies the same limits when the length changes, so the stored number fits
    // the field.
    return [
      { at, row: '乘数1', label: teacher && always ? '整数' : undefined, ...length, min, max },
      { at: kind, ...kinds },
      { at: zeros, label: '含零档数', kind: 'number', min: record => fewestZeros(digitsOf(record), true), max: record => digitsOf(record) - 1, when: record => valueAt(record, kind) === 1 },
    ]
  }
  // The limits of the two numbers allow up to 14 places together, or none. A single field can't
  // rule that out, so `synthesisRefusals` checks the sum.
  const factor = (name: 'multiplicand' | 'multiplier', row: string): Fields<MultidrillV2Params> => [
    { at: `multiSynthesis.${name}.digits`, row, label: teacher ? '整数' : undefined, ...length, min: 0, max: 10 },
    { at: `multiSynthesis.${name}.frac`, label: '小数', ...length, min: 0, max: 4 },
    { at: `multiSynthesis.${name}.type`, ...kinds },
  ]

  // Each group below is tied to one family, so only the fields of the chosen family are visible.
  // The teacher isn't offered 本个后进; its group stays in the list but its condition is never met
  // there.
  return [
    { at: 'calc', kind: 'choice', look: 'cards', options: named('九九口诀', '错位相加', '1位乘2位', '1位数乘', '2位数乘', '乘算综合', ...teacher ? [] : ['本个后进'], '单积一口清') },

    { when: family('九九口诀'), fields: [
      { at: 'nineNineFormula.formulas', row: '口诀', ...tables },
      { at: 'nineNineFormula.fill', row: '填空', kind: 'switch', off: '否', on: '是' },
      { at: 'nineNineFormula.fillTypes', kind: 'several', options: listed(['multiplier', '乘数一'], ['multiplicand', '乘数二'], ['product', '积']), keepsOne: true, when: ({ nineNineFormula }) => nineNineFormula.fill },
    ] },

    { when: family('错位相加'), fields: [
      { at: 'offsidePlus.type', row: '题型', kind: 'choice', options: counted('九九口诀错位加', '错位加综合') },
      { when: ({ offsidePlus }) => offsidePlus.type === 1, fields: [
        { at: 'offsidePlus.strokes', label: '笔数', kind: 'number', min: 2, max: 12 },
        { at: 'offsidePlus.formulas', row: '口诀', ...tables },
      ] },
      { when: ({ offsidePlus }) => offsidePlus.type === 2, fields: [
        { at: 'offsidePlus.oneProductDigit', row: '选项', label: '单积位数', ...length, min: 2, max: 7 },
        { at: 'offsidePlus.oneProductStroke', label: '单积笔数', after: '笔', kind: 'number', min: 2, max: 7 },
      ] },
    ] },

    { when: family('1位乘2位'), fields: [
      { at: 'oneDigitMultiTwoDigit.multiplier', row: '乘数2', ...tables },
      { at: 'oneDigitMultiTwoDigit.carry', row: '进位', kind: 'choice', options: counted('进位，进位', '进位，不进位', '不进位，进位', '不进位，不进位', '随机') },
    ] },

    { when: family('1位数乘'), fields: [...first('1位数乘'), { at: 'oneDigitMulti.multiplier', row: '乘数2', ...tables }] },
    { when: family('2位数乘'), fields: [...first('2位数乘'), { at: 'twoDigitMulti.multiplier', row: '乘数2', ...tables, options: [...digits, ...named('0')] }] },

    { when: family('乘算综合'), fields: [
      ...factor('multiplicand', '乘数1'),
      ...factor('multiplier', '乘数2'),
      { at: 'multiSynthesis.alternate', row: '', label: '乘数交替互换位置', kind: 'switch' },
      { at: 'multiSynthesis.answerRetain', label: '答案保留', after: '位小数', kind: 'number', min: 0, max: 4 },
    ] },

    { when: family('本个后进'), fields: [...first('本个后进'), { at: 'unitLastCarry.multiplier.value', row: '乘数2', ...tables }] },
    { when: family('单积一口清'), fields: [...first('单积一口清'), { at: 'onetick.multiplier.value', row: '乘数2', ...tables }] },
  ]
}

/**
 * Keeps the record consistent after a change by altering it in place. The number of zeros has to
 * follow the length and the kind of the factor, because its field may be hidden while its value is
 * still sent.
 */
function settle(teacher: boolean): Form<MultidrillV2Params>['settle'] {
  return (record, changed) => {
    // Another family resets every block to its defaults, so choices made in a family are gone when
    // the user comes back to it. The last argument puts the new `calc` back over the default one;
    // its value is read before the record is overwritten.
    if (changed === 'calc')
      return void Object.assign(record, initial(teacher), { calc: record.calc })
    // Only the entry whose length or kind has just changed alters anything; the other families
    // keep their values.
    for (const { length: at, kind, zeros, always } of zeroed) {
      const length = valueAt(record, at) as number
      // When a factor with 4 zeros shrinks from 5 places to 3, the limits become 1 and 2, so 2
      // zeros remain. When one without zeros grows from 2 places to 3, it gets 1.
      const held = valueAt(record, zeros) as number
      // Leaving kind 1 sets the number of zeros to 0, unless the family always needs one. With 5
      // places and 2 zeros, a teacher's change to kind 2 gives 0 in 1位数乘 but 1 in 单积一口清.
      const withZeros = valueAt(record, kind) === 1
      // A factor of another length keeps what it can of its zeros.
      if (changed === at)
        setAt(record, zeros, bounded(held, { min: fewestZeros(length, true), max: length - 1 }))
      // A child's other kind leaves them as they are where one is always needed.
      if (changed === kind && (teacher || !always))
        setAt(record, zeros, bounded(withZeros ? held : 0, { min: fewestZeros(length, withZeros || !!always), max: length - 1 }))
    }
  }
}

const places = ({ digits, frac }: Factor) => digits + frac
/**
 * A factor that must contain a zero needs a second place for another digit.
 */
const tooFew = (factor: Factor) => factor.type === 1 && places(factor) < 2
/**
 * One place on each side of the point passes `tooFew`, as it makes two places, so this case has a
 * check of its own.
 */
const onePlusOne = ({ digits, frac, type }: Factor) => type === 1 && digits === 1 && frac === 1

/** A product of factors below 1 may be rounded to nothing: at least one half of the last place must be possible. */
function isLost({ multiplicand, multiplier, answerRetain }: MultidrillV2Params['multiSynthesis']) {
  // Upper bound of a factor: 3 digits give 1000, and a factor without whole digits gives 1. The
  // exception is a factor of just two decimals that must contain a zero, which is taken to reach
  // 0.09 at most.
  const largest = ({ digits, frac, type }: Factor) => digits || !(type === 1 && frac === 2) ? 10 ** digits : 0.09
  // Moves the last kept decimal to the units and compares it with one half. For 0.09 × 0.09 with
  // one decimal this is 0.081, so the answer would be 0 and is refused; with two decimals it is
  // 0.81 and passes. Factors that both reach 1 are never refused here.
  return largest(multiplicand) * largest(multiplier) * 10 ** answerRetain < 0.5
}

/** In this order; the first that applies is said. */
const synthesisRefusals: [applies: (block: MultidrillV2Params['multiSynthesis']) => boolean, text: string][] = [
  [({ multiplicand }) => !places(multiplicand), '乘算1和小数位数不能同时为0'],
  [({ multiplier }) => !places(multiplier), '乘算2和小数位数不能同时为0'],
  [({ multiplicand }) => places(multiplicand) > 12, '乘算1和小数总位数小于等于12'],
  [({ multiplier }) => places(multiplier) > 12, '乘算2和小数总位数小于等于12'],
  [({ multiplicand }) => tooFew(multiplicand), '含“0”必须要乘算1和小数总位数大于等于2'],
  [({ multiplicand }) => onePlusOne(multiplicand), '乘算1和小数都为1时不能含0'],
  [({ multiplier }) => tooFew(multiplier), '含“0”必须要乘算2和小数总位数大于等于2'],
  [({ multiplier }) => onePlusOne(multiplier), '乘算2和小数都为1时不能含0'],
  [({ answerRetain }) => answerRetain > 4, '答案保留最大4位'],
  [isLost, '答案会是0，请多保留几位小数'],
]

/**
 * Each entry gives a message or a falsy value, and families without an entry have nothing to
 * refuse. `join` matches a selection of exactly one digit: only 1 gives "1", while 1 and 2 give
 * "1,2". A product with 1 can't carry, so 1 alone is refused for the carry choices 1 to 3.
 */
const refusals: Record<string, (record: MultidrillV2Params) => string | false | undefined> = {
  '1位乘2位': ({ oneDigitMultiTwoDigit: { multiplier, carry } }) => carry < 4 && multiplier.join() === '1' && '乘1没有进位，请再选一个数字',
  '2位数乘': ({ twoDigitMulti }) => twoDigitMulti.multiplier.join() === '0' && '乘数2的首位不能是0，请再选一个数字',
  '乘算综合': ({ multiSynthesis }) => synthesisRefusals.find(([applies]) => applies(multiSynthesis))?.[1],
  '单积一口清': ({ onetick }) => !onetick.multiplicand.digits && '请选择乘数1的位数',
}

/**
 * Serves three families: 1位数乘 and 单积一口清 with place type 1, 2位数乘 with 2. The names cross over:
 * `formula` takes the chosen digits of the second factor, and `multiplierCount` the length of the
 * first.
 */
function placesRequest(placeType: 1 | 2, { multiplier, multiplicand, multiplicandType, includeZeroNum }: Places): Request {
  return ask('placeMultipliApi', {
    formula: numbers(multiplier),
    multiplierCount: multiplicand,
    keepZero: multiplicandType,
    zeroCount: includeZeroNum,
    placeType,
  })
}

/**
 * The number of zeros is fixed at 1 because 乘算综合 has no field for it; the user chooses only the
 * kind.
 */
const factorConfig = ({ digits, frac, type }: Factor) => ({ numberCount: digits, decimalCount: frac, keepZero: type, zeroCount: 1 })

/**
 * Every family on offer needs an entry here, as `params` calls the one for `calc` without checking
 * that it exists.
 */
const requests: Record<string, (record: MultidrillV2Params) => Request> = {
  '九九口诀': ({ nineNineFormula: { formulas, fill, fillTypes } }) =>
    ask('jiujiuFormulaApi', { formula: numbers(formulas), isFill: fill, fillValue: fillTypes }),
  '错位相加': ({ offsidePlus: { type, strokes, formulas, oneProductDigit, oneProductStroke } }) =>
    ask('dislocationAddApi', { formula: numbers(formulas), questionType: type, questionCount: strokes, placeCount: oneProductDigit, penCount: oneProductStroke }),
  '1位乘2位': ({ oneDigitMultiTwoDigit: { multiplier, carry } }) =>
    ask('oneMultipliTwoApi', { formula: numbers(multiplier), carryType: carry }),
  '1位数乘': ({ oneDigitMulti }) => placesRequest(1, oneDigitMulti),
  '2位数乘': ({ twoDigitMulti }) => placesRequest(2, twoDigitMulti),
  // The service calls the first factor multiplier.
  '乘算综合': ({ multiSynthesis: { multiplicand, multiplier, answerRetain, alternate } }) => ask('synthesisMultipliApi', {
    multiplierConfig: factorConfig(multiplicand),
    multiplicandConfig: factorConfig(multiplier),
    answerDecimalCount: answerRetain,
    isInterchange: alternate,
  }),
  '本个后进': ({ unitLastCarry: { multiplicand, multiplier } }) =>
    ask('behindMultipliApi', { formula: numbers(multiplier.value), multiplierCount: multiplicand.digits, keepZero: multiplicand.type, zeroCount: multiplicand.includeZeroNum }),
  '单积一口清': ({ onetick: { multiplicand, multiplier } }) => placesRequest(1, {
    multiplier: multiplier.value,
    multiplicand: multiplicand.digits,
    multiplicandType: multiplicand.type,
    includeZeroNum: multiplier.includeZeroNum,
  }),
}

export function multidrillV2(side: Side): OpenForm<MultidrillV2Params> {
  const teacher = side === 'teacher'
  return {
    mode: 'multidrillV2',
    title: '乘算训练',
    // Builds a new record on each call, whereas the fields and `settle` are created once for the
    // form.
    initial: () => initial(teacher),
    fields: fields(teacher),
    settle: settle(teacher),
    // Only the teacher's times table is limited to the two modes in which the child reads the
    // question; all other cases get the full list for whole questions.
    questions: ({ calc }) => ({ kind: 'whole', modes: teacher && calc === '九九口诀' ? ['看心算', '看珠算'] : wholeModes, written: allModes, strokes: 0 }),
    // If no changed path is given, the call counts as a change of family, so the settings are
    // arranged at the start as well. Any other change returns false and leaves the user's settings
    // alone.
    arrange: (asking, { calc }, changed = 'calc') => changed === 'calc' && arrangeWhole(asking, calc === '错位相加'),
    // An entry may return false when nothing is wrong; the form gets undefined instead.
    refusal: record => refusals[record.calc]?.(record) || undefined,
    params: (record, { numberOfQuestion }) => requestOf(record.calc, requests[record.calc]!(record), numberOfQuestion, record),
  }
}
