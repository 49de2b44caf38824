/** Creates SVG paths and SVG elements as text. */
import { createHash } from 'node:crypto'
import { darker, lighter, outline } from './colour'

export type Point = readonly [x: number, y: number]

/** Rounds to two decimals, because more decimals would only make the SVG text longer. */
export const n = (value: number): string => String(Math.round(value * 100) / 100)

export function ellipse(x: number, y: number, radiusX: number, radiusY = radiusX): string {
  return `M${n(x - radiusX)} ${n(y)}a${n(radiusX)} ${n(radiusY)} 0 1 1 ${n(2 * radiusX)} 0a${n(radiusX)} ${n(radiusY)} 0 1 1 ${n(-2 * radiusX)} 0Z`
}

export function box(x: number, y: number, width: number, height: number, cornerRadius = 0): string {
  const r = Math.min(cornerRadius, width / 2, height / 2)
  const arc = (dx: number, dy: number) => `a${n(r)} ${n(r)} 0 0 1 ${n(dx * r)} ${n(dy * r)}`
  return `M${n(x + r)} ${n(y)}h${n(width - 2 * r)}${arc(1, 1)}v${n(height - 2 * r)}${arc(-1, 1)}h${n(2 * r - width)}${arc(-1, -1)}v${n(2 * r - height)}${arc(1, -1)}Z`
}

/** Returns a smooth open curve through all points. */
export function curve(points: readonly Point[]): string {
  const tension = 0.18
  const getPoint = (i: number) => points[Math.min(points.length - 1, Math.max(0, i))]!
  let path = `M${n(points[0]![0])} ${n(points[0]![1])}`
  for (let i = 0; i < points.length - 1; i++) {
    const [before, from, to, after] = [getPoint(i - 1), getPoint(i), getPoint(i + 1), getPoint(i + 2)]
    path += `C${n(from[0] + (to[0] - before[0]) * tension)} ${n(from[1] + (to[1] - before[1]) * tension)} ${
      n(to[0] - (after[0] - from[0]) * tension)} ${n(to[1] - (after[1] - from[1]) * tension)} ${n(to[0])} ${n(to[1])}`
  }
  return path
}

export function polygon(points: readonly Point[]): string {
  return `M${points.map(([x, y]) => `${n(x)} ${n(y)}`).join('L')}Z`
}

export function star(x: number, y: number, radius: number, tips = 5, innerRadiusRatio = 0.52): string {
  return polygon(Array.from({ length: tips * 2 }, (_, i) => {
    const r = i % 2 ? radius * innerRadiusRatio : radius
    const angle = Math.PI * (i / tips - 0.5)
    return [x + r * Math.cos(angle), y + r * Math.sin(angle)] as const
  }))
}

export function heart(x: number, y: number, size: number): string {
  const point = (dx: number, dy: number) => `${n(x + dx * size)} ${n(y + dy * size)}`
  return `M${point(0, 0.46)}C${point(-0.2, 0.3)} ${point(-0.52, 0.1)} ${point(-0.52, -0.18)}C${point(-0.52, -0.48)} ${point(-0.14, -0.54)} ${point(0, -0.24)}C${point(0.14, -0.54)} ${point(0.52, -0.48)} ${point(0.52, -0.18)}C${point(0.52, 0.1)} ${point(0.2, 0.3)} ${point(0, 0.46)}Z`
}

/**
 * Creates an id that depends only on the content. So the same element can occur several times in one picture, and
 * different elements never use the same id.
 */
const createId = (prefix: string, content: string) => prefix + createHash('md5').update(content).digest('hex').slice(0, 8)

/** Joins SVG elements. Later elements are drawn above earlier elements. */
export const group = (...elements: string[]): string => elements.join('')

