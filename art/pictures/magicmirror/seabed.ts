/** Scene of the game 找不同 (spot the difference): a sunken ship and a submarine at the bottom of the sea. */
import type { Scene } from './scene'
import { palette } from '@/config/palette'
import { drawSeashell } from '../gameListTiles'
import { animalHeads } from '../shared/animalHeads'
import { drawCrab, drawFish } from '../shared/animalsAndObjects'
import { darkenColour, lightenColour } from '../shared/colour'
import { drawFace } from '../shared/face'
import { createRandomItems, drawLand } from '../shared/landscape'
import { drawPersonHead, people } from '../shared/people'
import { clipToPath, drawShape, fillPath, fillWithGradient, getEllipsePath, getHeartPath, getRectanglePath, getStarPath, joinElements, mirrorElements, placeAt, strokePath } from '../shared/svg'
import { sceneSize } from './scene'

/**
 * Shapes that should look flat, such as holes and openings, spread this style and set shade and
 * light to 0, so they keep the same line width as their neighbours.
 */
const smallStyle = { line: 1.4, shade: 4, light: 2 }
const normalStyle = { line: 2, shade: 8, light: 3 }
/**
 * Draws the same path twice: first a darker stroke that is 2.8 wider, then the coloured stroke
 * over it. With a width of 9, the lower stroke is 11.8 wide, so an edge of 1.4 stays visible on
 * both sides. In the reverse order the dark stroke would hide the colour.
 */
const drawLimb = (path: string, colour: string, width: number) => strokePath(path, darkenColour(colour, 0.3), width + 2.8) + strokePath(path, colour, width)

/**
 * The ray is 56 wide at the surface and 140 wide at y = 620, and leans to the left. For x = 130 it
 * ends between -100 and 40, so a part of it falls outside the picture.
 */
const drawLightRay = (x: number) => fillPath(`M${x} 0H${x + 56}L${x - 90} 620H${x - 230}Z`, '#FFFFFF', 0.1)
/**
 * The highlight moves and grows with the radius: for radius 10 it lies 3.5 to the left of the
 * centre and 3.5 above it, with a radius of 2.2. The width of the edge stays 1.8, so small bubbles
 * look thicker at the rim.
 */
function drawBubble(x: number, y: number, radius: number) {
  return joinElements(
    fillPath(getEllipsePath(x, y, radius), '#FFFFFF', 0.25),
    strokePath(getEllipsePath(x, y, radius), '#FFFFFF', 1.8, 0.75),
    fillPath(getEllipsePath(x - radius * 0.35, y - radius * 0.35, radius * 0.22), '#FFFFFF', 0.9),
  )
}

/** Draws a round window of a ship. `passenger` looks out of the window. */
function drawRoundWindow(radius: number, passenger: string, rimColour = '#FFF3D6', glassColour = '#C9F0FB') {
  // The rim is a disc that is 6 larger than the glass, and the glass covers all but a ring of it.
  // The passenger is clipped to the glass, so a head that is larger than the window doesn't spill
  // over the rim. The reflection comes last, so that it runs across the passenger too.
  return joinElements(
    drawShape(getEllipsePath(0, 0, radius + 6), rimColour, smallStyle),
    fillPath(getEllipsePath(0, 0, radius), glassColour),
    clipToPath(getEllipsePath(0, 0, radius), passenger),
    strokePath(`M${-radius * 0.6} ${-radius * 0.3}Q${-radius * 0.5} ${-radius * 0.7} ${-radius * 0.1} ${-radius * 0.76}`, '#FFFFFF', 3, 0.8),
  )
}

/**
 * The submarine and the treasure chest share this colour, so changing it recolours both.
 */
const yellow = '#FFC93C'
/**
 * This is not a part of the submarine, because it is a difference of its own. The scene draws it
 * before the submarine, whose tower starts at y = 84 and hides the foot of the tube. That is why
 * the foot can reach down to y = 101, although the area of the difference ends at 94.
 */
