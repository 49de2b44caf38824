/** Scene of the game 找不同 (spot the difference): animals bake in a kitchen. */
import type { Scene } from './scene'
import { palette } from '@/config/palette'
import { animalHeads } from '../shared/animalHeads'
import { darkenColour } from '../shared/colour'
import { drawSittingAnimal } from '../shared/farmAnimals'
import { apple, bread, cake, milk, orange, strawberry } from '../shared/food'
import { drawCloud, drawHouse, drawLand } from '../shared/landscape'
import { drawPerson, people } from '../shared/people'
import { drawFlower, drawRoundTree, drawTulip } from '../shared/plants'
import { clipToPath, drawShape, fillPath, fillWithGradient, getEllipsePath, getHeartPath, getPolygonPath, getRectanglePath, getStarPath, joinElements, mirrorElements, placeAt, strokePath } from '../shared/svg'
import { sceneSize } from './scene'

const smallStyle = { line: 1.4, shade: 3, light: 1.5 }
const normalStyle = { line: 2, shade: 6, light: 3 }
/**
 * Shared by the shelves, the table legs and the fruit bowl.
 */
const woodColour = '#D99A5B'

/** Floor tiles in two colours, drawn in perspective. */
const floor = joinElements(
  fillPath(getRectanglePath(0, 590, sceneSize, 210), '#F6D9B0'),
  ...[[590, 622], [622, 664], [664, 720], [720, 800]].flatMap(([backY, frontY], row) => [-6, -4, -2, 0, 2, 4].map((column) => {
    // All column lines meet at (400, 250), so the tiles widen towards the viewer: about 80 at y
    // 590 and 129 at y 800. The rows also get higher, from 32 to 80.
    const getCorner = (column: number, y: number) => [400 + column * (y - 250) * 0.235, y] as const
    // Only every second tile is drawn, and the base colour shows in between. Odd rows move one
    // column to the right, which gives the checked pattern: row 0 starts with columns -6 to -5,
    // row 1 with -5 to -4.
    const [left, right] = [column + row % 2, column + row % 2 + 1]
    // The corners go round the tile; in another order the sides would cross.
    return fillPath(getPolygonPath([getCorner(left, backY!), getCorner(right, backY!), getCorner(right, frontY!), getCorner(left, frontY!)]), '#EBB98A')
  })),
)

/**
 * The 171 dots are 9 rows of 19, with odd rows moved by 21, half the distance of 42. Dot 20 is in
 * row 1, column 1, at (83, 58). The wall tiles shift by half a tile in the same way. The two
 * strips hide the upper and lower edge of the tiles. The wall runs on to y 600, so the floor has
 * to be painted after it.
 */
const wall = joinElements(
  fillPath(getRectanglePath(0, 0, sceneSize, 600), '#FFF0CF'),
  fillPath(Array.from({ length: 171 }, (_, i) => getEllipsePath(20 + i % 19 * 42 + Math.floor(i / 19) % 2 * 21, 18 + Math.floor(i / 19) * 40, 4)).join(''), '#FBDFA8'),
  fillPath(getRectanglePath(0, 372, sceneSize, 214), '#D9EEF0'),
  strokePath([0, 1, 2, 3].map(row => `M0 ${388 + row * 50}H800${Array.from({ length: 13 }, (_, i) => `M${i * 64 + row % 2 * 32} ${388 + row * 50}v50`).join('')}`).join(''), '#B9DADF', 2.4),
  drawShape(getRectanglePath(-10, 364, sceneSize + 20, 14), '#8FC7C4', smallStyle),
  drawShape(getRectanglePath(-10, 578, sceneSize + 20, 16), '#C98F5E', smallStyle),
)

/**
 * The origin is the middle of the window. Placed at y 160, its sill has its top at 254, which is
 * where the scene puts the pie and the flower pot.
 */
