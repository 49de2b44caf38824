/** Draws small animals and objects for landscapes. Most of them stand on the ground at 0, 0. */
import { palette } from '@/config/palette'
import { darkenColour } from './colour'
import { drawFace } from './face'
import { drawShape, fillPath, getEllipsePath, getRectanglePath, joinElements, strokePath } from './svg'

/**
 * The functions spread this base style and raise `shade` for larger parts. SVG paints elements in
 * the order of the text, so a part that must hide the edge of another comes later. Negative y
 * values lie above the ground.
 */
const smallStyle = { line: 1, shade: 3, light: 1 }

export function drawPumpkin(colour = '#F58B2C'): string {
  // The stem ends at y = -34, and the middle lobe reaches up to -39, so the lobe must follow the
  // stem to hide its cut end. It also hides the inner edges of the two side lobes.
  return joinElements(
    fillPath(getEllipsePath(2, 0, 34, 5), '#7A4A20', 0.25),
    drawShape('M-3 -36Q-2 -48 7 -50L10 -44Q4 -42 4 -34Z', '#7FA63C', smallStyle),
    drawShape(getEllipsePath(-17, -19, 16, 18) + getEllipsePath(17, -19, 16, 18), colour, { ...smallStyle, shade: 5 }),
    drawShape(getEllipsePath(0, -19, 15, 20), colour, { ...smallStyle, shade: 5 }),
    drawFace(0, -20, 0.72),
  )
}

/** Draws a red mushroom with white dots. */
export function drawMushroom(): string {
  // The cap comes after the stem, because its lower edge must cover the flat top of the stem at y
  // = -26.
  return joinElements(
    drawShape('M-8 0Q-4 -14 -7 -26H7Q4 -14 8 0Q0 4 -8 0Z', '#FFF3DC', smallStyle),
    drawShape('M-27 -24Q-24 -50 0 -50Q24 -50 27 -24Q0 -16 -27 -24Z', palette.wrong, { ...smallStyle, shade: 5 }),
    fillPath(getEllipsePath(-11, -34, 4.5) + getEllipsePath(4, -42, 4) + getEllipsePath(14, -31, 3.6) + getEllipsePath(-1, -28, 3), '#FFFFFF'),
  )
}

export function drawFox(colour = '#F0803C'): string {
  // `direction` is -1 for the left ear and 1 for the right one. It mirrors only the x values: the
  // tips are at -20, -76 and 20, -76.
  const drawEar = (direction: number) => joinElements(
    drawShape(`M${direction * 6} -58L${direction * 20} -76L${direction * 22} -50Z`, colour, smallStyle),
    fillPath(`M${direction * 11} -58L${direction * 18} -70L${direction * 19} -54Z`, '#7A4030'),
  )
  // The tail comes before the body and the ears before the head, so that their bases are hidden.
  // The nose is last, because it must cover the middle of the smile that `drawFace` draws.
  return joinElements(
    fillPath(getEllipsePath(6, 0, 38, 5), '#7A4A20', 0.25),
    drawShape('M12 -4Q50 2 52 -30Q53 -46 42 -52Q42 -34 30 -28Q16 -22 12 -4Z', colour, { ...smallStyle, shade: 5 }),
    fillPath('M52 -30Q53 -46 42 -52Q42 -42 38 -36Q46 -38 52 -30Z', '#FFF6E6'),
    drawShape('M-16 0Q-20 -34 0 -38Q20 -34 18 0Q0 3 -16 0Z', colour, { ...smallStyle, shade: 5 }),
    fillPath('M-8 -1Q-9 -26 0 -30Q9 -26 8 -1Z', '#FFF6E6'),
    drawEar(-1),
    drawEar(1),
    drawShape('M0 -68Q22 -68 27 -46Q14 -30 0 -28Q-14 -30 -27 -46Q-22 -68 0 -68Z', colour, { ...smallStyle, shade: 4 }),
    fillPath('M-26 -45Q-12 -50 0 -38Q12 -50 26 -45Q14 -30 0 -28Q-14 -30 -26 -45Z', '#FFF6E6'),
    drawFace(0, -49, 0.8),
    fillPath(getEllipsePath(0, -43, 3, 2.4), palette.ink),
  )
}

