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

function createDefaultChoices<Divisor>(divisor: Divisor, dividend: number, quotient: number, type1: DivisionTypes = ['big', 'small']): DivisionChoices<Divisor> {
  const commonChoices = { divisor, type1, type2: 'noZero' } as const
  return { mode: 1, diy1: { dividend, ...commonChoices }, diy2: { quotient, ...commonChoices } }
}

const isDividendMode = ({ mode }: { mode: number }) => mode === 1
const isQuotientMode = ({ mode }: { mode: number }) => mode === 2
function getModeChoices<Divisor>(choices: DivisionChoices<Divisor>): ModeChoices<Divisor> {
  return isDividendMode(choices) ? choices.diy1 : choices.diy2
}

/** Creates the fields for the type of division, and for whether the numbers contain zeros. */
function createTypeFields(modeKey: 'diy1' | 'diy2', zerosLabel: string, isTeacher: boolean) {
  const addQuotedZero = (text: string) => isTeacher ? `${text}"0"` : `${text}“0”`
  const zeroOptions = createOptions(['zero', addQuotedZero('含')], ['noZero', addQuotedZero('不含')], ['random', '随机'])
  return [
    { at: `${modeKey}.type1`, row: '选择题型', ...divisionTypeSelection, all: ['big'], keepsOne: true },
    { at: `${modeKey}.type2`, row: addQuotedZero(`${zerosLabel}含`), kind: 'choice', options: zeroOptions },
  ] as const
}

/**
 * Returns the values that all requests for these questions contain. A request always has the digit counts of both
 * modes, and `model` tells the service which of them to use.
 */
function createCommonRequestFields<Divisor>(choices: DivisionChoices<Divisor>) {
  const { type1, type2 } = getModeChoices(choices)
  const options = {
    big: toFlag(type1.includes('big')),
    small: toFlag(type1.includes('small')),
    zero: toFlag(type2 === 'zero'),
    no_zero: toFlag(type2 === 'noZero'),
    random: toFlag(type2 === 'random'),
  }
  return { model: choices.mode, bcs_count: choices.diy1.dividend, options }
}

/** Returns whether there are enough divisions by this digit that match the choices. */
function hasEnoughDivisions(choices: DivisionChoices<string[]>, divisor: number): boolean {
  const { type1, type2 } = getModeChoices(choices)
  const digitCount = isDividendMode(choices) ? choices.diy1.dividend : choices.diy2.quotient
  // Only check numbers with up to 3 digits. If they allow no question, numbers with more digits don't either.
  const lowestNumber = 10 ** (Math.min(digitCount, 3) - 1)
  const numbers = range(lowestNumber, 10 * lowestNumber)
  const matchingNumbers = numbers.filter((number) => {
    const dividend = isDividendMode(choices) ? number : number * divisor
    if (dividend % divisor !== 0)
      return false
    const firstDigit = Number(String(dividend)[0])
    const type = firstDigit >= divisor ? 'big' : 'small'
    const hasZero = String(number).includes('0')
    return type1.includes(type) && (type2 === 'random' || hasZero === (type2 === 'zero'))
  })
  // A single question isn't enough. For example, 999÷9=111 can be the only division with 3 digits that matches.
  const minShare = 1 / 500
  return matchingNumbers.length > numbers.length * minShare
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
    refusal: (choices) => {
      const { divisor } = getModeChoices(choices)
      return !divisor.some(digit => hasEnoughDivisions(choices, Number(digit))) && '没有这样的题目，请增加位数或改选题型'
    },
    request: choices => createQuestionRequest('oneDigitDivisionApi', {
      ...createCommonRequestFields(choices),
      quotient: choices.diy2.quotient,
      cs_list: convertToNumbers(getModeChoices(choices).divisor),
    }),
  }
}

const noZeroPossibleMessage = '1位数里没有“0”，请增加位数'

function findDividendModeError({ dividend, divisor, type1, type2 }: DivisionChoices<number>['diy1']): string | undefined {
  if (divisor > dividend)
    return divisorTooLongMessage
  // A dividend with one digit can't contain a 0.
  if (dividend === 1 && type2 === 'zero')
    return noZeroPossibleMessage
  // If both numbers have equally many digits, the dividend must be at least as large as the divisor ("big").
  if (dividend === divisor && !type1.includes('big'))
    return onlyBigPossibleMessage
}

function findQuotientModeError({ quotient, divisor, type1, type2 }: DivisionChoices<number>['diy2']): string | undefined {
  const haveOneDigit = quotient === 1 && divisor === 1
  if (haveOneDigit && type2 === 'zero' && !type1.includes('small'))
    return noZeroPossibleMessage
}

/** Creates the properties that the question types 多位数除 and 有余除算 share. */
function createSharedProperties(
  isTeacher: boolean,
  apiName: 'multiDigitDivisionApi' | 'remainderDivisionApi',
): Omit<QuestionType<DivisionChoices<number>>, 'name' | 'initial'> {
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
    refusal: (choices) => {
      return isDividendMode(choices) ? findDividendModeError(choices.diy1) : findQuotientModeError(choices.diy2)
    },
    request: choices => createQuestionRequest(apiName, {
      ...createCommonRequestFields(choices),
      cs_count: getModeChoices(choices).divisor,
      quotient_count: choices.diy2.quotient,
    }),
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
