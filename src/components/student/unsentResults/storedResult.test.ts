/*
 * Checks the rules for stored results with plain objects, without storage or a service. Each table
 * row gives a case name, the expected answer and the input, and the rows vary one shared sample
 * result: homework 5, task 6, account anna. The cases cover parsing, the storage name that decides
 * which attempts overwrite each other, the search for a result among submissions, and the sorting
 * of errors.
 */
import type { ResultTarget, StoredResult } from './storedResult'
import { describe, expect, it } from 'vitest'
import { ServiceError } from '@/utils/request'
import { getResultStorageName, isAlreadySubmitted, isServiceUnreachable, parseStoredResult } from './storedResult'

const drillResult = { duration: 10, correct_count: 1, incorrect_count: 0, student_homework_content: { userAnswers: ['3'], userAnswers1: [] } }
/**
 * `changes` is spread last, so it overrides the defaults. A field set to undefined disappears in
 * `JSON.stringify`, which is how the rows below create results with missing fields.
 */
const createResult = (changes: object = {}): StoredResult => ({ id: 'a', account: 'anna', title: '加法', target: { homework: 5, task: 6 }, drills: [drillResult], ended: 1, device: 'x', number: 1, ...changes })

describe('a stored result', () => {
  it.each<[string, boolean, string | null]>([
    ['with all fields', true, JSON.stringify(createResult())],
    ['of a sub-stage', true, JSON.stringify(createResult({ target: { stage: 1, subStage: 2 }, drills: [drillResult, drillResult] }))],
    ['that is missing', false, null],
    ['with incomplete text', false, JSON.stringify(createResult()).slice(0, 40)],
    ['that is null', false, 'null'],
    ['without drills', false, JSON.stringify(createResult({ drills: [] }))],
    ['without a target', false, JSON.stringify(createResult({ target: undefined }))],
    ['without a task id', false, JSON.stringify(createResult({ target: { homework: 5 } }))],
    ['without answers', false, JSON.stringify(createResult({ drills: [{ ...drillResult, student_homework_content: undefined }] }))],
  ])('%s is valid: %s', (_, isValid, text) => {
    // Rows such as 'null' or a missing target make the validation throw, and the parser must turn
    // that into undefined as well.
    expect(parseStoredResult(text)).toEqual(isValid ? JSON.parse(text!) : undefined)
  })

  const task: ResultTarget = { homework: 5, task: 6 }
  const stage: ResultTarget = { stage: 1, subStage: 2 }
  it.each<[string, boolean, object, object]>([
    ['a later attempt at the same task', true, { target: task }, { target: task }],
    ['an attempt at another task', false, { target: task }, { target: { homework: 5, task: 7 } }],
    ['an attempt of another child', false, { target: task }, { target: task, account: 'ben' }],
    ['a later attempt at the same sub-stage', false, { target: stage }, { target: stage }],
  ])('is replaced by %s: %s', (_, isReplaced, before, after) => {
    // The ids always differ, so equal names prove that the id is ignored: both attempts at the
    // task give `task-5-6-anna`, but the sub-stage gives `stage-a` and `stage-b`.
    expect(getResultStorageName(createResult({ ...before, id: 'a' })) === getResultStorageName(createResult({ ...after, id: 'b' }))).toBe(isReplaced)
  })
})

// Order matters, because only the last submission of task 6 is compared: durations 20, 10 match
// the stored 10, but 10, 20 don't.
it.each([
  ['only this result', true, [{}]],
  ['this result after another result', true, [{ duration: 20 }, {}]],
  ['this result before another result', false, [{}, { duration: 20 }]],
  ['the same result, but for another task', false, [{ sub_homework_id: 7 }]],
  ['a result with other answers', false, [{ student_homework_content: { userAnswers: ['4'], userAnswers1: [] } }]],
  ['no results', false, []],
])('finds a result on the service if the service has %s: %s', (_, isFound, submissions) => {
  expect(isAlreadySubmitted(createResult(), submissions.map(submission => ({ ...drillResult, sub_homework_id: 6, ...submission })))).toBe(isFound)
})

it.each([
  ['a lost reply', true, new ServiceError('', true, true)],
  ['an expired session', true, new ServiceError('', true)],
  ['a programming error', false, new TypeError('x')],
  ['a rejected result', false, new ServiceError('', true, false, true)],
])('treats the service as unreachable after %s: %s', (_, isUnreachable, error) => {
  // Only a `ServiceError` that isn't marked as rejected counts, so the `TypeError` gives false.
  expect(isServiceUnreachable(error)).toBe(isUnreachable)
})
