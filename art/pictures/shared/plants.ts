/** Draws trees, bushes and flowers. They stand on the ground at 0, 0. A tree is about 100 units high. */
import { darkenColour } from './colour'
import { createRandomItems } from './landscape'
import { drawShape, fillPath, getEllipsePath, joinElements, placeAt, strokePath } from './svg'

export function drawRoundTree(colour: string, trunkColour = '#A8714A'): string {
  // The four ellipses are one path, so `drawShape` puts a single outline around the whole crown.
  const crownPath = getEllipsePath(0, -72, 27, 25) + getEllipsePath(-21, -56, 20, 18) + getEllipsePath(21, -55, 21, 19) + getEllipsePath(0, -50, 24, 17)
  return joinElements(
    drawShape('M-5 0Q-3 -20 -4 -42H4Q3 -20 6 0Q0 3 -5 0Z', trunkColour, { line: 1, shade: 3, light: 0 }),
    drawShape(crownPath, colour, { line: 1.2, shade: 7, light: 3 }),
    strokePath('M-12 -66q5 6 11 1M8 -74q5 5 10 0M-2 -50q5 5 10 0', darkenColour(colour, 0.12), 1.6, 0.7),
  )
}

export function drawPineTree(colour: string, hasSnow = false): string {
  // `y` is the lower edge of the layer and `y - height` its tip. The path runs from the tip down
  // the right side, along a wavy lower edge and up the left side. The layer -8, 29, 42 has its tip
  // at -50 and its corners at x = -29 and 29.
  const getLayerPath = (y: number, halfWidth: number, height: number) =>
    `M0 ${y - height}Q${halfWidth * 0.35} ${y - height * 0.45} ${halfWidth} ${y - 3}Q${halfWidth * 0.85} ${y + 3} ${halfWidth * 0.5} ${y - 1}Q${halfWidth * 0.2} ${y + 5} 0 ${y}Q${-halfWidth * 0.2} ${y + 5} ${-halfWidth * 0.5} ${y - 1}Q${-halfWidth * 0.85} ${y + 3} ${-halfWidth} ${y - 3}Q${-halfWidth * 0.35} ${y - height * 0.45} 0 ${y - height}Z`
  // Takes the same values as `getLayerPath`, so the snow fits its layer. It starts 1 unit above
  // the tip to cover the outline there.
  const drawSnowCap = (y: number, halfWidth: number, height: number) =>
    fillPath(`M0 ${y - height - 1}Q${halfWidth * 0.35} ${y - height * 0.5} ${halfWidth * 0.74} ${y - height * 0.2}Q${halfWidth * 0.5} ${y - height * 0.1} ${halfWidth * 0.34} ${y - height * 0.3}Q${halfWidth * 0.16} ${y - height * 0.05} 0 ${y - height * 0.3}Q${-halfWidth * 0.2} ${y - height * 0.02} ${-halfWidth * 0.4} ${y - height * 0.28}Q${-halfWidth * 0.62} ${y - height * 0.02} ${-halfWidth * 0.86} ${y - height * 0.14}Q${-halfWidth * 0.35} ${y - height * 0.45} 0 ${y - height - 1}Z`, '#FBFDFF')
  // Lower edge, half width and height of each layer, from bottom to top. Each layer starts below
  // the tip of the previous one, for example at -32 when that tip is at -50, so there are no gaps.
  const layers = [[-8, 29, 42], [-32, 23, 38], [-55, 17, 38]] as const
  // Each layer is drawn together with its snow, so the next layer covers the top of the snow below
  // it.
  return joinElements(
    drawShape('M-4 0V-14H4V0Z', '#94654A', { line: 1, shade: 2, light: 0 }),
    ...layers.map(([y, half, high]) => drawShape(getLayerPath(y, half, high), colour, { line: 1, shade: 6, light: 2 }) + (hasSnow ? drawSnowCap(y, half, high) : '')),
  )
}

/**
 * Draws a tree with visible leaves or blossoms. The first colour is for the crown, the others for the leaves. A tree
 * that is `near` has more and smaller leaves.
 */
