import type { ThroughStage } from '@/config/service'
import { expect, it } from 'vitest'
import { bestStar, doneCount, isComplete, isStageLocked, isSubStageLocked, progress } from './stages'

/** A stage with the sub-stages 1, 2, … and runs as sub-stage and stars. */
function stage(subs: number, runs: [sub: number, star: number, stage?: number][] = [], subThroughCount = subs): ThroughStage {
  return {
    id: 7,
    title: '',
    subThroughCount,
    subThrough: Array.from({ length: subs }, (_, at) => ({ id: at + 1, through_id: 7, title: '', taskitem: [] })),
    studentThrough: runs.map(([sub_through_id, star, through_id = 7]) => ({ through_id, sub_through_id, star })),
  }
}

it('keeps the best stars of a sub-stage, which open the next one', () => {
  const climbed = stage(4, [[1, 1], [1, 3], [1, 0], [2, 0]])
  expect(climbed.subThrough.map(sub => bestStar(climbed, sub))).toEqual([3, 0, 0, 0])
  expect(climbed.subThrough.map((_, at) => isSubStageLocked(climbed, at))).toEqual([false, false, true, true])
})

it.each<[string, ThroughStage, { done: number, complete: boolean, counted: number }]>([
  ['every sub-stage was tried, even without a star', stage(2, [[1, 2], [2, 0]]), { done: 2, complete: true, counted: 1 }],
  ['one is missing', stage(2, [[1, 2], [1, 3]]), { done: 1, complete: false, counted: 0 }],
  ['there is nothing to do', stage(0), { done: 0, complete: true, counted: 1 }],
  ['the service counts more than it serves', stage(2, [[1, 1], [2, 1]], 3), { done: 2, complete: false, counted: 0 }],
  ['a result belongs to another stage', stage(1, [[1, 3, 8]]), { done: 0, complete: false, counted: 1 }],
])('a stage where %s', (_, one, { done, complete, counted }) => {
  expect(doneCount(one)).toBe(done)
  expect(isComplete(one)).toBe(complete)
  expect(progress([one])).toBe(counted)
  expect(isStageLocked([one, stage(1)], 0)).toBe(false)
  expect(isStageLocked([one, stage(1)], 1)).toBe(!complete)
})
