/** Scene of the game 找不同 (spot the difference): a farmyard in summer. */
import type { Scene } from './scene'
import { palette } from '@/config/palette'
import { animalHeads } from '../shared/animalHeads'
import { drawBall } from '../shared/animalsAndObjects'
import { darkenColour } from '../shared/colour'
import { drawChick, drawCow, drawHen, drawPig, drawSheep, drawSittingAnimal, drawSwimmingDuck } from '../shared/farmAnimals'
import { drawButterfly, drawCloud, drawLand, drawRoad, drawSun, drawWindmill } from '../shared/landscape'
import { drawPerson, drawPersonHead, people } from '../shared/people'
import { drawFlower, drawGrass, drawRoundTree, drawTreeWithLeaves } from '../shared/plants'
import { clipToPath, drawShape, fillPath, fillWithGradient, getEllipsePath, getRectanglePath, joinElements, mirrorElements, placeAt, strokePath } from '../shared/svg'
import { sceneSize } from './scene'

/**
 * Separate from the constant of the same name in the camp scene; larger parts in this scene pass
 * their own literals.
 */
const smallStyle = { line: 1.4, shade: 5, light: 2 }
/**
 * Shared by the fence rails and the pole of the clothes line. The fence posts have a lighter
 * colour of their own, so that they stand out from the rails.
 */
const woodColour = '#C08A58'

/**
 * The middle of the lower wall edge is at 0, 0. The window is left out because it is one of the
 * differences; the scene adds it afterwards with the same scale of 1.12.
 */
function drawBarn() {
  // Needed twice, for the wall itself and to clip the plank lines. Those are drawn 220 high
  // everywhere, and the clip cuts them off along the sloping gable.
  const wallPath = 'M-112 0V-128L-88 -182L0 -216L88 -182L112 -128V0Z'
  // x is the left edge of a door 42 wide. The calls with -88 and 46 put the open doors to the left
  // and right of the entrance, which spans -44 to 44. The white frame is inset by 5 and crossed by
  // two diagonals.
  const drawDoor = (x: number) => joinElements(
    drawShape(getRectanglePath(x, -94, 42, 94, 2), '#C9463A', smallStyle),
    strokePath(`M${x + 5} -89H${x + 37}V-5H${x + 5}ZM${x + 5} -89L${x + 37} -5M${x + 37} -89L${x + 5} -5`, '#FFF6E6', 4),
  )
  // The roof comes last so that it covers the upper edge of the wall and the ends of the plank
  // lines. Its ridge is at y -224; with the barn at y 404 and scale 1.12 that is about 153 in the
  // scene, exactly where the metal rooster is placed. Moving or scaling the barn means moving the
  // rooster and the window too.
  return joinElements(
    fillPath(getEllipsePath(6, 0, 130, 9), '#3A6A30', 0.25),
    drawShape(wallPath, '#E4594A', { line: 2, shade: 12, light: 5 }),
    clipToPath(wallPath, strokePath([-96, -80, -64, -48, -32, -16, 0, 16, 32, 48, 64, 80, 96].map(x => `M${x} 0V-220`).join(''), '#C9463A', 1.8, 0.6)),
    fillPath(getRectanglePath(-44, -98, 88, 98), '#6A3A34'),
    fillPath('M-44 0V-30Q-20 -42 0 -32T44 -30V0Z', '#E8B94E'),
    drawDoor(-88),
    drawDoor(46),
    strokePath('M-46 0V-98H46V0', '#FFF6E6', 5),
    drawShape('M-124 -118L-98 -182L0 -224L98 -182L124 -118L110 -114L87 -172L0 -208L-87 -172L-110 -114Z', '#8A5F6B', { line: 2, shade: 6, light: 3 }),
  )
}

/**
 * The middle of the sill is at 0, 0, and the animal must be given in these coordinates, so its
 * head needs a negative y such as -22.
 */
