import type { MatchCard } from './board'
import { expect, it, vi } from 'vitest'
import { Lifetime } from '@/utils/lifetime'
import { bestTime, choose, deal, isCleared } from './board'
import { paced } from './paced'

it.each([[1, 1, 9], [2, 10, 99], [4, 1000, 9999]])('deals six different numbers of %i digits, each as digits and as beads', (digits, low, high) => {
  const board = deal(digits)
  const labels = (type: MatchCard['type']) => board.filter(card => card.type === type).map(({ label }) => label).sort()
  expect(new Set(labels('number')).size).toBe(6)
  expect(labels('abacus')).toEqual(labels('number'))
  expect(labels('number').every(label => +label >= low && +label <= high)).toBe(true)
})

it('takes off what belongs together, and nothing else', () => {
  const start: MatchCard[] = [{ label: '7', type: 'number' }, { label: '3', type: 'abacus' }, { label: '7', type: 'abacus' }, { label: '3', type: 'number' }]
  /** What the board looks like after some taps: chosen, gone, or still there. */
  const after = (...taps: number[]) => taps.reduce(choose, start).map(({ isHide, isActive }) => isHide ? ' ' : isActive ? '*' : 'o').join('')
  expect(after(0)).toBe('*ooo')
  expect(after(0, 0)).toBe('oooo')
  expect(after(0, 1)).toBe('oooo')
  expect(after(0, 2)).toBe(' o o')
  expect(after(0, 2, 3)).toBe(' o *')
  expect(after(0, 2, 3, 1)).toBe('    ')
  expect(isCleared([0, 2, 3].reduce(choose, start))).toBe(false)
  expect(isCleared([0, 2, 3, 1].reduce(choose, start))).toBe(true)
})

it('keeps the shortest time', () => {
  expect([bestTime(0, 900), bestTime(900, 1200), bestTime(900, 800), bestTime(-117_000, 900)]).toEqual([900, 900, 800, 900])
})

it('lets quick taps act one after the other, the latest of each moment, and none after the game', () => {
  vi.useFakeTimers()
  const acted: number[] = []
  const game = new Lifetime()
  const tap = paced<number>(game, 100, at => acted.push(at))
  tap(1)
  tap(2)
  tap(3)
  expect(acted).toEqual([1])
  vi.advanceTimersByTime(100)
  expect(acted).toEqual([1, 3])
  tap(4)
  game.end()
  vi.advanceTimersByTime(1000)
  tap(5)
  expect(acted).toEqual([1, 3])
  vi.useRealTimers()
})
