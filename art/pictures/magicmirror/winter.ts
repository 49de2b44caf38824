/** Scene of the game 找不同 (spot the difference): children and animals in the snow. */
import type { Person, Pose } from '../shared/people'
import type { Scene } from './scene'
import { palette } from '@/config/palette'
import { animalHeads } from '../shared/animalHeads'
import { drawFox } from '../shared/animalsAndObjects'
import { darkenColour } from '../shared/colour'
import { drawSittingAnimal } from '../shared/farmAnimals'
import { createRandomItems, drawCloud, drawLand, drawRabbit, drawRoad, drawSnowman, drawSun } from '../shared/landscape'
import { drawPerson, people } from '../shared/people'
import { drawPineTree } from '../shared/plants'
import { clipToPath, drawShape, fillPath, fillWithGradient, getEllipsePath, getRectanglePath, getStarPath, joinElements, mirrorElements, placeAt, strokePath } from '../shared/svg'
import { sceneSize } from './scene'

const smallStyle = { line: 1.2, shade: 3, light: 1 }
const normalStyle = { line: 1.6, shade: 6, light: 2.5 }
/**
 * Used for snow that lies on things, such as roofs, hats and peaks, as well as for snowballs.
 */
const snowColour = '#FFFFFF'
/**
 * The shadow is flat, with a height of 14% of its width, and lies slightly to the right of the
 * origin. Things that stand on the ground have their feet at 0, 0, so the shadow must be drawn
 * before them.
 */
const drawShadow = (radiusX: number) => fillPath(getEllipsePath(2, 1, radiusX, radiusX * 0.14), '#8FB0DC', 0.45)

/** Draws a child with a woollen hat, a scarf and mittens. */
function drawChildInWinterClothes(person: Person, woolColour: string, trouserColour: string, pose: Pose) {
  // The clothes lie over the finished person at fixed positions around the head and neck, so they
  // fit only while a pose leaves the head in place. The bobble comes before the hat, which covers
  // its lower part, and the fur brim comes last. The pose is spread after the mittens, so a pose
  // with its own mittens would win over the wool colour.
  return joinElements(
    drawPerson(person, trouserColour, { mittens: woolColour, ...pose }),
    drawShape('M6 -42L15 -24L8 -21L1 -40Z', woolColour, { ...smallStyle, line: 1 }),
    drawShape('M-13 -46Q0 -38 13 -46L14 -40Q0 -31 -14 -40Z', woolColour, { ...smallStyle, line: 1 }),
    drawShape(getEllipsePath(0, -86, 5), snowColour, { line: 1, shade: 2, light: 0 }),
    drawShape('M-18 -67Q-18 -85 0 -85Q18 -85 18 -67Q0 -73 -18 -67Z', woolColour, { line: 1, shade: 3, light: 1 }),
    drawShape('M-19 -64Q-20 -71 -17 -71Q0 -77 17 -71Q20 -71 19 -64Q0 -70 -19 -64Z', snowColour, { line: 1, shade: 2, light: 0 }),
  )
}

/**
 * Takes the feet of a pose, so that the blades follow them. The optional third number turns the
 * blade like the foot: [24, -14, -24] puts it at 24, -14 and turns it by -24 degrees. The blade
 * lies 6 below the given point.
 */
const drawSkates = (feet: readonly (readonly [number, number, number?])[]) => feet.map(([x, y, degrees]) => placeAt(x, y, 1, strokePath('M-7 6H6M-3 2V5M3 2V5', '#7B8FB8', 1.8), degrees)).join('')

function drawMountain(x: number, y: number, halfWidth: number, height: number) {
  // The origin is the middle of the foot. The snow cap ends on the slopes because its outer
  // corners use 0.42 of the half width at 0.58 of the height, and the two add up to 1. For a
  // mountain of 190 by 160, the corners are at about 80 to each side and 93 high. Changing one
  // number without the other would let the snow hang in the air or end inside the rock.
  return placeAt(x, y, 1, joinElements(
    fillPath(`M${-halfWidth} 0L0 ${-height}L${halfWidth} 0Z`, '#B5CFEA'),
    fillPath(`M0 ${-height}L${halfWidth} 0H${halfWidth * 0.2}L${halfWidth * 0.1} ${-height * 0.5}Z`, '#9DBBE0'),
    fillPath(`M0 ${-height}L${halfWidth * 0.42} ${-height * 0.58}L${halfWidth * 0.24} ${-height * 0.62}L${halfWidth * 0.1} ${-height * 0.48}L${-halfWidth * 0.08} ${-height * 0.62}L${-halfWidth * 0.24} ${-height * 0.5}L${-halfWidth * 0.42} ${-height * 0.58}Z`, snowColour),
  ))
}

