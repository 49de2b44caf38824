/** 除算训练: quotients of many kinds, from the gaps of the times table to remainders and decimals. */
import type { Fields, Form, OpenForm, Side } from './form'
import type { Request } from '@/config/service/generationCalls'
import { range } from 'es-toolkit'
import { ask } from '@/config/service/generationCalls'
import { arrangeWhole } from './arrange'
import { counted, digits, listed, named } from './options'
import { allModes, wholeModes } from './questions'
import { numbers, requestOf } from './request'

type Zeros = 'zero' | 'noZero' | 'random'
/** "big": the dividend's first digits hold the divisor; "small": they don't. */
type Heads = ('big' | 'small')[]
interface Head { type1: Heads, type2: Zeros }

/** Mode 1 gives the dividend, mode 2 the quotient. */
interface Modes<Divisor> {
  mode: number
  diy1: Head & { dividend: number, divisor: Divisor }
  diy2: Head & { quotient: number, divisor: Divisor }
}

interface Fill { formulas: string[], fill: ('bcs' | 'cs' | 's')[] }

/** One block for each family. Chosen digits are texts. */
interface DividedrillV2Params {
  calc: string
  nineNineFill: Fill
  remainderFill: Fill
  guessfisrtquotient: { dividend: number, divisor: number, type1: Heads, type2: ('csgs' | 'csgs1' | 'csgs2')[] }
  offsideMinus: { type: number, strokes: number, formulas: string[], cDigit: number, cStrokes: number }
  oneDigitDivide: Modes<string[]>
  multidigitDivide: Modes<number>
  remainderDivide: Modes<number>
  divideSynthesis: {
    mode: number
    diy1: { dividend: number, divisor: number, dividendFrac: number, divisorFrac: number, answerRetain: number, type: 'zc' | 'cj' | 'cbj' }
    diy2: { quotient: number, divisor: number, quotientFrac: number, divisorFrac: number }
  }
}

const oneToNine = [...'123456789']

function initial(teacher: boolean): DividedrillV2Params {
  const fill = (): Fill => ({ formulas: oneToNine, fill: ['bcs', 'cs', 's'] })
  const modes = <Divisor>(divisor: Divisor, dividend: number, quotient: number, heads: Heads = ['big', 'small']): Modes<Divisor> => ({
    mode: 1,
    diy1: { dividend, divisor, type1: heads, type2: 'noZero' },
    diy2: { quotient, divisor, type1: heads, type2: 'noZero' },
  })
  return {
    calc: '九九填空',
    nineNineFill: fill(),
    remainderFill: fill(),
    guessfisrtquotient: { dividend: 2, divisor: teacher ? 1 : 2, type1: ['big', 'small'], type2: ['csgs', 'csgs1', 'csgs2'] },
    offsideMinus: { type: 1, strokes: 3, formulas: oneToNine, cDigit: 2, cStrokes: 3 },
    oneDigitDivide: modes(teacher ? oneToNine : oneToNine.slice(1), 3, 2),
    multidigitDivide: modes(2, teacher ? 3 : 4, 2),
    remainderDivide: teacher ? modes(2, 3, 1) : { ...modes(2, 3, 2, ['big']), mode: 2 },
    divideSynthesis: {
      mode: 1,
      diy1: { dividend: 3, divisor: 1, dividendFrac: 0, divisorFrac: 0, answerRetain: 0, type: 'zc' },
      diy2: { quotient: 2, divisor: 1, quotientFrac: 0, divisorFrac: 0 },
    },
  }
}

const withDecimals = ({ divideSynthesis: { diy1 } }: DividedrillV2Params) => diy1.dividendFrac > 0 || diy1.divisorFrac > 0

