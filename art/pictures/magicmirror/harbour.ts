/** Scene of the game 找不同 (spot the difference): a harbour with a market and a fisherman. */
import type { Scene } from './scene'
import { palette } from '@/config/palette'
import { animalHeads } from '../shared/animalHeads'
import { drawCrab, drawFish, drawFlyingSeagull, drawLighthouse, drawSailingBoat, drawStandingSeagull } from '../shared/animalsAndObjects'
import { darkenColour } from '../shared/colour'
import { drawSittingAnimal } from '../shared/farmAnimals'
import { createRandomItems, drawCloud, drawHouse, drawLand, drawSun, drawWindmill } from '../shared/landscape'
import { drawPerson, people } from '../shared/people'
import { drawBush, drawRoundTree } from '../shared/plants'
import { clipToPath, drawShape, fillPath, fillWithGradient, getEllipsePath, getRectanglePath, joinElements, mirrorElements, placeAt, strokePath } from '../shared/svg'
import { sceneSize } from './scene'

/**
 * Thinner outline and shading for small parts such as roofs, flags and crates. The larger bodies
 * use normalStyle, so that small parts do not look heavy beside them.
 */
const smallStyle = { line: 1.4, shade: 4, light: 1.5 }
const normalStyle = { line: 2, shade: 6, light: 2.5 }

/**
 * The origin is the middle of the foot and y runs upwards into negative numbers, so the caller
 * gives the ground line. A height of 74 puts the top of the wall at -74, the eaves at -71 and the
 * ridge at -108. Keep the height above 63: the upper window frames end at 32 - height, and the
 * frame of the lower window starts at -31.
 */
function drawTownHouse(wallColour: string, roofColour: string, height: number) {
  // Here x is the middle of the window, but y is near its top: the white frame runs from y - 2 to
  // y + 20 and sticks out 3 units around the blue pane.
  const drawWindow = (x: number, y: number) => fillPath(getRectanglePath(x - 9, y - 2, 18, 22, 3), '#FFFFFF') + fillPath(getRectanglePath(x - 6, y + 1, 12, 16, 1), '#7DBFE4')
  // The upper windows hang from the top of the wall, while the door and the lower window have
  // fixed distances to the ground. A higher house therefore only gets more bare wall between the
  // two floors.
  return joinElements(
    drawShape(`M-29 0V${-height}H29V0Z`, wallColour, smallStyle),
    drawShape(`M-34 ${-height + 3}L0 ${-height - 34}L34 ${-height + 3}Z`, roofColour, smallStyle),
    fillPath(getEllipsePath(0, -height - 11, 6), '#FFF3DC'),
    drawWindow(-13, -height + 12),
    drawWindow(13, -height + 12),
    fillPath('M-21 0V-22Q-21 -30 -13 -30Q-5 -30 -5 -22V0Z', darkenColour(roofColour, 0.2)),
    drawWindow(13, -29),
  )
}

/**
 * The scene lists this before the town houses, so a roof is painted over the foot of the chimney.
 * The smoke comes first here, which keeps it behind the stack.
 */
const smokingChimney = joinElements(
  fillPath(getEllipsePath(8, -54, 9) + getEllipsePath(17, -70, 11) + getEllipsePath(5, -72, 8), '#FFFFFF', 0.85),
  drawShape(getRectanglePath(-7, -42, 16, 34, 2), '#B5604A', smallStyle),
)

/** Draws water in front of a boat or a post, to hide the part that is under water. */
function drawRipples(x: number, y: number, halfWidth: number) {
  // The T command mirrors the previous control point, so the top edge rises in its left half and
  // dips in its right half. The white line repeats exactly that edge; change both paths together.
  // x and y are in the coordinates of the caller, and the call must follow the boat or post in the
  // list: drawRipples(68, 396, 36) covers x 32 to 104.
  return joinElements(
    fillPath(`M${x - halfWidth} ${y}Q${x - halfWidth / 2} ${y - 7} ${x} ${y}T${x + halfWidth} ${y}Q${x + halfWidth / 2} ${y + 14} ${x} ${y + 13}T${x - halfWidth} ${y}Z`, '#57BDE4'),
    strokePath(`M${x - halfWidth} ${y}Q${x - halfWidth / 2} ${y - 7} ${x} ${y}T${x + halfWidth} ${y}`, '#E9FAFF', 3, 0.9),
  )
}

