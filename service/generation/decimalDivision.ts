/** Generates 除算综合 questions: divisions whose numbers may have decimals. */
import type { DecimalNumber, NumberFormat } from './decimalNumbers'
import type { RequestBody } from './requestFields'
import type { DivisionItem } from '@/config/service'
import { getQuotientDecimals } from '@/forms/dividedrillV2/decimalDivision'
import { rejectRequest, validateObject } from '../validation'
import { findExactDivision, findInexactDivision } from './decimalDivisionSearch'
import { divideAndRound, formatDecimalNumber, generateDecimalNumber, generateDivisor, multiply } from './decimalNumbers'
import { pickEnabledOption } from './numbers'
import { generateQuestionList, readOptionCode, readWholeNumber } from './requestFields'

/** "zc": the quotient is a whole number. "cj" or "cbj": it has a finite or infinite number of decimals. */
const quotientTypes = ['zc', 'cj', 'cbj'] as const

export function generateDecimalDivisions(body: RequestBody, questionCount: number): DivisionItem[] {
  const isDividendMode = readOptionCode(body.model, 2) === 1
  return isDividendMode ? generateDivisionsByDividend(body, questionCount) : generateDivisionsByQuotient(body, questionCount)
}

/**
 * Generates questions for mode 1: the user sets how many digits the dividend and the divisor have, and the type of the
 * quotient.
 */
function generateDivisionsByDividend(body: RequestBody, questionCount: number): DivisionItem[] {
  const dividendFormat = readNumberFormat(body.bcs_count, body.dividend_decimal, '被除数')
  const divisorFormat = readNumberFormat(body.cs_count, body.divisor_decimal, '除数')
  const type = pickEnabledOption(validateObject(body.single_choice, '请选择参数'), quotientTypes)
  const answerRetain = readWholeNumber(body.answer_decimal, '答案保留', 0, 6)
  const answerDecimals = getQuotientDecimals({ type, answerRetain, dividendFrac: dividendFormat.decimals, divisorFrac: divisorFormat.decimals })
  const findDivision = type === 'cbj' ? findInexactDivision : findExactDivision
  return generateQuestionList(questionCount, () => {
    const { dividend, divisor } = findDivision({ dividendFormat, divisorFormat, answerDecimals })
    return formatQuestion(dividend, divisor, divideAndRound(dividend, divisor, answerDecimals))
  })
}

/**
 * Generates questions for mode 2: the user sets how many digits the divisor and the quotient have, and the dividend is
 * calculated.
 */
function generateDivisionsByQuotient(body: RequestBody, questionCount: number): DivisionItem[] {
  const divisorFormat = readNumberFormat(body.cs_count, body.divisor_decimal, '除数')
  const quotientFormat = readNumberFormat(body.quotient_count, body.quotient_decimal, '商')
  return generateQuestionList(questionCount, () => {
    const divisor = generateDivisor(divisorFormat)
    const quotient = generateDecimalNumber(quotientFormat)
    return formatQuestion(multiply(divisor, quotient), divisor, quotient)
  })
}

function readNumberFormat(digitCount: unknown, decimalCount: unknown, label: string): NumberFormat {
  const wholeDigits = readWholeNumber(digitCount, `${label}位数`, 0, 20)
  const decimals = readWholeNumber(decimalCount, `${label}小数位数`, 0, 6)
  if (!wholeDigits && !decimals)
    rejectRequest(`请选择${label}位数`)
  return { wholeDigits, decimals }
}

function formatQuestion(dividend: DecimalNumber, divisor: DecimalNumber, quotient: DecimalNumber): DivisionItem {
  const answer = formatDecimalNumber(quotient)
  return {
    dividend: formatDecimalNumber(dividend),
    divisor: formatDecimalNumber(divisor),
    quotient: answer,
    answer_str: answer,
  }
}
