/** Pictures of the game 迷宫 (maze): a garden with four paths between hedges. At the end of each path is a box. */
import type { ElephantMood } from '../shared/elephant'
import { palette } from '@/config/palette'
import { largeStyle } from '../shared/cards'
import { darkenColour, lightenColour } from '../shared/colour'
import { createDrawing } from '../shared/drawing'
import { drawElephant, elephantColour } from '../shared/elephant'
import { createRandomItems, drawButterfly, drawCloud, drawLand, drawSky, drawSun } from '../shared/landscape'
import { drawBush, drawFlower, drawGrass, drawRoundTree, drawTulip } from '../shared/plants'
import { clipToPath, drawOutlinedLine, drawShape, fillPath, getEllipsePath, getRectanglePath, joinElements, placeAt, strokePath } from '../shared/svg'
import { createTextureAtlas } from '../shared/textureAtlas'

/**
 * Draws the maze garden as SVG: two full backgrounds, a tile preview and the movable figures for
 * an atlas. Small parts are drawn around their own origin 0, 0, and `placeAt` gives them a
 * position and scale. Both backgrounds pass their paths, hedges and figures to `drawGarden`, which
 * puts them in front of the same sky and trees. Elements are painted in list order, so a later one
 * covers an earlier one. The hat is shared by the standing and the walking elephant.
 */
const strawHat = joinElements(
  drawShape('M-118 0Q0 -34 118 0Q100 34 0 34Q-100 34 -118 0Z', '#F7CF7C', largeStyle),
  drawShape('M-66 -4Q-64 -74 0 -76Q64 -74 66 -4Q0 16 -66 -4Z', '#F7CF7C', largeStyle),
  strokePath('M-66 -12Q0 8 66 -12', '#FF7A5C', 15),
)

/**
 * The origin stays at 113, the middle of the width, and 8 above the lower edge for each mood. A
 * game can therefore swap the pictures without moving the elephant.
 */
const drawElephantWithHat = (mood: ElephantMood) => createDrawing(226, 240, placeAt(113, 232, 0.49, drawElephant(mood, { head: placeAt(0, -92, 1, strawHat, -4) })))

/** An elephant that walks to the right, without its legs. The game adds the legs and moves them. */
const walkingElephantBody = joinElements(
  drawOutlinedLine('M-160 -30Q-196 -20 -190 24', elephantColour, 9, 5),
  drawShape('M-204 18L-176 18L-184 52Q-192 58 -200 50Z', darkenColour(elephantColour, 0.2), { line: 4, shade: 4, light: 0 }),
  drawShape('M-164 8C-164 -74 -80 -96 10 -90C100 -86 140 -40 136 20C132 82 60 92 -10 92C-100 92 -164 76 -164 8Z', elephantColour, largeStyle),
  fillPath('M-120 60Q-20 96 92 58Q60 90 -10 88Q-90 88 -120 60Z', '#D3E7FA'),
  drawShape('M196 -96C250 -60 252 20 292 22C314 22 316 -6 308 -24C304 -38 336 -46 342 -30C358 20 336 66 290 64C228 62 214 14 176 -6Z', elephantColour, largeStyle),
  drawShape(getEllipsePath(126, -84, 104, 96), elephantColour, largeStyle),
  fillPath('M150 -30Q206 -20 222 -70L244 -30Q220 10 180 2Z', elephantColour),
  fillPath(getEllipsePath(186, -104, 10, 12.5), palette.ink) + fillPath(getEllipsePath(189, -109, 3.5), '#FFFFFF'),
  fillPath(getEllipsePath(172, -66, 18, 12), '#FF9C8F', 0.75),
  strokePath('M164 -30Q186 -10 206 -26', palette.ink, 6),
  drawShape('M96 -150C30 -186 -34 -150 -36 -82C-36 -20 10 26 58 14C96 4 112 -40 112 -84Z', elephantColour, largeStyle),
  fillPath('M74 -130C30 -150 -8 -124 -8 -80C-8 -36 22 -8 50 -14C76 -22 86 -54 86 -84Z', '#FFC4CE'),
  placeAt(122, -168, 1, strawHat, 8),
)

