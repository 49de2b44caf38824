/** Scene of the game 找不同 (spot the difference): a park with a picnic, a pond and a playground. */
import type { Person } from '../shared/people'
import type { Scene } from './scene'
import { palette } from '@/config/palette'
import { animalHeads } from '../shared/animalHeads'
import { drawHedgehog, drawMushroom } from '../shared/animalsAndObjects'
import { darkenColour } from '../shared/colour'
import { drawFace } from '../shared/face'
import { drawSittingAnimal, drawSwimmingDuck } from '../shared/farmAnimals'
import * as food from '../shared/food'
import { createRandomItems, drawBird, drawButterfly, drawCloud, drawHotAirBalloon, drawHouse, drawLand, drawRoad, drawSun } from '../shared/landscape'
import { drawPerson, drawPersonHead, people } from '../shared/people'
import { drawBush, drawFlower, drawGrass, drawRoundTree, drawTreeWithLeaves, drawTulip } from '../shared/plants'
import { clipToPath, drawShape, fillPath, fillWithGradient, getEllipsePath, getRectanglePath, joinElements, mirrorElements, placeAt, strokePath } from '../shared/svg'
import { sceneSize } from './scene'

/**
 * Settings for drawShape on little parts. The object is shared, so a part that needs another value
 * spreads it into a copy, as the owl's eyes do with shade and light at 0.
 */
const smallStyle = { line: 1.4, shade: 4, light: 2 }
const normalStyle = { line: 2, shade: 7, light: 3 }
/**
 * Expects a part drawn on one side of x 0 and adds its twin on the other side. The twin is painted
 * second, so it lies on top where the two meet. Parts in the middle, such as a beak, are left out
 * of it or they would be drawn twice.
 */
const addMirrorImage = (elements: string) => elements + mirrorElements(elements)
/**
 * The outline is a darker stroke beneath, 2.6 wider, so 1.3 shows on either side: width 9 gives
 * 11.6 below and 9 above. The dark stroke has to come first or it would hide the colour.
 */
const drawLimb = (path: string, colour: string, width: number) => strokePath(path, darkenColour(colour, 0.3), width + 2.6) + strokePath(path, colour, width)

/**
 * The yellow fill covers the upper right and lower left quarters. The lowest corner is at y 52.
 * Placed in the park at y 128 with scale 0.9 it comes to about 175, which is where the tail is
 * hung, so the two must be moved together.
 */
const kite = joinElements(
  drawShape('M0 -46L36 -4L0 52L-36 -4Z', '#FF7A5C', smallStyle),
  fillPath('M0 -46L36 -4H0ZM0 52L-36 -4H0Z', '#FFD43C'),
  drawFace(0, -6, 1.1),
)
/**
 * Both triangles meet at the given point, so that point is the knot and can be put right on the
 * string.
 */
const drawBow = (x: number, y: number, colour: string) => placeAt(x, y, 1, drawShape('M0 0L-13 -9V9ZM0 0L13 -9V9Z', colour, smallStyle))
/**
 * Takes up to three colours, since there are just three places, listed from the top down. With
 * fewer colours the lower places stay empty: a single one gives a bow at 15, 18 and a bare string
 * below. The string is painted first so that the bows cover it.
 */
function drawKiteTail(...bowColours: string[]) {
  return joinElements(
    strokePath('M0 0Q26 18 8 42T16 92', '#A8714A', 2.4),
    ...bowColours.map((colour, i) => drawBow([15, 9, 6][i]!, [18, 46, 74][i]!, colour)),
  )
}

/**
 * The hour hand moves 30 degrees an hour and half a degree a minute, the minute hand 6 degrees a
 * minute. So 3:00 gives 90 and 0, and 9:30 gives 285 and 180, with the hour hand halfway between
 * nine and ten.
 */
