/** Reads the fields of a request for questions. Invalid fields are rejected before any question is generated. */
import type { GenerationCall, MadeBy } from '@/config/service'
import { another } from '@/utils/questions/attempt'
import { count, list, oneOf, record, refuse } from '../check'

export type Body = Record<string, unknown>

/** For each service call, the function that generates its questions. `count` is the number of questions. */
export type Generators = { [Name in GenerationCall]: (body: Body, count: number) => MadeBy<Name> }

/** Returns `questionCount` questions. A question is repeated only if hardly any new question can be found. */
export function questions<Question>(questionCount: number, generateQuestion: (index: number) => Question): Question[] {
  const usedQuestions = new Set<string>()
  return Array.from({ length: questionCount }, (_, index) => another(usedQuestions, () => generateQuestion(index)))
}

/** Reads a whole number from `min` to `max`. `label` is the name of the field in the error message. */
export function whole(value: unknown, label: string, min: number, max: number): number {
  const number = count(value, `${label}有误，请重新设置`)
  return number >= min && number <= max ? number : refuse(`${label}请在${min}到${max}之间`)
}

/** Reads the code of a selected option. The first option has the code 1. */
export const choice = (value: unknown, maxCode: number): number => whole(value, '选项', 1, maxCode)

export const isOn = (value: unknown): boolean => value === true || value === 1

/** Reads a list of selected digits. At least one digit is required. */
export function digitsOf(value: unknown, minDigit: 0 | 1 = 1): number[] {
  const selectedDigits = list(value, digit => whole(digit, '数字', minDigit, 9), '请选择数字', 10)
  return selectedDigits.length ? selectedDigits : refuse('请选择数字')
}

/** Reads a list of selected options. At least one option is required. */
export function some<const Option>(value: unknown, options: readonly Option[], errorMessage: string): Option[] {
  const selectedOptions = list(value, entry => oneOf(entry, options), errorMessage, options.length)
  return selectedOptions.length ? selectedOptions : refuse(errorMessage)
}

/** Maximum number of operands in one request. No drill needs more, and more would block the service for other users. */
const maxOperandsPerRequest = 300_000

export function checkRows(operandsPerQuestion: number, questionCount: number): void {
  if (!operandsPerQuestion)
    refuse('请设置笔数')
  if (operandsPerQuestion * questionCount > maxOperandsPerRequest)
    refuse('题目太多，请减少笔数或题数')
}

/** Returns the number of digits of each operand. If `digits_strokes` is empty, all operands have `num_max` digits. */
export function spanOf(body: Body, minLength: number, questionCount: number): number[] {
  const [min, max] = [whole(body.num_min, '最小位数', minLength, 12), whole(body.num_max, '最大位数', minLength, 12)]
  if (min > max)
    refuse('最小位数不能大于最大位数')
  const operandCounts = list(body.digits_strokes, (entry) => {
    const { few_digits, few_strokes } = record(entry)
    return [whole(few_digits, '位数', min, max), whole(few_strokes, '笔数', 0, 50)] as const
  }, '请设置笔数', 13)
  const lengths = operandCounts.length
    ? operandCounts.flatMap(([length, operandCount]) => Array.from<number>({ length: operandCount }).fill(length))
    : Array.from<number>({ length: whole(body.num_total, '笔数', 1, 650) }).fill(max)
  checkRows(lengths.length, questionCount)
  return lengths
}
