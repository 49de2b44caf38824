/*
 * Builds the form definition for one question type as a single object: starting choices, input
 * fields, a correction, an error check and the request. All of them work on the same choices,
 * whose keys match the `path` of the fields. The edition affects only the starting choices;
 * fields, checks and request are the same for students and teachers.
 */
import type { QuestionType } from '../questionTypeForm'
import type { OperandDigitCountChoices } from './operandDigitCounts'
import { createQuestionRequest } from '@/config/service/generationCalls'
import { createEqualOperandCounts } from '@/utils/questions/digitCounts'
import { createNumberedOptions } from '../options'
import { addSubtractTypeField, findSubtractionError, sortOrderField } from './addSubtractTypeAndOrder'
import { adjustOperandDigitCounts, createOperandCountFields, createOperandRequestFields, getDigitsOfEachOperand, maxDigitCountField, minDigitCountField, operandCountField } from './operandDigitCounts'

/**
 * `decimal` is the number of decimal places, 0 to 6. At 0, no operand may have 0 digits.
 */
interface DecimalChoices extends OperandDigitCountChoices { mode: number, multiSort: number, advance: boolean, numCode: number, decimal: number }

/** Creates the question type 小数训练: add-subtract questions whose operands can have decimals. */
export function createDecimalAddSubtractQuestionType(isTeacher: boolean): QuestionType<DecimalChoices> {
  return {
    name: '小数训练',
    // The teacher values are spread last so that they replace the student values above them. For
    // students, `isTeacher && …` is false and spreads nothing. `advance` and `numCode` are the
    // same in both editions.
    createChoices: () => ({
      mode: 1,
      multiSort: 2,
      advance: false,
      numCode: 1,
      digits: createEqualOperandCounts(1),
      mindigits: 1,
      maxdigits: 1,
      decimal: 0,
      strokes: 1,
      ...isTeacher && { mode: 4, multiSort: 1, digits: createEqualOperandCounts(1, {}, 0), mindigits: 0, maxdigits: 0, decimal: 2, strokes: 5 },
    }),
    fields: [
      addSubtractTypeField,
      sortOrderField,
      { path: 'numCode', label: '数码', kind: 'cycle', options: createNumberedOptions('均匀', '随机'), picked: true },
      { path: 'advance', kind: 'switch', off: '基础', on: '进阶' },
      { ...minDigitCountField, min: 0, apart: true },
      { ...maxDigitCountField, min: 0 },
      { path: 'decimal', label: '小数', after: '位', kind: 'number', min: 0, max: 6 },
      operandCountField,
      ...createOperandCountFields(),
    ],
    adjustChoices: (choices, changed) => adjustOperandDigitCounts(choices, changed, { maxDifference: 4 }),
    findError: (choices) => {
      const operandDigitCounts = getDigitsOfEachOperand(choices)
      // The check for 0 digits comes first and applies only without decimals. With `decimal` 0,
      // the digit counts 0 and 1 give this message. With `decimal` 2 they pass on to the
      // subtraction check, which rejects them for type 4 in order 3, because both counts differ.
      return !choices.decimal && operandDigitCounts.includes(0) ? '没有小数时，位数不能是0' : findSubtractionError(choices.mode, choices.multiSort, operandDigitCounts)
    },
    request: choices => createQuestionRequest('smallTrainingApi', {
      ...createOperandRequestFields(choices),
      question_type: choices.mode,
      sort: choices.multiSort,
      uniform_random: choices.numCode,
      radix_point: choices.decimal,
      basic_advanced: choices.advance,
    }),
  }
}
