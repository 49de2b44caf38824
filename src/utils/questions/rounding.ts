/**
 * Finds out whether the child must round the answers of a drill. The screens then show how many decimals to keep, because
 * the exact result would be judged as wrong.
 */
import type { V2GenParams } from '@/config/dataConfig/serviceDrillParams'
import type { CalcCfg } from '@/config/exercise'
import { firstDigitEstimateCall } from '@/config/service/generationCalls'
import { toBig } from '../decimal'
import { isRoundedResult, isUnsignedNumber } from './roundedResult'

/** Number of decimals in rounded answers. Used for questions from this device, and for questions of grading levels. */
export const defaultAnswerDecimalCount = 2

type DrillParams = Pick<CalcCfg, 'params'>

/** Returns whether the child estimates a quotient and answers only its first digit. */
export function isOnlyFirstQuotientDigitAsked({ params }: DrillParams): boolean {
  if (!params)
    return false
  if ('apiName' in params)
    return params.apiName === firstDigitEstimateCall
  return 'divis' in params && params.calc === '除算' && params.divis.mode === 'guessfisrtquotient'
}

interface RoundingRule {
  decimalCount: number
  /** Whether the user chose the number of decimals for the whole drill. */
  isChosenByUser: boolean
}

const defaultRule: RoundingRule = { decimalCount: defaultAnswerDecimalCount, isChosenByUser: false }

/** `decimalCount` is missing in requests that were stored before the user could choose it. */
function createChosenRule(decimalCount: unknown = 0): RoundingRule {
  return { decimalCount: Number(decimalCount), isChosenByUser: true }
}

function getServiceRoundingRule({ apiName, apiParams }: V2GenParams): RoundingRule | undefined {
  switch (apiName) {
    case 'levelIssueSetApi': return defaultRule
    case 'synthesisMultipliApi': return createChosenRule(apiParams.answerDecimalCount)
    case 'divisionQuestionsApi': return createChosenRule(apiParams.answer_decimal)
    default: return undefined
  }
}

/**
 * Returns how the results of a drill are rounded. Returns undefined if no answer is a rounded result, for example
 * because the child answers a remainder.
 */
function getRoundingRule(drill: DrillParams): RoundingRule | undefined {
  const { params } = drill
  if (!params || isOnlyFirstQuotientDigitAsked(drill))
    return undefined
  return 'apiName' in params ? getServiceRoundingRule(params) : defaultRule
}

/**
 * Returns the hint that is shown beside a question with a rounded answer, such as "保留2位小数" (keep 2 decimals). Returns
 * undefined if the answer isn't rounded.
 */
export function getRoundingHint(drill: DrillParams, operands?: readonly (string | number)[], answer?: string | number): string | undefined {
  const rule = getRoundingRule(drill)
  if (!rule || !isRoundedResult(rule.decimalCount, operands, answer))
    return undefined
  return rule.decimalCount ? `保留${rule.decimalCount}位小数` : '保留整数'
}

/** Null or undefined if the child didn't answer. */
type TypedAnswer = string | null | undefined

/** Returns whether the child typed the expected number, but wrote it differently, such as 4.50 instead of 4.5. */
function isWrittenDifferently(typedAnswer: TypedAnswer, expectedAnswer = ''): boolean {
  if (!typedAnswer || typedAnswer === expectedAnswer)
    return false
  return isUnsignedNumber(typedAnswer) && isUnsignedNumber(expectedAnswer) && toBig(typedAnswer).eq(expectedAnswer)
}

/** Replaces a typed answer such as 4.50 by the expected answer 4.5, because answers are compared as text later. */
export function normalizeTypedAnswers(
  typedAnswers: readonly TypedAnswer[],
  drill: DrillParams,
  questions: readonly string[][],
  expectedAnswers: readonly string[],
): TypedAnswer[] {
  const rule = getRoundingRule(drill)
  const hasAnswerToReplace = typedAnswers.some((typedAnswer, index) => isWrittenDifferently(typedAnswer, expectedAnswers[index]))
  if (!rule || !hasAnswerToReplace)
    return [...typedAnswers]

  const { decimalCount, isChosenByUser } = rule
  const isRounded = (expectedAnswer: string | undefined, index: number) => isRoundedResult(decimalCount, questions[index], expectedAnswer)
  // The settings of the drill, or a hint beside one of its questions, can tell the child to keep decimals. A child who
  // keeps 2 decimals then also types 4.50 where nothing was rounded.
  const keepsDecimals = decimalCount > 0 && (isChosenByUser || expectedAnswers.some(isRounded))
  return typedAnswers.map((typedAnswer, index) => {
    const expectedAnswer = expectedAnswers[index]
    const canHaveOtherZeros = keepsDecimals || isRounded(expectedAnswer, index)
    return canHaveOtherZeros && isWrittenDifferently(typedAnswer, expectedAnswer) ? expectedAnswer : typedAnswer
  })
}
