/** Pictures of the game 恐龙蛋 (dinosaur eggs): a prehistoric landscape with a nest for each egg. */
import { palette } from '@/config/palette'
import { drawDinosaur } from '../shared/animalsAndObjects'
import { largeStyle } from '../shared/cards'
import { darkenColour, lightenColour } from '../shared/colour'
import { createDrawing } from '../shared/drawing'
import { createRandomItems, drawCloud, drawLand, drawSky, drawSun } from '../shared/landscape'
import { drawFlower, drawGrass, drawPalmTree } from '../shared/plants'
import { clipToPath, drawShape, fillPath, getEllipsePath, getHeartPath, getRectanglePath, getStarPath, joinElements, mirrorElements, placeAt, strokePath } from '../shared/svg'
import { createTextureAtlas } from '../shared/textureAtlas'
import { animalCards } from './ferriswheel'

/**
 * Draws the prehistoric backgrounds, the mother dinosaur and the eggs, whole and broken. Both
 * backgrounds come from `drawPrehistoricLand`, which paints the given nests and figures last. The
 * eggs are built from one outline, one crack line and a list of designs, so a whole egg and its
 * two halves fit together. The atlas gets its egg pictures by going through that list. The nest's
 * origin is the lower end of an egg, but an egg's origin is its centre.
 */
type DinosaurMood = Parameters<typeof drawDinosaur>[0]

/** Draws the mother dinosaur: the dinosaur of the other screens, but larger, with a bow and a necklace. */
export function drawMotherDinosaur(mood: DinosaurMood): string {
  // The lashes, necklace and bow use the small dinosaur's units and are enlarged together with it.
  // The beads hang in a curve: x ±16 gives y -46, and x ±3.5 gives about -43.1, which is lower.
  return placeAt(0, 0, 3.4, joinElements(
    drawDinosaur(mood),
    strokePath('M-18 -83L-23 -86M-16.5 -85L-20 -89.5M18 -83L23 -86M16.5 -85L20 -89.5', palette.ink, 1.6),
    fillPath([-16, -10, -3.5, 3.5, 10, 16].map(x => getEllipsePath(x, -46 + 3 * (1 - (x / 16) ** 2), 3.4)).join(''), '#FFFFFF'),
    placeAt(24, -110, 1, joinElements(
      drawShape('M0 0L-17 -11V11ZM0 0L17 -11V11Z', '#FF7A9C', { line: 1.2, shade: 3, light: 1.5 }),
      drawShape(getEllipsePath(0, 0, 5), '#FF9DBB', { line: 1.2, shade: 2, light: 1 }),
    ), 22),
  ))
}

/** An egg is 220 wide and 280 high, and centred on 0, 0. It breaks along the line `crackPath`. */
const eggPath = 'M0 -140C66 -140 110 -42 110 24C110 94 62 140 0 140C-62 140 -110 94 -110 24C-110 -42 -66 -140 0 -140Z'
/**
 * Starts with `L`, not `M`, because it is only the middle of a path. Both halves and the edge line
 * insert the same points, so the broken edges match. The ends at -116 and 124 lie outside the egg,
 * which is 110 wide on each side, so the cut goes all the way through.
 */
const crackPath = 'L-116 6L-84 -24L-54 12L-22 -22L10 14L42 -20L72 12L100 -18L124 4'
const upperHalfPath = `M-130 -150${crackPath}L130 -150Z`
const lowerHalfPath = `M-130 150${crackPath}L130 150Z`

/**
 * The position in this list is the design's identity: index 0 becomes `egg1`, `shell1` and `cap1`.
 * Changing the order changes what those pictures show. Patterns may stick out of the egg, since
 * `drawWholeEgg` clips them.
 */
const eggDesigns: readonly (readonly [colour: string, pattern: string])[] = [
  ['#FFE3A6', [[-58, -40, 24], [18, -82, 20], [52, -6, 28], [-18, 22, 20], [-72, 46, 20], [24, 76, 28], [-34, 104, 18], [88, 62, 16]].map(([x, y, r]) => fillPath(getEllipsePath(x!, y!, r!, r! * 0.9), '#FF9A5C')).join('')],
  ['#BFEBD8', [-76, 4, 84].map(y => strokePath(`M-130 ${y}L-98 ${y - 26}L-65 ${y}L-33 ${y - 26}L0 ${y}L33 ${y - 26}L65 ${y}L98 ${y - 26}L130 ${y}`, '#3FB59A', 17)).join('')],
  ['#FFD0DC', [[-40, -66, 42], [44, -34, 46], [-62, 20, 46], [14, 46, 50], [-34, 100, 38], [76, 84, 38]].map(([x, y, size]) => fillPath(getHeartPath(x!, y!, size!), '#FF6F91')).join('')],
  ['#D8CCFA', [[-32, -78, 24], [44, -48, 27], [-64, -6, 26], [16, 20, 30], [-42, 72, 28], [60, 84, 25]].map(([x, y, r]) => fillPath(getStarPath(x!, y!, r!), '#8E7BEA')).join('')],
]

