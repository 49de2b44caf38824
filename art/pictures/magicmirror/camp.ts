/** Scene of the game 找不同 (spot the difference): a campfire at night. */
import type { Scene } from './scene'
import { palette } from '@/config/palette'
import { animalHeads } from '../shared/animalHeads'
import { drawFox, drawHedgehog, drawMushroom } from '../shared/animalsAndObjects'
import { darkenColour } from '../shared/colour'
import { drawFace } from '../shared/face'
import { apple, pear } from '../shared/food'
import { createRandomItems, drawLand } from '../shared/landscape'
import { drawPerson, people } from '../shared/people'
import { drawBush, drawGrass, drawPineTree } from '../shared/plants'
import { clipToPath, drawHangingOrnaments, drawOutlinedLine, drawShape, fillPath, fillWithGradient, getEllipsePath, getHeartPath, getRectanglePath, getStarPath, joinElements, mirrorElements, placeAt, strokePath } from '../shared/svg'
import { sceneSize } from './scene'

/**
 * Meant for details a few dozen units wide, such as eyelids, mugs and patches. The farm scene has
 * its own constant of this name with shade 5 and light 2, so a change here leaves that scene as it
 * is.
 */
const smallStyle = { line: 1.4, shade: 4, light: 1.5 }
/**
 * For the main outline of a figure. The tent, the tree trunk and the big flame pass their own
 * literals with a stronger shade of 8 to 10, because they cover a much larger area.
 */
const normalStyle = { line: 2, shade: 6, light: 2.5 }

/**
 * The colour must be a six-digit hex value, because two more hex digits for the opacity are
 * appended to it. For the same reason centreOpacity is a pair of hex digits and not a number from
 * 0 to 1: '88' is 136 of 255, about 53 %, and 'CC' is 80 %.
 */
function drawGlow(x: number, y: number, radius: number, colour: string, centreOpacity = '88') {
  // All three stops keep the same hue and differ in opacity alone. The last one is fully
  // transparent, so the glow fades into whatever lies behind it without a visible rim.
  return fillWithGradient(getEllipsePath(x, y, radius), [colour + centreOpacity, `${colour}44`, `${colour}00`], true)
}

/**
 * The glow comes first so that the disc covers its bright centre. The craters are three ellipses
 * joined into one path and are filled together. Everything is centred on 0, 0, and the nightcap
 * relies on that.
 */
const moon = joinElements(
  drawGlow(0, 0, 150, '#FFF3C4', '99'),
  drawShape(getEllipsePath(0, 0, 62), '#FFEDB0', { line: 0, shade: 9, light: 0 }),
  fillPath(getEllipsePath(-34, -22, 9, 7) + getEllipsePath(36, 26, 8, 6) + getEllipsePath(-22, 42, 7, 5), '#EBCF86'),
  drawFace(0, 0, 2.2),
)

/**
 * Uses the coordinates of the moon, so both must be placed at the same point with the same scale.
 * The brim starts at y -24, inside the disc of radius 62, which makes the cap sit on the head.
 * Placed at 170, 126 it reaches from x 112 to 269, where the pompom ends, and that fits the marked
 * area from 100 to 276.
 */
const nightcap = joinElements(
  drawShape('M-58 -24Q-50 -78 10 -92Q70 -96 88 -34Q60 -58 50 -34Q0 -52 -58 -24Z', '#FF7A6B', normalStyle),
  strokePath('M-14 -80Q-4 -62 -8 -46M26 -92Q34 -66 24 -44', '#FFFDF4', 7),
  strokePath('M-58 -24Q0 -54 52 -32', '#FFFDF4', 13),
  drawShape(getEllipsePath(88, -28, 11), '#FFFDF4', smallStyle),
)

/**
 * The feet stand near 0, 0 and the body rises into negative y. The flag changes nothing but the
 * eyes, so the two versions can be swapped at the same place without any other part of the bird
 * moving.
 */