export interface Paint {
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
export function solid(path: string, fill: string, { line = 3, shade = 6, light = shade / 2 }: Paint = {}): string {
  const fillWithOffset = (offset: number, colour: string) =>
    `<path d="${path}" fill="${colour}"${offset ? ` transform="translate(${n(offset)} ${n(offset * 1.15)})"` : ''}/>`
  const outlineElement = `<path d="${path}" fill="none" stroke="${outline(fill)}" stroke-width="${n(line * 2)}" stroke-linejoin="round"/>`
  return group(
    line ? outlineElement : '',
    clip(path, group(fillWithOffset(0, darker(fill)), fillWithOffset(-shade, lighter(fill)), fillWithOffset(light - shade, fill))),
  )
}

/** Shows only the part of the elements that is inside the path. */
export function clip(path: string, elements: string): string {
  const id = createId('c', path)
  return `<clipPath id="${id}"><path d="${path}"/></clipPath><g clip-path="url(#${id})">${elements}</g>`
}

/** Fills a path with one colour, without an outline. */
export function flat(path: string, colour: string, opacity = 1): string {
  return `<path d="${path}" fill="${colour}"${opacity < 1 ? ` opacity="${opacity}"` : ''}/>`
}

export function stroke(path: string, colour: string, width: number, opacity = 1): string {
  return `<path d="${path}" fill="none" stroke="${colour}" stroke-width="${n(width)}" stroke-linecap="round" stroke-linejoin="round"${opacity < 1 ? ` opacity="${opacity}"` : ''}/>`
}

/** Draws a line with a darker outline, for example a rod or a rope. */
export function rail(path: string, colour: string, width: number, outlineWidth = 4): string {
  return stroke(path, outline(colour), width + 2 * outlineWidth) + stroke(path, colour, width)
}

/** Moves elements from 0, 0 to the position x, y, and can scale and rotate them. */
export function at(x: number, y: number, scale: number, elements: string, degrees = 0): string {
  return `<g transform="translate(${n(x)} ${n(y)})${degrees ? ` rotate(${n(degrees)})` : ''}${scale === 1 ? '' : ` scale(${n(scale)})`}">${elements}</g>`
}

/**
 * Draws a string between two points, with ornaments such as lamps or flags. The middle of the string hangs down by
 * `sag`.
 */
export function garland([x, y]: Point, [toX, toY]: Point, sag: number, colour: string, ornaments: readonly string[]): string {
  return group(
    stroke(`M${x} ${y}Q${n((x + toX) / 2)} ${n((y + toY) / 2 + sag * 2)} ${toX} ${toY}`, colour, 3),
    ...ornaments.map((ornament, i) => {
      const position = (i + 0.5) / ornaments.length
      return at(x + (toX - x) * position, y + (toY - y) * position + sag * 4 * position * (1 - position), 1, ornament)
    }),
  )
}

/** Mirrors elements horizontally at x = 0. */
export const mirrored = (elements: string): string => `<g transform="scale(-1 1)">${elements}</g>`

/** Draws elements twice: as they are, and mirrored at x = 0. For example, the right ear and the left ear. */
export const both = (elements: string): string => group(elements, mirrored(elements))

/**
 * Fills a path with a gradient from top to bottom, or from the centre outwards if `isRadial` is true. A colour can end
 * with its opacity, such as #FFFFFF80.
 */
export function blend(path: string, colours: readonly string[], isRadial = false): string {
  const id = createId('g', path + colours)
  const gradientTag = isRadial ? 'radialGradient' : 'linearGradient'
  const stops = colours.map((colour, i) =>
    `<stop offset="${n(i / (colours.length - 1))}" stop-color="${colour.slice(0, 7)}"${colour.length > 7 ? ` stop-opacity="${n(Number.parseInt(colour.slice(7), 16) / 255)}"` : ''}/>`).join('')
  return `<${gradientTag} id="${id}"${isRadial ? '' : ' x1="0" y1="0" x2="0" y2="1"'}>${stops}</${gradientTag}><path d="${path}" fill="url(#${id})"/>`
}
