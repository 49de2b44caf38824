/** Pictures of the game 摩天轮 (ferris wheel): a fair, the wheel, and a house for the animals. */
import type { ElephantMood } from '../shared/elephant'
import { palette } from '@/config/palette'
import { animalHeads } from '../shared/animalHeads'
import { drawCardBackground, largeStyle, rainbowColours } from '../shared/cards'
import { createDrawing } from '../shared/drawing'
import { drawElephant, drawElephantHead } from '../shared/elephant'
import { createRandomItems, drawCloud, drawHotAirBalloon, drawLand, drawRoad, drawSky, drawSun } from '../shared/landscape'
import { drawFlower, drawGrass, drawRoundTree } from '../shared/plants'
import { clipToPath, drawHangingOrnaments, drawOutlinedLine, drawShape, fillPath, getEllipsePath, getRectanglePath, getStarPath, joinElements, placeAt, strokePath } from '../shared/svg'
import { createTextureAtlas } from '../shared/textureAtlas'

/**
 * The hat is placed relative to the elephant's head and leans by 8 degrees. The yellow bands run
 * past the sides of the cone, and the clip with the same path cuts them off, so both copies of the
 * path must change together. The ball comes last and covers the tip.
 */
const partyHat = placeAt(6, -92, 1, joinElements(
  drawShape('M-44 6Q0 22 44 6L8 -92Q0 -100 -8 -92Z', '#FF7A8A', largeStyle),
  clipToPath('M-44 6Q0 22 44 6L8 -92Q0 -100 -8 -92Z', strokePath('M-50 -22Q0 -4 50 -22M-40 -58Q0 -42 40 -58', '#FFE27A', 12)),
  drawShape(getEllipsePath(0, -96, 15), '#FFE27A', { line: 4, shade: 6, light: 3 }),
), 8)

/**
 * All moods use the same frame, scale and foot point at 200, 406, so the elephant stays in place
 * when one picture replaces another. The bow is two triangles that meet at 0, 0, and the knot is
 * painted over that point.
 */
function drawElephantGuest(mood: ElephantMood) {
  return createDrawing(400, 420, placeAt(200, 406, 0.78, drawElephant(mood, {
    head: partyHat,
    shoulders: placeAt(0, -172, 1, drawShape('M0 0L-46 -24V26ZM0 0L46 -24V26Z', '#FF7A8A', largeStyle) + drawShape(getEllipsePath(0, 0, 13), '#FFE27A', { line: 4, shade: 5, light: 2 })),
  })))
}

/**
 * `drawPart` draws its part at the top, above 0, 0, and the part is then turned by `i` steps of
 * 360 / `count` degrees. With 24 braces a step is 15 degrees. Their outer ends at x -47 and 47 lie
 * 7.5 degrees to either side on the rim, so neighbouring braces meet. `i` lets parts alternate,
 * which closes without two equal neighbours only if `count` is even, as with the 32 lamps.
 */
const repeatAroundCentre = (count: number, drawPart: (i: number) => string) => Array.from({ length: count }, (_, i) => placeAt(0, 0, 1, drawPart(i), i * 360 / count)).join('')

/** The wheel without cabins. Its axle is at 0, 0, and the radius of its rim is 360. */
export const ferrisWheel = joinElements(
  repeatAroundCentre(8, () => drawOutlinedLine('M0 -60V-352', '#FFFFFF', 11)),
  drawOutlinedLine(getEllipsePath(0, 0, 190), '#FFC24A', 10),
  repeatAroundCentre(24, () => drawOutlinedLine('M-47 -357L0 -306L47 -357', '#FFFFFF', 6, 3)),
  drawOutlinedLine(getEllipsePath(0, 0, 306), '#FFC24A', 13),
  drawOutlinedLine(getEllipsePath(0, 0, 360), '#FF7F98', 24),
  repeatAroundCentre(32, i => fillPath(getEllipsePath(0, -360, 7.5), i % 2 ? '#FFF3B0' : '#FFFFFF')),
)

/** The axle of the wheel is at 0, 0. The feet of the stand are 470 below the axle. */
export const wheelStand = joinElements(
  ...[1, -1].map(direction => drawOutlinedLine(`M${direction * 18} 0L${direction * 232} 462`, '#8E7BEA', 30, 5)),
  drawOutlinedLine('M-112 250H112', '#8E7BEA', 20, 5),
  ...[1, -1].map(direction => drawShape(getRectanglePath(direction * 232 - 52, 440, 104, 38, 14), '#B9A8F5', largeStyle)),
)