const periscope = drawLimb('M0 30V-14Q0 -22 10 -22H18', '#FF7A5C', 9) + drawShape(getRectanglePath(16, -31, 10, 18, 4), '#5B6B8A', smallStyle)
/**
 * The fin, the propeller and the tower come before the hull, which covers their inner ends. The
 * row of rivets sinks towards both ends of the hull through Math.abs(x) / 8: the rivet at -8 is at
 * y = -39, the one at -88 at y = -29. The heads get smaller along with their windows.
 */
const submarine = joinElements(
  drawShape('M96 -10L128 -34V34L96 10Z', '#FF7A5C', normalStyle),
  drawShape(getEllipsePath(136, -15, 6, 17) + getEllipsePath(136, 15, 6, 17), '#DCE2EC', smallStyle),
  drawShape('M-52 -44L-42 -88H30L42 -44Z', yellow, normalStyle),
  drawShape('M-118 0Q-112 -56 -20 -58H40Q104 -50 112 0Q104 50 40 58H-20Q-112 56 -118 0Z', yellow, { line: 2.2, shade: 13, light: 6 }),
  strokePath('M-104 30Q-60 44 0 44H40Q84 40 100 26', '#FF7A5C', 7),
  fillPath([-88, -52, -8, 36, 76].map(x => getEllipsePath(x, -40 + Math.abs(x) / 8, 2.6)).join(''), darkenColour(yellow, 0.2)),
  placeAt(-58, -4, 1, drawRoundWindow(29, placeAt(0, 6, 0.36, animalHeads.cat))),
  placeAt(12, -4, 1, drawRoundWindow(25, placeAt(0, 6, 0.3, animalHeads.mouse))),
  placeAt(70, -6, 1, drawRoundWindow(16, placeAt(0, 6, 0.2, animalHeads.duck))),
)

/**
 * Used both as the body and as the clip path for the markings on it, so the markings follow when
 * the shape changes.
 */
const whalePath = 'M-130 0Q-126 -70 -30 -72Q62 -70 118 -18Q142 -14 144 -48Q166 -42 170 -26Q184 -40 202 -34Q198 6 142 20Q82 62 -20 62Q-122 60 -130 0Z'
/**
 * The belly is drawn far too large, down to y = 80, and the clip path cuts it to the body. The fin
 * comes after the clipped group because it reaches below the body. Shade and light are 0 here,
 * since the markings supply the lighter and darker parts.
 */
const whale = joinElements(
  drawShape(whalePath, '#6C9BE8', { line: 2, shade: 0, light: 0 }),
  clipToPath(whalePath, joinElements(
    fillPath('M-140 10Q-60 34 30 18Q60 40 40 80H-140Z', '#EAF4FF'),
    strokePath('M-100 30Q-60 46 -20 44M-90 44Q-50 58 0 54M-20 32Q10 34 34 28', '#B9D2F2', 3),
    fillPath('M-120 -20Q-100 -64 -30 -66Q20 -64 60 -42Q-20 -58 -70 -46Q-104 -38 -120 -20Z', '#9BBFF5', 0.8),
  )),
  drawShape('M-10 28Q0 66 36 70Q40 44 22 24Z', '#5A88D6', smallStyle),
  fillPath(getEllipsePath(-80, -10, 6, 7.4), palette.ink),
  fillPath(getEllipsePath(-82, -13, 2), '#FFFFFF'),
  strokePath('M-112 4Q-100 20 -80 16', palette.ink, 3.4),
  fillPath(getEllipsePath(-62, 4, 9, 6), '#FF9C8F', 0.7),
)

function drawJellyfish(colour: string) {
  // The tentacles start at y = 0 behind the bell, which is drawn later and hides their upper ends.
  // Neighbours bend to opposite sides, and i % 3 varies the length: 42, 50, 58, 42, 50. In the
  // path, "t" continues each curve with a mirrored bend. All colours derive from the parameter, so
  // a difference in colour needs only another argument.
  return joinElements(
    ...[-24, -12, 0, 12, 24].map((x, i) => strokePath(`M${x} 0q${i % 2 ? 9 : -9} 12 0 24t0 ${18 + i % 3 * 8}`, lightenColour(colour, 0.25), 5)),
    drawShape('M-36 2Q-36 -46 0 -46Q36 -46 36 2Q27 10 18 2Q9 10 0 2Q-9 10 -18 2Q-27 10 -36 2Z', colour, smallStyle),
    drawFace(0, -20, 1.1),
  )
}

