/** Question types for divisions of whole numbers. The user sets how many digits the dividend or the quotient has. */
import type { QuestionType } from '../questionTypeForm'
import type { DivisionTypes } from './sharedFields'
import { range } from 'es-toolkit'
import { createQuestionRequest } from '@/config/service/generationCalls'
import { convertToNumbers, createOptions, digitSelection, oneToNine } from '../options'
import { digitCountModeField, digitCountSettings, divisionTypeSelection, divisorTooLongMessage, onlyBigPossibleMessage, toFlag } from './sharedFields'

/** `divisor` is a list of selected digits, such as ["2", "3"], or the number of digits of the divisor. */
interface ModeChoices<Divisor> { divisor: Divisor, type1: DivisionTypes, type2: 'zero' | 'noZero' | 'random' }
interface DivisionChoices<Divisor> {
  mode: number
  /** Choices for mode 1. `dividend` is the number of digits of the dividend. */
  diy1: ModeChoices<Divisor> & { dividend: number }
  /** Choices for mode 2. `quotient` is the number of digits of the quotient. */
  diy2: ModeChoices<Divisor> & { quotient: number }
}

function createDefaultChoices<Divisor>(divisor: Divisor, dividendDigitCount: number, quotientDigitCount: number, type1: DivisionTypes = ['big', 'small']): DivisionChoices<Divisor> {
  const commonChoices = { divisor, type1, type2: 'noZero' } as const
  return { mode: 1, diy1: { dividend: dividendDigitCount, ...commonChoices }, diy2: { quotient: quotientDigitCount, ...commonChoices } }
}

const isDividendMode = ({ mode }: { mode: number }) => mode === 1
const isQuotientMode = ({ mode }: { mode: number }) => mode === 2

/** Creates the fields for the type of division, and for whether the numbers contain zeros. */
function createTypeFields(modeKey: 'diy1' | 'diy2', zerosLabel: string, isTeacher: boolean) {
  const addQuotedZero = (text: string) => isTeacher ? `${text}"0"` : `${text}“0”`
  return [
    { at: `${modeKey}.type1`, row: '选择题型', ...divisionTypeSelection, all: ['big'], keepsOne: true },
    { at: `${modeKey}.type2`, row: addQuotedZero(`${zerosLabel}含`), kind: 'choice', options: createOptions(['zero', addQuotedZero('含')], ['noZero', addQuotedZero('不含')], ['random', '随机']) },
  ] as const
}

/**
 * Returns the values that all requests for these questions contain. The digit counts of the dividend and the quotient
 * are always sent, and `model` tells the service which of them to use.
 */
function getRequestValues<Divisor>({ mode, diy1, diy2 }: DivisionChoices<Divisor>) {
  const { divisor, type1, type2 } = mode === 1 ? diy1 : diy2
  const options = {
    big: toFlag(type1.includes('big')),
    small: toFlag(type1.includes('small')),
    zero: toFlag(type2 === 'zero'),
    no_zero: toFlag(type2 === 'noZero'),
    random: toFlag(type2 === 'random'),
  }
  return { divisor, quotient: diy2.quotient, body: { model: mode, bcs_count: diy1.dividend, options } }
}