/**
 * Both states have the same size and centre, so one can replace the other without a jump. The glow
 * has a radius of 92 and just fits into the half width of 95. An unlit hub puts an empty string in
 * its place.
 */
function drawHub(isLit: boolean) {
  return createDrawing(190, 190, placeAt(95, 95, 1, joinElements(
    isLit ? fillPath(getEllipsePath(0, 0, 92), '#FFF3B0', 0.7) : '',
    drawShape(getEllipsePath(0, 0, 74), isLit ? '#FFB52E' : '#FF7F98', largeStyle),
    drawShape(getStarPath(0, 2, 56, 5, 0.56), isLit ? '#FFF6B8' : '#FFE27A', { line: 4, shade: 7, light: 4 }),
    fillPath(getEllipsePath(-11, -1, 4.5, 5.5) + getEllipsePath(11, -1, 4.5, 5.5), palette.ink),
    strokePath('M-8 11Q0 19 8 11', palette.ink, 4),
  )))
}

/**
 * The body comes after the roof and covers its lower edge, from -46 to -40. The dark window starts
 * 3 higher than the pale one on top of it, so a thin shadow stays visible under the upper frame.
 * The window is left empty.
 */
export const wheelCabin = joinElements(
  drawShape('M-96 -40Q-84 -70 0 -72Q84 -70 96 -40Z', '#FFC24A', largeStyle),
  drawShape(getRectanglePath(-118, -46, 236, 108, 38), '#FF8A5C', largeStyle),
  fillPath(getRectanglePath(-109, -35, 218, 68, 26), palette.ink, 0.18),
  fillPath(getRectanglePath(-109, -32, 218, 66, 26), '#FFFDF0'),
  fillPath(getEllipsePath(-60, 47, 6) + getEllipsePath(-20, 49, 6) + getEllipsePath(20, 49, 6) + getEllipsePath(60, 47, 6), '#FFE9A8'),
)

/** The doorway of the house. The roller door in front of it has the same shape. */
const doorPath = getRectanglePath(-95, 2, 190, 188, 16)
/**
 * The frame of the door is a line along `doorPath`, and the dark fill after it covers the inner
 * half of that line. The floor and the stripes of the roof are larger than their areas and are
 * clipped. The roof covers the top of the wall, and the awning covers the lower edge of the roof:
 * five scallops of 84 run from -210 to 210, just past the roof at -208 and 208.
 */
export const animalHouse = joinElements(
  fillPath(getEllipsePath(6, 196, 214, 16), palette.ink, 0.18),
  drawShape('M-178 190V-60H178V190Z', '#FFE9C4', largeStyle),
  ...[-138, 138].map(x => fillPath(getRectanglePath(x - 24, 10, 48, 62, 22), '#E8BE86') + fillPath(getRectanglePath(x - 18, 16, 36, 50, 17), '#9FDDF5')),
  drawOutlinedLine(doorPath, '#FF8A5C', 16, 5),
  fillPath(doorPath, '#54406B'),
  clipToPath(doorPath, fillPath(getEllipsePath(0, 200, 130, 60), '#7A5F96')),
  drawShape('M-208 -52L-120 -150Q0 -226 120 -150L208 -52Z', '#FF7A8A', largeStyle),
  clipToPath('M-208 -52L-120 -150Q0 -226 120 -150L208 -52Z', fillPath('M-126 -48L-70 -230H-20L-42 -48ZM126 -48L70 -230H20L42 -48Z', '#FFFFFF', 0.92)),
  ...[0, 1, 2, 3, 4].map(i => drawShape(`M${-210 + i * 84} -56h84q0 42 -42 42t-42 -42Z`, i % 2 ? '#FFFFFF' : '#FF7A8A', { line: 4, shade: 6, light: 3 })),
  drawOutlinedLine('M0 -190V-232', '#B9824F', 6, 3),
  drawShape('M4 -234L62 -216L4 -196Z', '#FFD43C', { line: 4, shade: 6, light: 3 }),
)

