/** Draws the titles, buttons and icons that several games use. */
import type { Drawing } from './drawing'
import { palette } from '@/config/palette'
import { mediumStyle } from './cards'
import { getOutlineColour, lightenColour } from './colour'
import { createDrawing } from './drawing'
import { drawShape, fillPath, getEllipsePath, getHeartPath, getRectanglePath, joinElements, placeAt, strokePath } from './svg'
import { getTextPath } from './textPath'

/** Draws white text with a thick coloured border. */
export function drawOutlinedText(text: string, x: number, y: number, fontSize: number, borderColour: string, letterSpacing = 0): string {
  const path = getTextPath(text, x, y, fontSize, letterSpacing)
  // The strokes are centred on the letter edges, so half of each width lies outside. At size 170,
  // the border shows 17 units and the outline 20.4; moving the outline down by 5.95 makes it look
  // like a shadow below the letters.
  return joinElements(
    placeAt(0, fontSize * 0.035, 1, strokePath(path, getOutlineColour(borderColour), fontSize * 0.24)),
    strokePath(path, borderColour, fontSize * 0.2),
    fillPath(path, '#FFFFFF'),
  )
}

export function drawGameTitle(text: string, borderColour: string): Drawing {
  // The width follows the number of characters, not their real shapes: 5 characters give 1060
  // units.
  const width = text.length * 200 + 60
  return createDrawing(width, 240, drawOutlinedText(text, width / 2, 180, 170, borderColour, 24))
}

export function drawTextButton(text: string, colour: string, width = 380): Drawing {
  // Font size and highlights don't change with `width`, so a longer text needs a larger `width`
  // from the caller. The shadow ends at y = 156 and the button's outline at 149, so a strip of
  // shadow stays visible below.
  return createDrawing(width, 160, joinElements(
    fillPath(getRectanglePath(8, 16, width - 16, 140, 70), palette.ink, 0.2),
    drawShape(getRectanglePath(8, 6, width - 16, 138, 69), colour, { line: 5, shade: 12, light: 6 }),
    fillPath(getEllipsePath(60, 46, 20, 11) + getEllipsePath(92, 38, 6), '#FFFFFF', 0.6),
    drawOutlinedText(text, width / 2, 102, 76, getOutlineColour(colour), 12),
  ))
}

function drawRoundButton(colour: string, icon: string) {
  // Moves 0, 0 to the middle of the button, so `icon` must be centred on 0, 0.
  return createDrawing(104, 104, placeAt(52, 50, 1, joinElements(
    fillPath(getEllipsePath(0, 5, 47), palette.ink, 0.2),
    drawShape(getEllipsePath(0, 0, 44), colour, mediumStyle),
    icon,
  )))
}

const strokeWhiteLine = (path: string, buttonColour: string) => strokePath(path, getOutlineColour(buttonColour), 18) + strokePath(path, '#FFFFFF', 11)
/**
 * The music and silence buttons share this note, so its outline comes from #4FB8F0 on both.
 */
const musicNote = joinElements(strokeWhiteLine('M-10 18V-18L20 -24V12', '#4FB8F0'), fillPath(getEllipsePath(-18, 18, 11, 9) + getEllipsePath(12, 12, 11, 9), '#FFFFFF'))

export const iconButtons = {
  close: drawRoundButton('#FF7A5C', strokeWhiteLine('M-15 -15L15 15M15 -15L-15 15', '#FF7A5C')),
  back: drawRoundButton('#FFB52E', strokeWhiteLine('M19 0H-18M-3 -17L-20 0L-3 17', '#FFB52E')),
  music: drawRoundButton('#4FB8F0', musicNote),
  silence: drawRoundButton('#A9B4C4', joinElements(musicNote, strokeWhiteLine('M-26 26L26 -26', '#A9B4C4'))),
}

/**
 * Lies between x = -30 and 0, left of the centre. The offsets in `readAloudButtons` balance this:
 * 13 for the body alone, -4 when the sound waves fill the right side.
 */
const speakerBody = drawShape('M-30 -11H-17L0 -26V26L-17 11H-30Z', '#FFFFFF', mediumStyle)

export const speakerIcon = joinElements(speakerBody, strokePath('M12 -13Q22 0 12 13M24 -22Q40 0 24 22', '#FFFFFF', 7))

/** The button that reads a question aloud. It shows `soundOn` while the question is being read. */
export const readAloudButtons = {
  sound: drawRoundButton('#62C95A', placeAt(13, 0, 0.95, speakerBody)),
  soundOn: drawRoundButton('#FF9A3C', placeAt(-4, 0, 0.85, speakerIcon)),
}

/**
 * The heart is 66.6 wide and its outline adds 4 on each side, which just fits into 76.
 */
export const lifeIcon = createDrawing(76, 76, drawShape(getHeartPath(38, 38, 64), '#FF5247', { line: 4, shade: 8, light: 4 }))

/** Draws a tile that the child taps to choose a game or a game mode. The name is below the picture. */
export function drawGameTile(name: string, colour: string, picture: string, width = 320, height = 290): Drawing {
  // The picture's centre, `height / 2 - 37`, is the middle of the coloured panel: for height 290,
  // the panel goes from 22 to 194 and the centre is 108. The picture isn't clipped, so it must be
  // centred on 0, 0 and fit the panel.
  return createDrawing(width, height, joinElements(
    fillPath(getRectanglePath(10, 20, width - 20, height - 28, 40), palette.ink, 0.2),
    drawShape(getRectanglePath(10, 8, width - 20, height - 28, 40), '#FFFFFF', { line: 6, shade: 8, light: 0 }),
    fillPath(getRectanglePath(24, 22, width - 48, height - 118, 28), lightenColour(colour, 0.35)),
    placeAt(width / 2, height / 2 - 37, 1, picture),
    fillPath(getTextPath(name, width / 2, height - 42, 52, 8), palette.ink),
  ))
}