function drawOwl(isAwake: boolean) {
  const colour = '#B5835A'
  // Both states start from a circle of radius 14, so the eye takes up the same space open or
  // closed. The highlight is shifted to the upper left in both eyes instead of being mirrored, as
  // if one light fell on them. The closed lid is a curve that sags from y -57 to about -52.
  const drawEye = (x: number) => isAwake
    ? joinElements(fillPath(getEllipsePath(x, -58, 14), '#FFF6D8'), fillPath(getEllipsePath(x, -58, 7.5), palette.ink), fillPath(getEllipsePath(x - 2.5, -61, 2.6), '#FFFFFF'))
    : joinElements(fillPath(getEllipsePath(x, -58, 14), '#D9AE84'), strokePath(`M${x - 9} -57Q${x} -48 ${x + 9} -57`, palette.ink, 3.2))
  // The right wing is the left one mirrored, so a change of the wing path has to be made in both
  // calls. The beak follows the eyes because they reach inwards as far as x 0 and would otherwise
  // cover its upper edge.
  return joinElements(
    drawShape('M-31 -62L-29 -88L-12 -78Q0 -82 12 -78L29 -88L31 -62Q40 -4 0 0Q-40 -4 -31 -62Z', colour, normalStyle),
    fillPath(getEllipsePath(0, -24, 19, 21), '#F5DDB8'),
    strokePath('M-9 -32q4 5 8 0M3 -32q4 5 8 0M-4 -22q4 5 8 0M-10 -14q4 5 8 0M2 -14q4 5 8 0', '#C99A6B', 2.4),
    drawShape('M-33 -50Q-42 -20 -22 -6Q-18 -30 -33 -50Z', darkenColour(colour, 0.08), smallStyle),
    mirrorElements(drawShape('M-33 -50Q-42 -20 -22 -6Q-18 -30 -33 -50Z', darkenColour(colour, 0.08), smallStyle)),
    drawEye(-14),
    drawEye(14),
    drawShape('M-5 -52H5L0 -41Z', '#FFB03C', smallStyle),
    strokePath('M-12 0V5M-6 0V5M6 0V5M12 0V5', '#FFB03C', 4),
  )
}

/**
 * The origin lies near the top, so the lantern is placed by the point from which it hangs. The two
 * red bars come after the glass and cover its ends: the glass runs from y 8 to 40, the bars from 4
 * to 12 and from 37 to 45.
 */
const lantern = joinElements(
  drawGlow(0, 22, 62, '#FFE27A'),
  strokePath('M0 -14V0M-12 8Q-14 -4 0 -4Q14 -4 12 8', '#8FA0C0', 2.6),
  drawShape(getRectanglePath(-13, 8, 26, 32, 6), '#FFE27A', smallStyle),
  drawShape(getRectanglePath(-17, 4, 34, 8, 3) + getRectanglePath(-17, 37, 34, 8, 3), '#D95F4A', smallStyle),
)

/** Draws a string of coloured lamps. The lamp with the index `missingLampIndex` is left out. */
function drawLamps(missingLampIndex?: number) {
  // The list has ten entries in both versions. A missing lamp becomes an empty string instead of
  // being removed, so the helper still receives ten ornaments and the others keep their places.
  // Without an argument the index is compared with undefined, which matches no lamp.
  return drawHangingOrnaments([182, 352], [750, 292], 22, '#2A3058', Array.from({ length: 10 }, (_, i) => {
    // Ten lamps share five colours, so lamps 3 and 8 have the same blue. The remainder stays
    // between 0 and 4, which is why the non-null assertion holds.
    const colour = ['#FF8A7A', '#FFE27A', '#7CE0A0', '#8CCBFF', '#FFB0D0'][i % 5]!
    // The glow lies under the bulb and the cap goes on top. The bulb starts at y 2.5 and the cap
    // ends at y 6, so they overlap and no gap shows between them.
    return i === missingLampIndex ? '' : drawGlow(0, 17, 28, colour) + drawShape(getEllipsePath(0, 17, 11.5, 14.5), colour, smallStyle) + fillPath(getRectanglePath(-5, -2, 10, 8, 2), '#2A3058')
  }))
}

/** Draws a tent. The middle of its lower front edge is at 0, 0. */
function drawTent(colour: string) {
  // The ropes come first, so the canvas hides their upper ends. The front flaps are not part of
  // this drawing: the scene puts the sleeping rabbit between the tent and the flaps, and that
  // works only while the flaps stay separate.
  return joinElements(
    strokePath('M-150 -56L-176 18M150 -56L192 12', '#E8DDBF', 3),
    drawShape('M0 -270Q-46 -146 -158 0H158Q46 -146 0 -270Z', colour, { line: 2.4, shade: 10, light: 5 }),
    fillWithGradient('M0 -206Q-10 -106 -72 0H72Q10 -106 0 -206Z', ['#FFE9A8', '#FFCF7A', '#F0A050']),
  )
}

/**
 * The inner edges follow the lit opening in drawTent, from y -206 down to x -72 and 72. If the
 * opening changes, this path must change with it, and tent and flaps must be placed at the same
 * point and scale.
 */