function fields(teacher: boolean): Fields<DividedrillV2Params> {
  const family = (name: string) => ({ calc }: DividedrillV2Params) => calc === name
  const quoted = (text: string) => teacher ? `${text}"0"` : `${text}“0”`
  const tables = { kind: 'several', options: digits, all: ['1'], keepsOne: true } as const
  const length = { after: '位', kind: 'number', min: 1, max: 10 } as const
  const places = { after: '位小数', kind: 'number', min: 0, max: 4 } as const
  const heads = { kind: 'several', options: listed(['big', '被大(头大)'], ['small', '被小(头小)']) } as const
  const zeros = { kind: 'choice', options: listed(['zero', quoted('含')], ['noZero', quoted('不含')], ['random', '随机']) } as const
  const mode = (block: 'oneDigitDivide' | 'multidigitDivide' | 'remainderDivide' | 'divideSynthesis') =>
    ({ at: `${block}.mode`, row: '选择位数', kind: 'choice', options: counted('模式一', '模式二') } as const)

  const fill = (block: 'nineNineFill' | 'remainderFill'): Fields<DividedrillV2Params> => [
    { at: `${block}.formulas`, row: '口诀', ...tables },
    { at: `${block}.fill`, row: '填空', kind: 'several', options: listed(['bcs', '填被除数'], ['cs', '填除数'], ['s', '填商']), all: ['bcs'], keepsOne: true },
  ]
  /** Which heads there are, and whether a number of the question holds zeros. */
  const kinds = (block: 'oneDigitDivide' | 'multidigitDivide' | 'remainderDivide', mode: 1 | 2, zerosIn: string): Fields<DividedrillV2Params> => [
    { at: `${block}.diy${mode}.type1`, row: '选择题型', ...heads, all: ['big'], keepsOne: true },
    { at: `${block}.diy${mode}.type2`, row: quoted(`${zerosIn}含`), ...zeros },
  ]
  const long = (block: 'multidigitDivide' | 'remainderDivide'): Fields<DividedrillV2Params> => [
    mode(block),
    { when: record => record[block].mode === 1, fields: [
      { at: `${block}.diy1.dividend`, row: '', label: '被除数', ...length },
      { at: `${block}.diy1.divisor`, label: '除数', ...length },
      ...kinds(block, 1, '算式'),
    ] },
    { when: record => record[block].mode === 2, fields: [
      { at: `${block}.diy2.divisor`, row: '', label: '除数', ...length },
      { at: `${block}.diy2.quotient`, label: '商', ...length },
      ...kinds(block, 2, '算式'),
    ] },
  ]

  return [
    { at: 'calc', kind: 'choice', look: 'cards', options: named('九九填空', '有余填空', '估商训练', '错位相减', '1位数除', '多位数除', '有余除算', '除算综合') },
    { when: family('九九填空'), fields: fill('nineNineFill') },
    { when: family('有余填空'), fields: fill('remainderFill') },

    { when: family('估商训练'), fields: [
      { at: 'guessfisrtquotient.dividend', row: '位数选择', label: '被除数', ...length },
      { at: 'guessfisrtquotient.divisor', label: '除数', ...length, max: ({ guessfisrtquotient }) => guessfisrtquotient.dividend },
      { at: 'guessfisrtquotient.type1', row: '题型选择', ...heads, all: [], when: ({ guessfisrtquotient }) => guessfisrtquotient.divisor === 1 },
      {
        at: 'guessfisrtquotient.type2',
        row: '题型选择',
        kind: 'several',
        options: listed(['csgs', '除首估商'], ['csgs1', '除首加一估商'], ['csgs2', '除二位估商']),
        all: [],
        when: ({ guessfisrtquotient }) => guessfisrtquotient.divisor > 1,
      },
    ] },

    { when: family('错位相减'), fields: [
      { at: 'offsideMinus.type', row: '题型', kind: 'choice', options: counted('九九口诀错位减', '错位减综合') },
      { when: ({ offsideMinus }) => offsideMinus.type === 1, fields: [
        { at: 'offsideMinus.strokes', label: '笔数', kind: 'number', min: 1, max: 50 },
        { at: 'offsideMinus.formulas', row: '口诀', ...tables },
      ] },
      { when: ({ offsideMinus }) => offsideMinus.type === 2, fields: [
        { at: 'offsideMinus.cDigit', row: '选项', label: '位数', ...length, max: 50 },
        { at: 'offsideMinus.cStrokes', label: '笔数', after: '笔', kind: 'number', min: 1, max: 50 },
      ] },
    ] },

    { when: family('1位数除'), fields: [
      mode('oneDigitDivide'),
      { when: ({ oneDigitDivide }) => oneDigitDivide.mode === 1, fields: [
        { at: 'oneDigitDivide.diy1.dividend', label: '被除数', ...length, after: '位，除数1位' },
        { at: 'oneDigitDivide.diy1.divisor', row: '选择除数', ...tables },
        ...kinds('oneDigitDivide', 1, '被除数'),
      ] },
      { when: ({ oneDigitDivide }) => oneDigitDivide.mode === 2, fields: [
        { at: 'oneDigitDivide.diy2.quotient', label: '商', ...length, after: '位，除数1位' },
        { at: 'oneDigitDivide.diy2.divisor', row: '选择除数', ...tables },
        ...kinds('oneDigitDivide', 2, '商'),
      ] },
    ] },

    { when: family('多位数除'), fields: long('multidigitDivide') },
    { when: family('有余除算'), fields: long('remainderDivide') },

    { when: family('除算综合'), fields: [
      mode('divideSynthesis'),
      { when: ({ divideSynthesis }) => divideSynthesis.mode === 1, fields: [
        { at: 'divideSynthesis.diy1.dividend', row: '', label: '被除数', ...length, min: 0 },
        { at: 'divideSynthesis.diy1.divisor', label: '除数', ...length, min: 0 },
        { at: 'divideSynthesis.diy1.dividendFrac', row: '小数设置', label: '被除数', ...places },
        { at: 'divideSynthesis.diy1.divisorFrac', label: '除数', ...places },
        { at: 'divideSynthesis.diy1.answerRetain', label: '答案保留', ...places },
        { at: 'divideSynthesis.diy1.type', row: '参数设置', kind: 'choice', options: record => listed(['zc', '整除'], ['cj', '除尽'], ['cbj', '除不尽']).slice(withDecimals(record) ? 1 : 0) },
      ] },
      { when: ({ divideSynthesis }) => divideSynthesis.mode === 2, fields: [
        { at: 'divideSynthesis.diy2.divisor', row: '', label: '除数', ...length },
        { at: 'divideSynthesis.diy2.quotient', label: '商', ...length },
        { at: 'divideSynthesis.diy2.divisorFrac', row: '小数设置', label: '除数', ...places },
        { at: 'divideSynthesis.diy2.quotientFrac', label: '商', ...places },
      ] },
    ] },
  ]
}