export function drawHedgehog(): string {
  const spikeColour = '#9A6A50'
  // Creates the zigzag of the back from right to left. Each item holds a tip and the notch after
  // it, without a leading path command, so `join('L')` and the `L` in the final path supply the
  // missing ones.
  const spikes = Array.from({ length: 11 }, (_, i) => {
    // The angles run from 0.06π to 0.94π, so the row is symmetrical. If the number of spikes
    // changes, the step 0.088 must change too, because it is 0.88 divided by the 10 gaps.
    const angle = Math.PI * (0.06 + i * 0.088)
    // The sine is subtracted, because y grows downwards. For `i` = 0 the tip is at about 40.5,
    // -10.0.
    const [x, y] = [10 + 31 * Math.cos(angle), -4 - 32 * Math.sin(angle)]
    // The notch lies on a smaller ellipse, 0.14 radians further on. That is about half of the step
    // of 0.276, so it sits midway between two tips.
    return `${x.toFixed(1)} ${y.toFixed(1)}L${(10 + 25 * Math.cos(angle + 0.14)).toFixed(1)} ${(-4 - 26 * Math.sin(angle + 0.14)).toFixed(1)}`
  }).join('L')
  return joinElements(
    fillPath(getEllipsePath(4, 0, 38, 5), '#7A4A20', 0.25),
    drawShape(`M36 0L${spikes}L-16 0Z`, spikeColour, { ...smallStyle, shade: 5 }),
    drawShape('M-14 -26Q-8 -8 -2 0H-28Q-42 -2 -40 -9Q-28 -14 -14 -26Z', '#FBDDB4', smallStyle),
    fillPath(getEllipsePath(-39.5, -9, 3.2), palette.ink),
    fillPath(getEllipsePath(-24, -13, 2.3), palette.ink),
    strokePath('M-33 -4Q-29 -1 -25 -4', palette.ink, 1.6),
    strokePath('M8 -24l4 -6M18 -16l5 -5M4 -12l4 -5M20 -27l3 -5', darkenColour(spikeColour, 0.2), 2),
  )
}

export function drawCrab(colour: string = '#FF7A5C'): string {
  // The inner ends of the legs and the arm lie inside the body ellipse, which is painted later and
  // hides them.
  const rightLegsAndClaw = joinElements(
    strokePath('M16 -8L28 -4M15 -5L25 2M20 -14L31 -22', darkenColour(colour), 3),
    drawShape('M27 -20Q22 -34 33 -36L33 -29L39 -33Q42 -20 30 -18Z', colour, smallStyle),
  )
  // The left side is the same text mirrored at x = 0, so the body must stay centred there. The eye
  // stalks start inside the body and end under the white of the eyes, so they are painted before
  // both.
  return `${rightLegsAndClaw}<g transform="scale(-1 1)">${rightLegsAndClaw}</g>${strokePath('M-7 -22V-29M7 -22V-29', darkenColour(colour), 2.4)}${drawShape(getEllipsePath(0, -13, 21, 12), colour, { ...smallStyle, shade: 4 })}${
    fillPath(getEllipsePath(-7, -31, 3.6) + getEllipsePath(7, -31, 3.6), '#FFFFFF')}${fillPath(getEllipsePath(-7, -31, 1.9) + getEllipsePath(7, -31, 1.9), palette.ink)}${strokePath('M-5 -11Q0 -6 5 -11', palette.ink, 1.9)}`
}

/** Draws a fish that swims to the left. Its body is centred on 0, 0. */
export function drawFish(colour: string, finColour = darkenColour(colour, 0.1)): string {
  // The body covers the inner ends of the tail and the fin. The pupil is 1 unit further left than
  // the white, towards the swimming direction. `finColour` also colours the lines on the body.
  return joinElements(
    drawShape('M24 0L44 -16Q40 0 44 16Z', finColour, smallStyle),
    drawShape('M-6 -18Q4 -32 16 -26L10 -14Z', finColour, smallStyle),
    drawShape('M-34 0Q-14 -24 10 -18Q24 -12 30 0Q24 12 10 18Q-14 24 -34 0Z', colour, { ...smallStyle, shade: 5 }),
    fillPath(getEllipsePath(-16, -4, 5), '#FFFFFF'),
    fillPath(getEllipsePath(-17, -4, 2.7), palette.ink),
    strokePath('M-30 4Q-25 8 -20 6', palette.ink, 1.8),
    strokePath('M-4 -9Q2 0 -4 9M8 -9Q14 0 8 9', finColour, 2.4),
  )
}