/** Draws a turtle that swims to the left. */
function drawTurtle(pattern: string) {
  // Drawing order decides what lies behind the shell: two flippers and the head come before it,
  // the front flipper after it. The pattern goes between the shell and the front flipper. It isn't
  // clipped, so it must fit on the shell, which spans roughly -52 to 56 horizontally and -48 to 14
  // vertically.
  const drawFlipper = (path: string) => drawShape(path, '#7CCF6A', smallStyle)
  return joinElements(
    drawFlipper('M26 10Q54 34 66 30Q64 12 40 -2Z'),
    drawFlipper('M30 -16Q56 -38 66 -32Q62 -14 40 -6Z'),
    drawShape(getEllipsePath(-62, -12, 21, 18), '#7CCF6A', smallStyle),
    drawShape('M-50 6Q-54 -46 4 -48Q56 -44 56 -4Q30 14 0 14Q-34 16 -50 6Z', '#D99A5B', normalStyle),
    pattern,
    drawShape('M-30 8Q-46 44 -66 50Q-72 24 -48 4Z', '#7CCF6A', smallStyle),
    fillPath(getEllipsePath(-69, -16, 3.4, 4.2), palette.ink),
    strokePath('M-79 -4Q-72 2 -65 -2', palette.ink, 2.4),
    fillPath(getEllipsePath(-58, -5, 4.6, 3), '#FF9C8F', 0.7),
  )
}
/**
 * These plates and the hearts below are the two patterns for the turtle. They use the coordinates
 * of the turtle, so they must move with its shell.
 */
const shellPlates = fillPath('M-16 -36L2 -42L18 -34L14 -16L-6 -14ZM-38 -16L-24 -28L-14 -10L-26 2L-42 0ZM24 -14L38 -26L48 -8L36 2L22 0ZM-12 -6H12L10 8H-8Z', '#B9743C')
/**
 * Three hearts in another colour replace the four plates; the rest of the turtle stays the same in
 * both pictures.
 */
const shellHearts = fillPath(getHeartPath(2, -28, 22) + getHeartPath(-26, -10, 22) + getHeartPath(30, -12, 22), '#FF5F6E')

function drawSeahorse(colour: string) {
  // The tail and the back fin come first, so that the body covers where they join. The fin and the
  // crest use lighter tones of the same colour. The scene shows the seahorse at scale 1.1 or 0.7,
  // and moves the small one down by 16: the point at y = 42 in the tail then stays at about 450 in
  // both pictures.
  return joinElements(
    drawLimb('M8 10Q12 34 -2 42Q-16 46 -14 34Q-8 28 -4 34', colour, 9),
    drawShape('M14 -22Q30 -26 30 -10Q30 4 16 4Z', lightenColour(colour, 0.4), smallStyle),
    drawShape('M2 -42Q18 -40 18 -16Q20 8 10 18Q-8 12 -10 -8Q-10 -30 2 -42Z', colour, smallStyle),
    strokePath('M-6 -18H12M-8 -6H13M-4 6H12', darkenColour(colour, 0.14), 2.6),
    drawShape('M6 -62L14 -72L16 -60L26 -62L20 -50Z', lightenColour(colour, 0.4), smallStyle),
    drawShape('M-34 -47Q-34 -54 -14 -56Q-6 -70 8 -64Q22 -56 16 -42Q4 -30 -10 -40Q-32 -38 -34 -47Z', colour, smallStyle),
    fillPath(getEllipsePath(0, -53, 3.2, 4), palette.ink),
    fillPath(getEllipsePath(4, -44, 4.4, 3), '#FF9C8F', 0.7),
  )
}

