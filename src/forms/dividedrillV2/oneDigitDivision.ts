import type { QuestionType } from '../questionTypeForm'
import type { DivisionTypeChoices, DivisionTypes } from './sharedFields'
import { range } from 'es-toolkit'
import { createQuestionRequest } from '@/config/service/generationCalls'
import { convertToNumbers, digitSelection, oneToNine } from '../options'
import { convertDivisionTypesToFlags, createDivisionTypeFields, digitCountModeField, digitCountSettings, isDividendMode, isQuotientMode } from './sharedFields'

/** `dividend` is the number of digits of the dividend. `divisor` contains the selected digits, such as ["2", "3"]. */
interface DividendChoices extends DivisionTypeChoices { dividend: number, divisor: string[] }
/** `quotient` is the number of digits of the quotient. */
interface QuotientChoices extends DivisionTypeChoices { quotient: number, divisor: string[] }
/** Mode 1 uses `diy1`, mode 2 uses `diy2`. */
interface OneDigitDivisionChoices { mode: number, diy1: DividendChoices, diy2: QuotientChoices }

/**
 * Returns all numbers with this many digits, but at most 3 digits. If those allow no question, numbers with more digits
 * don't either.
 */
function listNumbers(digitCount: number): number[] {
  const lowestNumber = 10 ** (Math.min(digitCount, 3) - 1)
  return range(lowestNumber, 10 * lowestNumber)
}

/** With 3 digits, one question isn't enough. For example, 999÷9=111 can be the only division that matches. */
const getMinQuestions = (digitCount: number) => digitCount < 3 ? 1 : 2

function hasSelectedType(dividend: number, divisor: number, selectedTypes: DivisionTypes): boolean {
  const firstDigit = Number(String(dividend)[0])
  return selectedTypes.includes(firstDigit >= divisor ? 'big' : 'small')
}

function hasSelectedZeros(number: number, selection: DivisionTypeChoices['type2']): boolean {
  return selection === 'random' || String(number).includes('0') === (selection === 'zero')
}

function hasEnoughDividends({ dividend: digitCount, type1, type2 }: DividendChoices, divisor: number): boolean {
  const dividends = listNumbers(digitCount)
    .filter(number => number % divisor === 0)
    .filter(dividend => hasSelectedType(dividend, divisor, type1))
    .filter(dividend => hasSelectedZeros(dividend, type2))
  return dividends.length >= getMinQuestions(digitCount)
}

function hasEnoughQuotients({ quotient: digitCount, type1, type2 }: QuotientChoices, divisor: number): boolean {
  const quotients = listNumbers(digitCount)
    .filter(quotient => hasSelectedType(quotient * divisor, divisor, type1))
    .filter(quotient => hasSelectedZeros(quotient, type2))
  return quotients.length >= getMinQuestions(digitCount)
}

/** Creates the question type 1位数除: divisions of whole numbers by one digit. */
export function createOneDigitDivisionQuestionType(isTeacher: boolean): QuestionType<OneDigitDivisionChoices> {
  const defaultDivisors = isTeacher ? oneToNine : oneToNine.slice(1)
  return {
    name: '1位数除',
    createChoices: () => ({
      mode: 1,
      diy1: { dividend: 3, divisor: defaultDivisors, type1: ['big', 'small'], type2: 'noZero' },
      diy2: { quotient: 2, divisor: defaultDivisors, type1: ['big', 'small'], type2: 'noZero' },
    }),
    fields: [
      digitCountModeField,
      { when: isDividendMode, fields: [
        { path: 'diy1.dividend', label: '被除数', ...digitCountSettings, after: '位，除数1位' },
        { path: 'diy1.divisor', row: '选择除数', ...digitSelection },
        ...createDivisionTypeFields('diy1', '被除数', isTeacher),
      ] },
      { when: isQuotientMode, fields: [
        { path: 'diy2.quotient', label: '商', ...digitCountSettings, after: '位，除数1位' },
        { path: 'diy2.divisor', row: '选择除数', ...digitSelection },
        ...createDivisionTypeFields('diy2', '商', isTeacher),
      ] },
    ],
    findError: (choices) => {
      const { diy1, diy2 } = choices
      const hasQuestions = isDividendMode(choices)
        ? diy1.divisor.some(digit => hasEnoughDividends(diy1, Number(digit)))
        : diy2.divisor.some(digit => hasEnoughQuotients(diy2, Number(digit)))
      return !hasQuestions && '没有这样的题目，请增加位数或改选题型'
    },
    request: (choices) => {
      const { mode, diy1, diy2 } = choices
      const modeChoices = isDividendMode(choices) ? diy1 : diy2
      // A request always has the digit counts of both modes, and `model` tells the service which of them to use.
      return createQuestionRequest('oneDigitDivisionApi', {
        model: mode,
        bcs_count: diy1.dividend,
        options: convertDivisionTypesToFlags(modeChoices),
        quotient: diy2.quotient,
        cs_list: convertToNumbers(modeChoices.divisor),
      })
    },
  }
}
