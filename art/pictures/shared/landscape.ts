/** Draws parts of landscapes. Objects that stand on the ground, such as houses, have their lower edge at 0, 0. */
import type { Point } from './svg'
import { palette } from '@/config/palette'
import { createSeededRandom } from '@/utils/random'
import { darkenColour, mixColours } from './colour'
import { drawFace } from './face'
import { clipToPath, drawShape, fillPath, fillWithGradient, formatSvgNumber, getCurvePath, getEllipsePath, getRectanglePath, joinElements, mirrorElements, placeAt, strokePath } from './svg'

/** Creates `count` items with random values. The same seed always returns the same items. */
export function createRandomItems<T>(seed: number, count: number, createItem: (random: () => number, index: number) => T): T[] {
  // All items take their values from this one generator, in index order. If `createItem` calls
  // `random` once more or once less, all later items change too.
  const random = createSeededRandom(seed)
  return Array.from({ length: count }, (_, i) => createItem(random, i))
}

/** Draws land, for example a hill. Its upper edge is a bright, smooth curve through the points. */
export function drawLand(edgePoints: readonly Point[], bottomY: number, colour: string, bottomColour = darkenColour(colour, 0.06)): string {
  const upperEdge = getCurvePath(edgePoints)
  // At least one point is required, because the first and last points also fix the sides of the
  // land.
  const [first, last] = [edgePoints[0]!, edgePoints.at(-1)!]
  // Continues from the end of the curve down to `bottomY`, back below the first point, and closes
  // there. With points from 0, 100 to 200, 80 and `bottomY` 300, the lower corners are 200, 300
  // and 0, 300.
  const landPath = `${upperEdge}L${formatSvgNumber(last[0])} ${formatSvgNumber(bottomY)}L${formatSvgNumber(first[0])} ${formatSvgNumber(bottomY)}Z`
  // The bright line uses only `upperEdge`. With `landPath` it would also run along the sides and
  // the bottom.
  return joinElements(fillWithGradient(landPath, [colour, bottomColour]), strokePath(upperEdge, mixColours(colour, '#FFFFFF', 0.5), 5, 0.6))
}

export function drawCloud(x: number, y: number, scale: number, opacity = 0.95): string {
  const cloudPath = getEllipsePath(0, 0, 70, 34) + getEllipsePath(-44, 6, 46, 26) + getEllipsePath(50, 8, 50, 24) + getEllipsePath(-14, -22, 36) + getEllipsePath(28, -14, 30)
  // The opaque copy is moved up and left but clipped to the original cloud, so a strip at the
  // lower right keeps only the 0.6 opacity and looks like a soft shadow.
  const parts = joinElements(fillPath(cloudPath, '#FFFFFF', 0.6), clipToPath(cloudPath, placeAt(-4, -11, 1, fillPath(cloudPath, '#FFFFFF'))))
  // The rectangle ends at y = 24, while the circles reach down to 34, which gives the cloud a flat
  // base. The clipping is inside `placeAt`, so the base scales with the cloud. The opacity is on
  // the outer group, so overlapping parts don't show through each other.
  return `<g opacity="${opacity}">${placeAt(x, y, scale, clipToPath(getRectanglePath(-200, -200, 400, 224), parts))}</g>`
}

export function drawButterfly(colour: string): string {
  const wing = drawShape('M0 0Q6 -16 16 -13Q21 -4 8 1Q16 4 12 11Q5 14 0 2Z', colour, { line: 0.8, shade: 2.5, light: 0 })
  // Mirroring also flips the shading, so both wings have their dark edge on the outside. The body
  // comes last to cover the line where the wings meet.
  return joinElements(wing, mirrorElements(wing), strokePath('M0 -4V7M0 -4q1 -6 4 -8M0 -4q-1 -6 -4 -8', '#7A4A3A', 1.8))
}

export function drawBird(colour = '#8A93B8'): string {
  return strokePath('M-14 -4Q-7 -11 0 0Q7 -11 14 -4', colour, 3)
}

export function drawWindmill(bladeDegrees: number): string {
  // The sail is on one side of the rod, and the rod starts at 0, 0, so that `placeAt` can turn the
  // wing around the hub.
  const wing = joinElements(strokePath('M0 0V-56', '#8A6248', 3), drawShape('M2 -16H15V-54H2Z', '#FFF6E0', { line: 1, shade: 3, light: 0 }), strokePath('M2 -29H15M2 -42H15', '#D9BE98', 1.6))
  // `bladeDegrees` turns the whole wheel around 0, -80. The four wings are equal and 90 degrees
  // apart, so 100 degrees looks the same as 10. The hub is drawn after the wings and covers their
  // inner ends.
  return joinElements(
    drawShape('M-15 -76H15L22 0H-22Z', '#FFF1D6', { line: 1.4, shade: 5, light: 2 }),
    drawShape('M-18 -74Q-16 -98 0 -98Q16 -98 18 -74Z', '#E2704E', { line: 1.4, shade: 5, light: 2 }),
    fillPath(getRectanglePath(-7, -20, 14, 20, 7), '#A8714A'),
    fillPath(getRectanglePath(-5, -56, 10, 12, 4), '#8FC7E0'),
    placeAt(0, -80, 1, joinElements(...[0, 90, 180, 270].map(angle => placeAt(0, 0, 1, wing, angle)), fillPath(getEllipsePath(0, 0, 5), '#8A6248')), bladeDegrees),
  )
}

