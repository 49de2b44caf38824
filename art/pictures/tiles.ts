/** Tiles for the list of games. */
import type { Drawing } from './kit/drawing'
import { palette } from '@/config/palette'
import { coin, firm, ground, rainbow } from './kit/cards'
import { lighter, outline } from './kit/colour'
import { dinosaur, fish } from './kit/creatures'
import { digit } from './kit/digits'
import { drawing } from './kit/drawing'
import { face } from './kit/face'
import { flower } from './kit/plants'
import { at, box, ellipse, flat, group, mirrored, solid, star, stroke } from './kit/shape'
import { lettering } from './kit/text'

/** Draws a tile. The centre of `picture` is at 0, 0. It is at most 230 wide and 230 high. */
const drawListTile = (colour: string, picture: string) => drawing(280, 290, group(ground(280, 290, colour), at(140, 142, 1, picture)), 1.25)

/** Draws a shell that is about 100 wide and 110 high. Its hinge is at `x`, `y`. */
export function shell(x: number, y: number, isOpen = false, hasPearl = isOpen): string {
  // The order of the parts decides what hides what. The raised lid lies behind the pearl, and the
  // lower half comes after the pearl and covers its bottom edge. A closed lid is painted last, so
  // a shell with `isOpen` false and `hasPearl` true looks the same as one without a pearl.
  return at(x, y, 1, group(
    isOpen ? solid('M-40 -8Q-52 -62 0 -70Q52 -62 40 -8Z', '#FFB3C5', firm) + stroke('M0 -66V-12M-22 -58L-12 -12M22 -58L12 -12', '#E88FA8', 4) : '',
    hasPearl ? solid(ellipse(0, -24, 18), '#FFFFFF', firm) + flat(ellipse(-6, -31, 4), '#FFE3F0') : '',
    solid('M-46 0Q-46 30 0 32Q46 30 46 0Q24 -14 0 -8Q-24 -14 -46 0Z', '#FF9DB7', firm),
    isOpen ? '' : solid('M-46 2Q-50 -44 0 -48Q50 -44 46 2Q22 12 0 8Q-22 12 -46 2Z', '#FFB3C5', firm) + stroke('M0 -44V4M-20 -40L-13 5M20 -40L13 5', '#E88FA8', 4),
  ))
}

/**
 * The card and its panel are centred on 0, 0, so `degrees` turns the card about its own middle and
 * `x`, `y` is that middle. The coloured panel leaves a white border of 10 on each side. The
 * picture is not clipped, so it has to fit the panel of 70 by 104 by itself.
 */
function drawPlayingCard(x: number, y: number, degrees: number, colour: string, picture: string) {
  return at(x, y, 1, group(
    solid(box(-45, -62, 90, 124, 14), '#FFFFFF', firm),
    flat(box(-35, -52, 70, 104, 9), colour),
    picture,
  ), degrees)
}

/**
 * The centre of the lens is at 0, 0. Each line is stroked twice, first wide in the outline colour
 * and then narrower on top: 27 and 19 leave an edge of 4 on both sides of the handle. The ring
 * follows the handle and covers its upper end. The lens stays empty, so what is drawn before it
 * shows through.
 */
const magnifyingGlass = group(
  stroke('M34 38L84 90', outline('#C98F55'), 27),
  stroke('M34 38L84 90', '#D99A5B', 19),
  stroke(ellipse(0, 0, 54), outline('#FFC93C'), 20),
  stroke(ellipse(0, 0, 54), '#FFC93C', 13),
)

/**
 * The frame comes first, so the basket covers its middle part. In the `shop` tile the cart is
 * moved down by 8, which puts the rim of the basket at -34 + 8 = -26. The goods there end at -26,
 * -24 and -22, so they seem to stick out of the basket. Keep these numbers together when you move
 * the cart.
 */
const shoppingCart = group(
  stroke('M-106 -52H-82L-60 44H70', '#7A8AA8', 10),
  solid('M-78 -34H96L76 30H-62Z', '#FF8A4C', firm),
  stroke('M-40 -30L-32 26M-4 -30V26M34 -30L28 26M-70 -4H86', '#FFD0A8', 5),
  coin(-40, 72, 17, '#5B6B8A', flat(ellipse(0, 0, 6), '#DCE2EC')),
  coin(52, 72, 17, '#5B6B8A', flat(ellipse(0, 0, 6), '#DCE2EC')),
)

/**
 * Each key becomes part of a file name in `tiles`, so renaming a key renames the picture. In every
 * group, later elements cover earlier ones: in `mojing` the flower lies between the pale glass and
 * the ring of the magnifying glass. In `guilv` circles and triangles take turns, and the dashed
 * box stands where the third shape of the second row, a circle, would be.
 */
