import type { ChartLook } from './chartLook'
import { fontOf } from './index'

/** Of texts in several lines. */
export const lineHeight = 1.3

/** By its middle, with half its width and half its height. */
interface AxisName { at: number, lines: string[], px: number, x: number, y: number, reach: number, rise: number }

/**
 * Where the names of a radar's axes stand: all of them, beside the shape and clear of each other, however many there are.
 * Each wording is a text for every axis, in lines; the first that fits is taken, and smaller letters only after the last.
 */
export function axisNames(context: CanvasRenderingContext2D, wordings: readonly string[][][], radius: number, look: ChartLook): AxisName[] {
  let names: AxisName[] = []
  for (const size of [1, 0.9, 0.8, 0.7, 0.6, 0.5]) {
    for (const texts of wordings) {
      names = placeNames(context, texts, radius, { ...look, px: look.px * size })
      if (names.every(({ x, y, reach, rise }) => x >= reach && x <= look.width - reach && y >= rise && y <= look.height - rise))
        return names
    }
  }
  return names
}

function placeNames(context: CanvasRenderingContext2D, texts: string[][], radius: number, { width, height, px, font, corner }: ChartLook): AxisName[] {
  context.font = fontOf(px, font)
  const middle = height / 2
  const names = texts.map((lines, at): AxisName => {
    const reach = Math.max(...lines.map(line => context.measureText(line).width)) / 2
    const rise = lines.length * px * lineHeight / 2
    const y = middle - Math.cos(2 * Math.PI * at / texts.length) * (radius + px / 2 + rise)
    return { at, lines, px, x: width / 2, y: Math.min(height - rise, Math.max(rise, y)), reach, rise }
  })

  const isEnd = ({ at }: AxisName) => at * 2 % texts.length === 0
  const ends = names.filter(isEnd)
  const beside = (side: -1 | 1) => names.filter(name => !isEnd(name) && (name.at * 2 < texts.length) === (side < 0)).sort((a, b) => a.y - b.y)
  for (const side of [-1, 1] as const) {
    const column = beside(side)
    column.forEach((name, i) => {
      const above = column[i - 1]
      if (above)
        name.y = Math.max(name.y, above.y + above.rise + name.rise)
    })
    let floor = side < 0 && corner ? corner : height
    for (const name of column.reverse()) {
      name.y = Math.min(name.y, floor - name.rise)
      floor = name.y - name.rise
      // As near as the shape, and the names over and under it, allow.
      const near = Math.max(0, Math.abs(name.y - middle) - name.rise)
      const shape = Math.sqrt(Math.max(0, (radius + px) ** 2 - near ** 2))
      const passed = ends.filter(end => Math.abs(end.y - name.y) < end.rise + name.rise).map(end => end.reach + px / 2)
      name.x += side * (Math.max(shape, ...passed) + name.reach)
    }
  }
  return names
}
