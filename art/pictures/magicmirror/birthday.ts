/** Scene of the game 找不同 (spot the difference): the rabbit's birthday party. */
import type { Pose } from '../shared/people'
import type { Point } from '../shared/svg'
import type { Scene } from './scene'
import { palette } from '@/config/palette'
import { animalHeads } from '../shared/animalHeads'
import { drawBall, drawDinosaur } from '../shared/animalsAndObjects'
import { lightenColour } from '../shared/colour'
import { drawChick, drawSittingAnimal } from '../shared/farmAnimals'
import { apple, cake as cupcake, donut, hamburger, watermelon } from '../shared/food'
import { createRandomItems, drawCloud, drawLand } from '../shared/landscape'
import { drawPerson, people } from '../shared/people'
import { drawRoundTree, drawTulip } from '../shared/plants'
import { clipToPath, drawHangingOrnaments, drawOutlinedLine, drawShape, fillPath, fillWithGradient, getEllipsePath, getHeartPath, getRectanglePath, joinElements, mirrorElements, placeAt, strokePath } from '../shared/svg'
import { sceneSize } from './scene'

/**
 * For small details such as flags, bows and the knot of a balloon.
 */
const smallStyle = { line: 1.4, shade: 4, light: 1.5 }
/**
 * For larger things such as furniture, cake layers and presents, which need a stronger outline.
 */
const normalStyle = { line: 2, shade: 6, light: 2.5 }

/** Draws a party hat for an animal head that is 160 wide. The crown and the party horn below have the same scale. */
function drawPartyHat(colour: string, pattern: string) {
  // The tip of the cone is at 4, -142, which is also the centre of the pompom. Move both together.
  const conePath = 'M-36 -50Q-16 -100 4 -142Q24 -100 40 -50Q4 -38 -36 -50Z'
  // The pattern is clipped to the cone, so it may be larger than the hat. The pompom comes last
  // and covers the tip.
  return joinElements(drawShape(conePath, colour, { line: 3.4, shade: 9, light: 4 }), clipToPath(conePath, pattern), drawShape(getEllipsePath(4, -142, 13), '#FFFDF4', { line: 3, shade: 4, light: 0 }))
}

/**
 * The stripes run past both sides of the cone on purpose. drawPartyHat cuts them off at its edge.
 */
const hatStripes = strokePath('M-50 -62L40 -86M-40 -98L40 -120', '#FFFDF4', 12)
const hatDots = fillPath(getEllipsePath(-14, -64, 8) + getEllipsePath(18, -70, 8) + getEllipsePath(0, -94, 8) + getEllipsePath(8, -116, 6), '#FFFDF4')
/**
 * Worn instead of a party hat, so it goes directly onto a head without drawPartyHat. The three
 * jewels share one path.
 */
const crown = drawShape('M-42 -26L-48 -62L-22 -46L0 -70L22 -46L48 -62L42 -26Q0 -14 -42 -26Z', palette.chosen, { line: 3.4, shade: 8, light: 4 }) + fillPath(getEllipsePath(0, -34, 7) + getEllipsePath(-25, -34, 5) + getEllipsePath(25, -34, 5), '#FF5A7A')
/**
 * The v0 segments have no length, so only their line caps are visible, and round caps turn them
 * into dots. The dots follow the tube, which rises 10 over 50 units: at x = 28 that is y = -5.6.
 */
const partyHorn = joinElements(drawOutlinedLine('M0 0L50 -10Q62 -12 60 -22Q54 -28 50 -20', '#4FB8F0', 8, 2), strokePath('M14 -3v0M28 -5.6v0M42 -8.4v0', '#FFFDF4', 7))

/**
 * All guests at the table share one height and one scale, so they differ only in place, head,
 * colours and hands. The table is listed after them in the scene and covers their lower halves.
 */
function drawGuest(x: number, head: string, skin: string, shirt: string, hands: Pose['hands']) {
  return placeAt(x, 516, 2.05, drawPerson({ ...people.boy, skin, shirt }, '#5B7FC7', { head, hands }))
}

