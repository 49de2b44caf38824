/**
 * Checks the data of requests. Each function returns the checked value, or throws an error with a message for the user.
 */
import type { TaskRow } from '@/config/exercise'
import type { Answers, PageList } from '@/config/service'
import { taskModes } from '@/config/exercise'
import { stamp, timeOf } from './dates'

/** Thrown if a request is invalid. The message is shown to the user. */
export class Refusal extends Error {}

export function refuse(errorMessage: string): never {
  throw new Refusal(errorMessage)
}

type UnknownRecord = Record<string, unknown>
const isRecord = (value: unknown): value is UnknownRecord => typeof value === 'object' && value !== null && !Array.isArray(value)

/** Returns whether arrays and objects are nested in more than `maxLevels` levels. */
export function isDeeper(value: unknown, maxLevels: number): boolean {
  return typeof value === 'object' && value !== null && (!maxLevels || Object.values(value).some(entry => isDeeper(entry, maxLevels - 1)))
}

/** Returns a text without the spaces at both ends. The text must not be empty. */
export function text(value: unknown, errorMessage: string, maxLength = 200): string {
  const trimmedText = typeof value === 'string' ? value.trim() : ''
  return trimmedText && trimmedText.length <= maxLength ? trimmedText : refuse(errorMessage)
}

/** Returns a whole number from 0. The value can also be a text of digits. */
export function count(value: unknown, errorMessage = '数据有误，请重试'): number {
  return /^\d{1,15}$/.test(typeof value === 'number' ? String(value) : typeof value === 'string' ? value : '') ? Number(value) : refuse(errorMessage)
}

export const id = (value: unknown): number => count(value, '编号有误，请刷新后重试')

export function seconds(value: unknown): number {
  return typeof value === 'number' && value >= 0 && value < 1e9 ? value : refuse('用时有误，请重试')
}

export function oneOf<const Option>(value: unknown, options: readonly Option[], errorMessage = '选项有误，请重试'): Option {
  return options.find(option => option === value) ?? refuse(errorMessage)
}

export function list<Entry>(value: unknown, checkEntry: (entry: unknown, index: number) => Entry, errorMessage = '数据有误，请重试', maxLength = 1000): Entry[] {
  return Array.isArray(value) && value.length <= maxLength ? value.map(checkEntry) : refuse(errorMessage)
}

export function record(value: unknown, errorMessage = '数据有误，请重试'): UnknownRecord {
  return isRecord(value) ? value : refuse(errorMessage)
}

export function moment(value: unknown): string {
  const time = typeof value === 'string' ? timeOf(value) : Number.NaN
  return Number.isFinite(time) && stamp(time) === value ? value : refuse('日期有误，请重新选择')
}

/**
 * Returns the first and last moment of a period. Both days are included. If a day is missing, that side has no limit.
 */
export function period(request: { start_time?: unknown, end_time?: unknown }): { from: string, to: string } {
  const checkDay = (value: unknown, defaultDay: string) => value === undefined || value === ''
    ? defaultDay
    : typeof value === 'string' && /^\d{4}-\d\d-\d\d$/.test(value) ? value : refuse('日期有误，请重新选择')
  return { from: `${checkDay(request.start_time, '0000-00-00')} 00:00:00`, to: `${checkDay(request.end_time, '9999-99-99')} 23:59:59` }
}

/** Returns the requested page of a list. Without `limit`, the page contains all rows. */
export function page<Row>(rows: Row[], request: { page?: unknown, limit?: unknown }): PageList<Row> {
  const pageNumber = Math.max(1, request.page === undefined ? 1 : count(request.page))
  const pageSize = Math.max(1, request.limit === undefined ? rows.length : Math.min(500, count(request.limit)))
  return {
    data: rows.slice((pageNumber - 1) * pageSize, pageNumber * pageSize),
    total: rows.length,
    per_page: pageSize,
    current_page: pageNumber,
    last_page: Math.ceil(rows.length / pageSize),
  }
}

/** Checks one text in a list of questions or answers. The answer to an unanswered question can be null. */
const checkNullableText = (value: unknown) => typeof value === 'string' || value === null ? value as string : refuse('答案有误，请重试')

/** Maximum number of characters for one number in an answer, including separators and signs. */
const maxNumberLength = 100

/** Checks a child's answers to a drill. The more operands a question has, the longer its answer may be. */
export function answers(value: unknown, operandCounts: number[]): Answers {
  const checkTexts = (uncheckedTexts: unknown) => {
    const texts = list(uncheckedTexts, checkNullableText, '答案有误，请重试', operandCounts.length)
    return texts.every((text, index) => (text ?? '').length <= (operandCounts[index]! + 1) * maxNumberLength) ? texts : refuse('答案有误，请重试')
  }
  const { userAnswers, userAnswers1 } = record(value)
  return { userAnswers: checkTexts(userAnswers), userAnswers1: checkTexts(userAnswers1 ?? []) }
}

/** Checks a homework task. Returns the whole task, including fields that are not checked here. */
export function taskRow(value: unknown): TaskRow {
  const task = record(value, '作业内容有误，请重新选题')
  text(task.title, '作业内容缺少标题')
  const mode = oneOf(task.mode, taskModes, '作业类型有误，请重新选题')
  const data = record(task.data, '作业内容有误，请重新选题')
  if (mode === 'kszy')
    text(record(data.options, '请输入作业内容').text, '请输入作业内容', 1000)
  const { questions, questions1, answers, answers1 } = record(task.exercise, '作业缺少题目，请重新出题')
  const checkOperands = (entry: unknown) => list(entry, checkNullableText)
  for (const [questionList, answerList] of [[questions, answers], [questions1 ?? [], answers1 ?? []]]) {
    if (list(questionList, checkOperands).length !== list(answerList, checkNullableText).length)
      refuse('题目和答案数量不一致，请重新出题')
  }
  return task as unknown as TaskRow
}
