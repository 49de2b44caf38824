/**
 * Finds out whether the answer of a question is rounded. The screens then show how many decimals to keep, because the
 * exact result would be judged as wrong.
 */
import type { CalcCfg } from '@/config/exercise'
import { once } from 'es-toolkit'
import { firstDigitEstimateCall } from '@/config/service/generationCalls'
import { toBig } from '../decimal'
import { parseOperand } from '../numbers'

/** Number of decimals in rounded answers. Used for questions from this device, and for questions of grading levels. */
export const defaultAnswerDecimalCount = 2

type DrillParams = Pick<CalcCfg, 'params'>

/** Returns whether the child estimates a quotient and answers only its first digit. */
export function isFirstDigitEstimate({ params }: DrillParams): boolean {
  return !!params && ('apiName' in params ? params.apiName === firstDigitEstimateCall : 'divis' in params && params.calc === '除算' && params.divis.mode === 'guessfisrtquotient')
}

/** Returns the number of decimals that the user chose for the answers. Undefined if the drill has no such setting. */
function getChosenDecimalCount({ params }: DrillParams): number | undefined {
  if (!params || !('apiName' in params))
    return
  // Requests that were stored before this setting existed don't contain the number.
  switch (params.apiName) {
    case 'synthesisMultipliApi': return Number(params.apiParams.answerDecimalCount ?? 0)
    case 'divisionQuestionsApi': return Number(params.apiParams.answer_decimal ?? 0)
  }
}

/**
 * Returns the number of decimals to which the results of a drill are rounded. Returns undefined if they are never
 * rounded, or if the child answers something else, such as a remainder.
 */
function getResultDecimalCount(drill: DrillParams): number | undefined {
  const { params } = drill
  if (!params || isFirstDigitEstimate(drill))
    return
  return 'apiName' in params && params.apiName !== 'levelIssueSetApi' ? getChosenDecimalCount(drill) : defaultAnswerDecimalCount
}

/** Null or undefined if the child didn't answer. */
type TypedAnswer = string | null | undefined

const isNumber = (text: string) => /^\d+(?:\.\d+)?$/.test(text)

/**
 * Returns whether `answer` is the result of a multiplication or division, rounded to `decimalCount` decimals. Returns
 * false for the exact result.
 */
function isRounded(operands: readonly string[], answer: string, decimalCount: number): boolean {
  const parsedOperands = operands.map(parseOperand)
  if (!isNumber(answer) || !parsedOperands.every(({ sign, magnitude }, index) => (!index || sign === 'x' || sign === '÷') && isNumber(magnitude)))
    return false
  const multiplyOperands = (areDivisors: boolean) => parsedOperands.reduce((product, { sign, magnitude }) => (sign === '÷') === areDivisors ? product.times(magnitude) : product, toBig(1))
  const divisor = multiplyOperands(true)
  // Multiply the answer by the divisor instead of dividing, because the decimals of a quotient such as 1÷3 never end.
  const difference = toBig(answer).times(divisor).minus(multiplyOperands(false)).abs()
  return difference.gt(0) && difference.times(2).times(`1e${decimalCount}`).lte(divisor)
}

/**
 * Returns the hint that is shown beside a question with a rounded answer, such as "保留2位小数" (keep 2 decimals). Returns
 * undefined if the answer isn't rounded. Old stored questions can contain numbers instead of texts.
 */
export function getRoundingHint(drill: DrillParams, operands: readonly (string | number)[] = [], answer: string | number = ''): string | undefined {
  const decimalCount = getResultDecimalCount(drill)
  if (decimalCount === undefined || !isRounded(operands.map(String), `${answer}`.replaceAll(',', ''), decimalCount))
    return
  return decimalCount ? `保留${decimalCount}位小数` : '保留整数'
}

/** Returns whether the settings of a drill, or a hint beside one of its questions, tell the child to keep decimals. */
function hasToKeepDecimals(drill: DrillParams, questions: readonly string[][], answers: readonly string[]): boolean {
  const chosenDecimalCount = getChosenDecimalCount(drill)
  return chosenDecimalCount === undefined ? questions.some((operands, index) => getRoundingHint(drill, operands, answers[index])) : chosenDecimalCount > 0
}

/**
 * Replaces a typed answer such as 4.50 by the expected answer 4.5, because answers are compared as text later. Does
 * this for rounded answers, and for all answers of a drill in which the child has to keep decimals: a child who keeps 2
 * decimals also types 4.50 where nothing was rounded.
 */
export function normalizeTypedAnswers(typedAnswers: readonly TypedAnswer[], drill: DrillParams, questions: readonly string[][], expectedAnswers: readonly string[]): TypedAnswer[] {
  const keepsDecimals = once(() => hasToKeepDecimals(drill, questions, expectedAnswers))
  return typedAnswers.map((typedAnswer, index) => {
    const expectedAnswer = expectedAnswers[index] ?? ''
    if (!typedAnswer || typedAnswer === expectedAnswer || !isNumber(typedAnswer) || !isNumber(expectedAnswer) || !toBig(typedAnswer).eq(expectedAnswer))
      return typedAnswer
    return getRoundingHint(drill, questions[index], expectedAnswer) || keepsDecimals() ? expectedAnswer : typedAnswer
  })
}
