/** Pictures of the game 小象打怪兽: a small elephant fights a friendly monster. */
import type { ElephantMood } from '../shared/elephant'
import { palette } from '@/config/palette'
import { drawMushroom } from '../shared/animalsAndObjects'
import { largeStyle } from '../shared/cards'
import { darkenColour } from '../shared/colour'
import { createDrawing } from '../shared/drawing'
import { drawElephant } from '../shared/elephant'
import { createRandomItems, drawCloud, drawLand, drawRoad, drawSky, drawSun } from '../shared/landscape'
import { drawFlower, drawGrass, drawPineTree } from '../shared/plants'
import { addMirrorImage, clipToPath, drawOutlinedLine, drawShape, fillPath, fillWithGradient, formatSvgNumber, getEllipsePath, getRectanglePath, getStarPath, joinElements, placeAt, strokePath } from '../shared/svg'
import { createTextureAtlas } from '../shared/textureAtlas'

/**
 * The stick passes through 0, 0, which is where the hand holds it. The star comes second and
 * covers the far end of the stick.
 */
const wand = joinElements(
  drawOutlinedLine('M-12 4L40 -16', '#FFF6E6', 10),
  drawShape(getStarPath(62, -25, 40, 5, 0.55), '#FFD43C', largeStyle),
)

/** Draws the elephant with a cape and a magic wand. */
export function drawHeroElephant(mood: ElephantMood): string {
  // The cape comes first, so it hangs behind the body, while its collar is handed to
  // `drawElephant` as part of the shoulders. There is one wand in every mood: a sad elephant has
  // an empty hand, and the wand lies beside it at 166, -42, turned by 24 degrees.
  return joinElements(
    drawShape('M-60 -190Q-150 -120 -186 -34Q-150 -44 -128 -20Q-104 -44 -76 -22H76Q100 -40 122 -24Q112 -120 60 -190Z', '#FF6B6B', largeStyle),
    mood === 'sad' ? placeAt(166, -42, 1, wand, 24) : '',
    drawElephant(mood, {
      hand: mood === 'sad' ? '' : wand,
      shoulders: drawShape('M-74 -186Q0 -140 74 -186Q70 -150 0 -146Q-70 -150 -74 -186Z', '#FF6B6B', largeStyle) + drawShape(getStarPath(0, -152, 24), '#FFD43C', { line: 4, shade: 6, light: 3 }),
    }),
  )
}

/** Returns the path of a round furry body. The hair at its edge points to the ground. */
function getFurryEllipsePath(x: number, y: number, radiusX: number, radiusY: number, spikeCount: number) {
  // The angle starts at the top and grows clockwise, and a distance of 1 is on the ellipse itself.
  // For the body, angle 0 gives 0, -428 and a quarter turn gives 188, -232.
  const getPoint = (angle: number, distance: number) => `${formatSvgNumber(x + radiusX * distance * Math.sin(angle))} ${formatSvgNumber(y - radiusY * distance * Math.cos(angle))}`
  const angleStep = 2 * Math.PI / spikeCount
  // Each tuft is two curves: out to a tip at distance 1.1 and back to the ellipse, where the next
  // one starts. The path runs down the right side and up the left, so the lower end of a step is
  // its end on the right and its start on the left. That is why the tip is at 0.86 or 0.14 of the
  // step. The middle of the step decides the side: with 22 tufts, 0 to 10 are on the right and 11
  // to 21 on the left. The last one ends where the first began.
  return `M${getPoint(0, 1)}${Array.from({ length: spikeCount }, (_, i) => {
    const startAngle = i * angleStep
    const isOnRightSide = startAngle + angleStep / 2 < Math.PI
    const tipPosition = isOnRightSide ? 0.86 : 0.14
    return `Q${getPoint(startAngle + angleStep * (isOnRightSide ? 0.5 : 0.05), isOnRightSide ? 1.09 : 1.02)} ${getPoint(startAngle + angleStep * tipPosition, 1.1)}Q${getPoint(startAngle + angleStep * (isOnRightSide ? 0.95 : 0.5), isOnRightSide ? 1.02 : 1.09)} ${getPoint(startAngle + angleStep, 1)}`
  }).join('')}Z`
}

/**
 * The body and arms use this colour directly, and the feet, spots and eyebrows use darker shades
 * of it, so the whole monster can be recoloured here.
 */
const furColour = '#A88BF2'
/**
 * The path both draws the body and clips the shorts and spots, so these follow the edge of the
 * fur. The tips reach a tenth beyond the radii, to about 207 from the centre across and 216 up.
 */