function drawBarnWindow(animal: string) {
  // Used for the dark inside, the clip and the frame, which keeps all three aligned.
  const openingPath = 'M-26 0V-34Q-26 -54 0 -54Q26 -54 26 -34V0Z'
  // The straw is inside the clip and after the animal, so it hides the lower edge of the head and
  // the animal seems to look out from behind it. The frame covers the cut edges.
  return joinElements(
    fillPath(openingPath, '#6A3A34'),
    clipToPath(openingPath, joinElements(animal, fillPath('M-26 0V-8Q-12 -16 0 -9T26 -8V0Z', '#F2C55A'))),
    strokePath(openingPath, '#FFF6E6', 5),
  )
}

/**
 * The foot of the pole is at 0, 0, so the position in the scene is the point where it touches the
 * roof ridge.
 */
const metalRooster = joinElements(
  strokePath('M0 0V-26M-16 -16H16', '#6B5560', 3),
  drawShape('M-18 -48Q-8 -52 -6 -40Q4 -34 12 -42Q16 -54 24 -50Q26 -26 4 -24Q-12 -24 -14 -38L-22 -40Z', '#F2B134', { line: 1.2, shade: 4, light: 1 }),
  drawShape('M-17 -48Q-18 -56 -12 -54Q-8 -58 -6 -48Z', '#FF5147', { line: 1, shade: 1, light: 0 }),
)

/**
 * The pole stands on y 0. The scene sets the crow 38 to the right of it and 49 higher, at the
 * height of the right sleeve, so the arms must stay where they are or the crow has to move as
 * well.
 */
function drawScarecrow(shirtColour: string) {
  // The poles are drawn first and show only where shirt and head leave them free. In the straw
  // hands each relative stroke returns to the wrist before the next one starts.
  return joinElements(
    strokePath('M0 0V-60M-30 -44H30', '#9A6A50', 5),
    strokePath('M-36 -44l-6 -4m6 4l-7 1m7 -1l-5 5M36 -44l6 -4m-6 4l7 1m-7 -1l5 5', '#E0B040', 2.6),
    drawShape('M-32 -51H32V-37H15L17 -12H-17L-15 -37H-32Z', shirtColour, smallStyle),
    drawShape(getEllipsePath(0, -64, 13.5), '#F5D9A0', smallStyle),
    fillPath(getEllipsePath(-5, -65, 1.8, 2.2) + getEllipsePath(5, -65, 1.8, 2.2), palette.ink),
    strokePath('M-5 -59Q0 -55 5 -59', palette.ink, 1.8),
    drawShape('M-22 -72Q-12 -76 -10 -74Q-8 -94 2 -94Q11 -92 11 -74Q14 -76 22 -72Q0 -66 -22 -72Z', '#B07A3E', smallStyle),
  )
}

/**
 * Positioned in tractor coordinates, because drawTractor inserts it between the seat and the
 * bodywork. It wears no hat: the headgear is a difference and is placed by the scene.
 */
const farmer = placeAt(12, -132, 0.3, drawPersonHead(people.boy))

/**
 * Drawn around its own origin and not as part of the tractor. The scene puts it at 459, 553 with
 * the tractor's scale of 1.12; measured from the tractor at 412, 612 this is x 42, above the
 * driver's seat. If the tractor moves, both hats and their marked area must move by the same
 * amount.
 */
const strawHat = joinElements(
  drawShape('M-30 -60Q-14 -66 -13 -64Q-12 -82 0 -82Q12 -82 13 -64Q14 -66 30 -60Q0 -50 -30 -60Z', '#F2C55A', smallStyle),
  strokePath('M-13 -64Q0 -60 13 -64', '#E2704E', 3.6),
)

/**
 * Shares the origin of the straw hat, so both fit the same head. The peak reaches out to x -34,
 * towards the front of the tractor.
 */
const cap = drawShape('M-16 -58Q-18 -78 0 -78Q18 -78 16 -58Q0 -64 -16 -58ZM-16 -58Q-30 -60 -34 -53Q-20 -50 -8 -60Z', palette.sky, smallStyle)

/**
 * The ground is at y 0 and the bonnet points to the left, where the small wheel is.
 */
