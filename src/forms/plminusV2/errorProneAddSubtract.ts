import type { Fields } from '../form'
import type { QuestionType } from '../questionTypeForm'
import type { ConfusableMovesChoices } from './confusableMoves'
import type { OperandDigitCountChoices } from './operandDigitCounts'
import type { DigitCounts } from '@/config/dataConfig/generatorSettings'
import type { QuestionRequest } from '@/config/service/generationCalls'
import { merge } from 'es-toolkit'
import { createQuestionRequest } from '@/config/service/generationCalls'
import { createEqualDigitCounts } from '@/utils/questions/digitCounts'
import { createTooFewOperandsMessage, noOperandsMessage } from '../modesAndMessages'
import { createNumberedOptions } from '../options'
import { ascendingOrder, noSubtractionInOrderMessage, sortOrderField } from './addSubtractTypeAndOrder'
import { confusableMovesFields, createConfusableMovesRequest, getDefaultCombinations } from './confusableMoves'
import { correctOperandDigitCounts, countOperandsByDigitCount, createOperandCountFields, createOperandRequestFields, hasDifferentDigitCounts, maxDigitCountField, minDigitCountField, operandCountField } from './operandDigitCounts'

interface ErrorProneChoices extends OperandDigitCountChoices, ConfusableMovesChoices {
  /** One of `errorProneOptions`. */
  option: number
  multiSort: number
  /** Only for 多十少十. 1 (多十): borrows. 2 (少十): carries. */
  pattern: number
}

/**
 * 连续进位, 连续退位, 多十少十 and 易混动珠. 多十少十 practises a common mistake: a child who forgets a borrow or a carry gets
 * ten too many or ten too few.
 */
const errorProneOptions = { manyCarries: 1, manyBorrows: 2, forgottenCarryOrBorrow: 3, confusableMoves: 4 }

const patternOptions = createNumberedOptions('多十', '少十')

const isForgottenCarryOrBorrow = ({ option }: ErrorProneChoices) => option === errorProneOptions.forgottenCarryOrBorrow
const hasConfusableMoves = ({ option }: ErrorProneChoices) => option === errorProneOptions.confusableMoves
const hasCarriesOrBorrows = (choices: ErrorProneChoices) => !hasConfusableMoves(choices)

/** Choices that are set when the user selects an option. `digits` contains only the numbers of operands that change. */
type OptionDefaults = Record<number, { mindigits?: number, maxdigits: number, digits?: DigitCounts }>

/** In the student edition, `maxdigits` is also the lowest value that the user can choose. */
const studentDefaults: OptionDefaults = {
  [errorProneOptions.manyCarries]: { maxdigits: 3 },
  [errorProneOptions.manyBorrows]: { maxdigits: 4 },
  [errorProneOptions.forgottenCarryOrBorrow]: { maxdigits: 2 },
}
const teacherDefaults: OptionDefaults = {
  [errorProneOptions.manyCarries]: { maxdigits: 3, digits: { digit3: 1 } },
  [errorProneOptions.manyBorrows]: { maxdigits: 4, digits: { digit3: 0 } },
  [errorProneOptions.forgottenCarryOrBorrow]: { mindigits: 2, maxdigits: 2, digits: { digit2: 2 } },
}

/** Returns the lowest number of operands that a teacher can choose for each number of digits. For students, it is 1. */
const getTeacherMinCount = (choices: ErrorProneChoices) => isForgottenCarryOrBorrow(choices) ? 1 : 0

/** Fields for all options except 易混动珠. */
const studentOperandFields: Fields<ErrorProneChoices> = [
  { ...minDigitCountField, max: ({ maxdigits }) => maxdigits, apart: true },
  { ...maxDigitCountField, min: ({ option }) => studentDefaults[option].maxdigits },
  operandCountField,
  ...createOperandCountFields(),
  { ...sortOrderField, when: choices => !isForgottenCarryOrBorrow(choices) },
]
const teacherOperandFields: Fields<ErrorProneChoices> = [
  { ...minDigitCountField, apart: true },
  maxDigitCountField,
  ...createOperandCountFields({ min: getTeacherMinCount }),
  operandCountField,
]

