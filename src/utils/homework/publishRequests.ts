/** Creates the requests that publish a homework, and finds out which requests are already done. */
import type { HomeworkPublishBody, ReplyDataOf } from '@/config/service'
import type { Period, teacherCalls } from '@/config/service/teacherCalls'
import { groupBy, isEqual, isPlainObject } from 'es-toolkit'

/** A homework that a teacher wants to publish. Each period in `times` needs its own request. */
export interface HomeworkPlan extends Pick<HomeworkPublishBody, 'title' | 'target_student' | 'arrange_week' | 'selected_task_list'> {
  times: Period[]
}

export function createPublishRequests({ title, target_student, times, arrange_week, selected_task_list }: HomeworkPlan): HomeworkPublishBody[] {
  return times.map(({ start_time, end_time }) => ({ title, target_student, start_time, end_time, ruls: 'once', arrange_week, selected_task_list }))
}

/** Returns the requests that are still needed, without students who already got this homework for overlapping days. */
export function getRemainingRequests(requests: readonly HomeworkPublishBody[], sentRequests: readonly HomeworkPublishBody[]): HomeworkPublishBody[] {
  return requests.flatMap((request) => {
    const { target_student: { classId, student: studentIds }, start_time, end_time } = request
    const finishedIds = new Set(sentRequests
      .filter(sentRequest => sentRequest.start_time < end_time && start_time < sentRequest.end_time)
      .flatMap(sentRequest => sentRequest.target_student.student))
    const remainingIds = studentIds.filter(id => !finishedIds.has(id))
    return remainingIds.length ? [{ ...request, target_student: { classId, student: remainingIds } }] : []
  })
}

/** The fields that are compared to find a published homework on the service. */
type ComparedFields = Pick<HomeworkPublishBody, 'title' | 'target_student' | 'start_time' | 'end_time' | 'selected_task_list'>

/** Converts a published homework from the service to the fields of the request that published it. */
export function toPublishRequestFields({ title, classes_id, studentHomework, start_time, end_time, subHomework }: ReplyDataOf<typeof teacherCalls.homeworkDetail>): ComparedFields {
  return {
    title,
    target_student: { classId: classes_id, student: studentHomework.map(({ student_id }) => student_id) },
    start_time,
    end_time,
    selected_task_list: subHomework.map(({ homework_content }) => homework_content),
  }
}

/** Returns whether a published homework has the same content as a request. */
export function hasSameContent(request: ComparedFields, publishedHomework: ComparedFields): boolean {
  const { classId, student } = publishedHomework.target_student
  return hasAllSentData(publishedHomework.selected_task_list, request.selected_task_list)
    && publishedHomework.title === request.title && publishedHomework.start_time === request.start_time && publishedHomework.end_time === request.end_time
    && classId === request.target_student.classId
    && student.length === request.target_student.student.length && request.target_student.student.every(id => student.includes(id))
}

/** Returns whether the saved data contain everything that was sent. The service may have added fields to objects. */
export function hasAllSentData(savedData: unknown, sentData: unknown): boolean {
  if (Array.isArray(sentData))
    return Array.isArray(savedData) && savedData.length === sentData.length && sentData.every((entry, index) => hasAllSentData(savedData[index], entry))
  if (isPlainObject(sentData)) {
    // Services in PHP return an empty object as an empty list.
    const savedObject = isEqual(savedData, []) ? {} : savedData
    return isPlainObject(savedObject) && Object.entries(sentData).every(([field, value]) => value === undefined || hasAllSentData(savedObject[field], value))
  }
  return savedData === sentData
}

/** Lists the days of each homework: “周末练习”12月24日至12月26日、12月28日 */
export function formatHomeworkDays(requests: readonly HomeworkPublishBody[]): string {
  return Object.entries(groupBy(requests, ({ title }) => title))
    .map(([title, sameTitleRequests]) => `“${title}”${[...new Set(formatPeriods(sameTitleRequests))].join('、')}`)
    .join('，')
}

/** Formats periods as dates. Periods that follow each other without a gap become one range. */
function formatPeriods(periods: readonly Period[]): string[] {
  const ranges: Period[] = []
  for (const { start_time, end_time } of periods) {
    const lastRange = ranges.at(-1)
    if (lastRange?.end_time === start_time)
      lastRange.end_time = end_time
    else
      ranges.push({ start_time, end_time })
  }
  return ranges.map(({ start_time, end_time }) => {
    const firstDay = formatDay(start_time)
    // Subtract 1 ms, because a period that ends at midnight doesn't include the next day.
    const lastDay = formatDay(end_time, -1)
    return firstDay === lastDay ? firstDay : `${firstDay}至${lastDay}`
  })
}

function formatDay(time: string, addedMilliseconds = 0) {
  const date = new Date(Date.parse(time.replace(' ', 'T')) + addedMilliseconds)
  return `${date.getMonth() + 1}月${date.getDate()}日`
}