function drawTractor() {
  // The centre lies one radius above the ground, so a wheel of any size touches y 0. Rim and hub
  // are fractions of the radius: for the rear wheel with 40 the yellow disc has a radius of 22.4.
  const drawWheel = (x: number, radius: number) => joinElements(
    drawShape(getEllipsePath(x, -radius, radius), '#5F5A70', { line: 2, shade: 6, light: 3 }),
    strokePath(getEllipsePath(x, -radius, radius * 0.82), '#7B768E', 3),
    drawShape(getEllipsePath(x, -radius, radius * 0.56), '#FFD23E', smallStyle),
    fillPath(getEllipsePath(x, -radius, radius * 0.2), '#C98F20'),
  )
  // The order hides the joints. The seat and the farmer come before the green bodywork, which
  // covers the lower part of both. The exhaust pipe ends at y -78, just below the top of the
  // bonnet at -80, and is therefore drawn before it. The wheels come last and lie in front of
  // everything.
  return joinElements(
    fillPath(getEllipsePath(0, 0, 92, 8), '#6A5030', 0.28),
    strokePath('M22 -84L36 -64', '#6FA8DC', 13),
    drawShape('M26 -44Q26 -78 42 -78Q58 -78 58 -44Z', '#6FA8DC', smallStyle),
    farmer,
    drawShape('M14 -42H72V-78Q64 -88 54 -78H14Z', '#4FAE5A', { line: 2, shade: 7, light: 3 }),
    strokePath('M10 -70L18 -132M72 -76V-132', '#3C8A48', 5),
    drawShape(getRectanglePath(2, -142, 84, 12, 6), '#4FAE5A', { line: 2, shade: 4, light: 2 }),
    strokePath('M4 -84L14 -92', '#5F5A70', 4),
    drawShape(getRectanglePath(-44, -112, 8, 34, 2), '#6B6880', smallStyle),
    drawShape('M-78 -38V-66Q-78 -80 -62 -80H8Q16 -80 16 -70V-28H-70Q-78 -28 -78 -38Z', '#5CC468', { line: 2, shade: 8, light: 4 }),
    strokePath('M-52 -66H-14M-52 -57H-14M-52 -48H-14', '#3C8A48', 3.4),
    drawWheel(-50, 24),
    drawWheel(48, 40),
  )
}

/**
 * The middle of the neckline is at y 0, near the washing line, and the shirt hangs down to y 54.
 */
function drawShirt(colour: string, pattern: string) {
  // Also the clip for the pattern, so a pattern may be larger than the shirt: the stripes run from
  // -40 to 40, although the sleeves end at -30 and 30.
  const shirtPath = 'M-12 0Q0 8 12 0L30 10L24 26L17 22V54H-17V22L-24 26L-30 10Z'
  // The pattern lies over the filled shape, so it has to leave gaps or the colour of the shirt
  // disappears.
  return joinElements(drawShape(shirtPath, colour, smallStyle), clipToPath(shirtPath, pattern))
}

/**
 * Centred on 0, 0, so half of it sticks out above the line. The scene adds the pegs after the
 * clothes, otherwise the fabric would cover them.
 */
const clothesPeg = fillPath(getRectanglePath(-2, -6, 4, 12, 2), '#B9763A')

/**
 * Hangs from its upper edge at y 0 with the toe pointing to the right. The white band is the same
 * for every colour.
 */
function drawSock(colour: string) {
  return joinElements(drawShape('M-7 0H8V24Q20 26 20 33Q20 38 12 38H0Q-7 38 -7 30Z', colour, smallStyle), strokePath('M-6 6H7', '#FFFFFF', 4))
}

/**
 * Both values are x coordinates, and the posts stand on y 0; the caller sets the height with
 * placeAt.
 */
