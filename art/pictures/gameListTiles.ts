/** Tiles for the list of games. */
import type { Drawing } from './shared/drawing'
import { palette } from '@/config/palette'
import { drawDinosaur, drawFish } from './shared/animalsAndObjects'
import { drawCardBackground, drawCircleWithContent, mediumStyle, rainbowColours } from './shared/cards'
import { getOutlineColour, lightenColour } from './shared/colour'
import { drawDigit } from './shared/digits'
import { createDrawing } from './shared/drawing'
import { drawFace } from './shared/face'
import { drawFlower } from './shared/plants'
import { drawShape, fillPath, getEllipsePath, getRectanglePath, getStarPath, joinElements, mirrorElements, placeAt, strokePath } from './shared/svg'
import { getTextPath } from './shared/textPath'

/** Draws a tile. `picture` is at most 230 wide and 230 high, and its centre is at 0, 0. */
const drawListTile = (colour: string, picture: string) => createDrawing(280, 290, joinElements(drawCardBackground(280, 290, colour), placeAt(140, 142, 1, picture)), 1.25)

/** Draws a seashell, about 100 wide and 110 high. The point where both halves are joined is at `x`, `y`. */
export function drawSeashell(x: number, y: number, isOpen = false, hasPearl = isOpen): string {
  return placeAt(x, y, 1, joinElements(
    isOpen ? drawShape('M-40 -8Q-52 -62 0 -70Q52 -62 40 -8Z', '#FFB3C5', mediumStyle) + strokePath('M0 -66V-12M-22 -58L-12 -12M22 -58L12 -12', '#E88FA8', 4) : '',
    hasPearl ? drawShape(getEllipsePath(0, -24, 18), '#FFFFFF', mediumStyle) + fillPath(getEllipsePath(-6, -31, 4), '#FFE3F0') : '',
    drawShape('M-46 0Q-46 30 0 32Q46 30 46 0Q24 -14 0 -8Q-24 -14 -46 0Z', '#FF9DB7', mediumStyle),
    isOpen ? '' : drawShape('M-46 2Q-50 -44 0 -48Q50 -44 46 2Q22 12 0 8Q-22 12 -46 2Z', '#FFB3C5', mediumStyle) + strokePath('M0 -44V4M-20 -40L-13 5M20 -40L13 5', '#E88FA8', 4),
  ))
}

function drawPlayingCard(x: number, y: number, degrees: number, colour: string, picture: string) {
  return placeAt(x, y, 1, joinElements(
    drawShape(getRectanglePath(-45, -62, 90, 124, 14), '#FFFFFF', mediumStyle),
    fillPath(getRectanglePath(-35, -52, 70, 104, 9), colour),
    picture,
  ), degrees)
}

const magnifyingGlass = joinElements(
  strokePath('M34 38L84 90', getOutlineColour('#C98F55'), 27),
  strokePath('M34 38L84 90', '#D99A5B', 19),
  strokePath(getEllipsePath(0, 0, 54), getOutlineColour('#FFC93C'), 20),
  strokePath(getEllipsePath(0, 0, 54), '#FFC93C', 13),
)

const shoppingCart = joinElements(
  strokePath('M-106 -52H-82L-60 44H70', '#7A8AA8', 10),
  drawShape('M-78 -34H96L76 30H-62Z', '#FF8A4C', mediumStyle),
  strokePath('M-40 -30L-32 26M-4 -30V26M34 -30L28 26M-70 -4H86', '#FFD0A8', 5),
  drawCircleWithContent(-40, 72, 17, '#5B6B8A', fillPath(getEllipsePath(0, 0, 6), '#DCE2EC')),
  drawCircleWithContent(52, 72, 17, '#5B6B8A', fillPath(getEllipsePath(0, 0, 6), '#DCE2EC')),
)

