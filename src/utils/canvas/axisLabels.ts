import type { ChartStyle } from './chartStyle'
import { sortBy } from 'es-toolkit'
import { toCanvasFont } from './index'

/** Height of a text line, as a multiple of the font size. */
export const lineHeight = 1.3

/** A label whose vertical position is known. Its horizontal position depends on it. */
interface MeasuredLabel {
  axisIndex: number
  lines: string[]
  fontSize: number
  /** Vertical centre of the text. */
  y: number
  halfWidth: number
  halfHeight: number
}

/** `x` is the horizontal centre of the text. */
export interface AxisLabel extends MeasuredLabel { x: number }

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
  const { width, height, freeCornerTop = height } = style
  const measuredLabels = measureLabels(context, texts, radius, style)

  // The axes are numbered counterclockwise, from the top. A label exactly above or below the shape stays there. All
  // others form a left and a right column.
  const bottomAxis = texts.length / 2
  const verticalLabels = measuredLabels.filter(({ axisIndex }) => axisIndex === 0 || axisIndex === bottomAxis)
  const leftLabels = measuredLabels.filter(({ axisIndex }) => axisIndex > 0 && axisIndex < bottomAxis)
  const rightLabels = measuredLabels.filter(({ axisIndex }) => axisIndex > bottomAxis)

  const centreX = width / 2
  const getDistance = (label: MeasuredLabel) => getDistanceFromCentre(label, verticalLabels, height / 2, radius)
  const labels = [
    ...verticalLabels.map(label => ({ ...label, x: centreX })),
    ...separateLabels(leftLabels, freeCornerTop).map(label => ({ ...label, x: centreX - getDistance(label) })),
    ...separateLabels(rightLabels, height).map(label => ({ ...label, x: centreX + getDistance(label) })),
  ]
  return sortBy(labels, ['axisIndex'])
}

/** Measures the labels, and places each at the height of its axis end. Labels can still overlap. */
function measureLabels(context: CanvasRenderingContext2D, texts: string[][], radius: number, style: ChartStyle): MeasuredLabel[] {
  const { height, fontSize, fontFamily } = style
  context.font = toCanvasFont(fontSize, fontFamily)
  return texts.map((lines, axisIndex) => {
    const lineWidths = lines.map(line => context.measureText(line).width)
    const halfWidth = Math.max(...lineWidths) / 2
    const halfHeight = lines.length * fontSize * lineHeight / 2
    const angle = 2 * Math.PI * axisIndex / texts.length
    const axisEnd = height / 2 - Math.cos(angle) * (radius + fontSize / 2 + halfHeight)
    const y = Math.min(height - halfHeight, Math.max(halfHeight, axisEnd))
    return { axisIndex, lines, fontSize, y, halfWidth, halfHeight }
  })
}

/** Moves the labels of a column up or down, so that they don't overlap and the lowest label ends above `bottom`. */
function separateLabels(column: readonly MeasuredLabel[], bottom: number): MeasuredLabel[] {
  const labelsFromTop = moveDownIfOverlapping(sortBy(column, ['y']))
  return moveUpIfOverlapping(labelsFromTop.reverse(), bottom)
}

/** Moves each label down until it is below the previous label. */
function moveDownIfOverlapping(labelsFromTop: readonly MeasuredLabel[]): MeasuredLabel[] {
  const movedLabels: MeasuredLabel[] = []
  let freeTop = 0
  for (const label of labelsFromTop) {
    const y = Math.max(label.y, freeTop + label.halfHeight)
    movedLabels.push({ ...label, y })
    freeTop = y + label.halfHeight
  }
  return movedLabels
}

/** Moves each label up until it is above `bottom` and above the previous label. */
function moveUpIfOverlapping(labelsFromBottom: readonly MeasuredLabel[], bottom: number): MeasuredLabel[] {
  const movedLabels: MeasuredLabel[] = []
  let freeBottom = bottom
  for (const label of labelsFromBottom) {
    const y = Math.min(label.y, freeBottom - label.halfHeight)
    movedLabels.push({ ...label, y })
    freeBottom = y - label.halfHeight
  }
  return movedLabels
}

/** Returns how close a label can be to the centre without touching the shape, or the labels above and below it. */
function getDistanceFromCentre(label: MeasuredLabel, verticalLabels: MeasuredLabel[], centreY: number, radius: number): number {
  const { y, halfWidth, halfHeight, fontSize } = label
  const distanceY = Math.max(0, Math.abs(y - centreY) - halfHeight)
  const shapeHalfWidth = Math.sqrt(Math.max(0, (radius + fontSize) ** 2 - distanceY ** 2))
  const neighbours = verticalLabels.filter(other => Math.abs(other.y - y) < other.halfHeight + halfHeight)
  const neighbourHalfWidths = neighbours.map(other => other.halfWidth + fontSize / 2)
  return Math.max(shapeHalfWidth, ...neighbourHalfWidths) + halfWidth
}