function drawFence(startX: number, endX: number) {
  // Rounds to the number of gaps that brings the spacing closest to 34. From 664 to 804 it is 140
  // / 34, so 4 gaps of 35 each. The distance must be at least 17, because the count is a divisor
  // below and must not become 0.
  const gapCount = Math.round((endX - startX) / 34)
  // There is one post more than there are gaps, so a post stands exactly at startX and at endX.
  // The rails are drawn first, behind the posts, and extend 8 beyond the outer posts on both
  // sides.
  return joinElements(
    ...[-38, -20].map(y => drawShape(getRectanglePath(startX - 8, y, endX - startX + 16, 8, 3), woodColour, { line: 1.2, shade: 3, light: 1 })),
    ...Array.from({ length: gapCount + 1 }, (_, i) => placeAt(startX + i * (endX - startX) / gapCount, 0, 1, drawShape('M-6 2V-46L0 -53L6 -46V2Z', '#D29C68', { line: 1.2, shade: 3, light: 1 }))),
  )
}

/**
 * The foot of the stalk is at 0, 0 and the flower about 92 above it.
 */
function drawSunflower() {
  // Twelve steps of 30 degrees make a full circle. The number is even, so the two yellows
  // alternate without two equal petals meeting at the end. Each petal starts 10 from the centre
  // and ends at 22.
  const petals = Array.from({ length: 12 }, (_, i) => placeAt(0, 0, 1, fillPath('M-5 -10Q0 -34 5 -10Z', i % 2 ? '#FFC21F' : '#FFD84A'), i * 30)).join('')
  // The brown disc has a radius of 13 and is drawn after the petals, so it hides their inner ends.
  // The stalk stops at -88 and also disappears behind the flower.
  return joinElements(
    strokePath('M0 0Q-4 -40 0 -88', '#5DA83A', 5),
    drawShape('M0 -22Q24 -44 34 -30Q24 -14 0 -18ZM-1 -40Q-26 -60 -34 -44Q-24 -30 -1 -36Z', '#6DBB45', smallStyle),
    placeAt(0, -92, 1, joinElements(petals, drawShape(getEllipsePath(0, 0, 13), '#9A6238', smallStyle), fillPath(getEllipsePath(-4, -2, 1.6) + getEllipsePath(4, -2, 1.6), '#FFF3DC'), strokePath('M-4 4Q0 7 4 4', '#FFF3DC', 1.6))),
  )
}

/**
 * The positions are scene coordinates, not relative to the tree. The apple that can vanish is
 * drawn by a call of its own, so it looks like the ones that stay.
 */
const drawApples = (positions: readonly (readonly [number, number])[]) => positions.map(([x, y]) => drawShape(getEllipsePath(x, y, 8.5), '#F7484E', { line: 1.2, shade: 3, light: 1.5 }) + strokePath(`M${x} ${y - 7}l2 -6`, '#8A5A40', 2)).join('')

/**
 * Shares its origin and its bottom edge at y 4 with the basket. The handles peak at about -33 and
 * -32, so the two can be exchanged without a visible jump.
 */
const bucket = joinElements(
  strokePath('M-13 -22Q0 -44 13 -22', '#7E8AA6', 2.4),
  drawShape('M-15 -22H15L11 4H-11Z', '#8FB4E8', smallStyle),
  fillPath(getEllipsePath(0, -22, 14, 4), '#F2C55A'),
)

/**
 * The handle comes first and the eggs after it; the front of the basket then covers the lower half
 * of the eggs.
 */
const basket = joinElements(
  strokePath('M-14 -18Q0 -46 14 -18', '#9A6238', 3.4),
  drawShape(getEllipsePath(-7, -21, 7, 8) + getEllipsePath(7, -21, 7, 8) + getEllipsePath(0, -24, 7, 8), '#FFFFFF', { line: 1, shade: 2, light: 0 }),
  drawShape('M-19 -20H19Q18 4 8 4H-8Q-18 4 -19 -20Z', '#D99A5B', smallStyle),
  strokePath('M-16 -12H16M-13 -4H13', '#B0703A', 2.4),
)

/**
 * Rests on y 0 with a radius of about 30. The spiral is derived from the colour, so a second shade
 * of straw needs just one argument.
 */
