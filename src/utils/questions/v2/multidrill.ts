/** 乘算训练: the eight families of multiplications that the service makes. */
import type { Made } from './chain'
import type { Request, V2Drill } from './drill'
import type { CalcCfg } from '@/config/exercise'
import { asSet } from './chain'
import { builder, numbers } from './drill'
import { equation } from './equation'

/** 1 with zeros, 2 without, 3 either. */
type Zeros = number

/** The record of the set-up screen: one block for each family. Chosen digits are texts. */
export interface MultidrillV2Params {
  calc: string
  nineNineFormula: { formulas: string[], fill: boolean, fillTypes: string[] }
  offsidePlus: { type: number, strokes: number, formulas: string[], oneProductDigit: number, oneProductStroke: number }
  oneDigitMultiTwoDigit: { multiplier: string[], carry: number }
  oneDigitMulti: Places
  twoDigitMulti: Places
  multiSynthesis: { multiplicand: Factor, multiplier: Factor, alternate: boolean, answerRetain: number }
  unitLastCarry: { multiplicand: { digits: number, type: Zeros, includeZeroNum: number }, multiplier: { value: string[] } }
  onetick: { multiplicand: { digits: number, type: Zeros }, multiplier: { value: string[], includeZeroNum: number } }
}

interface Places { multiplicand: number, multiplicandType: Zeros, multiplier: string[], includeZeroNum: number }
interface Factor { digits: number, frac: number, type: Zeros }

function placeMultipli(placeType: 1 | 2, { multiplier, multiplicand, multiplicandType, includeZeroNum }: Places): Request {
  return ['placeMultipliApi', {
    formula: numbers(multiplier),
    multiplierCount: multiplicand,
    keepZero: multiplicandType,
    zeroCount: includeZeroNum,
    placeType,
  }]
}

const places = ({ digits, frac }: Factor) => digits + frac
const tooFew = (factor: Factor) => factor.type === 1 && places(factor) < 2
const onePlusOne = ({ digits, frac, type }: Factor) => type === 1 && digits === 1 && frac === 1

/** In this order; the first that applies is said. */
const refusals: [applies: (params: MultidrillV2Params['multiSynthesis']) => boolean, text: string][] = [
  [({ multiplicand }) => !places(multiplicand), '乘算1和小数位数不能同时为0'],
  [({ multiplier }) => !places(multiplier), '乘算2和小数位数不能同时为0'],
  [({ multiplicand }) => places(multiplicand) > 12, '乘算1和小数总位数小于等于12'],
  [({ multiplier }) => places(multiplier) > 12, '乘算2和小数总位数小于等于12'],
  [({ multiplicand }) => tooFew(multiplicand), '含“0”必须要乘算1和小数总位数大于等于2'],
  [({ multiplicand }) => onePlusOne(multiplicand), '乘算1和小数都为1时不能含0'],
  [({ multiplier }) => tooFew(multiplier), '含“0”必须要乘算2和小数总位数大于等于2'],
  [({ multiplier }) => onePlusOne(multiplier), '乘算2和小数都为1时不能含0'],
  [({ answerRetain }) => answerRetain > 4, '答案保留最大4位'],
]

const factorConfig = ({ digits, frac, type }: Factor) => ({ numberCount: digits, decimalCount: frac, keepZero: type, zeroCount: 1 })

/** The service calls the first factor multiplier, the set-up screen calls it multiplicand. */
function synthesisMultipli(block: MultidrillV2Params['multiSynthesis']): Request {
  const refusal = refusals.find(([applies]) => applies(block))
  if (refusal)
    throw new Error(refusal[1])
  return ['synthesisMultipliApi', {
    multiplierConfig: factorConfig(block.multiplicand),
    multiplicandConfig: factorConfig(block.multiplier),
    answerDecimalCount: block.answerRetain,
    isInterchange: block.alternate,
  }]
}

type Value = string | number
interface Item { multiplier: Value, multiplicand: Value, product: Value, answer: Value, topic?: Value[], thisNumber?: Value, behindNumber?: Value }

function question(item: Item, { calsName, apiParams }: CalcCfg['params'] & object): Made {
  const [o, t, tt, answer] = [item.multiplier, item.multiplicand, item.product, item.answer].map(String) as [string, string, string, string]
  const made = { question: [o, `x${t}`], answer, info: equation('multi', { o, t, tt }) }

  if (calsName === '九九口诀' && apiParams.isFill) {
    const key = !o ? 'o' : !t ? 't' : !tt ? 'tt' : ''
    const terms = { o: o || answer, t: t || answer, tt: tt || answer }
    return { question: [terms.o, `x${terms.t}`], answer, info: equation('multi', terms, { key }) }
  }
  if (calsName === '错位相加')
    Object.assign(made.info, { isDislocation: true, disCol: item.topic?.map(String) ?? [] })
  if (calsName === '本个后进' && item.thisNumber !== undefined && item.behindNumber !== undefined)
    Object.assign(made.info, { isAnsCol: true, ansCol: [`${item.thisNumber}`, `${item.behindNumber}`] })
  return made
}

export const multidrillV2: V2Drill = {
  title: '乘算训练',
  apis: ['jiujiuFormulaApi', 'dislocationAddApi', 'oneMultipliTwoApi', 'placeMultipliApi', 'synthesisMultipliApi', 'behindMultipliApi'],
  count: 'totalCount',
  build: builder('totalCount', {
    '九九口诀': ({ nineNineFormula: { formulas, fill, fillTypes } }: MultidrillV2Params) =>
      ['jiujiuFormulaApi', { formula: numbers(formulas), isFill: fill, fillValue: fillTypes }],
    '错位相加': ({ offsidePlus: { type, strokes, formulas, oneProductDigit, oneProductStroke } }: MultidrillV2Params) =>
      ['dislocationAddApi', { formula: numbers(formulas), questionType: type, questionCount: strokes, placeCount: oneProductDigit, penCount: oneProductStroke }],
    '1位乘2位': ({ oneDigitMultiTwoDigit: { multiplier, carry } }: MultidrillV2Params) =>
      ['oneMultipliTwoApi', { formula: numbers(multiplier), carryType: carry }],
    '1位数乘': (params: MultidrillV2Params) => placeMultipli(1, params.oneDigitMulti),
    '2位数乘': (params: MultidrillV2Params) => placeMultipli(2, params.twoDigitMulti),
    '乘算综合': (params: MultidrillV2Params) => synthesisMultipli(params.multiSynthesis),
    '本个后进': ({ unitLastCarry: { multiplicand, multiplier } }: MultidrillV2Params) =>
      ['behindMultipliApi', { formula: numbers(multiplier.value), multiplierCount: multiplicand.digits, keepZero: multiplicand.type, zeroCount: multiplicand.includeZeroNum }],
    '单积一口清': ({ onetick: { multiplicand, multiplier } }: MultidrillV2Params) => placeMultipli(1, {
      multiplier: multiplier.value,
      multiplicand: multiplicand.digits,
      multiplicandType: multiplicand.type,
      includeZeroNum: multiplier.includeZeroNum,
    }),
  }),
  convert: (items: Item[], { params }) => asSet(items.map(item => question(item, params!))),
}