/** Draws a balloon. Its string ends at `x`, `y`, measured from the balloon. */
function drawToyBalloon(colour: string, [x, y]: Point, balloonPath = 'M0 -52C32 -52 40 -20 26 4C18 18 8 24 0 26C-8 24 -18 18 -26 4C-40 -20 -32 -52 0 -52Z') {
  // The end of the string is in the balloon's own units, so the scale of the balloon applies to it
  // too. All three strings in the scene meet near 594, 466: the red one at 548 + 46 and 246 + 220,
  // the blue one at 508 + 0.85 * 101 and 316 + 0.85 * 176. Whoever moves a balloon must adjust its
  // end point.
  return joinElements(
    strokePath(`M0 30Q${x * 0.1 + 8} ${y * 0.5} ${x} ${y}`, '#B98A7A', 2.2),
    drawShape('M0 22L7 33H-7Z', colour, smallStyle),
    drawShape(balloonPath, colour, normalStyle),
    fillPath(getEllipsePath(-15, -30, 5, 9), '#FFFFFF', 0.6),
  )
}

/** Draws one layer of the cake, with a sugar coating that runs down the sides. */
function drawCakeLayer(halfWidth: number, height: number, cakeColour: string, coatingColour: string) {
  // About one drop for every 18 units of width. The half width must be at least 4.5, because below
  // that the count rounds to 0 and the next line divides by it.
  const dropCount = Math.round(halfWidth / 9)
  // Divides the full width by the rounded count, so the drops fill the edge exactly. A half width
  // of 64 gives 7 drops of about 18.3 each.
  const dropWidth = 2 * halfWidth / dropCount
  // The drops run from right to left, because the coating path reaches them at its right edge.
  // Their depth alternates: a curve comes down half as far as its control point, so 21 and 13 give
  // drops of 10.5 and 6.5.
  const dropsPath = Array.from({ length: dropCount }, (_, i) => `q${-dropWidth / 2} ${i % 2 ? 13 : 21} ${-dropWidth} 0`).join('')
  // The origin is the middle of the bottom edge. The coating rises 4 above the layer and starts
  // its drops 12 below the top.
  return joinElements(
    drawShape(getRectanglePath(-halfWidth, -height, halfWidth * 2, height, 7), cakeColour, normalStyle),
    drawShape(`M${-halfWidth} ${12 - height}V${4 - height}Q${-halfWidth} ${-4 - height} ${8 - halfWidth} ${-4 - height}H${halfWidth - 8}Q${halfWidth} ${-4 - height} ${halfWidth} ${4 - height}V${12 - height}${dropsPath}Z`, coatingColour, { line: 1.4, shade: 3, light: 0 }),
  )
}

/**
 * The candle reaches down to y = 2, a little below the surface it stands on, so that no gap shows
 * at its foot.
 */
function drawCandle(x: number, colour: string) {
  return placeAt(x, 0, 1, joinElements(
    drawShape(getRectanglePath(-3.5, -24, 7, 26, 2), colour, { line: 1.2, shade: 2, light: 0 }),
    drawShape('M0 -44Q9 -32 0 -26Q-9 -32 0 -44Z', '#FFC02E', { line: 1, shade: 2, light: 0 }),
  ))
}

/**
 * The candles are passed in, so both versions of the scene share the same cake and differ only in
 * what stands on it.
 */
function drawCake(candles: string) {
  // Each layer stands on the sum of the heights below it: 48, then 48 + 40 = 88, and the candles
  // on 88 + 34 = 122. If one height changes, all positions above it must follow. The layers are
  // drawn from top to bottom, so the coating of each one covers the foot of what stands on it.
  return joinElements(
    drawShape('M-78 -2H78Q74 10 50 10H-50Q-74 10 -78 -2Z', '#DCE6F5', smallStyle),
    placeAt(0, -122, 1, candles),
    placeAt(0, -88, 1, drawCakeLayer(28, 34, '#FFE9C2', '#FF8FA3')),
    placeAt(0, -48, 1, drawCakeLayer(46, 40, '#F7B8C8', '#FFFDF4')),
    placeAt(0, 0, 1, drawCakeLayer(64, 48, '#FFE9C2', '#FF8FA3')),
    ...[-34, 0, 34].map(x => fillPath(getHeartPath(x, -10, 15), '#FF5A7A')),
  )
}

/**
 * The origin is the middle of the bottom edge, so a present is placed by the point where it
 * stands.
 */