/** Draws a cable car. It hangs on the cable at 0, 0. */
function drawCableCar(colour: string) {
  // The scene draws the cable from y = 92 at the left edge to 158 at the right edge, so a car at x
  // needs y = 92 + x * 66 / 800. At x = 378 that is about 123.
  return joinElements(
    strokePath('M0 0V16', '#6F7FA0', 3),
    drawShape(getRectanglePath(-22, 15, 44, 34, 9), colour, normalStyle),
    fillPath(getRectanglePath(-16, 21, 14, 13, 3) + getRectanglePath(2, 21, 14, 13, 3), '#D6F0FA'),
  )
}

/**
 * The hut has two of these, one on each side of the door. The right one is a difference and is
 * absent from the second picture, so the lanterns are not a part of drawHut.
 */
const lantern = joinElements(
  strokePath('M0 -22V-14M0 14V26', '#E0A23E', 2.4),
  drawShape(getEllipsePath(0, 0, 15, 13), '#FF5147', normalStyle),
  strokePath('M-6 -11Q-10 0 -6 11M6 -11Q10 0 6 11', '#C9332E', 1.8),
  fillPath(getRectanglePath(-7, -15, 14, 4, 1) + getRectanglePath(-7, 11, 14, 4, 1), '#FFD23E'),
)

function drawHut() {
  // Stacks seven logs of height 15 from the bottom up in two alternating colours. The lowest one
  // spans y = -17 to -2, the highest one -107 to -92.
  const logs = Array.from({ length: 7 }, (_, i) => drawShape(getRectanglePath(-98, -17 - i * 15, 196, 15, 7), i % 2 ? '#C98F5E' : '#D59C6A', { line: 1.4, shade: 4, light: 2 })).join('')
  // Gives both the shape of the gable and the clip path for its boards, whose lines run over the
  // full width and would otherwise stick out beyond the slopes.
  const gablePath = 'M-92 -104L0 -176L92 -104Z'
  // The chimney comes first, so that the gable and the snowy roof hide its lower end. The logs
  // follow the gable and cover its bottom edge, as the top log reaches 3 higher. The roof comes
  // after the walls and windows because it overhangs them, and the icicles hang from it last. Both
  // windows come from one template, centred at -64 and 64.
  return joinElements(
    fillPath(getEllipsePath(4, 2, 124, 10), '#9DBBE0', 0.5),
    drawShape(getRectanglePath(44, -184, 28, 62, 3), '#B9705E', normalStyle),
    drawShape('M38 -180Q40 -194 58 -193Q76 -194 78 -180Q58 -174 38 -180Z', snowColour, smallStyle),
    drawShape(gablePath, '#D59C6A', normalStyle),
    clipToPath(gablePath, strokePath('M-92 -118H92M-92 -133H92M-92 -148H92', '#B97F50', 2.4)),
    logs,
    drawShape(getEllipsePath(0, -130, 13), '#FFD86B', normalStyle),
    strokePath('M0 -143V-117M-13 -130H13', '#A8714A', 3),
    drawShape('M-22 0V-62Q-22 -76 0 -76Q22 -76 22 -62V0Z', '#8A4F3C', normalStyle),
    fillPath(getEllipsePath(13, -32, 3), '#FFD86B'),
    ...[-64, 64].map(x => joinElements(
      drawShape(getRectanglePath(x - 22, -78, 44, 42, 4), '#8A5A40', normalStyle),
      fillPath(getRectanglePath(x - 17, -73, 34, 32, 2), '#FFD86B'),
      strokePath(`M${x} -73v32M${x - 17} -57h34`, '#8A5A40', 3.4),
      drawShape(`M${x - 25} -36Q${x} -46 ${x + 25} -36V-32H${x - 25}Z`, snowColour, smallStyle),
    )),
    drawShape('M-122 -92L-8 -186Q0 -192 8 -186L122 -92Q126 -80 112 -80Q102 -72 94 -84L0 -162L-94 -84Q-102 -72 -112 -80Q-126 -80 -122 -92Z', snowColour, { line: 2, shade: 7, light: 0 }),
    fillPath('M-84 -92l5 22l5 -30ZM-62 -110l4 18l5 -26ZM76 -98l5 24l5 -18ZM54 -117l4 20l5 -13Z', '#D6EEFA'),
  )
}