/** Draws a seagull that flies to the left. Its breast is at 0, 0. */
export function drawFlyingSeagull(): string {
  // The darker far wing comes before the body and the near wing after it. The grey wing tip isn't
  // clipped, so its path must be adjusted by hand if the near wing changes.
  return joinElements(
    drawShape('M2 -5Q10 -30 34 -36Q30 -14 16 -3Z', '#D5DDEA', smallStyle),
    drawShape('M-30 -3Q-26 -13 -15 -10Q0 -11 14 -6L34 -5L27 3Q12 11 -6 10Q-22 9 -30 -3Z', '#FFFFFF', smallStyle),
    drawShape('M-4 -5Q-16 -30 -2 -46Q14 -28 13 -3Q4 2 -4 -5Z', '#E6EBF4', smallStyle),
    fillPath('M-7 -36Q-6 -42 -2 -46Q3 -41 6 -36Q0 -33 -7 -36Z', '#7B86A3'),
    fillPath('M-29 -5L-40 0L-27 2Z', palette.acts),
    fillPath(getEllipsePath(-20, -4, 2, 2.4), palette.ink),
  )
}

/** Draws a standing seagull that looks to the left. */
export function drawStandingSeagull(): string {
  // The legs start at y = -12, slightly inside the body, which is painted over their upper ends.
  return joinElements(
    strokePath('M-3 -12V0M5 -12V0M-7 0H-1M1 0H7', palette.acts, 2.6),
    drawShape('M-16 -46Q-6 -54 2 -44Q4 -34 14 -28L34 -20Q22 -8 4 -9Q-14 -10 -13 -28Q-12 -36 -16 -46Z', '#FFFFFF', smallStyle),
    drawShape('M-2 -27Q12 -32 36 -19Q18 -10 4 -14Q-4 -18 -2 -27Z', '#C6CFDF', smallStyle),
    fillPath('M-15 -45L-27 -40L-14 -38Z', palette.acts),
    fillPath(getEllipsePath(-7, -43, 2, 2.4), palette.ink),
  )
}

/** Draws a white lighthouse. `redStripePositions` are the upper edges of its red stripes. */
export function drawLighthouse(redStripePositions = [-78, -44]): string {
  // The tower narrows from a half-width of 20 at the ground to 13 at y = -92, about 0.075 per
  // unit. A stripe is 18 high, so its lower edge is about 1.4 wider on each side. For `y` = -78
  // the half-widths are 14.15 and 15.55. Stripes aren't clipped, so `y` must stay between -92 and
  // -18.
  const drawStripe = (y: number) => fillPath(`M${-20 - y * 0.075} ${y}H${20 + y * 0.075}L${21.4 + y * 0.075} ${y + 18}H${-21.4 - y * 0.075}Z`, palette.wrong)
  // From the gallery upwards, each part overlaps the one below it. An empty list of positions
  // gives a plain white tower.
  return joinElements(
    drawShape('M-13 -92H13L20 0H-20Z', '#FFFFFF', { ...smallStyle, shade: 7 }),
    ...redStripePositions.map(drawStripe),
    drawShape(getRectanglePath(-17, -97, 34, 7, 3), '#E9EDF5', smallStyle),
    drawShape(getRectanglePath(-10, -113, 20, 17, 2), '#FFE27A', smallStyle),
    drawShape('M-14 -112Q0 -134 14 -112Z', palette.wrong, smallStyle),
    fillPath(getRectanglePath(-5, -14, 10, 14, 5), '#8A5A48'),
  )
}

export function drawSailingBoat(hullColour: string = palette.wrong, sailColour = '#FFFFFF'): string {
  // The hull is last and hides the foot of the mast. `sailColour` applies to the right sail only.
  // The hull reaches down to y = 8, so 0 isn't its lowest point.
  return joinElements(
    strokePath('M0 -8V-74', '#9A6A50', 3),
    drawShape('M4 -70Q34 -44 36 -18H4Z', sailColour, { ...smallStyle, shade: 5 }),
    drawShape('M-4 -60Q-22 -38 -24 -18H-4Z', '#FFE08A', { ...smallStyle, shade: 4 }),
    drawShape('M-38 -13H44Q38 6 22 8H-18Q-34 6 -38 -13Z', hullColour, { ...smallStyle, shade: 5 }),
  )
}

