import { beforeEach, expect, it, vi } from 'vitest'
import { ignoreSecondTapOfDoubleTap, preventRepeatedClicks } from './taps'

let dispatchClick: (event: object) => void
vi.stubGlobal('document', {})
vi.stubGlobal('addEventListener', (type: string, listener: () => void) => {
  if (type === 'click')
    dispatchClick = listener
})
preventRepeatedClicks()

function isIgnored(click: object): boolean {
  const preventDefault = vi.fn()
  dispatchClick({ target: {}, stopImmediatePropagation() {}, preventDefault, ...click })
  return preventDefault.mock.calls.length > 0
}

const tap = { pointerType: 'touch', detail: 1, timeStamp: 1000, clientX: 100, clientY: 100 }
// Otherwise the first tap of a test could be the second tap of a double tap.
beforeEach(() => void isIgnored(tap))

const mouseClick = { ...tap, pointerType: 'mouse' }

it.each([
  ['the second tap of a double tap is ignored', tap, { ...tap, timeStamp: 1300, clientX: 110 }, true],
  ['a second, slow tap counts', tap, { ...tap, timeStamp: 1600 }, false],
  ['a quick tap on another button counts', tap, { ...tap, timeStamp: 1300, clientX: 200 }, false],
  ['a quick press of the Enter key counts', tap, { ...tap, detail: 0 }, false],
  ['the second click of a double click is ignored', mouseClick, { ...mouseClick, detail: 2 }, true],
  ['a second single click counts', mouseClick, mouseClick, false],
])('after a tap or click has started a request, %s', (_, first, second, expected) => {
  isIgnored(first)
  ignoreSecondTapOfDoubleTap()
  expect(isIgnored(second)).toBe(expected)
})