/**
 * The scale of 0.85 is the one that `house` has in the atlas, so the gate fits that doorway: 190
 * by 188 becomes 161.5 by 159.8, within a picture of 166 by 164. Change both scales together, or
 * the gate no longer matches the door.
 */
const gate = createDrawing(166, 164, placeAt(83, 0, 0.85, joinElements(
  drawShape(doorPath, '#FFC24A', { line: 1, shade: 8, light: 4 }),
  ...[40, 77, 114, 151].map(y => strokePath(`M-92 ${y}H92`, '#D98F2A', 5) + strokePath(`M-92 ${y + 5}H92`, '#FFE29A', 3)),
  drawShape(getStarPath(0, 98, 44), '#FFF3B0', { line: 4, shade: 7, light: 4 }),
)))

/**
 * The picture is enlarged by 1.5 around its own 0, 0. A scale inside `picture` multiplies with
 * that: the sad elephant on `card_cry` ends up at 0.46 * 1.5 = 0.69.
 */
const drawAnimalCard = (colour: string, picture: string) => createDrawing(350, 420, joinElements(drawCardBackground(350, 420, colour), placeAt(175, 208, 1.5, picture)))
/**
 * `as const` keeps the exact names in the type, so the compiler can check that `animalHeads` has
 * each of them. A plain list of strings would lose that check.
 */
const animalNames = ['cattle', 'duck', 'frog', 'monkey', 'mouse', 'pig', 'sheep', 'snake', 'dinosaur'] as const
/**
 * The colours repeat after five cards, so `pig`, the sixth, has the colour of `cattle`. Moving a
 * name in the list therefore changes the colours of the cards after it.
 */
const cardColours = ['#9FD8F5', '#A5E0B8', '#FFD07A', '#F7B5C5', '#D3BDF7']
/**
 * The names get the prefix `card_`, as in `card_duck`, and become names in the atlas. The atlas
 * adds `card_cry` after these cards, so an animal called `cry` would be replaced by it.
 */
export const animalCards = Object.fromEntries(animalNames.map((name, i) => [`card_${name}`, drawAnimalCard(cardColours[i % 5]!, animalHeads[name])]))

/**
 * The middle of the ground line is at 0, 0, so the caller places the tent by the spot where it
 * stands.
 */
function drawTent(colour: string) {
  // The path is used twice, to draw the roof and to clip its stripes, which run down to -70
  // although the roof ends at -78. The fringe has six parts of 32, which add up to the roof's
  // width of 192. It starts at -80, slightly above the edge, so no gap shows.
  const roofPath = 'M-96 -78Q-40 -104 0 -168Q40 -104 96 -78Z'
  return joinElements(
    fillPath(getEllipsePath(4, 0, 100, 9), palette.ink, 0.15),
    drawShape('M-84 0L-78 -82H78L84 0Z', '#FFF6E6', { line: 3, shade: 8, light: 3 }),
    fillPath('M-52 0L-48 -80H-18L-20 0ZM52 0L48 -80H18L20 0Z', colour, 0.85),
    fillPath('M-17 0Q-15 -50 0 -62Q15 -50 17 0Z', '#6B5078'),
    drawShape(roofPath, colour, { line: 3, shade: 8, light: 4 }),
    clipToPath(roofPath, fillPath('M-50 -70Q-14 -110 0 -168Q-6 -110 -14 -70ZM50 -70Q14 -110 0 -168Q6 -110 14 -70Z', '#FFF6E6')),
    ...[0, 1, 2, 3, 4, 5].map(i => fillPath(`M${-96 + i * 32} -80h32q0 18 -16 18t-16 -18Z`, i % 2 ? '#FFF6E6' : colour)),
    strokePath('M0 -166V-190', '#B9824F', 4),
    fillPath('M1 -192L30 -182L1 -172Z', '#FFD43C'),
  )
}

/**
 * The elements passed in are painted last, in the order given, so they cover the landscape and
 * later ones cover earlier ones. Their coordinates are those of the whole picture, 1920 by 1080.
 */
