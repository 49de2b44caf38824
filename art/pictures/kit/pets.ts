/** Draws farm animals and pets. They stand, sit or swim at 0, 0. For comparison, a cow is about 100 long. */
import { palette } from '@/config/palette'
import { animals } from './animals'
import { darker } from './colour'
import { at, box, clip, ellipse, flat, group, solid, stroke } from './shape'

/**
 * solid strokes the outline at twice the line width and then covers its inner half with the fill,
 * so a line of 1 is what stays visible.
 */
const smallStyle = { line: 1, shade: 4, light: 1.5 }
/**
 * The ellipse is centred on the ground line, and its vertical radius is 13% of the horizontal one:
 * the cow's 52 gives 6.76. Call it first in a group, because later elements cover earlier ones.
 */
const drawShadow = (radiusX: number) => flat(ellipse(2, 0, radiusX, radiusX * 0.13), '#3A4A30', 0.2)

/**
 * Each position is the centre of a 10 wide leg that stands on y = 0. The hoof takes the lowest 5
 * units, so the height must be greater than that.
 */
function drawLegs(colour: string, positions: readonly number[], height: number, hoofColour = darker(colour, 0.35)) {
  return positions.map(x => group(
    solid(box(x - 5, -height, 10, height, 3), colour, { line: 1, shade: 3, light: 0 }),
    flat(box(x - 5, -5, 10, 5, 2), hoofColour),
  )).join('')
}

export function cow(spotColour = '#6B5560'): string {
  // Used twice, as the body and as the clip for the spots. Both must stay the same path, or spots
  // would stick out: the first one reaches y = -75, but the back is at -66.
  const bodyPath = 'M-30 -66H30Q46 -66 46 -46V-34Q46 -20 30 -20H-26Q-42 -20 -42 -36V-50Q-42 -66 -30 -66Z'
  // Painted from back to front. The greyer far legs come before the udder and the near legs, and
  // the body then hides the upper 6 units of the legs.
  return group(
    drawShadow(52),
    stroke('M44 -56Q58 -50 54 -26', darker('#FFFFFF', 0.3), 5),
    stroke('M44 -56Q58 -50 54 -26', '#FFFFFF', 3),
    solid(ellipse(54, -24, 4.5, 7), spotColour, smallStyle),
    drawLegs('#E4E0E6', [-18, 24], 26),
    solid(ellipse(20, -20, 10, 7), '#FFB8B8', smallStyle),
    drawLegs('#FFFFFF', [-30, 36], 26),
    solid(bodyPath, '#FFFFFF', { ...smallStyle, shade: 6 }),
    clip(bodyPath, flat(`${ellipse(2, -62, 15, 13)}${ellipse(34, -40, 13, 15)}${ellipse(-8, -26, 10, 7)}`, spotColour)),
    at(-38, -66, 0.36, animals.cattle),
  )
}

export function pig(): string {
  // The legs reach up to y = -16, while the belly above them ends near -12, so the body hides
  // their tops. A shorter leg would leave a gap.
  return group(
    drawShadow(40),
    stroke('M33 -32q9 -1 7 -7t-7 1t5 9t9 -5', '#E8839B', 2.6),
    drawLegs('#F29BB0', [-10, 16], 16),
    drawLegs('#FFB8C6', [-20, 25], 16),
    solid(ellipse(2, -28, 34, 21), '#FFB8C6', { ...smallStyle, shade: 6 }),
    at(-24, -38, 0.31, animals.pig),
  )
}

export function sheep(): string {
  // Ten circles on an oval ring. The step 0.628 is about a tenth of a full turn, and neighbours
  // overlap, so the edge looks woolly without gaps.
  const woolPath = [0, 1, 2, 3, 4, 5, 6, 7, 8, 9].map(i => ellipse(4 + 27 * Math.cos(i * 0.628), -34 + 14 * Math.sin(i * 0.628), 12)).join('')
  // The extra ellipse fills the hole inside the ring of circles. It is joined to the same path, so
  // solid gives the whole fleece one outline.
  return group(
    drawShadow(42),
    drawLegs('#E9C9A8', [-10, 16], 20),
    drawLegs('#F5D9BC', [-18, 26], 20),
    solid(woolPath + ellipse(4, -34, 28, 16), '#FFFBF0', { ...smallStyle, shade: 6 }),
    stroke('M-2 -40q5 5 10 0M14 -32q5 5 10 0M0 -26q5 4 9 0', '#DCD3C4', 1.8),
    at(-24, -46, 0.31, animals.sheep),
  )
}