function drawStrawBale(colour = '#F2C55A') {
  // The spiral is a single relative path in which the t commands continue the curve smoothly.
  // Changing one of its points therefore also bends the following sections.
  return joinElements(
    drawShape(getEllipsePath(0, -30, 32, 30), colour, { line: 1.6, shade: 7, light: 3 }),
    strokePath('M0 -30q4 -4 6 1t-9 6t-8 -12t18 -4t8 18t-22 8', darkenColour(colour, 0.14), 3),
  )
}

/**
 * The dome starts at y -164, a little below the top of the wall at -168, and is 3 wider on each
 * side, so it covers the upper edge.
 */
const silo = joinElements(
  drawShape('M-30 0V-168H30V0Z', '#D5DDE8', { line: 1.6, shade: 10, light: 4 }),
  strokePath('M-30 -42H30M-30 -84H30M-30 -126H30', '#A9B5C8', 3),
  drawShape('M-33 -164Q-30 -204 0 -204Q30 -204 33 -164Z', '#8FA3C4', { line: 1.6, shade: 7, light: 3 }),
)

/**
 * The lower edge of the body is near y 0, which is the point where the crow sits on the
 * scarecrow's arm. It looks to the left, towards the scarecrow.
 */
const crow = joinElements(
  drawShape('M-8 -2Q-14 -20 0 -24Q14 -22 16 -8L28 2L8 0Z', '#5F5A78', smallStyle),
  drawShape(getEllipsePath(-5, -24, 8.5), '#5F5A78', { line: 1.4, shade: 3, light: 1 }),
  drawShape('M-12 -26L-23 -22L-12 -19Z', '#FFB03C', { line: 1, shade: 1, light: 0 }),
  fillPath(getEllipsePath(-7, -26, 2.2, 2.6), '#FFFFFF'),
)

/**
 * The lid is drawn last and overlaps the neck by 2.
 */
const milkCan = joinElements(
  drawShape('M-12 0V-24Q-12 -30 -7 -33V-40H7V-33Q12 -30 12 -24V0Q0 4 -12 0Z', '#C9D3E2', smallStyle),
  drawShape(getRectanglePath(-10, -45, 20, 7, 3), '#E2E8F1', { line: 1, shade: 2, light: 0 }),
)

/**
 * The brown heads begin slightly below the tips of the stalks, for example at -52 where the stalk
 * ends at -56. If a stalk is moved, its head must be moved with it.
 */
const reeds = joinElements(
  strokePath('M-10 2Q-12 -24 -18 -40M0 2Q-2 -30 2 -56M10 2Q10 -20 18 -44', '#5DA83A', 3.4),
  strokePath('M-18 -38v-12M2 -52v-14M18 -42v-12', '#9A6238', 7),
)

/**
 * The darker ellipse lies 2 lower and shows as a thin edge below the leaf. The scene also uses the
 * leaf without the frog.
 */
const lilyPad = fillPath(getEllipsePath(0, 2, 24, 8), '#4FA84A') + fillPath(getEllipsePath(0, 0, 24, 8), '#7CCB5C')

/**
 * The leaf is part of the frog, so both are placed together. The head comes from the shared set,
 * whose heads are large and need a scale of 0.17 here.
 */
const frog = joinElements(
  lilyPad,
  drawShape(getEllipsePath(0, -9, 12, 9), '#74CF5C', smallStyle),
  placeAt(0, -20, 0.17, animalHeads.frog),
)

/**
 * The shaft is made of two bars: a dark one 9 wide below the knobs and a light one 6.4 wide above
 * them. This leaves 1.3 on each side as an outline, close to the knobs' line of 1.4, while the
 * light bar covers the lines where knobs and shaft meet.
 */
const bone = joinElements(
  strokePath('M-11 0H11', darkenColour('#FFF6E6', 0.3), 9),
  drawShape(getEllipsePath(-13, -4, 5.5) + getEllipsePath(-13, 4, 5.5) + getEllipsePath(13, -4, 5.5) + getEllipsePath(13, 4, 5.5), '#FFF6E6', { line: 1.4, shade: 1, light: 0 }),
  strokePath('M-12 0H12', '#FFF6E6', 6.4),
)

