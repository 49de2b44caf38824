/** Draws farm animals and pets. They stand, sit or swim at 0, 0. For comparison, a cow is about 100 long. */
import { palette } from '@/config/palette'
import { animalHeads } from './animalHeads'
import { darkenColour } from './colour'
import { clipToPath, drawShape, fillPath, getEllipsePath, getRectanglePath, joinElements, placeAt, strokePath } from './svg'

const smallStyle = { line: 1, shade: 4, light: 1.5 }
/**
 * The height is tied to the width, so all shadows have the same flat shape: a radius of 52 gives
 * 6.76 vertically.
 */
const drawShadow = (radiusX: number) => fillPath(getEllipsePath(2, 0, radiusX, radiusX * 0.13), '#3A4A30', 0.2)

/**
 * `positions` are the middles of the legs: -18 gives a leg from x = -23 to -13. Legs end at y = 0,
 * and `height` must reach into the body, which the callers paint afterwards to hide the upper
 * ends. An empty list gives an empty string.
 */
function drawLegs(colour: string, positions: readonly number[], height: number, hoofColour = darkenColour(colour, 0.35)) {
  return positions.map(x => joinElements(
    drawShape(getRectanglePath(x - 5, -height, 10, height, 3), colour, { line: 1, shade: 3, light: 0 }),
    fillPath(getRectanglePath(x - 5, -5, 10, 5, 2), hoofColour),
  )).join('')
}

export function drawCow(spotColour = '#6B5560'): string {
  // Used twice, as the outline of the body and as the clipping path for the spots, so both always
  // match.
  const bodyPath = 'M-30 -66H30Q46 -66 46 -46V-34Q46 -20 30 -20H-26Q-42 -20 -42 -36V-50Q-42 -66 -30 -66Z'
  // The two wide tail strokes form an outline: 5 under 3 leaves 1 unit of the darker colour on
  // each side. The darker far legs, the udder, the near legs and the body follow from back to
  // front. The spots need clipping, because the first one reaches up to y = -75 while the back is
  // at -66.
  return joinElements(
    drawShadow(52),
    strokePath('M44 -56Q58 -50 54 -26', darkenColour('#FFFFFF', 0.3), 5),
    strokePath('M44 -56Q58 -50 54 -26', '#FFFFFF', 3),
    drawShape(getEllipsePath(54, -24, 4.5, 7), spotColour, smallStyle),
    drawLegs('#E4E0E6', [-18, 24], 26),
    drawShape(getEllipsePath(20, -20, 10, 7), '#FFB8B8', smallStyle),
    drawLegs('#FFFFFF', [-30, 36], 26),
    drawShape(bodyPath, '#FFFFFF', { ...smallStyle, shade: 6 }),
    clipToPath(bodyPath, fillPath(`${getEllipsePath(2, -62, 15, 13)}${getEllipsePath(34, -40, 13, 15)}${getEllipsePath(-8, -26, 10, 7)}`, spotColour)),
    placeAt(-38, -66, 0.36, animalHeads.cattle),
  )
}

export function drawPig(): string {
  // The belly curves upwards to about y = -12 above the near legs, so legs 16 high still end
  // inside it. The curly tail also starts inside the body and must come before it.
  return joinElements(
    drawShadow(40),
    strokePath('M33 -32q9 -1 7 -7t-7 1t5 9t9 -5', '#E8839B', 2.6),
    drawLegs('#F29BB0', [-10, 16], 16),
    drawLegs('#FFB8C6', [-20, 25], 16),
    drawShape(getEllipsePath(2, -28, 34, 21), '#FFB8C6', { ...smallStyle, shade: 6 }),
    placeAt(-24, -38, 0.31, animalHeads.pig),
  )
}

export function drawSheep(): string {
  // Ten circles stand on an ellipse around 4, -34. The step of 0.628 is about a tenth of a full
  // turn in radians, so the ring closes evenly; another number of circles needs another step.
  const woolPath = [0, 1, 2, 3, 4, 5, 6, 7, 8, 9].map(i => getEllipsePath(4 + 27 * Math.cos(i * 0.628), -34 + 14 * Math.sin(i * 0.628), 12)).join('')
  // The extra ellipse in the wool shape fills the gap that the ring of circles leaves in the
  // middle.
  return joinElements(
    drawShadow(42),
    drawLegs('#E9C9A8', [-10, 16], 20),
    drawLegs('#F5D9BC', [-18, 26], 20),
    drawShape(woolPath + getEllipsePath(4, -34, 28, 16), '#FFFBF0', { ...smallStyle, shade: 6 }),
    strokePath('M-2 -40q5 5 10 0M14 -32q5 5 10 0M0 -26q5 4 9 0', '#DCD3C4', 1.8),
    placeAt(-24, -46, 0.31, animalHeads.sheep),
  )
}