/**
 * Listed from back to front: the legs, flippers and air tank lie behind the body, and the arms
 * start under it. The head comes before the helmet, so that the faint glass and its rim lie over
 * the face. Spreading people.girl changes the hair only here and leaves the shared person
 * untouched.
 */
const diver = joinElements(
  drawLimb('M-7 -8Q-14 10 -8 22M7 -8Q16 6 22 16', '#3F6FB5', 10),
  drawShape('M-14 18Q-26 44 -16 50Q-2 48 0 20ZM16 20Q26 44 38 42Q44 30 28 10Z', '#62C95A', smallStyle),
  drawShape(getRectanglePath(8, -40, 18, 34, 8), '#FF9A3C', smallStyle),
  drawLimb('M-12 -32Q-26 -30 -36 -40M12 -32Q26 -24 36 -30', '#3F6FB5', 8),
  fillPath(getEllipsePath(-38, -42, 5) + getEllipsePath(38, -31, 5), '#FFD9B8'),
  drawShape(getRectanglePath(-14, -42, 28, 38, 11), '#4A8DF0', smallStyle),
  strokePath('M-12 -18H12', '#FFD43C', 5),
  placeAt(-33, -90, 0.33, drawPersonHead({ ...people.girl, hair: '#C9703C' })),
  fillPath(getEllipsePath(0, -60, 34, 33), '#E9FBFF', 0.3),
  strokePath(getEllipsePath(0, -60, 34, 33), '#FFFFFF', 4.4),
  strokePath('M-22 -72Q-16 -84 -4 -86', '#FFFFFF', 4, 0.9),
)

const shipColour = '#A8714A'
/**
 * Serves as the shape of the hull and as the clip path for its planks.
 */
const hullPath = 'M-176 -124L-148 -112Q-130 -84 -70 -86H84Q122 -96 136 -142L170 -150Q164 -40 104 28H-84Q-150 -30 -176 -124Z'
/**
 * The mast ends at y = -80, slightly below the deck line at -86, so the hull drawn over it hides
 * its foot. The planks run from edge to edge and are cut off by the clip path. The round window is
 * missing here because it is a difference: the scene places it in picture coordinates, so whoever
 * moves or tilts the wreck must move the window as well.
 */
const wreck = joinElements(
  drawLimb('M-34 -80L-30 -250', shipColour, 12),
  drawLimb('M-88 -206L32 -202', shipColour, 7),
  drawShape('M-80 -202L24 -198Q34 -150 22 -112L6 -128L-10 -108L-28 -126L-46 -104L-62 -124L-84 -110Q-94 -160 -80 -202Z', '#FFF1D6', normalStyle),
  drawShape('M-56 -176H-32V-152H-56Z', '#8ED0F5', { ...smallStyle, shade: 0, light: 0 }),
  drawShape('M-29 -250L16 -262L8 -246L18 -230L-29 -224Z', '#FF5F5F', smallStyle),
  drawShape(hullPath, shipColour, { line: 2.6, shade: 12, light: 5 }),
  clipToPath(hullPath, strokePath('M-180 -66Q0 -40 180 -84M-160 -36Q0 -10 170 -52M-140 -6Q0 18 160 -20', '#8A5638', 3)),
  drawShape('M40 -34L58 -48L74 -36L92 -44L96 -18L84 -2L66 -8L48 -2L36 -14Z', '#5A3A3A', { ...smallStyle, shade: 0, light: 0 }),
  strokePath('M-170 -122L-146 -110Q-130 -82 -70 -84H84Q122 -94 138 -142L166 -149', '#D99A5B', 9),
)
/**
 * The pupils sit 2 to the right of the centres of the whites and 1 lower, so the eyes look
 * sideways. They span -17 to 18, nearly the full width of the window with radius 18 in which they
 * appear.
 */
const lurkingEyes = fillPath(getEllipsePath(-9, 0, 8, 9) + getEllipsePath(10, 0, 8, 9), '#FFFFFF') + fillPath(getEllipsePath(-7, 1, 4) + getEllipsePath(12, 1, 4), palette.ink)

