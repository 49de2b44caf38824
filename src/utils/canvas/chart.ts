/** Draws the accuracy chart of a homework: a radar chart, or a bar chart if there are only one or two tasks. */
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
  return rows.at(Math.round(Math.atan2(-dx, -dy) / (2 * Math.PI) * rows.length))
}

function drawRadar(context: CanvasRenderingContext2D, rows: readonly RadarRow[], style: ChartStyle): void {
  const { width, height, trackColour, fontSize } = style
  const radius = getRadius(style)
  const [x, y] = [width / 2, height / 2]
  const directions = rows.map((_, axis) => {
    const angle = 2 * Math.PI * axis / rows.length
    return [-Math.sin(angle), -Math.cos(angle)] as const
  })
  /** Creates a shape with one corner on each axis. `getDistance`: distance from the centre, 1 = full radius. */
  const createPolygon = (getDistance: (axis: number) => number) => {
    const path = new Path2D()
    directions.forEach(([dx, dy], axis) => path.lineTo(x + dx * radius * getDistance(axis), y + dy * radius * getDistance(axis)))
    path.closePath()
    return path
  }

  context.fillStyle = trackColour
  context.fill(createPolygon(() => 1))
  context.strokeStyle = '#fff'
  context.lineWidth = fontSize / 12
  for (let ring = 1; ring <= 8; ring++)
    context.stroke(createPolygon(() => ring / 8))
  for (const [dx, dy] of directions)
    context.stroke(new Path2D(`M${x} ${y}L${x + dx * radius} ${y + dy * radius}`))

  // The centre is -50 and not 0, so that the shape is visible even if all values are 0.
  const resultShape = createPolygon(axis => (Number(rows[axis]!.value) + 50) / 150)
  context.globalAlpha = 0.6
  context.fillStyle = palette.chosen
  context.fill(resultShape)
  context.globalAlpha = 1
  context.strokeStyle = palette.chosen
  context.lineWidth = fontSize / 6
  context.stroke(resultShape)

  for (const label of placeAxisLabels(context, labelWordings.map(getLines => rows.map(getLines)), radius, style)) {
    const [dx, dy] = directions[label.axisIndex]!
    // A line connects each label with its axis, because the label may be some distance away.
    context.strokeStyle = trackColour
    const side = Math.sign(label.x - x)
    const lineEnd = side ? [label.x - side * label.halfWidth, label.y] : [label.x, label.y - Math.sign(label.y - y) * label.halfHeight]
    context.stroke(new Path2D(`M${x + dx * radius} ${y + dy * radius}L${lineEnd.join(' ')}`))
    drawCentredText(context, label.lines, label.x, label.y, { ...style, fontSize: label.fontSize })
  }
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
    const percent = Number(row.value)
    const drawBar = (colour: string, barHeight: number) => {
      context.fillStyle = colour
      const [halfWidth, barTop, cornerRadius] = [barWidth / 2, bottom - barHeight, Math.min(fontSize, barWidth / 2, barHeight)]
      context.beginPath()
      context.moveTo(x - halfWidth, bottom)
      context.arcTo(x - halfWidth, barTop, x, barTop, cornerRadius)
      context.arcTo(x + halfWidth, barTop, x + halfWidth, bottom, cornerRadius)
      context.lineTo(x + halfWidth, bottom)
      context.fill()
    }
    drawBar(trackColour, toHeight(100))
    drawBar(palette.chosen, toHeight(percent))
    drawCentredText(context, [row.value], x, bottom - toHeight(percent) - fontSize, { ...style, fontSize: fontSize * 1.2 })
    drawCentredText(context, getChartLabelLines(row), x, bottom + fontSize * 2.5, style)
  })
}
