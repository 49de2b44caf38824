/** Results that are asked for rounded. Whoever works one out exactly would be judged wrong, so it is said wherever the question stands. */
import type { CalcCfg } from '@/config/exercise'
import { estimating } from '@/config/service/generationCalls'
import { big } from '../decimal'
import { parseOperand } from '../numbers'

/** Products and quotients that the device makes, or a grading level asks for, keep so many decimals. */
export const usualPlaces = 2

type Made = Pick<CalcCfg, 'params'>

/** Whether only the first digit of a quotient is asked for. */
export function isEstimate({ params }: Made) {
  return !!params && ('apiName' in params ? params.apiName === estimating : 'divis' in params && params.calc === '除算' && params.divis.mode === 'guessfisrtquotient')
}

/** So many decimals the results of a drill keep; nothing where they are never rounded, or something else is asked for. */
function placesOf(drill: Made) {
  const { params } = drill
  if (!params || isEstimate(drill))
    return
  if (!('apiName' in params))
    return usualPlaces
  switch (params.apiName) {
    case 'levelIssueSetApi': return usualPlaces
    // A request may have been stored before it could be chosen.
    case 'synthesisMultipliApi': return Number(params.apiParams.answerDecimalCount ?? 0)
    case 'divisionQuestionsApi': return Number(params.apiParams.answer_decimal ?? 0)
  }
}

const isNumber = (text: string) => /^\d+(?:\.\d+)?$/.test(text)

/** Whether an answer is what a product or quotient comes to when so many decimals are kept, and not the exact result. */
function isRounded(operands: readonly string[], answer: string, places: number) {
  const factors = operands.map(parseOperand)
  if (!isNumber(answer) || !factors.every(({ sign, magnitude }, at) => (!at || sign === 'x' || sign === '÷') && isNumber(magnitude)))
    return false
  const product = (divides: boolean) => factors.reduce((all, { sign, magnitude }) => (sign === '÷') === divides ? all.times(magnitude) : all, big(1))
  const divisor = product(true)
  // Both sides times the divisor: a quotient may have no end.
  const off = big(answer).times(divisor).minus(product(false)).abs()
  return off.gt(0) && off.times(2).times(`1e${places}`).lte(divisor)
}

/** What a child must know of an answer that was rounded: "保留2位小数". Old sets hold some numbers as such. */
export function roundingOf(drill: Made, operands: readonly (string | number)[] = [], answer: string | number = ''): string | undefined {
  const places = placesOf(drill)
  if (places === undefined || !isRounded(operands.map(String), `${answer}`.replaceAll(',', ''), places))
    return
  return places ? `保留${places}位小数` : '保留整数'
}