function drawFair(...foregroundElements: string[]) {
  // The scene is built from far to near. The second stretch of land has to follow the trees and
  // tents, because it hides whatever reaches below its upper edge. The road gets wider from 60 to
  // 1500 on its way down, which gives the depth, and its last point at y 1100 lies below the
  // picture so that no end is visible.
  return createDrawing(1920, 1080, joinElements(
    drawSky('#8FD3F7', '#C9ECFA', '#FFF5DD', '#FFF5DD'),
    drawSun(500, 190, 56),
    drawCloud(330, 330, 1.2, 0.9),
    drawCloud(1560, 260, 1.5),
    drawCloud(980, 90, 1, 0.8),
    placeAt(250, 560, 1.3, drawHotAirBalloon(['#FF8FB0', '#FFE08A'])),
    placeAt(1720, 480, 1, drawHotAirBalloon(['#8E9BF5', '#FFFFFF'])),
    drawLand([[0, 690], [300, 640], [700, 700], [1200, 660], [1600, 620], [1920, 690]], 1080, '#BFE6B0'),
    ...[40, 150, 560, 680, 1480, 1880].map((x, i) => placeAt(x, 730, 1.6 + i % 3 * 0.3, drawRoundTree(['#8CCB74', '#A3D68A', '#7CC087'][i % 3]!))),
    placeAt(270, 770, 1.15, drawTent('#FF8A7A')),
    placeAt(450, 750, 0.85, drawTent('#6FC3EE')),
    drawLand([[0, 800], [400, 740], [1000, 780], [1500, 740], [1920, 800]], 1080, '#A9DE86', '#8BCB6C'),
    drawRoad([[1080, 779, 60], [1076, 830, 330], [1070, 900, 700], [1060, 980, 1060], [1050, 1100, 1500]], '#F9E6BC'),
    createRandomItems(31, 44, (random, i) => {
      // Items between 480 and 1600 stay empty to keep the road clear. Such an item still calls
      // `random` three times, for x, y and size, like any other. Elsewhere every third item is a
      // flower and the rest are grass.
      const x = random() * 1920
      return placeAt(x, 860 + random() * 210, 1.1 + random() * 0.8, x > 480 && x < 1600 ? '' : i % 3 ? drawGrass('#79BE5E') : drawFlower(['#FFFFFF', '#FFD43C', '#FF9DBB'][i % 2 + i % 3]!))
    }).join(''),
    ...foregroundElements,
  ))
}

/**
 * The game screen gets the fair with a string of ornaments, and the other background gets the
 * wheel, the house and a guest. There the cabins sit on the upper half of the rim: 360 * 0.72 is
 * about 260, so 0 degrees gives 960, 70 and 90 degrees gives 1220, 330. They are moved but not
 * turned, so they hang upright. In the atlas the axle is at 382, 382 in `wheel` but at 290, 30 in
 * `stand`, so the two cannot be lined up by their centres.
 */
export const ferriswheelPictures = {
  'videogame/img/ferriswheel_game.jpg': drawFair(drawHangingOrnaments([330, -6], [1580, -6], 46, '#B9824F', Array.from({ length: 20 }, (_, i) =>
    drawShape('M-21 0H21L0 40Z', rainbowColours[i % 5]!, { line: 2.5, shade: 5, light: 3 })))),
  'videogame/img/ferriswheel_back.jpg': drawFair(
    placeAt(960, 330, 0.72, ferrisWheel),
    ...[-90, -45, 0, 45, 90].map(degrees => placeAt(960 + 260 * Math.sin(degrees * Math.PI / 180), 330 - 260 * Math.cos(degrees * Math.PI / 180), 0.5, wheelCabin)),
    placeAt(1720, 860, 0.86, animalHouse),
    placeAt(200, 1030, 0.86, drawElephant('happy', { head: partyHat })),
  ),
  ...createTextureAtlas('videogame/img/ferriswheel', {
    elephant: drawElephantGuest('calm'),
    elephantHappy: drawElephantGuest('happy'),
    elephantCry: drawElephantGuest('sad'),
    wheel: createDrawing(764, 764, placeAt(382, 382, 1, ferrisWheel)),
    stand: createDrawing(580, 520, placeAt(290, 30, 1, wheelStand)),
    cabin: createDrawing(250, 158, placeAt(125, 78, 1, wheelCabin)),
    hub: drawHub(false),
    hubLit: drawHub(true),
    house: createDrawing(376, 424, placeAt(188, 221, 0.85, animalHouse)),
    gate,
    ...animalCards,
    card_cry: drawAnimalCard('#B9C6DC', placeAt(0, 4, 0.46, drawElephantHead('sad'))),
  }),
}