function drawPresent(width: number, height: number, paperColour: string, ribbonColour: string) {
  // The lid covers the upper end of the first ribbon, so a second piece of ribbon is drawn across
  // the lid. The lid ends 8 above the given height, which drawBow relies on.
  return joinElements(
    fillPath(getEllipsePath(4, 0, width / 2 + 8, 7), '#7A4A30', 0.25),
    drawShape(getRectanglePath(-width / 2, -height, width, height, 5), paperColour, normalStyle),
    fillPath(getRectanglePath(-8, -height, 16, height), ribbonColour),
    drawShape(getRectanglePath(-width / 2 - 5, -height - 8, width + 10, 18, 4), lightenColour(paperColour, 0.25), smallStyle),
    fillPath(getRectanglePath(-8, -height - 8, 16, 18), ribbonColour),
  )
}

/**
 * The hands are a parameter, because the two versions of the scene show different times on the
 * same clock.
 */
function drawClock(handsPath: string) {
  // The four marks start at the top and go clockwise by quarter turns: i = 1 gives 25, 0, the mark
  // on the right. The pin in the middle comes last and covers the place where the hands meet.
  return joinElements(
    drawShape(getEllipsePath(0, 0, 42), '#62B8E8', normalStyle),
    fillPath(getEllipsePath(0, 0, 32), '#FFFDF4'),
    fillPath([0, 1, 2, 3].map(i => getEllipsePath(25 * Math.sin(i * Math.PI / 2), -25 * Math.cos(i * Math.PI / 2), 3)).join(''), '#8FA0C0'),
    strokePath(handsPath, palette.ink, 7),
    fillPath(getEllipsePath(0, 0, 4.5), palette.wrong),
  )
}

/**
 * Looks to the left and has its lower edge near y = 0, so it can be placed on the window sill.
 */
const bird = joinElements(
  drawShape('M-18 -14Q-16 -32 0 -30Q10 -28 14 -18L34 -22Q26 -2 6 0Q-16 2 -18 -14Z', '#5FA8F0', smallStyle),
  fillPath('M-6 -2Q-14 -12 -10 -20Q2 -16 4 -2Z', '#FFE3C0'),
  fillPath('M-17 -22L-28 -18L-17 -15Z', palette.acts),
  fillPath(getEllipsePath(-8, -22, 2.4, 2.9), palette.ink),
)

/**
 * In scene coordinates, from 52, 142 to 228, 314. It limits the view and is also the area of the
 * sky gradient, so the glass is filled completely.
 */
const panePath = getRectanglePath(52, 142, 176, 172, 4)

/**
 * The visitor must already be in scene coordinates, because the window itself is not moved. An
 * empty text leaves the window without a visitor.
 */
function drawWindow(visitor: string) {
  // The visitor is the last element inside the clip, so it sits in front of the landscape but
  // cannot cover the frame. The bars and the sill are drawn after the view and lie on top of it.
  return joinElements(
    drawShape(getRectanglePath(38, 128, 204, 200, 8), '#FFFDF4', normalStyle),
    clipToPath(panePath, joinElements(
      fillWithGradient(panePath, ['#8FD6F7', '#DDF4FB']),
      drawCloud(190, 180, 0.4),
      drawLand([[40, 282], [120, 256], [240, 280]], 320, '#A9DD8E'),
      placeAt(96, 290, 1, drawRoundTree('#7CC96B')),
      visitor,
    )),
    strokePath('M140 142V314M52 222H228', '#FFFDF4', 8),
    drawShape(getRectanglePath(30, 320, 220, 15, 6), '#FFFDF4', normalStyle),
  )
}

/**
 * The left curtain. The scene moves it by -4 and places a mirrored copy at 284, so the outer top
 * corners lie at 30 and 250, equally far from the middle of the window at 140.
 */
const curtain = drawShape('M34 112H92Q92 200 58 250Q52 290 60 336H22Q32 230 34 112Z', '#FFC257', normalStyle) + strokePath('M52 118Q52 200 40 256M72 118Q70 190 54 240', '#E89F35', 3)

/**
 * Several places below choose a colour with % 6, so that number must change together with the
 * length of this list. The candles use the entries from index 2 on.
 */
const partyColours = ['#FF7A6B', '#FFD02E', '#62C97A', '#4FB8F0', '#B48BEF', '#FF9DBB']

/**
 * Without an index, all 15 flags are drawn, because undefined equals no index.
 */
