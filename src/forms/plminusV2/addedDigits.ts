/**
 * The options 首档添数, 尾档添数 and 中间添数 of the question type 扩位提速: each add-subtract question is asked a second time with
 * extra digits at the start, at the end or in the middle of the operands.
 */
import type { Field } from '../fieldTypes'
import type { OperandDigitCountChoices } from './operandDigitCounts'
import type { QuestionRequest } from '@/config/service/generationCalls'
import { createQuestionRequest } from '@/config/service/generationCalls'
import { addSubtractTypeField, findSubtractionError, sortOrderField } from './addSubtractTypeAndOrder'
import { adjustOperandDigitCounts, createOperandCountFields, createOperandRequestFields, getDigitsOfEachOperand, hasDifferentDigitCounts, maxDigitCountField, minDigitCountField, operandCountField } from './operandDigitCounts'

export interface AddedDigitChoices extends OperandDigitCountChoices {
  /** One of `addedDigitOptions`, or another option of the question type. */
  option: number
  /** One of `addSubtractTypes`. */
  mode: number
  multiSort: number
  /** The digit that is added. */
  addNum: number
  /** How many times this digit is added in the middle. At the start or at the end, it is added once. */
  gradeNum: number
  /** Whether all digits of an operand are the same, such as 444. */
  multiple: boolean
}

/** Where digits are added. */
export const addedDigitOptions = { atStart: 1, atEnd: 2, inMiddle: 3 }

/** Choices that are set when the user selects another option. */
type OptionDefaults = Record<number, Partial<AddedDigitChoices>>

const studentDefaults: OptionDefaults = {
  [addedDigitOptions.atStart]: { addNum: 1 },
  [addedDigitOptions.atEnd]: { addNum: 0 },
  [addedDigitOptions.inMiddle]: { addNum: 0 },
}
const teacherDefaults: OptionDefaults = {
  ...studentDefaults,
  [addedDigitOptions.inMiddle]: { addNum: 0, mindigits: 2, maxdigits: 2 },
}

const gradeNumField: Field<AddedDigitChoices> = { path: 'gradeNum', label: '档数', kind: 'number', min: 0, max: 9, when: ({ option }) => option === addedDigitOptions.inMiddle }
const addNumField: Field<AddedDigitChoices> = { path: 'addNum', label: '添数', kind: 'number', min: ({ option }) => option === addedDigitOptions.atStart ? 1 : 0, max: 9 }
const operandCountFields = createOperandCountFields({ stepped: true })
const orderFields: Field<AddedDigitChoices>[] = [
  { ...sortOrderField, when: hasDifferentDigitCounts },
  { path: 'multiple', label: '多档同数', kind: 'switch', when: hasDifferentDigitCounts },
]

const studentFields: Field<AddedDigitChoices>[] = [
  { ...minDigitCountField, apart: true },
  maxDigitCountField,
  gradeNumField,
  addNumField,
  operandCountField,
  ...operandCountFields,
  ...orderFields,
]
const teacherFields: Field<AddedDigitChoices>[] = [
  { ...addSubtractTypeField, apart: true },
  operandCountField,
  minDigitCountField,
  maxDigitCountField,
  ...operandCountFields,
  gradeNumField,
  addNumField,
  ...orderFields,
]

export function createAddedDigitFields(isTeacher: boolean): Field<AddedDigitChoices>[] {
  return isTeacher ? teacherFields : studentFields
}

/** Sets the defaults of a newly selected option. Then corrects the numbers of digits and operands. */
export function adjustAddedDigitChoices(choices: AddedDigitChoices, changedPath: string, previousValue: unknown, isTeacher: boolean): void {
  // If the user selects the same option again, keep the other choices.
  if (changedPath === 'option' && previousValue !== choices.option)
    Object.assign(choices, (isTeacher ? teacherDefaults : studentDefaults)[choices.option])
  adjustOperandDigitCounts(choices, changedPath, { maxDifference: 2 })
}

/** Returns an error message if a teacher has selected subtractions, but the operands allow none. */
export function findAddedDigitError(choices: AddedDigitChoices, isTeacher: boolean): string | undefined {
  // A student can't choose between additions and subtractions here, so missing subtractions aren't an error.
  if (isTeacher)
    return findSubtractionError(choices.mode, choices.multiSort, getDigitsOfEachOperand(choices))
}

export function createAddedDigitRequest(choices: AddedDigitChoices): QuestionRequest<'increaseSpeedApi'> {
  return createQuestionRequest('increaseSpeedApi', {
    ...createOperandRequestFields(choices),
    question_type: choices.option,
    questionForm: choices.mode,
    sort: choices.multiSort,
    identical: choices.multiple,
    add_number: choices.addNum,
    how_many: choices.gradeNum,
  })
}
