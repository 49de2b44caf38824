import type { TimerMode } from './timer'
import { expect, it } from 'vitest'
import { getNextTimerTick, getStartSeconds } from './timer'

/** Returns the seconds that the timer displays after each tick. `!` marks the chosen time, `.` marks the end. */
function simulateTimer(mode: TimerMode, targetSeconds: number, tickCount: number) {
  let seconds = getStartSeconds(mode, targetSeconds)
  return Array.from({ length: tickCount }, () => {
    const tick = getNextTimerTick(mode, seconds, targetSeconds)
    seconds = tick.seconds
    return `${seconds}${tick.isTimeReached ? '!' : ''}${tick.isCountdownOver ? '.' : ''}`
  }).join(' ')
}

it('counts up past the chosen time, and reports only once that the time is reached', () => {
  expect(simulateTimer('timekeep', 3, 5)).toBe('1 2 3! 4 5')
})

it('counts down to 0, and ends one second after that', () => {
  expect(simulateTimer('timeLimit', 3, 4)).toBe('2 1 0 0.')
})