function drawWindow() {
  // Serves both as the sky and as the clip that keeps the land and the tree inside the glass.
  const panePath = getRectanglePath(-100, -90, 200, 180, 8)
  // Only the left curtain is drawn; the right one is its mirror image, which works because the
  // window is centred on x = 0.
  const curtain = joinElements(
    drawShape('M-118 -102H-46Q-50 -20 -96 12L-92 96H-124Z', '#FF8F7A', normalStyle),
    strokePath('M-100 -96Q-100 -30 -110 10M-78 -96Q-78 -30 -100 6M-110 26L-112 90', '#E46A58', 2.4),
    drawShape(getRectanglePath(-122, 4, 32, 11, 5), '#FFD84A', smallStyle),
  )
  // From back to front: frame, view, bars, curtains, rod and sill. The rod has to follow the
  // curtains to cover their upper edge.
  return joinElements(
    drawShape(getRectanglePath(-110, -100, 220, 200, 10), '#FFFFFF', normalStyle),
    clipToPath(panePath, joinElements(
      fillWithGradient(panePath, ['#8FD6F7', '#E4F7F5']),
      drawCloud(-24, -48, 0.42),
      drawLand([[-100, 30], [-40, 14], [30, 34], [100, 16]], 100, '#9AD872'),
      placeAt(36, 62, 0.95, drawRoundTree('#6DBB4E')),
    )),
    strokePath('M0 -90V90M-100 -14H100', '#FFFFFF', 8),
    curtain,
    mirrorElements(curtain),
    strokePath('M-134 -106H134', '#B0703A', 8),
    fillPath(getEllipsePath(-136, -106, 8) + getEllipsePath(136, -106, 8), '#B0703A'),
    drawShape(getRectanglePath(-128, 94, 256, 16, 5), '#FFFFFF', normalStyle),
  )
}

/**
 * x and y are the left end of the upper surface, so things on the shelf are placed at the same y,
 * such as the jars at 130.
 */
function drawShelf(x: number, y: number, length: number) {
  // The brackets start at y + 12, behind the board that is 14 thick, so no gap can show between
  // them.
  return joinElements(
    fillPath(getRectanglePath(x + 6, y + 12, length - 12, 8), palette.ink, 0.1),
    drawShape(`M${x + 24} ${y + 12}h12l-12 20ZM${x + length - 24} ${y + 12}h-12l12 20Z`, '#B9763A', smallStyle),
    drawShape(getRectanglePath(x, y, length, 14, 4), woodColour, normalStyle),
  )
}

/** Draws a glass jar. Only the part of `content` that is inside the glass is visible. */
function drawJar(content: string, lidColour: string) {
  const glassPath = 'M-22 -8V-48Q-22 -58 -14 -60H14Q22 -58 22 -48V-8Q22 0 14 0H-14Q-22 0 -22 -8Z'
  // The clip allows rough content: the jam is a plain rectangle 60 wide, while the glass is 44.
  // The white shine comes after the content, to look as if it is on the glass.
  return joinElements(
    drawShape(glassPath, '#E6F4F7', normalStyle),
    clipToPath(glassPath, content),
    strokePath('M-14 -46V-18', '#FFFFFF', 4, 0.8),
    drawShape(getRectanglePath(-19, -70, 38, 13, 4), lidColour, smallStyle),
  )
}

/**
 * Listed from the bottom of the jar upwards, so higher biscuits overlap lower ones. The
 * coordinates are those of drawJar, with the bottom of the glass at y = 0.
 */
const biscuits = [[-12, -8], [10, -9], [-2, -20], [-14, -29], [13, -27], [0, -38]].map(([x, y]) => drawShape(getEllipsePath(x!, y!, 10.5, 9), '#E3A45A', { line: 1.2, shade: 2, light: 1 }) + fillPath(getEllipsePath(x! - 3, y! - 2, 1.8) + getEllipsePath(x! + 4, y! + 2, 1.8), '#8A5238')).join('')
/**
 * The colours repeat after four, so the eight sweets have each colour twice.
 */
const sweets = [[-13, -8], [3, -7], [16, -12], [-6, -20], [10, -25], [-15, -30], [-1, -36], [14, -40]].map(([x, y], i) => drawShape(getEllipsePath(x!, y!, 8), ['#FF5F6B', '#FFD23E', '#5CB8EC', '#7CCF5C'][i % 4]!, { line: 1, shade: 2, light: 1 })).join('')

/**
 * The handle is one line drawn twice, first dark at 9 and then light at 5.5, which leaves an
 * outline of 1.75 on both sides. Handle and spout come before the body, which hides their ends.
 * The teapot is about as wide to the left as to the right of x = 0, so its mirrored version stays
 * within the same rectangle in the scene.
 */
