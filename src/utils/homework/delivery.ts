/** A homework on its way to the children: a message for each of its days, what has arrived, and what is left. */
import type { Data, HomeworkPublishBody } from '@/config/service'
import type { Period, teacherCalls } from '@/config/service/teacherCalls'
import { groupBy, isPlainObject } from 'es-toolkit'

type Message = HomeworkPublishBody

/** A homework as its teacher wants it. */
export interface Plan extends Pick<Message, 'title' | 'target_student' | 'arrange_week' | 'selected_task_list'> {
  times: Period[]
}

export function messagesOf({ title, target_student, times, arrange_week, selected_task_list }: Plan): Message[] {
  return times.map(({ start_time, end_time }) => ({ title, target_student, start_time, end_time, ruls: 'once', arrange_week, selected_task_list }))
}

/** The messages without the children who have got something of this homework for the same days. */
export function stillLeft(messages: readonly Message[], arrived: readonly Message[]): Message[] {
  return messages.flatMap((message) => {
    const { target_student: { classId, student }, start_time, end_time } = message
    const served = new Set(arrived
      .filter(other => other.start_time < end_time && start_time < other.end_time)
      .flatMap(other => other.target_student.student))
    const left = student.filter(id => !served.has(id))
    return left.length ? [{ ...message, target_student: { classId, student: left } }] : []
  })
}

/** What makes it this homework and no other. */
type Content = Pick<Message, 'title' | 'target_student' | 'start_time' | 'end_time' | 'selected_task_list'>

/** What the service holds, in the words of the message that it came with. */
export function contentOf({ title, classes_id, studentHomework, start_time, end_time, subHomework }: Data<typeof teacherCalls.homeworkDetail>): Content {
  return {
    title,
    target_student: { classId: classes_id, student: studentHomework.map(({ student_id }) => student_id) },
    start_time,
    end_time,
    selected_task_list: subHomework.map(({ homework_content }) => homework_content),
  }
}

/** Whether a homework is what a message asked for. */
export function isOf(message: Content, held: Content): boolean {
  const { classId, student } = held.target_student
  return holds(held.selected_task_list, message.selected_task_list)
    && held.title === message.title && held.start_time === message.start_time && held.end_time === message.end_time
    && classId === message.target_student.classId
    && student.length === message.target_student.student.length && message.target_student.student.every(id => student.includes(id))
}

/** Whether everything that was sent is there: the service may have added to it. */
export function holds(held: unknown, sent: unknown): boolean {
  if (Array.isArray(sent))
    return Array.isArray(held) && held.length === sent.length && sent.every((entry, at) => holds(held[at], entry))
  if (isPlainObject(sent))
    return isPlainObject(held) && Object.entries(sent).every(([field, value]) => value === undefined || holds(held[field], value))
  return held === sent
}

/** Which days of which homework: “周末练习”12月24日至12月26日、12月28日 */
export function daysOf(messages: readonly Message[]): string {
  return Object.entries(groupBy(messages, ({ title }) => title))
    .map(([title, days]) => `“${title}”${[...new Set(spansOf(days))].join('、')}`)
    .join('，')
}

/** Days that follow each other are one span. */
function spansOf(days: readonly Period[]): string[] {
  const spans: Period[] = []
  for (const { start_time, end_time } of days) {
    const last = spans.at(-1)
    if (last?.end_time === start_time)
      last.end_time = end_time
    else
      spans.push({ start_time, end_time })
  }
  return spans.map(({ start_time, end_time }) => {
    const first = dayAt(start_time)
    // The first moment of the next day isn't meant.
    const last = dayAt(end_time, -1)
    return first === last ? first : `${first}至${last}`
  })
}

function dayAt(time: string, more = 0) {
  const date = new Date(Date.parse(time.replace(' ', 'T')) + more)
  return `${date.getMonth() + 1}月${date.getDate()}日`
}