/**
 * The open lid is the back layer, then come the coins and jewels, then the front of the box. The
 * front starts at y = -52 and hides the lower part of the coins: one at y = -54 reaches down to
 * -41. Moving the front further up in this list would make the coins float before the chest.
 */
const chest = joinElements(
  fillPath(getEllipsePath(4, 2, 78, 8), '#A87A3A', 0.35),
  drawShape('M-70 -52Q-76 -104 -50 -110H50Q76 -104 70 -52Z', '#8A5238', normalStyle),
  strokePath('M-40 -108V-54M40 -108V-54', yellow, 9),
  drawShape([[-44, -54], [-22, -64], [2, -70], [24, -64], [44, -54], [-8, -54], [14, -54]].map(([x, y]) => getEllipsePath(x!, y!, 16, 13)).join(''), yellow, smallStyle),
  drawShape(getEllipsePath(-30, -64, 8), '#FF5F6E', smallStyle),
  drawShape('M28 -76L38 -66L28 -54L18 -66Z', '#62C9E8', smallStyle),
  drawShape(getRectanglePath(-72, -52, 144, 54, 7), '#B9743C', normalStyle),
  strokePath('M-40 -50V0M40 -50V0', yellow, 9),
  drawShape(getRectanglePath(-13, -56, 26, 28, 5), yellow, smallStyle),
  fillPath(getEllipsePath(0, -45, 4) + getRectanglePath(-2, -45, 4, 11), '#5A3A3A'),
)
/**
 * The origin is at the base, so the crown can be set down on the coins. It is drawn after the
 * chest, and the picture without it simply shows the complete chest. At scale 0.9 the outer balls
 * reach about 32 to each side, which fits into the area of 76.
 */
const crown = joinElements(
  drawShape('M-25 0L-30 -32L-14 -16L0 -38L14 -16L30 -32L25 0Q0 7 -25 0Z', '#FFE04A', smallStyle),
  drawShape(getEllipsePath(0, -41, 5) + getEllipsePath(-31, -34, 4.4) + getEllipsePath(31, -34, 4.4), '#FF5F6E', smallStyle),
  fillPath(getEllipsePath(-12, -6, 3.6) + getEllipsePath(0, -5, 3.6) + getEllipsePath(12, -6, 3.6), '#4FB8F0'),
)

/**
 * Multiplying each x by -1 or 1 gives three arms on the left and their mirror images on the right.
 * The second one, for example, runs from x = 16 to 72, or from -16 to -72. The body is drawn over
 * the arms and hides where they begin.
 */
const octopus = joinElements(
  ...[-1, 1].flatMap(direction => [
    `M${direction * 18} -24Q${direction * 62} -20 ${direction * 66} -44Q${direction * 64} -58 ${direction * 52} -52`,
    `M${direction * 16} -14Q${direction * 56} 10 ${direction * 72} -8`,
    `M${direction * 8} -10Q${direction * 22} 18 ${direction * 42} 10`,
  ]).map(path => drawLimb(path, '#B48BEF', 14)),
  drawShape('M-40 -26Q-52 -98 0 -100Q52 -98 40 -26Q20 -4 0 -6Q-20 -4 -40 -26Z', '#B48BEF', normalStyle),
  fillPath(getEllipsePath(-22, -78, 7, 5) + getEllipsePath(-8, -86, 4, 3), '#FFFFFF', 0.6),
  drawFace(0, -50, 1.5),
)
/**
 * Drawn at y = 642, while the head of the octopus starts at 632, so the cap overlaps it by about
 * 10. The head is complete underneath, which lets the other picture leave out the cap.
 */
const sailorCap = joinElements(
  drawShape('M-30 -4Q-38 -30 0 -32Q38 -30 30 -4Z', '#FFFFFF', smallStyle),
  drawShape(getRectanglePath(-27, -12, 54, 13, 6), '#3F6FB5', smallStyle),
  fillPath(getStarPath(0, -20, 7), '#FFC93C'),
)