/**
 * Unlike the other parts, the smoke uses picture coordinates. It starts above the chimney, whose
 * centre is at about x = 688 once the hut is placed at 625 and scaled by 1.08. If the hut moves,
 * the smoke and its area must move too. The puffs form one path, so the overlaps don't become more
 * opaque.
 */
const smoke = fillPath(getEllipsePath(688, 176, 8) + getEllipsePath(693, 160, 11) + getEllipsePath(702, 138, 15) + getEllipsePath(718, 110, 20, 18), '#FFFFFF', 0.92)

/**
 * The stroke of 8 on a radius of 11 makes a ring from 7 to 15. The berries lie 11 to 12 from the
 * centre, and so on the ring, and the bow covers its lowest point.
 */
const wreath = joinElements(
  strokePath(getEllipsePath(0, 0, 11), '#3F8F6A', 8),
  fillPath(getEllipsePath(-9, -6, 3) + getEllipsePath(10, -4, 3) + getEllipsePath(-6, 9, 3) + getEllipsePath(0, -12, 3), palette.wrong),
  drawShape('M0 11L-9 6V17ZM0 11L9 6V17Z', '#FF5147', smallStyle),
)

/**
 * "as const" makes this a tuple of three, so the compiler rejects an ornament below with a colour
 * index other than 0 to 2.
 */
const ornamentColours = ['#FF5147', '#FFD23E', '#5CA8F0'] as const
/**
 * Each entry is x, y and the index of a colour. The positions are in the coordinates of the tree,
 * and the scene scales both together: a ball with radius 3.6 becomes 6.3 at scale 1.75.
 */
const treeOrnaments = ([[-14, -14, 0], [10, -17, 1], [-3, -33, 2], [15, -38, 0], [-12, -44, 1], [5, -58, 0], [-6, -68, 2]] as const)
  .map(([x, y, colour]) => drawShape(getEllipsePath(x, y, 3.6), ornamentColours[colour], { line: 0.7, shade: 1.4, light: 0.6 }))
  .join('')

function drawSledge(colour: string) {
  // The runner bends upwards at its right end, so the sledge faces right. The scene turns it by 30
  // degrees to point it down the slope.
  return joinElements(
    strokePath('M-38 0H30Q44 0 44 -12M-24 0V-12M18 0V-12', '#8A5A40', 4),
    drawShape(getRectanglePath(-38, -18, 74, 8, 3), colour, smallStyle),
  )
}

/**
 * The water lies 1 lower than the white rim and is smaller, so the rim is 3.5 thick at the back
 * and 1.5 at the front.
 */
const iceHole = fillPath(getEllipsePath(0, 0, 30, 10), '#FFFFFF') + fillPath(getEllipsePath(0, 1, 25, 7.5), '#3F86BF')

/** What the cat pulls out of the hole in the ice. */
const catches = {
  fish: joinElements(drawShape('M0 22L-10 36Q0 32 10 36Z', '#FF9A3C', smallStyle), drawShape('M0 -14Q16 4 0 26Q-16 4 0 -14Z', '#FFB03C', normalStyle), fillPath(getEllipsePath(-3, -3, 1.8, 2.2), palette.ink), strokePath('M-5 9Q0 13 5 9', '#D9762A', 1.8)),
  boot: joinElements(drawShape('M-10 -12H7V12Q24 14 24 23Q24 28 18 28H-10Z', '#8A6ACB', normalStyle), strokePath('M-9 -5H6', '#FFFFFF', 4), strokePath('M-9 27H22', '#5A4A8A', 4)),
}

/** Draws a small bird that looks to the left. */
function drawSmallBird(breastColour: string, wingColour = '#6F86B5') {
  // The tail lies behind the body, while the cap on the head and back lies over it and shares the
  // wing colour. The lowest point is 2 below the origin, so the bird sits with its origin just
  // above a surface.
  return joinElements(
    drawShape('M10 -12L30 -8L28 -2L10 -3Z', wingColour, smallStyle),
    drawShape('M-14 -18Q-12 -32 2 -30Q18 -26 16 -10Q12 2 0 2Q-14 0 -14 -18Z', breastColour, normalStyle),
    fillPath('M-13 -20Q-12 -32 2 -30Q14 -27 16 -14Q4 -12 2 -22Q-4 -26 -13 -20Z', wingColour),
    fillPath('M-13 -20L-21 -17L-13 -14Z', '#E59A2E'),
    fillPath(getEllipsePath(-7, -21, 2, 2.4), palette.ink),
  )
}

