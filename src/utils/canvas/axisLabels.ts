import type { ChartStyle } from './chartStyle'
import { partition, sortBy } from 'es-toolkit'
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
    const scaledStyle = { ...style, fontSize: style.fontSize * scale }
    for (const texts of wordings) {
      labels = placeLabels(context, texts, radius, scaledStyle)
      if (labels.every(label => isInsideChart(label, style)))
        return labels
    }
  }
  return labels
}

function isInsideChart({ x, y, halfWidth, halfHeight }: AxisLabel, { width, height }: ChartStyle): boolean {
  const fitsWidth = x >= halfWidth && x <= width - halfWidth
  const fitsHeight = y >= halfHeight && y <= height - halfHeight
  return fitsWidth && fitsHeight
}

function placeLabels(context: CanvasRenderingContext2D, texts: string[][], radius: number, style: ChartStyle): AxisLabel[] {
  const { width, height, fontSize, fontFamily, freeCornerTop = height } = style
  const [centreX, centreY] = [width / 2, height / 2]
  context.font = toCanvasFont(fontSize, fontFamily)
  const labels = texts.map((lines, axisIndex): AxisLabel => {
    const halfWidth = Math.max(...lines.map(line => context.measureText(line).width)) / 2
    const halfHeight = lines.length * fontSize * lineHeight / 2
    const axisEnd = centreY - Math.cos(2 * Math.PI * axisIndex / texts.length) * (radius + fontSize / 2 + halfHeight)
    const y = Math.min(height - halfHeight, Math.max(halfHeight, axisEnd))
    return { axisIndex, lines, fontSize, x: centreX, y, halfWidth, halfHeight }
  })

  // Labels exactly above or below the shape stay there. All others form a left and a right column.
  const [verticalLabels, sideLabels] = partition(labels, ({ axisIndex }) => axisIndex * 2 % texts.length === 0)
  const [leftLabels, rightLabels] = partition(sideLabels, ({ axisIndex }) => axisIndex * 2 < texts.length)
  const getDistance = (label: AxisLabel) => getDistanceFromCentre(label, verticalLabels, centreY, radius)
  const leftColumn = separateLabels(leftLabels, freeCornerTop).map(label => ({ ...label, x: centreX - getDistance(label) }))
  const rightColumn = separateLabels(rightLabels, height).map(label => ({ ...label, x: centreX + getDistance(label) }))
  return sortBy([...verticalLabels, ...leftColumn, ...rightColumn], ['axisIndex'])
}

/** Moves the labels of a column up or down, so that they don't overlap and the lowest label ends above `bottom`. */
function separateLabels(column: readonly AxisLabel[], bottom: number): AxisLabel[] {
  const movedDown: AxisLabel[] = []
  for (const label of sortBy(column, ['y'])) {
    const above = movedDown.at(-1)
    const y = above ? Math.max(label.y, above.y + above.halfHeight + label.halfHeight) : label.y
    movedDown.push({ ...label, y })
  }

  const movedUp: AxisLabel[] = []
  let freeBottom = bottom
  for (const label of movedDown.reverse()) {
    const y = Math.min(label.y, freeBottom - label.halfHeight)
    movedUp.push({ ...label, y })
    freeBottom = y - label.halfHeight
  }
  return movedUp
}

/** Returns how close a label can be to the centre without touching the shape, or the labels above and below it. */
function getDistanceFromCentre(label: AxisLabel, verticalLabels: AxisLabel[], centreY: number, radius: number): number {
  const { y, halfWidth, halfHeight, fontSize } = label
  const distanceY = Math.max(0, Math.abs(y - centreY) - halfHeight)
  const shapeHalfWidth = Math.sqrt(Math.max(0, (radius + fontSize) ** 2 - distanceY ** 2))
  const neighbours = verticalLabels.filter(other => Math.abs(other.y - y) < other.halfHeight + halfHeight)
  const neighbourHalfWidths = neighbours.map(other => other.halfWidth + fontSize / 2)
  return Math.max(shapeHalfWidth, ...neighbourHalfWidths) + halfWidth
}