/**
 * Needs an index from 0 to 3; another one throws an error when the design is unpacked. The shade
 * comes from a wide outline moved up and to the left inside the clip, not from `drawShape`. On the
 * right it covers 110 - 14 - 22 = 74 to 110, on the left just 8 units, so the egg looks round.
 */
export function drawWholeEgg(designIndex: number): string {
  const [colour, pattern] = eggDesigns[designIndex]!
  return joinElements(drawShape(eggPath, colour, { ...largeStyle, shade: 0, light: 0 }), clipToPath(eggPath, joinElements(
    pattern,
    `<path d="${eggPath}" fill="none" stroke="${darkenColour(colour, 0.28)}" stroke-width="44" opacity="0.35" transform="translate(-14 -16)"/>`,
  )), fillPath('M-65 -52Q-59 -104 -26 -107Q-44 -83 -65 -52Z', '#FFFFFF', 0.75))
}

/**
 * Leaves a margin of 10 around the egg of 220 by 280, for its outline.
 */
const drawEggPicture = (elements: string) => createDrawing(240, 300, placeAt(120, 150, 1, elements))

/**
 * Draws one half of a broken egg. The picture is as large as a whole egg, so that both halves fit at the same position.
 */
function drawEggHalf(designIndex: number, halfPath: string) {
  const edgeColour = darkenColour(eggDesigns[designIndex]![0], 0.3)
  // Just the lower half shows its inside. The dark ellipse is painted first, so it is visible only
  // above the shell, where the crack dips. The edge line is clipped to the egg and then to the
  // half, so the part of the stroke on the other side of the crack disappears.
  const insideElement = halfPath === lowerHalfPath ? fillPath(getEllipsePath(0, 0, 108, 24), edgeColour) : ''
  return drawEggPicture(insideElement + clipToPath(halfPath, joinElements(drawWholeEgg(designIndex), clipToPath(eggPath, strokePath(`M-130 0${crackPath}`, edgeColour, 11)))))
}

/** A nest of twigs. The lower end of the egg in the nest is at 0, 0. */
export const eggNest = joinElements(
  fillPath(getEllipsePath(6, 14, 178, 46), palette.ink, 0.18),
  drawShape(getEllipsePath(0, -2, 172, 46), '#C99355', { line: 4, shade: 12, light: 5 }),
  fillPath(getEllipsePath(0, -8, 132, 28), '#8F6238'),
  fillPath(getEllipsePath(0, -2, 120, 20), '#A87846'),
  strokePath('M-160 -4Q-110 40 10 34M-130 22Q-20 48 100 26M-20 30Q100 34 160 -6M-164 -14Q-120 -44 -30 -40M40 -42Q130 -40 162 -12M-150 10L-184 26M120 24L156 42M150 -18L186 -30M-140 -28L-172 -44', '#9A6A3C', 5),
  strokePath('M-146 4Q-80 32 10 26M60 30Q120 22 148 4M-120 -32Q-70 -42 0 -40', lightenColour('#C99355'), 4),
)

/**
 * The origin is the middle of the foot. A puff of smoke is one path of three ellipses, so its
 * transparent parts don't get whiter where they overlap.
 */
const volcano = joinElements(
  drawShape('M-230 0Q-110 -60 -62 -230H62Q110 -60 230 0Z', '#C9A08A', { line: 3, shade: 20, light: 8 }),
  fillPath('M-64 -232H64Q70 -190 84 -150Q62 -128 50 -158Q30 -96 8 -150Q-14 -110 -34 -160Q-58 -130 -82 -156Q-70 -190 -64 -232Z', '#FF8A5C'),
  fillPath(getEllipsePath(0, -231, 63, 11), '#FFC24A'),
  ...[[0, -290, 34], [34, -340, 42], [-14, -400, 50]].map(([x, y, r]) => fillPath(getEllipsePath(x!, y!, r!, r! * 0.8) + getEllipsePath(x! - r!, y! + 8, r! * 0.6) + getEllipsePath(x! + r!, y! + 6, r! * 0.65), '#FFFFFF', 0.75)),
)

/**
 * Six leaves grow from 0, 0, and the last argument of `placeAt` turns them to the sides, by up to
 * 70 degrees.
 */
const fern = joinElements(...[-70, -42, -14, 14, 42, 70].map((degrees, i) => placeAt(0, 0, 1, drawShape('M0 0Q-20 -50 0 -108Q20 -50 0 0Z', ['#5DB86B', '#74CB78'][i % 2]!, { line: 2, shade: 5, light: 2 }) + strokePath('M0 -8V-90', '#3F9A55', 2.5), degrees)))

/**
 * Returns a finished drawing, unlike a list of elements. Layers go from far to near. Items with an
 * index divisible by 4 are flowers, and the rest are grass.
 */
