import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { throttle } from './throttle'

beforeEach(() => vi.useFakeTimers())
afterEach(() => vi.useRealTimers())

it('postpones calls that come too soon and runs the last one', () => {
  const start = performance.now()
  const card = {
    turned: [] as string[],
    turn(side?: string) {
      this.turned.push(`${side} ${performance.now() - start}`)
    },
  }
  const tap = throttle(card, card.turn, 0, 'front')
  tap()
  vi.advanceTimersByTime(50)
  tap()
  vi.advanceTimersByTime(50)
  tap()
  vi.advanceTimersByTime(1000)
  tap()
  expect(card.turned).toEqual(['front 260', 'front 1100'])
})
