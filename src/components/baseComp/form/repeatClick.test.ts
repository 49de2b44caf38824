import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { Lifetime } from '@/utils/lifetime'
import { repeatClick } from './repeatClick'

let page: EventTarget
let life: Lifetime
let steps: number
let listeners: ReturnType<typeof repeatClick>

beforeEach(() => {
  vi.useFakeTimers()
  vi.stubGlobal('window', page = new EventTarget())
  life = new Lifetime()
  steps = 0
  listeners = repeatClick(life, () => steps++)
})
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

const touchAt = (clientY = 0, identifier = 0) => [{ identifier, clientX: 0, clientY }] as Touch[]
const dispatch = (type: string, touches = touchAt()) => page.dispatchEvent(Object.assign(new Event(type), { changedTouches: touches }))
const pressMouse = (which = 0) => listeners.mousedown({ button: which } as MouseEvent)
function touchButton(isChildTouched = false) {
  const target = new EventTarget()
  listeners.touchstart({ target: isChildTouched ? new EventTarget() : target, currentTarget: target, changedTouches: touchAt(), stopPropagation() {} } as unknown as TouchEvent)
}

it.each([
  [100, 1],
  [160, 1],
  [250, 1],
  [1000, 6],
  [1999, 13],
  // After 2 s, each interval adds 9 steps, first at 2100 ms and then at 2250 ms.
  [2200, 13 + 9],
  [2390, 13 + 9 + 9],
])('a press of %d ms makes %d steps', (ms, expected) => {
  pressMouse()
  vi.advanceTimersByTime(ms)
  dispatch('mouseup')
  vi.advanceTimersByTime(1000)
  expect(steps).toBe(expected)
})

it('stops repeating when the mouse moves, but a short click counts even if the mouse moves', () => {
  pressMouse()
  vi.advanceTimersByTime(500)
  dispatch('mousemove')
  vi.advanceTimersByTime(500)
  dispatch('mouseup')
  expect(steps).toBe(3)

  pressMouse()
  dispatch('mousemove')
  vi.advanceTimersByTime(300)
  dispatch('mouseup')
  expect(steps).toBe(4)
})

it.each([
  ['lifted at once', 50, 'touchend', 0, 1],
  ['lifted slowly', 490, 'touchend', 4, 1],
  ['held still', 1000, 'touchend', 4, 4],
  ['swiping slowly', 450, 'touchend', 12, 0],
  ['held, then swiping', 700, 'touchend', 12, 2],
  ['used by the browser to scroll', 100, 'touchcancel', 0, 0],
])('makes the expected number of steps for a finger that is %s', (_, ms, end, moved, expected) => {
  touchButton()
  vi.advanceTimersByTime(ms)
  dispatch('touchmove', touchAt(moved))
  dispatch(end)
  dispatch('touchend')
  vi.advanceTimersByTime(1000)
  expect(steps).toBe(expected)
})

it('continues while another finger or a palm moves and is lifted', () => {
  touchButton()
  for (const type of ['touchmove', 'touchend', 'touchcancel'])
    dispatch(type, touchAt(50, 1))
  vi.advanceTimersByTime(1000)
  expect(steps).toBe(4)
})

it('ignores a touch on a child element, the right mouse button, and mouse events simulated after a touch, but not a real mouse or pen', () => {
  touchButton(true)
  pressMouse(2)
  vi.advanceTimersByTime(500)
  expect(steps).toBe(0)

  touchButton()
  dispatch('touchend')
  pressMouse()
  dispatch('mouseup')
  expect(steps).toBe(1)

  for (const pointerType of ['mouse', 'pen']) {
    touchButton()
    dispatch('touchend')
    const stepsBefore = steps
    listeners.pointerdown({ pointerType } as PointerEvent)
    pressMouse()
    dispatch('mouseup')
    expect(steps).toBe(stepsBefore + 1)
  }
})

it('makes no more steps after its lifetime has ended', () => {
  touchButton()
  vi.advanceTimersByTime(2030)
  expect(steps).toBe(11)
  life.end()
  vi.advanceTimersByTime(1000)
  dispatch('touchend')
  expect(steps).toBe(11)
})