function drawBirdFeeder() {
  // The tray starts 122 above the foot. With the foot at y = 800 that is 678, and the birds placed
  // at y = 676 rest on it. The roof comes last because it covers the upper ends of the posts. The
  // right bird is a difference, so the scene draws the birds separately.
  return joinElements(
    drawShadow(24),
    drawShape(getRectanglePath(-6, -118, 12, 120, 3), '#A8714A', normalStyle),
    drawShape(getRectanglePath(-46, -122, 92, 10, 4), '#C08A58', normalStyle),
    strokePath('M-36 -122V-168M36 -122V-168', '#A8714A', 5),
    fillPath('M-26 -122Q-10 -134 0 -128T26 -122Z', '#E8B94E'),
    drawShape('M-58 -160L0 -202L58 -160Q52 -152 44 -158L0 -186L-44 -158Q-52 -152 -58 -160Z', snowColour, { line: 1.6, shade: 4, light: 0 }),
  )
}

/**
 * The berries come after the snow, so that the snow can't cover the upper ones. Both bushes are
 * placed at y = 806, slightly below the lower edge of the picture.
 */
const berryBush = joinElements(
  drawShape(getEllipsePath(0, -16, 24, 18) + getEllipsePath(-22, -9, 17, 13) + getEllipsePath(22, -10, 19, 14), '#5BA58A', { line: 1.2, shade: 5, light: 2 }),
  fillPath('M-34 -16Q-30 -24 -18 -22Q-12 -36 2 -34Q16 -34 20 -24Q34 -26 38 -14Q26 -20 18 -14Q6 -24 -4 -16Q-18 -22 -34 -16Z', snowColour),
  fillPath([[-24, -8], [-8, -8], [8, -6], [24, -7], [0, -15]].map(([x, y]) => getEllipsePath(x!, y!, 3.2)).join(''), palette.wrong),
)

/**
 * Uses the coordinates of the snowman, to whom it is passed as an argument. At scale 2.3 its top,
 * 106 above the foot at y = 772, lands at about 528, inside the area that starts at 512. A taller
 * bucket needs a larger area.
 */
const bucketHat = joinElements(
  strokePath('M-19 -78Q-33 -90 -15 -105', '#7B8FB8', 1.6),
  drawShape('M-20 -77L-14 -106H14L20 -77Q0 -70 -20 -77Z', '#F2A53A', { line: 0.8, shade: 5, light: 2 }),
  strokePath('M-18 -83Q0 -76 18 -83', '#C9741F', 1.8),
)

/**
 * The broom stands with its bristles up. They are drawn after the handle and hide its upper end.
 * The darker stroke below the handle leaves an edge of 1.2 on each side.
 */
const broom = joinElements(
  strokePath('M0 20V-74', darkenColour('#C08A58', 0.3), 7),
  strokePath('M0 20V-74', '#C08A58', 4.6),
  drawShape('M-6 -70H6L16 -112Q0 -106 -16 -112Z', '#F2C55A', normalStyle),
  strokePath('M-7 -76H7M-5 -84L-9 -106M0 -84V-104M5 -84L9 -106', '#C98F30', 2),
)

/**
 * Trees later in the list stand in front of earlier ones.
 */
const drawSnowyPines = (positions: readonly (readonly [x: number, y: number, size: number])[], colour: string) => positions.map(([x, y, scale]) => placeAt(x, y, scale, drawPineTree(colour, true))).join('')

const [red, blue, yellow, green] = ['#FF5F57', '#5CA8F0', '#FFC93C', '#62C08A']
/**
 * Hands and feet are points around the origin of the child. A foot can have a third number that
 * turns it. The skates and the child must get the same pose, or the blades come off the feet.
 */
const skatingPose: Pose = { hands: [[-30, -44], [30, -40]], feet: [[-4, -2], [24, -14, -24]] }
/**
 * The feet are raised and turned outwards by 40 degrees. The scene draws the shadow 18 lower than
 * the skater, which is about 24 pixels at scale 1.35, and this gap makes the jump visible.
 */
