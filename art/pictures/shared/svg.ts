/** Creates SVG paths and SVG elements as text. */
import { createHash } from 'node:crypto'
import { darkenColour, getOutlineColour, lightenColour } from './colour'

export type Point = readonly [x: number, y: number]

/** Rounds to two decimals, because more decimals would only make the SVG text longer. */
export const formatSvgNumber = (value: number): string => String(Math.round(value * 100) / 100)

export function getEllipsePath(x: number, y: number, radiusX: number, radiusY = radiusX): string {
  return `M${formatSvgNumber(x - radiusX)} ${formatSvgNumber(y)}a${formatSvgNumber(radiusX)} ${formatSvgNumber(radiusY)} 0 1 1 ${formatSvgNumber(2 * radiusX)} 0a${formatSvgNumber(radiusX)} ${formatSvgNumber(radiusY)} 0 1 1 ${formatSvgNumber(-2 * radiusX)} 0Z`
}

export function getRectanglePath(x: number, y: number, width: number, height: number, cornerRadius = 0): string {
  const r = Math.min(cornerRadius, width / 2, height / 2)
  const arc = (dx: number, dy: number) => `a${formatSvgNumber(r)} ${formatSvgNumber(r)} 0 0 1 ${formatSvgNumber(dx * r)} ${formatSvgNumber(dy * r)}`
  return `M${formatSvgNumber(x + r)} ${formatSvgNumber(y)}h${formatSvgNumber(width - 2 * r)}${arc(1, 1)}v${formatSvgNumber(height - 2 * r)}${arc(-1, 1)}h${formatSvgNumber(2 * r - width)}${arc(-1, -1)}v${formatSvgNumber(2 * r - height)}${arc(1, -1)}Z`
}

/** Returns a smooth open curve through all points. */
export function getCurvePath(points: readonly Point[]): string {
  const tension = 0.18
  const getPoint = (i: number) => points[Math.min(points.length - 1, Math.max(0, i))]!
  let path = `M${formatSvgNumber(points[0]![0])} ${formatSvgNumber(points[0]![1])}`
  for (let i = 0; i < points.length - 1; i++) {
    const [before, from, to, after] = [getPoint(i - 1), getPoint(i), getPoint(i + 1), getPoint(i + 2)]
    path += `C${formatSvgNumber(from[0] + (to[0] - before[0]) * tension)} ${formatSvgNumber(from[1] + (to[1] - before[1]) * tension)} ${
      formatSvgNumber(to[0] - (after[0] - from[0]) * tension)} ${formatSvgNumber(to[1] - (after[1] - from[1]) * tension)} ${formatSvgNumber(to[0])} ${formatSvgNumber(to[1])}`
  }
  return path
}

export function getPolygonPath(points: readonly Point[]): string {
  return `M${points.map(([x, y]) => `${formatSvgNumber(x)} ${formatSvgNumber(y)}`).join('L')}Z`
}

export function getStarPath(x: number, y: number, radius: number, tips = 5, innerRadiusRatio = 0.52): string {
  return getPolygonPath(Array.from({ length: tips * 2 }, (_, i) => {
    const r = i % 2 ? radius * innerRadiusRatio : radius
    const angle = Math.PI * (i / tips - 0.5)
    return [x + r * Math.cos(angle), y + r * Math.sin(angle)] as const
  }))
}

export function getHeartPath(x: number, y: number, size: number): string {
  const point = (dx: number, dy: number) => `${formatSvgNumber(x + dx * size)} ${formatSvgNumber(y + dy * size)}`
  return `M${point(0, 0.46)}C${point(-0.2, 0.3)} ${point(-0.52, 0.1)} ${point(-0.52, -0.18)}C${point(-0.52, -0.48)} ${point(-0.14, -0.54)} ${point(0, -0.24)}C${point(0.14, -0.54)} ${point(0.52, -0.48)} ${point(0.52, -0.18)}C${point(0.52, 0.1)} ${point(0.2, 0.3)} ${point(0, 0.46)}Z`
}

/**
 * Creates an id that depends only on the content. So the same element can occur several times in one picture, and
 * different elements never use the same id.
 */
const createId = (prefix: string, content: string) => prefix + createHash('md5').update(content).digest('hex').slice(0, 8)

/** Joins SVG elements. Later elements are drawn above earlier elements. */
export const joinElements = (...elements: string[]): string => elements.join('')

export interface ShapeStyle {
  /** Width of the outline. 0 = no outline, for example for distant objects. */
  line?: number
  /** Width of the dark edge at the lower right. */
  shade?: number
  /** Width of the bright edge at the upper left. */
  light?: number
}