const teapot = joinElements(
  strokePath('M24 -38Q48 -40 42 -20Q36 -10 22 -12', darkenColour('#7CB8E8', 0.3), 9),
  strokePath('M24 -38Q48 -40 42 -20Q36 -10 22 -12', '#7CB8E8', 5.5),
  drawShape('M-22 -14Q-38 -20 -44 -44L-35 -46Q-30 -32 -20 -32Z', '#7CB8E8', smallStyle),
  drawShape('M-28 -24Q-28 -48 0 -48Q28 -48 28 -24Q28 0 12 0H-12Q-28 0 -28 -24Z', '#7CB8E8', normalStyle),
  fillPath(getHeartPath(0, -23, 20), '#FFFFFF'),
  drawShape('M-14 -46Q0 -58 14 -46Z', '#5C9FD6', smallStyle),
  drawShape(getEllipsePath(0, -56, 5), '#FFD23E', smallStyle),
)

function drawCup(colour: string) {
  // The handle comes first, so the cup covers both of its ends.
  return joinElements(
    strokePath('M13 -20Q25 -20 22 -11Q19 -5 10 -6', darkenColour(colour, 0.2), 5),
    drawShape('M-15 -26H15Q15 0 4 0H-4Q-15 0 -15 -26Z', colour, smallStyle),
  )
}

/**
 * Each plate is 7 higher and 2 narrower than the one below, and moves 1 to the right to stay
 * centred. The top plate starts at x -29 and is 58 wide.
 */
const plates = ['#FF9DB0', '#FFFFFF', '#8FCBF0', '#FFFFFF'].map((colour, i) => drawShape(getRectanglePath(-32 + i, -8 - i * 7, 64 - i * 2, 7, 3), colour, { line: 1.2, shade: 2, light: 0 })).join('')

/**
 * The origin is the point on the rail from which the pan hangs.
 */
function drawPan(colour: string, radius: number) {
  // The handle ends 4 units below the upper edge of the pan for every radius, so they stay joined.
  // With radius 26 the handle ends at y 41, and the pan runs from 37 to 89.
  return joinElements(
    strokePath(`M0 4V${54 - radius / 2}`, '#8A5A40', 7),
    drawShape(getEllipsePath(0, 50 + radius / 2, radius), colour, normalStyle),
    strokePath(getEllipsePath(0, 50 + radius / 2, radius * 0.72), darkenColour(colour, 0.12), 3),
  )
}

/**
 * Starts at the same height below the rail as eggBeater, so the scene can swap the two at one
 * position.
 */
const soupSpoon = joinElements(strokePath('M0 4V66', '#93A0B8', 6), drawShape('M-18 62H18Q18 88 0 88Q-18 88 -18 62Z', '#B9C4D6', smallStyle))

const eggBeater = joinElements(
  strokePath('M0 4V34', '#E2704E', 8),
  strokePath('M0 36Q-24 70 0 86Q24 70 0 36M0 36Q-9 70 0 86Q9 70 0 36', '#93A0B8', 3),
)

/**
 * The origin is the middle of the foot. At y 604 the top is at 334; cookbooks has fixed
 * coordinates for that height.
 */
const fridge = joinElements(
  drawShape(getRectanglePath(-62, -270, 124, 270, 16), '#9FD8DC', { line: 2.4, shade: 10, light: 5 }),
  strokePath('M-62 -182H62', darkenColour('#9FD8DC', 0.25), 3),
  strokePath('M44 -222V-198M44 -166V-126', '#FFFFFF', 8),
  fillPath(getRectanglePath(-50, 0, 18, 8, 2) + getRectanglePath(32, 0, 18, 8, 2), '#6F8FA0'),
)

function drawNote(picture: string) {
  // The magnet is last, so it lies over both the paper and the picture.
  return joinElements(drawShape(getRectanglePath(-32, -32, 64, 60, 3), '#FFFFFF', smallStyle), picture, fillPath(getEllipsePath(0, -30, 5.5), palette.wrong))
}

/**
 * The origin is the middle of the foot, and the cooking plate has its top at y -222. With the oven
 * at 604 that is 382, the y at which the scene places the pot.
 */