const tentFlaps = drawShape('M0 -206Q-12 -106 -72 0H-92Q-30 -96 0 -206ZM0 -206Q12 -106 72 0H92Q30 -96 0 -206Z', '#FFE0A0', smallStyle)

/**
 * Already positioned in tent coordinates, so it is simply appended to the tent. With the tent at
 * 180, 616 its centre is at 268, 536. Tilted by 14 degrees it extends about 21 units each way,
 * which stays inside the marked area.
 */
const tentPatch = placeAt(88, -80, 1, drawShape(getRectanglePath(-17, -17, 34, 34, 5), '#6CC282', smallStyle) + fillPath(getHeartPath(0, 0, 22), '#FFFDF4'), 14)

/**
 * Pillow, head and blanket are stacked in this order, so the blanket covers the lower part of the
 * head. It is 104 wide at most and fits into the tent opening, which is 144 wide at the ground.
 */
const sleepingRabbit = joinElements(
  drawShape(getRectanglePath(-46, -46, 92, 38, 16), '#FFFDF4', normalStyle),
  placeAt(0, -50, 0.42, animalHeads.rabbit),
  drawShape('M-52 0V-20Q-50 -32 -34 -28Q0 -16 34 -28Q50 -32 52 -20V0Z', '#5FA8DC', normalStyle),
  strokePath('M-46 -18Q0 -2 46 -18', '#FFE27A', 5),
)

/** Draws a hole in the tree. `animal` looks out of the hole; an empty string means that nobody lives there. */
function drawTreeHole(animal: string) {
  // One path serves as dark filling, clip and rim, so the three cannot drift apart. The animal is
  // given in coordinates relative to the centre of the hole; the mouse, for example, is shifted
  // down by 10.
  const holePath = getEllipsePath(0, 0, 22, 27)
  // The rim is stroked last and covers the cut edge of the clipped animal.
  return joinElements(fillPath(holePath, '#43303C'), clipToPath(holePath, animal), strokePath(holePath, '#4F3642', 5))
}

/**
 * Built from back to front: shadow, stones, crossed logs, then three flames that get smaller and
 * brighter. The logs cross near y -11, behind the flames, whose lower edges reach down to about y
 * 0. The sparks are one path and rise to y -158, so the drawing is much taller than the flames.
 */
const fire = joinElements(
  fillPath(getEllipsePath(0, 4, 74, 17), '#2A3A4A', 0.45),
  ...[[-58, -2], [-34, 9], [0, 13], [34, 9], [58, -2]].map(([x, y]) => drawShape(getEllipsePath(x!, y!, 17, 12), '#97A0B8', normalStyle)),
  drawOutlinedLine('M-40 -2L34 -18M40 -2L-34 -18', '#A8714A', 13, 2),
  drawShape('M-40 -14Q-52 -52 -26 -76Q-24 -56 -14 -58Q-18 -98 8 -122Q8 -92 26 -74Q30 -84 28 -92Q54 -56 40 -14Q20 2 0 0Q-20 2 -40 -14Z', '#FF7A3C', { line: 2, shade: 8, light: 0 }),
  fillPath('M-26 -12Q-34 -38 -18 -52Q-12 -42 -8 -46Q-8 -72 8 -88Q10 -62 22 -50Q34 -30 24 -12Q0 2 -26 -12Z', '#FFB52E'),
  fillPath('M-14 -10Q-18 -30 -4 -44Q0 -34 6 -48Q20 -28 14 -10Q0 0 -14 -10Z', '#FFF0A0'),
  fillPath(getEllipsePath(-36, -96, 3.4) + getEllipsePath(30, -118, 3) + getEllipsePath(-10, -140, 3.6) + getEllipsePath(46, -88, 2.6) + getEllipsePath(12, -158, 2.6), '#FFC46B'),
)

/**
 * Centred on 0, 0 like the sausage, so either can be put on the end of a stick at the same point.
 */
const marshmallow = drawShape(getRectanglePath(-11, -9, 22, 18, 7), '#FFFDF4', smallStyle) + fillPath(getEllipsePath(4, 4, 5, 3), '#F0C890')
/**
 * Wider than the marshmallow, so it decides the size of the marked area: at 486, 632 it spans x
 * 466 to 506 within 458 to 512.
 */
const sausage = drawShape(getRectanglePath(-20, -8, 40, 16, 8), '#D9594A', smallStyle) + strokePath('M-9 -3L-5 4M1 -3L5 4', '#FFB09A', 2.6)

