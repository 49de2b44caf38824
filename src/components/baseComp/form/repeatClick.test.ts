import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { Lifetime } from '@/utils/lifetime'
import { repeatClick } from './repeatClick'

let page: EventTarget
let life: Lifetime
let steps: number
let button: ReturnType<typeof repeatClick>

beforeEach(() => {
  vi.useFakeTimers()
  vi.stubGlobal('window', page = new EventTarget())
  life = new Lifetime()
  steps = 0
  button = repeatClick(life, () => steps++)
})
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

const say = (type: string, at?: Touch[]) => page.dispatchEvent(Object.assign(new Event(type), { changedTouches: at }))
const finger = (clientY = 0) => [{ clientX: 0, clientY }] as Touch[]
const mouse = (which = 0) => button.mousedown({ button: which } as MouseEvent)
function touch(inside = false) {
  const target = new EventTarget()
  button.touchstart({ target: inside ? new EventTarget() : target, currentTarget: target, changedTouches: finger(), stopPropagation() {} } as unknown as TouchEvent)
}

it.each([
  [100, 1],
  [160, 1],
  [250, 1],
  [1000, 6],
  [1999, 13],
  // The ticks at 2100 and 2250 ms bring 9 each.
  [2200, 13 + 9],
  [2390, 13 + 9 + 9],
])('held for %d ms it steps %d times', (ms, expected) => {
  mouse()
  vi.advanceTimersByTime(ms)
  say('mouseup')
  vi.advanceTimersByTime(1000)
  expect(steps).toBe(expected)
})

it('a hand that moves away ends the repeating, but a click that slips still counts', () => {
  mouse()
  vi.advanceTimersByTime(500)
  say('mousemove')
  vi.advanceTimersByTime(500)
  say('mouseup')
  expect(steps).toBe(3)

  mouse()
  say('mousemove')
  vi.advanceTimersByTime(300)
  say('mouseup')
  expect(steps).toBe(4)
})

it.each([
  ['lifted at once', 50, 'touchend', 0, 1],
  ['lifted slowly', 490, 'touchend', 4, 1],
  ['held still', 1000, 'touchend', 4, 4],
  ['swiping slowly', 450, 'touchend', 12, 0],
  ['held, then swiping', 700, 'touchend', 12, 2],
  ['taken by the system', 100, 'touchcancel', 0, 0],
])('a finger that is %s', (_, ms, end, moved, expected) => {
  touch()
  vi.advanceTimersByTime(ms)
  say('touchmove', finger(moved))
  say(end)
  say('touchend')
  vi.advanceTimersByTime(1000)
  expect(steps).toBe(expected)
})

it('takes a finger on the button itself, not the mouse that is played after it, and a real mouse later', () => {
  touch(true)
  mouse(2)
  vi.advanceTimersByTime(500)
  expect(steps).toBe(0)

  touch()
  say('touchend')
  mouse()
  say('mouseup')
  expect(steps).toBe(1)

  button.pointerdown({ pointerType: 'mouse' } as PointerEvent)
  mouse()
  say('mouseup')
  expect(steps).toBe(2)
})

it('ends with its widget, steps on their way included', () => {
  touch()
  vi.advanceTimersByTime(2030)
  expect(steps).toBe(11)
  life.end()
  vi.advanceTimersByTime(1000)
  say('touchend')
  expect(steps).toBe(11)
})