/**
 * One wedge at the top of the ring is turned to four angles, 90 degrees apart. The middle looks
 * like a hole because it has the same blue as the hull in drawFishingBoat, so a new hull colour
 * must be set here too.
 */
const lifebelt = joinElements(
  drawShape(getEllipsePath(0, 0, 24), '#FFFFFF', normalStyle),
  ...[45, 135, 225, 315].map(degrees => placeAt(0, 0, 1, fillPath('M-7 -24Q0 -26 7 -24L3.5 -11H-3.5Z', palette.wrong), degrees)),
  fillPath(getEllipsePath(0, 0, 11), '#3C7FC4'),
)

/**
 * `captain` is the drawing of a head. It is shrunk to 0.3 and gets a body and a cap here, so the
 * two versions in the scene differ only in the animal behind the window.
 */
function drawFishingBoat(captain: string) {
  // Used three times: as glass, as clip for the captain, and as frame. The frame is drawn after
  // the captain, so it covers the cut edge. The captain is placed at x -21, the middle of this
  // pane.
  const panePath = getRectanglePath(-50, -112, 58, 50, 8)
  // The three portholes form one path, so one fill and one stroke are enough for all of them.
  const windowsPath = getEllipsePath(-66, -6, 8) + getEllipsePath(-28, -3, 8) + getEllipsePath(10, -4, 8)
  // Painted from back to front. The mast, funnel, cabin and box all run on below the edge of the
  // hull, and the hull is drawn over their lower ends; drawn earlier, it would leave those ends
  // visible.
  return joinElements(
    strokePath('M102 -52V-158', '#8A5A48', 5),
    drawShape('M104 -158L142 -145L104 -130Z', '#FFD02E', smallStyle),
    fillPath(getEllipsePath(46, -142, 9) + getEllipsePath(58, -156, 12) + getEllipsePath(43, -165, 9) + getEllipsePath(66, -174, 8), '#FFFFFF', 0.85),
    drawShape(getRectanglePath(28, -128, 28, 76, 4), '#F7C948', smallStyle),
    fillPath(getRectanglePath(28, -114, 28, 13), palette.wrong),
    drawShape(getRectanglePath(-66, -122, 90, 84, 8), '#FFFDF4', normalStyle),
    fillPath(panePath, '#9AD6EE'),
    clipToPath(panePath, placeAt(-21, -78, 1, joinElements(
      drawShape('M-28 40Q-26 14 0 12Q26 14 28 40Z', '#31507F', smallStyle),
      placeAt(0, -1, 0.3, captain),
      drawShape('M-20 -12Q-26 -32 0 -33Q26 -32 20 -12Q0 -19 -20 -12Z', '#31507F', smallStyle),
      fillPath(getEllipsePath(0, -22, 4), '#FFD02E'),
    ))),
    strokePath(panePath, '#C98F5E', 4),
    drawShape(getRectanglePath(-78, -133, 112, 14, 7), palette.wrong, smallStyle),
    drawShape(getRectanglePath(66, -78, 24, 34, 6), '#C98F5E', smallStyle),
    strokePath('M66 -68H90M66 -56H90', '#8A5A48', 2.5),
    drawShape('M-132 -52Q-60 -38 40 -40L126 -66Q122 -14 96 14H-96Q-126 0 -132 -52Z', '#3C7FC4', normalStyle),
    strokePath('M-122 -30Q-50 -20 40 -22L118 -44', '#FFFFFF', 6),
    fillPath(windowsPath, '#FFE9A8'),
    strokePath(windowsPath, '#2A5D94', 2.5),
    placeAt(68, -12, 0.72, lifebelt),
  )
}

/**
 * Expects two colours, because the strips choose with i % 2; a third colour would never be used.
 */
