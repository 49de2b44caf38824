/** Draws heads of animals. Each head is centred on 0, 0 and about 160 wide. */
import { palette } from '@/config/palette'
import { drawDinosaur } from './animalsAndObjects'
import { addMirrorImage, drawShape, fillPath, getEllipsePath, joinElements, placeAt, strokePath } from './svg'

/**
 * For the big outlines: heads, ears, horns and bodies. Sharing one style keeps the line equally
 * thick from head to head, so a change here affects nearly the whole set. The dinosaur is the
 * exception, because it brings its own drawing.
 */
const largeStyle = { line: 3.5, shade: 9, light: 4 }
/**
 * For parts that lie on a face, such as a beak or a muzzle. The shade drops from 9 to 4 while the
 * line hardly gets thinner, since a wide shade would take up too much of a small shape. The dog's
 * tongue and the sheep's wool spread this object and replace one value, which leaves the shared
 * style unchanged.
 */
const smallStyle = { line: 3, shade: 4, light: 1.5 }
/**
 * Both eyes are one path, symmetrical around x = 0, and 1.2 times as high as wide: size 7 gives
 * radii of 7 and 8.4. The frog passes -42, 37, 8.5 to put the pupils on white eyeballs centred at
 * 38, -44, slightly inwards and lower. The cattle head draws its eyes itself, because the one on
 * the dark patch needs a white ring.
 */
const drawEyes = (y = -6, offsetX = 27, size = 7) => fillPath(getEllipsePath(-offsetX, y, size, size * 1.2) + getEllipsePath(offsetX, y, size, size * 1.2), palette.ink)
/**
 * The opacity of 0.7 lets the colour of the face show through, so call this after the face is
 * drawn. The size is fixed and only the position varies: a narrow face needs a smaller offset,
 * such as 31 for the tortoise, compared with 58 for the frog.
 */
const drawCheeks = (y = 22, offsetX = 48) => fillPath(getEllipsePath(-offsetX, y, 11, 8) + getEllipsePath(offsetX, y, 11, 8), '#FF9C8F', 0.7)
/**
 * The control point is 1.1 times halfWidth below the ends, and a quadratic curve reaches half of
 * that. With the defaults the smile runs from -12 to 12 at y = 24 and is lowest at 30.6. A wider
 * smile is therefore deeper too.
 */
const drawSmile = (y = 24, halfWidth = 12) => strokePath(`M${-halfWidth} ${y}Q0 ${y + halfWidth * 1.1} ${halfWidth} ${y}`, palette.ink, 5)

/** Draws the nose of a cat or a dog, and the mouth below it. */
function drawSnout(y = 12) {
  // Every height derives from y, so the nose and the mouth move together. With y = 12 the nose
  // ends at 19, a short line leads down to 25, and the two arcs of the mouth meet there. The sheep
  // uses this too, with y = 22 for its longer face.
  return joinElements(
    fillPath(`M-9 ${y - 5}Q0 ${y - 9} 9 ${y - 5}Q7 ${y + 6} 0 ${y + 7}Q-7 ${y + 6} -9 ${y - 5}Z`, palette.ink),
    strokePath(`M0 ${y + 7}V${y + 13}M-15 ${y + 14}Q-7 ${y + 24} 0 ${y + 13}Q7 ${y + 24} 15 ${y + 14}`, palette.ink, 4.5),
  )
}

/**
 * The default ellipse reaches from -56 to 72, a little below the middle, which leaves space for
 * ears at the top. The rabbit needs more space, so it passes a radius of 56 and y = 22 and starts
 * at -34. The frog, the snake and other heads with a different outline call drawShape directly.
 */
const drawHeadShape = (colour: string, radiusX = 74, radiusY = 64, y = 8) => drawShape(getEllipsePath(0, y, radiusX, radiusY), colour, largeStyle)

/**
 * In each entry later elements cover earlier ones, so the order decides what is in front. The
 * cat's ears come before the head and seem to grow from behind it, while the dog's ears come after
 * it and hang over its sides. Parts inside addMirrorImage are given for the right side only. The
 * wool of the sheep is a ring of nine ellipses: 0.698 radians is about 40 degrees, and nine steps
 * close the circle. The dinosaur is a whole figure with another origin, so it is moved down by 84
 * and enlarged to fit the set.
 */