/**
 * The pumpkin rests near y 0.
 */
function drawSmallPumpkin(colour: string) {
  // The two outer lobes share one path, and the middle lobe follows so that it lies in front and
  // covers the place where they meet.
  return joinElements(
    strokePath('M0 -20Q0 -28 6 -30', '#7FA63C', 4),
    drawShape(getEllipsePath(-9, -11, 10, 11) + getEllipsePath(9, -11, 10, 11), colour, smallStyle),
    drawShape(getEllipsePath(0, -11, 9, 12), colour, { line: 1, shade: 3, light: 1 }),
  )
}

/**
 * The pumpkins stand at about y -34, below the rim of the tray at -38, and are drawn before it, so
 * they seem to lie inside. The wheel has its centre at -11 and a radius of 11 and thus touches the
 * ground.
 */
const wheelbarrow = joinElements(
  fillPath(getEllipsePath(0, 0, 46, 5), '#3A6A30', 0.22),
  placeAt(-18, -34, 1, drawSmallPumpkin('#F58B2C')),
  placeAt(16, -34, 1.05, drawSmallPumpkin('#F5A83A')),
  placeAt(-2, -31, 1.1, drawSmallPumpkin('#F0803C')),
  strokePath('M28 -20L62 -34M22 -16L30 0', '#9A6238', 5),
  drawShape('M-42 -38H40L26 -12H-24Z', '#6FA8DC', smallStyle),
  drawShape(getEllipsePath(-26, -11, 11), '#5F5A70', smallStyle),
  fillPath(getEllipsePath(-26, -11, 4.5), '#FFD23E'),
)

/**
 * The scale grows with y, so flowers nearer to the viewer are larger: about 0.64 at y 470 and 0.79
 * at y 706. The colour follows from the index, so inserting or removing a position in the middle
 * recolours all flowers after it. Every third flower is yellow and gets its own second colour.
 */
const drawFlowers = (positions: readonly (readonly [number, number])[]) => positions.map(([x, y], i) => placeAt(x, y, 0.35 + y / 1600, drawFlower(['#FFFFFF', '#FFB0C8', '#FFE27A'][i % 3]!, i % 3 === 2 ? '#F58B2C' : undefined))).join('')

/**
 * Grows with y at the same rate as the flowers but from a larger base: about 0.79 at y 470 and
 * 0.98 at y 770.
 */
const drawGrassTufts = (colour: string, positions: readonly (readonly [number, number])[]) => positions.map(([x, y]) => placeAt(x, y, 0.5 + y / 1600, drawGrass(colour))).join('')

/**
 * The spread makes a new object, so the shared girl keeps her own hair and shirt in other scenes.
 */
const farmGirl = { ...people.girl, hair: '#B0683A', shirt: '#FF8F5E' }

/**
 * The entries run from the sky to the foreground, and later ones cover earlier ones. Differences
 * with an empty original or changed value add or remove something, while the others exchange two
 * drawings. The cabbages imitate depth: the spacing is 22 in the back row, then 25 and 28, and the
 * scale rises from 0.7 to 1.1. Bone and ball have different positions because their origins
 * differ, so they cannot share one placeAt. Clothes come before their pegs, and the tree before
 * its apples.
 */
