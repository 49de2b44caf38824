/** Signs that several pictures share, as path texts in a square of 48 by 48. */
import { box, ellipse, polygon } from './shape'

export function gear(x: number, y: number, radius: number, teeth = 8) {
  return polygon(Array.from({ length: teeth * 4 }, (_, i) => {
    const r = i % 4 < 2 ? radius : radius * 0.76
    const angle = (i - 0.5) * Math.PI / teeth / 2 + (i % 2 ? 0.03 : -0.03)
    return [x + r * Math.cos(angle), y + r * Math.sin(angle)] as const
  }))
}

export const signs = {
  home: `M24 6L44 23Q45 27 41 27H39V40Q39 43 36 43H12Q9 43 9 40V27H7Q3 27 4 23Z`,
  door: box(19, 28, 10, 15, 4),
  plane: 'M4 25L42 6Q45 5 44 9L35 39Q34 42 31 40L22 33L16 41Q13 43 13 39V29Z',
  person: `${ellipse(24, 15, 10)}M6 42Q7 27 24 27Q41 27 42 42Q42 44 40 44H8Q6 44 6 42Z`,
  group: `${ellipse(12, 18, 6.5)}${ellipse(36, 18, 6.5)}M1 37Q2 26 12 26Q22 26 23 37ZM25 37Q26 26 36 26Q46 26 47 37Z`,
  leader: `${ellipse(24, 16, 8)}M10 42Q11 26 24 26Q37 26 38 42Q38 43 37 43H11Q10 43 10 42Z`,
  sheet: box(8, 7, 32, 37, 5),
  clip: box(16, 3, 16, 9, 4),
}