/** Draws a sitting animal with the given head, for example a cat or a dog. */
export function drawSittingAnimal(headElements: string, furColour: string, bellyColour = '#FFF3DC'): string {
  // The head is finished SVG, centred on 0, 0 before it is placed. `furColour` doesn't affect it,
  // so the caller must choose a colour that matches. The tail gets its outline from a wider,
  // darker stroke underneath.
  return joinElements(
    drawShadow(26),
    strokePath('M14 -6Q38 -4 34 -26', darkenColour(furColour, 0.3), 9),
    strokePath('M14 -6Q38 -4 34 -26', furColour, 7),
    drawShape('M-18 0Q-22 -34 0 -38Q22 -34 18 0Q0 3 -18 0Z', furColour, { ...smallStyle, shade: 5 }),
    fillPath(getEllipsePath(0, -19, 9, 13), bellyColour),
    drawShape(getEllipsePath(-9, -3, 7, 5) + getEllipsePath(9, -3, 7, 5), furColour, { line: 1, shade: 2, light: 0 }),
    placeAt(0, -50, 0.34, headElements),
  )
}

export function drawHen(colour = '#FFFFFF'): string {
  // The toes lie at y = -1, so that the lower edge of their thick line is close to the ground.
  // `colour` changes only the body and the wing line.
  return joinElements(
    drawShadow(22),
    strokePath('M-3 -12V-1h-6M6 -12V-1h-6', '#E59A2E', 2.6),
    drawShape('M-18 -46Q-8 -48 -6 -34Q4 -26 16 -34Q22 -46 32 -44Q34 -10 4 -9Q-20 -10 -21 -32Q-24 -42 -18 -46Z', colour, { ...smallStyle, shade: 5 }),
    strokePath('M0 -24Q8 -14 18 -24', darkenColour(colour, 0.16), 2.4),
    drawShape('M-22 -46Q-26 -54 -20 -53Q-18 -60 -14 -54Q-8 -58 -9 -48Z', '#FF5147', { line: 1, shade: 2, light: 0 }),
    drawShape('M-21 -40L-31 -36L-21 -33Z', '#FFB03C', { line: 1, shade: 2, light: 0 }),
    fillPath(getEllipsePath(-22, -30, 2.6, 4), '#FF5147'),
    fillPath(getEllipsePath(-15.5, -40, 1.9, 2.3), palette.ink),
  )
}

export function drawChick(colour = '#FFD84A'): string {
  // Body and head are one path and overlap between y = -18 and -11.5, so they are styled together
  // as one shape.
  return joinElements(
    drawShadow(11),
    strokePath('M-3 -5V0M3 -5V0', '#E59A2E', 1.8),
    drawShape(getEllipsePath(1, -10, 10, 8) + getEllipsePath(-2, -19, 7.5), colour, { line: 1, shade: 3, light: 1 }),
    drawShape('M-9 -20L-14 -17.5L-8.5 -15.5Z', '#FF9A3C', { line: 0.6, shade: 1, light: 0 }),
    fillPath(getEllipsePath(-4.5, -20, 1.5, 1.8), palette.ink),
    strokePath('M1 -11q4 4 8 -1', darkenColour(colour, 0.14), 1.8),
  )
}

/** Draws a duck that swims to the left. The surface of the water is at y = 0. */
export function drawSwimmingDuck(colour = '#FFFFFF'): string {
  // The unoutlined patch in the body colour must follow both the body and the head, because it
  // covers the seam between them at the neck.
  return joinElements(
    drawShape('M-24 -10Q-20 -22 -12 -20Q6 -22 18 -18Q28 -20 34 -30Q38 -2 14 2H-8Q-24 2 -24 -10Z', colour, { ...smallStyle, shade: 5 }),
    drawShape(getEllipsePath(-16, -32, 12.5), colour, smallStyle),
    fillPath('M-26 -22Q-16 -14 -6 -23L-5 -18Q-14 -10 -24 -16Z', colour),
    drawShape('M-26 -33Q-38 -32 -38 -28Q-34 -25 -25 -27Z', '#FF9A3C', { line: 1, shade: 2, light: 0 }),
    fillPath(getEllipsePath(-19, -35, 2, 2.5), palette.ink),
    fillPath(getEllipsePath(-13, -28, 3, 2), '#FF9C8F', 0.7),
    strokePath('M2 -13Q12 -4 22 -14', darkenColour(colour, 0.14), 2.4),
    strokePath('M-30 5H26', '#FFFFFF', 2.4, 0.8),
  )
}