const bodyPath = getFurryEllipsePath(0, -232, 188, 196, 22)
const mouthPath = 'M-112 -196Q0 -168 112 -196Q104 -92 0 -90Q-104 -92 -112 -196Z'
/**
 * The pupil is moved to the left by 0.3 of the radius and slightly down, so the monster looks
 * left, towards the elephant in the background picture. All parts scale with the radius, which
 * lets the two eyes differ in size.
 */
const drawEye = (x: number, y: number, radius: number) => drawShape(getEllipsePath(x, y, radius), '#FFFFFF', { line: 5, shade: 8, light: 0 }) + fillPath(getEllipsePath(x - radius * 0.3, y + radius * 0.12, radius * 0.42, radius * 0.48), palette.ink) + fillPath(getEllipsePath(x - radius * 0.42, y - radius * 0.08, radius * 0.14), '#FFFFFF')
/**
 * The tooth hangs down from `y` and is 34 wide at the top. The curve at its tip bends towards 1.1
 * times the height but gets only halfway there: a height of 46 ends at 48.3.
 */
const drawTooth = (x: number, y: number, height: number) => drawShape(`M${x - 17} ${y}L${x - 3} ${y + height}Q${x} ${y + height * 1.1} ${x + 3} ${y + height}L${x + 17} ${y}Z`, '#FFFDF0', { line: 3, shade: 5, light: 0 })
/**
 * The tongue reaches below the mouth, and the teeth start right at the upper lip, so both are
 * clipped to `mouthPath`. The mouth itself has to come first as their background.
 */
const grin = joinElements(
  drawShape(mouthPath, '#7B2E50', { line: 5, shade: 0, light: 0 }),
  clipToPath(mouthPath, fillPath(getEllipsePath(0, -92, 66, 45), '#FF8F9C') + placeAt(0, -186, 1, drawTooth(-58, 0, 46) + drawTooth(62, -2, 40))),
)

/**
 * The shoulder is at 0, 0 and the arm hangs straight down, so turning it swings it around the
 * shoulder. On the right side -38 degrees points down and outwards, -118 raises the arm sideways,
 * and -150 lifts it almost straight up. The left arm needs the opposite sign.
 */
const arm = joinElements(drawShape(getRectanglePath(-27, 0, 54, 136, 27), furColour, largeStyle), drawShape(getEllipsePath(-17, 132, 13) + getEllipsePath(0, 140, 13) + getEllipsePath(17, 132, 13), '#FFE27A', { line: 4, shade: 5, light: 2 }))

/**
 * Each state has two parts because the arms are painted behind the body and the face in front of
 * it. The laughing mouth reuses `grin` at 1.16 and moves it down by 31: its corners stay at about
 * -196, since -196 * 1.16 + 31 = -196.4, while the lower lip drops from -90 to about -73. The keys
 * are also the type of `state` in `drawMonster`, but a new state needs its own entry in the atlas.
 */
const monsterStates = {
  calm: {
    arms: addMirrorImage(placeAt(172, -244, 1, arm, -38)),
    face: joinElements(
      drawEye(-58, -286, 52),
      drawEye(62, -296, 38),
      strokePath('M-106 -344L-34 -352M34 -352L92 -336', darkenColour(furColour, 0.4), 12),
      grin,
    ),
  },
  laughing: {
    arms: joinElements(placeAt(-176, -236, 1, arm, 118), placeAt(176, -236, 1, arm, -118)),
    face: joinElements(
      strokePath('M-98 -280Q-62 -326 -26 -280M26 -286Q60 -328 94 -286', palette.ink, 13),
      placeAt(0, 31, 1.16, grin),
    ),
  },
  hit: {
    arms: joinElements(placeAt(-164, -250, 1, arm, 150), placeAt(164, -250, 1, arm, -150)),
    face: joinElements(
      strokePath('M-94 -316L-42 -290L-94 -264M94 -316L42 -290L94 -264', palette.ink, 13),
      drawShape('M-74 -140Q-66 -206 0 -206Q66 -206 74 -140Q56 -156 37 -142Q18 -156 0 -142Q-18 -156 -37 -142Q-56 -156 -74 -140Z', '#7B2E50', { line: 5, shade: 0, light: 0 }),
      drawTooth(-30, -200, 32),
      ...[[-124, -246, 1], [-110, -190, 0.7], [124, -246, 1], [112, -188, 0.7]].map(([x, y, size]) => placeAt(x!, y!, size!, drawShape('M0 -30Q24 4 17 20Q0 36 -17 20Q-24 4 0 -30Z', '#6FC8F5', { line: 4, shade: 7, light: 3 }))),
      ...[[-130, -456, 26], [0, -486, 32], [130, -456, 26]].map(([x, y, r]) => drawShape(getStarPath(x!, y!, r!), '#FFD43C', { line: 4, shade: 6, light: 3 })),
    ),
  },
}

