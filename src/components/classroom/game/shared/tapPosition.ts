import type { Position, TapTarget } from './room'
import { roomWidth } from './roomLayout'

/**
 * Returns the position in the room at which a tap target was clicked. `click` is the event of the HTML button above the
 * tap target. `canvasWidth` is in CSS pixels.
 */
export function getTapPosition(target: TapTarget, click: MouseEvent, canvasWidth: number): Position {
  // `detail` is 0 if a keyboard was used. Then the position is the centre of the tap target.
  if (click.detail === 0)
    return target
  const { offsetWidth, offsetHeight } = click.currentTarget as HTMLElement
  const pixelsPerUnit = canvasWidth / roomWidth
  // `clientX` and `clientY` would be wrong here, because on a phone the game can be rotated by 90°.
  return {
    x: target.x + (click.offsetX - offsetWidth / 2) / pixelsPerUnit,
    y: target.y + (click.offsetY - offsetHeight / 2) / pixelsPerUnit,
  }
}
