/**
 * Finds out whether the answer of a question is rounded. The screens then show how many decimals to keep, because the
 * exact result would be judged as wrong.
 */
import type { CalcCfg } from '@/config/exercise'
import { once, partition } from 'es-toolkit'
import { firstDigitEstimateCall } from '@/config/service/generationCalls'
import { toBig } from '../decimal'
import { parseOperand } from '../numbers'

/** Number of decimals in rounded answers. Used for questions from this device, and for questions of grading levels. */
export const defaultAnswerDecimalCount = 2

type DrillParams = Pick<CalcCfg, 'params'>

/** Returns whether the child estimates a quotient and answers only its first digit. */
export function isFirstDigitEstimate({ params }: DrillParams): boolean {
  if (!params)
    return false
  if ('apiName' in params)
    return params.apiName === firstDigitEstimateCall
  return 'divis' in params && params.calc === '除算' && params.divis.mode === 'guessfisrtquotient'
}

interface RoundingRule { decimalCount: number, isChosenByUser: boolean }

/**
 * Returns how the results of a drill are rounded. Returns undefined if no answer is a rounded result, for example
 * because the child answers a remainder.
 */
function getRoundingRule(drill: DrillParams): RoundingRule | undefined {
  const { params } = drill
  if (!params || isFirstDigitEstimate(drill))
    return undefined
  const defaultRule = { decimalCount: defaultAnswerDecimalCount, isChosenByUser: false }
  if (!('apiName' in params))
    return defaultRule
  // Requests that were stored before the user could choose the number of decimals don't contain it.
  switch (params.apiName) {
    case 'levelIssueSetApi': return defaultRule
    case 'synthesisMultipliApi': return { decimalCount: Number(params.apiParams.answerDecimalCount ?? 0), isChosenByUser: true }
    case 'divisionQuestionsApi': return { decimalCount: Number(params.apiParams.answer_decimal ?? 0), isChosenByUser: true }
    default: return undefined
  }
}

/** Null or undefined if the child didn't answer. */
type TypedAnswer = string | null | undefined

const isNumber = (text: string) => /^\d+(?:\.\d+)?$/.test(text)

function multiplyOperands(parsedOperands: readonly { magnitude: string }[]) {
  return parsedOperands.reduce((product, { magnitude }) => product.times(magnitude), toBig(1))
}

/**
 * Returns whether `answer` is the result of a multiplication or division, rounded to `decimalCount` decimals. Returns
 * false for the exact result. Old stored questions can contain numbers instead of texts.
 */
function isRounded(decimalCount: number, operands: readonly (string | number)[] = [], answer: string | number = ''): boolean {
  const answerWithoutSeparators = `${answer}`.replaceAll(',', '')
  const parsedOperands = operands.map(operand => parseOperand(`${operand}`))
  const areAllNumbers = isNumber(answerWithoutSeparators) && parsedOperands.every(({ magnitude }) => isNumber(magnitude))
  const isMultiplicationOrDivision = parsedOperands.slice(1).every(({ sign }) => sign === 'x' || sign === '÷')
  if (!areAllNumbers || !isMultiplicationOrDivision)
    return false

  const [divisors, factors] = partition(parsedOperands, ({ sign }) => sign === '÷')
  const divisor = multiplyOperands(divisors)
  const dividend = multiplyOperands(factors)
  // Multiply the answer by the divisor instead of dividing, because the decimals of a quotient such as 1÷3 never end.
  const difference = toBig(answerWithoutSeparators).times(divisor).minus(dividend).abs()
  if (difference.eq(0))
    return false
  const maxRoundingError = `0.5e-${decimalCount}`
  return difference.lte(divisor.times(maxRoundingError))
}

/**
 * Returns the hint that is shown beside a question with a rounded answer, such as "保留2位小数" (keep 2 decimals). Returns
 * undefined if the answer isn't rounded.
 */
export function getRoundingHint(drill: DrillParams, operands?: readonly (string | number)[], answer?: string | number): string | undefined {
  const rule = getRoundingRule(drill)
  if (!rule || !isRounded(rule.decimalCount, operands, answer))
    return undefined
  return rule.decimalCount ? `保留${rule.decimalCount}位小数` : '保留整数'
}

/** Returns whether the settings of a drill, or a hint beside one of its questions, tell the child to keep decimals. */
function hasToKeepDecimals({ decimalCount, isChosenByUser }: RoundingRule, questions: readonly string[][], answers: readonly string[]): boolean {
  if (isChosenByUser)
    return decimalCount > 0
  return questions.some((operands, index) => isRounded(decimalCount, operands, answers[index]))
}

/** Returns whether two texts are the same number, such as 4.50 and 4.5. */
const isSameNumber = (a: string, b: string) => isNumber(a) && isNumber(b) && toBig(a).eq(b)

/**
 * Replaces a typed answer such as 4.50 by the expected answer 4.5, because answers are compared as text later. Does
 * this for rounded answers, and for all answers of a drill in which the child has to keep decimals: a child who keeps 2
 * decimals also types 4.50 where nothing was rounded.
 */
export function normalizeTypedAnswers(
  typedAnswers: readonly TypedAnswer[],
  drill: DrillParams,
  questions: readonly string[][],
  expectedAnswers: readonly string[],
): TypedAnswer[] {
  const rule = getRoundingRule(drill)
  if (!rule)
    return typedAnswers.slice()

  const keepsDecimals = once(() => hasToKeepDecimals(rule, questions, expectedAnswers))
  return typedAnswers.map((typedAnswer, index) => {
    const expectedAnswer = expectedAnswers[index] ?? ''
    if (!typedAnswer || typedAnswer === expectedAnswer || !isSameNumber(typedAnswer, expectedAnswer))
      return typedAnswer
    const isRoundedAnswer = isRounded(rule.decimalCount, questions[index], expectedAnswer)
    return isRoundedAnswer || keepsDecimals() ? expectedAnswer : typedAnswer
  })
}