/** Creates the question type 1位数除: divisions by one digit. */
export function createOneDigitDivisionQuestionType(isTeacher: boolean): QuestionType<DivisionChoices<string[]>> {
  return {
    name: '1位数除',
    initial: () => createDefaultChoices(isTeacher ? oneToNine : oneToNine.slice(1), 3, 2),
    fields: [
      digitCountModeField,
      { when: isDividendMode, fields: [
        { at: 'diy1.dividend', label: '被除数', ...digitCountSettings, after: '位，除数1位' },
        { at: 'diy1.divisor', row: '选择除数', ...digitSelection },
        ...createTypeFields('diy1', '被除数', isTeacher),
      ] },
      { when: isQuotientMode, fields: [
        { at: 'diy2.quotient', label: '商', ...digitCountSettings, after: '位，除数1位' },
        { at: 'diy2.divisor', row: '选择除数', ...digitSelection },
        ...createTypeFields('diy2', '商', isTeacher),
      ] },
    ],
    refusal: ({ mode, diy1, diy2 }) => {
      const [digitCount, { divisor, type1, type2 }] = mode === 1 ? [diy1.dividend, diy1] : [diy2.quotient, diy2]
      // Only check numbers with up to 3 digits. If they allow no question, numbers with more digits don't either.
      const lowestNumber = 10 ** (Math.min(digitCount, 3) - 1)
      const candidates = range(lowestNumber, 10 * lowestNumber)
      const isPossible = (number: number, divisorDigit: string) => {
        const dividend = mode === 1 ? number : number * Number(divisorDigit)
        return dividend % Number(divisorDigit) === 0
          && type1.includes(`${dividend}`[0]! >= divisorDigit ? 'big' : 'small')
          && (type2 === 'random' || `${number}`.includes('0') === (type2 === 'zero'))
      }
      // A single question isn't enough. For example, 999÷9=111 can be the only division that matches the choices.
      return divisor.every(divisorDigit => candidates.filter(number => isPossible(number, divisorDigit)).length <= candidates.length / 500) && '没有这样的题目，请增加位数或改选题型'
    },
    request: (choices) => {
      const { divisor, quotient, body } = getRequestValues(choices)
      return createQuestionRequest('oneDigitDivisionApi', { ...body, quotient, cs_list: convertToNumbers(divisor) })
    },
  }
}

const noZeroPossibleMessage = '1位数里没有“0”，请增加位数'

/** Creates the properties that the question types 多位数除 and 有余除算 share. */
function createSharedProperties(isTeacher: boolean, apiName: 'multiDigitDivisionApi' | 'remainderDivisionApi'): Omit<QuestionType<DivisionChoices<number>>, 'name' | 'initial'> {
  return {
    fields: [
      digitCountModeField,
      { when: isDividendMode, fields: [
        { at: 'diy1.dividend', label: '被除数', ...digitCountSettings },
        { at: 'diy1.divisor', label: '除数', ...digitCountSettings },
        ...createTypeFields('diy1', '算式', isTeacher),
      ] },
      { when: isQuotientMode, fields: [
        { at: 'diy2.divisor', label: '除数', ...digitCountSettings },
        { at: 'diy2.quotient', label: '商', ...digitCountSettings },
        ...createTypeFields('diy2', '算式', isTeacher),
      ] },
    ],
    refusal: ({ mode, diy1: { dividend, divisor, type1, type2 }, diy2 }) => {
      if (mode === 2)
        return diy2.quotient === 1 && diy2.divisor === 1 && diy2.type2 === 'zero' && !diy2.type1.includes('small') && noZeroPossibleMessage
      if (divisor > dividend)
        return divisorTooLongMessage
      // A dividend with one digit can't contain a 0.
      if (dividend === 1 && type2 === 'zero')
        return noZeroPossibleMessage
      // If both numbers have equally many digits, the dividend must be at least as large as the divisor ("big").
      if (dividend === divisor && !type1.includes('big'))
        return onlyBigPossibleMessage
    },
    request: (choices) => {
      const { divisor, quotient, body } = getRequestValues(choices)
      return createQuestionRequest(apiName, { ...body, cs_count: divisor, quotient_count: quotient })
    },
  }
}

/** Creates the question type 多位数除: divisions without remainder, whose divisor can have several digits. */
export function createMultiDigitDivisionQuestionType(isTeacher: boolean): QuestionType<DivisionChoices<number>> {
  return {
    name: '多位数除',
    initial: () => createDefaultChoices(2, isTeacher ? 3 : 4, 2),
    ...createSharedProperties(isTeacher, 'multiDigitDivisionApi'),
  }
}

/** Creates the question type 有余除算: divisions with a remainder. */
export function createRemainderDivisionQuestionType(isTeacher: boolean): QuestionType<DivisionChoices<number>> {
  return {
    name: '有余除算',
    initial: () => isTeacher ? createDefaultChoices(2, 3, 1) : { ...createDefaultChoices(2, 3, 2, ['big']), mode: 2 },
    ...createSharedProperties(isTeacher, 'remainderDivisionApi'),
  }
}