const oven = joinElements(
  fillPath(getRectanglePath(-82, 0, 20, 8, 2) + getRectanglePath(62, 0, 20, 8, 2), '#6A5A60'),
  drawShape(getRectanglePath(-92, -216, 184, 216, 12), '#F5F1EA', { line: 2.4, shade: 10, light: 0 }),
  drawShape(getRectanglePath(-98, -222, 196, 18, 6), '#7B768E', normalStyle),
  ...[-62, -30, 30, 62].map(x => drawShape(getEllipsePath(x, -184, 10), '#FF7A5C', smallStyle) + strokePath(`M${x} -191v6`, '#FFFFFF', 3)),
  drawShape(getRectanglePath(-76, -152, 152, 104, 12), '#5F5068', normalStyle),
  fillWithGradient(getRectanglePath(-66, -142, 132, 84, 8), ['#5F3444', '#C9643A']),
  strokePath('M-66 -80H66', '#4F4258', 3),
  strokePath('M-62 -162H62', '#93A0B8', 7),
  strokePath('M-76 -22H76', '#D9D2C8', 3),
)

/**
 * Uses the coordinates of the oven, whose glass runs from y -142 to -58. It is kept separate so
 * that the scene can exchange the bread for a cake without two versions of the oven.
 */
const loaves = placeAt(-38, -128, 0.62, bread) + placeAt(-20 + 22, -122, 0.5, bread)

/**
 * The handles are drawn first and disappear behind the body. The lid overlaps the upper edge of
 * the body by 2.
 */
const pot = joinElements(
  drawShape(getRectanglePath(-62, -42, 20, 10, 5) + getRectanglePath(42, -42, 20, 10, 5), '#B0403A', smallStyle),
  drawShape('M-46 -54H46V-12Q46 0 34 0H-34Q-46 0 -46 -12Z', '#F0604E', normalStyle),
  drawShape('M-50 -52Q-46 -74 0 -74Q46 -74 50 -52Z', '#FF7A66', normalStyle),
  drawShape(getEllipsePath(0, -78, 8, 6), '#FFD23E', smallStyle),
)

/**
 * Starts at (x, y) and rises 56 units. The second curve mirrors the first, so the steam bends left
 * and then right.
 */
const drawSteam = (x: number, y: number) => strokePath(`M${x} ${y}q-12 -14 0 -28t0 -28`, '#FFFFFF', 7, 0.85)

/**
 * Drawn in the coordinates of drawPerson, above the head, so it needs the same position and scale
 * as the person who wears it. The scene places it separately for the pig, where it is exchanged
 * for the bow.
 */
const cookHat = drawShape('M-10 -70V-79Q-19 -81 -16 -90Q-11 -97 -5 -93Q0 -99 5 -93Q11 -97 16 -90Q19 -81 10 -79V-70Q0 -67 -10 -70Z', '#FFFFFF', { line: 1, shade: 3, light: 0 })
const bow = joinElements(drawShape('M0 -76L-15 -84Q-18 -76 -15 -67ZM0 -76L15 -84Q18 -76 15 -67Z', '#FF6B7A', { line: 1, shade: 2, light: 1 }), drawShape(getEllipsePath(0, -76, 4), '#FF8F9B', { line: 1, shade: 1, light: 0 }))

/**
 * Passed to drawPerson as clothes, both for the cooks and for the dog in front.
 */
const apron = drawShape('M-7 -40H7L9 -30H12V-12H-12V-30H-9Z', '#FFFFFF', { line: 0.8, shade: 2, light: 0 })

/**
 * Uses scene coordinates. It has to follow the cooks, since it hides the lower part of their
 * bodies.
 */
