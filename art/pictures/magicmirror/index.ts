/** Pictures of the game 找不同 (spot the difference): a gallery wall, and the scenes that hang on the wall. */
import type { DeferredFile, Drawing } from '../shared/drawing'
import { palette } from '@/config/palette'
import { animalHeads } from '../shared/animalHeads'
import { drawCircleWithContent } from '../shared/cards'
import { darkenColour } from '../shared/colour'
import { drawDigit } from '../shared/digits'
import { createDrawing } from '../shared/drawing'
import { drawGameTile, drawGameTitle, drawOutlinedText, iconButtons } from '../shared/gameControls'
import { drawShape, fillPath, fillWithGradient, getEllipsePath, getRectanglePath, getStarPath, joinElements, placeAt, strokePath } from '../shared/svg'
import { getTextPath } from '../shared/textPath'
import { createTextureAtlas } from '../shared/textureAtlas'
import { createSceneFiles, drawScene, sceneSize } from './scene'
import { scenes } from './scenes'

/**
 * Size of the wall pictures. The stripes and the floor of galleryWall are fitted to these numbers:
 * 16 stripes of 120 make 1920, and the floor starts at 962 and is 118 high.
 */
const [width, height] = [1920, 1080]
const [violet, gold] = ['#8E6AD8', '#FFC93C']

/**
 * The stripes run over the full height and the floor is painted over their lower ends. The
 * skirting board follows the floor, because it covers the seam at 962.
 */
const galleryWall = joinElements(
  fillWithGradient(getRectanglePath(0, 0, width, height), ['#E6DAFB', '#CDB8F3']),
  ...Array.from({ length: 16 }, (_, i) => fillPath(getRectanglePath(i * 120 + 30, 0, 60, height), '#FFFFFF', 0.16)),
  fillPath(getRectanglePath(0, 962, width, 118), '#E3B27C'),
  fillPath(getRectanglePath(0, 1000, width, 4) + getRectanglePath(0, 1040, width, 4), '#C98F55', 0.6),
  fillPath(getRectanglePath(0, 946, width, 18), '#FFF9EC'),
  fillPath(getRectanglePath(0, 964, width, 5), '#B98A5A', 0.5),
)

/** Draws a frame around a square picture. The upper left corner of the picture is at `x`, `y`. */
function drawPictureFrame(x: number, y: number, size: number, frameWidth: number) {
  // The frame lies outside the picture, with `frameWidth` on every side. For a picture of 320 at
  // (40, 36) and a width of 24, the outline starts at (16, 12) and is 368 wide. dx and dy only
  // shift the shadow.
  const getFramePath = (dx: number, dy: number) => getRectanglePath(x - frameWidth + dx, y - frameWidth + dy, size + 2 * frameWidth, size + 2 * frameWidth, frameWidth)
  // This is a filled square and not a ring, so the picture has to be drawn after it. Shade and
  // light grow with the width of the frame: 8 and 4.8 for a width of 24.
  return fillPath(getFramePath(5, 9), '#5A3A8A', 0.25) + drawShape(getFramePath(0, 0), gold, { line: 3, shade: frameWidth / 3, light: frameWidth / 5 })
}

/** Draws a cat for the start screen. The screen shows two cats with different bow ties, which explains the game. */
function drawCatPicture(bowTieColour: string) {
  // With its shadow the frame reaches 389, so it fits in the 400 by 400 drawing. The knot comes
  // after the two triangles, to cover the point where they meet.
  return createDrawing(400, 400, joinElements(
    drawPictureFrame(40, 36, 320, 24),
    fillWithGradient(getRectanglePath(40, 36, 320, 320), ['#C9F0FB', '#8ED0F5']),
    placeAt(200, 186, 1.5, animalHeads.cat),
    placeAt(200, 314, 1.9, drawShape('M0 0L-26 -15V15ZM0 0L26 -15V15Z', bowTieColour, { line: 2, shade: 4, light: 2 }) + drawShape(getEllipsePath(0, 0, 7), darkenColour(bowTieColour, 0.1), { line: 2, shade: 2, light: 0 })),
  ))
}

/**
 * The counts passed here, 3, 5 and 8, must equal those passed to drawDifferenceCount for the same
 * level; nothing links the two.
 */