function drawClock(hour: number, minute: number) {
  // Every hand is drawn pointing up at twelve and then turned about the middle. The length is
  // negated because y grows downwards. Starting at 2 lets it reach slightly past the middle.
  const drawHand = (degrees: number, length: number, width: number) => placeAt(0, 0, 1, strokePath(`M0 2V${-length}`, palette.ink, width), degrees)
  // The hub comes last to cover the place where the hands cross. The marks begin 24 from the
  // middle, beyond the 20 of the longer hand.
  return joinElements(
    drawShape(getEllipsePath(0, 0, 31), '#FFFFFF', { line: 3.4, shade: 3, light: 0 }),
    ...[0, 90, 180, 270].map(degrees => placeAt(0, 0, 1, strokePath('M0 -26V-24', '#C98F55', 4), degrees)),
    drawHand(hour * 30 + minute / 2, 13, 7),
    drawHand(minute * 6, 20, 5),
    fillPath(getEllipsePath(0, 0, 4), palette.wrong),
  )
}
/**
 * Stands on y 0. The roof begins at -148, 2 below the top of the wall, so no gap shows. The wall
 * between roof and windows is left empty for the clock, which the park places separately, 114
 * above the foot, because it is one of the differences. Moving the tower means moving the clock
 * and its rectangle too.
 */
const clockTower = joinElements(
  drawShape(getRectanglePath(-38, -150, 76, 150), '#FBE3B0', normalStyle),
  drawShape('M-50 -148L0 -204L50 -148Z', '#E8694A', normalStyle),
  strokePath('M0 -204V-222', '#94654A', 3),
  fillPath('M0 -222L22 -215L0 -208Z', palette.chosen),
  fillPath('M-11 0V-34Q0 -50 11 -34V0Z', '#8E5A48'),
  fillPath('M-26 -62H-14V-44H-26ZM14 -62H26V-44H14Z', '#A9CFE8'),
)

/**
 * Both states share everything but the eyes, so swapping one for the other changes nothing else in
 * the hole of the tree.
 */
function drawOwl(isAwake: boolean) {
  // Just the right eye, as the mirror image supplies the left. The pupil sits at 10 inside an eye
  // centred on 11, so after mirroring both look slightly inwards. The closed eye has the colour of
  // the body, which makes it read as a lid.
  const eye = isAwake
    ? drawShape(getEllipsePath(11, -30, 10), '#FFFFFF', { ...smallStyle, shade: 0, light: 0 }) + fillPath(getEllipsePath(10, -30, 4.6), palette.ink)
    : drawShape(getEllipsePath(11, -30, 10), '#B9845A', { ...smallStyle, shade: 0, light: 0 }) + strokePath('M4 -29Q11 -23 18 -29', palette.ink, 2.6)
  // The ears come before the body, which hides their lower ends. The beak comes after the eyes
  // because it overlaps their inner edges.
  return joinElements(
    addMirrorImage(drawShape('M8 -42Q20 -56 25 -54Q27 -44 22 -34Z', '#A8714A', smallStyle)),
    drawShape('M-25 4Q-30 -46 0 -48Q30 -46 25 4Z', '#B9845A', smallStyle),
    fillPath('M-15 4Q-18 -18 0 -20Q18 -18 15 4Z', '#F7DDB5'),
    strokePath('M-7 -10l4 4l4 -4M1 -4l4 4l4 -4', '#C99A6B', 2),
    addMirrorImage(eye),
    fillPath('M-4 -25H4L0 -16Z', '#FFB03C'),
  )
}

/** Draws a person who sits on a blanket or a bench. The person is about 90 high. */
function drawSittingPerson(person: Person, trouserColour: string, armPath = 'M12 -33Q21 -27 20 -17') {
  // This skin colour is for the arms only. The head gets the person unchanged, so a default set
  // here does not reach it.
  const { shirt, skin = '#FFD9B8' } = person
  // The arm path describes the right arm and is mirrored for the left, so both always make the
  // same gesture; an end point higher than the shoulder, like 27, -54, raises them. Arms follow
  // the shirt to lie in front of it. At scale 0.32 the shift of -32 brings x 100 of the head
  // drawing to the middle of the body.
  return joinElements(
    addMirrorImage(drawLimb('M7 -10Q20 -14 23 -3', trouserColour, 9)),
    addMirrorImage(drawShape(getEllipsePath(25, 0, 8, 6), palette.wrong, { ...smallStyle, shade: 2 })),
    drawShape(getRectanglePath(-14, -38, 28, 32, 10), shirt, smallStyle),
    addMirrorImage(drawLimb(armPath, skin, 5.5)),
    placeAt(-32, -82, 0.32, drawPersonHead(person)),
  )
}

