/** Signs that several pictures share, as path texts. */
import { polygon } from './shape'

export function gear(x: number, y: number, radius: number, teeth = 8) {
  return polygon(Array.from({ length: teeth * 4 }, (_, i) => {
    const r = i % 4 < 2 ? radius : radius * 0.76
    const angle = (i - 0.5) * Math.PI / teeth / 2 + (i % 2 ? 0.03 : -0.03)
    return [x + r * Math.cos(angle), y + r * Math.sin(angle)] as const
  }))
}

/** A paper plane in a square of 48 by 48. */
export const paperPlane = 'M4 25L42 6Q45 5 44 9L35 39Q34 42 31 40L22 33L16 41Q13 43 13 39V29Z'
