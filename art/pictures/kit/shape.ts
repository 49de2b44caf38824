/** Outlines as path texts, and the one way in which a body is painted. */
import { createHash } from 'node:crypto'
import { darker, lighter, outline } from './colour'

export type Point = readonly [x: number, y: number]

export const n = (value: number) => String(Math.round(value * 100) / 100)

export function ellipse(x: number, y: number, rx: number, ry = rx) {
  return `M${n(x - rx)} ${n(y)}a${n(rx)} ${n(ry)} 0 1 1 ${n(2 * rx)} 0a${n(rx)} ${n(ry)} 0 1 1 ${n(-2 * rx)} 0Z`
}

export function box(x: number, y: number, width: number, height: number, radius = 0) {
  const r = Math.min(radius, width / 2, height / 2)
  const arc = (dx: number, dy: number) => `a${n(r)} ${n(r)} 0 0 1 ${n(dx * r)} ${n(dy * r)}`
  return `M${n(x + r)} ${n(y)}h${n(width - 2 * r)}${arc(1, 1)}v${n(height - 2 * r)}${arc(-1, 1)}h${n(2 * r - width)}${arc(-1, -1)}v${n(2 * r - height)}${arc(1, -1)}Z`
}

/** A soft line through all points. */
export function curve(points: readonly Point[]) {
  const tension = 0.18
  const at = (i: number) => points[Math.min(points.length - 1, Math.max(0, i))]!
  let path = `M${n(points[0]![0])} ${n(points[0]![1])}`
  for (let i = 0; i < points.length - 1; i++) {
    const [before, from, to, after] = [at(i - 1), at(i), at(i + 1), at(i + 2)]
    path += `C${n(from[0] + (to[0] - before[0]) * tension)} ${n(from[1] + (to[1] - before[1]) * tension)} ${
      n(to[0] - (after[0] - from[0]) * tension)} ${n(to[1] - (after[1] - from[1]) * tension)} ${n(to[0])} ${n(to[1])}`
  }
  return path
}

export function polygon(points: readonly Point[]) {
  return `M${points.map(([x, y]) => `${n(x)} ${n(y)}`).join('L')}Z`
}

export function star(x: number, y: number, radius: number, tips = 5, depth = 0.52) {
  return polygon(Array.from({ length: tips * 2 }, (_, i) => {
    const r = i % 2 ? radius * depth : radius
    const angle = Math.PI * (i / tips - 0.5)
    return [x + r * Math.cos(angle), y + r * Math.sin(angle)] as const
  }))
}

export function heart(x: number, y: number, size: number) {
  const p = (dx: number, dy: number) => `${n(x + dx * size)} ${n(y + dy * size)}`
  return `M${p(0, 0.46)}C${p(-0.2, 0.3)} ${p(-0.52, 0.1)} ${p(-0.52, -0.18)}C${p(-0.52, -0.48)} ${p(-0.14, -0.54)} ${p(0, -0.24)}C${p(0.14, -0.54)} ${p(0.52, -0.48)} ${p(0.52, -0.18)}C${p(0.52, 0.1)} ${p(0.2, 0.3)} ${p(0, 0.46)}Z`
}

/** Equal definitions share a name, so parts can be repeated and combined freely. */
const idOf = (kind: string, content: string) => kind + createHash('md5').update(content).digest('hex').slice(0, 8)

/** Several parts, the later ones above. */
export const group = (...parts: string[]) => parts.join('')

export interface Paint {
  /** Width of the outline; 0 leaves it out, as for things far away. */
  line?: number
  /** Width of the shade at the lower right. */
  shade?: number
  /** Width of the light at the upper left. */
  light?: number
}

/**
 * A body as every picture here shows it: an outline in a darker tone, a shade at the lower right, light from the
 * upper left. Several circles in one path become one body, such as a cloud or the crown of a tree.
 */
export function solid(path: string, fill: string, { line = 3, shade = 6, light = shade / 2 }: Paint = {}) {
  const layer = (offset: number, colour: string) =>
    `<path d="${path}" fill="${colour}"${offset ? ` transform="translate(${n(offset)} ${n(offset * 1.15)})"` : ''}/>`
  const edge = `<path d="${path}" fill="none" stroke="${outline(fill)}" stroke-width="${n(line * 2)}" stroke-linejoin="round"/>`
  return group(
    line ? edge : '',
    clip(path, group(layer(0, darker(fill)), layer(-shade, lighter(fill)), layer(light - shade, fill))),
  )
}

/** Shows only what lies inside a shape. */
export function clip(path: string, parts: string) {
  const id = idOf('c', path)
  return `<clipPath id="${id}"><path d="${path}"/></clipPath><g clip-path="url(#${id})">${parts}</g>`
}

/** A flat shape without light or outline. */
export function flat(path: string, fill: string, opacity = 1) {
  return `<path d="${path}" fill="${fill}"${opacity < 1 ? ` opacity="${opacity}"` : ''}/>`
}

export function stroke(path: string, colour: string, width: number, opacity = 1) {
  return `<path d="${path}" fill="none" stroke="${colour}" stroke-width="${n(width)}" stroke-linecap="round" stroke-linejoin="round"${opacity < 1 ? ` opacity="${opacity}"` : ''}/>`
}

/** A rod, a rope or a hoop: a line with an outline of its own. */
export function rail(path: string, colour: string, width: number, line = 4) {
  return stroke(path, outline(colour), width + 2 * line) + stroke(path, colour, width)
}

/** Puts parts drawn around 0, 0 to their place. */
export function at(x: number, y: number, scale: number, parts: string, turn = 0) {
  return `<g transform="translate(${n(x)} ${n(y)})${turn ? ` rotate(${n(turn)})` : ''}${scale === 1 ? '' : ` scale(${n(scale)})`}">${parts}</g>`
}

/** Lamps or flags that hang on a string from one point to the other. */
export function garland([x, y]: Point, [toX, toY]: Point, sag: number, colour: string, things: readonly string[]) {
  return group(
    stroke(`M${x} ${y}Q${n((x + toX) / 2)} ${n((y + toY) / 2 + sag * 2)} ${toX} ${toY}`, colour, 3),
    ...things.map((thing, i) => {
      const t = (i + 0.5) / things.length
      return at(x + (toX - x) * t, y + (toY - y) * t + sag * 4 * t * (1 - t), 1, thing)
    }),
  )
}

export const mirrored = (parts: string) => `<g transform="scale(-1 1)">${parts}</g>`

/** A part of the right side, and its twin. */
export const both = (parts: string) => group(parts, mirrored(parts))

/** A gradient from top to bottom, or from the centre outwards, with the shape that it fills. */
export function blend(path: string, colours: readonly string[], round = false) {
  const id = idOf('g', path + colours)
  const kind = round ? 'radialGradient' : 'linearGradient'
  const stops = colours.map((colour, i) =>
    `<stop offset="${n(i / (colours.length - 1))}" stop-color="${colour.slice(0, 7)}"${colour.length > 7 ? ` stop-opacity="${n(Number.parseInt(colour.slice(7), 16) / 255)}"` : ''}/>`).join('')
  return `<${kind} id="${id}"${round ? '' : ' x1="0" y1="0" x2="0" y2="1"'}>${stops}</${kind}><path d="${path}" fill="url(#${id})"/>`
}
