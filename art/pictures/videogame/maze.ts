/** Pictures of the game 迷宫 (maze): a garden with four paths between hedges. At the end of each path is a box. */
import type { Mood } from '../kit/elephant'
import { palette } from '@/config/palette'
import { atlas } from '../kit/atlas'
import { stout } from '../kit/cards'
import { darker, lighter } from '../kit/colour'
import { drawing } from '../kit/drawing'
import { elephant, skin } from '../kit/elephant'
import { butterfly, cloud, land, scatter, sky, sun } from '../kit/nature'
import { bush, flower, grass, roundTree, tulip } from '../kit/plants'
import { at, box, clip, ellipse, flat, group, rail, solid, stroke } from '../kit/shape'

const strawHat = group(
  solid('M-118 0Q0 -34 118 0Q100 34 0 34Q-100 34 -118 0Z', '#F7CF7C', stout),
  solid('M-66 -4Q-64 -74 0 -76Q64 -74 66 -4Q0 16 -66 -4Z', '#F7CF7C', stout),
  stroke('M-66 -12Q0 8 66 -12', '#FF7A5C', 15),
)

const drawElephantWithHat = (mood: Mood) => drawing(226, 240, at(113, 232, 0.49, elephant(mood, { head: at(0, -92, 1, strawHat, -4) })))

/** An elephant that walks to the right, without its legs. The game adds the legs and moves them. */
const walkingElephantBody = group(
  rail('M-160 -30Q-196 -20 -190 24', skin, 9, 5),
  solid('M-204 18L-176 18L-184 52Q-192 58 -200 50Z', darker(skin, 0.2), { line: 4, shade: 4, light: 0 }),
  solid('M-164 8C-164 -74 -80 -96 10 -90C100 -86 140 -40 136 20C132 82 60 92 -10 92C-100 92 -164 76 -164 8Z', skin, stout),
  flat('M-120 60Q-20 96 92 58Q60 90 -10 88Q-90 88 -120 60Z', '#D3E7FA'),
  solid('M196 -96C250 -60 252 20 292 22C314 22 316 -6 308 -24C304 -38 336 -46 342 -30C358 20 336 66 290 64C228 62 214 14 176 -6Z', skin, stout),
  solid(ellipse(126, -84, 104, 96), skin, stout),
  flat('M150 -30Q206 -20 222 -70L244 -30Q220 10 180 2Z', skin),
  flat(ellipse(186, -104, 10, 12.5), palette.ink) + flat(ellipse(189, -109, 3.5), '#FFFFFF'),
  flat(ellipse(172, -66, 18, 12), '#FF9C8F', 0.75),
  stroke('M164 -30Q186 -10 206 -26', palette.ink, 6),
  solid('M96 -150C30 -186 -34 -150 -36 -82C-36 -20 10 26 58 14C96 4 112 -40 112 -84Z', skin, stout),
  flat('M74 -130C30 -150 -8 -124 -8 -80C-8 -36 22 -8 50 -14C76 -22 86 -54 86 -84Z', '#FFC4CE'),
  at(122, -168, 1, strawHat, 8),
)

const leg = group(
  solid('M-32 -20Q-34 -46 0 -46Q34 -46 32 -20L36 84Q36 100 20 100H-20Q-38 100 -36 84Z', skin, { ...stout, shade: 9 }),
  flat(ellipse(-4, 91, 7, 6) + ellipse(13, 91, 7, 6) + ellipse(28, 89, 6, 6), '#FFF6E6'),
)

