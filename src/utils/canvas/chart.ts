/** How well a child did in each task: a radar with an axis for each, or a bar for each of one or two. */
import type { ChartLook } from './chartLook'
import { palette } from '@/config/palette'
import { axisNames, lineHeight } from './axisNames'
import { fontOf } from './index'

export interface RadarRow {
  /** Names the task, in one or two lines. */
  label: string
  /** A whole percentage. */
  value: string
}

export const linesOf = ({ label, value }: RadarRow) => [...label.split('\n'), `正确率：${value}%`]

/** Everything that the chart writes, whose font must be there before. */
export const chartText = (rows: readonly RadarRow[]) => `${rows.flatMap(linesOf).join('')}0123456789`

export function drawChart(context: CanvasRenderingContext2D, rows: readonly RadarRow[], look: ChartLook) {
  context.lineJoin = 'round'
  if (rows.length > 2)
    radar(context, rows, look)
  else
    bars(context, rows, look)
}

/** Lines of text around a middle. */
function block(context: CanvasRenderingContext2D, lines: string[], x: number, y: number, { ink, px, font }: ChartLook) {
  context.font = fontOf(px, font)
  context.fillStyle = ink
  context.textAlign = 'center'
  context.textBaseline = 'middle'
  lines.forEach((line, at) => context.fillText(line, x, y + (at - (lines.length - 1) / 2) * px * lineHeight))
}

/** What stands at an axis, from the roomiest wording to the shortest. */
const wordings: ((row: RadarRow) => string[])[] = [
  linesOf,
  ({ label, value }) => [label.replaceAll('\n', ' · '), `正确率：${value}%`],
  ({ label, value }) => [`${label.replaceAll('\n', ' · ')} ${value}%`],
]

/** Three lines of text fit above it, however low the chart is. */
const radiusOf = ({ width, height, px }: ChartLook) => Math.min(0.66 * Math.min(width, height) / 2, height / 2 - 3 * lineHeight * px)

/** The task whose axis is next to a point of a radar. */
export function rowAt(rows: readonly RadarRow[], look: ChartLook, x: number, y: number): RadarRow | undefined {
  const [right, down] = [x - look.width / 2, y - look.height / 2]
  if (rows.length < 3 || Math.hypot(right, down) > radiusOf(look))
    return undefined
  return rows.at(Math.round(Math.atan2(-right, -down) / (2 * Math.PI) * rows.length))
}

/** Axes run from -50 in the centre to 100, so that a 0 is still seen as a shape. */
function radar(context: CanvasRenderingContext2D, rows: readonly RadarRow[], look: ChartLook) {
  const { width, height, band, px } = look
  const radius = radiusOf(look)
  const [x, y] = [width / 2, height / 2]
  const directions = rows.map((_, at) => {
    const angle = 2 * Math.PI * at / rows.length
    return [-Math.sin(angle), -Math.cos(angle)] as const
  })
  const polygon = (share: (at: number) => number) => {
    const path = new Path2D()
    directions.forEach(([dx, dy], at) => path.lineTo(x + dx * radius * share(at), y + dy * radius * share(at)))
    path.closePath()
    return path
  }

  context.fillStyle = band
  context.fill(polygon(() => 1))
  context.strokeStyle = '#fff'
  context.lineWidth = px / 12
  for (let ring = 1; ring <= 8; ring++)
    context.stroke(polygon(() => ring / 8))
  for (const [dx, dy] of directions)
    context.stroke(new Path2D(`M${x} ${y}L${x + dx * radius} ${y + dy * radius}`))

  const result = polygon(at => (Number(rows[at]!.value) + 50) / 150)
  context.globalAlpha = 0.6
  context.fillStyle = palette.chosen
  context.fill(result)
  context.globalAlpha = 1
  context.strokeStyle = palette.chosen
  context.lineWidth = px / 6
  context.stroke(result)

  for (const name of axisNames(context, wordings.map(wording => rows.map(wording)), radius, look)) {
    const [dx, dy] = directions[name.at]!
    // What stands away from its axis is led to it.
    context.strokeStyle = band
    const side = Math.sign(name.x - x)
    const near = side ? [name.x - side * name.reach, name.y] : [name.x, name.y - Math.sign(name.y - y) * name.rise]
    context.stroke(new Path2D(`M${x + dx * radius} ${y + dy * radius}L${near.join(' ')}`))
    block(context, name.lines, name.x, name.y, { ...look, px: name.px })
  }
}

function bars(context: CanvasRenderingContext2D, rows: readonly RadarRow[], look: ChartLook) {
  const { width, height, ink, band, px } = look
  const left = px * 4
  const right = width - px * 2
  const top = px * 4
  const bottom = height - px * 5
  // While a device is turned, its place may have no height.
  if (bottom <= top)
    return
  const room = (right - left) / rows.length
  // They stay taller than broad, however wide the page is.
  const barWidth = Math.min(room * 0.3, (bottom - top) * 0.6)
  const heightOf = (value: number) => (bottom - top) * value / 100

  context.lineWidth = px / 12
  for (let value = 0; value <= 100; value += 20) {
    const y = bottom - heightOf(value)
    context.strokeStyle = value ? band : ink
    context.stroke(new Path2D(`M${left} ${y}H${right}`))
    block(context, [String(value)], left - px * 1.5, y, look)
  }
  context.strokeStyle = ink
  context.stroke(new Path2D(`M${left} ${top}V${bottom}`))

  rows.forEach((row, at) => {
    const x = left + room * (at + 0.5)
    const value = Number(row.value)
    const column = (colour: string, tall: number) => {
      context.fillStyle = colour
      const [side, end, round] = [barWidth / 2, bottom - tall, Math.min(px, barWidth / 2, tall)]
      context.beginPath()
      context.moveTo(x - side, bottom)
      context.arcTo(x - side, end, x, end, round)
      context.arcTo(x + side, end, x + side, bottom, round)
      context.lineTo(x + side, bottom)
      context.fill()
    }
    column(band, heightOf(100))
    column(palette.chosen, heightOf(value))
    block(context, [row.value], x, bottom - heightOf(value) - px, { ...look, px: px * 1.2 })
    block(context, linesOf(row), x, bottom + px * 2.5, look)
  })
}
