/**
 * The options 连续进位, 连续退位 and 多十少十 of the question type 易错易混: add-subtract questions with many carries or borrows.
 */
import type { Field } from '../form'
import type { OperandDigitCountChoices } from './operandDigitCounts'
import type { DigitCounts } from '@/config/dataConfig/generatorSettings'
import type { QuestionRequest } from '@/config/service/generationCalls'
import { merge } from 'es-toolkit'
import { createQuestionRequest } from '@/config/service/generationCalls'
import { createTooFewOperandsMessage, noOperandsMessage } from '../modesAndMessages'
import { createNumberedOptions } from '../options'
import { ascendingOrder, noSubtractionInOrderMessage, sortOrderField } from './addSubtractTypeAndOrder'
import { correctOperandDigitCounts, countOperandsByDigitCount, createOperandCountFields, createOperandRequestFields, hasDifferentDigitCounts, maxDigitCountField, minDigitCountField, operandCountField } from './operandDigitCounts'

export interface CarryAndBorrowChoices extends OperandDigitCountChoices {
  /** One of `carryAndBorrowOptions`, or another option of the question type. */
  option: number
  multiSort: number
  /** Only for 多十少十. 1 (多十): borrows. 2 (少十): carries. */
  pattern: number
}

/**
 * 连续进位, 连续退位 and 多十少十. 多十少十 practises a common mistake: a child who forgets a borrow or a carry gets ten too many
 * or ten too few.
 */
export const carryAndBorrowOptions = { manyCarries: 1, manyBorrows: 2, forgottenCarryOrBorrow: 3 }

const isForgottenCarryOrBorrow = ({ option }: CarryAndBorrowChoices) => option === carryAndBorrowOptions.forgottenCarryOrBorrow

/** Choices that are set when the user selects an option. `digits` contains only the numbers of operands that change. */
interface OptionDefaults { mindigits?: number, maxdigits: number, digits?: DigitCounts }

/** In the student edition, `maxdigits` is also the lowest value that the user can choose. */
const studentDefaults: Record<number, OptionDefaults> = {
  [carryAndBorrowOptions.manyCarries]: { maxdigits: 3 },
  [carryAndBorrowOptions.manyBorrows]: { maxdigits: 4 },
  [carryAndBorrowOptions.forgottenCarryOrBorrow]: { maxdigits: 2 },
}
const teacherDefaults: Record<number, OptionDefaults> = {
  [carryAndBorrowOptions.manyCarries]: { maxdigits: 3, digits: { digit3: 1 } },
  [carryAndBorrowOptions.manyBorrows]: { maxdigits: 4, digits: { digit3: 0 } },
  [carryAndBorrowOptions.forgottenCarryOrBorrow]: { mindigits: 2, maxdigits: 2, digits: { digit2: 2 } },
}

/** Returns the lowest number of operands that a teacher can choose for each number of digits. For students, it is 1. */
const getTeacherMinCount = (choices: CarryAndBorrowChoices) => isForgottenCarryOrBorrow(choices) ? 1 : 0

const patternField: Field<CarryAndBorrowChoices> = { at: 'pattern', row: '题型', kind: 'choice', options: createNumberedOptions('多十', '少十'), when: isForgottenCarryOrBorrow }

const studentFields: Field<CarryAndBorrowChoices>[] = [
  patternField,
  { ...minDigitCountField, max: ({ maxdigits }) => maxdigits, apart: true },
  { ...maxDigitCountField, min: ({ option }) => studentDefaults[option].maxdigits },
  operandCountField,
  ...createOperandCountFields(),
  { ...sortOrderField, when: choices => !isForgottenCarryOrBorrow(choices) },
]
const teacherFields: Field<CarryAndBorrowChoices>[] = [
  patternField,
  { ...minDigitCountField, apart: true },
  maxDigitCountField,
  ...createOperandCountFields({ min: getTeacherMinCount }),
  operandCountField,
]

export function createCarryAndBorrowFields(isTeacher: boolean): Field<CarryAndBorrowChoices>[] {
  return isTeacher ? teacherFields : studentFields
}

/** Sets the defaults of an option that the user has just selected. Then corrects the numbers of digits and operands. */
export function correctCarryAndBorrowChoices(choices: CarryAndBorrowChoices, changed: string, isTeacher: boolean): void {
  const allDefaults = isTeacher ? teacherDefaults : studentDefaults
  // The option 易混动珠 has no defaults.
  const optionDefaults: OptionDefaults | undefined = allDefaults[choices.option]
  if (changed === 'option' && optionDefaults)
    merge(choices, optionDefaults)
  correctOperandDigitCounts(choices, changed, {
    maxDifference: isForgottenCarryOrBorrow(choices) ? 2 : 4,
    minCount: isTeacher ? getTeacherMinCount(choices) : 1,
  })
}

/**
 * Returns whether ascending order makes all borrows impossible. In this order, the operands with fewer digits come
 * first, and their total is too small for a borrow. So a borrow needs two operands with the same number of digits, or
 * three operands with one digit.
 */
function hasNoBorrowInAscendingOrder(choices: CarryAndBorrowChoices): boolean {
  if (!hasDifferentDigitCounts(choices))
    return false
  return countOperandsByDigitCount(choices).every(([digitCount, operandCount]) => {
    const neededOperands = digitCount === 1 ? 3 : 2
    return operandCount < neededOperands
  })
}

/** Returns an error message if the operands allow no carries or borrows. */
export function findCarryAndBorrowError(choices: CarryAndBorrowChoices): string | undefined {
  const { option, pattern, strokes, maxdigits, multiSort } = choices
  if (!strokes)
    return noOperandsMessage
  const hasManyBorrows = option === carryAndBorrowOptions.manyBorrows
  const hasBorrows = hasManyBorrows || (isForgottenCarryOrBorrow(choices) && pattern === 1)
  // A borrow needs a total of at least 10. If all operands have one digit, only two of them together can reach 10.
  const minOperands = hasBorrows && maxdigits === 1 ? 3 : 2
  if (strokes < minOperands)
    return createTooFewOperandsMessage(hasBorrows ? '退位' : '进位', minOperands)
  if (hasManyBorrows && multiSort === ascendingOrder && hasNoBorrowInAscendingOrder(choices))
    return noSubtractionInOrderMessage
}

export function createCarryAndBorrowRequest(choices: CarryAndBorrowChoices): QuestionRequest<'easyWrongMixApi'> {
  return createQuestionRequest('easyWrongMixApi', {
    ...createOperandRequestFields(choices),
    ...isForgottenCarryOrBorrow(choices) && { many_less_ten: choices.pattern },
    question_type: choices.option,
    sort: choices.multiSort,
    basic_advanced: false,
  })
}