export const animalHeads = {
  cat: joinElements(
    addMirrorImage(joinElements(drawShape('M22 -40Q40 -74 62 -84Q74 -58 68 -14Z', '#FFA94D', largeStyle), fillPath('M40 -48Q50 -64 58 -68Q62 -50 59 -30Z', '#FFC7C0'))),
    drawHeadShape('#FFA94D'),
    strokePath('M0 -54V-34M-18 -50L-14 -34M18 -50L14 -34', '#D9762A', 7),
    fillPath(getEllipsePath(0, 28, 33, 23), '#FFF3DC'),
    drawEyes(),
    drawSnout(),
    addMirrorImage(strokePath('M44 20L80 12M44 30L80 34', '#B96A2A', 3.5)),
  ),
  dog: joinElements(
    drawHeadShape('#F5CF9C'),
    addMirrorImage(drawShape('M40 -48Q70 -62 84 -22Q92 20 72 40Q54 42 54 8Q52 -20 40 -48Z', '#A8714A', largeStyle)),
    fillPath(getEllipsePath(27, -8, 20, 23), '#C98F5E', 0.7),
    fillPath(getEllipsePath(0, 30, 35, 27), '#FFF6E6'),
    drawShape('M-9 40H9Q12 62 0 63Q-12 62 -9 40Z', '#FF7F8A', { ...smallStyle, line: 2 }),
    drawEyes(),
    drawSnout(14),
  ),
  chicken: joinElements(
    drawShape('M-30 -50Q-34 -80 -14 -72Q-6 -94 6 -74Q26 -88 26 -50Z', '#FF5147', largeStyle),
    drawHeadShape('#FFFFFF', 66, 64),
    drawShape('M-12 30Q-20 62 0 64Q20 62 12 30Z', '#FF5147', smallStyle),
    drawShape('M-25 18Q0 -6 25 18Q0 44 -25 18Z', '#FFB03C', smallStyle),
    strokePath('M-20 18Q0 24 20 18', '#C9741F', 3.5),
    drawEyes(-10, 30),
    drawCheeks(12, 46),
  ),
  duck: joinElements(
    strokePath('M0 -54Q-4 -76 12 -82M4 -56Q12 -72 26 -70', '#E5A91F', 8),
    drawHeadShape('#FFD84A', 68, 62),
    drawShape('M-42 24Q-34 6 0 8Q34 6 42 24Q36 46 0 46Q-36 46 -42 24Z', '#FF9A3C', largeStyle),
    strokePath('M-34 26Q0 36 34 26', '#C9641F', 4),
    fillPath(getEllipsePath(-9, 17, 2.6) + getEllipsePath(9, 17, 2.6), '#C9641F'),
    drawEyes(-14, 30),
  ),
  frog: joinElements(
    drawShape(getEllipsePath(-38, -44, 26) + getEllipsePath(38, -44, 26) + getEllipsePath(0, 10, 78, 56), '#74CF5C', largeStyle),
    fillPath(getEllipsePath(-38, -44, 17) + getEllipsePath(38, -44, 17), '#FFFFFF'),
    drawEyes(-42, 37, 8.5),
    strokePath('M-42 16Q0 48 42 16', palette.ink, 5.5),
    drawCheeks(10, 58),
  ),
  monkey: joinElements(
    addMirrorImage(joinElements(drawShape(getEllipsePath(70, 4, 22), '#A8714A', largeStyle), fillPath(getEllipsePath(70, 5, 12), '#FFD9B8'))),
    drawHeadShape('#A8714A', 68, 66),
    fillPath('M0 -26Q20 -46 40 -30Q56 -8 44 8Q58 50 0 62Q-58 50 -44 8Q-56 -8 -40 -30Q-20 -46 0 -26Z', '#FFD9B8'),
    drawEyes(-8, 22),
    fillPath(getEllipsePath(-5, 12, 2.8) + getEllipsePath(5, 12, 2.8), palette.ink),
    drawSmile(26, 17),
    drawCheeks(20, 38),
  ),
  mouse: joinElements(
    addMirrorImage(joinElements(drawShape(getEllipsePath(54, -42, 34), '#AEB8CC', largeStyle), fillPath(getEllipsePath(54, -40, 21), '#FFC2CB'))),
    drawHeadShape('#C3CBDB', 64, 58, 14),
    drawEyes(4, 25),
    fillPath(getEllipsePath(0, 24, 9, 7), '#FF8FA3'),
    drawSmile(36, 11),
    addMirrorImage(strokePath('M30 30L70 22M30 38L70 44', '#8791A8', 3.5)),
  ),
  pig: joinElements(
    addMirrorImage(drawShape('M26 -42Q50 -76 70 -62Q78 -34 58 -14Z', '#FF9DB0', largeStyle)),
    drawHeadShape('#FFB8C6'),
    drawShape(getEllipsePath(0, 20, 28, 20), '#FF9DB0', smallStyle),
    fillPath(getEllipsePath(-10, 20, 5, 7.5) + getEllipsePath(10, 20, 5, 7.5), '#C25A72'),
    drawEyes(-12, 32),
    drawSmile(48, 10),
    drawCheeks(26, 54),
  ),
  rabbit: joinElements(
    addMirrorImage(placeAt(26, -48, 1, joinElements(drawShape(getEllipsePath(0, -14, 16, 40), '#FFFFFF', largeStyle), fillPath(getEllipsePath(0, -10, 7.5, 27), '#FFC2CB')), 10)),
    drawHeadShape('#FFFFFF', 66, 56, 22),
    drawEyes(14, 26),
    fillPath('M-8 26H8L0 34Z', '#FF8FA3'),
    strokePath('M0 34V40M-13 40Q-6 50 0 40Q6 50 13 40', palette.ink, 4.5),
    drawCheeks(38, 44),
  ),
  crocodile: joinElements(
    drawShape(`${getEllipsePath(-34, -42, 24)}${getEllipsePath(34, -42, 24)}M-56 -42H56Q66 0 72 34Q66 70 0 72Q-66 70 -72 34Q-66 0 -56 -42Z`, '#4FB86A', largeStyle),
    fillPath(getEllipsePath(-34, -42, 15) + getEllipsePath(34, -42, 15), '#FFFFFF'),
    drawEyes(-40, 33, 7.5),
    fillPath(getEllipsePath(-14, 10, 4.5, 3.5) + getEllipsePath(14, 10, 4.5, 3.5), '#26703C'),
    strokePath('M-58 36Q0 56 58 36', '#26703C', 5.5),
    fillPath('M-46 40L-38 56L-29 44ZM-16 47L-8 61L1 48ZM18 47L28 58L34 43Z', '#FFFFFF'),
    drawCheeks(20, 52),
  ),
  snake: joinElements(
    drawShape(getEllipsePath(0, 56, 74, 24), '#B48BEF', largeStyle),
    strokePath('M-58 60Q0 78 58 60', '#F5E0A0', 8),
    drawShape(getEllipsePath(4, 34, 54, 20), '#B48BEF', largeStyle),
    drawShape('M-16 34Q-34 2 -30 -24L28 -24Q20 4 30 30Z', '#B48BEF', largeStyle),
    strokePath('M-8 4H14M-5 20H18', '#F5E0A0', 8),
    drawShape(getEllipsePath(0, -44, 48, 36), '#B48BEF', largeStyle),
    drawEyes(-52, 21),
    strokePath('M0 -28V-14M0 -14L-7 -5M0 -14L7 -5', '#FF5147', 4.5),
    drawSmile(-35, 13),
    drawCheeks(-38, 34),
  ),
  tortoise: joinElements(
    addMirrorImage(drawShape(getEllipsePath(58, 52, 17, 15), '#8AD05C', largeStyle)),
    drawShape('M-80 44Q-76 -42 0 -46Q76 -42 80 44Q40 58 0 56Q-40 58 -80 44Z', '#B9824F', largeStyle),
    strokePath('M-30 -34L-44 4L-70 12M30 -34L44 4L70 12M-44 4H44', '#8A5A34', 6),
    drawShape(getEllipsePath(0, 24, 45, 41), '#8AD05C', largeStyle),
    drawEyes(16, 18),
    drawSmile(32, 12),
    drawCheeks(32, 31),
  ),
  cattle: joinElements(
    addMirrorImage(joinElements(drawShape('M34 -44Q42 -74 64 -82Q68 -54 52 -34Z', '#F5DFB5', largeStyle), drawShape('M54 -24Q88 -40 94 -18Q82 4 56 0Z', '#FFFFFF', largeStyle))),
    drawHeadShape('#FFFFFF', 60, 66),
    fillPath('M6 -56Q54 -54 59 0Q40 22 20 4Q8 -18 6 -56Z', '#6B5560'),
    drawShape(getEllipsePath(0, 42, 46, 29), '#FFC2C0', smallStyle),
    fillPath(getEllipsePath(-16, 36, 5, 6) + getEllipsePath(16, 36, 5, 6), '#B9606A'),
    fillPath(getEllipsePath(-25, -8, 7, 8.4), palette.ink),
    fillPath(getEllipsePath(27, -8, 8, 9.4), '#FFFFFF'),
    fillPath(getEllipsePath(27, -8, 6, 7.2), palette.ink),
    drawSmile(50, 13),
  ),
  sheep: joinElements(
    addMirrorImage(drawShape('M48 -14Q86 -26 88 -4Q78 20 48 10Z', '#E9C9A8', largeStyle)),
    drawShape([0, 1, 2, 3, 4, 5, 6, 7, 8].map(i => getEllipsePath(54 * Math.sin(i * 0.698), 4 - 50 * Math.cos(i * 0.698), 27)).join('') + getEllipsePath(0, 4, 50), '#FFFBF0', largeStyle),
    drawShape(getEllipsePath(0, 16, 43, 45), '#F5D9BC', smallStyle),
    drawShape(getEllipsePath(-22, -28, 19) + getEllipsePath(0, -34, 20) + getEllipsePath(22, -28, 19), '#FFFBF0', { ...smallStyle, shade: 5 }),
    drawEyes(6, 19, 6),
    drawSnout(22),
  ),
  dinosaur: placeAt(0, 84, 1.42, drawDinosaur()),
}