const jumpingPose: Pose = { hands: [[-26, -18], [25, -55]], feet: [[-17, -9, -40], [17, -9, 40]] }
/**
 * Both feet point forward to the right for sitting on the sledge, and one hand is raised.
 */
const ridingPose: Pose = { hands: [[8, -24], [25, -56]], feet: [[18, -18, -30], [24, -14, -30]] }
/**
 * The raised hand holds the snowball in the foreground: at scale 1.7 from 282, 776 it is at about
 * 325, 681, and the ball is drawn at 325, 676. It has no feet, so the default of drawPerson
 * applies.
 */
const throwingPose: Pose = { hands: [[-24, -22], [25, -56]] }

function drawSkater(dressColour: string) {
  // Only the dress colour varies, so the two versions of this difference change nothing else. The
  // skates come before the child, whose shoes cover their upper edge. The type allows a pose
  // without feet, hence the assertion; skatingPose has them.
  return joinElements(
    drawShadow(26),
    drawSkates(skatingPose.feet!),
    drawChildInWinterClothes({ ...people.girl, shirt: dressColour }, yellow, '', skatingPose),
  )
}

const drawSnowball = (x: number, y: number, radius: number) => drawShape(getEllipsePath(x, y, radius), snowColour, { line: 1.2, shade: 3, light: 0 })

/**
 * The lower two balls are 22 apart, twice their radius, and so just touch. The third one lies
 * midway between them and 18 higher, so it overlaps both a little and looks stacked.
 */
const snowballs = drawSnowball(344, 772, 11) + drawSnowball(366, 772, 11) + drawSnowball(355, 754, 11)

/**
 * Goes from the sky through the hills and the hut to the foreground, and each layer covers the
 * ones before it. The rabbit on the sledge is a layer of its own between the sledge and the child.
 * All three use the same position, scale and turn, so they must be changed together. The fishing
 * rod and line also join separate layers: the line ends at y = 500, where the catch hangs. The
 * star is drawn after the tree, so the second picture can leave it out.
 */
