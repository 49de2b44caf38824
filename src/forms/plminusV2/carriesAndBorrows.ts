/**
 * The options 连续进位, 连续退位 and 多十少十 of the question type 易错易混: add-subtract questions with many carries or borrows.
 */
import type { Field } from '../fieldTypes'
import type { OperandDigitCountChoices } from './operandDigitCounts'
import type { DigitCounts } from '@/config/dataConfig/generatorSettings'
import type { QuestionRequest } from '@/config/service/generationCalls'
import { createQuestionRequest } from '@/config/service/generationCalls'
import { createOptions } from '../options'
import { sortOrderField } from './addSubtractTypeAndOrder'
import { adjustOperandDigitCounts, createOperandCountFields, createOperandRequestFields, maxDigitCountField, minDigitCountField, operandCountField } from './operandDigitCounts'

export interface CarryAndBorrowChoices extends OperandDigitCountChoices {
  /** One of `carryAndBorrowOptions`, or another option of the question type. */
  option: number
  multiSort: number
  /** One of `forgottenMoves`. Only for 多十少十. */
  pattern: number
}

/**
 * 连续进位, 连续退位 and 多十少十. 多十少十 practises a common mistake: a child who forgets a borrow or a carry gets ten too many
 * or ten too few.
 */
export const carryAndBorrowOptions = { manyCarries: 1, manyBorrows: 2, forgottenCarryOrBorrow: 3 }
/** 多十 (ten too many) and 少十 (ten too few). */
export const forgottenMoves = { borrow: 1, carry: 2 }

const isForgottenCarryOrBorrow = ({ option }: CarryAndBorrowChoices) => option === carryAndBorrowOptions.forgottenCarryOrBorrow

/** Choices that are set when the user selects an option. `digits` contains only the numbers of operands that change. */
interface OptionDefaults { mindigits?: number, maxdigits: number, digits?: DigitCounts }

/** What differs between the student and the teacher edition. */
interface EditionRules {
  fields: Field<CarryAndBorrowChoices>[]
  optionDefaults: Record<number, OptionDefaults>
  /** Returns the lowest number of operands that the user can choose for each number of digits. */
  getMinOperandCount: (choices: CarryAndBorrowChoices) => number
}

const patternField: Field<CarryAndBorrowChoices> = {
  path: 'pattern',
  row: '题型',
  kind: 'choice',
  options: createOptions([forgottenMoves.borrow, '多十'], [forgottenMoves.carry, '少十']),
  when: isForgottenCarryOrBorrow,
}

const studentDefaults: Record<number, OptionDefaults> = {
  [carryAndBorrowOptions.manyCarries]: { maxdigits: 3 },
  [carryAndBorrowOptions.manyBorrows]: { maxdigits: 4 },
  [carryAndBorrowOptions.forgottenCarryOrBorrow]: { maxdigits: 2 },
}
const studentRules: EditionRules = {
  fields: [
    patternField,
    { ...minDigitCountField, max: ({ maxdigits }) => maxdigits, apart: true },
    // A student can't choose a lower maximum than the default.
    { ...maxDigitCountField, min: ({ option }) => studentDefaults[option]!.maxdigits },
    operandCountField,
    ...createOperandCountFields(),
    { ...sortOrderField, when: choices => !isForgottenCarryOrBorrow(choices) },
  ],
  optionDefaults: studentDefaults,
  getMinOperandCount: () => 1,
}

const getTeacherMinOperandCount = (choices: CarryAndBorrowChoices) => isForgottenCarryOrBorrow(choices) ? 1 : 0
const teacherRules: EditionRules = {
  fields: [
    patternField,
    { ...minDigitCountField, apart: true },
    maxDigitCountField,
    ...createOperandCountFields({ min: getTeacherMinOperandCount }),
    operandCountField,
  ],
  optionDefaults: {
    [carryAndBorrowOptions.manyCarries]: { maxdigits: 3, digits: { digit3: 1 } },
    [carryAndBorrowOptions.manyBorrows]: { maxdigits: 4, digits: { digit3: 0 } },
    [carryAndBorrowOptions.forgottenCarryOrBorrow]: { mindigits: 2, maxdigits: 2, digits: { digit2: 2 } },
  },
  getMinOperandCount: getTeacherMinOperandCount,
}

const getEditionRules = (isTeacher: boolean) => isTeacher ? teacherRules : studentRules

export function createCarryAndBorrowFields(isTeacher: boolean): Field<CarryAndBorrowChoices>[] {
  return getEditionRules(isTeacher).fields
}

/** Sets the defaults of an option that the user has just selected. Then corrects the numbers of digits and operands. */
export function adjustCarryAndBorrowChoices(choices: CarryAndBorrowChoices, changedPath: string, isTeacher: boolean): void {
  const { optionDefaults, getMinOperandCount } = getEditionRules(isTeacher)
  // The option 易混动珠 has no defaults.
  const defaults = optionDefaults[choices.option]
  if (changedPath === 'option' && defaults) {
    const { digits, ...otherDefaults } = defaults
    Object.assign(choices, otherDefaults)
    Object.assign(choices.digits, digits)
  }
  adjustOperandDigitCounts(choices, changedPath, {
    maxDifference: isForgottenCarryOrBorrow(choices) ? 2 : 4,
    minCount: getMinOperandCount(choices),
  })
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