/**
 * The origin is the middle of the brim. The crown follows the brim because its lower edge bulges
 * over it. It is kept apart from the grandmother so that one look of the scene can do without it.
 */
const sunHat = joinElements(
  drawShape(getEllipsePath(0, 0, 33, 8), '#FFE08A', smallStyle),
  drawShape('M-18 -1Q-18 -22 0 -22Q18 -22 18 -1Q0 4 -18 -1Z', '#FFE08A', smallStyle),
  strokePath('M-18 -5Q0 0 18 -5', '#FF7A8A', 5),
)

/**
 * The origin is on the ground between the legs. The boards are painted after the legs and cover
 * them. The lowest board, from -28 to -16, is the seat: the grandmother is placed 22 above the
 * bench's origin and the cat 24, so both rest on it.
 */
const bench = joinElements(
  fillPath(getEllipsePath(0, 4, 100, 9), '#3A6A30', 0.25),
  strokePath('M-74 0V-64M74 0V-64', '#5B6B8A', 8),
  ...[-66, -49, -28].map(y => drawShape(getRectanglePath(-92, y, 184, 12, 5), '#D99A5B', smallStyle)),
)

/**
 * Colours run from the lowest scoop to the highest. Each scoop sits 19 higher and is 1.5 narrower
 * to either side: the third has its centre at -43 and a half width of 15. An extra colour at the
 * end therefore adds a scoop without moving the others.
 */
function drawIceCream(...scoopColours: string[]) {
  // The waffle lines run past the cone and are cut off by the same path that draws it, so both
  // paths must stay equal. The scoops come last and hide the rim.
  return joinElements(
    drawShape('M-17 0H17L0 50Z', '#F2B866', smallStyle),
    clipToPath('M-17 0H17L0 50Z', strokePath('M-16 6L10 38M-4 0L16 24M16 6L-10 38M4 0L-16 24', '#C98A3C', 2)),
    ...scoopColours.map((colour, i) => drawShape(getEllipsePath(0, -5 - i * 19, 18 - i * 1.5, 15), colour, smallStyle)),
  )
}
/**
 * The white panels end at -57, -29, 29 and 57, which are points of the scalloped edge in the shape
 * before. Whoever changes the scallops has to change the panels as well.
 */
const sunshade = joinElements(
  strokePath('M0 0V-150', '#FFFFFF', 6),
  drawShape('M-86 -112Q-70 -176 0 -178Q70 -176 86 -112Q71 -122 57 -112Q43 -122 29 -112Q14 -122 0 -112Q-14 -122 -29 -112Q-43 -122 -57 -112Q-71 -122 -86 -112Z', '#FF7A8A', normalStyle),
  fillPath('M0 -177Q-50 -160 -57 -112Q-43 -122 -29 -112Q-24 -158 0 -177Q24 -158 29 -112Q43 -122 57 -112Q50 -160 0 -177Z', '#FFFFFF', 0.92),
  drawShape(getEllipsePath(0, -181, 6), palette.chosen, smallStyle),
)
const cartWheel = drawShape(getEllipsePath(0, 0, 20), '#FFFFFF', { line: 4, shade: 0, light: 0 }) + strokePath('M-18 0H18M0 -18V18M-13 -13L13 13M13 -13L-13 13', '#7A8AA8', 2.4) + fillPath(getEllipsePath(0, 0, 5), '#FF7A8A')
/**
 * The wheels hang from y 2, the lower edge of the body, and are painted after it. The park paints
 * the seller before the cart, so the cart hides his legs.
 */
const iceCreamCart = joinElements(
  fillPath(getEllipsePath(0, 20, 96, 9), '#3A6A30', 0.25),
  drawShape(getRectanglePath(-72, -62, 144, 64, 10), '#8ED8F0', normalStyle),
  fillPath(getRectanglePath(-72, -32, 144, 10), '#FFFFFF', 0.9),
  drawShape(getRectanglePath(-80, -72, 160, 14, 7), '#FFF6E0', smallStyle),
  placeAt(-44, 2, 1, cartWheel),
  placeAt(44, 2, 1, cartWheel),
)

