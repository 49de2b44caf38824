/**
 * Checks the data of requests. Each function returns the checked value, or throws an error with a message for the user.
 */
import type { TaskRow } from '@/config/exercise'
import type { Answers } from '@/config/service'
import { taskModes } from '@/config/exercise'
import { formatTimestamp, parseTimestamp } from './timestamps'

/** Thrown if a request is invalid. The message is shown to the user. */
export class InvalidRequest extends Error {}

export function rejectRequest(errorMessage: string): never {
  throw new InvalidRequest(errorMessage)
}

type UnknownRecord = Record<string, unknown>
const isRecord = (value: unknown): value is UnknownRecord => typeof value === 'object' && value !== null && !Array.isArray(value)

/** Returns whether arrays and objects are nested in more than `maxLevels` levels. */
export function isNestedDeeperThan(value: unknown, maxLevels: number): boolean {
  return typeof value === 'object' && value !== null && (!maxLevels || Object.values(value).some(entry => isNestedDeeperThan(entry, maxLevels - 1)))
}

/** Returns the text without spaces at both ends. Rejects an empty text. */
export function validateText(value: unknown, errorMessage: string, maxLength = 200): string {
  const trimmedText = typeof value === 'string' ? value.trim() : ''
  return trimmedText && trimmedText.length <= maxLength ? trimmedText : rejectRequest(errorMessage)
}

/** Returns the value as a whole number. Accepts 0 and positive numbers, also as text, such as "12". */
export function validateWholeNumber(value: unknown, errorMessage = '数据有误，请重试'): number {
  return /^\d{1,15}$/.test(typeof value === 'number' ? String(value) : typeof value === 'string' ? value : '') ? Number(value) : rejectRequest(errorMessage)
}

export const validateId = (value: unknown): number => validateWholeNumber(value, '编号有误，请刷新后重试')

export function validateSeconds(value: unknown): number {
  return typeof value === 'number' && value >= 0 && value < 1e9 ? value : rejectRequest('用时有误，请重试')
}

export function validateOption<const Option>(value: unknown, options: readonly Option[], errorMessage = '选项有误，请重试'): Option {
  return options.find(option => option === value) ?? rejectRequest(errorMessage)
}

export function validateList<Entry>(value: unknown, checkEntry: (entry: unknown, index: number) => Entry, errorMessage = '数据有误，请重试', maxLength = 1000): Entry[] {
  return Array.isArray(value) && value.length <= maxLength ? value.map(checkEntry) : rejectRequest(errorMessage)
}

export function validateObject(value: unknown, errorMessage = '数据有误，请重试'): UnknownRecord {
  return isRecord(value) ? value : rejectRequest(errorMessage)
}

export function validateTimestamp(value: unknown): string {
  const time = typeof value === 'string' ? parseTimestamp(value) : Number.NaN
  return Number.isFinite(time) && formatTimestamp(time) === value ? value : rejectRequest('日期有误，请重新选择')
}

/**
 * Returns the timestamps at which a period begins and ends. The first and the last day are included. If a day is
 * missing, the period has no limit on that side.
 */
export function validatePeriod(request: { start_time?: unknown, end_time?: unknown }): { from: string, to: string } {
  const checkDay = (value: unknown, defaultDay: string) => value === undefined || value === ''
    ? defaultDay
    : typeof value === 'string' && /^\d{4}-\d\d-\d\d$/.test(value) ? value : rejectRequest('日期有误，请重新选择')
  return { from: `${checkDay(request.start_time, '0000-00-00')} 00:00:00`, to: `${checkDay(request.end_time, '9999-99-99')} 23:59:59` }
}

/** Checks an operand or an answer. It can be null, because an unanswered question can have null as its answer. */
const checkNullableText = (value: unknown) => typeof value === 'string' || value === null ? value as string : rejectRequest('答案有误，请重试')

/** Maximum number of characters of one number in an answer, including separators and signs. */
const maxNumberLength = 100

/** Checks a child's answers. `operandCounts` contains the number of operands of each question. */
export function validateAnswers(value: unknown, operandCounts: number[]): Answers {
  const checkTexts = (uncheckedTexts: unknown) => {
    const texts = validateList(uncheckedTexts, checkNullableText, '答案有误，请重试', operandCounts.length)
    return texts.every((text, index) => (text ?? '').length <= (operandCounts[index]! + 1) * maxNumberLength) ? texts : rejectRequest('答案有误，请重试')
  }
  const { userAnswers, userAnswers1 } = validateObject(value)
  return { userAnswers: checkTexts(userAnswers), userAnswers1: checkTexts(userAnswers1 ?? []) }
}

/** Checks a homework task. Returns the whole task, including fields that are not checked here. */
export function validateTask(value: unknown): TaskRow {
  const task = validateObject(value, '作业内容有误，请重新选题')
  validateText(task.title, '作业内容缺少标题')
  const mode = validateOption(task.mode, taskModes, '作业类型有误，请重新选题')
  const data = validateObject(task.data, '作业内容有误，请重新选题')
  if (mode === 'kszy')
    validateText(validateObject(data.options, '请输入作业内容').text, '请输入作业内容', 1000)
  const { questions, questions1, answers, answers1 } = validateObject(task.exercise, '作业缺少题目，请重新出题')
  const checkOperands = (entry: unknown) => validateList(entry, checkNullableText)
  for (const [questionList, answerList] of [[questions, answers], [questions1 ?? [], answers1 ?? []]]) {
    if (validateList(questionList, checkOperands).length !== validateList(answerList, checkNullableText).length)
      rejectRequest('题目和答案数量不一致，请重新出题')
  }
  return task as unknown as TaskRow
}