/**
 * Here x and y are the middle of the log, and the function does its own placing. The children are
 * drawn later and therefore sit in front of it.
 */
function drawLog(x: number, y: number, halfWidth: number) {
  // All horizontal measures come from halfWidth. With 66 the cut end is centred at 57, and the
  // grain lines run from -58 to -22 and from about -13 to 22. Below a halfWidth of 12 the first
  // grain line would run backwards.
  return placeAt(x, y, 1, joinElements(
    fillPath(getEllipsePath(0, 14, halfWidth + 8, 7), '#1F3A44', 0.35),
    drawShape(getRectanglePath(-halfWidth, -16, halfWidth * 2, 31, 14), '#A8714A', normalStyle),
    drawShape(getEllipsePath(halfWidth - 9, 0, 11, 15), '#E8BE8C', smallStyle),
    strokePath(getEllipsePath(halfWidth - 9, 0, 5, 7), '#B98455', 2),
    strokePath(`M${8 - halfWidth} -4H${-halfWidth / 3}M${-halfWidth / 5} 5H${halfWidth / 3}`, '#85563C', 2.6),
  ))
}

/**
 * The monkey is drawn before the guitar, so the instrument lies over its body. Nothing but the
 * colour of the body differs between the two versions.
 */
function drawGuitar(colour: string) {
  // The neck starts at 0, 0 and is covered there by the two overlapping circles of the body. The
  // strings come last because they have to cross the sound hole and the neck.
  return joinElements(
    strokePath('M0 0L58 -26', '#7A4A38', 8),
    drawShape(getRectanglePath(52, -38, 18, 12, 3), '#7A4A38', { line: 1, shade: 2, light: 0 }),
    drawShape(getEllipsePath(-20, 8, 22, 20) + getEllipsePath(4, -2, 16, 15), colour, smallStyle),
    fillPath(getEllipsePath(-4, 1, 7), '#5A3430'),
    strokePath('M-26 11L56 -26', '#FFF3DC', 1.6),
  )
}

/**
 * The sheep is placed first so that the hull hides its legs. The boy supplies the figure, while
 * the head is replaced and the skin colour is adapted to the fleece.
 */
const canoe = joinElements(
  placeAt(-22, 4, 1.05, drawPerson({ ...people.boy, skin: '#FFFBF0', shirt: '#62C95A' }, undefined, { head: animalHeads.sheep, hands: [[-18, -26], [8, -28]] })),
  strokePath('M-50 -46L-4 26', '#E3B27A', 5),
  drawShape('M-80 -32Q-60 -20 0 -20Q60 -20 80 -32Q78 6 50 10H-50Q-78 6 -80 -32Z', '#E2604C', normalStyle),
  strokePath('M-70 -14Q0 -4 70 -14', '#FFE3B0', 4),
)

/**
 * The pocket is passed in as finished markup, and an empty string gives a backpack without one. It
 * is added last and lies on the front of the bag.
 */
function drawBackpack(pocketElements: string) {
  return joinElements(
    fillPath(getEllipsePath(2, 0, 50, 7), '#1F3A44', 0.35),
    drawShape(getRectanglePath(-46, -112, 92, 24, 12), '#7CC8E8', normalStyle),
    strokePath('M-24 -111V-89M24 -111V-89', '#4A6A9A', 5),
    drawShape('M-38 0Q-46 -92 0 -94Q46 -92 38 0Z', '#4FA86A', normalStyle),
    drawShape('M-40 -52Q-42 -92 0 -94Q42 -92 40 -52Q0 -38 -40 -52Z', '#6CC282', smallStyle),
    strokePath('M0 -56V-40', '#FFE3B0', 6),
    pocketElements,
  )
}

/**
 * Uses the coordinates of the backpack and sits just below the strap, which ends at y -40.
 */
const backpackPocket = drawShape(getRectanglePath(-25, -36, 50, 31, 8), '#FFC93C', smallStyle) + strokePath('M-25 -24H25', '#D99A1E', 3)

/**
 * The tail narrows to a point at 0, 0, where the star covers its tip. The first gradient colour
 * has the alpha digits 00, so the tail fades out into the sky.
 */
const shootingStar = joinElements(
  fillWithGradient('M0 0L78 -30L70 -40Z', ['#FFF6C400', '#FFF6C4']),
  fillPath(getStarPath(0, 0, 15, 5, 0.5), '#FFF3B0'),
)