const tilesByName: Record<string, Drawing> = {
  tuxingbianma: drawListTile('#9FD8F5', joinElements(
    drawCircleWithContent(-54, -50, 42, '#FF7A5C', drawFace(0, 0, 1.3)),
    drawShape(getRectanglePath(16, -92, 82, 82, 14), '#FFC93C', mediumStyle),
    drawFace(57, -51, 1.3),
    drawShape('M-54 18L-8 96H-100Z', '#62C95A', { ...mediumStyle, line: 4 }),
    drawFace(-54, 66, 1.1),
    drawShape(getStarPath(58, 56, 50), '#B48BEF', mediumStyle),
    drawFace(58, 56, 0.95),
  )),
  diaoyu: drawListTile('#7CCBF2', joinElements(
    strokePath('M-96 -20L40 -104', '#94654A', 8),
    strokePath('M40 -104V-10', '#FFFFFF', 3),
    drawShape('M-112 -2Q-80 -18 -50 -2T10 -2T70 -2T112 -2V84Q112 104 92 104H-92Q-112 104 -112 84Z', '#4FA8E8', { line: 0, shade: 0, light: 6 }),
    strokePath('M40 -12V22Q40 38 26 34', '#E4E9F2', 5),
    placeAt(-18, 52, 1.6, mirrorElements(drawFish('#FF9A3C'))),
    fillPath(getEllipsePath(70, 40, 6) + getEllipsePath(82, 22, 4), '#FFFFFF', 0.7),
  )),
  mojing: drawListTile('#D3BDF7', joinElements(
    drawShape(getEllipsePath(-12, -14, 56), '#E4F7FF', { line: 0, shade: 0, light: 0 }),
    placeAt(-12, 42, 1.7, drawFlower('#FF8FB0')),
    placeAt(-12, -14, 1, magnifyingGlass),
    drawShape(getStarPath(82, -70, 20) + getStarPath(-96, 66, 15), '#FFE04A', mediumStyle),
  )),
  bangbangtang: drawListTile('#8AE0D0', joinElements(drawSeashell(0, -28, true), drawSeashell(-58, 62), drawSeashell(58, 62))),
  guilv: drawListTile('#FFD07A', joinElements(
    ...[[-84, -34], [28, -34], [-84, 48]].map(([x, y]) => drawShape(getEllipsePath(x!, y! - 2, 23), '#FF7A5C', mediumStyle)),
    ...[[-28, -34], [84, -34], [-28, 48], [84, 48]].map(([x, y]) => placeAt(x!, y!, 1, drawShape('M0 -27L25 18H-25Z', '#4FB8F0', mediumStyle))),
    `<path d="${getRectanglePath(2, 14, 56, 60, 12)}" fill="#FFFFFF" fill-opacity="0.6" stroke="#B9743C" stroke-width="5" stroke-dasharray="10 8"/>`,
    fillPath(getTextPath('?', 30, 61, 46), '#B9743C'),
  )),
  fanfanle: drawListTile('#F7B5C5', joinElements(
    drawPlayingCard(-50, -2, -12, '#8ED0F5', `${fillPath(getStarPath(0, 0, 25), '#FFFFFF')}`),
    drawPlayingCard(48, 8, 9, '#FFE9A8', placeAt(0, 40, 0.66, drawDinosaur())),
  )),
  shop: drawListTile('#B5E08A', joinElements(
    placeAt(-26, -24, 1, drawShape('M-26 -2Q-34 -44 0 -44Q34 -44 26 -2Z', '#FF5F5F', mediumStyle) + strokePath('M0 -42Q2 -56 12 -60', '#7A5A3A', 5)),
    placeAt(28, -32, 1, drawShape(getRectanglePath(-20, -52, 40, 60, 6), '#FFFFFF', mediumStyle) + fillPath(getRectanglePath(-20, -30, 40, 18), '#4FA8F0')),
    placeAt(66, -22, 1, drawShape('M-16 0Q-22 -30 0 -58Q22 -30 16 0Z', '#FF9A3C', mediumStyle)),
    placeAt(0, 8, 1, shoppingCart),
  )),
  schulte: drawListTile('#A9B8F5', joinElements(
    drawShape(getRectanglePath(-96, -96, 192, 192, 20), '#FFFFFF', mediumStyle),
    ...[5, 1, 8, 3, 9, 6, 7, 2, 4].map((value, i) => {
      const [x, y] = [-58 + i % 3 * 58, -58 + Math.floor(i / 3) * 58]
      return joinElements(
        fillPath(getRectanglePath(x - 26, y - 26, 52, 52, 10), lightenColour(rainbowColours[i * 2 % 5]!, 0.25)),
        drawDigit(value, x, y, 36, palette.ink),
      )
    }),
  )),
}

export const gameListTiles = Object.fromEntries(Object.entries(tilesByName).map(([name, picture]) => [`classroom/game_skill/game_ic_${name}.png`, picture]))