function drawTable() {
  // Ten arcs of 52 fill the width of 520, from right to left, because the path arrives at the
  // right corner (612, 650). The first arc ends at x 560 and the last at 92, below the point where
  // the path started.
  const scallopsPath = Array.from({ length: 10 }, (_, i) => `Q${612 - i * 52 - 26} 672 ${612 - i * 52 - 52} 650`).join('')
  const clothPath = `M92 598H612V650${scallopsPath}Z`
  // The stripes run down to y 680, past the scallops, and the clip cuts them to shape. The table
  // top comes last and covers the upper edge of the cloth.
  return joinElements(
    strokePath('M128 640V776M576 640V776', darkenColour(woodColour, 0.3), 24),
    strokePath('M128 640V776M576 640V776', woodColour, 19),
    drawShape(clothPath, '#FFFFFF', normalStyle),
    clipToPath(clothPath, fillPath(Array.from({ length: 10 }, (_, i) => getRectanglePath(92 + i * 52, 590, 26, 90)).join(''), '#FF8F7A', 0.55) + fillPath(getRectanglePath(92, 616, 520, 22), '#FF8F7A', 0.45)),
    drawShape('M132 548H572L612 592Q612 602 600 602H104Q92 602 92 592Z', '#FFFDF4', normalStyle),
  )
}

const dough = joinElements(
  drawShape(getEllipsePath(0, 0, 74, 14), '#F7DDA8', smallStyle),
  ...[-46, 44].map(x => fillPath(getStarPath(x, 4, 9), '#E3BE80')),
)

/**
 * The dark line of 11 under the light one of 8 gives the handles an outline. The scene draws this
 * after the dough, so the pin lies on top.
 */
const rollingPin = joinElements(
  strokePath('M-66 0H66', darkenColour('#E2704E', 0.3), 11),
  strokePath('M-66 0H66', '#E2704E', 8),
  drawShape(getRectanglePath(-48, -11, 96, 22, 9), '#E8B67A', smallStyle),
)

/**
 * The spoon is drawn first and its lower end vanishes behind the bowl and the batter.
 */
const bowl = joinElements(
  strokePath('M14 -50L34 -92', darkenColour('#D99A5B', 0.3), 8),
  strokePath('M14 -50L34 -92', '#E8B67A', 5),
  drawShape('M-50 -50H50Q48 0 16 0H-16Q-48 0 -50 -50Z', '#6FB8E8', normalStyle),
  drawShape('M-44 -48Q-30 -66 -8 -58Q16 -70 44 -48Z', '#FFE9B8', smallStyle),
  strokePath('M-40 -28Q0 -18 40 -28', '#FFFFFF', 5),
)

/** Draws one layer of a cake, with a sugar coating that runs down the side. */
function drawCakeLayer(halfWidth: number, height: number, cakeColour: string, pattern = '') {
  // The lower edge bulges to y = 2, so the layer looks round and slightly overlaps what it stands
  // on.
  const bodyPath = `M${-halfWidth} ${-height}H${halfWidth}V-4Q0 8 ${-halfWidth} -4Z`
  // Six drops, each a third of `halfWidth` wide, go back over the whole width from right to left.
  // For 66 that is six steps of 22, together 132. Long and short drops alternate; as the control
  // point counts for half, they hang down 8.5 and 4.5.
  const dropsPath = Array.from({ length: 6 }, (_, i) => `q${-halfWidth / 6} ${i % 2 ? 9 : 17} ${-halfWidth / 3} 0`).join('')
  // The pattern may stick out, because it is cut to the body, and the coating hides its upper
  // part. The layers are stacked by hand: the lower one stands at y 572 and is 52 high, so its top
  // is at 520, and the next is placed at 518.
  return joinElements(
    drawShape(bodyPath, cakeColour, normalStyle),
    clipToPath(bodyPath, pattern),
    drawShape(`M${-halfWidth} ${-height}Q0 ${-height - 16} ${halfWidth} ${-height}V${-height + 10}${dropsPath}Z`, '#FFFFFF', smallStyle),
  )
}

/**
 * The upper surface is at y -20. Placed at 592, it carries the lower cake layer at 572.
 */
const cakeStand = joinElements(
  drawShape('M-14 0L-9 -14H9L14 0Z', '#B9E0E6', smallStyle),
  drawShape(getRectanglePath(-84, -20, 168, 11, 5), '#D3EEF2', smallStyle),
)

const biscuit = drawShape(getStarPath(0, 0, 17, 5, 0.6), '#E8AC5E', smallStyle) + fillPath(getEllipsePath(-3, -2, 2) + getEllipsePath(4, 1, 2) + getEllipsePath(-1, 6, 2), '#FF6B7A')

