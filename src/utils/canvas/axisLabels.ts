import type { ChartStyle } from './chartStyle'
import { toCanvasFont } from './index'

/** Height of a text line, as a multiple of the font size. */
export const lineHeight = 1.3

interface AxisLabel {
  axisIndex: number
  lines: string[]
  fontSize: number
  /** Centre of the text. */
  x: number
  y: number
  halfWidth: number
  halfHeight: number
}

/**
 * Places a label at each axis of a radar chart, so that no labels overlap. `wordings` contains the labels in several
 * lengths, the longest first. The first wording that fits is used. If none fits, the font becomes smaller.
 */
export function placeAxisLabels(context: CanvasRenderingContext2D, wordings: readonly string[][][], radius: number, style: ChartStyle): AxisLabel[] {
  let labels: AxisLabel[] = []
  for (const scale of [1, 0.9, 0.8, 0.7, 0.6, 0.5]) {
    for (const texts of wordings) {
      labels = placeLabels(context, texts, radius, { ...style, fontSize: style.fontSize * scale })
      if (labels.every(({ x, y, halfWidth, halfHeight }) => x >= halfWidth && x <= style.width - halfWidth && y >= halfHeight && y <= style.height - halfHeight))
        return labels
    }
  }
  return labels
}

function placeLabels(context: CanvasRenderingContext2D, texts: string[][], radius: number, { width, height, fontSize, fontFamily, freeCornerTop }: ChartStyle): AxisLabel[] {
  context.font = toCanvasFont(fontSize, fontFamily)
  const centreY = height / 2
  const labels = texts.map((lines, axisIndex): AxisLabel => {
    const halfWidth = Math.max(...lines.map(line => context.measureText(line).width)) / 2
    const halfHeight = lines.length * fontSize * lineHeight / 2
    const y = centreY - Math.cos(2 * Math.PI * axisIndex / texts.length) * (radius + fontSize / 2 + halfHeight)
    return { axisIndex, lines, fontSize, x: width / 2, y: Math.min(height - halfHeight, Math.max(halfHeight, y)), halfWidth, halfHeight }
  })

  // Labels exactly above or below the shape stay there. All others form a left and a right column.
  const isVertical = ({ axisIndex }: AxisLabel) => axisIndex * 2 % texts.length === 0
  const verticalLabels = labels.filter(isVertical)
  const getColumn = (side: -1 | 1) => labels.filter(label => !isVertical(label) && (label.axisIndex * 2 < texts.length) === (side < 0)).sort((a, b) => a.y - b.y)
  for (const side of [-1, 1] as const) {
    const column = getColumn(side)
    column.forEach((label, i) => {
      const above = column[i - 1]
      if (above)
        label.y = Math.max(label.y, above.y + above.halfHeight + label.halfHeight)
    })
    let bottom = side < 0 && freeCornerTop ? freeCornerTop : height
    for (const label of column.reverse()) {
      label.y = Math.min(label.y, bottom - label.halfHeight)
      bottom = label.y - label.halfHeight
      // Move the label as close to the centre as possible without touching the shape, or the labels above and below it.
      const distanceY = Math.max(0, Math.abs(label.y - centreY) - label.halfHeight)
      const shapeHalfWidth = Math.sqrt(Math.max(0, (radius + fontSize) ** 2 - distanceY ** 2))
      const besideVertical = verticalLabels.filter(other => Math.abs(other.y - label.y) < other.halfHeight + label.halfHeight).map(other => other.halfWidth + fontSize / 2)
      label.x += side * (Math.max(shapeHalfWidth, ...besideVertical) + label.halfWidth)
    }
  }
  return labels
}