/**
 * Frames, chimney and door get darker versions of these two colours, so they have no settings of
 * their own.
 */
interface House { wallColour: string, roofColour: string, hasSnow?: boolean, isLit?: boolean }

/** Draws a house. If `isLit` is true, there is light behind the windows. */
export function drawHouse({ wallColour, roofColour, hasSnow, isLit }: House): string {
  const pane = isLit ? '#FFD86B' : '#BFE6F5'
  const frame = darkenColour(wallColour, 0.18)
  // `x` is the centre of the window. The pane is 4 units smaller than the frame in both
  // directions, which leaves a border of 2.
  const drawWindow = (x: number) => joinElements(
    fillPath(getRectanglePath(x - 8, -35, 16, 16, 3), frame),
    fillPath(getRectanglePath(x - 6, -33, 12, 12, 2), pane),
    strokePath(`M${x} -33v12M${x - 6} -27h12`, frame, 1.4),
  )
  // The chimney comes before the roof, which hides its slanted lower end. With snow the whole roof
  // is white, but the chimney and the door still use `roofColour`.
  return joinElements(
    drawShape('M18 -62V-84H29V-54Z', darkenColour(roofColour, 0.1), { line: 1, shade: 3, light: 0 }),
    hasSnow ? fillPath(getRectanglePath(16, -88, 15, 6, 3), '#FFFFFF') : '',
    drawShape('M-36 0V-44L0 -74L36 -44V0Z', wallColour, { line: 1, shade: 6, light: 2 }),
    drawWindow(-20),
    drawWindow(20),
    drawShape('M-8 0V-20Q-8 -29 0 -29Q8 -29 8 0Z', darkenColour(roofColour, 0.12), { line: 1, shade: 3, light: 0 }),
    fillPath(getEllipsePath(4.5, -12, 1.4), '#FFE39A'),
    drawShape('M-46 -38L-3 -79Q0 -81 3 -79L46 -38Q42 -33 38 -36L0 -67L-38 -36Q-42 -33 -46 -38Z', hasSnow ? '#FFFFFF' : roofColour, { line: 1, shade: 4, light: 1.5 }),
  )
}

export function drawHotAirBalloon(colours: readonly [string, string]): string {
  const balloonPath = 'M0 -100C34 -100 40 -66 28 -46C20 -34 12 -28 10 -20H-10C-12 -28 -20 -34 -28 -46C-40 -66 -34 -100 0 -100Z'
  // The ropes come first, so the balloon and the basket cover their ends. The stripes aren't
  // clipped, so a change to `balloonPath` also needs new stripe coordinates.
  return joinElements(
    strokePath('M-8 -20L-6 -8M8 -20L6 -8', '#A8714A', 1.4),
    drawShape(balloonPath, colours[0], { line: 1.2, shade: 7, light: 3 }),
    fillPath('M0 -98C12 -96 16 -60 5 -22H-5C-16 -60 -12 -96 0 -98Z', colours[1], 0.95),
    fillPath('M-19 -92C-38 -80 -30 -48 -15 -34C-24 -56 -24 -76 -19 -92ZM19 -92C38 -80 30 -48 15 -34C24 -56 24 -76 19 -92Z', colours[1], 0.8),
    drawShape(getRectanglePath(-8, -9, 16, 11, 3), '#C98F55', { line: 1, shade: 3, light: 0 }),
  )
}

/**
 * Uses the snowman's coordinates, in which the top of the head is at y = -82. Another hat passed
 * to `drawSnowman` must do the same.
 */
const woollyHat = joinElements(
  drawShape('M-17 -76Q-16 -98 0 -98Q16 -98 17 -76Q0 -82 -17 -76Z', palette.sky, { line: 0.8, shade: 4, light: 2 }),
  drawShape(getEllipsePath(0, -100, 6), '#FFFFFF', { line: 0.8, shade: 2, light: 0 }),
  drawShape('M-19 -74Q0 -86 19 -74L19 -80Q0 -91 -19 -80Z', '#FFFFFF', { line: 0.8, shade: 2, light: 0 }),
)

