import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { throttle } from './throttle'

beforeEach(() => vi.useFakeTimers())
afterEach(() => vi.useRealTimers())

it('delays calls that follow too soon, and runs only the last one', () => {
  const startTime = performance.now()
  const card = {
    turned: [] as string[],
    turn(side?: string) {
      this.turned.push(`${side} ${performance.now() - startTime}`)
    },
  }
  const turnCard = throttle(card, card.turn, 0, 'front')
  turnCard()
  vi.advanceTimersByTime(50)
  turnCard()
  vi.advanceTimersByTime(50)
  turnCard()
  vi.advanceTimersByTime(1000)
  turnCard()
  expect(card.turned).toEqual(['front 260', 'front 1100'])
})