/**
 * The tray holds two biscuits and leaves the place at x 34 free. The scene puts a third one there
 * as a difference: 690 + 34 is 724, and 724 - 12 is 712.
 */
const tray = joinElements(
  drawShape('M-54 -6H54L46 8H-46Z', '#A9B5C8', normalStyle),
  ...[-34, 0].map(x => placeAt(x, -12, 1, biscuit)),
)

const flourBag = joinElements(
  drawShape('M-34 0Q-42 -40 -32 -76H32Q42 -40 34 0Q0 6 -34 0Z', '#FFF6E2', normalStyle),
  drawShape('M-32 -74Q-38 -90 -28 -92Q0 -84 28 -92Q38 -90 32 -74Q0 -66 -32 -74Z', '#F5E3C0', smallStyle),
  strokePath('M0 -20V-52M0 -30Q-14 -34 -14 -46Q-2 -44 0 -30Q14 -34 14 -46Q2 -44 0 -30M0 -42Q-8 -52 0 -62Q8 -52 0 -42', '#E0A23E', 3.6),
)

function drawFruitBowl(fruit: string) {
  // The three pieces at the back come before the two in front, and the bowl is drawn over the
  // lower parts of all of them.
  return joinElements(
    ...[[-40, -70], [-12, -76], [16, -70], [-27, -58], [3, -58]].map(([x, y]) => placeAt(x!, y!, 0.4, fruit)),
    drawShape('M-50 -36H50Q46 0 32 0H-32Q-46 0 -50 -36Z', woodColour, normalStyle),
    strokePath('M-44 -22H44M-38 -9H38', '#B0703A', 3.4),
    drawShape(getRectanglePath(-54, -42, 108, 11, 5), '#E8B67A', smallStyle),
  )
}

function drawBallOfWool(colour: string) {
  // The loose thread runs to x 100. Placed at 426 it ends at 526, within the rectangle of the
  // difference, which ends at 530.
  return joinElements(
    strokePath('M10 -4Q40 8 62 -4T100 -2', colour, 3.4),
    drawShape(getEllipsePath(0, -22, 22), colour, normalStyle),
    strokePath('M-17 -30Q0 -40 15 -32M-20 -20Q0 -32 20 -22M-16 -8Q0 -20 18 -12M-6 -42Q-14 -22 -4 -2', darkenColour(colour, 0.15), 2.6),
  )
}

function drawFlowerPot(plant: string) {
  // The plant is placed 9 units below the upper edge of the pot, so the start of its stem is
  // hidden. Plants must grow upwards from (0, 0).
  return joinElements(
    placeAt(0, -22, 1.1, plant),
    drawShape('M-17 -26H17L12 0H-12Z', '#E2704E', smallStyle),
    drawShape(getRectanglePath(-20, -31, 40, 9, 3), '#F08A66', smallStyle),
  )
}

/** Draws an animal that works behind the table, with its paws on the table. */
const drawCook = (head: string, furColour: string, shirtColour: string) => drawPerson({ ...people.boy, skin: furColour, shirt: shirtColour }, undefined, { head, hands: [[-25, -19], [25, -19]], clothes: apron })

/**
 * Each T mirrors the control point before it, so the edge of the crust waves up and down by
 * itself. A change to the first curve after the right corner changes the whole wave.
 */
const pie = joinElements(
  drawShape('M-36 -16H36L26 0H-26Z', '#9FB4D0', smallStyle),
  drawShape('M-40 -14Q-34 -36 0 -36Q34 -36 40 -14Q34 -8 27 -14T13 -14T0 -14T-13 -14T-27 -14Q-34 -8 -40 -14Z', '#E8AC5E', smallStyle),
  strokePath('M-16 -27l6 6M0 -30v8M16 -27l-6 6', '#B9702E', 3.4),
)

/**
 * The loop starts 4 above the origin. Placed at y 200, the glove therefore hangs from the rail at
 * 196, and the towel does the same.
 */
const ovenGlove = joinElements(
  strokePath('M0 -4V6', '#B0703A', 3),
  drawShape('M-15 6H15V40Q30 30 32 42Q32 54 15 62Q14 76 0 76Q-16 76 -16 56Z', '#FF8F7A', normalStyle),
  drawShape(getRectanglePath(-18, 3, 36, 13, 5), '#FFFFFF', smallStyle),
  fillPath(getHeartPath(-1, 46, 18), '#FFFFFF'),
)

