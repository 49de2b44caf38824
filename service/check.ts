/** What comes from outside is used only after one of these has looked at it. */
import type { TaskRow } from '@/config/exercise'
import type { Answers, PageList } from '@/config/service'
import { taskModes } from '@/config/exercise'
import { stamp, timeOf } from './dates'

/** Ends a call; its message is shown to the user. */
export class Refusal extends Error {}

export function refuse(message: string): never {
  throw new Refusal(message)
}

type Loose = Record<string, unknown>
const isRecord = (value: unknown): value is Loose => typeof value === 'object' && value !== null && !Array.isArray(value)

/** Whether lists and records lie in each other more often than that. */
export function isDeeper(value: unknown, levels: number): boolean {
  return typeof value === 'object' && value !== null && (!levels || Object.values(value).some(entry => isDeeper(entry, levels - 1)))
}

/** A text that says something, without the blanks around it. */
export function text(value: unknown, message: string, longest = 200): string {
  const bare = typeof value === 'string' ? value.trim() : ''
  return bare && bare.length <= longest ? bare : refuse(message)
}

/** A whole number from 0, also as text. */
export function count(value: unknown, message = '数据有误，请重试'): number {
  return /^\d{1,15}$/.test(typeof value === 'number' ? String(value) : typeof value === 'string' ? value : '') ? Number(value) : refuse(message)
}

export const id = (value: unknown) => count(value, '编号有误，请刷新后重试')

export function seconds(value: unknown): number {
  return typeof value === 'number' && value >= 0 && value < 1e9 ? value : refuse('用时有误，请重试')
}

export function oneOf<const T>(value: unknown, choices: readonly T[], message = '选项有误，请重试'): T {
  return choices.find(choice => choice === value) ?? refuse(message)
}

export function list<T>(value: unknown, each: (entry: unknown, at: number) => T, message = '数据有误，请重试', longest = 1000): T[] {
  return Array.isArray(value) && value.length <= longest ? value.map(each) : refuse(message)
}

export function record(value: unknown, message = '数据有误，请重试'): Loose {
  return isRecord(value) ? value : refuse(message)
}

export function moment(value: unknown): string {
  const time = typeof value === 'string' ? timeOf(value) : Number.NaN
  return Number.isFinite(time) && stamp(time) === value ? value : refuse('日期有误，请重新选择')
}

/** Two days, both included; a missing one leaves its end open. */
export function period(sent: { start_time?: unknown, end_time?: unknown }) {
  const day = (value: unknown, open: string) => value === undefined || value === ''
    ? open
    : typeof value === 'string' && /^\d{4}-\d\d-\d\d$/.test(value) ? value : refuse('日期有误，请重新选择')
  return { from: `${day(sent.start_time, '0000-00-00')} 00:00:00`, to: `${day(sent.end_time, '9999-99-99')} 23:59:59` }
}

/** The page asked for; every row when none is. */
export function page<Row>(rows: Row[], sent: { page?: unknown, limit?: unknown }): PageList<Row> {
  const current = Math.max(1, sent.page === undefined ? 1 : count(sent.page))
  const size = Math.max(1, sent.limit === undefined ? rows.length : Math.min(500, count(sent.limit)))
  return {
    data: rows.slice((current - 1) * size, current * size),
    total: rows.length,
    per_page: size,
    current_page: current,
    last_page: Math.ceil(rows.length / size),
  }
}

/** Question and answer lists; a question that was not answered may stand as null. */
const answerText = (value: unknown) => typeof value === 'string' || value === null ? value as string : refuse('答案有误，请重试')

/** Of one number as it may be answered, with separators and marks. */
const longestNumber = 100

/** The answers to questions of so many numbers each. */
export function answers(value: unknown, questions: number[]): Answers {
  const each = (sent: unknown) => {
    const texts = list(sent, answerText, '答案有误，请重试', questions.length)
    return texts.every((text, at) => (text ?? '').length <= (questions[at]! + 1) * longestNumber) ? texts : refuse('答案有误，请重试')
  }
  const { userAnswers, userAnswers1 } = record(value)
  return { userAnswers: each(userAnswers), userAnswers1: each(userAnswers1 ?? []) }
}

/** A task is kept as its teacher made it, once its questions can be read. */
export function taskRow(value: unknown): TaskRow {
  const row = record(value, '作业内容有误，请重新选题')
  text(row.title, '作业内容缺少标题')
  const mode = oneOf(row.mode, taskModes, '作业类型有误，请重新选题')
  const data = record(row.data, '作业内容有误，请重新选题')
  if (mode === 'kszy')
    text(record(data.options, '请输入作业内容').text, '请输入作业内容', 1000)
  const { questions, questions1, answers, answers1 } = record(row.exercise, '作业缺少题目，请重新出题')
  const texts = (entry: unknown) => list(entry, answerText)
  for (const [asked, expected] of [[questions, answers], [questions1 ?? [], answers1 ?? []]]) {
    if (list(asked, texts).length !== list(expected, answerText).length)
      refuse('题目和答案数量不一致，请重新出题')
  }
  return row as unknown as TaskRow
}
