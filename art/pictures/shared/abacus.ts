/** Draws the beads and the frame of an abacus. All abacus pictures use these functions, so they look the same. */
import type { ShapeStyle } from './svg'
import { darkenColour, getOutlineColour, lightenColour } from './colour'
import { drawShape, fillPath, formatSvgNumber, getEllipsePath, getRectanglePath, joinElements, strokePath } from './svg'

/** Draws a bead centred on x, y. The bead has the shape of two flat cones, joined at their widest part. */
export function drawBead(x: number, y: number, width: number, height: number, colour: string, style: ShapeStyle = {}): string {
  const [w, h] = [width / 2, height / 2]
  const point = (dx: number, dy: number) => `${formatSvgNumber(x + dx * w)} ${formatSvgNumber(y + dy * h)}`
  const outlinePath = `M${point(-0.42, -1)}H${formatSvgNumber(x + 0.42 * w)}C${point(0.6, -1)} ${point(0.72, -0.7)} ${point(0.95, -0.2)}Q${point(1.02, 0)} ${point(0.95, 0.2)}C${point(0.72, 0.7)} ${point(0.6, 1)} ${point(0.42, 1)}H${formatSvgNumber(x - 0.42 * w)}C${point(-0.6, 1)} ${point(-0.72, 0.7)} ${point(-0.95, 0.2)}Q${point(-1.02, 0)} ${point(-0.95, -0.2)}C${point(-0.72, -0.7)} ${point(-0.6, -1)} ${point(-0.42, -1)}Z`
  return joinElements(
    drawShape(outlinePath, colour, { line: height / 26, shade: height / 7, light: height / 26, ...style }),
    strokePath(`M${point(-0.9, 0.02)}Q${point(0, 0.2)} ${point(0.9, 0.02)}`, darkenColour(colour, 0.16), height / 22, 0.75),
    strokePath(`M${point(-0.5, -0.62)}H${formatSvgNumber(x + 0.05 * w)}`, lightenColour(colour, 0.75), height / 9),
    fillPath(getEllipsePath(x + 0.26 * w, y - 0.62 * h, height / 18), lightenColour(colour, 0.75)),
  )
}

interface AbacusFrame {
  width: number
  /** Outer edges of the frame. */
  top: number
  bottom: number
  /** Upper and lower edge of the area in which the beads move. */
  field: readonly [top: number, bottom: number]
  beam: readonly [top: number, bottom: number]
  /** x position of each rod. */
  rods: readonly number[]
  /** Distance from the first and last rod to the side of the frame: half the width of a bead and a small gap. */
  side: number
  /** Colour of the frame. */
  wood: string
  /** Background colour behind the beads. */
  ground: string
  /** x positions of the unit points: white dots on the beam. */
  points: readonly number[]
}

export function drawAbacusFrame({ width, top, bottom, field: beadArea, beam, rods, side: sideMargin, wood: woodColour, ground: backgroundColour, points: unitPoints }: AbacusFrame): string {
  const [left, right] = [rods[0]! - sideMargin, rods.at(-1)! + sideMargin]
  const beamCentre = (beam[0] + beam[1]) / 2
  const drawRod = (x: number) => joinElements(
    fillPath(getRectanglePath(x - 5, beadArea[0], 10, beadArea[1] - beadArea[0]), getOutlineColour('#D9B98C')),
    fillPath(getRectanglePath(x - 3.5, beadArea[0], 7, beadArea[1] - beadArea[0]), '#E5C79B'),
    fillPath(getRectanglePath(x - 2.5, beadArea[0], 2, beadArea[1] - beadArea[0]), '#FBEBCF'),
  )
  const woodGrain = [top + (beadArea[0] - top) * 0.72, beadArea[1] + (bottom - beadArea[1]) * 0.4].map(y => strokePath(`M${width * 0.06} ${formatSvgNumber(y)}H${width * 0.3}M${width * 0.38} ${formatSvgNumber(y + 5)}H${width * 0.62}M${width * 0.72} ${formatSvgNumber(y)}H${width * 0.92}`, darkenColour(woodColour, 0.07), 3, 0.7)).join('')
  const halfRailWidth = Math.min(left, beadArea[0] - top, bottom - beadArea[1]) / 2
  // A wide frame has a round knob in each corner. If its upper edge has space for digits, there is a dark plate behind
  // each digit.
  const knobs = halfRailWidth < 12 ? [] : [[left / 2, (top + beadArea[0]) / 2], [width - left / 2, (top + beadArea[0]) / 2], [left / 2, (beadArea[1] + bottom) / 2], [width - left / 2, (beadArea[1] + bottom) / 2]] as const
  const plates = top === 0 && beadArea[0] > 90 ? rods.map(x => fillPath(getRectanglePath(x - 34, 3, 68, 50, 16), darkenColour(woodColour, 0.2))).join('') : ''
  return joinElements(
    drawShape(getRectanglePath(4, top + 4, width - 8, bottom - top - 8, 30), woodColour, { line: 3, shade: 9, light: 5 }),
    woodGrain,
    plates,
    fillPath(getRectanglePath(left - halfRailWidth / 2, beadArea[0] - halfRailWidth / 2, right - left + halfRailWidth, beadArea[1] - beadArea[0] + halfRailWidth, 16), darkenColour(woodColour, 0.11)),
    ...knobs.map(([x, y]) => drawShape(getEllipsePath(x, y, halfRailWidth / 2.4), '#FFD76A', { line: 2, shade: halfRailWidth / 6, light: halfRailWidth / 12 })),
    fillPath(getRectanglePath(left - 4, beadArea[0] - 4, right - left + 8, beadArea[1] - beadArea[0] + 8, 12), getOutlineColour(woodColour)),
    fillPath(getRectanglePath(left, beadArea[0], right - left, beadArea[1] - beadArea[0], 9), backgroundColour),
    fillPath(getRectanglePath(left, beadArea[0], right - left, 7, 3), darkenColour(backgroundColour, 0.09)),
    ...rods.map(drawRod),
    drawShape(getRectanglePath(left - 2, beam[0] + 2, right - left + 4, beam[1] - beam[0] - 4, 5), woodColour, { line: 2, shade: 5, light: 3 }),
    ...unitPoints.map(x => fillPath(getEllipsePath(x, beamCentre, 5), '#FFFFFF')),
  )
}

/** Draws a small abacus for decoration. Its beads show the given digits. */
export function drawToyAbacus(digits: readonly number[], beadColours: readonly string[], woodColour = '#E39A4F'): string {
  const rods = digits.map((_, i) => 40 + 46 * i)
  const width = 80 + 46 * (digits.length - 1)
  const beads = digits.flatMap((digit, i) => {
    const colour = beadColours[i % beadColours.length]!
    const earthBeadPositions = [0, 1, 2, 3].map(k => (k < digit % 5 ? 77 : 93) + 17 * k)
    return [digit >= 5 ? 48 : 32, ...earthBeadPositions].map(y => drawBead(rods[i]!, y, 42, 17, colour, { line: 1, shade: 3, light: 1 }))
  })
  return joinElements(
    drawAbacusFrame({ width, top: 0, bottom: 176, field: [22, 154], beam: [56, 68], rods, side: 25, wood: woodColour, ground: '#FFF8E3', points: [] }),
    ...beads,
  )
}