const towel = joinElements(
  strokePath('M0 -4V4', '#B0703A', 3),
  drawShape('M-17 4Q0 -4 17 4L20 74Q0 80 -20 74Z', '#FFFFFF', normalStyle),
  strokePath('M-18 52Q0 58 18 52M-18 62Q0 68 19 62', '#62B8C4', 5),
)

/**
 * In scene coordinates, unlike most objects here. The lower book ends at y 335, on the top of the
 * fridge at 334, so it has to move with the fridge.
 */
const cookbooks = joinElements(
  drawShape(getRectanglePath(28, 320, 88, 15, 3), '#F08A66', smallStyle),
  drawShape(getRectanglePath(36, 306, 76, 14, 3), '#FFD23E', smallStyle),
  strokePath('M44 327H60M52 313H66', '#FFFFFF', 4),
)

/**
 * The centre (204, 326) is written out in every path, so moving the clock means changing all of
 * them or wrapping it in placeAt.
 */
const clock = joinElements(
  drawShape(getEllipsePath(204, 326, 32), '#FFFFFF', { line: 2, shade: 4, light: 0 }),
  strokePath(getEllipsePath(204, 326, 30), '#62B8C4', 7),
  strokePath('M204 326V308M204 326L216 332', palette.ink, 4),
)

const cakeDots = [[-52, -14], [-26, -8], [0, -6], [26, -8], [52, -14]].map(([x, y]) => fillPath(getEllipsePath(x!, y!, 6.5), '#F0557A')).join('')
/**
 * The stripes run from y -60 to 10, beyond the layer of 52 high, and count on the clip in
 * drawCakeLayer.
 */
const cakeStripes = fillPath([-54, -32, -10, 12, 34].map(x => getRectanglePath(x, -60, 10, 70)).join(''), '#9B6BE0')

/**
 * The table hides the front of the cooks, so the scene draws paws again after it. Those of the
 * rabbit, at x 145 and 267, lie on the ends of the rolling pin, which runs from 140 to 272. Those
 * of the pig, at 455 and 549, hold the rim of the bowl.
 */
const drawPaws = (leftX: number, rightX: number, y: number, furColour: string) => drawShape(getEllipsePath(leftX, y, 12, 10) + getEllipsePath(rightX, y, 12, 10), furColour, normalStyle)

/**
 * Painted in this order, so the room comes first, then the shelves and the oven, the cooks, the
 * table with the things on it, and last the animals in front. The hat of the pig must stay between
 * the pig and the table. Both versions of a difference share one rectangle: the wool differs only
 * in colour, but its rectangle covers the ball and the thread.
 */