/**
 * The posts are drawn in two pieces: the lower ones before the chute, the upper ones after it,
 * with 8 of overlap so that no gap shows. The space between them at platform height is where the
 * park seats a boy, in front of the finished slide.
 */
const slide = joinElements(
  fillPath(getEllipsePath(40, 2, 92, 8), '#3A6A30', 0.22),
  strokePath('M-34 0V-92M-10 0V-92', darkenColour('#4FB8F0', 0.2), 7),
  strokePath('M-34 -16H-10M-34 -34H-10M-34 -52H-10M-34 -70H-10', '#FFD43C', 5),
  drawShape('M-10 -84Q34 -78 58 -38Q78 -8 120 -10V2Q68 6 44 -32Q26 -64 -10 -66Z', '#FFB52E', normalStyle),
  strokePath('M-34 -140V-84M-10 -140V-84', darkenColour('#4FB8F0', 0.2), 5),
  drawShape('M-56 -138L-22 -166L12 -138Z', '#FF7A5C', smallStyle),
)

/**
 * Board and riders form one group that is turned by -9 degrees about the tip of the base, so they
 * tilt together. The left end with the pig sinks and the right end with the mouse rises, each by
 * about 10. The board is painted after the riders and covers their lower edge.
 */
const seesaw = joinElements(
  fillPath(getEllipsePath(0, 4, 92, 8), '#3A6A30', 0.22),
  drawShape('M-16 2L0 -30L16 2Z', '#4FB8F0', smallStyle),
  placeAt(0, -30, 1, joinElements(
    placeAt(-68, -4, 0.84, drawSittingAnimal(animalHeads.pig, '#FFB8C6', '#FFE3E8')),
    placeAt(66, -4, 0.72, drawSittingAnimal(animalHeads.mouse, '#C3CBDB', '#F1F4FA')),
    drawShape(getRectanglePath(-94, -6, 188, 10, 5), '#FFC93C', smallStyle),
  ), -9),
)

/**
 * Each entry is x, y and radius. Both the outline of the crown and the scattered leaf marks use
 * the list, so a changed circle takes its marks along. The apples have places of their own and do
 * not follow.
 */
const treeCrownCircles = [[0, 0, 92], [-82, 36, 70], [84, 34, 72], [-104, 96, 56], [110, 94, 54], [-40, 92, 74], [48, 92, 76], [-46, -44, 64], [52, -42, 62], [60, 20, 70], [-50, 20, 70], [84, -10, 52]] as const
/**
 * The origin is in the crown, and the trunk reaches down to about 400. The trunk is painted first
 * so that its branches vanish behind the leaves, and the apples last so that no leaf mark covers
 * them.
 */
const appleTree = joinElements(
  fillPath(getEllipsePath(0, 402, 120, 14), '#3A6A30', 0.25),
  drawShape('M-48 400Q-28 330 -34 250L-84 150L-64 140L-18 200L-10 120H18L20 196L66 138L84 150L38 252Q34 334 58 400Q30 408 12 398Q-14 410 -48 400Z', '#A8714A', { line: 2.4, shade: 9, light: 0 }),
  strokePath('M-16 380Q-8 340 -14 310M30 388Q22 352 26 330M-6 240V216', '#8A5A38', 3),
  drawShape(treeCrownCircles.map(([x, y, r]) => getEllipsePath(x, y, r, r * 0.86)).join(''), '#7CC75C', { line: 2.4, shade: 20, light: 9 }),
  createRandomItems(5, 26, (random, i) => {
    // Going through the circles in turn spreads the marks over the whole crown: item 13 falls on
    // circle 1 again.
    const [x, y, r] = treeCrownCircles[i % treeCrownCircles.length]!
    // For a draw between 0 and 1 the shift is at most half the radius, so 46 for the circle of 92.
    // That keeps the middle of each mark inside its flattened circle.
    return placeAt(x + (random() - 0.5) * r, y + (random() - 0.5) * r, 1, strokePath('M-12 0q6 7 12 1q6 6 12 -1', '#5DAF45', 3.4, 0.7))
  }).join(''),
  ...[[-96, 40], [-30, -50], [42, -12], [-50, 78], [104, 66], [74, -60], [-6, 28], [30, 104], [-112, 112]].map(([x, y]) =>
    drawShape(getEllipsePath(x!, y!, 10), '#FF5A52', smallStyle) + fillPath(getEllipsePath(x! - 3, y! - 4, 2.6), '#FFFFFF', 0.8)),
)

