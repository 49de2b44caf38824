/*
 * Checks how a homework is compared, reduced and described while it is sent. Small builders make a
 * plan, `messagesOf` turns it into one message per period, and each test changes only the fields
 * it is about. Times are texts that are compared as texts, so the forms in which a day can end,
 * the next midnight or 23:59:59, are both covered.
 */
import type { Plan } from './delivery'
import type { TaskRow } from '@/config/exercise'
import { expect, it } from 'vitest'
import { daysOf, isOf, messagesOf, stillLeft } from './delivery'

/**
 * Each answer doubles as the text of its question, so changing one answer changes both. The cast
 * is needed because only some fields of a row are filled in.
 */
const task = (...answers: string[]) => ({ mode: 'basic', title: '基本功', sound: undefined, data: { calcType: 'basic' }, exercise: { questions: answers.map(answer => [answer]), answers } }) as unknown as TaskRow
const day = (from: string, to: string) => ({ start_time: `2026-12-${from} 00:00:00`, end_time: `2026-12-${to}` })
/**
 * A day ends at the midnight that starts the next one, which is what lets neighbouring days join.
 * Dates need two digits, and the last day of the month needs `day`, as 31 + 1 is no date.
 */
const daily = (...days: number[]) => days.map(date => day(`${date}`, `${date + 1} 00:00:00`))

function plan(changes: Partial<Plan> = {}): Plan {
  return {
    title: '周末练习',
    target_student: { classId: 1, student: [7, 8] },
    times: daily(23),
    arrange_week: [],
    selected_task_list: [task('1', '2'), task('3')],
    ...changes,
  }
}
/**
 * Only the first period counts, so `times` with several days would lose the rest.
 */
const message = (changes?: Partial<Plan>) => messagesOf(plan(changes))[0]!

// Children are compared as a set, but tasks and questions by position and number. Extra fields,
// like the `id`, are accepted because the service may add them.
it.each<[string, Partial<Plan>, boolean]>([
  ['with the children in another order', { target_student: { classId: 1, student: [8, 7] } }, true],
  ['with more about a task than was sent', { selected_task_list: [Object.assign(task('1', '2'), { id: 5 }), task('3')] }, true],
  ['with another title', { title: '元旦练习' }, false],
  ['for another class', { target_student: { classId: 2, student: [7, 8] } }, false],
  ['for fewer children', { target_student: { classId: 1, student: [7] } }, false],
  ['for other children', { target_student: { classId: 1, student: [7, 9] } }, false],
  ['on another day', { times: daily(24) }, false],
  ['with another question', { selected_task_list: [task('1', '5'), task('3')] }, false],
  ['with a question more', { selected_task_list: [task('1', '2'), task('3', '4')] }, false],
  ['with its tasks in another order', { selected_task_list: [task('3'), task('1', '2')] }, false],
])('knows what a message has become, %s', (_, changes, expected) => {
  // The order of the arguments matters: the second is what the service holds, and only that side
  // may have more.
  expect(isOf(message(), message(changes))).toBe(expected)
})

// The columns are what arrived, what is wanted and what is left. A child is served once the
// periods overlap at all, so a homework prolonged from the 25th to the 27th leaves nothing.
// Periods that merely touch don't overlap: one ending at midnight of the 24th leaves the 24th
// open.
it.each<[string, Partial<Plan>, Partial<Plan>, string[]]>([
  ['the days that nobody has', {}, { times: daily(23, 24) }, ['24: 7 8']],
  ['the children that were left out', {}, { times: daily(23, 24), target_student: { classId: 1, student: [9, 7] } }, ['23: 9', '24: 9 7']],
  ['all of another class', {}, { target_student: { classId: 2, student: [11] } }, ['23: 11']],
  ['nothing of days that one homework covers', { times: [day('23', '25 23:59:59')] }, { times: daily(23, 24, 25, 26) }, ['26: 7 8']],
  ['nothing when it only lasts longer now', { times: [day('23', '25 23:59:59')] }, { times: [day('23', '27 23:59:59')] }, []],
])('leaves %s', (_, arrived, wanted, expected) => {
  const left = stillLeft(messagesOf(plan(wanted)), messagesOf(plan(arrived)))
  expect(left.map(({ start_time, target_student: { student } }) => `${start_time.slice(8, 10)}: ${student.join(' ')}`)).toEqual(expected)
})

it('says which days of which homework', () => {
  const sent = [
    ...messagesOf(plan({ times: [...daily(23, 24, 25), ...daily(28), ...daily(28), day('31', '31 23:59:59')] })),
    message({ title: '元旦练习', times: [day('03', '05 23:59:59')] }),
  ]
  expect(daysOf(sent)).toBe('“周末练习”12月23日至12月25日、12月28日、12月31日，“元旦练习”12月3日至12月5日')
})