function drawClothRoof(colours: readonly string[]) {
  // Each strip is 24 wide at the top and 28 at the bottom, so the roof widens towards the viewer.
  // Strip 1 runs from 40 to 64 at the top and from 28 to 56 at the bottom. The eight strips
  // together span 16 to 208 above and 0 to 224 below, and each ends in a round flap.
  return Array.from({ length: 8 }, (_, i) =>
    drawShape(`M${i * 28 + 16 - i * 4} 0H${(i + 1) * 28 + 16 - (i + 1) * 4}L${(i + 1) * 28} 52Q${i * 28 + 14} 72 ${i * 28} 52Z`, colours[i % 2]!, { line: 1.6, shade: 4, light: 0 })).join('')
}

/** Draws a box that is about 64 wide, with `goods` in it. */
function drawCrate(goods: string) {
  // The goods come first, so the front of the box hides their lower part. Only what rises above y
  // = -18 stays in view.
  return joinElements(
    goods,
    drawShape(getRectanglePath(-33, -18, 66, 20, 3), '#D99A5B', smallStyle),
    strokePath('M-30 -8H30', '#B57A42', 2),
  )
}

/**
 * One path for all the fruit, so that the colour can be chosen at each use: yellow in the right
 * crate, and red in the changed version of the left crate.
 */
const lemonsPath = getEllipsePath(-20, -24, 11, 9) + getEllipsePath(2, -26, 11, 9) + getEllipsePath(22, -23, 11, 9)

/**
 * The changed version hangs this on the fishing line instead of a fish. Placed at y 690 with scale
 * 0.9, its upper edge is at about 659, just above the end of the line at 664, so the line seems to
 * hold it. The two pale shapes below the sole are drops.
 */
const boot = joinElements(
  drawShape('M-12 -30H10V-4Q12 6 26 8Q34 12 32 22H-12Z', '#8A6A4F', normalStyle),
  fillPath(getRectanglePath(-14, -34, 27, 9, 4), '#B58F6C'),
  fillPath(getRectanglePath(-13, 19, 46, 6, 3), '#5F4636'),
  fillPath('M-6 30q4 -10 8 0q-4 8 -8 0ZM12 32q3 -8 6 0q-3 6 -6 0Z', '#9ADDF5'),
)

/**
 * The hands are set to meet the rod, which the scene draws separately. At (632, 676) with scale
 * 1.9, the hand at (-24, -34) lands at about (586, 611), close to the line from (607, 634) to
 * (486, 480). Move the rod and the man together. The beard and the hat have thicker lines because
 * they are drawn at a quarter of their size.
 */
const fisherman = joinElements(
  drawPerson({ ...people.man, hair: '#F4F1EA', shirt: '#FFC52E' }, '#4E78B5', { hands: [[-24, -34], [-14, -24]], feet: [[-7, 0], [7, 0]], mittens: '#FFD9B8' }),
  placeAt(0, -58, 0.25, joinElements(
    drawShape('M-56 16Q-30 26 -14 20Q0 12 14 20Q30 26 56 16Q58 74 0 82Q-58 74 -56 16Z', '#F4F1EA', { line: 3, shade: 8, light: 0 }),
    strokePath('M-11 34Q0 43 11 34', palette.ink, 5),
    drawShape('M-62 -26Q-60 -84 0 -86Q60 -84 62 -26Q88 -22 92 -4Q40 -28 0 -28Q-40 -28 -92 -4Q-88 -22 -62 -26Z', '#FFD02E', { line: 3.4, shade: 9, light: 4 }),
  )),
)

/**
 * The origin is the middle of the bottom of the bucket.
 */
function drawBucket(content: string) {
  // The content lies behind the front of the bucket, so it has to reach above the rim at y = -35
  // to be seen. The rim is last and covers the ends of the handle.
  return joinElements(
    content,
    strokePath('M-19 -30Q0 -62 19 -30', '#8FA0B8', 2.6),
    drawShape('M-21 -32H21L16 0H-16Z', '#7DB6E8', smallStyle),
    fillPath(getRectanglePath(-23, -35, 46, 6, 3), '#A9D2F5'),
  )
}

/**
 * The body runs to y = 8, and the scene draws ripples over that lower edge. The top of the head is
 * at -50: with the seal at y 790 that is 740, and the ball at 718 with radius 21 reaches down to
 * 739. Move the seal, ball and ripples together.
 */