export function drawSnowman(hat = woollyHat): string {
  // Body and head overlap between y = -49 and -42. The scarf is drawn after both to hide this
  // joint, and the hat comes last, above the head.
  return joinElements(
    fillPath(getEllipsePath(2, 0, 34, 6), '#9DBBE0', 0.45),
    strokePath('M20 -44L42 -60M36 -56l2 -9M36 -56l9 2M-20 -44L-40 -54', '#94654A', 3),
    drawShape(getEllipsePath(0, -24, 27, 25), '#FFFFFF', { line: 1, shade: 7, light: 0 }),
    drawShape(getEllipsePath(0, -62, 20), '#FFFFFF', { line: 1, shade: 6, light: 0 }),
    fillPath(getEllipsePath(-7, -69, 2, 2.3) + getEllipsePath(7, -69, 2, 2.3), palette.ink),
    strokePath('M-6 -56Q0 -51 6 -56', palette.ink, 1.7),
    fillPath(getEllipsePath(-12, -61, 3, 2.1) + getEllipsePath(13, -61, 3, 2.1), '#FF9C8F', 0.7),
    fillPath('M-1 -66L15 -61L-1 -59Z', palette.acts),
    fillPath(getEllipsePath(0, -32, 2.2) + getEllipsePath(0, -22, 2.2), '#7B89B5'),
    drawShape('M-17 -50Q0 -38 17 -50L19 -44Q2 -32 -18 -43Z', palette.wrong, { line: 0.8, shade: 2, light: 0 }),
    drawShape('M8 -43L17 -24L9 -21L3 -41Z', palette.wrong, { line: 0.8, shade: 2, light: 0 }),
    hat,
  )
}

export function drawRabbit(colour = '#FFFFFF'): string {
  // The lower end of the ear is near 0, 0, so `degrees` tilts it around its root: negative to the
  // left, positive to the right.
  const drawEar = (x: number, degrees: number) => placeAt(x, -52, 1, joinElements(
    drawShape(getEllipsePath(0, -14, 5, 15), colour, { line: 1, shade: 2, light: 0 }),
    fillPath(getEllipsePath(0, -13, 2.2, 10), '#FFB9C0'),
  ), degrees)
  // Tail and ears are drawn before the body and the head, which cover the places where they are
  // attached. The paws come last, in front of the body.
  return joinElements(
    fillPath(getEllipsePath(0, 0, 24, 4), '#4A6080', 0.16),
    drawShape(getEllipsePath(20, -10, 6), colour, { line: 1, shade: 2, light: 0 }),
    drawShape(getEllipsePath(0, -15, 19, 16), colour, { line: 1, shade: 5, light: 0 }),
    drawEar(-6, -12),
    drawEar(7, 14),
    drawShape(getEllipsePath(0, -40, 18, 15.5), colour, { line: 1, shade: 4, light: 0 }),
    drawFace(0, -42, 0.75),
    drawShape(getEllipsePath(-8, -3, 6, 4) + getEllipsePath(8, -3, 6, 4), colour, { line: 0.8, shade: 1.5, light: 0 }),
  )
}

/** Draws a road or a stream. Each point has its own width, because a distant part looks narrower. */
export function drawRoad(points: readonly (readonly [x: number, y: number, width: number])[], colour: string): string {
  // The width is measured horizontally, not across the direction of the road: 100, 50 with width
  // 20 gives edges at x = 90 and 110. A part that runs sideways therefore looks narrower than its
  // width.
  const left = points.map(([x, y, width]) => [x - width / 2, y] as const)
  // Reversed, so that the outline can go along the left edge and come back along the right one.
  const right = points.map(([x, y, width]) => [x + width / 2, y] as const).reverse()
  const leftEdge = getCurvePath(left)
  // `slice(1)` removes the M of the second curve. With it, the right edge would start a separate
  // shape instead of closing the road.
  return joinElements(
    fillPath(`${leftEdge}L${getCurvePath(right).slice(1)}Z`, colour),
    strokePath(getCurvePath([...right].reverse()), darkenColour(colour, 0.07), 4, 0.8),
  )
}

export function drawSun(x: number, y: number, radius: number, colour = '#FFF9D6'): string {
  // The glow appends two opacity digits to the colour, so `colour` must have the form #RRGGBB. CC,
  // 55 and 00 give opacities of 0.8, 0.33 and 0, so the glow fades out completely at 4.5 times the
  // radius.
  return joinElements(
    fillWithGradient(getEllipsePath(x, y, radius * 4.5), [`${colour}CC`, `${colour}55`, `${colour}00`], true),
    fillPath(getEllipsePath(x, y, radius), mixColours(colour, '#FFFFFF', 0.55)),
  )
}

/** Size of a background picture that fills the whole screen. */
export const [backgroundWidth, backgroundHeight] = [2048, 1152]

/** Fills the background with a gradient. The first colour is at the top. */
export const drawSky = (...colours: string[]): string => fillWithGradient(getRectanglePath(0, 0, backgroundWidth, backgroundHeight), colours)