/**
 * The atlas draws this at scale 0.54, the same as the walking body. Change both scales together,
 * or the legs no longer match the body. The foot ends at 9 + 100 × 0.54 = 63 of the picture's 66.
 */
const leg = joinElements(
  drawShape('M-32 -20Q-34 -46 0 -46Q34 -46 32 -20L36 84Q36 100 20 100H-20Q-38 100 -36 84Z', elephantColour, { ...largeStyle, shade: 9 }),
  fillPath(getEllipsePath(-4, 91, 7, 6) + getEllipsePath(13, 91, 7, 6) + getEllipsePath(28, 89, 6, 6), '#FFF6E6'),
)

const boxColour = '#FF8A9E'
const ribbonColour = '#FFE27A'
/**
 * The dark rectangle is painted first, from y -62 to -22. The front starts at -40 and covers its
 * lower part, so the upper 22 units look like the inside of an open box.
 */
const boxBody = joinElements(
  fillPath(getEllipsePath(4, 72, 100, 12), palette.ink, 0.2),
  drawShape(getRectanglePath(-86, -62, 172, 40, 8), darkenColour(boxColour, 0.35), { line: 4, shade: 0, light: 0 }),
  drawShape('M-88 -40H88L82 62Q81 72 70 72H-70Q-81 72 -82 62Z', boxColour, { line: 4, shade: 11, light: 6 }),
  fillPath('M-17 -40H17V72H-17Z', ribbonColour),
  fillPath('M12 -40H17V72H12Z', darkenColour(ribbonColour)),
)
/**
 * A separate part, so that the lid can move off the box. Its ribbon spans x -17 to 17 like the one
 * on the body, and both pictures are 206 wide with the origin at 103, so the ribbons line up.
 */
const boxLid = joinElements(
  drawShape(getRectanglePath(-96, -14, 192, 44, 12), lightenColour(boxColour, 0.18), { line: 4, shade: 10, light: 5 }),
  fillPath(getRectanglePath(-17, -14, 34, 44), ribbonColour),
  fillPath(getRectanglePath(12, -14, 5, 44), darkenColour(ribbonColour)),
  drawShape('M0 -14Q-62 -2 -58 -36Q-50 -62 0 -14ZM0 -14Q62 -2 58 -36Q50 -62 0 -14Z', ribbonColour, { line: 4, shade: 6, light: 3 }),
  drawShape(getEllipsePath(0, -15, 12, 11), ribbonColour, { line: 4, shade: 5, light: 2 }),
)

const lollipop = joinElements(
  drawOutlinedLine('M0 20V88', '#FFFFFF', 11),
  drawShape(getEllipsePath(0, -32, 62), '#FF7A9C', { line: 5, shade: 11, light: 6 }),
  strokePath('M0 -32C10 -46 26 -34 22 -20C16 0 -18 4 -28 -18C-40 -48 -10 -74 18 -68C46 -60 58 -30 46 -4', '#FFFFFF', 11),
  fillPath(getEllipsePath(-30, -64, 11, 7), '#FFFFFF', 0.8),
)