const seal = joinElements(
  drawShape('M-34 8Q-38 -48 0 -50Q38 -48 34 8Z', '#8C9BB8', normalStyle),
  fillPath(getEllipsePath(0, -14, 17, 12), '#DCE3F0'),
  fillPath(getEllipsePath(-14, -28, 3.6, 4.4) + getEllipsePath(14, -28, 3.6, 4.4) + getEllipsePath(0, -19, 5, 3.6), palette.ink),
  strokePath('M-7 -12Q0 -5 7 -12', palette.ink, 2.4),
  strokePath('M-14 -14L-30 -17M-14 -10L-29 -8M14 -14L30 -17M14 -10L29 -8', '#66748F', 1.8),
)

/** Outline of a fish, for the sign at the market and for shadows in the water. */
const fishPath = 'M-36 0Q-14 -24 14 -8L34 -22V22L14 8Q-14 24 -36 0Z'

/**
 * The origin is the middle of the foot. The hoops end at x -23 and 23, beyond the 20 of the top
 * and bottom, because the sides bulge there.
 */
const barrel = joinElements(
  drawShape('M-20 0Q-27 -26 -20 -52H20Q27 -26 20 0Q0 5 -20 0Z', '#C98F5E', normalStyle),
  strokePath('M-23 -13Q0 -8 23 -13M-23 -39Q0 -34 23 -39', '#8A5A48', 4),
)

/**
 * Wall colour, roof colour and height. Without `as const` the entries would be arrays of string or
 * number, and the height could not be passed as a number. The scene places the houses 62 apart
 * while a roof is 68 wide, so each roof covers 6 units of the one to its left.
 */
const townHouses = [
  ['#FFD98A', '#D9694F', 74],
  ['#F7A8A0', '#8E6A8A', 92],
  ['#BFE3C8', '#D9694F', 66],
  ['#FFF3DC', '#5F8FB5', 84],
  ['#F5B56A', '#A85A4A', 70],
] as const

/** A rowing boat with two animals. The surface of the water is at y = 0. */
const rowers = joinElements(
  placeAt(-20, 2, 0.95, drawPerson({ ...people.boy, skin: '#74CF5C', shirt: '#FFB03C' }, '#FFB03C', { head: animalHeads.frog })),
  placeAt(26, 2, 0.88, drawPerson({ ...people.boy, skin: '#C3CBDB', shirt: '#FF8FA3' }, '#FF8FA3', { head: animalHeads.mouse })),
  drawShape('M-62 -24H66Q60 6 40 12H-36Q-58 6 -62 -24Z', '#62B870', normalStyle),
  strokePath('M-58 -14H62', '#FFF3DC', 4),
  strokePath('M-34 -30L-70 16', '#A8714A', 5),
)

/**
 * Each colour adds a scoop, from the bottom up.
 */
function drawIceCream(...scoopColours: string[]) {
  // Scoops are 22 high but only 15 apart, so each one overlaps the one below by 7. The first has
  // its middle at y -18 and hides the top edge of the cone; the second is at -33.
  return joinElements(
    drawShape('M-10 -14H10L0 12Z', '#E3A45A', smallStyle),
    ...scoopColours.map((colour, i) => drawShape(getEllipsePath(0, -18 - i * 15, 12, 11), colour, smallStyle)),
  )
}

/**
 * The sides of the white band follow the slope of the cone: about 16.5 from the middle at y -18,
 * and 13 at y -32. A new outline needs a new band.
 */
const buoy = joinElements(
  drawShape('M-22 0L-9 -46H9L22 0Z', palette.wrong, normalStyle),
  fillPath('M-16.5 -18L-13 -32H13L16.5 -18Z', '#FFFFFF'),
  drawShape(getEllipsePath(0, -52, 8), '#FFE27A', smallStyle),
)

/**
 * The red band is wider than the ball, from -22 to 22 against a radius of 21, and the clip cuts it
 * off at the edge.
 */
const beachBall = drawShape(getEllipsePath(0, 0, 21), '#FFD02E', normalStyle) + clipToPath(getEllipsePath(0, 0, 21), strokePath('M-22 -4Q0 12 22 -4', palette.wrong, 9))