function drawLevelTile(name: string, colour: string, differenceCount: number) {
  return drawGameTile(name, colour, joinElements(
    drawDigit(differenceCount, -78, 0, 112, palette.ink),
    fillPath(getTextPath('处不同', 38, 20, 54, 2), palette.ink),
  ))
}
function drawDifferenceCount(differenceCount: number) {
  // The number in the circle stands in the middle of a sentence that says how many places differ
  // in each picture. The gap between the texts is fixed, so a longer text needs new positions.
  return createDrawing(900, 110, joinElements(
    drawOutlinedText('每张图有', 190, 74, 54, violet, 4),
    drawCircleWithContent(356, 55, 38, gold, drawDigit(differenceCount, 0, 0, 50, palette.ink)),
    drawOutlinedText('处不相同的地方!', 606, 74, 54, violet, 4),
  ))
}

/**
 * The order of these names sets the column of each thumbnail. The picture and its JSON both use
 * the index in this one array, which keeps them in step when a scene is added.
 */
const sceneNames = Object.keys(scenes)
/**
 * Size of a whole tile, frame included.
 */
const thumbnailSize = 300

/** Draws a small framed picture of a scene, for the screen on which the child selects a scene. */
function drawSceneThumbnail(name: string, i: number) {
  const frameWidth = 12
  // The inner svg scales the scene to 276 by 276 units through its viewBox. It also cuts off what
  // sticks out of the scene, such as the harbour wall that starts at x -10, which would otherwise
  // run over the frame. For i = 1 the tile starts at x 300 and the scene at 312.
  return joinElements(
    fillPath(getRectanglePath(i * thumbnailSize, 0, thumbnailSize, thumbnailSize), darkenColour(gold, 0.1)),
    fillPath(getRectanglePath(i * thumbnailSize + 3, 3, thumbnailSize - 6, thumbnailSize - 6), gold),
    `<svg x="${i * thumbnailSize + frameWidth}" y="${frameWidth}" width="${thumbnailSize - 2 * frameWidth}" height="${thumbnailSize - 2 * frameWidth}" viewBox="0 0 ${sceneSize} ${sceneSize}">${drawScene(scenes[name]!, 'original').elements}</svg>`,
  )
}

/**
 * Maps each file path to its content; JSON is stored as text. The frames in scenes.jpg.json must
 * match the layout of drawSceneThumbnail. The spreads add the files of each scene and of the
 * atlas, and an equal path further down would replace an earlier one.
 */
export const magicmirror: Record<string, Drawing | DeferredFile | string> = {
  'magicmirror/img/gallery.jpg': createDrawing(width, height, galleryWall),
  'magicmirror/img/pair.jpg': createDrawing(width, height, joinElements(galleryWall, drawPictureFrame(150, 140, sceneSize, 8), drawPictureFrame(970, 140, sceneSize, 8))),
  'magicmirror/img/scenes.jpg': createDrawing(thumbnailSize * sceneNames.length, thumbnailSize, sceneNames.map(drawSceneThumbnail).join('')),
  'magicmirror/img/scenes.jpg.json': JSON.stringify({ frames: Object.fromEntries(sceneNames.map((name, i) =>
    [`scene_${name}`, { frame: { x: i * thumbnailSize, y: 0, w: thumbnailSize, h: thumbnailSize } }])) }),
  ...Object.assign({}, ...sceneNames.map(name => createSceneFiles(`magicmirror/gamescene/scene_${name}`, scenes[name]!))),
  ...createTextureAtlas('magicmirror/img/a0', {
    ...iconButtons,
    title: drawGameTitle('找不同', violet),
    cat: drawCatPicture('#FF5F5F'),
    otherCat: drawCatPicture('#4FB8F0'),
    primary: drawLevelTile('初级', '#C8EBA0', 3),
    intermediate: drawLevelTile('中级', '#FFE08A', 5),
    advanced: drawLevelTile('高级', '#F7B5A5', 8),
    advice: createDrawing(1200, 100, drawOutlinedText('认真观察两张图, 然后在右边点击不一样的地方', 600, 68, 48, violet, 4)),
    count_primary: drawDifferenceCount(3),
    count_intermediate: drawDifferenceCount(5),
    count_advanced: drawDifferenceCount(8),
    found: createDrawing(120, 120, strokePath(getEllipsePath(60, 60, 48), '#FFFFFF', 18) + strokePath(getEllipsePath(60, 60, 48), '#F5333F', 10)),
    spark: createDrawing(48, 48, fillPath(getStarPath(24, 25, 22), '#FFFFFF')),
  }),
}
