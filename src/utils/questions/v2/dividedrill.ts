/** 除算训练: the eight families of divisions that the service makes. */
import type { Made } from './chain'
import type { Request, V2Drill } from './drill'
import type { CalcCfg } from '@/config/exercise'
import { asSet } from './chain'
import { builder, numbers } from './drill'
import { equation } from './equation'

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

/** The record of the set-up screen: one block for each family. Chosen digits are texts. */
export interface DividedrillV2Params {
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

interface Fill { formulas: string[], fill: ('bcs' | 'cs' | 's')[] }

const flag = (chosen: boolean) => chosen ? 1 : 0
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

function oneDigitDivision(block: Modes<string[]>): Request {
  const { divisor, ...body } = modes(block)
  return ['oneDigitDivisionApi', { ...body, cs_list: numbers(divisor) }]
}

function multiDigitDivision(apiName: Request[0], block: Modes<number>): Request {
  const { divisor, quotient, ...body } = modes(block)
  return [apiName, { ...body, cs_count: divisor, quotient_count: quotient }]
}

function divisionQuestions({ mode, diy1, diy2 }: DividedrillV2Params['divideSynthesis']): Request {
  const first = mode === 1
  return ['divisionQuestionsApi', {
    model: mode,
    bcs_count: first ? diy1.dividend : 1,
    cs_count: first ? diy1.divisor : diy2.divisor,
    quotient_count: first ? 0 : diy2.quotient,
    dividend_decimal: first ? diy1.dividendFrac : 0,
    divisor_decimal: first ? diy1.divisorFrac : diy2.divisorFrac,
    quotient_decimal: first ? 0 : diy2.quotientFrac,
    answer_decimal: first ? diy1.answerRetain : 0,
    single_choice: { cj: flag(diy1.type === 'cj'), cbj: flag(diy1.type === 'cbj'), zc: flag(diy1.type === 'zc') },
  }]
}

type Value = string | number
interface Item { dividend: Value, divisor: Value, quotient: Value, remainder?: Value, type?: string, lines?: Value[], answer_str?: string }

const blanks = { bcs: 'o', cs: 't', s: 'tt' } as const

function question(item: Item, calsName: string): Made {
  const terms = { o: `${item.dividend}`, t: `${item.divisor}`, tt: `${item.quotient}` }
  const operands = [terms.o, `÷${terms.t}`]
  const rest = `${item.remainder ?? ''}`

  if (calsName === '九九填空' || calsName === '有余填空') {
    const key = blanks[item.type as keyof typeof blanks] ?? ''
    const info = equation('divis', terms, { key, resultBlank: calsName === '有余填空' ? '( )' : '' })
    info.fillCol.f = rest
    if (calsName === '有余填空' && rest)
      info.format += `......${rest}`
    return { question: operands, answer: terms[key || 'tt'], info }
  }

  const info = equation('divis', terms)
  const made = { question: operands, answer: terms.tt, info }
  if (calsName === '错位相减')
    Object.assign(info, { isDislocation: true, disCol: item.lines?.map(String) ?? [] })
  if (calsName === '除算综合' && item.answer_str)
    made.answer = item.answer_str
  if (rest && (calsName === '错位相减' || calsName === '有余除算')) {
    info.fillCol.f = rest
    info.isRemainderBtn = calsName === '有余除算'
    made.answer = info.isRemainderBtn ? `${terms.tt}......${rest}` : rest
  }
  return made
}

export const dividedrillV2: V2Drill = {
  title: '除算训练',
  apis: [
    'jiujiuFillGapApi',
    'fillInRemainderApi',
    'appraiserApi',
    'dislocationMinusApi',
    'oneDigitDivisionApi',
    'multiDigitDivisionApi',
    'remainderDivisionApi',
    'divisionQuestionsApi',
  ],
  count: 'question_count',
  build: builder('question_count', {
    '九九填空': (params: DividedrillV2Params) => ['jiujiuFillGapApi', fills(params.nineNineFill)],
    '有余填空': (params: DividedrillV2Params) => ['fillInRemainderApi', fills(params.remainderFill)],
    '估商训练': ({ guessfisrtquotient: { dividend, divisor, type1, type2 } }: DividedrillV2Params) => ['appraiserApi', {
      bcs_count: dividend,
      cs_count: divisor,
      options: {
        big: flag(type1.includes('big')),
        small: flag(type1.includes('small')),
        csgs: flag(type2.includes('csgs')),
        csgs_1: flag(type2.includes('csgs1')),
        csgs_2: flag(type2.includes('csgs2')),
      },
    }],
    '错位相减': ({ offsideMinus: { type, strokes, formulas, cDigit, cStrokes } }: DividedrillV2Params) =>
      ['dislocationMinusApi', { model: type, line_count: type === 1 ? strokes : cStrokes, cs_count: cDigit, cs_list: numbers(formulas) }],
    '1位数除': (params: DividedrillV2Params) => oneDigitDivision(params.oneDigitDivide),
    '多位数除': (params: DividedrillV2Params) => multiDigitDivision('multiDigitDivisionApi', params.multidigitDivide),
    '有余除算': (params: DividedrillV2Params) => multiDigitDivision('remainderDivisionApi', params.remainderDivide),
    '除算综合': (params: DividedrillV2Params) => divisionQuestions(params.divideSynthesis),
  }),
  convert: (items: Item[], { params }: CalcCfg) => asSet(items.map(item => question(item, params!.calsName))),
}
