/** Pictures of the game 图形编码 (picture code): shapes with faces, and a board in a forest. */
import { drawFox, drawHedgehog } from './shared/animalsAndObjects'
import { mediumStyle } from './shared/cards'
import { createDrawing } from './shared/drawing'
import { drawFace } from './shared/face'
import { drawGameTitle, drawTextButton, iconButtons } from './shared/gameControls'
import { backgroundHeight, backgroundWidth, createRandomItems, drawCloud, drawLand, drawSky } from './shared/landscape'
import { drawBush, drawFlower, drawGrass, drawPineTree, drawRoundTree } from './shared/plants'
import { drawShape, fillPath, getEllipsePath, getRectanglePath, getStarPath, joinElements, placeAt, strokePath } from './shared/svg'
import { createTextureAtlas } from './shared/textureAtlas'

/**
 * Joins the layers of the forest from back to front, because SVG paints later elements over
 * earlier ones. `foregroundElements` come last and so stand in front of the grass too; without
 * them, as in `home.jpg`, only the landscape remains. Hills, clouds, trees and bushes have fixed
 * coordinates, while the scattered grass and flowers follow `backgroundWidth`.
 */
function drawForest(...foregroundElements: string[]) {
  // The remainders vary the row of 15 trees without chance: tree 1 stands at x 182 and y 627, has
  // the scale 2.4 and is a pine, while trees 0, 3, 6 and so on are round.
  return [
    drawSky('#A9C8F7', '#DCE6FB', '#FFF3E3', '#FFF3E3'),
    drawCloud(300, 150, 1.5),
    drawCloud(1180, 100, 1.2, 0.85),
    drawCloud(1800, 230, 1.8),
    drawLand([[0, 560], [400, 480], [900, 560], [1400, 490], [2048, 570]], 1152, '#BFDDB8'),
    ...Array.from({ length: 15 }, (_, i) => placeAt(40 + i * 142, 590 + (i * 37) % 40, 2 + (i * 7 % 5) * 0.2, i % 3 ? drawPineTree(i % 2 ? '#7DB893' : '#8CC6A0') : drawRoundTree('#9CCFA0'))),
    drawLand([[0, 760], [500, 700], [1000, 750], [1600, 690], [2048, 760]], 1152, '#A8D98A', '#82C46C'),
    placeAt(60, 1130, 4, drawBush('#74BB5E')),
    placeAt(1990, 1130, 4, drawBush('#74BB5E')),
    createRandomItems(8, 46, (random, i) => placeAt(random() * backgroundWidth, 860 + random() * 270, 1.2 + random(), i % 3 ? drawGrass('#70B85C') : drawFlower(['#FFFFFF', '#FFD43C', '#FF9DBB'][i % 2 + i % 3]!))).join(''),
    ...foregroundElements,
  ].join('')
}

/** In the game, which is 1920 wide, the white area of the board measures 1100 by 600. */
const board = placeAt(0, 0, backgroundWidth / 1920, joinElements(
  ...[560, 1400].map(x => drawShape(getRectanglePath(x - 17, 700, 34, 190, 8), '#B9824F', mediumStyle)),
  fillPath(getEllipsePath(980, 886, 560, 22), '#4A7A40', 0.25),
  drawShape(getRectanglePath(392, 104, 1176, 676, 40), '#D99A5B', { line: 5, shade: 14, light: 7 }),
  fillPath(getRectanglePath(430, 142, 1100, 600, 16), '#FFFDF4'),
  strokePath(getRectanglePath(430, 142, 1100, 600, 16), '#A8713C', 4, 0.5),
))

/**
 * `faceY` moves the face to where the shape has room for it. The triangle is only 91 wide at the
 * default height of 100, but about 124 wide at 130, so it passes 130.
 */
const drawShapeWithFace = (path: string, colour: string, faceY = 100) => createDrawing(210, 210, joinElements(drawShape(path, colour, { line: 5, shade: 14, light: 7 }), drawFace(105, faceY, 2.2)))

/**
 * The export must have the same name as the file and the id of the game, because `loadDrawings`
 * imports the file by the id and then reads the export by the same id. The names of the atlas
 * frames are what the rooms of the game refer to, so a renamed frame makes
 * `checkThatGamePicturesExist` throw. The factor `1920 / backgroundWidth` is the inverse of the
 * scale of `board`, so the numbers in `board` count in the units of the game.
 */
export const graphicscode = {
  'graphicscode/img/home.jpg': createDrawing(backgroundWidth, backgroundHeight, drawForest(), 1920 / backgroundWidth),
  'graphicscode/img/scene.jpg': createDrawing(backgroundWidth, backgroundHeight, drawForest(board, placeAt(220, 1010, 3.4, drawFox()), placeAt(1810, 880, 2.4, drawHedgehog())), 1920 / backgroundWidth),
  ...createTextureAtlas('graphicscode/img/a0', {
    ...iconButtons,
    title: drawGameTitle('图形编码', '#8E7BEA'),
    circle: drawShapeWithFace(getEllipsePath(105, 105, 88), '#FF7A5C'),
    square: drawShapeWithFace(getRectanglePath(20, 20, 170, 170, 26), '#FFC93C'),
    triangle: drawShapeWithFace('M105 16L196 184H14Z', '#62C95A', 130),
    star: drawShapeWithFace(getStarPath(105, 112, 100), '#B48BEF', 112),
    play: drawTextButton('开始游戏', '#FF8A4C', 520),
    start: drawTextButton('开始', '#FF8A4C', 280),
    primary: drawTextButton('初级', '#62C95A', 270),
    intermediate: drawTextButton('中级', '#FFB52E', 270),
    advanced: drawTextButton('高级', '#FF7A5C', 270),
    halo: createDrawing(200, 200, fillPath(getEllipsePath(100, 100, 96), '#FFE27A') + strokePath(getEllipsePath(100, 100, 93), '#FFB52E', 7)),
    equals: createDrawing(70, 50, strokePath('M9 13H61M9 37H61', '#FFFFFF', 11)),
    ground: createDrawing(92, 76, drawShape(getRectanglePath(5, 5, 82, 66, 20), '#4A6FB5', mediumStyle)),
  }),
}