function settle(teacher: boolean): Form<DividedrillV2Params>['settle'] {
  return (record, changed) => {
    const { guessfisrtquotient: guess, divideSynthesis } = record
    if (changed === 'calc')
      Object.assign(record, initial(teacher), { calc: record.calc })
    if (changed === 'guessfisrtquotient.dividend')
      guess.divisor = Math.min(guess.divisor, guess.dividend)
    // Only whole numbers divide without a rest that is written on.
    if ((changed === 'divideSynthesis.diy1.dividendFrac' || changed === 'divideSynthesis.diy1.divisorFrac') && withDecimals(record))
      divideSynthesis.diy1.type = 'cj'
  }
}

const flag = (chosen: boolean) => chosen ? 1 as const : 0 as const
const fills = ({ formulas, fill }: Fill) => ({ counting_options: numbers(formulas), filling_options: fill })

/** The dividend's length is always that of mode 1 and the quotient's that of mode 2; `model` says which one counts. */
function modes<Divisor>({ mode, diy1, diy2 }: Modes<Divisor>) {
  const { divisor, type1, type2 } = mode === 1 ? diy1 : diy2
  return {
    model: mode,
    bcs_count: diy1.dividend,
    quotient: diy2.quotient,
    divisor,
    options: {
      big: flag(type1.includes('big')),
      small: flag(type1.includes('small')),
      zero: flag(type2 === 'zero'),
      no_zero: flag(type2 === 'noZero'),
      random: flag(type2 === 'random'),
    },
  }
}

function longRequest(apiName: 'multiDigitDivisionApi' | 'remainderDivisionApi', block: Modes<number>): Request {
  const { divisor, quotient, ...body } = modes(block)
  return ask(apiName, { ...body, cs_count: divisor, quotient_count: quotient })
}

const requests: Record<string, (record: DividedrillV2Params) => Request> = {
  '九九填空': ({ nineNineFill }) => ask('jiujiuFillGapApi', fills(nineNineFill)),
  '有余填空': ({ remainderFill }) => ask('fillInRemainderApi', fills(remainderFill)),
  '估商训练': ({ guessfisrtquotient: { dividend, divisor, type1, type2 } }) => ask('appraiserApi', {
    bcs_count: dividend,
    cs_count: divisor,
    options: {
      big: flag(type1.includes('big')),
      small: flag(type1.includes('small')),
      csgs: flag(type2.includes('csgs')),
      csgs_1: flag(type2.includes('csgs1')),
      csgs_2: flag(type2.includes('csgs2')),
    },
  }),
  '错位相减': ({ offsideMinus: { type, strokes, formulas, cDigit, cStrokes } }) =>
    ask('dislocationMinusApi', { model: type, line_count: type === 1 ? strokes : cStrokes, cs_count: cDigit, cs_list: numbers(formulas) }),
  '1位数除': ({ oneDigitDivide }) => {
    const { divisor, ...body } = modes(oneDigitDivide)
    return ask('oneDigitDivisionApi', { ...body, cs_list: numbers(divisor) })
  },
  '多位数除': ({ multidigitDivide }) => longRequest('multiDigitDivisionApi', multidigitDivide),
  '有余除算': ({ remainderDivide }) => longRequest('remainderDivisionApi', remainderDivide),
  '除算综合': ({ divideSynthesis: { mode, diy1, diy2 } }) => {
    const first = mode === 1
    return ask('divisionQuestionsApi', {
      model: mode,
      bcs_count: first ? diy1.dividend : 1,
      cs_count: first ? diy1.divisor : diy2.divisor,
      quotient_count: first ? 0 : diy2.quotient,
      dividend_decimal: first ? diy1.dividendFrac : 0,
      divisor_decimal: first ? diy1.divisorFrac : diy2.divisorFrac,
      quotient_decimal: first ? 0 : diy2.quotientFrac,
      answer_decimal: first ? diy1.answerRetain : 0,
      single_choice: { cj: flag(diy1.type === 'cj'), cbj: flag(diy1.type === 'cbj'), zc: flag(diy1.type === 'zc') },
    })
  },
}

