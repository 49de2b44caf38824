/** Pictures of the game 图形编码 (graphic code): shapes with faces, and a board in a forest clearing. */
import { atlas } from './kit/atlas'
import { firm } from './kit/cards'
import { fox, hedgehog } from './kit/creatures'
import { drawing } from './kit/drawing'
import { face } from './kit/face'
import { choice, signs, title } from './kit/game'
import { cloud, height, land, scatter, sky, width } from './kit/nature'
import { bush, flower, grass, pine, roundTree } from './kit/plants'
import { at, box, ellipse, flat, group, solid, star, stroke } from './kit/shape'

function drawClearing(...foregroundElements: string[]) {
  return [
    sky('#A9C8F7', '#DCE6FB', '#FFF3E3', '#FFF3E3'),
    cloud(300, 150, 1.5),
    cloud(1180, 100, 1.2, 0.85),
    cloud(1800, 230, 1.8),
    land([[0, 560], [400, 480], [900, 560], [1400, 490], [2048, 570]], 1152, '#BFDDB8'),
    ...Array.from({ length: 15 }, (_, i) => at(40 + i * 142, 590 + (i * 37) % 40, 2 + (i * 7 % 5) * 0.2, i % 3 ? pine(i % 2 ? '#7DB893' : '#8CC6A0') : roundTree('#9CCFA0'))),
    land([[0, 760], [500, 700], [1000, 750], [1600, 690], [2048, 760]], 1152, '#A8D98A', '#82C46C'),
    at(60, 1130, 4, bush('#74BB5E')),
    at(1990, 1130, 4, bush('#74BB5E')),
    scatter(8, 46, (random, i) => at(random() * width, 860 + random() * 270, 1.2 + random(), i % 3 ? grass('#70B85C') : flower(['#FFFFFF', '#FFD43C', '#FF9DBB'][i % 2 + i % 3]!))).join(''),
    ...foregroundElements,
  ].join('')
}

/** In the game, which is 1920 wide, the white area of the board measures 1100 by 600. */
const board = at(0, 0, width / 1920, group(
  ...[560, 1400].map(x => solid(box(x - 17, 700, 34, 190, 8), '#B9824F', firm)),
  flat(ellipse(980, 886, 560, 22), '#4A7A40', 0.25),
  solid(box(392, 104, 1176, 676, 40), '#D99A5B', { line: 5, shade: 14, light: 7 }),
  flat(box(430, 142, 1100, 600, 16), '#FFFDF4'),
  stroke(box(430, 142, 1100, 600, 16), '#A8713C', 4, 0.5),
))

const drawShapeWithFace = (path: string, colour: string, faceY = 100) => drawing(210, 210, group(solid(path, colour, { line: 5, shade: 14, light: 7 }), face(105, faceY, 2.2)))

export const graphicscode = {
  'graphicscode/img/home.jpg': drawing(width, height, drawClearing(), 1920 / width),
  'graphicscode/img/scene.jpg': drawing(width, height, drawClearing(board, at(220, 1010, 3.4, fox()), at(1810, 880, 2.4, hedgehog())), 1920 / width),
  ...atlas('graphicscode/img/a0', {
    ...signs,
    title: title('图形编码', '#8E7BEA'),
    circle: drawShapeWithFace(ellipse(105, 105, 88), '#FF7A5C'),
    square: drawShapeWithFace(box(20, 20, 170, 170, 26), '#FFC93C'),
    triangle: drawShapeWithFace('M105 16L196 184H14Z', '#62C95A', 130),
    star: drawShapeWithFace(star(105, 112, 100), '#B48BEF', 112),
    play: choice('开始游戏', '#FF8A4C', 520),
    start: choice('开始', '#FF8A4C', 280),
    primary: choice('初级', '#62C95A', 270),
    intermediate: choice('中级', '#FFB52E', 270),
    advanced: choice('高级', '#FF7A5C', 270),
    halo: drawing(200, 200, flat(ellipse(100, 100, 96), '#FFE27A') + stroke(ellipse(100, 100, 93), '#FFB52E', 7)),
    equals: drawing(70, 50, stroke('M9 13H61M9 37H61', '#FFFFFF', 11)),
    ground: drawing(92, 76, solid(box(5, 5, 82, 66, 20), '#4A6FB5', firm)),
  }),
}