/** Draws a sitting animal with the given head, for example a cat or a dog. */
export function sitting(headElements: string, furColour: string, bellyColour = '#FFF3DC'): string {
  // The tail is painted twice, 9 wide and then 7 wide, which leaves a dark edge of 1 on both
  // sides. The body follows and hides its root.
  return group(
    drawShadow(26),
    stroke('M14 -6Q38 -4 34 -26', darker(furColour, 0.3), 9),
    stroke('M14 -6Q38 -4 34 -26', furColour, 7),
    solid('M-18 0Q-22 -34 0 -38Q22 -34 18 0Q0 3 -18 0Z', furColour, { ...smallStyle, shade: 5 }),
    flat(ellipse(0, -19, 9, 13), bellyColour),
    solid(ellipse(-9, -3, 7, 5) + ellipse(9, -3, 7, 5), furColour, { line: 1, shade: 2, light: 0 }),
    at(0, -50, 0.34, headElements),
  )
}

export function hen(colour = '#FFFFFF'): string {
  // The wing line is derived from the plumage colour, so it also shows on a white hen.
  return group(
    drawShadow(22),
    stroke('M-3 -12V-1h-6M6 -12V-1h-6', '#E59A2E', 2.6),
    solid('M-18 -46Q-8 -48 -6 -34Q4 -26 16 -34Q22 -46 32 -44Q34 -10 4 -9Q-20 -10 -21 -32Q-24 -42 -18 -46Z', colour, { ...smallStyle, shade: 5 }),
    stroke('M0 -24Q8 -14 18 -24', darker(colour, 0.16), 2.4),
    solid('M-22 -46Q-26 -54 -20 -53Q-18 -60 -14 -54Q-8 -58 -9 -48Z', '#FF5147', { line: 1, shade: 2, light: 0 }),
    solid('M-21 -40L-31 -36L-21 -33Z', '#FFB03C', { line: 1, shade: 2, light: 0 }),
    flat(ellipse(-22, -30, 2.6, 4), '#FF5147'),
    flat(ellipse(-15.5, -40, 1.9, 2.3), palette.ink),
  )
}

export function chick(colour = '#FFD84A'): string {
  // Body and head share one path, so no outline separates them at the neck.
  return group(
    drawShadow(11),
    stroke('M-3 -5V0M3 -5V0', '#E59A2E', 1.8),
    solid(ellipse(1, -10, 10, 8) + ellipse(-2, -19, 7.5), colour, { line: 1, shade: 3, light: 1 }),
    solid('M-9 -20L-14 -17.5L-8.5 -15.5Z', '#FF9A3C', { line: 0.6, shade: 1, light: 0 }),
    flat(ellipse(-4.5, -20, 1.5, 1.8), palette.ink),
    stroke('M1 -11q4 4 8 -1', darker(colour, 0.14), 1.8),
  )
}

/** Draws a duck that swims to the left. The surface of the water is at y = 0. */
export function duck(colour = '#FFFFFF'): string {
  // The head has its own outline, which would cross the neck. The flat patch in the same colour
  // paints over that part, so it must come after body and head.
  return group(
    solid('M-24 -10Q-20 -22 -12 -20Q6 -22 18 -18Q28 -20 34 -30Q38 -2 14 2H-8Q-24 2 -24 -10Z', colour, { ...smallStyle, shade: 5 }),
    solid(ellipse(-16, -32, 12.5), colour, smallStyle),
    flat('M-26 -22Q-16 -14 -6 -23L-5 -18Q-14 -10 -24 -16Z', colour),
    solid('M-26 -33Q-38 -32 -38 -28Q-34 -25 -25 -27Z', '#FF9A3C', { line: 1, shade: 2, light: 0 }),
    flat(ellipse(-19, -35, 2, 2.5), palette.ink),
    flat(ellipse(-13, -28, 3, 2), '#FF9C8F', 0.7),
    stroke('M2 -13Q12 -4 22 -14', darker(colour, 0.14), 2.4),
    stroke('M-30 5H26', '#FFFFFF', 2.4, 0.8),
  )
}