/**
 * Given in coordinates of the scene, not of the tree: with the tree at 112, 92 it lies 280 down
 * its trunk. It is both the dark hole and the edge that cuts off the owl. The rectangle of that
 * difference leaves 1 around it, so tree, hole and rectangle must move together.
 */
const treeHolePath = getEllipsePath(112, 372, 33, 37)
/**
 * Also in scene coordinates. The front edge is 424 wide and the back edge 298, which makes the
 * blanket seem to lie flat.
 */
const blanketPath = 'M262 646H560L620 776H196Z'
/**
 * Follows the slant of the blanket: the cross stripes grow by 16 at each end per step, and the
 * long ones fan out from 42 apart at the back to 60 at the front. The numbers are not derived from
 * the blanket's path, so a new shape needs new ones. The park clips the stripes to the blanket.
 */
const blanketPattern = [0, 1, 2, 3].map(i => strokePath(`M${244 - i * 16 + 14} ${662 + i * 34}H${564 + i * 16}`, '#FFFFFF', 12, 0.5)).join('')
  + [0, 1, 2, 3, 4, 5, 6].map(i => strokePath(`M${286 + i * 42} 646L${228 + i * 60} 776`, '#FFFFFF', 12, 0.5)).join('')

/**
 * The fruit is painted between handle and body, so it stands in front of the handle while its
 * lower part disappears behind the rim.
 */
const basket = joinElements(
  strokePath('M-34 -30Q0 -84 34 -30', darkenColour('#D99A5B', 0.3), 9),
  strokePath('M-34 -30Q0 -84 34 -30', '#D99A5B', 6),
  placeAt(-30, -66, 0.44, food.banana),
  placeAt(-4, -68, 0.4, food.grape),
  drawShape('M-42 -34H42L34 4H-34Z', '#D99A5B', smallStyle),
  strokePath('M-38 -20H38M-36 -8H36', '#B9743C', 2.6),
  strokePath('M-24 -32L-20 2M-8 -32L-7 2M8 -32L7 2M24 -32L20 2', '#B9743C', 2.6),
)

/**
 * Matched by index to the five flowers in the foreground, so a longer row needs more colours. The
 * odd ones, 1 and 3, go to tulips.
 */
const flowerColours = ['#FF6B6B', '#FFD43C', '#FF9DB7', '#B48BEF', '#FF9A3C']
const grandmother: Person = { kind: 'woman', hair: '#E4E2EA', shirt: '#A98BDD' }
const iceCreamSeller: Person = { kind: 'man', hair: '#5A4038', shirt: '#FFFFFF' }

/**
 * Entries are listed from back to front, and the order matters: the kite hides the end of its
 * string, and the owl comes after its hole. A plain string is the same in both looks. An object
 * holds two looks and the rectangle around them, with an empty string where the thing is absent.
 * The rectangle is written by hand: the hat reaches from 53 to 119 and its rectangle from 50 to
 * 122, so moving the hat means changing both.
 */