/**
 * Only the number of arms varies. The size and the face stay the same, so the two versions differ
 * just in their outline.
 */
const drawStarfish = (armCount: number) => drawShape(getStarPath(0, 0, 32, armCount, 0.5), '#FF8A4C', { line: 2, shade: 5, light: 2 }) + drawFace(0, -2, 0.75)

function drawSeaweed(colour: string, height: number) {
  // One edge of the blade climbs from x - 7 to the tip, the other returns to x + 8. Only the
  // vertical positions depend on the height, so a taller blade becomes longer but not wider.
  const drawBlade = (x: number, bladeHeight: number) => drawShape(`M${x - 7} 0Q${x - 26} ${-bladeHeight * 0.3} ${x - 6} ${-bladeHeight * 0.52}Q${x + 10} ${-bladeHeight * 0.76} ${x} ${-bladeHeight}Q${x + 26} ${-bladeHeight * 0.74} ${x + 10} ${-bladeHeight * 0.48}Q${x - 6} ${-bladeHeight * 0.26} ${x + 8} 0Z`, colour, smallStyle)
  // The tallest blade comes last and stands in front. A height of 120 gives blades of 84, 96 and
  // 120.
  return drawBlade(-22, height * 0.7) + drawBlade(20, height * 0.8) + drawBlade(0, height)
}
/**
 * All branches are one path, so the whole dark stroke lies below the whole coloured one. Drawing
 * each branch with its own edge would put dark lines across the forks. The widths 14 and 10 leave
 * an edge of 2 on each side.
 */
function drawCoral(colour: string) {
  const branchesPath = 'M0 0V-52M0 -20Q-22 -24 -24 -50M0 -30Q20 -32 24 -62M-15 -31Q-34 -34 -36 -46M14 -38Q32 -40 38 -50'
  return strokePath(branchesPath, darkenColour(colour, 0.28), 14) + strokePath(branchesPath, colour, 10) + strokePath('M-2 -4V-48M-24 -40V-48M23 -52V-60', lightenColour(colour, 0.5), 3)
}
function drawSponge(colour: string) {
  // Each entry holds the x position, the height and half the width at the top. A tube narrows to
  // 70% at its foot: with 12 it is 24 wide at the top and 16.8 at the bottom. The middle tube is
  // the shortest and comes last, so it stands in front.
  return [[-20, 46, 12], [18, 58, 13], [0, 36, 12]].map(([x, height, halfWidth]) => joinElements(
    drawShape(`M${x! - halfWidth! * 0.7} 0L${x! - halfWidth!} ${-height!}H${x! + halfWidth!}L${x! + halfWidth! * 0.7} 0Z`, colour, smallStyle),
    drawShape(getEllipsePath(x!, -height!, halfWidth!, 5), darkenColour(colour, 0.3), { ...smallStyle, shade: 0, light: 0 }),
  )).join('')
}
/** Draws a plant or a coral, with some sand over its lower end. */
const drawPlantInSand = (x: number, y: number, scale: number, plant: string) => placeAt(x, y, scale, plant + fillPath('M-46 3Q-20 -8 0 -8Q20 -8 46 3Q20 9 0 9Q-20 9 -46 3Z', '#F9DFA3'))

const drawSmallSeashell = (colour: string) => drawShape('M-5 4L-14 -8Q-12 -20 0 -20Q12 -20 14 -8L5 4Z', colour, { ...smallStyle, shade: 3 }) + strokePath('M0 -15V0M-7 -13L-3 0M7 -13L3 0', darkenColour(colour, 0.16), 1.8)

function drawPufferfish(colour: string) {
  // Turns one spike around the centre: 14 steps of 25.7 make 359.8 degrees, almost exactly a full
  // circle. The spikes start at a distance of 32 and the body has a radius of 36, so the body
  // hides their bases and their tips stand out by 11.
  const spikes = Array.from({ length: 14 }, (_, i) => placeAt(0, 0, 1, drawShape('M-6 -32L0 -47L6 -32Z', darkenColour(colour, 0.08), smallStyle), i * 25.7)).join('')
  return joinElements(
    drawShape('M32 -4L54 -20Q50 0 54 18Z', darkenColour(colour, 0.08), smallStyle),
    spikes,
    drawShape(getEllipsePath(0, 0, 36), colour, normalStyle),
    fillPath('M-30 14Q0 26 30 14Q20 34 0 34Q-20 34 -30 14Z', '#FFFBE8'),
    drawFace(-4, -6, 1.4),
  )
}

