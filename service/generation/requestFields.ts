/** Reads the fields of a request for questions. Invalid fields are rejected before any question is generated. */
import type { GenerationCallName, QuestionsOfCall } from '@/config/service'
import { generateUnusedValue } from '@/utils/questions/limitedAttempts'
import { rejectRequest, validateList, validateObject, validateOption, validateWholeNumber } from '../validation'

export type RequestBody = Record<string, unknown>

/** For each service call, the function that generates its questions. */
export type QuestionGenerators = { [Name in GenerationCallName]: (body: RequestBody, questionCount: number) => QuestionsOfCall<Name> }

/** Returns `questionCount` questions. A question is repeated only if hardly any new question can be found. */
export function generateQuestionList<Question>(questionCount: number, generateQuestion: (index: number) => Question): Question[] {
  const usedQuestions = new Set<string>()
  return Array.from({ length: questionCount }, (_, index) => generateUnusedValue(usedQuestions, () => generateQuestion(index)))
}

/** Reads a whole number from `min` to `max`. `fieldLabel` is the name of the field in the error message. */
export function readWholeNumber(value: unknown, fieldLabel: string, min: number, max: number): number {
  const number = validateWholeNumber(value, `${fieldLabel}有误，请重新设置`)
  return number >= min && number <= max ? number : rejectRequest(`${fieldLabel}请在${min}到${max}之间`)
}

/** Reads the code of a selected option. The first option has the code 1. */
export const readOptionCode = (value: unknown, maxCode: number): number => readWholeNumber(value, '选项', 1, maxCode)

export const isSwitchedOn = (value: unknown): boolean => value === true || value === 1

/** Reads the digits that the user selected. Throws an error if there are none. */
export function readSelectedDigits(value: unknown, minDigit: 0 | 1 = 1): number[] {
  const selectedDigits = validateList(value, digit => readWholeNumber(digit, '数字', minDigit, 9), '请选择数字', 10)
  return selectedDigits.length ? selectedDigits : rejectRequest('请选择数字')
}

/** Reads the options that the user selected. Throws an error if there are none. */
export function readSelectedOptions<const Option>(value: unknown, options: readonly Option[], errorMessage: string): Option[] {
  const selectedOptions = validateList(value, entry => validateOption(entry, options), errorMessage, options.length)
  return selectedOptions.length ? selectedOptions : rejectRequest(errorMessage)
}

/** Maximum number of operands in one request. No drill needs more, and more would block the service for other users. */
const maxOperandsPerRequest = 300_000

export function rejectInvalidOperandCount(operandsPerQuestion: number, questionCount: number): void {
  if (!operandsPerQuestion)
    rejectRequest('请设置笔数')
  if (operandsPerQuestion * questionCount > maxOperandsPerRequest)
    rejectRequest('题目太多，请减少笔数或题数')
}

/** Returns the number of digits of each operand. If `digits_strokes` is empty, all operands have `num_max` digits. */
export function readOperandDigitCounts(body: RequestBody, minDigitCount: number, questionCount: number): number[] {
  const [min, max] = [readWholeNumber(body.num_min, '最小位数', minDigitCount, 12), readWholeNumber(body.num_max, '最大位数', minDigitCount, 12)]
  if (min > max)
    rejectRequest('最小位数不能大于最大位数')
  const operandCounts = validateList(body.digits_strokes, (entry) => {
    const { few_digits, few_strokes } = validateObject(entry)
    return [readWholeNumber(few_digits, '位数', min, max), readWholeNumber(few_strokes, '笔数', 0, 50)] as const
  }, '请设置笔数', 13)
  const digitCounts = operandCounts.length
    ? operandCounts.flatMap(([digitCount, operandCount]) => Array.from<number>({ length: operandCount }).fill(digitCount))
    : Array.from<number>({ length: readWholeNumber(body.num_total, '笔数', 1, 650) }).fill(max)
  rejectInvalidOperandCount(digitCounts.length, questionCount)
  return digitCounts
}
