/** Pictures of the card game 翻翻乐: a meadow for the start screen, and a picnic cloth on which the cards lie. */
import { palette } from '@/config/palette'
import { animals } from './kit/animals'
import { atlas } from './kit/atlas'
import { firm } from './kit/cards'
import { drawing } from './kit/drawing'
import { choice, signs, speaker, tile, title } from './kit/game'
import { butterfly, cloud, height, house, land, scatter, sky, sun, width } from './kit/nature'
import { bush, flower, grass, roundTree, tulip } from './kit/plants'
import { at, box, flat, group, solid, stroke } from './kit/shape'
import { lettering } from './kit/text'

const flowerColours = ['#FF8FB0', '#FFD43C', '#FFFFFF', '#FF9A5C', '#B48BEF']

function drawMeadow() {
  return [
    sky('#8ED8F5', '#CFF0F8', '#FFF8DC', '#FFF8DC'),
    sun(1640, 190, 70),
    cloud(330, 190, 1.9),
    cloud(1230, 110, 1.2, 0.85),
    cloud(1800, 400, 1.5),
    land([[0, 600], [360, 520], [760, 610], [1240, 560], [1650, 500], [2048, 590]], 1152, '#BFE6A0'),
    ...[120, 210, 330, 1520, 1610, 1730, 1900].map((x, i) => at(x, 590 - (i % 3) * 14, 1.3 + (i % 2) * 0.4, roundTree(['#8CCB74', '#A3D68A', '#7CC087'][i % 3]!))),
    at(520, 610, 1.5, house({ wall: '#FFF1D0', roof: '#FF8A6B' })),
    land([[0, 780], [420, 700], [950, 770], [1500, 710], [2048, 790]], 1152, '#A5DB82', '#86C968'),
    scatter(11, 60, (random, i) => at(random() * width, 830 + random() * 300, 1.2 + random() * 1.1, i % 3 ? grass('#74BB5E') : i % 2 ? flower(flowerColours[i % 5]!) : tulip(flowerColours[i % 5]!))).join(''),
    at(880, 520, 2, butterfly('#FF9DBB'), 20),
    at(1400, 640, 1.6, butterfly('#FFC93C'), -15),
  ].join('')
}

/** Draws a picnic cloth on the grass. Its colours are pale, so that the cards on the cloth are easy to see. */
function drawPicnicCloth() {
  const [left, top, cellSize] = [40, 36, 82]
  const [columnCount, rowCount] = [24, 13]
  const cells = Array.from({ length: columnCount * rowCount }, (_, i) => [i % columnCount, Math.floor(i / columnCount)] as const)
  const getChecksPath = (oddCoordinateCount: number) => cells.filter(([x, y]) => x % 2 + y % 2 === oddCoordinateCount).map(([x, y]) => box(left + x * cellSize, top + y * cellSize, cellSize, cellSize)).join('')
  return [
    flat(box(0, 0, width, height), '#8FD070'),
    scatter(5, 150, (random, i) => {
      const edgePosition = random()
      const [x, y] = i % 2 ? [edgePosition * width, i % 4 > 1 ? 30 : height - 2] : [i % 4 ? 14 : width - 14, edgePosition * height]
      return at(x, y, 1 + random() * 0.7, i % 5 ? grass('#6DB858') : flower(flowerColours[i % 4]!))
    }).join(''),
    flat(box(left - 12, top - 2, columnCount * cellSize + 24, rowCount * cellSize + 26, 40), '#4A7A40', 0.35),
    flat(box(left - 14, top - 14, columnCount * cellSize + 28, rowCount * cellSize + 28, 40), '#FFF9E8'),
    flat(getChecksPath(1), '#FFE3D3'),
    flat(getChecksPath(2), '#FFCDBB'),
    stroke(box(left - 2, top - 2, columnCount * cellSize + 4, rowCount * cellSize + 4, 30), '#FFFFFF', 5, 0.9),
  ].join('')
}

const drawTiltedCard = (x: number, degrees: number, colour: string, elements: string) => at(x, 0, 1, solid(box(-48, -66, 96, 132, 16), colour, firm) + elements, degrees)
const catCard = drawTiltedCard(-52, -8, '#A9DFF8', at(0, 4, 0.46, animals.cat))

const drawBushes = (colour: string) => drawing(460, 250, group(at(140, 245, 2.9, bush(colour)), at(330, 245, 2.7, bush(colour)), at(235, 248, 3.1, bush(colour))))
const drawAnimalHead = (name: keyof typeof animals) => drawing(300, 300, at(150, 160, 1.55, animals[name]))

export const flop = {
  'flop/img/home.jpg': drawing(width, height, drawMeadow(), 1920 / width),
  'flop/img/scene.jpg': drawing(width, height, drawPicnicCloth(), 1920 / width),
  ...atlas('flop/img/a0', {
    ...signs,
    title: title('翻翻乐', '#FF8A4C'),
    cat: drawAnimalHead('cat'),
    frog: drawAnimalHead('frog'),
    bush: drawBushes('#74BB5E'),
    picture: tile('图片', '#A9DFF8', catCard + drawTiltedCard(52, 8, '#A9DFF8', at(0, 4, 0.46, animals.cat))),
    word: tile('文字', '#FFE08A', catCard + drawTiltedCard(52, 8, '#FFE08A', flat(lettering('猫', 0, 26, 70), palette.ink))),
    sound: tile('声音', '#F7C0D4', catCard + drawTiltedCard(52, 8, '#F7A8C4', speaker)),
    primary: choice('初级', '#62C95A'),
    intermediate: choice('中级', '#FFB52E'),
    advanced: choice('高级', '#FF7A5C'),
  }),
}
