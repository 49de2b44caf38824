/** Pictures of 翻翻乐 (pairs game): a meadow for the start screen, and a picnic cloth on which the cards lie. */
import { palette } from '@/config/palette'
import { animalHeads } from './shared/animalHeads'
import { mediumStyle } from './shared/cards'
import { createDrawing } from './shared/drawing'
import { drawGameTile, drawGameTitle, drawTextButton, iconButtons, speakerIcon } from './shared/gameControls'
import { backgroundHeight, backgroundWidth, createRandomItems, drawButterfly, drawCloud, drawHouse, drawLand, drawSky, drawSun } from './shared/landscape'
import { drawBush, drawFlower, drawGrass, drawRoundTree, drawTulip } from './shared/plants'
import { drawShape, fillPath, getRectanglePath, joinElements, placeAt, strokePath } from './shared/svg'
import { getTextPath } from './shared/textPath'
import { createTextureAtlas } from './shared/textureAtlas'

const flowerColours = ['#FF8FB0', '#FFD43C', '#FFFFFF', '#FF9A5C', '#B48BEF']

function drawMeadow() {
  return [
    drawSky('#8ED8F5', '#CFF0F8', '#FFF8DC', '#FFF8DC'),
    drawSun(1640, 190, 70),
    drawCloud(330, 190, 1.9),
    drawCloud(1230, 110, 1.2, 0.85),
    drawCloud(1800, 400, 1.5),
    drawLand([[0, 600], [360, 520], [760, 610], [1240, 560], [1650, 500], [2048, 590]], 1152, '#BFE6A0'),
    ...[120, 210, 330, 1520, 1610, 1730, 1900].map((x, i) => placeAt(x, 590 - (i % 3) * 14, 1.3 + (i % 2) * 0.4, drawRoundTree(['#8CCB74', '#A3D68A', '#7CC087'][i % 3]!))),
    placeAt(520, 610, 1.5, drawHouse({ wallColour: '#FFF1D0', roofColour: '#FF8A6B' })),
    drawLand([[0, 780], [420, 700], [950, 770], [1500, 710], [2048, 790]], 1152, '#A5DB82', '#86C968'),
    createRandomItems(11, 60, (random, i) => placeAt(random() * backgroundWidth, 830 + random() * 300, 1.2 + random() * 1.1, i % 3 ? drawGrass('#74BB5E') : i % 2 ? drawFlower(flowerColours[i % 5]!) : drawTulip(flowerColours[i % 5]!))).join(''),
    placeAt(880, 520, 2, drawButterfly('#FF9DBB'), 20),
    placeAt(1400, 640, 1.6, drawButterfly('#FFC93C'), -15),
  ].join('')
}

/** Draws a picnic cloth on the grass. Its colours are pale, so that the cards on the cloth are easy to see. */
function drawPicnicCloth() {
  const [left, top, cellSize] = [40, 36, 82]
  const [columnCount, rowCount] = [24, 13]
  const cells = Array.from({ length: columnCount * rowCount }, (_, i) => [i % columnCount, Math.floor(i / columnCount)] as const)
  const getChecksPath = (oddCoordinateCount: number) => cells.filter(([x, y]) => x % 2 + y % 2 === oddCoordinateCount).map(([x, y]) => getRectanglePath(left + x * cellSize, top + y * cellSize, cellSize, cellSize)).join('')
  return [
    fillPath(getRectanglePath(0, 0, backgroundWidth, backgroundHeight), '#8FD070'),
    createRandomItems(5, 150, (random, i) => {
      const edgePosition = random()
      const [x, y] = i % 2 ? [edgePosition * backgroundWidth, i % 4 > 1 ? 30 : backgroundHeight - 2] : [i % 4 ? 14 : backgroundWidth - 14, edgePosition * backgroundHeight]
      return placeAt(x, y, 1 + random() * 0.7, i % 5 ? drawGrass('#6DB858') : drawFlower(flowerColours[i % 4]!))
    }).join(''),
    fillPath(getRectanglePath(left - 12, top - 2, columnCount * cellSize + 24, rowCount * cellSize + 26, 40), '#4A7A40', 0.35),
    fillPath(getRectanglePath(left - 14, top - 14, columnCount * cellSize + 28, rowCount * cellSize + 28, 40), '#FFF9E8'),
    fillPath(getChecksPath(1), '#FFE3D3'),
    fillPath(getChecksPath(2), '#FFCDBB'),
    strokePath(getRectanglePath(left - 2, top - 2, columnCount * cellSize + 4, rowCount * cellSize + 4, 30), '#FFFFFF', 5, 0.9),
  ].join('')
}

const drawTiltedCard = (x: number, degrees: number, colour: string, elements: string) => placeAt(x, 0, 1, drawShape(getRectanglePath(-48, -66, 96, 132, 16), colour, mediumStyle) + elements, degrees)
const catCard = drawTiltedCard(-52, -8, '#A9DFF8', placeAt(0, 4, 0.46, animalHeads.cat))

const drawBushes = (colour: string) => createDrawing(460, 250, joinElements(placeAt(140, 245, 2.9, drawBush(colour)), placeAt(330, 245, 2.7, drawBush(colour)), placeAt(235, 248, 3.1, drawBush(colour))))
const drawAnimalHead = (name: keyof typeof animalHeads) => createDrawing(300, 300, placeAt(150, 160, 1.55, animalHeads[name]))

export const flop = {
  'flop/img/home.jpg': createDrawing(backgroundWidth, backgroundHeight, drawMeadow(), 1920 / backgroundWidth),
  'flop/img/scene.jpg': createDrawing(backgroundWidth, backgroundHeight, drawPicnicCloth(), 1920 / backgroundWidth),
  ...createTextureAtlas('flop/img/a0', {
    ...iconButtons,
    title: drawGameTitle('翻翻乐', '#FF8A4C'),
    cat: drawAnimalHead('cat'),
    frog: drawAnimalHead('frog'),
    bush: drawBushes('#74BB5E'),
    picture: drawGameTile('图片', '#A9DFF8', catCard + drawTiltedCard(52, 8, '#A9DFF8', placeAt(0, 4, 0.46, animalHeads.cat))),
    word: drawGameTile('文字', '#FFE08A', catCard + drawTiltedCard(52, 8, '#FFE08A', fillPath(getTextPath('猫', 0, 26, 70), palette.ink))),
    sound: drawGameTile('声音', '#F7C0D4', catCard + drawTiltedCard(52, 8, '#F7A8C4', speakerIcon)),
    primary: drawTextButton('初级', '#62C95A'),
    intermediate: drawTextButton('中级', '#FFB52E'),
    advanced: drawTextButton('高级', '#FF7A5C'),
  }),
}