export function drawTreeWithLeaves(colours: readonly string[], seed: number, { trunk = '#9A6A50', near = false } = {}): string {
  const outlineWidth = near ? 0.5 : 1
  const trunkPath = 'M-7 0Q-3 -14 -4 -30L-22 -52L-18 -54L-2 -38L-1 -66H3L3 -40L20 -56L23 -53L5 -28Q4 -12 8 0Q0 4 -7 0Z'
  // Centre and radius of each circle. They form the back of the crown and are also the areas in
  // which the leaves are placed.
  const backCircles = [[0, -78, 21], [-20, -71, 17], [20, -72, 17], [-30, -56, 14], [31, -57, 14], [-14, -54, 13], [15, -55, 14], [-37, -47, 8], [38, -48, 8], [0, -62, 18]] as const
  const frontCircles = [[-24, -54, 13], [22, -53, 14], [12, -70, 15], [-12, -72, 16], [-2, -54, 12]] as const
  const crownColour = colours[0]!
  // Each leaf takes five random values: circle, angle, distance, size and colour. Changing their
  // number or order changes every tree, even with the same seed.
  const leaves = createRandomItems(seed, near ? 230 : 40, (random) => {
    // Each circle is equally likely whatever its size, so leaves are denser in the small ones.
    const [x, y, r] = backCircles[Math.floor(random() * backCircles.length)]!
    // The square root spreads the leaves evenly over the circle; without it they would crowd
    // around the centre. With radius 21, a random value of 0.25 gives a distance of 9.87.
    const [angle, distance, size] = [random() * 6.28, Math.sqrt(random()) * r * 0.94, near ? 0.7 + random() * 0.8 : 1.6 + random() * 1.6]
    // Skips the first colour, which belongs to the crown, so `colours` needs at least two entries.
    // With three, the index is 1 or 2.
    return fillPath(getEllipsePath(x + distance * Math.cos(angle), y + distance * Math.sin(angle), size, size * 0.85), colours[1 + Math.floor(random() * (colours.length - 1))]!, 0.9)
  }).join('')
  // The back circles form one darker shape with an outline. The front circles are drawn one by one
  // without an outline, so each has its own shading and the crown looks rounded. The leaves lie on
  // top of both.
  return joinElements(
    drawShape(trunkPath, trunk, { line: outlineWidth, shade: 3, light: 0 }),
    drawShape(backCircles.map(([x, y, r]) => getEllipsePath(x, y, r, r * 0.92)).join(''), darkenColour(crownColour, 0.05), { line: outlineWidth, shade: 5, light: 0 }),
    ...frontCircles.map(([x, y, r]) => drawShape(getEllipsePath(x, y, r, r * 0.9), crownColour, { line: 0, shade: 3, light: 1 })),
    leaves,
  )
}

export function drawBush(colour: string): string {
  return drawShape(getEllipsePath(0, -16, 24, 18) + getEllipsePath(-22, -9, 17, 13) + getEllipsePath(22, -10, 19, 14), colour, { line: 1.2, shade: 5, light: 2 })
}

export function drawGrass(colour: string): string {
  return fillPath('M-14 1Q-13 -10 -19 -17Q-8 -12 -7 -4Q-6 -18 -2 -27Q3 -16 2 -4Q6 -15 14 -20Q10 -10 11 1Z', colour)
}

export function drawFlower(colour: string, centreColour = '#FFD84A'): string {
  // 1.257 is about a fifth of a full turn in radians, and the first petal points up, at 0, -35.
  // Neighbouring petals are about 8.2 apart with a radius of 5.2, so they overlap and get one
  // common outline.
  const petalsPath = Array.from({ length: 5 }, (_, i) => getEllipsePath(7 * Math.sin(i * 1.257), -28 - 7 * Math.cos(i * 1.257), 5.2)).join('')
  return joinElements(
    strokePath('M0 0Q-2 -12 0 -26', '#5DA83A', 2.4),
    fillPath('M0 -8Q8 -16 13 -13Q9 -5 0 -6Z', '#6DBB45'),
    drawShape(petalsPath, colour, { line: 0.8, shade: 2.4, light: 0 }),
    fillPath(getEllipsePath(0, -28, 4.2), centreColour),
  )
}

export function drawTulip(colour: string): string {
  // The stem ends at y = -24, inside the blossom, which is drawn later and covers its end.
  return joinElements(
    strokePath('M0 0V-24', '#5DA83A', 2.4),
    fillPath('M0 -2Q-10 -10 -9 -20Q-1 -12 0 -2Q2 -11 9 -17Q9 -7 0 -2Z', '#6DBB45'),
    drawShape('M-8 -38L-4 -33L0 -40L4 -33L8 -38Q10 -22 0 -22Q-10 -22 -8 -38Z', colour, { line: 0.8, shade: 3, light: 1 }),
  )
}

export function drawPalmTree(): string {
  // The leaf is drawn pointing right from 0, 0 and then turned around the top of the trunk.
  // `length` stretches only the horizontal values, so long and short leaves have equally deep
  // teeth.
  const drawLeaf = (degrees: number, length: number, colour: string) => placeAt(2, -84, 1, drawShape(`M0 0Q${length * 0.45} -17 ${length} 5L${length * 0.86} 3L${length * 0.8} 10L${length * 0.68} 3L${length * 0.6} 10L${length * 0.48} 2L${length * 0.4} 9L${length * 0.28} 1L${length * 0.18} 6Z`, colour, { line: 0.7, shade: 2.5, light: 1 }), degrees)
  // The leaves go from dark to light, so the brightest are in front, and the coconuts are drawn
  // above them all.
  return joinElements(
    drawShape('M-8 0Q-4 -46 0 -84H5Q6 -44 7 0Q0 4 -8 0Z', '#B98455', { line: 0.7, shade: 3, light: 1 }),
    strokePath('M-6 -14Q0 -10 6 -13M-5 -30Q0 -26 6 -29M-3 -46Q1 -43 6 -46M-1 -62Q2 -59 5 -62', '#94654A', 1.2),
    drawLeaf(-165, 44, '#3FA968'),
    drawLeaf(-15, 46, '#3FA968'),
    drawLeaf(158, 44, '#4DBB6B'),
    drawLeaf(22, 48, '#4DBB6B'),
    drawLeaf(-125, 38, '#5CC96F'),
    drawLeaf(-58, 40, '#5CC96F'),
    drawShape(getEllipsePath(-3, -80, 4.5) + getEllipsePath(6, -79, 4.5), '#8A5A40', { line: 0.7, shade: 2, light: 1 }),
  )
}