/**
 * The mug stands on y 0, so its position is the point on the ground.
 */
function drawMug(colour: string) {
  // The ends of the handle lie at x 9, inside the body that reaches x 11, and are hidden because
  // the body is drawn afterwards.
  return joinElements(
    strokePath('M9 -16Q20 -16 18 -8Q16 -3 9 -5', darkenColour(colour, 0.2), 4),
    drawShape(getRectanglePath(-11, -22, 22, 22, 4), colour, smallStyle),
    fillPath(getEllipsePath(0, -21, 9, 3), '#6B4238'),
  )
}

/**
 * Takes scene coordinates directly instead of being wrapped in placeAt. The scale affects the
 * radii alone, so 0.8 gives a glow of 16 at an unchanged position.
 */
const drawFirefly = (x: number, y: number, scale = 1) => drawGlow(x, y, 20 * scale, '#F4FF9A', 'CC') + fillPath(getEllipsePath(x, y, 3.6 * scale), '#FCFFD0')

/**
 * The list runs from back to front, and a difference has to stand at the depth where its drawing
 * belongs. Its box is in scene coordinates and encloses what changes, not all that is drawn: the
 * whole string of lamps is redrawn, but the box is 64 by 64 around lamp 3. Some neighbours depend
 * on their order: tent, rabbit, flaps; fox, then the bush in front of it; the fire glow after the
 * meadow and before the tents, so that it lights the ground without covering them.
 */