/** Draws a hedge between `left` and `right`, seen slightly from above. */
function drawHedge(left: number, right: number, top: number, bottom: number, seed: number) {
  const colour = '#63BE6C'
  // About one bump per 58 units: a hedge from 600 to 1548 is 948 wide and gets 16. Their centres
  // run from `left + 34` to `right - 34`, here 58.7 apart, so bumps with radius 40 overlap. A
  // hedge must be at least 87 wide to get two bumps, because with one the position below is 0 / 0.
  const bumpCount = Math.round((right - left) / 58)
  const bumpsPath = Array.from({ length: bumpCount }, (_, i) => getEllipsePath(left + 34 + (right - left - 68) * i / (bumpCount - 1), top + 26, 40, 26)).join('')
  // The rectangle starts 12 below `top`, and the bumps reach up to `top` itself. One path holds
  // both, so the same string also clips the darker front to the hedge's outline.
  const hedgePath = `${getRectanglePath(left, top + 12, right - left, bottom - top - 12, 30)}${bumpsPath}`
  return joinElements(
    fillPath(getRectanglePath(left + 6, bottom - 22, right - left + 6, 34, 17), palette.ink, 0.16),
    drawShape(hedgePath, colour, { line: 4, shade: 13, light: 6 }),
    clipToPath(hedgePath, fillPath(getRectanglePath(left, top + 46, right - left, bottom - top), darkenColour(colour, 0.08))),
    createRandomItems(seed, Math.round((right - left) / 46), (random, i) => {
      // The margins keep leaves and flowers inside the hedge, which must be more than 50 high.
      // Items 0, 3, 6 and so on become flowers. Their colour depends on `seed`, not on `i`, so one
      // hedge has one flower colour: seed 61 gives 61 % 3 = 1, pink.
      const [x, y] = [left + 24 + random() * (right - left - 48), top + 22 + random() * (bottom - top - 50)]
      return i % 3 ? strokePath(`M${x - 9} ${y}q9 9 18 0`, darkenColour(colour, 0.17), 4) : fillPath(getEllipsePath(x - 6, y, 6) + getEllipsePath(x + 6, y, 6) + getEllipsePath(x, y - 6, 6) + getEllipsePath(x, y + 6, 6), ['#FFFFFF', '#FFC0D4', '#FFE27A'][seed % 3]!) + fillPath(getEllipsePath(x, y, 4), '#FFB52E')
    }).join(''),
  )
}

/** Y positions of the paths, where the elephant puts its feet. There must be space for an elephant above each path. */
const pathRows = [332, 524, 755, 955]
const sandColour = '#FBE8BD'

/**
 * Returns joined elements, not a finished drawing, so the caller must wrap the result in
 * `createDrawing`.
 */
function drawGarden(...foregroundElements: string[]) {
  return joinElements(
    drawSky('#8FD6F7', '#D6F1F6', '#D6F1F6', '#D6F1F6'),
    drawSun(1500, 70, 44),
    drawCloud(1060, 90, 0.9),
    drawCloud(1290, 60, 0.8, 0.85),
    drawLand([[0, 170], [500, 140], [1000, 165], [1500, 135], [1920, 165]], 1080, '#B9E39A', '#A2D87C'),
    ...[30, 130, 250, 370, 800, 1000, 1240, 1380, 1640, 1760, 1880].map((x, i) => placeAt(x, 190 + i % 2 * 8, 1 + i % 3 * 0.15, drawRoundTree(['#8CCB74', '#7CC087', '#A3D68A'][i % 3]!))),
    ...foregroundElements,
  )
}

/**
 * Four curves leave the same point, 150, 610, and level out at their row from x 690 on. The
 * control points have the same y as the ends, so there is no kink. Since the four are one path,
 * the wide dark stroke lies completely below the light one, and no border crosses the place where
 * they meet.
 */
const footpathsPath = pathRows.map(y => `M150 610C330 610 420 ${y} 690 ${y}H1500`).join('')
/**
 * The x and y lists belong together by index, so they must keep the same length. The inner
 * `placeAt` moves a flower down by 28 × 1.5 = 42 from its listed point.
 */
const flowerGate = joinElements(
  drawOutlinedLine('M-92 0V-170Q-92 -262 0 -262Q92 -262 92 -170V0', '#FFFFFF', 17),
  ...[-92, -88, -70, -38, 0, 38, 70, 88, 92].map((x, i) => placeAt(x, [-90, -176, -222, -252, -264, -252, -222, -176, -90][i]!, 1.5, placeAt(0, 28, 1, drawFlower(['#FF9DBB', '#FFFFFF', '#FFD43C'][i % 3]!)))),
)