export const park: Scene = [
  fillWithGradient(getRectanglePath(0, 0, sceneSize, 330), ['#7FD0F5', '#BFEAFA', '#FBF9E0']),
  drawSun(726, 66, 32),
  drawCloud(330, 62, 0.8),
  drawCloud(610, 150, 0.6, 0.85),
  drawCloud(420, 190, 0.5, 0.8),
  placeAt(590, 60, 0.9, drawBird()),
  placeAt(622, 46, 0.8, drawBird()),
  drawLand([[0, 262], [170, 226], [350, 260], [540, 214], [700, 246], [sceneSize, 222]], 500, '#BFE6C6', '#CDEBC0'),
  ...[250, 286, 330, 372, 420, 560, 596, 752, 790].map((x, i) => placeAt(x, 286 - i % 2 * 8, 0.52 + i % 3 * 0.08, i % 4 ? drawRoundTree(['#93CF83', '#A6D992', '#86C68C'][i % 3]!) : drawTreeWithLeaves(['#FFC4D4', '#FFE3EA', '#FFFFFF', '#FF9DB7'], i))),
  placeAt(752, 300, 0.95, drawHouse({ wallColour: '#D6EBF7', roofColour: '#6A93C4' })),
  placeAt(578, 304, 0.85, drawHouse({ wallColour: '#FFF1D0', roofColour: '#F2845C' })),
  placeAt(664, 308, 1, clockTower),
  { x: 626, y: 156, width: 76, height: 76, original: placeAt(664, 194, 1, drawClock(3, 0)), changed: placeAt(664, 194, 1, drawClock(9, 30)) },
  { x: 466, y: 24, width: 92, height: 118, original: placeAt(512, 134, 1, drawHotAirBalloon(['#FF8F5E', '#FFE9A8'])), changed: placeAt(512, 134, 1, drawHotAirBalloon(['#5CB8EC', '#FFE9A8'])) },
  drawLand([[0, 312], [240, 288], [480, 306], [sceneSize, 296]], sceneSize, '#B3E293', '#9AD872'),
  drawRoad([[660, 306, 30], [600, 330, 40], [470, 352, 54], [420, 410, 74], [520, 480, 100], [560, 560, 130], [420, 640, 190], [200, 810, 300]], '#F9E7C2'),
  // Pond with ducks
  drawShape('M470 396Q480 344 600 340Q760 336 830 356V470Q720 482 600 466Q464 450 470 396Z', '#E9DDA8', { line: 0, shade: 0, light: 0 }),
  fillWithGradient('M482 396Q490 352 606 349Q760 345 830 364V460Q720 472 606 457Q476 442 482 396Z', ['#8ADDF2', '#56BFE6']),
  strokePath('M530 380q16 6 34 0M640 372q18 6 38 0M700 440q18 6 38 0M580 436q14 5 30 0M752 384q14 5 30 0', '#FFFFFF', 3, 0.7),
  fillPath(getEllipsePath(748, 396, 34, 10) + getEllipsePath(700, 372, 18, 6), '#5DB85A'),
  placeAt(750, 380, 0.32, animalHeads.frog),
  { x: 540, y: 344, width: 110, height: 72, original: placeAt(596, 406, 1.2, drawSwimmingDuck()), changed: placeAt(594, 406, 1.2, mirrorElements(drawSwimmingDuck())) },
  placeAt(560, 440, 0.6, drawSwimmingDuck('#FFD84A')),
  placeAt(602, 444, 0.54, drawSwimmingDuck('#FFD84A')),
  ...[486, 498, 512].map((x, i) => strokePath(`M${x} 446Q${x - 4} 410 ${x + 2} ${388 + i * 8}`, '#6DA83A', 3.4) + fillPath(getRectanglePath(x - 3, 378 + i * 8, 9, 24, 4.5), '#94654A')),
  createRandomItems(10, 30, (random, i) => placeAt(random() * sceneSize, 470 + i * 11, 0.7 + i * 0.012, i % 6 ? drawGrass('#7FC562') : drawFlower(['#FFFFFF', '#FFE27A'][i % 12 ? 0 : 1]!))).join(''),
  // Playground
  placeAt(340, 426, 1.05, slide),
  placeAt(318, 340, 0.62, drawSittingPerson({ ...people.boy, hair: '#E8A04A', shirt: '#62C95A' }, '#5B7FC7', 'M12 -32Q26 -38 27 -54')),
  placeAt(322, 560, 1, seesaw),
  // Boy with a kite
  strokePath('M486 470Q480 250 352 128', '#FFFFFF', 2, 0.9),
  placeAt(352, 128, 0.9, kite),
  { x: 330, y: 176, width: 60, height: 92, original: placeAt(350, 175, 0.94, drawKiteTail('#62C95A', '#FF7A5C', '#4FB8F0')), changed: placeAt(350, 175, 0.94, drawKiteTail('#62C95A')) },
  placeAt(460, 526, 1.05, drawPerson({ ...people.boy, shirt: '#FFB52E' })),
  // Old tree with an owl, and a bench
  placeAt(112, 92, 1, appleTree),
  drawShape(treeHolePath, '#6B4630', { ...smallStyle, shade: 0, light: 0 }),
  { x: 78, y: 334, width: 70, height: 76, original: clipToPath(treeHolePath, placeAt(112, 404, 1.15, drawOwl(true))), changed: clipToPath(treeHolePath, placeAt(112, 404, 1.15, drawOwl(false))) },
  placeAt(232, 300, 1, strokePath('M0 -74V-40', '#94654A', 2.4) + drawShape('M-20 -22L0 -42L20 -22V12H-20Z', '#FFD43C', smallStyle) + fillPath(getEllipsePath(0, -6, 7), '#6B4630') + drawShape('M-27 -20L0 -46L27 -20L22 -16L0 -36L-22 -16Z', '#FF7A5C', smallStyle)),
  placeAt(128, 590, 1, bench),
  placeAt(86, 568, 1.06, drawSittingPerson(grandmother, '#7A6AA8', 'M12 -32Q20 -20 8 -18')),
  placeAt(86, 552, 1, drawShape(getRectanglePath(-21, -17, 42, 24, 3), '#4FB8F0', smallStyle) + strokePath('M0 -16V6', '#FFFFFF', 2)),
  { x: 50, y: 462, width: 72, height: 50, original: placeAt(86, 498, 1, sunHat), changed: '' },
  placeAt(176, 566, 1, drawSittingAnimal(animalHeads.cat, '#FFA94D')),
  // Ice cream cart
  placeAt(690, 596, 1, sunshade),
  placeAt(668, 560, 1.1, drawSittingPerson(iceCreamSeller, '#5B7FC7')),
  placeAt(700, 590, 1.05, iceCreamCart),
  placeAt(700, 548, 0.5, drawIceCream('#9A6A50')),
  placeAt(732, 548, 0.5, drawIceCream('#8FD9A8')),
  placeAt(668, 548, 0.5, drawIceCream('#FFB0C8')),
  placeAt(556, 634, 1.15, drawPerson({ ...people.girl, shirt: '#FF7A8A' })),
  { x: 560, y: 474, width: 52, height: 108, original: placeAt(586, 536, 0.86, drawIceCream('#FF9DB7', '#FFF3C9')), changed: placeAt(586, 536, 0.86, drawIceCream('#FF9DB7', '#FFF3C9', '#9A6A50')) },
  // Picnic
  drawShape(blanketPath, '#FF8A80', { line: 2, shade: 4, light: 2 }),
  clipToPath(blanketPath, blanketPattern),
  placeAt(300, 690, 1.2, drawSittingPerson(people.girl, '#FFFFFF')),
  placeAt(414, 672, 1.2, drawSittingPerson(people.boy, '#8A6AC0', 'M12 -32Q26 -36 27 -50')),
  placeAt(520, 704, 1.05, basket),
  placeAt(330, 704, 0.56, food.watermelon),
  placeAt(440, 712, 0.5, food.cake),
  placeAt(250, 714, 0.44, food.milk),
  { x: 386, y: 704, width: 52, height: 56, original: placeAt(388, 708, 0.48, food.apple), changed: placeAt(388, 708, 0.48, food.pear) },
  placeAt(120, 740, 1.45, drawSittingAnimal(animalHeads.dog, '#F5CF9C', '#FFF6E6')),
  // Foreground: hedgehog, flowers and toadstool
  placeAt(690, 700, 1.1, drawHedgehog()),
  placeAt(760, 815, 2.2, drawBush('#6DBB4F')),
  ...[634, 658, 734, 757, 780].map((x, i) => placeAt(x, 790 - i % 2 * 8, 1.7, i % 2 ? drawTulip(flowerColours[i]!) : drawFlower(flowerColours[i]!))),
  { x: 672, y: 716, width: 50, height: 80, original: '', changed: placeAt(696, 792, 1.8, drawFlower('#FFFFFF')) },
  { x: 6, y: 632, width: 62, height: 66, original: placeAt(37, 694, 1.08, drawMushroom()), changed: placeAt(37, 694, 0.6, drawMushroom()) },
  placeAt(620, 664, 1.3, drawButterfly('#B48BEF'), 15),
]
