/** The option 定数循环 of the question type 扩位提速: add-subtract questions that repeat the numbers entered by the user. */
import type { Field } from '../fieldTypes'
import type { QuestionRequest } from '@/config/service/generationCalls'
import { createQuestionRequest } from '@/config/service/generationCalls'
import { replaceFullWidthCharacters } from '@/utils/numbers'
import { addSubtractTypeOptions, createNumberedOptions } from '../options'
import { addSubtractTypeField, addSubtractTypes, canSubtractAnyOperand, findOperandCountError, hasMixedQuestions, noSubtractionInOrderMessage } from './addSubtractTypeAndOrder'

export interface EnteredNumbersChoices {
  /** The user's numbers. */
  array: string[]
  /** How many times the user's numbers are repeated in a question. */
  loop: number
  /** One of `addSubtractTypes`, or in the student edition, one of `studentTypeOptions`. */
  mode: number
  /** Order of the user's numbers. 1: random. 2: as entered. */
  type: number
}

const enteredOrder = 2

/** Here, 3 means 加减 (mixed). For teachers, it means 连减 (only subtractions). The service knows the sender's role. */
const studentTypeOptions = createNumberedOptions('综合', '连加', '加减')
const studentMixedType = 3

export function createEnteredNumbersFields(isTeacher: boolean): Field<EnteredNumbersChoices>[] {
  // In the student edition, "|" also separates numbers. The service splits the text at this character.
  const invalidCharacters = isTeacher ? /[^\d,]/g : /[^\d,|]/g
  return [
    {
      path: 'array',
      row: '数组',
      kind: 'text',
      apart: true,
      placeholder: '可输入任意一组数，数与数之间用逗号隔开',
      clean: text => replaceFullWidthCharacters(text).replace(invalidCharacters, ''),
      read: text => text.split(',').filter(Boolean),
      show: (array: string[]) => array.join(','),
    },
    { path: 'loop', row: '', label: '循环', after: '次', kind: 'number', min: 1, max: 50, stepped: true },
    { ...addSubtractTypeField, options: isTeacher ? addSubtractTypeOptions : studentTypeOptions },
    { path: 'type', row: '类型', kind: 'choice', options: createNumberedOptions('随机排序', '数组顺序排序') },
  ]
}

/** Returns an error message if there are no numbers, or if the user has selected subtractions, but none is possible. */
export function findEnteredNumbersError({ array, loop, mode, type }: EnteredNumbersChoices, isTeacher: boolean): string | undefined {
  const numbers = array.flatMap(text => text.split('|')).filter(Boolean).map(BigInt)
  if (!numbers.length)
    return '数组不能为空'

  const addSubtractType = !isTeacher && mode === studentMixedType ? addSubtractTypes.mixed : mode
  const operandCount = numbers.length * loop
  if (operandCount < 2)
    return findOperandCountError(addSubtractType, operandCount)
  if (!hasMixedQuestions(addSubtractType))
    return

  const repeat = (orderedNumbers: bigint[]) => Array.from({ length: loop }, () => orderedNumbers).flat()
  // If descending order allows no subtraction, no other order does.
  const descendingNumbers = [...numbers].sort((a, b) => a < b ? 1 : -1)
  if (!canSubtractAnyOperand(repeat(descendingNumbers)))
    return '这些数没有可减的，请换几个数或增加循环次数'
  if (type === enteredOrder && !canSubtractAnyOperand(repeat(numbers)))
    return noSubtractionInOrderMessage
}

export function createEnteredNumbersRequest(choices: EnteredNumbersChoices): QuestionRequest<'fixedLoopApi'> {
  const { array, loop, mode, type } = choices
  return createQuestionRequest('fixedLoopApi', { questionForm: mode, num_array: array.join(','), loop_count: loop, type })
}
