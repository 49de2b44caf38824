import type { Fields } from '../form'
import type { QuestionType } from '../questionTypeForm'
import type { OperandDigitCountChoices } from './operandDigitCounts'
import type { RepeatedNumbersChoices } from './repeatedNumbers'
import { createQuestionRequest } from '@/config/service/generationCalls'
import { createEqualDigitCounts } from '@/utils/questions/digitCounts'
import { wholeQuestionModes } from '../modesAndMessages'
import { createNumberedOptions } from '../options'
import { addSubtractTypeField, addSubtractTypes, findSubtractionError, sortOrderField } from './addSubtractTypeAndOrder'
import { correctOperandDigitCounts, createOperandCountFields, createOperandRequestFields, getOperandDigitCounts, hasDifferentDigitCounts, maxDigitCountField, minDigitCountField, operandCountField } from './operandDigitCounts'
import { createRepeatedNumbersFields, createRepeatedNumbersRequest, findRepeatedNumbersError } from './repeatedNumbers'

interface ExtraDigitChoices extends OperandDigitCountChoices, RepeatedNumbersChoices {
  /** One of `extraDigitOptions`. */
  option: number
  multiSort: number
  /** The digit that is added. */
  addNum: number
  /** How many times this digit is added in the middle. At the start or at the end, it is added once. */
  gradeNum: number
  /** Whether all digits of an operand are the same, such as 444. */
  multiple: boolean
}

/** Where digits are added. 定数循环 adds no digits, but repeats the user's own numbers. */
const extraDigitOptions = { atStart: 1, atEnd: 2, inMiddle: 3, repeatedNumbers: 4 }

const addsAtStart = ({ option }: ExtraDigitChoices) => option === extraDigitOptions.atStart
const addsInMiddle = ({ option }: ExtraDigitChoices) => option === extraDigitOptions.inMiddle
const repeatsOwnNumbers = ({ option }: ExtraDigitChoices) => option === extraDigitOptions.repeatedNumbers
const addsDigits = (choices: ExtraDigitChoices) => !repeatsOwnNumbers(choices)

/** Choices that are set when the user selects another option. */
type OptionDefaults = Record<number, Partial<ExtraDigitChoices>>

const studentDefaults: OptionDefaults = {
  [extraDigitOptions.atStart]: { addNum: 1 },
  [extraDigitOptions.atEnd]: { addNum: 0 },
  [extraDigitOptions.inMiddle]: { addNum: 0 },
  [extraDigitOptions.repeatedNumbers]: {},
}
const teacherDefaults: OptionDefaults = {
  ...studentDefaults,
  [extraDigitOptions.inMiddle]: { addNum: 0, mindigits: 2, maxdigits: 2 },
}

const addedDigitFields: Fields<ExtraDigitChoices> = [
  { at: 'gradeNum', label: '档数', kind: 'number', min: 0, max: 9, when: addsInMiddle },
  { at: 'addNum', label: '添数', kind: 'number', min: choices => addsAtStart(choices) ? 1 : 0, max: 9 },
]
const operandCountFields = createOperandCountFields({ stepped: true })
const orderFields: Fields<ExtraDigitChoices> = [
  { ...sortOrderField, when: hasDifferentDigitCounts },
  { at: 'multiple', label: '多档同数', kind: 'switch', when: hasDifferentDigitCounts },
]

/** Fields for all options except 定数循环. */
const studentFields: Fields<ExtraDigitChoices> = [
  { ...minDigitCountField, apart: true },
  maxDigitCountField,
  ...addedDigitFields,
  operandCountField,
  ...operandCountFields,
  ...orderFields,
]
const teacherFields: Fields<ExtraDigitChoices> = [
  { ...addSubtractTypeField, apart: true },
  operandCountField,
  minDigitCountField,
  maxDigitCountField,
  ...operandCountFields,
  ...addedDigitFields,
  ...orderFields,
]

function createExtraDigitsRequest(choices: ExtraDigitChoices) {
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

/**
 * Creates the question type 扩位提速: each add-subtract question is asked a second time with extra digits, for example 5+7
 * and then 15+17. The option 定数循环 repeats the user's own numbers instead.
 */
export function createExtraDigitsAddSubtractQuestionType(isTeacher: boolean): QuestionType<ExtraDigitChoices> {
  const optionDefaults = isTeacher ? teacherDefaults : studentDefaults
  return {
    name: '扩位提速',
    initial: () => ({
      option: extraDigitOptions.atStart,
      mindigits: 1,
      maxdigits: isTeacher ? 1 : 3,
      digits: createEqualDigitCounts(1, { digit1: 3 }),
      strokes: 5,
      addNum: 1,
      gradeNum: 2,
      multiSort: 2,
      multiple: false,
      array: [],
      loop: isTeacher ? 5 : 1,
      mode: isTeacher ? addSubtractTypes.onlySubtractions : addSubtractTypes.partlyMixed,
      type: 1,
    }),
    fields: [
      { at: 'option', kind: 'choice', options: createNumberedOptions('首档添数', '尾档添数', '中间添数', '定数循环') },
      { when: addsDigits, fields: isTeacher ? teacherFields : studentFields },
      { when: repeatsOwnNumbers, fields: createRepeatedNumbersFields(isTeacher) },
    ],
    correctChoices: (choices, changed, previousValue) => {
      // If the user selects the same option again, keep the other choices.
      if (changed === 'option' && previousValue !== choices.option)
        Object.assign(choices, optionDefaults[choices.option])
      // After the option's defaults, because these can change the numbers of digits.
      correctOperandDigitCounts(choices, changed, { maxDifference: 2 })
    },
    refusal: (choices) => {
      if (repeatsOwnNumbers(choices))
        return findRepeatedNumbersError(choices, isTeacher)
      // A student can't choose between additions and subtractions here, so missing subtractions aren't an error.
      if (isTeacher)
        return findSubtractionError(choices.mode, choices.multiSort, getOperandDigitCounts(choices))
    },
    request: (choices) => {
      return repeatsOwnNumbers(choices) ? createRepeatedNumbersRequest(choices) : createExtraDigitsRequest(choices)
    },
    questions: (choices) => {
      if (addsDigits(choices))
        return { modes: wholeQuestionModes, twins: false, extended: 'pairs' }
      if (isTeacher)
        return { modes: wholeQuestionModes, twins: false, extended: 'loop' }
      return { twins: false, extended: 'loop' }
    },
  }
}
