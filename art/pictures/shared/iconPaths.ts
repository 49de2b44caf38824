/** SVG paths of icons that several pictures use. */
import { getPolygonPath } from './svg'

export function getGearPath(x: number, y: number, radius: number, teeth = 8): string {
  return getPolygonPath(Array.from({ length: teeth * 4 }, (_, i) => {
    const r = i % 4 < 2 ? radius : radius * 0.76
    const angle = (i - 0.5) * Math.PI / teeth / 2 + (i % 2 ? 0.03 : -0.03)
    return [x + r * Math.cos(angle), y + r * Math.sin(angle)] as const
  }))
}

/** Paper plane, 48 units wide and high. */
export const paperPlanePath = 'M4 25L42 6Q45 5 44 9L35 39Q34 42 31 40L22 33L16 41Q13 43 13 39V29Z'