export const winter: Scene = [
  fillWithGradient(getRectanglePath(0, 0, sceneSize, 330), ['#9FD3F3', '#D5ECF9', '#FFF3DC']),
  drawSun(90, 66, 26),
  drawCloud(300, 56, 0.6),
  drawCloud(560, 44, 0.5),
  drawMountain(170, 262, 190, 160),
  drawMountain(560, 262, 230, 190),
  drawMountain(370, 262, 150, 120),
  drawMountain(760, 262, 150, 130),
  strokePath('M0 92L800 158', '#6F7FA0', 2.6),
  placeAt(212, 109, 1, drawCableCar(yellow)),
  { x: 350, y: 124, width: 56, height: 50, original: placeAt(378, 123, 1, drawCableCar(red)), changed: placeAt(378, 123, 1, drawCableCar(green)) },
  placeAt(512, 134, 1, drawCableCar(blue)),
  drawLand([[0, 240], [260, 250], [520, 236], [800, 250]], 480, '#DDECF9', '#E6F1FA'),
  drawSnowyPines([[330, 266, 0.6], [366, 262, 0.7], [398, 268, 0.55], [500, 262, 0.6], [760, 280, 0.8], [786, 290, 0.9]], '#8FBDC9'),
  drawLand([[0, 372], [300, 380], [560, 372], [800, 380]], 800, '#EEF6FD', '#DFEDF9'),
  drawSnowyPines([[24, 262, 1], [70, 276, 0.8]], '#6FA9B5'),
  drawLand([[-20, 262], [60, 274], [160, 318], [270, 384], [380, 420], [560, 416], [820, 430]], 800, '#F7FBFF', '#E1EEFA'),
  placeAt(440, 404, 1.75, joinElements(drawShadow(22), drawPineTree('#4F9A84', true), treeOrnaments)),
  { x: 412, y: 204, width: 56, height: 52, original: placeAt(440, 232, 1, drawShape(getStarPath(0, 0, 17), '#FFD23E', normalStyle)), changed: '' },
  placeAt(625, 392, 1.08, drawHut()),
  placeAt(625, 335, 1, wreath),
  placeAt(580, 308, 0.9, lantern),
  { x: 645, y: 284, width: 50, height: 50, original: placeAt(670, 308, 0.9, lantern), changed: '' },
  { x: 656, y: 84, width: 84, height: 108, original: smoke, changed: '' },
  drawRoad([[625, 394, 44], [618, 420, 60], [570, 458, 110]], '#D9E8F6'),
  placeAt(776, 452, 1.5, joinElements(drawShadow(24), drawPineTree('#4F9A94', true))),
  createRandomItems(12, 70, random => fillPath(getEllipsePath(random() * sceneSize, random() * 390, 1.6 + random() * 2.2), '#FFFFFF', 0.9)).join(''),

  // Slope with a sledge
  strokePath('M96 300Q190 340 280 404M84 306Q176 346 262 410', '#C9DDF0', 3),
  placeAt(52, 292, 1.05, drawChildInWinterClothes({ ...people.girl, shirt: '#B48BEF' }, green, '', throwingPose)),
  placeAt(206, 362, 1.25, drawSledge(red), 30),
  { x: 166, y: 268, width: 66, height: 72, original: '', changed: placeAt(206, 362, 1.25, placeAt(-25, -17, 0.58, drawRabbit('#E0B48C')), 30) },
  placeAt(206, 362, 1.25, placeAt(4, 4, 1, drawChildInWinterClothes({ ...people.boy, shirt: blue }, red, '#5B6FA7', ridingPose)), 30),
  drawSnowyPines([[112, 470, 1.15], [30, 496, 1.6], [176, 500, 0.9]], '#5BA59C'),

  // Frozen pond with skaters
  fillPath(getEllipsePath(470, 538, 286, 92), '#FFFFFF'),
  fillWithGradient(getEllipsePath(470, 536, 270, 80), ['#C4E6F7', '#9CD0EE']),
  strokePath('M270 560Q340 590 420 566M300 500Q380 480 450 500M480 590Q560 604 640 584M420 530q40 20 90 4M560 490q50 -8 90 4', '#FFFFFF', 3, 0.85),
  { x: 270, y: 412, width: 120, height: 156, original: placeAt(326, 560, 1.5, drawSkater('#FF8FA3')), changed: placeAt(326, 560, 1.5, drawSkater('#8F7BEA')) },
  placeAt(480, 540, 1.35, joinElements(placeAt(0, 24, 1, drawShadow(20)), placeAt(0, 6, 1, joinElements(drawSkates(jumpingPose.feet!), drawChildInWinterClothes({ ...people.boy, hair: '#E0A04A', shirt: '#FFB03C' }, blue, '#6F8F5A', jumpingPose))))),
  placeAt(590, 584, 1, iceHole),
  placeAt(672, 566, 1.1, drawSittingAnimal(animalHeads.cat, '#FFA94D')),
  strokePath('M654 534L590 462', '#8A5A40', 4),
  strokePath('M590 462V500', '#7B8FB8', 1.8),
  { x: 562, y: 496, width: 54, height: 66, original: placeAt(588, 514, 1, catches.fish), changed: placeAt(588, 514, 1, catches.boot) },

  // Foreground: snowman, animals and a bird feeder
  drawLand([[0, 640], [140, 622], [300, 660], [480, 690], [640, 668], [800, 626]], 800, '#FFFFFF', '#E6F1FB'),
  { x: 68, y: 512, width: 114, height: 96, original: placeAt(130, 772, 2.3, drawSnowman()), changed: placeAt(130, 772, 2.3, drawSnowman(bucketHat)) },
  placeAt(40, 650, 1, broom),
  placeAt(282, 776, 1.7, drawChildInWinterClothes({ ...people.boy, shirt: green }, '#FF9A3C', '#5B6FA7', throwingPose)),
  drawSnowball(325, 676, 10),
  { x: 380, y: 670, width: 120, height: 110, original: placeAt(430, 772, 1.2, drawFox()), changed: placeAt(450, 772, 1.2, mirrorElements(drawFox())) },
  placeAt(546, 736, 1.05, drawRabbit()),
  placeAt(594, 748, 0.7, mirrorElements(drawRabbit('#F4E3D3'))),
  snowballs,
  placeAt(606, 806, 1.3, berryBush),
  placeAt(790, 806, 1.2, berryBush),
  placeAt(702, 800, 1, drawBirdFeeder()),
  placeAt(678, 676, 0.9, mirrorElements(drawSmallBird('#FFD23E'))),
  { x: 704, y: 640, width: 54, height: 50, original: '', changed: placeAt(726, 676, 0.9, drawSmallBird('#FF7A5C', '#9A7A6A')) },
]
