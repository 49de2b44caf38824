/** Pictures of the game 记忆超市 (memory supermarket): the shop, its shelf and the shopping lists. */
import { palette } from '@/config/palette'
import { atlas } from './kit/atlas'
import { firm } from './kit/cards'
import { drawing } from './kit/drawing'
import { choice, letters, signs, title } from './kit/game'
import { height, width } from './kit/nature'
import { at, blend, box, ellipse, flat, group, solid, stroke } from './kit/shape'
import { lettering } from './kit/text'

/** Draws a wall with an awning at the top, and a floor. */
function drawShopHall() {
  const stripeWidth = width / 16
  return group(
    blend(box(0, 0, width, height), ['#FFF1D6', '#FFE3BC']),
    ...Array.from({ length: 17 }, (_, i) => flat(box(i * stripeWidth - 30, 120, 4, 860), '#F5D3A4', 0.5)),
    flat(box(0, 990, width, 170), '#D9B48A'),
    ...Array.from({ length: 13 }, (_, i) => stroke(`M${i * 170} 990L${(i - 6) * 210 + 1020} 1152`, '#C99F72', 4)),
    stroke(`M0 990H${width}`, '#B98A5A', 8),
    flat(box(0, 108, width, 22), palette.ink, 0.12),
    ...Array.from({ length: 16 }, (_, i) => solid(
      `M${i * stripeWidth} -20H${(i + 1) * stripeWidth}V76A${stripeWidth / 2} 40 0 0 1 ${i * stripeWidth} 76Z`,
      i % 2 ? '#FFFDF4' : '#FF7A6B',
      { line: 3, shade: 8, light: 0 },
    )),
  )
}

const shelf = drawing(1040, 900, group(
  solid(box(20, 20, 1000, 860, 34), '#D99A5B', { line: 6, shade: 15, light: 8 }),
  flat(box(48, 48, 944, 802, 20), '#FFE9C4'),
  ...[258, 528, 798].map(y => flat(box(48, y + 20, 944, 20), palette.ink, 0.14) + solid(box(40, y, 960, 26, 8), '#C98446', firm)),
))

function drawShoppingList(paperWidth: number, paperHeight: number) {
  return group(
    flat(box(14, 26, paperWidth - 28, paperHeight - 34, 40), palette.ink, 0.2),
    solid(box(14, 14, paperWidth - 28, paperHeight - 34, 40), '#FFFDF4', { line: 5, shade: 9, light: 0 }),
    letters('选购清单', paperWidth / 2, 106, 72, '#FF8A4C', 10),
  )
}

export const shop = {
  'shop/bg.jpg': drawing(width, height, drawShopHall(), 1920 / width),
  ...atlas('shop/img/a0', {
    ...signs,
    title: title('记忆超市', '#8A5BD6'),
    counter: drawing(1300, 640, group(
      solid(box(20, 20, 1260, 590, 60), '#D99A5B', { line: 6, shade: 15, light: 8 }),
      flat(box(52, 52, 1196, 522, 38), '#FFFDF4'),
      ...[250, 650, 1050].map(x => flat(lettering('最快用时', x, 446, 44, 4), palette.ink)),
    )),
    primary: choice('初级', '#62C95A', 340),
    intermediate: choice('中级', '#FFB52E', 340),
    advanced: choice('高级', '#FF7A5C', 340),
  }),
  // A separate atlas, because these large pictures aren't needed before the child starts the game.
  ...atlas('shop/img/a1', {
    list: drawing(860, 900, drawShoppingList(860, 900)),
    shelf,
    basket: drawing(660, 800, drawShoppingList(660, 800)),
    done: choice('确定', '#FF8A4C', 290),
    again: choice('重选', '#4FB8F0', 290),
    less: drawing(72, 72, at(36, 35, 1, group(solid(ellipse(0, 0, 29), '#FF7A5C', firm), stroke('M-12 0H12', '#FFFFFF', 9)))),
  }),
}
