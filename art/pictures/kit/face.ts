import { palette } from '@/config/palette'
import { at, ellipse, flat, group, stroke } from './shape'

/** Two dots and a smile, the face of everything that lives here. */
export function face(x: number, y: number, size: number, cheeks = '#FF9C8F') {
  return at(x, y, size, group(
    flat(ellipse(-10, 0, 2.6, 3.1) + ellipse(10, 0, 2.6, 3.1), palette.ink),
    stroke('M-5 6Q0 11 5 6', palette.ink, 2.2),
    flat(ellipse(-16, 6, 4, 2.8) + ellipse(16, 6, 4, 2.8), cheeks, 0.7),
  ))
}
