/** 加减综合: the five families of chains that the service makes. */
import type { Made } from './chain'
import type { Request, V2Drill } from './drill'
import type { DigitCounts } from '@/config/dataConfig/params'
import type { CalcType } from '@/config/exercise'
import { countsOf } from '../plmin'
import { asSet, calcAnswer, chainQuestion } from './chain'
import { builder } from './drill'

/** The record of the set-up screen: one block for each family. */
export interface PlminusV2Params {
  calc: string
  uniformity: EvenBlock
  random: EvenBlock
  decimal: Span & { mode: number, multiSort: number, advance: boolean, numCode: number, decimal: number }
  fallibleMix: Span & { option: number, multiSort: number, pattern: number, strokeCount: number, type: number, group: number[] }
  extendDigit: Span & { option: number, multiSort: number, addNum: number, gradeNum: number, multiple: boolean, mode: number, array: string[], loop: number, type: number }
}

interface EvenBlock { digits: DigitCounts, mode: number, multiSort: number, multiNum: number, advance: boolean }

/** `strokes` operands of `mindigits` to `maxdigits` digits; `digits` counts them when the two differ. */
interface Span { digits: DigitCounts, mindigits: number, maxdigits: number, strokes: number }

function comprehensive(uniform_random: 1 | 2, { digits, mode, multiSort, multiNum, advance }: EvenBlock): Request {
  return ['comprehensiveApi', {
    uniform_random,
    question_type: mode,
    sort: multiSort,
    multiple_gear: [multiNum],
    basic_advanced: advance,
    several: countsOf(digits),
  }]
}

function span({ digits, mindigits, maxdigits, strokes }: Span) {
  const lengths = Object.entries(digits).map(([key, few_strokes]) => ({ few_digits: Number(key.slice('digit'.length)), few_strokes }))
  return {
    num_min: mindigits,
    num_max: maxdigits,
    num_total: strokes,
    digits_strokes: mindigits === maxdigits
      ? []
      : lengths.filter(({ few_digits }) => few_digits >= mindigits && few_digits <= maxdigits).sort((a, b) => a.few_digits - b.few_digits),
  }
}

function smallTraining(block: PlminusV2Params['decimal']): Request {
  return ['smallTrainingApi', {
    ...span(block),
    question_type: block.mode,
    sort: block.multiSort,
    uniform_random: block.numCode,
    radix_point: block.decimal,
    basic_advanced: block.advance,
  }]
}

function easyWrongMix(block: PlminusV2Params['fallibleMix']): Request {
  if (block.option === 4)
    return ['easyMixBeadsApi', { strokes_num: block.strokeCount, type: block.type, groups_and: block.group }]
  return ['easyWrongMixApi', {
    ...span(block),
    ...block.option === 3 && { many_less_ten: block.pattern },
    question_type: block.option,
    sort: block.multiSort,
    basic_advanced: false,
  }]
}

function increaseSpeed(block: PlminusV2Params['extendDigit']): Request {
  if (block.option === 4) {
    if (!block.array.length)
      throw new Error('数组不能为空')
    return ['fixedLoopApi', { questionForm: block.mode, num_array: block.array.join(','), loop_count: block.loop, type: block.type }]
  }
  return ['increaseSpeedApi', {
    ...span(block),
    question_type: block.option,
    questionForm: block.mode,
    sort: block.multiSort,
    identical: block.multiple,
    add_number: block.addNum,
    how_many: block.gradeNum,
  }]
}

/** `difficult` is the same chain with more digits. */
interface Item { list: (string | number)[], difficult?: (string | number)[] }

/** These drills show a chain and its extension one after the other; the others ask the extension and keep the chain beside it. */
const inTurn: CalcType[] = ['lightningcal', 'watchheartcal', 'watchbeadcal']

function questionsOf({ list, difficult }: Item, calcType: CalcType): Made[] {
  const plain = chainQuestion(list)
  if (!difficult)
    return [plain]
  const extended = chainQuestion(difficult)
  if (inTurn.includes(calcType))
    return [plain, extended]
  return [{ ...extended, info: { ...extended.info, contrast: calcAnswer(list) } }]
}

export const plminusV2: V2Drill = {
  title: '加减综合',
  apis: ['comprehensiveApi', 'smallTrainingApi', 'easyMixBeadsApi', 'easyWrongMixApi', 'fixedLoopApi', 'increaseSpeedApi'],
  count: 'number',
  build: builder('number', {
    均匀题型: (params: PlminusV2Params) => comprehensive(1, params.uniformity),
    随机题型: (params: PlminusV2Params) => comprehensive(2, params.random),
    小数训练: (params: PlminusV2Params) => smallTraining(params.decimal),
    易错易混: (params: PlminusV2Params) => easyWrongMix(params.fallibleMix),
    扩位提速: (params: PlminusV2Params) => increaseSpeed(params.extendDigit),
  }),
  convert: (items: Item[], { calcType }) => asSet(items.flatMap(item => questionsOf(item, calcType))),
}