/**
 * The order of the list is the order of painting, from the sky to the foreground, so moving an
 * entry changes what it hides. An entry with `original` and `changed` holds both versions of one
 * difference, with a rectangle around the place in scene coordinates. For the captain the pane
 * lies at x 246 to 304 and y 380 to 430, within the rectangle of 240 to 308 and 374 to 438. When a
 * drawing moves, its rectangle and both versions must move too.
 */
export const harbour: Scene = [
  fillWithGradient(getRectanglePath(0, 0, sceneSize, 330), ['#7CCBF3', '#C5EBF8', '#FFF4DA']),
  drawSun(96, 84, 34),
  drawCloud(262, 66, 0.8),
  drawCloud(560, 110, 0.62, 0.9),
  drawCloud(770, 60, 0.7),
  drawLand([[0, 210], [120, 176], [260, 196], [400, 262], [470, 322]], 330, '#A5D98A', '#8CCB74'),
  ...[[40, 206, 0.5], [124, 186, 0.6], [382, 270, 0.55]].map(([x, y, scale]) => placeAt(x!, y!, scale!, drawRoundTree('#7CC087'))),
  placeAt(322, 240, 0.68, drawWindmill(22)),
  { x: 214, y: 134, width: 56, height: 84, original: '', changed: placeAt(240, 222, 1, smokingChimney) },
  ...townHouses.map(([wallColour, roofColour, height], i) => placeAt(34 + i * 62, 314, 1, drawTownHouse(wallColour, roofColour, height))),
  fillWithGradient(getRectanglePath(0, 314, sceneSize, 500), ['#8ADBF0', '#58BFE6', '#3E9FD6']),
  createRandomItems(31, 46, random => strokePath(`M${random() * sceneSize} ${340 + random() * 440}q12 6 26 0`, '#DDF6FF', 2.6, 0.7)).join(''),
  drawShape('M0 310H344L336 330H0Z', '#D8C3A5', smallStyle),
  // Rock with the lighthouse
  drawShape('M540 346Q556 314 600 318Q626 294 690 300Q760 292 800 316V352Q670 362 540 346Z', '#B9A79C', normalStyle),
  fillPath('M596 318Q626 296 690 302Q760 294 800 318Q740 312 690 318Q640 312 596 318Z', '#9AD07A'),
  placeAt(752, 314, 0.95, drawHouse({ wallColour: '#FFF1D2', roofColour: '#5F8FB5' })),
  { x: 634, y: 214, width: 84, height: 56, original: placeAt(676, 312, 2, drawLighthouse()), changed: placeAt(676, 312, 2, drawLighthouse([-78])) },
  placeAt(610, 322, 0.6, drawBush('#7CC087')),
  strokePath('M536 350Q600 358 660 354T800 356', '#F2FCFF', 4, 0.9),
  { x: 360, y: 104, width: 80, height: 70, original: placeAt(400, 150, 0.9, drawFlyingSeagull()), changed: placeAt(400, 150, 0.9, mirrorElements(drawFlyingSeagull())) },
  placeAt(498, 80, 1.1, drawFlyingSeagull()),
  // Boats on the sea
  placeAt(66, 392, 0.75, drawSailingBoat('#8A6ACB')),
  drawRipples(68, 396, 36),
  { x: 512, y: 296, width: 60, height: 94, original: placeAt(512, 410, 1.5, drawSailingBoat()), changed: placeAt(512, 410, 1.5, drawSailingBoat(palette.wrong, '#62C95A')) },
  drawRipples(516, 418, 70),
  { x: 240, y: 374, width: 68, height: 64, original: placeAt(296, 492, 1, drawFishingBoat(animalHeads.dog)), changed: placeAt(296, 492, 1, drawFishingBoat(animalHeads.cat)) },
  drawRipples(296, 502, 136),
  placeAt(690, 470, 1, rowers),
  drawRipples(692, 480, 74),
  // Harbour wall with the market
  drawShape('M-10 566H386Q400 566 403 580L440 820H-10Z', '#EBD6B4', { line: 2, shade: 0, light: 0 }),
  strokePath('M0 622H408M0 690H418M0 762H428M60 566L46 622M180 566L176 622M300 566L306 622M120 622L108 690M250 622L250 690M370 622L384 690M40 690L20 762M190 690L184 762M330 690L338 762M120 762L114 800M270 762L270 800M390 762L398 800', '#D3B98F', 3),
  drawShape('M403 580L426 592L470 820H440Z', '#B89A78', { line: 2, shade: 0, light: 0 }),
  strokePath('M409 448Q424 548 376 580', '#D9B07A', 4.5),
  placeAt(266, 604, 0.9, barrel),
  placeAt(312, 612, 1, barrel),
  drawShape('M356 596V576Q350 568 362 566H382Q394 568 388 576V596Q372 602 356 596Z', '#6C7A94', normalStyle),
  strokePath('M24 500V760M236 500V760', '#94654A', 9),
  placeAt(130, 756, 2.2, drawPerson({ ...people.man, skin: '#FFB8C6', shirt: '#7CCB8F' }, '#5B7FC7', { head: animalHeads.pig, hands: [[-22, -38], [22, -38]] })),
  drawShape(getRectanglePath(14, 690, 236, 86, 8), '#5FA8DC', normalStyle),
  fillPath('M14 736Q44 718 73 736T132 736T191 736T250 736V768Q250 776 242 776H22Q14 776 14 768Z', '#8CCBF0'),
  placeAt(132, 744, 0.9, fillPath(fishPath, '#FFFDF4') + fillPath(getEllipsePath(-17, -3, 3.4), '#5FA8DC')),
  { x: 14, y: 638, width: 76, height: 56, original: placeAt(52, 692, 1, drawCrate(placeAt(0, -26, 0.8, drawFish('#8FB4D9')))), changed: placeAt(52, 692, 1, drawCrate(drawShape(lemonsPath, '#FF5A60', smallStyle))) },
  placeAt(210, 692, 1, drawCrate(drawShape(lemonsPath, '#FFD84A', smallStyle))),
  placeAt(20, 476, 1, drawClothRoof(['#FF7A6B', '#FFFDF4'])),
  placeAt(76, 478, 1.1, drawStandingSeagull()),
  placeAt(330, 764, 1.95, drawPerson(people.girl, undefined, { hands: [[-30, -39], [19, -24]] })),
  { x: 242, y: 618, width: 54, height: 70, original: placeAt(268, 682, 1.2, drawIceCream('#FFF3DC')), changed: placeAt(268, 682, 1.2, drawIceCream('#FFF3DC', '#A06BE0')) },
  placeAt(400, 788, 0.95, drawCrab()),
  // Pier with the fisherman, and animals in the water
  ...[[508, 772, 0.7], [664, 752, 0.5], [694, 772, 0.6]].map(([x, y, scale]) => placeAt(x!, y!, scale!, fillPath(fishPath, '#2B86C0', 0.6))),
  ...[530, 640, 770].map(x => drawShape(getRectanglePath(x - 10, 610, 20, 120, 4), '#A8714A', normalStyle) + drawRipples(x, 728, 26)),
  drawShape('M512 588H800V622H496Z', '#D9A066', normalStyle),
  fillPath(getRectanglePath(496, 622, 304, 14), '#A8714A'),
  strokePath('M560 590L550 620M620 590L614 620M680 590L678 620M740 590L742 620', '#B57A42', 2.5),
  placeAt(744, 612, 1.1, drawSittingAnimal(animalHeads.cat, '#FFA94D')),
  { x: 664, y: 544, width: 52, height: 76, original: placeAt(690, 616, 1, drawBucket(placeAt(2, -40, 0.75, drawFish('#FF9A5C'), 70))), changed: placeAt(690, 616, 1, drawBucket('')) },
  strokePath('M607 634L486 480', '#8A5A48', 5),
  strokePath('M486 480V664', '#FFFFFF', 2),
  placeAt(632, 676, 1.9, fisherman),
  { x: 450, y: 650, width: 72, height: 80, original: placeAt(486, 684, 0.9, drawFish('#FF8FA3'), 60), changed: placeAt(482, 690, 0.9, boot) },
  placeAt(590, 790, 1, seal),
  { x: 560, y: 690, width: 60, height: 56, original: placeAt(590, 718, 1, beachBall), changed: '' },
  drawRipples(590, 790, 50),
  placeAt(740, 782, 0.9, buoy),
  drawRipples(740, 784, 36),
]
