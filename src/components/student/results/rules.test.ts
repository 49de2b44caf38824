import type { Result, Target } from './rules'
import { describe, expect, it } from 'vitest'
import { Refusal } from '@/utils/request'
import { isThere, meaning, placeOf, read } from './rules'

const drill = { duration: 10, correct_count: 1, incorrect_count: 0, student_homework_content: { userAnswers: ['3'], userAnswers1: [] } }
const result = (changes: object = {}): Result => ({ id: 'a', account: 'anna', title: '加法', target: { homework: 5, task: 6 }, drills: [drill], ended: 1, device: 'x', number: 1, ...changes })

describe('a result on the device', () => {
  it.each<[string, boolean, string | null]>([
    ['as it was kept', true, JSON.stringify(result())],
    ['of a stage', true, JSON.stringify(result({ target: { stage: 1, subStage: 2 }, drills: [drill, drill] }))],
    ['gone', false, null],
    ['cut off', false, JSON.stringify(result()).slice(0, 40)],
    ['no record', false, 'null'],
    ['without drills', false, JSON.stringify(result({ drills: [] }))],
    ['without a target', false, JSON.stringify(result({ target: undefined }))],
    ['of no task', false, JSON.stringify(result({ target: { homework: 5 } }))],
    ['without answers', false, JSON.stringify(result({ drills: [{ ...drill, student_homework_content: undefined }] }))],
  ])('%s: %s', (_, sound, text) => {
    expect(read(text)).toEqual(sound ? JSON.parse(text!) : undefined)
  })

  const task: Target = { homework: 5, task: 6 }
  const stage: Target = { stage: 1, subStage: 2 }
  it.each<[string, boolean, object, object]>([
    ['a later run of a task', true, { target: task }, { target: task }],
    ['another task', false, { target: task }, { target: { homework: 5, task: 7 } }],
    ['another child\'s run', false, { target: task }, { target: task, account: 'ben' }],
    ['a later run of a stage', false, { target: stage }, { target: stage }],
  ])('is replaced by %s: %s', (_, replaced, before, after) => {
    expect(placeOf(result({ ...before, id: 'a' })) === placeOf(result({ ...after, id: 'b' }))).toBe(replaced)
  })
})

it.each([
  ['just this run', true, [{}]],
  ['it after another', true, [{ duration: 20 }, {}]],
  ['another after it', false, [{}, { duration: 20 }]],
  ['the same of another task', false, [{ sub_homework_id: 7 }]],
  ['other answers', false, [{ student_homework_content: { userAnswers: ['4'], userAnswers1: [] } }]],
  ['nothing', false, []],
])('finds its run at a service that has %s: %s', (_, there, runs) => {
  expect(isThere(result(), runs.map(run => ({ ...drill, sub_homework_id: 6, ...run })))).toBe(there)
})

it.each([
  ['a lost reply', new Refusal('', true, true), undefined, 'unreachable'],
  ['a session that has ended', new Refusal('', true), undefined, 'unreachable'],
  ['a fault of the program', new TypeError('x'), undefined, 'refused'],
  ['a busy service', new Refusal('', true, false, true), true, 'refused'],
  ['a refusal that nobody can look into', new Refusal('', true, false, true), undefined, 'refused'],
  ['a homework that was withdrawn', new Refusal('', true, false, true), false, 'gone'],
])('takes %s for what it is', (_, failure, isListed, expected) => {
  expect(meaning(failure, isListed)).toBe(expected)
})