export const kitchen: Scene = [
  wall,
  floor,
  placeAt(400, 160, 1, drawWindow()),
  placeAt(348, 254, 1, pie),
  drawSteam(338, 212) + drawSteam(360, 206),
  { x: 440, y: 184, width: 70, height: 74, original: placeAt(474, 254, 1, drawFlowerPot(drawTulip('#FF5F6B'))), changed: placeAt(474, 254, 1, drawFlowerPot(drawFlower('#FFFFFF'))) },

  drawShelf(18, 130, 230),
  placeAt(50, 130, 0.95, drawJar(biscuits, '#E2704E')),
  { x: 80, y: 56, width: 56, height: 76, original: placeAt(108, 130, 0.95, drawJar(sweets, '#5CB86A')), changed: placeAt(108, 130, 0.95, drawJar(fillPath(getRectanglePath(-30, -42, 60, 50), '#F2A53A'), '#5CB86A')) },
  placeAt(166, 130, 0.95, drawJar(fillPath(getRectanglePath(-30, -46, 60, 50), '#C9476A'), '#FFD23E')),
  placeAt(217, 130, 0.85, drawFlowerPot(fillPath('M0 0Q-24 -6 -26 -26Q-8 -24 0 0Q-6 -26 4 -40Q12 -22 0 0Q8 -22 26 -22Q20 -4 0 0Z', '#6DBB45'))),
  drawShelf(18, 246, 230),
  placeAt(60, 246, 1, plates),
  { x: 106, y: 180, width: 96, height: 66, original: placeAt(154, 246, 1, teapot), changed: placeAt(154, 246, 1, mirrorElements(teapot)) },
  placeAt(222, 246, 1, drawCup('#FFD23E')),

  strokePath('M566 40H784', '#B0703A', 8),
  placeAt(592, 40, 1, drawPan('#7B8FB8', 26)),
  placeAt(650, 40, 1, soupSpoon),
  { x: 674, y: 38, width: 52, height: 94, original: placeAt(700, 40, 1, eggBeater), changed: placeAt(700, 40, 1, soupSpoon) },
  placeAt(756, 40, 1, drawPan('#E2704E', 22)),
  strokePath('M562 196H650', '#B0703A', 7),
  placeAt(584, 200, 1, towel),
  placeAt(628, 200, 1, ovenGlove),
  drawSteam(694, 288),
  drawSteam(720, 274),
  placeAt(696, 604, 1, oven),
  { x: 634, y: 466, width: 124, height: 76, original: placeAt(696, 604, 1, loaves), changed: placeAt(696, 604, 1, placeAt(-28, -138, 0.6, cake)) },
  placeAt(696, 382, 1, pot),

  placeAt(76, 604, 1, fridge),
  cookbooks,
  placeAt(50, 262, 0.46, orange),
  clock,
  { x: 30, y: 342, width: 72, height: 70, original: placeAt(66, 380, 1, drawNote(fillPath(getHeartPath(0, 0, 34), '#FF6B7A'))), changed: placeAt(66, 380, 1, drawNote(placeAt(0, 20, 0.5, drawHouse({ wallColour: '#FFE08A', roofColour: '#5CA8E8' })))) },

  placeAt(206, 622, 2.7, joinElements(drawCook(animalHeads.rabbit, '#FFFFFF', '#8FCBF0'), placeAt(-1, -20, 0.62, bow, 10))),
  placeAt(360, 512, 2, joinElements(drawCook(animalHeads.mouse, '#C3CBDB', '#FFC23C'), cookHat)),
  placeAt(512, 622, 2.7, drawCook(animalHeads.pig, '#FFB8C6', '#62C96B')),
  { x: 458, y: 354, width: 108, height: 90, original: placeAt(512, 622, 2.7, cookHat), changed: placeAt(512, 622, 2.7, bow) },
  drawTable(),
  placeAt(206, 578, 1, dough),
  placeAt(206, 566, 1, rollingPin),
  drawPaws(145, 267, 560, '#FFFFFF'),
  placeAt(360, 592, 1, cakeStand),
  { x: 286, y: 514, width: 148, height: 66, original: placeAt(360, 572, 1, drawCakeLayer(66, 52, '#FFB8C6', cakeDots)), changed: placeAt(360, 572, 1, drawCakeLayer(66, 52, '#FFB8C6', cakeStripes)) },
  placeAt(360, 518, 1, drawCakeLayer(42, 36, '#FFE08A')),
  ...[-26, 0, 26].map((x, i) => placeAt(348 + x, 452 + (i % 2) * 3, 0.24, strawberry)),
  placeAt(562, 534, 0.5, milk),
  placeAt(500, 590, 1, bowl),
  drawPaws(455, 549, 551, '#FFB8C6'),

  placeAt(330, 776, 1.3, drawSittingAnimal(animalHeads.cat, '#FFA94D')),
  { x: 396, y: 724, width: 134, height: 62, original: placeAt(426, 776, 1, drawBallOfWool('#FF6B7A')), changed: placeAt(426, 776, 1, drawBallOfWool('#5C9FE8')) },
  placeAt(54, 780, 1, flourBag),
  placeAt(214, 780, 1, drawFruitBowl(apple)),
  placeAt(690, 784, 2.3, drawPerson({ ...people.girl, skin: '#F5CF9C', shirt: '#5CA8E8' }, undefined, { head: animalHeads.dog, hands: [[-25, -26], [25, -26]], clothes: apron })),
  placeAt(690, 724, 1, tray),
  { x: 702, y: 686, width: 50, height: 50, original: placeAt(724, 712, 1, biscuit), changed: '' },
]
