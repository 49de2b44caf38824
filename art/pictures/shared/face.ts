import { palette } from '@/config/palette'
import { fillPath, getEllipsePath, joinElements, placeAt, strokePath } from './svg'

/** Draws a simple face: two dots as eyes, a smile and red cheeks. */
export function drawFace(x: number, y: number, scale: number, cheekColour = '#FF9C8F'): string {
  return placeAt(x, y, scale, joinElements(
    fillPath(getEllipsePath(-10, 0, 2.6, 3.1) + getEllipsePath(10, 0, 2.6, 3.1), palette.ink),
    strokePath('M-5 6Q0 11 5 6', palette.ink, 2.2),
    fillPath(getEllipsePath(-16, 6, 4, 2.8) + getEllipsePath(16, 6, 4, 2.8), cheekColour, 0.7),
  ))
}
