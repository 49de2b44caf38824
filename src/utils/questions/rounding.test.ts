import type { CalcCfg } from '@/config/exercise'
import { expect, it } from 'vitest'
import { roundingOf } from './rounding'

const served = (apiName: string, apiParams: object = {}) => ({ calsName: '', apiName, apiParams })
const products = (places?: number) => served('synthesisMultipliApi', { answerDecimalCount: places })
const quotients = (places: number) => served('divisionQuestionsApi', { answer_decimal: places })
const free = (calc: string, divis = {}) => ({ calc, divis: { mode: 'diy1', ...divis } })
const exam = { standard: '新少儿能手鉴定', mode: '能手鉴定', level: 5 }

it.each<[string, string | number, object | undefined, string | undefined]>([
  ['437.9 x552', '241721', products(0), '保留整数'],
  ['437.9 x552', '241,721', products(), '保留整数'],
  ['437.9 x552', '241720.8', products(1), undefined],
  ['437.9 x552', '241720.8', products(4), undefined],
  ['12.25 x1.02', '12.5', products(2), '保留2位小数'],
  ['123456789012.3 x123456789012.3', '15241578753227558009551.3', products(1), '保留1位小数'],
  ['912 ÷7', '130', quotients(0), '保留整数'],
  ['912 ÷7', '130.2857', quotients(4), '保留4位小数'],
  ['1 ÷3', '0.33', free('除算'), '保留2位小数'],
  ['912 ÷7', '130余2', free('除算'), undefined],
  ['3001 ÷1000', '3', free('除算', { mode: 'guessfisrtquotient' }), undefined],
  ['1.25 x0.5', '0.63', free('乘算'), '保留2位小数'],
  ['1.1 x1.1 x1.1', 1.33, free('乘算'), '保留2位小数'],
  ['1.1 x1.1', 1.21, free('乘算'), undefined],
  ['1.23 +4.56', '5.79', free('加减算'), undefined],
  ['0.07 x0.09', '0.01', exam, '保留2位小数'],
  ['0.07 x0.09', '0.01', served('levelIssueSetApi'), '保留2位小数'],
  // What remains, an estimate and a blank aren't results, however near they come to one.
  ['120012 ÷10000', '12', served('dislocationMinusApi'), undefined],
  ['3001 ÷1000', '3', served('appraiserApi'), undefined],
  ['7 ÷2', '3......1', served('remainderDivisionApi'), undefined],
  // Kept by another rule, or damaged.
  ['437.9 x552', '241720', products(0), undefined],
  ['437.9 ÷0', '5', quotients(0), undefined],
  ['437.9 x', '5', products(0), undefined],
  ['437.9 x552', '241721', undefined, undefined],
])('%s = %s', (question, answer, params, rounding) => {
  expect(roundingOf({ params } as Pick<CalcCfg, 'params'>, question.split(' '), answer)).toBe(rounding)
})