const tilesByName: Record<string, Drawing> = {
  tuxingbianma: drawListTile('#9FD8F5', group(
    coin(-54, -50, 42, '#FF7A5C', face(0, 0, 1.3)),
    solid(box(16, -92, 82, 82, 14), '#FFC93C', firm),
    face(57, -51, 1.3),
    solid('M-54 18L-8 96H-100Z', '#62C95A', { ...firm, line: 4 }),
    face(-54, 66, 1.1),
    solid(star(58, 56, 50), '#B48BEF', firm),
    face(58, 56, 0.95),
  )),
  diaoyu: drawListTile('#7CCBF2', group(
    stroke('M-96 -20L40 -104', '#94654A', 8),
    stroke('M40 -104V-10', '#FFFFFF', 3),
    solid('M-112 -2Q-80 -18 -50 -2T10 -2T70 -2T112 -2V84Q112 104 92 104H-92Q-112 104 -112 84Z', '#4FA8E8', { line: 0, shade: 0, light: 6 }),
    stroke('M40 -12V22Q40 38 26 34', '#E4E9F2', 5),
    at(-18, 52, 1.6, mirrored(fish('#FF9A3C'))),
    flat(ellipse(70, 40, 6) + ellipse(82, 22, 4), '#FFFFFF', 0.7),
  )),
  mojing: drawListTile('#D3BDF7', group(
    solid(ellipse(-12, -14, 56), '#E4F7FF', { line: 0, shade: 0, light: 0 }),
    at(-12, 42, 1.7, flower('#FF8FB0')),
    at(-12, -14, 1, magnifyingGlass),
    solid(star(82, -70, 20) + star(-96, 66, 15), '#FFE04A', firm),
  )),
  bangbangtang: drawListTile('#8AE0D0', group(shell(0, -28, true), shell(-58, 62), shell(58, 62))),
  guilv: drawListTile('#FFD07A', group(
    ...[[-84, -34], [28, -34], [-84, 48]].map(([x, y]) => solid(ellipse(x!, y! - 2, 23), '#FF7A5C', firm)),
    ...[[-28, -34], [84, -34], [-28, 48], [84, 48]].map(([x, y]) => at(x!, y!, 1, solid('M0 -27L25 18H-25Z', '#4FB8F0', firm))),
    `<path d="${box(2, 14, 56, 60, 12)}" fill="#FFFFFF" fill-opacity="0.6" stroke="#B9743C" stroke-width="5" stroke-dasharray="10 8"/>`,
    flat(lettering('?', 30, 61, 46), '#B9743C'),
  )),
  fanfanle: drawListTile('#F7B5C5', group(
    drawPlayingCard(-50, -2, -12, '#8ED0F5', `${flat(star(0, 0, 25), '#FFFFFF')}`),
    drawPlayingCard(48, 8, 9, '#FFE9A8', at(0, 40, 0.66, dinosaur())),
  )),
  shop: drawListTile('#B5E08A', group(
    at(-26, -24, 1, solid('M-26 -2Q-34 -44 0 -44Q34 -44 26 -2Z', '#FF5F5F', firm) + stroke('M0 -42Q2 -56 12 -60', '#7A5A3A', 5)),
    at(28, -32, 1, solid(box(-20, -52, 40, 60, 6), '#FFFFFF', firm) + flat(box(-20, -30, 40, 18), '#4FA8F0')),
    at(66, -22, 1, solid('M-16 0Q-22 -30 0 -58Q22 -30 16 0Z', '#FF9A3C', firm)),
    at(0, 8, 1, shoppingCart),
  )),
  schulte: drawListTile('#A9B8F5', group(
    solid(box(-96, -96, 192, 192, 20), '#FFFFFF', firm),
    ...[5, 1, 8, 3, 9, 6, 7, 2, 4].map((value, i) => {
      // The column is the remainder of `i` and the row is the quotient. The value 6 has index 5,
      // so it is in column 2 of row 1, at 58, 0. Cells are 52 wide with a step of 58, which leaves
      // gaps of 6.
      const [x, y] = [-58 + i % 3 * 58, -58 + Math.floor(i / 3) * 58]
      // Steps of 2 through five colours give the rows 0 2 4, 1 3 0 and 2 4 1, so cells that touch,
      // even at a corner, differ in colour.
      return group(
        flat(box(x - 26, y - 26, 52, 52, 10), lighter(rainbow[i * 2 % 5]!, 0.25)),
        digit(value, x, y, 36, palette.ink),
      )
    }),
  )),
}

/**
 * Only the keys change here: `diaoyu` becomes `classroom/game_skill/game_ic_diaoyu.png`, and the
 * drawing is passed on as it is.
 */
export const tiles = Object.fromEntries(Object.entries(tilesByName).map(([name, picture]) => [`classroom/game_skill/game_ic_${name}.png`, picture]))