/**
 * Returns whether ascending order makes all borrows impossible. In this order, the operands with fewer digits come
 * first, and their total is too small for a borrow. So a borrow needs two operands with the same number of digits, or
 * three operands with one digit.
 */
function hasNoBorrowInAscendingOrder(choices: ErrorProneChoices): boolean {
  if (!hasDifferentDigitCounts(choices))
    return false
  return countOperandsByDigitCount(choices).every(([digitCount, operandCount]) => {
    const neededOperands = digitCount === 1 ? 3 : 2
    return operandCount < neededOperands
  })
}

/** Returns an error message if the operands allow no carries or borrows. */
function findOperandError(choices: ErrorProneChoices): string | undefined {
  const { option, pattern, strokes, maxdigits, multiSort } = choices
  if (!strokes)
    return noOperandsMessage
  const hasManyBorrows = option === errorProneOptions.manyBorrows
  const hasBorrows = hasManyBorrows || (isForgottenCarryOrBorrow(choices) && pattern === 1)
  // A borrow needs a total of at least 10. If all operands have one digit, only two of them together can reach 10.
  const minOperands = hasBorrows && maxdigits === 1 ? 3 : 2
  if (strokes < minOperands)
    return createTooFewOperandsMessage(hasBorrows ? '退位' : '进位', minOperands)
  if (hasManyBorrows && multiSort === ascendingOrder && hasNoBorrowInAscendingOrder(choices))
    return noSubtractionInOrderMessage
}

function createCarriesOrBorrowsRequest(choices: ErrorProneChoices): QuestionRequest<'easyWrongMixApi'> {
  return createQuestionRequest('easyWrongMixApi', {
    ...createOperandRequestFields(choices),
    ...isForgottenCarryOrBorrow(choices) && { many_less_ten: choices.pattern },
    question_type: choices.option,
    sort: choices.multiSort,
    basic_advanced: false,
  })
}

/**
 * Creates the question type 易错易混: add-subtract questions that children often answer incorrectly, because they forget a
 * carry or a borrow, or confuse similar bead moves.
 */
export function createErrorProneAddSubtractQuestionType(isTeacher: boolean): QuestionType<ErrorProneChoices> {
  const optionDefaults = isTeacher ? teacherDefaults : studentDefaults
  return {
    name: '易错易混',
    initial: () => ({
      option: errorProneOptions.manyCarries,
      mindigits: 1,
      maxdigits: 3,
      multiSort: isTeacher ? 1 : 2,
      pattern: 1,
      strokeCount: 2,
      type: 1,
      group: [],
      digits: createEqualDigitCounts(1, isTeacher ? { digit3: 0 } : { digit1: 3, digit2: 2 }),
      strokes: isTeacher ? 2 : 6,
    }),
    fields: [
      { at: 'option', kind: 'choice', options: createNumberedOptions('连续进位', '连续退位', '多十少十', '易混动珠') },
      { at: 'pattern', row: '题型', kind: 'choice', options: patternOptions, when: isForgottenCarryOrBorrow },
      { when: hasCarriesOrBorrows, fields: isTeacher ? teacherOperandFields : studentOperandFields },
      { when: hasConfusableMoves, fields: confusableMovesFields },
    ],
    correctChoices: (choices, changed) => {
      if (changed === 'option' && hasCarriesOrBorrows(choices))
        merge(choices, optionDefaults[choices.option])
      if (changed === 'strokeCount' || changed === 'type')
        choices.group = getDefaultCombinations(choices)
      // After the option's defaults, because these can change the numbers of digits.
      correctOperandDigitCounts(choices, changed, {
        maxDifference: isForgottenCarryOrBorrow(choices) ? 2 : 4,
        minCount: isTeacher ? getTeacherMinCount(choices) : 1,
      })
    },
    refusal: (choices) => {
      if (hasConfusableMoves(choices))
        return choices.group.length ? undefined : '请选择组合'
      return findOperandError(choices)
    },
    request: (choices) => {
      if (hasConfusableMoves(choices))
        return createConfusableMovesRequest(choices)
      return createCarriesOrBorrowsRequest(choices)
    },
  }
}
