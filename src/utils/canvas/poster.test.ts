import { expect, it, vi } from 'vitest'
import { getDesignation } from './poster'

vi.mock('@/utils/notice', () => ({}))

it.each([
  ['59%', ''],
  ['60%', '心算新手'],
  ['79%', '心算新手'],
  ['80%', '心算熟手'],
  ['89%', '心算熟手'],
  ['90%', '心算能手'],
  ['99%', '心算能手'],
  ['100%', '心算达人'],
  ['101%', ''],
  ['NaN%', ''],
])('an accuracy of %s earns the title "%s"', (correctRate, title) => {
  expect(getDesignation({ correctRate })).toBe(title)
})