/**
 * Draws a shape with an outline, a dark edge at the lower right and a bright edge at the upper left. If the path
 * contains several overlapping circles, they are drawn as one shape, for example the crown of a tree.
 */
export function drawShape(path: string, fillColour: string, { line = 3, shade = 6, light = shade / 2 }: ShapeStyle = {}): string {
  const fillWithOffset = (offset: number, colour: string) =>
    `<path d="${path}" fill="${colour}"${offset ? ` transform="translate(${formatSvgNumber(offset)} ${formatSvgNumber(offset * 1.15)})"` : ''}/>`
  const outlineElement = `<path d="${path}" fill="none" stroke="${getOutlineColour(fillColour)}" stroke-width="${formatSvgNumber(line * 2)}" stroke-linejoin="round"/>`
  return joinElements(
    line ? outlineElement : '',
    clipToPath(path, joinElements(fillWithOffset(0, darkenColour(fillColour)), fillWithOffset(-shade, lightenColour(fillColour)), fillWithOffset(light - shade, fillColour))),
  )
}

/** Shows only the part of the elements that is inside the path. */
export function clipToPath(path: string, elements: string): string {
  const id = createId('c', path)
  return `<clipPath id="${id}"><path d="${path}"/></clipPath><g clip-path="url(#${id})">${elements}</g>`
}

/** Fills a path with one colour, without an outline. */
export function fillPath(path: string, colour: string, opacity = 1): string {
  return `<path d="${path}" fill="${colour}"${opacity < 1 ? ` opacity="${opacity}"` : ''}/>`
}

export function strokePath(path: string, colour: string, width: number, opacity = 1): string {
  return `<path d="${path}" fill="none" stroke="${colour}" stroke-width="${formatSvgNumber(width)}" stroke-linecap="round" stroke-linejoin="round"${opacity < 1 ? ` opacity="${opacity}"` : ''}/>`
}

/** Draws a line with a darker outline, for example a rod or a rope. */
export function drawOutlinedLine(path: string, colour: string, width: number, outlineWidth = 4): string {
  return strokePath(path, getOutlineColour(colour), width + 2 * outlineWidth) + strokePath(path, colour, width)
}

/** Moves elements from 0, 0 to the position x, y, and can scale and rotate them. */
export function placeAt(x: number, y: number, scale: number, elements: string, degrees = 0): string {
  return `<g transform="translate(${formatSvgNumber(x)} ${formatSvgNumber(y)})${degrees ? ` rotate(${formatSvgNumber(degrees)})` : ''}${scale === 1 ? '' : ` scale(${formatSvgNumber(scale)})`}">${elements}</g>`
}

/** Draws ornaments such as lamps or flags on a cord between two points. The middle of the cord hangs `depth` lower. */
export function drawHangingOrnaments([x, y]: Point, [toX, toY]: Point, depth: number, cordColour: string, ornaments: readonly string[]): string {
  return joinElements(
    strokePath(`M${x} ${y}Q${formatSvgNumber((x + toX) / 2)} ${formatSvgNumber((y + toY) / 2 + depth * 2)} ${toX} ${toY}`, cordColour, 3),
    ...ornaments.map((ornament, i) => {
      const position = (i + 0.5) / ornaments.length
      return placeAt(x + (toX - x) * position, y + (toY - y) * position + depth * 4 * position * (1 - position), 1, ornament)
    }),
  )
}

/** Mirrors elements horizontally at x = 0. */
export const mirrorElements = (elements: string): string => `<g transform="scale(-1 1)">${elements}</g>`

/** Draws elements twice: as they are, and mirrored at x = 0. For example, the right ear and the left ear. */
export const addMirrorImage = (elements: string): string => joinElements(elements, mirrorElements(elements))

/**
 * Fills a path with a gradient from top to bottom, or from the centre outwards if `isRadial` is true. A colour can end
 * with its opacity, such as #FFFFFF80.
 */
export function fillWithGradient(path: string, colours: readonly string[], isRadial = false): string {
  const id = createId('g', path + colours)
  const gradientTag = isRadial ? 'radialGradient' : 'linearGradient'
  const stops = colours.map((colour, i) =>
    `<stop offset="${formatSvgNumber(i / (colours.length - 1))}" stop-color="${colour.slice(0, 7)}"${colour.length > 7 ? ` stop-opacity="${formatSvgNumber(Number.parseInt(colour.slice(7), 16) / 255)}"` : ''}/>`).join('')
  return `<${gradientTag} id="${id}"${isRadial ? '' : ' x1="0" y1="0" x2="0" y2="1"'}>${stops}</${gradientTag}><path d="${path}" fill="url(#${id})"/>`
}
