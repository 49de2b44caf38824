/** The bead and the frame, drawn the same on every abacus of the product. */
import type { Paint } from './shape'
import { darker, lighter, outline } from './colour'
import { box, ellipse, flat, group, n, solid, stroke } from './shape'

/** A bead around x, y: two flat cones, base to base. */
export function bead(x: number, y: number, width: number, height: number, colour: string, paint: Paint = {}) {
  const [w, h] = [width / 2, height / 2]
  const p = (dx: number, dy: number) => `${n(x + dx * w)} ${n(y + dy * h)}`
  const body = `M${p(-0.42, -1)}H${n(x + 0.42 * w)}C${p(0.6, -1)} ${p(0.72, -0.7)} ${p(0.95, -0.2)}Q${p(1.02, 0)} ${p(0.95, 0.2)}C${p(0.72, 0.7)} ${p(0.6, 1)} ${p(0.42, 1)}H${n(x - 0.42 * w)}C${p(-0.6, 1)} ${p(-0.72, 0.7)} ${p(-0.95, 0.2)}Q${p(-1.02, 0)} ${p(-0.95, -0.2)}C${p(-0.72, -0.7)} ${p(-0.6, -1)} ${p(-0.42, -1)}Z`
  return group(
    solid(body, colour, { line: height / 26, shade: height / 7, light: height / 26, ...paint }),
    stroke(`M${p(-0.9, 0.02)}Q${p(0, 0.2)} ${p(0.9, 0.02)}`, darker(colour, 0.16), height / 22, 0.75),
    stroke(`M${p(-0.5, -0.62)}H${n(x + 0.05 * w)}`, lighter(colour, 0.75), height / 9),
    flat(ellipse(x + 0.26 * w, y - 0.62 * h, height / 18), lighter(colour, 0.75)),
  )
}

interface Frame {
  width: number
  /** Outer edges, and those of the inner field. */
  top: number
  bottom: number
  field: readonly [top: number, bottom: number]
  beam: readonly [top: number, bottom: number]
  rods: readonly number[]
  /** Half a bead and a little air, from the outer rods to the side rails. */
  side: number
  wood: string
  ground: string
  /** Rods with a dot on the beam. */
  points: readonly number[]
}

export function frame({ width, top, bottom, field, beam, rods, side, wood, ground, points }: Frame) {
  const [left, right] = [rods[0]! - side, rods.at(-1)! + side]
  const middle = (beam[0] + beam[1]) / 2
  const rod = (x: number) => group(
    flat(box(x - 5, field[0], 10, field[1] - field[0]), outline('#D9B98C')),
    flat(box(x - 3.5, field[0], 7, field[1] - field[0]), '#E5C79B'),
    flat(box(x - 2.5, field[0], 2, field[1] - field[0]), '#FBEBCF'),
  )
  const grain = [top + (field[0] - top) * 0.72, field[1] + (bottom - field[1]) * 0.4].map(y => stroke(`M${width * 0.06} ${n(y)}H${width * 0.3}M${width * 0.38} ${n(y + 5)}H${width * 0.62}M${width * 0.72} ${n(y)}H${width * 0.92}`, darker(wood, 0.07), 3, 0.7)).join('')
  const size = Math.min(left, field[0] - top, bottom - field[1]) / 2
  // Only broad rails have room for studs and, on the top one, for plates behind the digits.
  const studs = size < 12 ? [] : [[left / 2, (top + field[0]) / 2], [width - left / 2, (top + field[0]) / 2], [left / 2, (field[1] + bottom) / 2], [width - left / 2, (field[1] + bottom) / 2]] as const
  const plates = top === 0 && field[0] > 90 ? rods.map(x => flat(box(x - 34, 3, 68, 50, 16), darker(wood, 0.2))).join('') : ''
  return group(
    solid(box(4, top + 4, width - 8, bottom - top - 8, 30), wood, { line: 3, shade: 9, light: 5 }),
    grain,
    plates,
    flat(box(left - size / 2, field[0] - size / 2, right - left + size, field[1] - field[0] + size, 16), darker(wood, 0.11)),
    ...studs.map(([x, y]) => solid(ellipse(x, y, size / 2.4), '#FFD76A', { line: 2, shade: size / 6, light: size / 12 })),
    flat(box(left - 4, field[0] - 4, right - left + 8, field[1] - field[0] + 8, 12), outline(wood)),
    flat(box(left, field[0], right - left, field[1] - field[0], 9), ground),
    flat(box(left, field[0], right - left, 7, 3), darker(ground, 0.09)),
    ...rods.map(rod),
    solid(box(left - 2, beam[0] + 2, right - left + 4, beam[1] - beam[0] - 4, 5), wood, { line: 2, shade: 5, light: 3 }),
    ...points.map(x => flat(ellipse(x, middle, 5), '#FFFFFF')),
  )
}

/** A small abacus to look at: its digits stand on it as beads. */
export function toyAbacus(digits: readonly number[], colours: readonly string[], wood = '#E39A4F') {
  const rods = digits.map((_, i) => 40 + 46 * i)
  const width = 80 + 46 * (digits.length - 1)
  const beads = digits.flatMap((digit, i) => {
    const colour = colours[i % colours.length]!
    const earth = [0, 1, 2, 3].map(k => (k < digit % 5 ? 77 : 93) + 17 * k)
    return [digit >= 5 ? 48 : 32, ...earth].map(y => bead(rods[i]!, y, 42, 17, colour, { line: 1, shade: 3, light: 1 }))
  })
  return group(
    frame({ width, top: 0, bottom: 176, field: [22, 154], beam: [56, 68], rods, side: 25, wood, ground: '#FFF8E3', points: [] }),
    ...beads,
  )
}