/** Draws the monster. It is about 520 high, and its feet are at 0, 0. */
export function drawMonster(state: keyof typeof monsterStates): string {
  const { arms, face } = monsterStates[state]
  // This is the right horn, and `addMirrorImage` adds the left one. Its root lies inside the
  // outline of the body, which is painted later and hides it. The stripes are longer than the horn
  // is wide and are clipped to it.
  const hornPath = 'M60 -398Q66 -470 122 -486Q140 -430 116 -376Z'
  // The shorts are much wider than the body and get their sides from the clip with `bodyPath`.
  // Only the curved waistband is visible as drawn here.
  const shortsPath = 'M-220 -104Q0 -50 220 -104V0H-220Z'
  // Horns, feet and arms have to come before the body so that it covers the places where they
  // join. The cheeks and the face come after it and are not clipped, which lets the tears and
  // stars of `hit` extend beyond the fur.
  return joinElements(
    fillPath(getEllipsePath(6, 0, 200, 20), palette.ink, 0.18),
    addMirrorImage(drawShape(hornPath, '#FFB85C', largeStyle) + clipToPath(hornPath, strokePath('M60 -420Q100 -410 130 -396M70 -452Q104 -444 136 -432', '#FFF0CC', 12))),
    addMirrorImage(drawShape('M26 0Q14 -64 74 -64Q150 -60 146 -14Q144 2 126 2H40Q28 2 26 0Z', darkenColour(furColour, 0.06), largeStyle)),
    arms,
    drawShape(bodyPath, furColour, { line: 5, shade: 18, light: 0 }),
    clipToPath(bodyPath, joinElements(
      drawShape(shortsPath, '#FF7A8A', { line: 5, shade: 0, light: 0 }),
      ...[[-120, -44], [-50, -58], [28, -52], [106, -54], [-84, -20], [-8, -24], [68, -20]].map(([x, y]) => fillPath(getEllipsePath(x!, y!, 10), '#FFF6E6')),
      fillPath(getEllipsePath(-130, -330, 17, 13) + getEllipsePath(-148, -292, 10, 8) + getEllipsePath(140, -226, 16, 20) + getEllipsePath(126, -350, 12, 10), darkenColour(furColour, 0.1)),
    )),
    fillPath(getEllipsePath(-138, -212, 24, 15) + getEllipsePath(138, -212, 24, 15), '#FF9C8F', 0.7),
    face,
  )
}

/**
 * The feet are at x 186, left of the middle at 220, which leaves more room on the right for the
 * wand. The frame is the same for each mood, so the pictures can replace each other in place.
 */
const drawHeroPicture = (mood: ElephantMood) => createDrawing(440, 400, placeAt(186, 388, 0.88, drawHeroElephant(mood)))
/**
 * The three states share one frame with the feet at 330, 524. The size allows for the tallest
 * state: the top star of `hit` reaches up to -518, which is only 6 below the upper edge. Anything
 * higher would be cut off.
 */
const drawMonsterPicture = (state: keyof typeof monsterStates) => createDrawing(660, 540, placeAt(330, 524, 1, drawMonster(state)))

/**
 * The last two hex digits of the longer colours are their opacity. The gradient goes from 00
 * through CC to full colour and back, so the beam fades out at its borders. The stars alternate
 * between y 58 and y 30, with radii of 17, 20, 23, 17 and 20.
 */
const beam = createDrawing(700, 90, joinElements(
  fillWithGradient(getRectanglePath(0, 0, 700, 90, 45), ['#FFE27A00', '#FFD43CCC', '#FFF6B8', '#FFFFFF', '#FFF6B8', '#FFD43CCC', '#FFE27A00']),
  ...[60, 190, 330, 470, 610].map((x, i) => drawShape(getStarPath(x, i % 2 ? 30 : 58, 17 + i % 3 * 3), '#FFC93C', { line: 3, shade: 4, light: 2 })),
))

/**
 * The foot of the crystal is at y 0. The tall middle piece overlaps the left one, and the short
 * right piece is in front of both.
 */
function drawCrystal(colour: string) {
  return joinElements(
    drawShape('M-34 0L-44 -52L-26 -78L-8 -50V0Z', colour, { line: 2.5, shade: 8, light: 5 }),
    drawShape('M-14 0V-84L10 -118L32 -82L28 0Z', colour, { line: 2.5, shade: 9, light: 6 }),
    drawShape('M22 0L30 -40L46 -54L56 -34L48 0Z', colour, { line: 2.5, shade: 7, light: 4 }),
  )
}

/**
 * The tallest tower comes after the two side towers and stands in front of them. The wall then
 * covers the feet of all three, and the gate is painted on the wall. A tower of height 176 has a
 * roof of 74, so its tip is at -250.
 */