export function drawBall(): string {
  // The coloured panels follow the circle of radius 28 by hand, without clipping. If the radius
  // changes, their paths must change too.
  return joinElements(
    fillPath(getEllipsePath(3, 0, 30, 5), '#7A4A20', 0.25),
    drawShape(getEllipsePath(0, -28, 28), '#FFFFFF', { ...smallStyle, shade: 6 }),
    fillPath('M0 -56Q-22 -40 -20 -8Q-32 -20 -27 -36Q-18 -54 0 -56Z', palette.wrong),
    fillPath('M0 -56Q26 -52 28 -28Q12 -26 4 -36Z', palette.chosen),
    fillPath('M0 0Q-8 -14 2 -28Q18 -18 16 -5Q8 0 0 0Z', palette.sky),
    fillPath(getEllipsePath(0, -56 + 8, 4), '#FFFFFF'),
  )
}

/** Draws the green dinosaur that appears in many pictures of this application. */
export function drawDinosaur(feeling: 'glad' | 'laughing' | 'sad' = 'glad'): string {
  const colour = '#74CF62'
  const drawArm = (direction: number) => drawShape(`M${direction * 24} -34Q${direction * 40} -30 ${direction * 38} -18Q${direction * 30} -12 ${direction * 22} -22Z`, colour, smallStyle)
  // The bases of the spikes lie just inside the head, for example at y = -108 below its top at
  // -110, so the head must be painted after them.
  const spikes = drawShape('M-8 -108L0 -122L8 -108ZM-26 -100L-24 -115L-12 -107ZM26 -100L24 -115L12 -107Z', '#FFB03C', smallStyle)
  const eyes = fillPath(getEllipsePath(-15, -80, 4, 5) + getEllipsePath(15, -80, 4, 5), palette.ink)
  // All three expressions are created on every call, and `feeling` selects one. A mouth curves
  // towards its middle control point: in `glad` it sinks from -67 to -63, and in `sad` it rises
  // from -61 to -64.5.
  const expressions = {
    glad: eyes + strokePath('M-8 -67Q0 -59 8 -67', palette.ink, 2.8),
    laughing: joinElements(
      strokePath('M-20 -78Q-15 -86 -10 -78M10 -78Q15 -86 20 -78', palette.ink, 2.8),
      drawShape('M-11 -69Q0 -65 11 -69Q10 -55 0 -55Q-10 -55 -11 -69Z', '#C23B4E', { line: 1.2, shade: 0, light: 0 }),
    ),
    sad: joinElements(
      eyes,
      strokePath('M-21 -92L-11 -95M21 -92L11 -95', palette.ink, 2.4),
      strokePath('M-8 -61Q0 -68 8 -61', palette.ink, 2.8),
      drawShape('M20 -73Q27 -64 24 -60Q20 -56 16 -60Q14 -64 20 -73Z', '#7CCBF2', { line: 0.8, shade: 1.5, light: 0 }),
    ),
  }
  // The tail and arms come before the body, which hides where they are attached. The feet are
  // last, in front of its lower edge.
  return joinElements(
    drawShape('M22 -14Q52 -8 62 -26Q60 2 24 0Z', colour, smallStyle),
    drawArm(-1),
    drawArm(1),
    drawShape('M-27 0Q-34 -50 0 -52Q34 -50 27 0Q14 4 8 0H-8Q-14 4 -27 0Z', colour, { ...smallStyle, shade: 5 }),
    fillPath('M-15 -3Q-18 -40 0 -42Q18 -40 15 -3Q0 0 -15 -3Z', '#E6F7B8'),
    spikes,
    drawShape('M-42 -76Q-42 -110 0 -110Q42 -110 42 -76Q42 -46 0 -46Q-42 -46 -42 -76Z', colour, { ...smallStyle, shade: 5 }),
    fillPath(getEllipsePath(-28, -68, 6, 4) + getEllipsePath(28, -68, 6, 4), '#FF9C8F', 0.75),
    expressions[feeling],
    drawShape('M-24 2Q-24 -8 -14 -8Q-4 -8 -4 2ZM24 2Q24 -8 14 -8Q4 -8 4 2Z', colour, smallStyle),
  )
}