export const farm: Scene = [
  fillWithGradient(getRectanglePath(0, 0, sceneSize, 300), ['#8FD6F7', '#D8F1F8', '#F6FBE4']),
  drawSun(96, 78, 27),
  drawCloud(400, 74, 0.66),
  drawCloud(700, 66, 0.5),
  strokePath('M452 128q8 -8 14 0q7 -8 14 0M488 112q6 -6 11 0q6 -6 11 0', '#7F93B8', 2.6),
  drawLand([[0, 205], [130, 170], [300, 205], [470, 165], [640, 200], [800, 160]], 320, '#BFE6C6', '#CDEBC0'),
  drawLand([[0, 250], [200, 222], [420, 246], [600, 225], [800, 240]], 460, '#A9DD8E', '#B7E394'),
  ...[[345, 240, 0.42], [372, 244, 0.5], [425, 243, 0.4], [785, 250, 0.8]].map(([x, y, scale]) => placeAt(x!, y!, scale!, drawRoundTree('#86CC6B'))),
  { x: 196, y: 98, width: 122, height: 126, original: placeAt(258, 246, 1, drawWindmill(14)), changed: placeAt(258, 246, 1, drawWindmill(52)) },
  fillPath('M300 276Q380 262 470 270L500 372H206Q250 306 300 276Z', '#D9BE78'),
  ...[[300, 290, 7], [290, 314, 9], [276, 342, 11]].map(([x, y, scale], row) => Array.from({ length: 8 }, (_, i) =>
    placeAt(x! + i * (22 + row * 3), y!, scale! / 10, drawShape('M-9 0Q-12 -9 -5 -10Q0 -15 5 -10Q12 -9 9 0Q0 3 -9 0Z', '#7CC95C', { line: 0.8, shade: 3, light: 1 }))).join('')),
  placeAt(354, 356, 1, drawScarecrow('#6FA8DC')),
  { x: 366, y: 268, width: 58, height: 50, original: '', changed: placeAt(392, 307, 0.95, crow) },
  placeAt(733, 402, 1.05, silo),
  placeAt(575, 404, 1.12, drawBarn()),
  placeAt(575, 153, 1, metalRooster),
  { x: 538, y: 200, width: 74, height: 76, original: placeAt(575, 270, 1.12, drawBarnWindow(placeAt(0, -22, 0.27, animalHeads.cat))), changed: placeAt(575, 270, 1.12, drawBarnWindow(placeAt(0, -17, 0.25, animalHeads.rabbit))) },
  drawLand([[0, 400], [180, 385], [420, 408], [600, 398], [800, 395]], 800, '#9AD872', '#83CC55'),
  drawRoad([[575, 400, 100], [560, 440, 110], [480, 510, 150], [360, 590, 190], [300, 690, 230], [320, 810, 330]], '#F3DCA6'),
  placeAt(462, 412, 0.9, milkCan),
  placeAt(486, 418, 0.9, milkCan),
  placeAt(700, 424, 0.9, drawStrawBale()),
  placeAt(775, 430, 1.05, drawStrawBale('#EDBB4C')),
  placeAt(0, 488, 1, drawFence(664, 804)),
  placeAt(752, 476, 1.15, drawPerson({ ...people.boy, hair: '#E0A04A', shirt: '#FF7A6B' }, undefined, { hands: [[-20, -24], [26, -56]], feet: [[-7, 3], [9, 4]] })),
  placeAt(606, 528, 1.1, mirrorElements(drawCow())),
  drawGrassTufts('#6DBB45', [[196, 470], [262, 520], [30, 560], [130, 560], [300, 540], [700, 540], [780, 540], [500, 590], [60, 610], [470, 690], [540, 745], [600, 770]]),
  fillPath(getEllipsePath(92, 522, 46, 7), '#3A6A30', 0.22),
  placeAt(88, 520, 2.9, drawTreeWithLeaves(['#78C858', '#8DD66C', '#66B548', '#A4E080'], 5, { near: true })),
  { x: 96, y: 290, width: 60, height: 56, original: drawApples([[126, 318]]), changed: '' },
  drawApples([[34, 310], [80, 262], [70, 352], [168, 372], [24, 382]]),
  placeAt(338, 478, 1, drawShape(getRectanglePath(-5, -100, 10, 102, 3), woodColour, smallStyle)),
  strokePath('M92 434Q210 444 338 388', '#8A6248', 2.4),
  { x: 126, y: 424, width: 68, height: 72, original: placeAt(160, 432, 1, drawShirt('#FFFFFF', strokePath('M-40 10H40M-40 24H40M-40 38H40M-40 52H40', palette.sky, 6))), changed: placeAt(160, 432, 1, drawShirt('#FFFFFF', fillPath([[-20, 10], [0, 16], [20, 10], [-9, 30], [9, 30], [0, 45], [-16, 48], [16, 48]].map(([x, y]) => getEllipsePath(x!, y!, 5)).join(''), palette.wrong))) },
  placeAt(212, 428, 1, drawSock('#FF7A6B')),
  placeAt(242, 422, 1, drawSock('#FF7A6B')),
  placeAt(290, 407, 1, drawShape('M-12 0Q0 8 12 0L16 20L28 56Q0 64 -28 56L-16 20Z', '#FFC23C', smallStyle)),
  ...[[148, 435], [172, 434], [213, 429], [243, 421], [281, 410], [299, 405]].map(([x, y]) => placeAt(x!, y!, 1, clothesPeg)),
  placeAt(248, 588, 1.1, drawSheep()),
  placeAt(150, 574, 0.75, mirrorElements(drawSheep())),
  placeAt(412, 612, 1.12, drawTractor()),
  { x: 414, y: 456, width: 82, height: 50, original: placeAt(459, 553, 1.12, strawHat), changed: placeAt(459, 553, 1.12, cap) },
  fillPath(getEllipsePath(655, 655, 165, 72), '#DCC27E'),
  fillWithGradient(getEllipsePath(655, 652, 156, 65), ['#9ADFF3', '#5CBCE6']),
  strokePath('M560 690q14 6 30 0M690 704q14 6 32 0M620 612q10 4 22 0M700 606q10 4 20 0', '#E3F8FF', 3, 0.9),
  placeAt(516, 640, 1, reeds),
  placeAt(790, 610, 1, reeds),
  placeAt(668, 694, 0.7, lilyPad),
  placeAt(620, 700, 1, frog),
  placeAt(585, 650, 1.05, drawSwimmingDuck()),
  placeAt(662, 646, 0.62, drawSwimmingDuck('#FFD84A')),
  { x: 688, y: 616, width: 56, height: 50, original: '', changed: placeAt(716, 652, 0.62, drawSwimmingDuck('#FFD84A')) },
  { x: 150, y: 676, width: 52, height: 82, original: placeAt(176, 748, 1.05, bucket), changed: placeAt(176, 748, 1.05, basket) },
  placeAt(130, 745, 1.75, drawPerson(farmGirl, undefined, { hands: [[-19, -22], [26, -28]] })),
  { x: 232, y: 664, width: 76, height: 76, original: placeAt(270, 730, 1.15, drawHen()), changed: placeAt(270, 730, 1.15, drawHen('#C98F5E')) },
  placeAt(330, 700, 0.95, mirrorElements(drawHen('#F2C08A'))),
  placeAt(226, 772, 1.1, drawChick()),
  placeAt(266, 782, 1.1, mirrorElements(drawChick())),
  placeAt(318, 760, 1.1, drawChick()),
  fillPath(getEllipsePath(440, 772, 82, 17), '#B98A5A') + fillPath(getEllipsePath(436, 770, 70, 12), '#A87848'),
  placeAt(440, 772, 1.25, drawPig()),
  drawFlowers([[512, 690], [534, 700], [498, 706], [30, 470], [18, 500], [180, 510], [346, 500], [372, 486], [720, 560], [744, 566], [70, 700], [24, 640], [558, 556], [196, 650]]),
  placeAt(580, 786, 1, wheelbarrow),
  placeAt(735, 786, 1.15, drawSittingAnimal(animalHeads.dog, '#F5CF9C')),
  { x: 652, y: 744, width: 56, height: 50, original: placeAt(680, 776, 1, bone), changed: placeAt(680, 788, 0.6, drawBall()) },
  placeAt(16, 812, 1.05, drawSunflower()),
  placeAt(56, 806, 1.4, drawSunflower()),
  placeAt(652, 562, 1.2, drawButterfly('#FF8FA3'), 18),
  placeAt(62, 596, 1.2, drawButterfly(palette.chosen), -14),
]