const tooLong = '除数太长，请减少除数位数'

/** Some kinds need more digits: one digit is never 0, and a dividend as long as its divisor always holds it at its head. */
function longRefusal({ mode, diy1: { dividend, divisor, type1, type2 } }: Modes<number>) {
  if (mode === 2)
    return
  if (divisor > dividend)
    return tooLong
  if (dividend === 1 && type2 === 'zero')
    return '1位数里没有“0”，请增加位数'
  if (dividend === divisor && !type1.includes('big'))
    return '位数相同时只有“被大”，请改选题型'
}

function oneDigitRefusal({ mode, diy1, diy2 }: Modes<string[]>) {
  const [length, { divisor, type1, type2 }] = mode === 1 ? [diy1.dividend, diy1] : [diy2.quotient, diy2]
  // What numbers of three digits don't offer, longer ones don't either.
  const least = 10 ** (Math.min(length, 3) - 1)
  const fits = (number: number, by: string) => {
    const dividend = mode === 1 ? number : number * Number(by)
    return dividend % Number(by) === 0
      && type1.includes(`${dividend}`[0]! >= by ? 'big' : 'small')
      && (type2 === 'random' || `${number}`.includes('0') === (type2 === 'zero'))
  }
  if (!divisor.some(by => range(least, 10 * least).some(number => fits(number, by))))
    return '没有这样的题目，请增加位数或改选题型'
}

function synthesisRefusal({ mode, diy1: { dividend, divisor, dividendFrac, divisorFrac, answerRetain, type } }: DividedrillV2Params['divideSynthesis']) {
  if (mode === 2)
    return
  if (!dividend && !dividendFrac)
    return '请选择被除数位数'
  if (!divisor && !divisorFrac)
    return '请选择除数位数'
  if (type === 'cbj') {
    // Something of the answer must be left when it is rounded. Nothing is divided by 1.
    if (!dividend && !answerRetain && divisor === 1 && !divisorFrac)
      return '答案会是0，请多保留几位小数'
    return divisor > dividend + answerRetain + 1 ? tooLong : undefined
  }
  const kept = type === 'zc' ? 0 : answerRetain || Math.max(0, dividendFrac - divisorFrac)
  // A last decimal is never 0. So a divisor that has one isn't made of tens, but of twos or fives.
  const lost = divisorFrac && Math.log10(2) * Math.max(0, divisorFrac + kept - dividendFrac)
  if (divisor - 1 >= dividend + kept - lost)
    return tooLong
}

const refusals: Record<string, (record: DividedrillV2Params) => string | false | undefined> = {
  '有余填空': ({ remainderFill }) => remainderFill.formulas.join() === '1' && '除以1没有余数，请再选一个数字',
  '1位数除': ({ oneDigitDivide }) => oneDigitRefusal(oneDigitDivide),
  '多位数除': ({ multidigitDivide }) => longRefusal(multidigitDivide),
  '有余除算': ({ remainderDivide }) => longRefusal(remainderDivide),
  '除算综合': ({ divideSynthesis }) => synthesisRefusal(divideSynthesis),
}

export function dividedrillV2(side: Side): OpenForm<DividedrillV2Params> {
  const teacher = side === 'teacher'
  return {
    mode: 'dividedrillV2',
    title: '除算训练',
    initial: () => initial(teacher),
    fields: fields(teacher),
    settle: settle(teacher),
    questions: ({ calc }) => ({
      kind: 'whole',
      modes: calc !== '九九填空' && calc !== '有余填空' ? wholeModes : teacher ? ['看心算', '看珠算'] : ['看心算', '看珠算', '听珠算'],
      written: allModes,
      strokes: 0,
      // Subtractions below each other always stand upright.
      layouts: calc === '错位相减' ? [] : undefined,
    }),
    arrange: (asking, { calc }, changed = 'calc') => changed === 'calc' && arrangeWhole(asking, calc === '错位相减'),
    refusal: record => refusals[record.calc]?.(record) || undefined,
    params: (record, { numberOfQuestion }) => requestOf(record.calc, requests[record.calc]!(record), numberOfQuestion, record),
  }
}