function drawFlags(missingFlagIndex?: number) {
  // A missing flag becomes an empty text and is not removed from the list, so the others keep
  // their places. Each flag has 840 / 15 = 56 units, which puts flag 8 at -20 + 8.5 * 56 = 456,
  // the middle of its difference area in the scene.
  return drawHangingOrnaments([-20, 22], [820, 22], 38, '#B5793F', Array.from({ length: 15 }, (_, i) =>
    i === missingFlagIndex ? '' : drawShape('M-22 -1H22L0 48Z', partyColours[i % 6]!, smallStyle) + fillPath(getEllipsePath(0, 15, 7), '#FFFDF4')))
}

/**
 * The lower edge has 12 scallops of 46.5 each, from 616 back to 58. The dots in the scene use the
 * same step and start at 81, the middle of the first scallop, so a change here affects them too.
 */
const tableclothPath = 'M58 492H616V586Q593 610 569 586Q546 610 523 586Q499 610 476 586Q453 610 430 586Q406 610 383 586Q360 610 337 586Q313 610 290 586Q267 610 244 586Q220 610 197 586Q174 610 151 586Q127 610 104 586Q81 610 58 586Z'

/**
 * The drumhead comes after the body and hides its straight upper edge. The sticks follow, so their
 * ends lie on the drumhead.
 */
const drum = joinElements(
  drawShape('M-30 -34V-6Q0 8 30 -6V-34Z', '#FF7A6B', normalStyle),
  strokePath('M-30 -28L-15 -2L0 -26L15 -2L30 -28', '#FFE9A8', 3),
  drawShape(getEllipsePath(0, -34, 31, 9), '#FFFDF4', smallStyle),
  strokePath('M-52 -46L-12 -37M52 -46L12 -37', '#B5793F', 4.5),
  fillPath(getEllipsePath(-11, -37, 5) + getEllipsePath(11, -37, 5), '#8A5A40'),
)

function drawGlass(juiceColour: string) {
  // The straw is drawn first, so the juice hides its lower end and the glass shows it only
  // faintly. The outline has no line across the top, which keeps the glass open.
  return joinElements(
    strokePath('M2 -20L10 -46', '#FF7A6B', 3.4),
    fillPath('M-11 -34H11L8 0H-8Z', '#FFFFFF', 0.65),
    fillPath('M-10 -24H10L8 -1H-8Z', juiceColour),
    strokePath('M-11 -34L-8 0H8L11 -34', '#A9BCD6', 2),
  )
}

/**
 * A framed picture of a carrot, with its origin in the centre. The leaves come before the carrot,
 * which covers the point where they meet.
 */
const picture = joinElements(
  drawShape(getRectanglePath(-38, -44, 76, 88, 5), '#D99A5B', normalStyle),
  fillPath(getRectanglePath(-28, -34, 56, 68), '#FFFDF4'),
  strokePath('M0 -12Q-8 -22 -12 -24M0 -12V-28M0 -12Q8 -22 12 -24', '#5CB847', 5),
  drawShape('M-12 -10Q0 -18 12 -10Q10 14 0 28Q-10 14 -12 -10Z', '#FF9A3C', smallStyle),
)

/**
 * Pass the same height as to drawPresent: the bow then sits 1 above the lid, which ends at 8 above
 * that height. It is separate from the present because one difference in the scene is a present
 * without its bow.
 */
const drawBow = (presentHeight: number, colour: string) => placeAt(0, -presentHeight - 9, 1, drawShape('M0 0Q-34 -30 -34 -8Q-32 6 0 0Q34 -30 34 -8Q32 6 0 0Z', colour, smallStyle) + drawShape(getEllipsePath(0, -2, 7), colour, smallStyle))

function drawConfetti(seed: number, count: number, minY: number, maxY: number) {
  // Each piece takes its random values in the order x, y, angle, so an added or moved call would
  // rearrange the confetti. Even pieces are strips and odd ones are dots. As 6 is even too, strips
  // get only the colours 0, 2 and 4, and dots the colours 1, 3 and 5.
  return createRandomItems(seed, count, (random, i) =>
    placeAt(random() * sceneSize, minY + random() * (maxY - minY), 1, fillPath(i % 2 ? getEllipsePath(0, 0, 4.5) : getRectanglePath(-6, -2.5, 12, 5, 1), partyColours[i % 6]!), random() * 180)).join('')
}

