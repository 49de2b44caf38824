import type { Way } from './count'
import { expect, it } from 'vitest'
import { beat, firstSecond } from './count'

/** What the clock shows from its first beat on, with a mark where the time is reached or over. */
function run(way: Way, chosen: number, beats: number) {
  let seconds = firstSecond(way, chosen)
  return Array.from({ length: beats }, () => {
    const next = beat(way, seconds, chosen)
    seconds = next.seconds
    return `${seconds}${next.reached ? '!' : ''}${next.ended ? '.' : ''}`
  }).join(' ')
}

it('counts up past the chosen time and tells once that it is reached', () => {
  expect(run('timekeep', 3, 5)).toBe('1 2 3! 4 5')
})

it('counts down to nothing, and ends with the beat after that', () => {
  expect(run('timeLimit', 3, 4)).toBe('2 1 0 0.')
})
