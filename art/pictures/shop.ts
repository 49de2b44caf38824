/** Pictures of the game 记忆超市 (memory supermarket): the shop, its shelf and the shopping lists. */
import { palette } from '@/config/palette'
import { mediumStyle } from './shared/cards'
import { createDrawing } from './shared/drawing'
import { drawGameTitle, drawOutlinedText, drawTextButton, iconButtons } from './shared/gameControls'
import { backgroundHeight, backgroundWidth } from './shared/landscape'
import { drawShape, fillPath, fillWithGradient, getEllipsePath, getRectanglePath, joinElements, placeAt, strokePath } from './shared/svg'
import { getTextPath } from './shared/textPath'
import { createTextureAtlas } from './shared/textureAtlas'

/** Draws a wall with a striped cloth roof at the top, and a floor. */
function drawShopHall() {
  // A sixteenth of the width, so that the 16 stripes of the roof end exactly at the right edge.
  const stripeWidth = backgroundWidth / 16
  return joinElements(
    fillWithGradient(getRectanglePath(0, 0, backgroundWidth, backgroundHeight), ['#FFF1D6', '#FFE3BC']),
    ...Array.from({ length: 17 }, (_, i) => fillPath(getRectanglePath(i * stripeWidth - 30, 120, 4, 860), '#F5D3A4', 0.5)),
    fillPath(getRectanglePath(0, 990, backgroundWidth, 170), '#D9B48A'),
    ...Array.from({ length: 13 }, (_, i) => strokePath(`M${i * 170} 990L${(i - 6) * 210 + 1020} 1152`, '#C99F72', 4)),
    strokePath(`M0 990H${backgroundWidth}`, '#B98A5A', 8),
    fillPath(getRectanglePath(0, 108, backgroundWidth, 22), palette.ink, 0.12),
    ...Array.from({ length: 16 }, (_, i) => drawShape(
      `M${i * stripeWidth} -20H${(i + 1) * stripeWidth}V76A${stripeWidth / 2} 40 0 0 1 ${i * stripeWidth} 76Z`,
      i % 2 ? '#FFFDF4' : '#FF7A6B',
      { line: 3, shade: 8, light: 0 },
    )),
  )
}

/**
 * The boards are 270 apart and 26 high. Each shadow starts 20 below the top of its board and is
 * painted first, so only its lowest 14 units show. The boards are 8 wider than the back panel on
 * both sides.
 */
const shelf = createDrawing(1040, 900, joinElements(
  drawShape(getRectanglePath(20, 20, 1000, 860, 34), '#D99A5B', { line: 6, shade: 15, light: 8 }),
  fillPath(getRectanglePath(48, 48, 944, 802, 20), '#FFE9C4'),
  ...[258, 528, 798].map(y => fillPath(getRectanglePath(48, y + 20, 944, 20), palette.ink, 0.14) + drawShape(getRectanglePath(40, y, 960, 26, 8), '#C98446', mediumStyle)),
))

/**
 * The shadow has the size of the paper but lies 12 lower, and still ends 8 above the lower edge of
 * the drawing. The title is centred for any width, but its height and font size are fixed.
 */
function drawShoppingList(paperWidth: number, paperHeight: number) {
  return joinElements(
    fillPath(getRectanglePath(14, 26, paperWidth - 28, paperHeight - 34, 40), palette.ink, 0.2),
    drawShape(getRectanglePath(14, 14, paperWidth - 28, paperHeight - 34, 40), '#FFFDF4', { line: 5, shade: 9, light: 0 }),
    drawOutlinedText('选购清单', paperWidth / 2, 106, 72, '#FF8A4C', 10),
  )
}

/**
 * The keys inside an atlas become its frame names, so renaming one also changes the JSON list. The
 * texts are converted while this module loads, and `getTextPath` throws if the font lacks a
 * character. In the second atlas, list, shelf and basket need 860 + 1040 + 660 plus two gaps =
 * 2564, more than the sheet width of 2048, so they can't share a row.
 */
export const shop = {
  'shop/bg.jpg': createDrawing(backgroundWidth, backgroundHeight, drawShopHall(), 1920 / backgroundWidth),
  ...createTextureAtlas('shop/img/a0', {
    ...iconButtons,
    title: drawGameTitle('记忆超市', '#8A5BD6'),
    counter: createDrawing(1300, 640, joinElements(
      drawShape(getRectanglePath(20, 20, 1260, 590, 60), '#D99A5B', { line: 6, shade: 15, light: 8 }),
      fillPath(getRectanglePath(52, 52, 1196, 522, 38), '#FFFDF4'),
      ...[250, 650, 1050].map(x => fillPath(getTextPath('最快用时', x, 446, 44, 4), palette.ink)),
    )),
    primary: drawTextButton('初级', '#62C95A', 340),
    intermediate: drawTextButton('中级', '#FFB52E', 340),
    advanced: drawTextButton('高级', '#FF7A5C', 340),
  }),
  // A separate atlas, because these large pictures aren't needed before the child starts the game.
  ...createTextureAtlas('shop/img/a1', {
    list: createDrawing(860, 900, drawShoppingList(860, 900)),
    shelf,
    basket: createDrawing(660, 800, drawShoppingList(660, 800)),
    done: drawTextButton('确定', '#FF8A4C', 290),
    again: drawTextButton('重选', '#4FB8F0', 290),
    less: createDrawing(72, 72, placeAt(36, 35, 1, joinElements(drawShape(getEllipsePath(0, 0, 29), '#FF7A5C', mediumStyle), strokePath('M-12 0H12', '#FFFFFF', 9)))),
  }),
}