/**
 * The outer tulips lean 20 degrees to each side. The paper comes last and wraps the stems.
 */
const bouquet = joinElements(
  placeAt(-5, 4, 1, drawTulip('#FF6B6B'), -20),
  placeAt(5, 4, 1, drawTulip('#FF9DBB'), 20),
  placeAt(0, 4, 1, drawTulip('#FFD02E')),
  drawShape('M-14 -14H14L4 18H-4Z', '#FFFDF4', smallStyle),
)

/**
 * The entries go from back to front, so their order matters: the table must follow the guests, and
 * the things on it must follow the tablecloth. A plain text is the same in both versions. An
 * object is a difference, with both versions and the area in scene coordinates where they differ.
 * That area must move along with its content: the candles stand at y = 478 - 122 = 356 with flames
 * up to 312, inside the area from 304 to 358. Parts that both versions share, such as the cake
 * itself, must stay equal in both, or a second difference would appear outside the area.
 */
export const birthday: Scene = [
  fillWithGradient(getRectanglePath(0, 0, sceneSize, 540), ['#BFE6E0', '#D6F0E6']),
  ...Array.from({ length: 14 }, (_, i) => fillPath(getRectanglePath(i * 60, 0, 28, 540), '#FFFFFF', 0.28)),
  { x: 148, y: 266, width: 78, height: 54, original: drawWindow(placeAt(184, 316, 1, bird)), changed: drawWindow('') },
  placeAt(-4, 0, 1, curtain),
  placeAt(284, 0, 1, mirrorElements(curtain)),
  strokePath('M14 112H266', '#B5793F', 8),
  { x: 426, y: 56, width: 60, height: 60, original: drawFlags(), changed: drawFlags(8) },
  { x: 296, y: 156, width: 80, height: 80, original: placeAt(336, 196, 1, drawClock('M0 0V-25M0 0L15 9')), changed: placeAt(336, 196, 1, drawClock('M0 0V25M0 0L-15 -9')) },
  placeAt(436, 192, 1, picture),
  drawConfetti(52, 40, 110, 500),
  // Open door with a view of the garden
  drawShape(getRectanglePath(632, 170, 150, 378, 6), '#FFFDF4', normalStyle),
  clipToPath(getRectanglePath(646, 184, 122, 364), joinElements(
    fillWithGradient(getRectanglePath(646, 184, 122, 220), ['#8FD6F7', '#DDF4FB']),
    drawCloud(690, 230, 0.4),
    drawLand([[640, 400], [700, 384], [780, 396]], 548, '#A9DD8E'),
    placeAt(752, 420, 1.1, drawRoundTree('#7CC96B')),
    fillPath('M690 398H706L760 548H640Z', '#F7E3B4'),
  )),
  // Floor with a carpet, and the last guest, who brings a present
  fillWithGradient(getRectanglePath(0, 540, sceneSize, 260), ['#E9BD86', '#D9A468']),
  strokePath('M0 592H800M0 660H800M0 740H800M120 540L90 592M300 540L290 592M520 540L528 592M210 592L190 660M430 592L432 660M620 592L650 660M90 660L50 740M320 660L310 740M540 660L560 740M200 740L186 800M440 740L442 800M680 740L710 800', '#C48F58', 2.6),
  fillPath(getRectanglePath(0, 528, 632, 14) + getRectanglePath(782, 528, 18, 14), '#FFFDF4'),
  drawShape(getEllipsePath(392, 716, 330, 70), '#8FB8F0', normalStyle),
  strokePath(getEllipsePath(392, 716, 296, 58), '#FFFDF4', 7),
  placeAt(716, 618, 2.2, drawPerson({ ...people.girl, skin: '#FFFFFF', shirt: '#FF9A5C' }, undefined, { head: animalHeads.cattle, hands: [[-22, -34], [22, -50]] })),
  { x: 630, y: 486, width: 76, height: 84, original: placeAt(666, 562, 0.7, drawPresent(64, 50, '#B48BEF', '#FFE27A') + drawBow(50, '#FFE27A')), changed: placeAt(668, 546, 1.2, bouquet) },
  drawConfetti(53, 34, 560, 796),
  // Balloons, guests and the table
  { x: 500, y: 184, width: 96, height: 98, original: placeAt(548, 246, 1, drawToyBalloon('#FF7A6B', [46, 220])), changed: placeAt(548, 246, 1, drawToyBalloon('#FF7A6B', [46, 220], getHeartPath(0, -14, 76))) },
  placeAt(592, 296, 1, drawToyBalloon('#FFD02E', [2, 170])),
  placeAt(508, 316, 0.85, drawToyBalloon('#4FB8F0', [101, 176])),
  drawGuest(128, joinElements(animalHeads.cat, drawPartyHat('#4FB8F0', hatStripes)), '#FFA94D', '#62C97A', [[-20, -30], [22, -50]]),
  drawGuest(228, joinElements(animalHeads.pig, drawPartyHat('#FFD02E', hatDots)), '#FFB8C6', '#5FA8F0', [[-18, -28], [18, -28]]),
  drawGuest(436, joinElements(animalHeads.rabbit, crown), '#FFFFFF', '#FF8FA3', [[-22, -50], [22, -50]]),
  drawGuest(540, joinElements(animalHeads.frog, drawPartyHat('#FF8FA3', hatStripes)), '#74CF5C', '#FFD02E', [[-18, -28], [18, -28]]),
  { x: 540, y: 374, width: 82, height: 54, original: '', changed: placeAt(550, 412, 1, partyHorn) },
  drawShape('M84 462H590L616 492H58Z', '#FFFDF4', normalStyle),
  drawShape(tableclothPath, '#FFF6E0', normalStyle),
  clipToPath(tableclothPath, joinElements(
    ...Array.from({ length: 24 }, (_, i) => fillPath(getEllipsePath(81 + i % 12 * 46.5, i < 12 ? 520 : 584, 8), partyColours[(i * 5 + (i < 12 ? 0 : 2)) % 6]!, 0.75)),
    ...Array.from({ length: 11 }, (_, i) => fillPath(getEllipsePath(104 + i * 46.5, 552, 8), partyColours[(i * 5 + 3) % 6]!, 0.75)),
  )),
  { x: 300, y: 304, width: 72, height: 54, original: placeAt(336, 478, 1, drawCake([-14, 0, 14].map((x, i) => drawCandle(x, partyColours[i + 2]!)).join(''))), changed: placeAt(336, 478, 1, drawCake([-8, 8].map((x, i) => drawCandle(x, partyColours[i + 2]!)).join(''))) },
  { x: 66, y: 424, width: 62, height: 62, original: placeAt(70, 426, 0.54, donut), changed: placeAt(70, 426, 0.54, apple) },
  placeAt(148, 484, 1, drawGlass('#FFA53C')),
  placeAt(176, 430, 0.54, watermelon),
  placeAt(248, 484, 1, drawGlass('#FF7A8A')),
  placeAt(436, 484, 1, drawGlass('#FFA53C')),
  placeAt(470, 428, 0.56, hamburger),
  placeAt(552, 484, 1, drawGlass('#8FD66A')),
  // Presents and animals on the floor
  placeAt(82, 770, 1, drawPresent(96, 76, '#FF8A7A', '#FFE9A8') + drawBow(76, '#FFE9A8')),
  { x: 124, y: 690, width: 76, height: 54, original: placeAt(162, 786, 1, drawPresent(64, 52, '#62C97A', '#FFFDF4') + drawBow(52, '#FFFDF4')), changed: placeAt(162, 786, 1, drawPresent(64, 52, '#62C97A', '#FFFDF4')) },
  strokePath('M190 776Q208 758 222 774T257 758', '#FFFDF4', 5),
  placeAt(276, 782, 1.4, drawChick()),
  placeAt(290, 690, 1.2, drawSittingAnimal(animalHeads.dog, '#F5CF9C')),
  { x: 432, y: 652, width: 96, height: 64, original: placeAt(480, 770, 1.15, drawDinosaur()), changed: placeAt(480, 770, 1.15, drawDinosaur('laughing')) },
  placeAt(480, 784, 1, drum),
  placeAt(606, 732, 0.95, drawBall()),
  placeAt(704, 776, 1, drawSittingAnimal(animalHeads.mouse, '#C3CBDB')),
  placeAt(640, 746, 0.42, cupcake),
]
