import type { ChartLook } from './chartLook'
import { fontOf } from './index'

/** Height of a text line, as a multiple of the font size. */
export const lineHeight = 1.3

interface AxisLabel {
  at: number
  lines: string[]
  px: number
  /** Centre of the text. */
  x: number
  y: number
  reach: number
  rise: number
}

/**
 * Places a label at each axis of a radar chart, so that no labels overlap. `wordings` contains the labels in several
 * lengths, the longest first. The first wording that fits is used. If none fits, the font becomes smaller.
 */
export function axisNames(context: CanvasRenderingContext2D, wordings: readonly string[][][], radius: number, style: ChartLook): AxisLabel[] {
  let labels: AxisLabel[] = []
  for (const scale of [1, 0.9, 0.8, 0.7, 0.6, 0.5]) {
    for (const texts of wordings) {
      labels = placeLabels(context, texts, radius, { ...style, px: style.px * scale })
      if (labels.every(({ x, y, reach: halfWidth, rise: halfHeight }) => x >= halfWidth && x <= style.width - halfWidth && y >= halfHeight && y <= style.height - halfHeight))
        return labels
    }
  }
  return labels
}

function placeLabels(context: CanvasRenderingContext2D, texts: string[][], radius: number, { width, height, px: fontSize, font: fontFamily, corner: freeCornerTop }: ChartLook): AxisLabel[] {
  context.font = fontOf(fontSize, fontFamily)
  const centreY = height / 2
  const labels = texts.map((lines, axisIndex): AxisLabel => {
    const halfWidth = Math.max(...lines.map(line => context.measureText(line).width)) / 2
    const halfHeight = lines.length * fontSize * lineHeight / 2
    const y = centreY - Math.cos(2 * Math.PI * axisIndex / texts.length) * (radius + fontSize / 2 + halfHeight)
    return { at: axisIndex, lines, px: fontSize, x: width / 2, y: Math.min(height - halfHeight, Math.max(halfHeight, y)), reach: halfWidth, rise: halfHeight }
  })

  // Labels exactly above or below the shape stay there. All others form a left and a right column.
  const isVertical = ({ at: axisIndex }: AxisLabel) => axisIndex * 2 % texts.length === 0
  const verticalLabels = labels.filter(isVertical)
  const getColumn = (side: -1 | 1) => labels.filter(label => !isVertical(label) && (label.at * 2 < texts.length) === (side < 0)).sort((a, b) => a.y - b.y)
  for (const side of [-1, 1] as const) {
    const column = getColumn(side)
    column.forEach((label, i) => {
      const above = column[i - 1]
      if (above)
        label.y = Math.max(label.y, above.y + above.rise + label.rise)
    })
    let bottom = side < 0 && freeCornerTop ? freeCornerTop : height
    for (const label of column.reverse()) {
      label.y = Math.min(label.y, bottom - label.rise)
      bottom = label.y - label.rise
      // Move the label as close to the centre as possible without touching the shape or other labels.
      const distanceY = Math.max(0, Math.abs(label.y - centreY) - label.rise)
      const shapeHalfWidth = Math.sqrt(Math.max(0, (radius + fontSize) ** 2 - distanceY ** 2))
      const besideVertical = verticalLabels.filter(other => Math.abs(other.y - label.y) < other.rise + label.rise).map(other => other.reach + fontSize / 2)
      label.x += side * (Math.max(shapeHalfWidth, ...besideVertical) + label.reach)
    }
  }
  return labels
}
