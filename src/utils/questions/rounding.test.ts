import type { CalcCfg } from '@/config/exercise'
import { expect, it } from 'vitest'
import { getRoundingHint } from './rounding'

const fromService = (apiName: string, apiParams: object = {}) => ({ calsName: '', apiName, apiParams })
const multiplications = (decimalCount?: number) => fromService('synthesisMultipliApi', { answerDecimalCount: decimalCount })
const divisions = (decimalCount: number) => fromService('divisionQuestionsApi', { answer_decimal: decimalCount })
const fromDevice = (calc: string, divis = {}) => ({ calc, divis: { mode: 'diy1', ...divis } })
const exam = { standard: '新少儿能手鉴定', mode: '能手鉴定', level: 5 }

it.each<[string, string | number, object | undefined, string | undefined]>([
  ['437.9 x552', '241721', multiplications(0), '保留整数'],
  ['437.9 x552', '241,721', multiplications(), '保留整数'],
  ['437.9 x552', '241720.8', multiplications(1), undefined],
  ['437.9 x552', '241720.8', multiplications(4), undefined],
  ['12.25 x1.02', '12.5', multiplications(2), '保留2位小数'],
  ['123456789012.3 x123456789012.3', '15241578753227558009551.3', multiplications(1), '保留1位小数'],
  ['912 ÷7', '130', divisions(0), '保留整数'],
  ['912 ÷7', '130.2857', divisions(4), '保留4位小数'],
  ['1 ÷3', '0.33', fromDevice('除算'), '保留2位小数'],
  ['912 ÷7', '130余2', fromDevice('除算'), undefined],
  ['3001 ÷1000', '3', fromDevice('除算', { mode: 'guessfisrtquotient' }), undefined],
  ['1.25 x0.5', '0.63', fromDevice('乘算'), '保留2位小数'],
  ['1.1 x1.1 x1.1', 1.33, fromDevice('乘算'), '保留2位小数'],
  ['1.1 x1.1', 1.21, fromDevice('乘算'), undefined],
  ['1.23 +4.56', '5.79', fromDevice('加减算'), undefined],
  ['0.07 x0.09', '0.01', exam, '保留2位小数'],
  ['0.07 x0.09', '0.01', fromService('levelIssueSetApi'), '保留2位小数'],
  // The answer is a remainder, an estimate or a missing number. It isn't the rounded result, even if it is close to it.
  ['120012 ÷10000', '12', fromService('dislocationMinusApi'), undefined],
  ['3001 ÷1000', '3', fromService('appraiserApi'), undefined],
  ['7 ÷2', '3......1', fromService('remainderDivisionApi'), undefined],
  // The answer was rounded in another way, or the stored question is invalid.
  ['437.9 x552', '241720', multiplications(0), undefined],
  ['437.9 ÷0', '5', divisions(0), undefined],
  ['437.9 x', '5', multiplications(0), undefined],
  ['437.9 x552', '241721', undefined, undefined],
])('%s = %s: returns a hint only if the answer is rounded', (question, answer, params, hint) => {
  expect(getRoundingHint({ params } as Pick<CalcCfg, 'params'>, question.split(' '), answer)).toBe(hint)
})
