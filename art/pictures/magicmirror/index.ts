/** Pictures of the game 找不同 (spot the difference): a gallery wall, and the scenes that hang on the wall. */
import type { Drawing, Made } from '../kit/drawing'
import { palette } from '@/config/palette'
import { animals } from '../kit/animals'
import { atlas } from '../kit/atlas'
import { coin } from '../kit/cards'
import { darker } from '../kit/colour'
import { digit } from '../kit/digits'
import { drawing } from '../kit/drawing'
import { letters, signs, tile, title } from '../kit/game'
import { at, blend, box, ellipse, flat, group, solid, star, stroke } from '../kit/shape'
import { lettering } from '../kit/text'
import { draw, sceneFiles, side } from './scene'
import { scenes } from './scenes'

const [width, height] = [1920, 1080]
const [violet, gold] = ['#8E6AD8', '#FFC93C']

const galleryWall = group(
  blend(box(0, 0, width, height), ['#E6DAFB', '#CDB8F3']),
  ...Array.from({ length: 16 }, (_, i) => flat(box(i * 120 + 30, 0, 60, height), '#FFFFFF', 0.16)),
  flat(box(0, 962, width, 118), '#E3B27C'),
  flat(box(0, 1000, width, 4) + box(0, 1040, width, 4), '#C98F55', 0.6),
  flat(box(0, 946, width, 18), '#FFF9EC'),
  flat(box(0, 964, width, 5), '#B98A5A', 0.5),
)

/** Draws a frame around a square picture. The upper left corner of the picture is at `x`, `y`. */
function drawPictureFrame(x: number, y: number, size: number, frameWidth: number) {
  const getFramePath = (dx: number, dy: number) => box(x - frameWidth + dx, y - frameWidth + dy, size + 2 * frameWidth, size + 2 * frameWidth, frameWidth)
  return flat(getFramePath(5, 9), '#5A3A8A', 0.25) + solid(getFramePath(0, 0), gold, { line: 3, shade: frameWidth / 3, light: frameWidth / 5 })
}

/** Draws a cat for the start screen. The screen shows two cats with different bow ties, which explains the game. */
function drawCatPicture(bowTieColour: string) {
  return drawing(400, 400, group(
    drawPictureFrame(40, 36, 320, 24),
    blend(box(40, 36, 320, 320), ['#C9F0FB', '#8ED0F5']),
    at(200, 186, 1.5, animals.cat),
    at(200, 314, 1.9, solid('M0 0L-26 -15V15ZM0 0L26 -15V15Z', bowTieColour, { line: 2, shade: 4, light: 2 }) + solid(ellipse(0, 0, 7), darker(bowTieColour, 0.1), { line: 2, shade: 2, light: 0 })),
  ))
}

function drawLevelTile(name: string, colour: string, differenceCount: number) {
  return tile(name, colour, group(
    digit(differenceCount, -78, 0, 112, palette.ink),
    flat(lettering('处不同', 38, 20, 54, 2), palette.ink),
  ))
}
function drawDifferenceCount(differenceCount: number) {
  return drawing(900, 110, group(
    letters('每张图有', 190, 74, 54, violet, 4),
    coin(356, 55, 38, gold, digit(differenceCount, 0, 0, 50, palette.ink)),
    letters('处不相同的地方!', 606, 74, 54, violet, 4),
  ))
}

const sceneNames = Object.keys(scenes)
const thumbnailSize = 300

/** Draws a small framed picture of a scene, for the screen on which the child selects a scene. */
function drawSceneThumbnail(name: string, i: number) {
  const frameWidth = 12
  return group(
    flat(box(i * thumbnailSize, 0, thumbnailSize, thumbnailSize), darker(gold, 0.1)),
    flat(box(i * thumbnailSize + 3, 3, thumbnailSize - 6, thumbnailSize - 6), gold),
    `<svg x="${i * thumbnailSize + frameWidth}" y="${frameWidth}" width="${thumbnailSize - 2 * frameWidth}" height="${thumbnailSize - 2 * frameWidth}" viewBox="0 0 ${side} ${side}">${draw(scenes[name]!, 'usual').parts}</svg>`,
  )
}

export const magicmirror: Record<string, Drawing | Made | string> = {
  'magicmirror/img/gallery.jpg': drawing(width, height, galleryWall),
  'magicmirror/img/pair.jpg': drawing(width, height, group(galleryWall, drawPictureFrame(150, 140, side, 8), drawPictureFrame(970, 140, side, 8))),
  'magicmirror/img/scenes.jpg': drawing(thumbnailSize * sceneNames.length, thumbnailSize, sceneNames.map(drawSceneThumbnail).join('')),
  'magicmirror/img/scenes.jpg.json': JSON.stringify({ frames: Object.fromEntries(sceneNames.map((name, i) =>
    [`scene_${name}`, { frame: { x: i * thumbnailSize, y: 0, w: thumbnailSize, h: thumbnailSize } }])) }),
  ...Object.assign({}, ...sceneNames.map(name => sceneFiles(`magicmirror/gamescene/scene_${name}`, scenes[name]!))),
  ...atlas('magicmirror/img/a0', {
    ...signs,
    title: title('找不同', violet),
    cat: drawCatPicture('#FF5F5F'),
    otherCat: drawCatPicture('#4FB8F0'),
    primary: drawLevelTile('初级', '#C8EBA0', 3),
    intermediate: drawLevelTile('中级', '#FFE08A', 5),
    advanced: drawLevelTile('高级', '#F7B5A5', 8),
    advice: drawing(1200, 100, letters('认真观察两张图, 然后在右边点击不一样的地方', 600, 68, 48, violet, 4)),
    count_primary: drawDifferenceCount(3),
    count_intermediate: drawDifferenceCount(5),
    count_advanced: drawDifferenceCount(8),
    found: drawing(120, 120, stroke(ellipse(60, 60, 48), '#FFFFFF', 18) + stroke(ellipse(60, 60, 48), '#F5333F', 10)),
    spark: drawing(48, 48, flat(star(24, 25, 22), '#FFFFFF')),
  }),
}
