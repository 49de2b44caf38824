/** Draws the accuracy chart of a homework: a radar chart, or a bar chart if there are only one or two tasks. */
import type { AxisLabel } from './axisLabels'
import type { ChartStyle } from './chartStyle'
import { palette } from '@/config/palette'
import { lineHeight, placeAxisLabels } from './axisLabels'
import { toCanvasFont } from './index'

export interface RadarRow {
  /** Name of the task, in one or two lines. */
  label: string
  /** Accuracy in percent, a whole number without the percent sign. */
  value: string
}

export const getChartLabelLines = ({ label, value }: RadarRow): string[] => [...label.split('\n'), `正确率：${value}%`]

/** Returns all characters of the chart, so that their font can be loaded before drawing. */
export const getChartCharacters = (rows: readonly RadarRow[]): string => `${rows.flatMap(getChartLabelLines).join('')}0123456789`

export function drawAccuracyChart(context: CanvasRenderingContext2D, rows: readonly RadarRow[], style: ChartStyle): void {
  context.lineJoin = 'round'
  if (rows.length > 2)
    drawRadar(context, rows, style)
  else
    drawBars(context, rows, style)
}

/** Draws lines of text. `x` and `y` are the centre of the whole text. */
function drawCentredText(context: CanvasRenderingContext2D, lines: string[], x: number, y: number, { textColour, fontSize, fontFamily }: ChartStyle): void {
  context.font = toCanvasFont(fontSize, fontFamily)
  context.fillStyle = textColour
  context.textAlign = 'center'
  context.textBaseline = 'middle'
  lines.forEach((line, index) => context.fillText(line, x, y + (index - (lines.length - 1) / 2) * fontSize * lineHeight))
}

/** Alternative texts of an axis label, from the longest to the shortest. */
const labelWordings: ((row: RadarRow) => string[])[] = [
  getChartLabelLines,
  ({ label, value }) => [label.replaceAll('\n', ' · '), `正确率：${value}%`],
  ({ label, value }) => [`${label.replaceAll('\n', ' · ')} ${value}%`],
]

/** Returns the radius of a radar chart. Leaves space for three lines of text above the shape. */
const getRadius = ({ width, height, fontSize }: ChartStyle) => Math.min(0.66 * Math.min(width, height) / 2, height / 2 - 3 * lineHeight * fontSize)

/** Returns the task whose axis is closest to a point, or undefined outside the radar shape and on a bar chart. */
export function findChartRowAtPoint(rows: readonly RadarRow[], style: ChartStyle, x: number, y: number): RadarRow | undefined {
  const [dx, dy] = [x - style.width / 2, y - style.height / 2]
  if (rows.length < 3 || Math.hypot(dx, dy) > getRadius(style))
    return undefined
  // The axes on the right have negative numbers, which `at` counts from the end of the list.
  const axisIndex = Math.round(Math.atan2(-dx, -dy) / (2 * Math.PI) * rows.length)
  return rows.at(axisIndex)
}

function drawRadar(context: CanvasRenderingContext2D, rows: readonly RadarRow[], style: ChartStyle): void {
  drawRadarGrid(context, rows, style)
  drawRadarResult(context, rows, style)
  drawRadarLabels(context, rows, style)
}

/**
 * Returns a point on an axis of a radar chart. The axes are numbered counterclockwise, from the top. `distance` is the
 * distance from the centre, 1 = full radius.
 */
function getAxisPoint(axisIndex: number, axisCount: number, distance: number, style: ChartStyle): [x: number, y: number] {
  const angle = 2 * Math.PI * axisIndex / axisCount
  const radius = getRadius(style)
  return [style.width / 2 - Math.sin(angle) * radius * distance, style.height / 2 - Math.cos(angle) * radius * distance]
}

/** Creates a shape with one corner on each axis. `distances` contains the distance of each corner from the centre. */
function createPolygon(distances: number[], style: ChartStyle): Path2D {
  const path = new Path2D()
  distances.forEach((distance, axisIndex) => path.lineTo(...getAxisPoint(axisIndex, distances.length, distance, style)))
  path.closePath()
  return path
}

function drawRadarGrid(context: CanvasRenderingContext2D, rows: readonly RadarRow[], style: ChartStyle): void {
  context.fillStyle = style.trackColour
  context.fill(createPolygon(rows.map(() => 1), style))
  context.strokeStyle = '#fff'
  context.lineWidth = style.fontSize / 12
  for (let ring = 1; ring <= 8; ring++)
    context.stroke(createPolygon(rows.map(() => ring / 8), style))
  rows.forEach((_, axisIndex) => {
    const [x, y] = getAxisPoint(axisIndex, rows.length, 1, style)
    context.stroke(new Path2D(`M${style.width / 2} ${style.height / 2}L${x} ${y}`))
  })
}

