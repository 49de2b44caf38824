import type { HomeworkPlan } from './publishRequests'
import type { TaskRow } from '@/config/exercise'
import { expect, it } from 'vitest'
import { createPublishRequests, formatHomeworkDays, getRemainingRequests, hasSameContent } from './publishRequests'

const createTask = (...answers: string[]) => ({ mode: 'basic', title: '基本功', sound: undefined, data: { calcType: 'basic', options: {} }, exercise: { questions: answers.map(answer => [answer]), answers } }) as unknown as TaskRow
const createPeriod = (startDay: string, end: string) => ({ start_time: `2026-12-${startDay} 00:00:00`, end_time: `2026-12-${end}` })
const createDays = (...days: number[]) => days.map(day => createPeriod(`${day}`, `${day + 1} 00:00:00`))

function createPlan(changes: Partial<HomeworkPlan> = {}): HomeworkPlan {
  return {
    title: '周末练习',
    target_student: { classId: 1, student: [7, 8] },
    times: createDays(23),
    arrange_week: [],
    selected_task_list: [createTask('1', '2'), createTask('3')],
    ...changes,
  }
}
const createRequest = (changes?: Partial<HomeworkPlan>) => createPublishRequests(createPlan(changes))[0]!

it.each<[string, Partial<HomeworkPlan>, boolean]>([
  ['with the students in another order', { target_student: { classId: 1, student: [8, 7] } }, true],
  ['with an additional field in a task', { selected_task_list: [Object.assign(createTask('1', '2'), { id: 5 }), createTask('3')] }, true],
  ['with an empty list instead of an empty object', { selected_task_list: [Object.assign(createTask('1', '2'), { data: { calcType: 'basic', options: [] } }), createTask('3')] }, true],
  ['with an empty list instead of the settings of a task', { selected_task_list: [Object.assign(createTask('1', '2'), { data: [] }), createTask('3')] }, false],
  ['with another title', { title: '元旦练习' }, false],
  ['for another class', { target_student: { classId: 2, student: [7, 8] } }, false],
  ['for fewer students', { target_student: { classId: 1, student: [7] } }, false],
  ['for other students', { target_student: { classId: 1, student: [7, 9] } }, false],
  ['on another day', { times: createDays(24) }, false],
  ['with a different question', { selected_task_list: [createTask('1', '5'), createTask('3')] }, false],
  ['with an additional question', { selected_task_list: [createTask('1', '2'), createTask('3', '4')] }, false],
  ['with the tasks in another order', { selected_task_list: [createTask('3'), createTask('1', '2')] }, false],
])('compares a request with a published homework %s', (_, changes, expected) => {
  expect(hasSameContent(createRequest(), createRequest(changes))).toBe(expected)
})

it.each<[string, Partial<HomeworkPlan>, Partial<HomeworkPlan>, string[]]>([
  ['the days that were not published', {}, { times: createDays(23, 24) }, ['24: 7 8']],
  ['the students who were not selected before', {}, { times: createDays(23, 24), target_student: { classId: 1, student: [9, 7] } }, ['23: 9', '24: 9 7']],
  ['all students of another class', {}, { target_student: { classId: 2, student: [11] } }, ['23: 11']],
  ['only days after the end of the published homework', { times: [createPeriod('23', '25 23:59:59')] }, { times: createDays(23, 24, 25, 26) }, ['26: 7 8']],
  ['nothing if only the end of the homework was moved', { times: [createPeriod('23', '25 23:59:59')] }, { times: [createPeriod('23', '27 23:59:59')] }, []],
])('after a change of the settings, still publishes %s', (_, publishedChanges, newChanges, expected) => {
  const remainingRequests = getRemainingRequests(createPublishRequests(createPlan(newChanges)), createPublishRequests(createPlan(publishedChanges)))
  expect(remainingRequests.map(({ start_time, target_student: { student } }) => `${start_time.slice(8, 10)}: ${student.join(' ')}`)).toEqual(expected)
})

it('lists the days of each homework, and joins consecutive days', () => {
  const requests = [
    ...createPublishRequests(createPlan({ times: [...createDays(23, 24, 25), ...createDays(28), ...createDays(28), createPeriod('31', '31 23:59:59')] })),
    createRequest({ title: '元旦练习', times: [createPeriod('03', '05 23:59:59')] }),
  ]
  expect(formatHomeworkDays(requests)).toBe('“周末练习”12月23日至12月25日、12月28日、12月31日，“元旦练习”12月3日至12月5日')
})
