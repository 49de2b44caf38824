import type { ThroughStage } from '@/config/service'
import { expect, it } from 'vitest'
import { countCompleteStages, countTriedSubStages, getHighestStarCount, isStageComplete, isStageLocked, isSubStageLocked } from './stageProgress'

/** Creates a stage with the sub-stages 1, 2, and so on. */
function createStage(subStageCount: number, attempts: [subStage: number, star: number, stage?: number][] = [], subThroughCount = subStageCount): ThroughStage {
  return {
    id: 7,
    title: '',
    subThroughCount,
    subThrough: Array.from({ length: subStageCount }, (_, index) => ({ id: index + 1, through_id: 7, title: '', taskitem: [] })),
    studentThrough: attempts.map(([sub_through_id, star, through_id = 7]) => ({ through_id, sub_through_id, star })),
  }
}

it('keeps the most stars of a sub-stage, and unlocks the next sub-stage after the first star', () => {
  const stage = createStage(4, [[1, 1], [1, 3], [1, 0], [2, 0]])
  expect(stage.subThrough.map(subStage => getHighestStarCount(stage, subStage))).toEqual([3, 0, 0, 0])
  expect(stage.subThrough.map((_, index) => isSubStageLocked(stage, index))).toEqual([false, false, true, true])
})

it.each<[string, ThroughStage, { done: number, complete: boolean, counted: number }]>([
  ['every sub-stage was tried, even without a star', createStage(2, [[1, 2], [2, 0]]), { done: 2, complete: true, counted: 1 }],
  ['one sub-stage was never tried', createStage(2, [[1, 2], [1, 3]]), { done: 1, complete: false, counted: 0 }],
  ['there are no sub-stages', createStage(0), { done: 0, complete: true, counted: 1 }],
  ['the service counts more sub-stages than it sends', createStage(2, [[1, 1], [2, 1]], 3), { done: 2, complete: false, counted: 0 }],
  ['an attempt belongs to another stage', createStage(1, [[1, 3, 8]]), { done: 0, complete: false, counted: 1 }],
])('calculates the progress of a stage where %s', (_, stage, { done, complete, counted }) => {
  expect(countTriedSubStages(stage)).toBe(done)
  expect(isStageComplete(stage)).toBe(complete)
  expect(countCompleteStages([stage])).toBe(counted)
  expect(isStageLocked([stage, createStage(1)], 0)).toBe(false)
  expect(isStageLocked([stage, createStage(1)], 1)).toBe(!complete)
})
