/*
 * Checks the rules of the matching game without its page. The board functions are pure, so a
 * sequence of taps is a reduction that starts from the same `board` each time. The throttled
 * action does hold state, so its test uses fake timers and depends on the order of taps and time
 * steps.
 */
import type { MatchCard } from './board'
import { expect, it, vi } from 'vitest'
import { Lifetime } from '@/utils/lifetime'
import { areAllCardsRemoved, createShuffledCards, getBestTime, getBoardAfterTap } from './board'
import { createThrottledAction } from './throttledAction'

// Each row holds the digit count and the lowest and highest number allowed, so a single digit must
// not be 0.
it.each([[1, 1, 9], [2, 10, 99], [4, 1000, 9999]])('creates cards for six different numbers with %i digits, each as digits and as abacus', (digits, low, high) => {
  const board = createShuffledCards(digits)
  const getLabels = (type: MatchCard['type']) => board.filter(card => card.type === type).map(({ label }) => label).sort()
  expect(new Set(getLabels('number')).size).toBe(6)
  expect(getLabels('abacus')).toEqual(getLabels('number'))
  expect(getLabels('number').every(label => +label >= low && +label <= high)).toBe(true)
})

it('removes two cards if they show the same number, and keeps all others', () => {
  // Cards 0 and 2 show 7, cards 1 and 3 show 3.
  const board: MatchCard[] = [{ label: '7', type: 'number' }, { label: '3', type: 'abacus' }, { label: '7', type: 'abacus' }, { label: '3', type: 'number' }]
  /** Returns one character per card after some taps: `*` for selected, a space for removed, `o` for all others. */
  const showBoardAfterTaps = (...taps: number[]) => taps.reduce(getBoardAfterTap, board).map(({ isHide, isActive }) => isHide ? ' ' : isActive ? '*' : 'o').join('')
  expect(showBoardAfterTaps(0)).toBe('*ooo')
  // A card is not its own match: the second tap on it only deselects it.
  expect(showBoardAfterTaps(0, 0)).toBe('oooo')
  expect(showBoardAfterTaps(0, 1)).toBe('oooo')
  expect(showBoardAfterTaps(0, 2)).toBe(' o o')
  expect(showBoardAfterTaps(0, 2, 3)).toBe(' o *')
  expect(showBoardAfterTaps(0, 2, 3, 1)).toBe('    ')
  expect(areAllCardsRemoved([0, 2, 3].reduce(getBoardAfterTap, board))).toBe(false)
  expect(areAllCardsRemoved([0, 2, 3, 1].reduce(getBoardAfterTap, board))).toBe(true)
})

it('returns the shorter time, and ignores a best time of 0 or less', () => {
  expect([getBestTime(0, 900), getBestTime(900, 1200), getBestTime(900, 800), getBestTime(-117_000, 900)]).toEqual([900, 900, 800, 900])
})

it('handles the first of several quick taps at once, only the last of the others later, and none after the game has ended', () => {
  vi.useFakeTimers()
  const acted: number[] = []
  const game = new Lifetime()
  const tap = createThrottledAction<number>(game, 100, value => acted.push(value))
  tap(1)
  tap(2)
  tap(3)
  expect(acted).toEqual([1])
  // Tap 3 has overwritten tap 2. It runs now and starts another interval, so tap 4 has to wait and
  // is dropped by `end`.
  vi.advanceTimersByTime(100)
  expect(acted).toEqual([1, 3])
  tap(4)
  game.end()
  vi.advanceTimersByTime(1000)
  tap(5)
  expect(acted).toEqual([1, 3])
  vi.useRealTimers()
})