function drawRadarResult(context: CanvasRenderingContext2D, rows: readonly RadarRow[], style: ChartStyle): void {
  // The centre is -50 and not 0, so that the shape is visible even if all values are 0.
  const resultShape = createPolygon(rows.map(({ value }) => (Number(value) + 50) / 150), style)
  context.globalAlpha = 0.6
  context.fillStyle = palette.chosen
  context.fill(resultShape)
  context.globalAlpha = 1
  context.strokeStyle = palette.chosen
  context.lineWidth = style.fontSize / 6
  context.stroke(resultShape)
}

/** Draws the labels, and a line from each label to its axis, because the label may be some distance away. */
function drawRadarLabels(context: CanvasRenderingContext2D, rows: readonly RadarRow[], style: ChartStyle): void {
  const wordings = labelWordings.map(getLines => rows.map(getLines))
  context.strokeStyle = style.trackColour
  context.lineWidth = style.fontSize / 6
  for (const label of placeAxisLabels(context, wordings, getRadius(style), style)) {
    const [axisX, axisY] = getAxisPoint(label.axisIndex, rows.length, 1, style)
    const [labelX, labelY] = getInnerEdge(label, style)
    context.stroke(new Path2D(`M${axisX} ${axisY}L${labelX} ${labelY}`))
    drawCentredText(context, label.lines, label.x, label.y, { ...style, fontSize: label.fontSize })
  }
}

/** Returns the middle of the label's edge that faces the centre of the chart. */
function getInnerEdge({ x, y, halfWidth, halfHeight }: AxisLabel, { width, height }: ChartStyle): [x: number, y: number] {
  const horizontalSide = Math.sign(x - width / 2)
  const verticalSide = Math.sign(y - height / 2)
  return horizontalSide ? [x - horizontalSide * halfWidth, y] : [x, y - verticalSide * halfHeight]
}

function drawBars(context: CanvasRenderingContext2D, rows: readonly RadarRow[], style: ChartStyle): void {
  const { width, height, textColour, trackColour, fontSize } = style
  const left = fontSize * 4
  const right = width - fontSize * 2
  const top = fontSize * 4
  const bottom = height - fontSize * 5
  // The canvas may have no height while the user rotates the device.
  if (bottom <= top)
    return
  const columnWidth = (right - left) / rows.length
  // The height limits the width, so that bars on a wide page aren't wider than tall.
  const barWidth = Math.min(columnWidth * 0.3, (bottom - top) * 0.6)
  const toHeight = (percent: number) => (bottom - top) * percent / 100

  context.lineWidth = fontSize / 12
  for (let percent = 0; percent <= 100; percent += 20) {
    const y = bottom - toHeight(percent)
    context.strokeStyle = percent ? trackColour : textColour
    context.stroke(new Path2D(`M${left} ${y}H${right}`))
    drawCentredText(context, [String(percent)], left - fontSize * 1.5, y, style)
  }
  context.strokeStyle = textColour
  context.stroke(new Path2D(`M${left} ${top}V${bottom}`))

  rows.forEach((row, index) => {
    const x = left + columnWidth * (index + 0.5)
    const barHeight = toHeight(Number(row.value))
    drawBar(context, trackColour, { x, bottom, width: barWidth, height: toHeight(100) }, fontSize)
    drawBar(context, palette.chosen, { x, bottom, width: barWidth, height: barHeight }, fontSize)
    drawCentredText(context, [row.value], x, bottom - barHeight - fontSize, { ...style, fontSize: fontSize * 1.2 })
    drawCentredText(context, getChartLabelLines(row), x, bottom + fontSize * 2.5, style)
  })
}

/** `x` is the horizontal centre. */
interface Bar { x: number, bottom: number, width: number, height: number }

/** Draws a bar with rounded upper corners. On a small bar, their radius is less than `maxCornerRadius`. */
function drawBar(context: CanvasRenderingContext2D, colour: string, { x, bottom, width, height }: Bar, maxCornerRadius: number): void {
  const [left, right, top] = [x - width / 2, x + width / 2, bottom - height]
  const cornerRadius = Math.min(maxCornerRadius, width / 2, height)
  context.fillStyle = colour
  context.beginPath()
  context.moveTo(left, bottom)
  context.arcTo(left, top, x, top, cornerRadius)
  context.arcTo(right, top, right, bottom, cornerRadius)
  context.lineTo(right, bottom)
  context.fill()
}
