import type { Fields } from '../form'
import type { QuestionType } from '../questionTypeForm'
import type { OperandDigitCountChoices } from './operandDigitCounts'
import { createQuestionRequest } from '@/config/service/generationCalls'
import { toHalfWidth } from '@/utils/numbers'
import { createEqualDigitCounts } from '@/utils/questions/digitCounts'
import { createTooFewOperandsMessage, wholeQuestionModes } from '../modesAndMessages'
import { addSubtractTypeOptions, createNumberedOptions } from '../options'
import { addSubtractTypeField, canSubtractAnyOperand, findSubtractionError, noSubtractionInOrderMessage, sortOrderField } from './addSubtractTypeAndOrder'
import { correctOperandDigitCounts, createOperandCountFields, createOperandRequestFields, getOperandDigitCounts, hasDifferentDigitCounts, maxDigitCountField, minDigitCountField, operandCountField } from './operandDigitCounts'

interface ExtraDigitChoices extends OperandDigitCountChoices {
  /** Where digits are added: 1 at the start, 2 at the end, 3 in the middle. 4 (定数循环): no digits are added. */
  option: number
  multiSort: number
  /** The digit that is added. */
  addNum: number
  /** How many times this digit is added in the middle. At the start or at the end, it is added once. */
  gradeNum: number
  /** Whether all digits of an operand are the same, such as 444. */
  multiple: boolean
  mode: number
  /** The user's numbers for 定数循环. */
  array: string[]
  /** How many times the user's numbers are repeated in a question. */
  loop: number
  /** Order of the user's numbers. 1: random. 2: as entered. */
  type: number
}

/** Returns whether the user has selected 定数循环, which repeats the user's own numbers. */
const repeatsOwnNumbers = ({ option }: ExtraDigitChoices) => option === 4

function findOwnNumbersError({ array, loop, mode, type }: ExtraDigitChoices, isTeacher: boolean) {
  const numbers = array.flatMap(text => text.split('|')).filter(Boolean).map(BigInt)
  if (!numbers.length)
    return '数组不能为空'
  const operandCount = numbers.length * loop
  if (mode > 2 && operandCount < 2)
    return createTooFewOperandsMessage('减法', 2)
  const allowsSubtraction = (orderedNumbers: bigint[]) => canSubtractAnyOperand(Array.from({ length: loop }, () => orderedNumbers).flat())
  const allowsBothOperations = mode === 1 || mode === (isTeacher ? 4 : 3)
  if (!allowsBothOperations || operandCount < 2 || (type === 2 && allowsSubtraction(numbers)))
    return
  // If descending order allows no subtraction, no other order does.
  if (!allowsSubtraction([...numbers].sort((a, b) => a < b ? 1 : -1)))
    return '这些数没有可减的，请换几个数或增加循环次数'
  return type === 2 && noSubtractionInOrderMessage
}

/**
 * Creates the question type 扩位提速: each add-subtract question is asked a second time with extra digits, for example 5+7
 * and then 15+17. The option 定数循环 repeats the user's own numbers instead.
 */
export function createExtraDigitsAddSubtractQuestionType(isTeacher: boolean): QuestionType<ExtraDigitChoices> {
  const digitCountFields = [{ ...minDigitCountField, apart: !isTeacher }, maxDigitCountField]
  const addedDigitFields: Fields<ExtraDigitChoices> = [
    { at: 'gradeNum', label: '档数', kind: 'number', min: 0, max: 9, when: ({ option }) => option === 3 },
    { at: 'addNum', label: '添数', kind: 'number', min: ({ option }) => option === 1 ? 1 : 0, max: 9 },
  ]
  const countFields = createOperandCountFields({ stepped: true })
  return {
    name: '扩位提速',
    initial: () => ({
      option: 1,
      mindigits: 1,
      maxdigits: 3,
      digits: createEqualDigitCounts(1, { digit1: 3 }),
      strokes: 5,
      addNum: 1,
      gradeNum: 2,
      multiSort: 2,
      multiple: false,
      array: [],
      loop: 1,
      mode: 1,
      type: 1,
      ...isTeacher && { maxdigits: 1, loop: 5, mode: 3 },
    }),
    fields: [
      { at: 'option', kind: 'choice', options: createNumberedOptions('首档添数', '尾档添数', '中间添数', '定数循环') },
      { when: choices => !repeatsOwnNumbers(choices), fields: [
        ...isTeacher ? [{ ...addSubtractTypeField, apart: true }, operandCountField, ...digitCountFields, ...countFields, ...addedDigitFields] : [...digitCountFields, ...addedDigitFields, operandCountField, ...countFields],
        { when: hasDifferentDigitCounts, fields: [sortOrderField, { at: 'multiple', label: '多档同数', kind: 'switch' }] },
      ] },
      { when: repeatsOwnNumbers, fields: [
        {
          at: 'array',
          row: '数组',
          kind: 'text',
          apart: true,
          placeholder: '可输入任意一组数，数与数之间用逗号隔开',
          // In the student edition, "|" also separates numbers. The service splits the text at this character.
          clean: text => toHalfWidth(text).replace(isTeacher ? /[^\d,]/g : /[^\d,|]/g, ''),
          read: text => text.split(',').filter(Boolean),
          show: (array: string[]) => array.join(','),
        },
        { at: 'loop', row: '', label: '循环', after: '次', kind: 'number', min: 1, max: 50, stepped: true },
        // Code 3 means 连减 (only subtractions) for a teacher, but 加减 (additions and subtractions) for a student. The
        // service knows the sender's role.
        { ...addSubtractTypeField, options: isTeacher ? addSubtractTypeOptions : createNumberedOptions('综合', '连加', '加减') },
        { at: 'type', row: '类型', kind: 'choice', options: createNumberedOptions('随机排序', '数组顺序排序') },
      ] },
    ],
    correctChoices: (choices, changed, previousValue) => {
      // If the user selects the same option again, keep the other choices.
      if (changed === 'option' && previousValue !== choices.option && !repeatsOwnNumbers(choices)) {
        choices.addNum = choices.option === 1 ? 1 : 0
        if (isTeacher && choices.option === 3)
          choices.mindigits = choices.maxdigits = 2
      }
      correctOperandDigitCounts(choices, changed, { maxDifference: 2 })
    },
    refusal: (choices) => {
      if (repeatsOwnNumbers(choices))
        return findOwnNumbersError(choices, isTeacher)
      // A student can't choose between additions and subtractions here, so missing subtractions aren't an error.
      return isTeacher && findSubtractionError(choices.mode, choices.multiSort, getOperandDigitCounts(choices))
    },
    request: choices => repeatsOwnNumbers(choices)
      ? createQuestionRequest('fixedLoopApi', { questionForm: choices.mode, num_array: choices.array.join(','), loop_count: choices.loop, type: choices.type })
      : createQuestionRequest('increaseSpeedApi', {
          ...createOperandRequestFields(choices),
          question_type: choices.option,
          questionForm: choices.mode,
          sort: choices.multiSort,
          identical: choices.multiple,
          add_number: choices.addNum,
          how_many: choices.gradeNum,
        }),
    questions: choices => ({
      ...(isTeacher || !repeatsOwnNumbers(choices)) && { modes: wholeQuestionModes },
      twins: false,
      extended: repeatsOwnNumbers(choices) ? 'loop' : 'pairs',
    }),
  }
}