const boxColour = '#FF8A9E'
const ribbonColour = '#FFE27A'
const boxBody = group(
  flat(ellipse(4, 72, 100, 12), palette.ink, 0.2),
  solid(box(-86, -62, 172, 40, 8), darker(boxColour, 0.35), { line: 4, shade: 0, light: 0 }),
  solid('M-88 -40H88L82 62Q81 72 70 72H-70Q-81 72 -82 62Z', boxColour, { line: 4, shade: 11, light: 6 }),
  flat('M-17 -40H17V72H-17Z', ribbonColour),
  flat('M12 -40H17V72H12Z', darker(ribbonColour)),
)
const boxLid = group(
  solid(box(-96, -14, 192, 44, 12), lighter(boxColour, 0.18), { line: 4, shade: 10, light: 5 }),
  flat(box(-17, -14, 34, 44), ribbonColour),
  flat(box(12, -14, 5, 44), darker(ribbonColour)),
  solid('M0 -14Q-62 -2 -58 -36Q-50 -62 0 -14ZM0 -14Q62 -2 58 -36Q50 -62 0 -14Z', ribbonColour, { line: 4, shade: 6, light: 3 }),
  solid(ellipse(0, -15, 12, 11), ribbonColour, { line: 4, shade: 5, light: 2 }),
)

const lollipop = group(
  rail('M0 20V88', '#FFFFFF', 11),
  solid(ellipse(0, -32, 62), '#FF7A9C', { line: 5, shade: 11, light: 6 }),
  stroke('M0 -32C10 -46 26 -34 22 -20C16 0 -18 4 -28 -18C-40 -48 -10 -74 18 -68C46 -60 58 -30 46 -4', '#FFFFFF', 11),
  flat(ellipse(-30, -64, 11, 7), '#FFFFFF', 0.8),
)

/** Draws a hedge between `left` and `right`, seen slightly from above. */
function drawHedge(left: number, right: number, top: number, bottom: number, seed: number) {
  const colour = '#63BE6C'
  const bumpCount = Math.round((right - left) / 58)
  const bumpsPath = Array.from({ length: bumpCount }, (_, i) => ellipse(left + 34 + (right - left - 68) * i / (bumpCount - 1), top + 26, 40, 26)).join('')
  const hedgePath = `${box(left, top + 12, right - left, bottom - top - 12, 30)}${bumpsPath}`
  return group(
    flat(box(left + 6, bottom - 22, right - left + 6, 34, 17), palette.ink, 0.16),
    solid(hedgePath, colour, { line: 4, shade: 13, light: 6 }),
    clip(hedgePath, flat(box(left, top + 46, right - left, bottom - top), darker(colour, 0.08))),
    scatter(seed, Math.round((right - left) / 46), (random, i) => {
      const [x, y] = [left + 24 + random() * (right - left - 48), top + 22 + random() * (bottom - top - 50)]
      return i % 3 ? stroke(`M${x - 9} ${y}q9 9 18 0`, darker(colour, 0.17), 4) : flat(ellipse(x - 6, y, 6) + ellipse(x + 6, y, 6) + ellipse(x, y - 6, 6) + ellipse(x, y + 6, 6), ['#FFFFFF', '#FFC0D4', '#FFE27A'][seed % 3]!) + flat(ellipse(x, y, 4), '#FFB52E')
    }).join(''),
  )
}

/** Y positions of the paths, where the elephant puts its feet. There must be space for an elephant above each path. */
const pathRows = [332, 524, 755, 955]
const sandColour = '#FBE8BD'

function drawGarden(...foregroundElements: string[]) {
  return group(
    sky('#8FD6F7', '#D6F1F6', '#D6F1F6', '#D6F1F6'),
    sun(1500, 70, 44),
    cloud(1060, 90, 0.9),
    cloud(1290, 60, 0.8, 0.85),
    land([[0, 170], [500, 140], [1000, 165], [1500, 135], [1920, 165]], 1080, '#B9E39A', '#A2D87C'),
    ...[30, 130, 250, 370, 800, 1000, 1240, 1380, 1640, 1760, 1880].map((x, i) => at(x, 190 + i % 2 * 8, 1 + i % 3 * 0.15, roundTree(['#8CCB74', '#7CC087', '#A3D68A'][i % 3]!))),
    ...foregroundElements,
  )
}

