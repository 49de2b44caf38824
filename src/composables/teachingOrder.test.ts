import { expect, it, vi } from 'vitest'
import { useStore } from '@/store'
import { getFormulaTeachingOrderIndex } from './teachingOrder'

vi.mock('@/store', () => ({ useStore: vi.fn() }))

it.each([
  ['6', 5, []],
  [1, 0, []],
  [0, 0, [['action_order', '1']]],
  [7, 0, [['action_order', '1']]],
  ['', 0, [['action_order', '1']]],
  [1.5, 0, [['action_order', '1']]],
])('the stored order %j gives the index %i, and is corrected if it is invalid', (action_order, expectedIndex, expectedUpdates) => {
  const updateUserInfo = vi.fn(() => Promise.reject(new Error('offline')))
  vi.mocked(useStore).mockReturnValue({ user: { action_order }, updateUserInfo } as any)
  expect(getFormulaTeachingOrderIndex()).toBe(expectedIndex)
  expect(updateUserInfo.mock.calls).toEqual(expectedUpdates)
})