/**
 * The ring uses the same double stroke as drawLimb, with an edge of 1.4 on each side. It touches
 * the upper end of the shaft at about y = -53.
 */
const anchor = joinElements(
  drawLimb('M0 -52V22M-18 -36H18M-34 0Q-30 26 0 26Q30 26 34 0', '#7A8AA8', 9),
  strokePath(getEllipsePath(0, -62, 9), darkenColour('#7A8AA8', 0.3), 8.8),
  strokePath(getEllipsePath(0, -62, 9), '#7A8AA8', 6),
)
/**
 * The note is drawn over the bottle in solid colours, as the glass isn't transparent. The cork
 * begins at x = 40, where the neck ends.
 */
const bottle = joinElements(
  drawShape('M-34 -13H14Q20 -13 26 -7H40V7H26Q20 13 14 13H-34Q-40 0 -34 -13Z', '#B9EBD0', smallStyle),
  drawShape(getRectanglePath(40, -6, 9, 12, 3), '#B9743C', smallStyle),
  drawShape(getRectanglePath(-26, -7, 34, 14, 3), '#FFF6E0', { ...smallStyle, shade: 2 }),
  strokePath('M-9 -7V7', '#FF5F5F', 4),
)

/**
 * Later layers cover earlier ones, so the order matters: water, submarine, sand, ship, swimming
 * animals, foreground. The sand gradient after the ship buries its lower part and fades out below.
 * Positions are picture coordinates, so objects that touch, such as the chest and the crown, must
 * move together. Areas don't clip their content: both versions of a difference, with their
 * outlines, must fit inside the area unless a later layer hides the rest. The tests expect ten
 * differences. The small shells turn by x % 40 - 20 degrees, so 34 gives 14 and 770 gives -10.
 */
