/*
 * Defines a decimal question type on top of the shared helpers for operand lengths, chain type and
 * order. The form edits one choices object through the `at` keys of the fields; `correctChoices`,
 * `refusal` and `request` then take that same object. Only `initial` depends on the edition.
 */
import type { QuestionFamily } from '../familyForm'
import type { OperandLengthChoices } from './operandLengths'
import { createGenerationRequest } from '@/config/service/generationCalls'
import { createDigitCounts } from '@/utils/questions/digitCounts'
import { createNumberedOptions } from '../options'
import { chainTypeField, findSubtractionError, sortOrderField } from './chainTypeAndOrder'
import { correctOperandLengths, createCountFieldPerLength, createOperandLengthRequest, getOperandLengths, maxLengthField, minLengthField, operandCountField } from './operandLengths'

/**
 * The keys must match the `at` values of the fields below, and `request` translates them into the
 * names that the API call uses.
 */
interface DecimalChoices extends OperandLengthChoices { mode: number, multiSort: number, advance: boolean, numCode: number, decimal: number }

/** Creates the question type 小数训练: add-subtract questions whose operands can have decimals. */
export function createDecimalChainFamily(isTeacher: boolean): QuestionFamily<DecimalChoices> {
  return {
    name: '小数训练',
    // Each call builds a new choices object. A student starts with one operand, which `refusal`
    // accepts because type 1 doesn't require a subtraction. A teacher starts with type 4, which
    // needs at least two operands.
    initial: () => ({
      mode: 1,
      multiSort: 2,
      advance: false,
      numCode: 1,
      digits: createDigitCounts(1),
      mindigits: 1,
      maxdigits: 1,
      decimal: 0,
      strokes: 1,
      ...isTeacher && { mode: 4, multiSort: 1, digits: createDigitCounts(1, {}, 0), mindigits: 0, maxdigits: 0, decimal: 2, strokes: 5 },
    }),
    fields: [
      chainTypeField,
      sortOrderField,
      { at: 'numCode', label: '数码', kind: 'cycle', options: createNumberedOptions('均匀', '随机'), picked: true },
      { at: 'advance', kind: 'switch', off: '基础', on: '进阶' },
      { ...minLengthField, min: 0, apart: true },
      { ...maxLengthField, min: 0 },
      { at: 'decimal', label: '小数', after: '位', kind: 'number', min: 0, max: 6 },
      operandCountField,
      ...createCountFieldPerLength(),
    ],
    correctChoices: (choices, changed) => correctOperandLengths(choices, changed, { maxDifference: 4 }),
    refusal: (choices) => {
      const operandDigitCounts = getOperandLengths(choices)
      // Returns undefined if the choices are acceptable. For type 4 in order 3 with one decimal
      // place, the lengths 1, 2 and 2 pass, because two are equal, but 1, 2 and 3 are refused.
      return !choices.decimal && operandDigitCounts.includes(0) ? '没有小数时，位数不能是0' : findSubtractionError(choices.mode, choices.multiSort, operandDigitCounts)
    },
    // `numCode` and `decimal` are sent as numbers, `advance` as a boolean.
    request: choices => createGenerationRequest('smallTrainingApi', {
      ...createOperandLengthRequest(choices),
      question_type: choices.mode,
      sort: choices.multiSort,
      uniform_random: choices.numCode,
      radix_point: choices.decimal,
      basic_advanced: choices.advance,
    }),
  }
}
