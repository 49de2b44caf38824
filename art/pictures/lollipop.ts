/** Pictures of the game 找珍珠 (find the pearl): shells with and without a pearl, and the level buttons. */
import { palette } from '@/config/palette'
import { drawSeashell } from './gameListTiles'
import { lightenColour } from './shared/colour'
import { drawDigit } from './shared/digits'
import { createDrawing } from './shared/drawing'
import { drawGameTitle, drawTextButton, iconButtons } from './shared/gameControls'
import { drawShape, fillPath, getEllipsePath, getRectanglePath, joinElements, placeAt, strokePath } from './shared/svg'
import { createTextureAtlas } from './shared/textureAtlas'

/**
 * One colour for every eight levels, from easy to hard. The 24 levels in the atlas below need
 * exactly these three entries.
 */
const difficultyColours = ['#5CD0B3', '#FFC24A', '#FF8A7A']

/** Draws a level button as a bubble. Its colour shows the difficulty: levels 1 to 8, 9 to 16, or 17 to 24. */
function drawLevelButton(levelNumber: number) {
  // Levels count from 1, so 1 is subtracted first: level 8 gives 0 and level 9 gives 1. Level 25
  // would give 3, for which there is no colour, and the exclamation mark would hide that from the
  // type check.
  const colour = difficultyColours[Math.floor((levelNumber - 1) / 8)]!
  const digits = [...String(levelNumber)].map(Number)
  // The digits are centred around x = 80 with 42 between them. One digit stands at 80, and the two
  // digits of level 17 stand at 59 and 101.
  return createDrawing(160, 160, joinElements(
    fillPath(getEllipsePath(80, 86, 70), '#1F5F8A', 0.25),
    drawShape(getEllipsePath(80, 78, 70), colour, { line: 5, shade: 12, light: 6 }),
    fillPath(getEllipsePath(80, 78, 52), lightenColour(colour, 0.75)),
    fillPath(getEllipsePath(46, 40, 13, 8), '#FFFFFF', 0.8),
    ...digits.map((digitValue, i) => drawDigit(digitValue, 80 + (i - (digits.length - 1) / 2) * 42, 79, 60, palette.ink)),
  ))
}

/**
 * The same bubble as a level button, but grey and without a number, so one picture serves all
 * locked levels. The shackle is drawn before the body of the lock, which hides its lower ends.
 */
const lockedLevelButton = createDrawing(160, 160, joinElements(
  fillPath(getEllipsePath(80, 86, 70), '#1F5F8A', 0.25),
  drawShape(getEllipsePath(80, 78, 70), '#B9C8D8', { line: 5, shade: 12, light: 6 }),
  fillPath(getEllipsePath(46, 40, 13, 8), '#FFFFFF', 0.8),
  strokePath('M62 74V58Q62 40 80 40Q98 40 98 58V74', '#7C8CA2', 11),
  drawShape(getRectanglePath(51, 70, 58, 46, 11), '#F2B84B', { line: 3, shade: 8, light: 3 }),
  fillPath(getEllipsePath(80, 89, 7) + getRectanglePath(77, 90, 6, 15, 3), palette.ink),
))

/**
 * drawSeashell takes the two flags in the opposite order, isOpen first.
 */
const drawShellPicture = (hasPearl: boolean, isOpen: boolean) => createDrawing(440, 440, placeAt(220, 300, 4, drawSeashell(0, 0, isOpen, hasPearl)))

/**
 * The icon buttons come first, so a later entry with the same name would replace one of them. The
 * level names count from 1, from level1 to level24.
 */
export const lollipop = createTextureAtlas('lollipop/img/a0', {
  ...iconButtons,
  title: drawGameTitle('找珍珠', '#FF8FB0'),
  play: drawTextButton('开始游戏', '#FF8A4C', 520),
  locked: lockedLevelButton,
  closed: drawShellPicture(false, false),
  empty: drawShellPicture(false, true),
  pearl: drawShellPicture(true, true),
  ...Object.fromEntries(Array.from({ length: 24 }, (_, i) => [`level${i + 1}`, drawLevelButton(i + 1)])),
})
