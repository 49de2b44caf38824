import { palette } from '@/config/palette'
import { at, ellipse, flat, group, stroke } from './shape'

/** Draws a simple face: two dots as eyes, a smile and red cheeks. */
export function face(x: number, y: number, scale: number, cheekColour = '#FF9C8F'): string {
  return at(x, y, scale, group(
    flat(ellipse(-10, 0, 2.6, 3.1) + ellipse(10, 0, 2.6, 3.1), palette.ink),
    stroke('M-5 6Q0 11 5 6', palette.ink, 2.2),
    flat(ellipse(-16, 6, 4, 2.8) + ellipse(16, 6, 4, 2.8), cheekColour, 0.7),
  ))
}