/** A small maze for the game's tile. */
export const mazePreview = joinElements(
  fillPath(getRectanglePath(-170, -160, 340, 320), '#A9DE86'),
  ...[-120, -30, 60, 150].map(y => fillPath(getRectanglePath(-170, y - 40, 340, 34), sandColour)),
  ...[-150, -72, 18, 108].map((y, i) => placeAt(0, 0, 1, placeAt(-100 * 0.4 + i % 2 * 80, y, 0.62, drawHedge(-230, 230, -50, 40, 61 + i)))),
  placeAt(-64, 126, 0.52, drawElephant('happy', { head: placeAt(0, -92, 1, strawHat, -4) })),
  placeAt(94, 66, 0.8, lollipop),
  placeAt(94, 96, 0.75, boxBody),
)

/**
 * The hedges depend on `pathRows`: the path at 332 is 104 wide and covers 280 to 384, and the
 * hedges around it end at 282 and start at 376, so they overlap its border slightly. If a row
 * moves, move its hedges too. In the second picture, the gate's posts stand at 854 and 1066, in
 * the gap from 850 to 1070 between the hedges.
 */
export const mazePictures = {
  'videogame/img/maze_game.jpg': createDrawing(1920, 1080, drawGarden(
    strokePath(footpathsPath, darkenColour(sandColour, 0.1), 104),
    strokePath(footpathsPath, sandColour, 92),
    drawHedge(600, 1548, 170, 282, 61),
    drawHedge(640, 1548, 376, 476, 62),
    drawHedge(640, 1548, 572, 706, 63),
    drawHedge(640, 1548, 800, 908, 64),
    drawHedge(600, 1548, 1000, 1100, 65),
    ...[[566, 430], [520, 640], [566, 856]].map(([x, y]) => placeAt(x!, y! + 14, 1.5, drawBush('#74C46A'))),
    createRandomItems(66, 26, (random, i) => {
      // Odd items go to the upper left and even ones to the lower left, so the plants leave the
      // start of the footpaths free. Grass is in the list twice and comes up about twice as often
      // as the others.
      const [x, y] = i % 2 ? [random() * 500, 220 + random() * 50] : [random() * 380, 900 + random() * 170]
      return placeAt(x, y, 1.3 + random() * 0.6, [drawGrass('#7CC264'), drawFlower('#FFFFFF'), drawTulip('#FF8FA3'), drawGrass('#7CC264'), drawTulip('#FFD43C')][i % 5]!)
    }).join(''),
    placeAt(150, 570, 1.1, flowerGate),
  )),
  'videogame/img/maze_back.jpg': createDrawing(1920, 1080, drawGarden(
    strokePath('M-40 640H1960M-40 1010H1960', darkenColour(sandColour, 0.1), 132),
    strokePath('M-40 640H1960M-40 1010H1960', sandColour, 120),
    strokePath('M960 190V640', darkenColour(sandColour, 0.1), 152),
    strokePath('M960 190V640', sandColour, 140),
    drawHedge(-60, 850, 190, 360, 67),
    drawHedge(1070, 1980, 190, 360, 70),
    drawHedge(-60, 850, 400, 560, 68),
    drawHedge(1070, 1980, 400, 560, 71),
    placeAt(960, 390, 1.15, flowerGate),
    drawHedge(-60, 1980, 740, 930, 69),
    placeAt(200, 1020, 0.84, drawElephant('happy', { head: placeAt(0, -92, 1, strawHat, -4) })),
    placeAt(1720, 830, 1.3, lollipop),
    placeAt(1720, 940, 1.45, boxBody),
    placeAt(1700, 330, 2.4, drawButterfly('#FF9DBB'), 20),
  )),
  ...createTextureAtlas('videogame/img/maze', {
    elephant: drawElephantWithHat('calm'),
    elephantHappy: drawElephantWithHat('happy'),
    elephantCry: drawElephantWithHat('sad'),
    walker: createDrawing(390, 236, placeAt(200, 140, 0.54, walkingElephantBody)),
    leg: createDrawing(46, 66, placeAt(23, 9, 0.54, leg)),
    box: createDrawing(206, 160, placeAt(103, 72, 1, boxBody)),
    boxLid: createDrawing(206, 92, placeAt(103, 56, 1, boxLid)),
    lollipop: createDrawing(106, 146, placeAt(53, 74, 0.74, lollipop)),
  }),
}
