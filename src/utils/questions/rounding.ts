/** Results that are asked for rounded. Whoever works one out exactly would be judged wrong, so it is said wherever the question stands. */
import type { CalcCfg } from '@/config/exercise'
import { once } from 'es-toolkit'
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

/** So many decimals were asked for, where that can be chosen. A request may have been stored before it could be. */
function chosenPlaces({ params }: Made) {
  if (!params || !('apiName' in params))
    return
  switch (params.apiName) {
    case 'synthesisMultipliApi': return Number(params.apiParams.answerDecimalCount ?? 0)
    case 'divisionQuestionsApi': return Number(params.apiParams.answer_decimal ?? 0)
  }
}

/** So many decimals the results of a drill keep; nothing where they are never rounded, or something else is asked for. */
function placesOf(drill: Made) {
  const { params } = drill
  if (!params || isEstimate(drill))
    return
  return 'apiName' in params && params.apiName !== 'levelIssueSetApi' ? chosenPlaces(drill) : usualPlaces
}

/** An answer that wasn't given has no text. */
type Typed = string | null | undefined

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

/** Whether a child writes decimals throughout a drill: it was asked to, or told so beside one of the questions. */
function wantsDecimals(drill: Made, questions: readonly string[][], answers: readonly string[]) {
  const chosen = chosenPlaces(drill)
  return chosen === undefined ? questions.some((operands, at) => roundingOf(drill, operands, answers[at])) : chosen > 0
}

/** What was typed, as the keys write it: who is told to keep 2 decimals writes 4.50 for 4.5, also where nothing was rounded. */
export function asKeys(typed: readonly Typed[], drill: Made, questions: readonly string[][], answers: readonly string[]): Typed[] {
  const forgives = once(() => wantsDecimals(drill, questions, answers))
  return typed.map((text, at) => {
    const key = answers[at] ?? ''
    if (!text || text === key || !isNumber(text) || !isNumber(key) || !big(text).eq(key))
      return text
    return roundingOf(drill, questions[at], key) || forgives() ? key : text
  })
}
