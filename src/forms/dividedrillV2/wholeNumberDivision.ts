/** Question types for divisions of whole numbers, whose divisor can have several digits. */
import type { QuestionType } from '../questionTypeForm'
import type { DivisionTypeChoices, DivisionTypes } from './sharedFields'
import { createQuestionRequest } from '@/config/service/generationCalls'
import { convertDivisionTypesToFlags, createDivisionTypeFields, digitCountModeField, digitCountSettings, divisorTooLongMessage, isDividendMode, isQuotientMode, onlyBigPossibleMessage } from './sharedFields'

/** `dividend`, `divisor` and `quotient` are numbers of digits. */
interface DividendChoices extends DivisionTypeChoices { dividend: number, divisor: number }
interface QuotientChoices extends DivisionTypeChoices { quotient: number, divisor: number }
/** Mode 1 uses `diy1`, mode 2 uses `diy2`. */
interface WholeNumberDivisionChoices { mode: number, diy1: DividendChoices, diy2: QuotientChoices }

const noZeroPossibleMessage = '1位数里没有“0”，请增加位数'

function findDividendModeError({ dividend, divisor, type1, type2 }: DividendChoices): string | undefined {
  if (divisor > dividend)
    return divisorTooLongMessage
  // A dividend with one digit can't contain a 0.
  if (dividend === 1 && type2 === 'zero')
    return noZeroPossibleMessage
  // If both numbers have equally many digits, the dividend must be at least as large as the divisor ("big").
  if (dividend === divisor && !type1.includes('big'))
    return onlyBigPossibleMessage
}

function findQuotientModeError({ quotient, divisor, type1, type2 }: QuotientChoices): string | undefined {
  const haveOneDigit = quotient === 1 && divisor === 1
  if (haveOneDigit && type2 === 'zero' && !type1.includes('small'))
    return noZeroPossibleMessage
}

/** Creates the properties that the question types 多位数除 and 有余除算 share. */
function createSharedProperties(
  isTeacher: boolean,
  apiName: 'multiDigitDivisionApi' | 'remainderDivisionApi',
): Omit<QuestionType<WholeNumberDivisionChoices>, 'name' | 'createChoices'> {
  return {
    fields: [
      digitCountModeField,
      { when: isDividendMode, fields: [
        { path: 'diy1.dividend', label: '被除数', ...digitCountSettings },
        { path: 'diy1.divisor', label: '除数', ...digitCountSettings },
        ...createDivisionTypeFields('diy1', '算式', isTeacher),
      ] },
      { when: isQuotientMode, fields: [
        { path: 'diy2.divisor', label: '除数', ...digitCountSettings },
        { path: 'diy2.quotient', label: '商', ...digitCountSettings },
        ...createDivisionTypeFields('diy2', '算式', isTeacher),
      ] },
    ],
    findError: (choices) => {
      return isDividendMode(choices) ? findDividendModeError(choices.diy1) : findQuotientModeError(choices.diy2)
    },
    request: (choices) => {
      const { mode, diy1, diy2 } = choices
      const modeChoices = isDividendMode(choices) ? diy1 : diy2
      // A request always has the digit counts of both modes, and `model` tells the service which of them to use.
      return createQuestionRequest(apiName, {
        model: mode,
        bcs_count: diy1.dividend,
        options: convertDivisionTypesToFlags(modeChoices),
        cs_count: modeChoices.divisor,
        quotient_count: diy2.quotient,
      })
    },
  }
}

/** Creates the question type 多位数除: divisions without remainder. */
export function createMultiDigitDivisionQuestionType(isTeacher: boolean): QuestionType<WholeNumberDivisionChoices> {
  return {
    name: '多位数除',
    createChoices: () => ({
      mode: 1,
      diy1: { dividend: isTeacher ? 3 : 4, divisor: 2, type1: ['big', 'small'], type2: 'noZero' },
      diy2: { quotient: 2, divisor: 2, type1: ['big', 'small'], type2: 'noZero' },
    }),
    ...createSharedProperties(isTeacher, 'multiDigitDivisionApi'),
  }
}

/** Creates the question type 有余除算: divisions with a remainder. */
export function createRemainderDivisionQuestionType(isTeacher: boolean): QuestionType<WholeNumberDivisionChoices> {
  const defaultTypes: DivisionTypes = isTeacher ? ['big', 'small'] : ['big']
  return {
    name: '有余除算',
    createChoices: () => ({
      mode: isTeacher ? 1 : 2,
      diy1: { dividend: 3, divisor: 2, type1: defaultTypes, type2: 'noZero' },
      diy2: { quotient: isTeacher ? 1 : 2, divisor: 2, type1: defaultTypes, type2: 'noZero' },
    }),
    ...createSharedProperties(isTeacher, 'remainderDivisionApi'),
  }
}