export const camp: Scene = [
  fillWithGradient(getRectanglePath(0, 0, sceneSize, 360), ['#1F2A60', '#3A4788', '#7470B4', '#B88CBE']),
  createRandomItems(41, 70, random => fillPath(getEllipsePath(random() * sceneSize, random() * 250, 1.2 + random() * 1.8), '#FFFBE0', 0.5 + random() * 0.5)).join(''),
  fillPath(getStarPath(356, 60, 10, 4, 0.35) + getStarPath(48, 226, 9, 4, 0.35) + getStarPath(560, 190, 9, 4, 0.35) + getStarPath(300, 210, 8, 4, 0.35) + getStarPath(500, 46, 8, 4, 0.35), '#FFF6C4'),
  placeAt(170, 126, 1, moon),
  { x: 100, y: 24, width: 176, height: 100, original: '', changed: placeAt(170, 126, 1, nightcap) },
  { x: 404, y: 90, width: 110, height: 76, original: placeAt(424, 144, 1, shootingStar), changed: '' },
  // Mountains, forest and lake
  drawShape('M-20 350L110 236L180 290L330 176L440 276L520 226L680 350Z', '#5C65A6', { line: 0, shade: 10, light: 0 }),
  fillPath('M330 176L292 206L308 222L326 210L344 228L362 206ZM520 226L496 242L512 254L528 246L544 246Z', '#DDE3FA'),
  drawLand([[0, 330], [200, 306], [420, 322], [620, 300], [800, 320]], 400, '#41548E'),
  ...createRandomItems(42, 21, (random, i) => placeAt(i * 40 + random() * 14, 344, 0.6 + random() * 0.34, drawPineTree('#3A5A86'))),
  fillWithGradient(getRectanglePath(0, 340, sceneSize, 180), ['#8E8CCB', '#5A78BC', '#3F62A6']),
  strokePath('M0 341H800', '#C9C4F0', 3, 0.6),
  createRandomItems(43, 26, random => strokePath(`M${330 + random() * 420} ${356 + random() * 110}h${14 + random() * 26}`, '#C4D2F7', 2.6, 0.55)).join(''),
  { x: 350, y: 338, width: 64, height: 64, original: drawLamps(), changed: drawLamps(3) },
  placeAt(478, 452, 1, canoe),
  // Meadow with tents
  drawLand([[0, 520], [150, 496], [330, 478], [480, 490], [640, 476], [800, 486]], sceneSize, '#4C8A7E', '#2F6468'),
  drawGlow(450, 700, 330, '#FFC46B', '77'),
  ...[[26, 590, 2.1], [84, 560, 1.5]].map(([x, y, scale]) => placeAt(x!, y!, scale!, drawPineTree('#33707A'))),
  ...[[372, 520], [440, 560], [620, 600], [700, 640], [380, 610], [590, 520], [30, 640], [300, 790], [540, 790], [700, 784]].map(([x, y], i) => placeAt(x!, y!, 0.8, drawGrass(i % 2 ? '#5FA08A' : '#3F7F78'))),
  placeAt(540, 576, 0.4, joinElements(drawTent('#7C9BE8'), tentFlaps)),
  placeAt(676, 530, 1.3, mirrorElements(drawFox())),
  placeAt(690, 550, 1.5, drawBush('#3F7F72')),
  { x: 240, y: 500, width: 56, height: 60, original: placeAt(180, 616, 1, drawTent('#F58B4C')), changed: placeAt(180, 616, 1, drawTent('#F58B4C') + tentPatch) },
  placeAt(180, 612, 1, sleepingRabbit),
  placeAt(180, 616, 1, tentFlaps),
  // Tree with an owl and a lantern
  drawShape('M730 820Q762 640 744 420Q738 330 640 300Q600 290 580 270Q640 276 690 290Q740 300 752 250Q760 180 740 100H820V820Z', '#7A5460', { line: 2.4, shade: 10, light: 5 }),
  drawShape(getEllipsePath(760, 40, 90, 70) + getEllipsePath(690, 30, 60, 50) + getEllipsePath(800, 120, 60, 60) + getEllipsePath(640, 6, 50, 34), '#3A7272', normalStyle),
  strokePath('M650 20q10 9 20 0M700 46q10 9 20 0M750 30q10 9 20 0M740 80q10 9 20 0M772 130q10 9 20 0M700 10q10 9 20 0', '#2C5A60', 3.4),
  { x: 620, y: 204, width: 60, height: 50, original: placeAt(650, 288, 0.95, drawOwl(true)), changed: placeAt(650, 288, 0.95, drawOwl(false)) },
  placeAt(706, 322, 1, lantern),
  strokePath('M772 210Q764 280 776 340M784 380Q778 400 784 420M766 540Q758 600 764 660M786 560Q782 640 784 730M752 690Q746 730 748 770', '#5F404C', 4),
  { x: 746, y: 440, width: 54, height: 64, original: placeAt(774, 472, 1, drawTreeHole('')), changed: placeAt(774, 472, 1, drawTreeHole(placeAt(0, 10, 0.26, animalHeads.mouse))) },
  // Children around the campfire
  drawLog(330, 716, 66),
  drawLog(610, 716, 96),
  placeAt(450, 716, 1, fire),
  placeAt(326, 754, 1.9, drawPerson({ ...people.boy, shirt: '#5FA8F0' }, '#5B5FA7', { hands: [[-14, -24], [24, -32]], feet: [[-14, -2, -12], [14, -2, 12]] })),
  strokePath('M362 700L414 640', '#C99463', 4.5),
  placeAt(414, 638, 1, marshmallow),
  placeAt(566, 754, 1.9, drawPerson(people.girl, undefined, { hands: [[-22, -32], [16, -24]], feet: [[-10, 0, -12], [10, 0, 12]] })),
  strokePath('M530 700L486 634', '#C99463', 4.5),
  { x: 458, y: 606, width: 54, height: 54, original: placeAt(486, 632, 1, marshmallow), changed: placeAt(486, 632, 1, sausage) },
  placeAt(668, 754, 1.9, drawPerson({ ...people.man, skin: '#A8714A', shirt: '#FFD02E' }, '#5B7FC7', { head: animalHeads.monkey, hands: [[-12, -24], [20, -38]], feet: [[-14, -2, -12], [14, -2, 12]] })),
  { x: 616, y: 676, width: 114, height: 66, original: placeAt(664, 712, 0.9, drawGuitar('#E8914A')), changed: placeAt(664, 712, 0.9, drawGuitar('#5FA8F0')) },
  // Foreground: backpack, hedgehog and fireflies
  { x: 34, y: 716, width: 64, height: 54, original: placeAt(66, 764, 1.05, drawBackpack(backpackPocket)), changed: placeAt(66, 764, 1.05, drawBackpack('')) },
  placeAt(190, 776, 1.3, drawHedgehog()),
  { x: 186, y: 706, width: 50, height: 50, original: placeAt(190, 712, 0.38, apple), changed: placeAt(190, 712, 0.38, pear) },
  placeAt(430, 782, 1, drawMug('#FF8A7A')),
  placeAt(466, 788, 1, drawMug('#8CCBFF')),
  placeAt(770, 790, 1.2, drawMushroom()),
  drawFirefly(400, 540),
  drawFirefly(620, 590),
  drawFirefly(30, 470),
  drawFirefly(450, 520, 0.8),
  drawFirefly(260, 700, 0.8),
  drawFirefly(716, 610),
]