export const seabed: Scene = [
  fillWithGradient(getRectanglePath(0, 0, sceneSize, sceneSize), ['#A9ECF7', '#63CCEC', '#3FACDD', '#3A98CF']),
  drawLightRay(130),
  drawLightRay(300),
  drawLightRay(520),
  drawLightRay(760),
  strokePath('M0 12Q50 -4 100 12T200 12T300 12T400 12T500 12T600 12T700 12T800 12', '#FFFFFF', 6, 0.7),
  ...[[52, 500, 1.1], [168, 480, 0.9], [330, 560, 1], [420, 570, 0.8], [500, 556, 0.9]].map(([x, y, scale]) => placeAt(x!, y!, scale!, drawSeaweed('#3C93BE', 120))),
  drawLand([[0, 500], [130, 440], [290, 520], [460, 540], [640, 470], [sceneSize, 430]], sceneSize, '#3B9FD0', '#4FB0DA'),
  createRandomItems(6, 16, random => drawBubble(random() * sceneSize, 60 + random() * 480, 3 + random() * 5)).join(''),
  placeAt(628, 128, 0.8, whale),
  // Submarine and jellyfish
  { x: 132, y: 32, width: 62, height: 62, original: placeAt(160, 74, 0.9, periscope), changed: placeAt(166, 74, 0.9, mirrorElements(periscope)) },
  placeAt(170, 172, 1, submarine),
  ...[[326, 150, 9], [346, 128, 6], [334, 184, 5], [362, 150, 4]].map(([x, y, r]) => drawBubble(x!, y!, r!)),
  { x: 388, y: 52, width: 84, height: 120, original: placeAt(430, 108, 1, drawJellyfish('#FF9DC4')), changed: placeAt(430, 108, 1, drawJellyfish('#FFD04A')) },
  placeAt(500, 70, 0.56, drawJellyfish('#C9A7F5')),
  // Sand with the sunken ship
  drawLand([[0, 610], [180, 580], [380, 620], [600, 590], [sceneSize, 560]], sceneSize, '#FBE3A8', '#F0CB82'),
  createRandomItems(4, 60, random => fillPath(getEllipsePath(random() * sceneSize, 640 + random() * 160, 1.6 + random() * 1.6), '#D9B264', 0.6)).join(''),
  placeAt(640, 576, 1.02, placeAt(0, 0, 1, wreck, 7)),
  { x: 548, y: 516, width: 54, height: 54, original: placeAt(575, 543, 1, drawRoundWindow(18, '', '#D99A5B', '#5A3A3A')), changed: placeAt(575, 543, 1, drawRoundWindow(18, lurkingEyes, '#D99A5B', '#5A3A3A')) },
  placeAt(718, 556, 0.7, drawFish('#FFD43C', '#F29A2E')),
  fillWithGradient('M470 650Q540 590 600 600Q700 606 810 590V690H470Z', ['#FADFA2', '#FADFA2', '#F8DB9C00']),
  // Animals and a diver in the water
  { x: 330, y: 222, width: 150, height: 110, original: placeAt(412, 278, 1, drawTurtle(shellPlates)), changed: placeAt(412, 278, 1, drawTurtle(shellHearts)) },
  placeAt(250, 400, 1.25, diver, -8),
  ...[[560, 262], [634, 286], [690, 250]].map(([x, y]) => placeAt(x!, y!, 0.9, drawFish('#FF7A7A'))),
  { x: 730, y: 266, width: 66, height: 50, original: placeAt(760, 292, 0.74, drawFish('#FF7A7A')), changed: placeAt(766, 292, 0.74, mirrorElements(drawFish('#FF7A7A'))) },
  { x: 34, y: 318, width: 84, height: 148, original: placeAt(78, 404, 1.1, drawSeahorse('#FFB03C')), changed: placeAt(78, 420, 0.7, drawSeahorse('#FFB03C')) },
  placeAt(502, 368, 0.86, drawPufferfish('#FFD75E')),
  ...[[352, 392], [380, 410], [350, 430], [396, 440], [372, 462]].map(([x, y]) => placeAt(x!, y!, 0.4, drawFish('#B9F0C8'))),
  // Foreground: corals, treasure chest and octopus
  drawPlantInSand(130, 618, 1.5, drawCoral('#FF8FA3')),
  drawPlantInSand(44, 640, 1.3, drawSeaweed('#4DBB7B', 150)),
  drawPlantInSand(448, 636, 1.3, drawCoral('#FFAE6B')),
  drawPlantInSand(200, 644, 1, drawSponge('#B48BEF')),
  placeAt(340, 716, 1.1, chest),
  { x: 290, y: 572, width: 76, height: 62, original: placeAt(326, 626, 0.9, crown), changed: '' },
  placeAt(660, 742, 1.1, octopus),
  { x: 620, y: 602, width: 80, height: 52, original: placeAt(660, 642, 1, sailorCap), changed: '' },
  { x: 60, y: 650, width: 110, height: 118, original: drawSeashell(114, 730, true), changed: drawSeashell(114, 730) },
  { x: 452, y: 690, width: 76, height: 76, original: placeAt(490, 730, 1, drawStarfish(5)), changed: placeAt(490, 730, 1, drawStarfish(8)) },
  placeAt(230, 776, 1.2, drawCrab()),
  placeAt(548, 662, 0.8, anchor, 20),
  placeAt(398, 764, 0.9, bottle, -14),
  ...[[34, 772, '#B48BEF'], [300, 744, '#FFB03C'], [560, 772, '#FF9DB7'], [770, 690, '#FFFFFF']].map(([x, y, colour]) => placeAt(Number(x), Number(y), 1, drawSmallSeashell(String(colour)), Number(x) % 40 - 20)),
  placeAt(152, 560, 0.8, mirrorElements(drawFish('#FF8A3C', '#FFFFFF'))),
]