const footpathsPath = pathRows.map(y => `M150 610C330 610 420 ${y} 690 ${y}H1500`).join('')
const flowerGate = group(
  rail('M-92 0V-170Q-92 -262 0 -262Q92 -262 92 -170V0', '#FFFFFF', 17),
  ...[-92, -88, -70, -38, 0, 38, 70, 88, 92].map((x, i) => at(x, [-90, -176, -222, -252, -264, -252, -222, -176, -90][i]!, 1.5, at(0, 28, 1, flower(['#FF9DBB', '#FFFFFF', '#FFD43C'][i % 3]!)))),
)

/** A small maze for the game's tile. */
export const pathways = group(
  flat(box(-170, -160, 340, 320), '#A9DE86'),
  ...[-120, -30, 60, 150].map(y => flat(box(-170, y - 40, 340, 34), sandColour)),
  ...[-150, -72, 18, 108].map((y, i) => at(0, 0, 1, at(-100 * 0.4 + i % 2 * 80, y, 0.62, drawHedge(-230, 230, -50, 40, 61 + i)))),
  at(-64, 126, 0.52, elephant('happy', { head: at(0, -92, 1, strawHat, -4) })),
  at(94, 66, 0.8, lollipop),
  at(94, 96, 0.75, boxBody),
)

export const maze = {
  'videogame/img/maze_game.jpg': drawing(1920, 1080, drawGarden(
    stroke(footpathsPath, darker(sandColour, 0.1), 104),
    stroke(footpathsPath, sandColour, 92),
    drawHedge(600, 1548, 170, 282, 61),
    drawHedge(640, 1548, 376, 476, 62),
    drawHedge(640, 1548, 572, 706, 63),
    drawHedge(640, 1548, 800, 908, 64),
    drawHedge(600, 1548, 1000, 1100, 65),
    ...[[566, 430], [520, 640], [566, 856]].map(([x, y]) => at(x!, y! + 14, 1.5, bush('#74C46A'))),
    scatter(66, 26, (random, i) => {
      const [x, y] = i % 2 ? [random() * 500, 220 + random() * 50] : [random() * 380, 900 + random() * 170]
      return at(x, y, 1.3 + random() * 0.6, [grass('#7CC264'), flower('#FFFFFF'), tulip('#FF8FA3'), grass('#7CC264'), tulip('#FFD43C')][i % 5]!)
    }).join(''),
    at(150, 570, 1.1, flowerGate),
  )),
  'videogame/img/maze_back.jpg': drawing(1920, 1080, drawGarden(
    stroke('M-40 640H1960M-40 1010H1960', darker(sandColour, 0.1), 132),
    stroke('M-40 640H1960M-40 1010H1960', sandColour, 120),
    stroke('M960 190V640', darker(sandColour, 0.1), 152),
    stroke('M960 190V640', sandColour, 140),
    drawHedge(-60, 850, 190, 360, 67),
    drawHedge(1070, 1980, 190, 360, 70),
    drawHedge(-60, 850, 400, 560, 68),
    drawHedge(1070, 1980, 400, 560, 71),
    at(960, 390, 1.15, flowerGate),
    drawHedge(-60, 1980, 740, 930, 69),
    at(200, 1020, 0.84, elephant('happy', { head: at(0, -92, 1, strawHat, -4) })),
    at(1720, 830, 1.3, lollipop),
    at(1720, 940, 1.45, boxBody),
    at(1700, 330, 2.4, butterfly('#FF9DBB'), 20),
  )),
  ...atlas('videogame/img/maze', {
    elephant: drawElephantWithHat('calm'),
    elephantHappy: drawElephantWithHat('happy'),
    elephantCry: drawElephantWithHat('sad'),
    walker: drawing(390, 236, at(200, 140, 0.54, walkingElephantBody)),
    leg: drawing(46, 66, at(23, 9, 0.54, leg)),
    box: drawing(206, 160, at(103, 72, 1, boxBody)),
    boxLid: drawing(206, 92, at(103, 56, 1, boxLid)),
    lollipop: drawing(106, 146, at(53, 74, 0.74, lollipop)),
  }),
}
