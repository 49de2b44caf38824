/*
 * Checks that a click on the HTML button is converted from CSS pixels to room units, and that a
 * key press gives the centre of the tap target.
 */
import type { TapTarget } from './room'
import { expect, it } from 'vitest'
import { getTapPosition } from './tapPosition'

it.each([
  ['a tap beside the centre', 1, { x: 420, y: 280 }],
  ['a key press', 0, { x: 500, y: 300 }],
])('returns the position in the room for %s', (_, detail, position) => {
  const button = { offsetWidth: 100, offsetHeight: 60 }
  // The button's centre is at (50, 30), so the click is 40 pixels left of it and 10 above. At 0.5
  // pixels per unit, x is 500 - 40 / 0.5 = 420 and y is 300 - 10 / 0.5 = 280.
  const click = { detail, offsetX: 10, offsetY: 20, currentTarget: button } as unknown as MouseEvent
  // The canvas is half as wide as the room.
  expect(getTapPosition({ x: 500, y: 300 } as TapTarget, click, 960)).toEqual(position)
})