function drawPrehistoricLand(...foregroundElements: string[]) {
  return createDrawing(1920, 1080, joinElements(
    drawSky('#8FDCEB', '#CFF2E6', '#FFF3CF', '#FFF3CF'),
    drawSun(1360, 170, 58),
    drawCloud(190, 330, 1.3, 0.9),
    drawCloud(1180, 320, 1.1, 0.8),
    drawCloud(1740, 260, 1.3),
    drawLand([[0, 520], [300, 440], [700, 500], [1200, 440], [1600, 480], [1920, 430]], 1080, '#CDE7C0'),
    placeAt(1500, 500, 1, volcano),
    drawLand([[0, 560], [400, 500], [900, 540], [1400, 500], [1920, 550]], 1080, '#B3DE9C'),
    placeAt(60, 640, 3.4, drawPalmTree()),
    placeAt(1860, 590, 3, mirrorElements(drawPalmTree())),
    placeAt(1230, 540, 1.6, drawPalmTree()),
    ...[190, 330, 760, 1080].map((x, i) => placeAt(x, 560, 0.8 + i % 2 * 0.25, fern)),
    drawLand([[0, 640], [500, 600], [1000, 620], [1500, 600], [1920, 640]], 1080, '#A2D97E', '#7FC46A'),
    createRandomItems(51, 34, (random, i) => placeAt(random() * 1920, 690 + random() * 380, 1.2 + random() * 0.7, i % 4 ? drawGrass('#6FB95A') : drawFlower(['#FFFFFF', '#FFD43C', '#FF9DBB'][i % 3]!))).join(''),
    ...foregroundElements,
  ))
}

/**
 * Centres of the nests in the game's background, at y 784. They are part of the picture, so
 * anything laid over them must use the same positions. The smallest distance is 361, and a nest is
 * 344 wide.
 */
const nestPositions = [250, 628, 989, 1361]
const dinosaurMoods = { dinosaur: 'glad', dinosaurHappy: 'laughing', dinosaurCry: 'sad' } as const

/**
 * On the rock, the egg with x 0 comes last and sits 10 lower, in front of the other two. An egg at
 * y -128 with scale 0.72 ends at -128 + 140 × 0.72 = -27, just below the nest's origin at -34.
 */
export const shootingGamesPictures = {
  'videogame/img/shooting_games_game.jpg': drawPrehistoricLand(...nestPositions.map(x => placeAt(x, 784, 1, eggNest))),
  'videogame/img/shooting_games_back.jpg': drawPrehistoricLand(
    placeAt(1690, 990, 0.95, drawMotherDinosaur('glad')),
    placeAt(190, 950, 1, eggNest + placeAt(0, -128, 1, drawWholeEgg(0))),
    placeAt(960, 330, 1, joinElements(
      drawShape('M-330 330Q-290 200 -262 0H262Q290 200 330 330Z', '#D9B48A', { line: 4, shade: 22, light: 9 }),
      strokePath('M-250 84H-120M-40 120H150M190 70H258M-276 190H-60M30 230H280', '#C0966A', 7),
      drawShape('M-290 -6Q-290 -34 -250 -34H250Q290 -34 290 -6Q280 26 246 12Q214 44 176 16Q130 52 86 18Q40 50 -6 18Q-60 54 -104 16Q-150 46 -186 14Q-230 40 -254 12Q-284 24 -290 -6Z', '#8FD070', { line: 4, shade: 10, light: 5 }),
      placeAt(0, -34, 1.3, eggNest),
      ...[[-112, 1], [112, 3], [0, 2]].map(([x, i]) => placeAt(x!, x ? -128 : -118, 0.72, drawWholeEgg(i!))),
      placeAt(-258, -16, 0.7, fern),
      placeAt(262, -14, 0.6, fern),
    )),
    placeAt(30, 1090, 1.4, fern),
  ),
  ...createTextureAtlas('videogame/img/shooting_games', {
    ...Object.fromEntries(Object.entries(dinosaurMoods).map(([name, mood]) => [name, createDrawing(372, 460, placeAt(150, 448, 1, drawMotherDinosaur(mood)))])),
    ...Object.fromEntries(eggDesigns.flatMap((_, i) => [[`egg${i + 1}`, drawEggPicture(drawWholeEgg(i))], [`shell${i + 1}`, drawEggHalf(i, lowerHalfPath)], [`cap${i + 1}`, drawEggHalf(i, upperHalfPath)]])),
    plate: createDrawing(340, 110, joinElements(
      fillPath(getRectanglePath(4, 8, 332, 100, 28), palette.ink, 0.2),
      drawShape(getRectanglePath(6, 5, 328, 96, 26), '#FFFFFF', { line: 4, shade: 6, light: 0 }),
    )),
    card_dinosaur: animalCards.card_dinosaur!,
    card_snake: animalCards.card_snake!,
  }),
}