const castle = joinElements(
  ...[[-88, 120], [88, 120], [0, 176]].map(([x, height]) => joinElements(
    drawShape(getRectanglePath(x! - 30, -height!, 60, height!, 4), '#D9C6F2', { line: 2.5, shade: 8, light: 3 }),
    drawShape(`M${x! - 42} ${-height!}L${x} ${-height! - 74}L${x! + 42} ${-height!}Z`, '#F58FA8', { line: 2.5, shade: 8, light: 3 }),
    fillPath(getRectanglePath(x! - 9, -height! + 26, 18, 30, 9), '#FFE27A'),
  )),
  drawShape('M-92 0V-74H-70V-60H-48V-74H-24V-60H24V-74H48V-60H70V-74H92V0Z', '#E8DAF8', { line: 2.5, shade: 8, light: 3 }),
  fillPath('M-22 0V-26Q0 -54 22 -26V0Z', '#7A5F96'),
)

/**
 * The elements passed in lie in front of everything else, including the strip of grass at the
 * bottom. Without arguments the result is the empty valley that the game uses as its background.
 */
function drawValley(...foregroundElements: string[]) {
  // The order runs from far to near, and each stretch of land hides the feet of what was painted
  // before it. The land after the castle has its edge at 686 there and covers the castle's base at
  // 690. The road starts at that same point, 960, 690, and widens from 26 to 1900, so it seems to
  // lead to the gate. Move the two together.
  return createDrawing(1920, 1080, joinElements(
    drawSky('#9C9BF0', '#D9B8F2', '#FFD9C2', '#FFE9CF'),
    drawSun(960, 560, 80, '#FFF0B8'),
    createRandomItems(41, 46, random => fillPath(getStarPath(random() * 1920, random() * 420, 3 + random() * 6, 4, 0.4), '#FFFFFF', 0.75)).join(''),
    drawCloud(330, 480, 1.4, 0.7),
    drawCloud(1640, 520, 1.7, 0.7),
    drawLand([[0, 660], [220, 560], [460, 650], [760, 600], [1200, 640], [1500, 540], [1760, 620], [1920, 570]], 1080, '#C5A8E8'),
    placeAt(960, 690, 1.1, castle),
    drawLand([[0, 740], [400, 690], [960, 686], [1500, 700], [1920, 730]], 1080, '#8FC9B8'),
    ...[30, 120, 230, 330, 1620, 1720, 1810, 1900].map((x, i) => placeAt(x, 790 + i % 2 * 14, 2 + i % 3 * 0.35, drawPineTree(['#5FA59C', '#74B8A6'][i % 2]!))),
    drawLand([[0, 810], [500, 780], [960, 790], [1400, 776], [1920, 810]], 1080, '#A5DB93', '#7DBF82'),
    drawRoad([[960, 690, 26], [950, 740, 60], [970, 800, 200], [960, 880, 1000], [960, 1000, 1700], [960, 1100, 1900]], '#F5E3B8'),
    placeAt(110, 930, 1.1, drawCrystal('#FF9DBB')),
    placeAt(1840, 940, 1.3, drawCrystal('#7CCBF2')),
    drawLand([[0, 1010], [300, 1046], [960, 1056], [1600, 1046], [1920, 1010]], 1080, '#A5DB93', '#8CCB88'),
    placeAt(60, 1070, 3, drawMushroom()),
    placeAt(1860, 1075, 2.4, drawMushroom()),
    createRandomItems(42, 30, (random, i) => {
      // The plants stand between y 1062 and 1082, so they form a fringe along the lower edge, and
      // some have their feet just outside the picture. Every third one is a flower.
      const x = random() * 1920
      return placeAt(x, 1062 + random() * 20, 1.4 + random() * 0.6, i % 3 ? drawGrass('#6DB37A') : drawFlower(['#FFFFFF', '#FFD43C', '#FF9DBB'][i % 2 + i % 3]!))
    }).join(''),
    ...foregroundElements,
  ))
}

/**
 * The happy elephant appears only in the background picture, and the atlas has the calm and the
 * sad one. The state `laughing` is stored under the name `monsterLaugh`, so state names and atlas
 * names are not interchangeable.
 */
export const findfriendPictures = {
  'videogame/img/findfriend_game.jpg': drawValley(),
  'videogame/img/findfriend_back.jpg': drawValley(
    placeAt(960, 330, 0.64, drawMonster('calm')),
    placeAt(200, 1020, 0.82, drawHeroElephant('happy')),
  ),
  ...createTextureAtlas('videogame/img/findfriend', {
    elephant: drawHeroPicture('calm'),
    elephantCry: drawHeroPicture('sad'),
    monster: drawMonsterPicture('calm'),
    monsterHit: drawMonsterPicture('hit'),
    monsterLaugh: drawMonsterPicture('laughing'),
    beam,
  }),
}
