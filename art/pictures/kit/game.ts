/** Draws the titles, buttons and icons that several games use. */
import type { Drawing } from './drawing'
import { palette } from '@/config/palette'
import { firm } from './cards'
import { lighter, outline } from './colour'
import { drawing } from './drawing'
import { at, box, ellipse, flat, group, heart, solid, stroke } from './shape'
import { lettering } from './text'

/** Draws white text with a thick coloured border. */
export function letters(text: string, x: number, y: number, fontSize: number, borderColour: string, letterSpacing = 0): string {
  // The outline is made once and used for all three layers, so that they match exactly.
  const path = lettering(text, x, y, fontSize, letterSpacing)
  // The widest, dark stroke is moved down, so it shows only below the border. At font size 170 it
  // extends 20.4 beyond the letters and is moved by about 6: at the top 14.4 remain, hidden by the
  // border's 17, and at the bottom 26.4 stick out. The white letters come last and cover the inner
  // halves of both strokes.
  return group(
    at(0, fontSize * 0.035, 1, stroke(path, outline(borderColour), fontSize * 0.24)),
    stroke(path, borderColour, fontSize * 0.2),
    flat(path, '#FFFFFF'),
  )
}

export function title(text: string, borderColour: string): Drawing {
  // A full-width character takes 170 for the font size and 24 for the spacing, so 200 for each is
  // enough, and 60 leaves room for the border. Four characters give 860.
  const width = text.length * 200 + 60
  return drawing(width, 240, letters(text, width / 2, 180, 170, borderColour, 24))
}

/**
 * The width doesn't adapt to the text, so a longer text needs a larger `width`.
 */
export function choice(text: string, colour: string, width = 380): Drawing {
  // The corner radii are half the heights, which makes the ends round. The shadow ends at 156 and
  // the button at 144, so a strip of shadow shows below.
  return drawing(width, 160, group(
    flat(box(8, 16, width - 16, 140, 70), palette.ink, 0.2),
    solid(box(8, 6, width - 16, 138, 69), colour, { line: 5, shade: 12, light: 6 }),
    flat(ellipse(60, 46, 20, 11) + ellipse(92, 38, 6), '#FFFFFF', 0.6),
    letters(text, width / 2, 102, 76, outline(colour), 12),
  ))
}

function drawRoundButton(colour: string, icon: string) {
  // The centre is at 52, 50, so `icon` must be drawn around 0, 0. The shadow reaches down to 102
  // and just fits into the height of 104.
  return drawing(104, 104, at(52, 50, 1, group(
    flat(ellipse(0, 5, 47), palette.ink, 0.2),
    solid(ellipse(0, 0, 44), colour, firm),
    icon,
  )))
}

/**
 * The white line covers the middle of the dark one and leaves an edge of 3.5 on both sides, which
 * separates the icon from the button.
 */
const strokeWhiteLine = (path: string, buttonColour: string) => stroke(path, outline(buttonColour), 18) + stroke(path, '#FFFFFF', 11)
const musicNote = group(strokeWhiteLine('M-10 18V-18L20 -24V12', '#4FB8F0'), flat(ellipse(-18, 18, 11, 9) + ellipse(12, 12, 11, 9), '#FFFFFF'))

/**
 * The lines get the colour of their button a second time, to derive their dark edge from it.
 * Change both together.
 */
export const signs = {
  close: drawRoundButton('#FF7A5C', strokeWhiteLine('M-15 -15L15 15M15 -15L-15 15', '#FF7A5C')),
  back: drawRoundButton('#FFB52E', strokeWhiteLine('M19 0H-18M-3 -17L-20 0L-3 17', '#FFB52E')),
  music: drawRoundButton('#4FB8F0', musicNote),
  silence: drawRoundButton('#A9B4C4', group(musicNote, strokeWhiteLine('M-26 26L26 -26', '#A9B4C4'))),
}

const speakerBody = solid('M-30 -11H-17L0 -26V26L-17 11H-30Z', '#FFFFFF', firm)

/**
 * The waves extend the body to the right, to about x 35, so `soundOn` moves the whole to the left,
 * while `sound` moves the body alone to the right.
 */
export const speaker = group(speakerBody, stroke('M12 -13Q22 0 12 13M24 -22Q40 0 24 22', '#FFFFFF', 7))

/** The button that reads a question aloud. It shows `soundOn` while the question is being read. */
export const readers = {
  sound: drawRoundButton('#62C95A', at(13, 0, 0.95, speakerBody)),
  soundOn: drawRoundButton('#FF9A3C', at(-4, 0, 0.85, speaker)),
}

export const life = drawing(76, 76, solid(heart(38, 38, 64), '#FF5247', { line: 4, shade: 8, light: 4 }))

/** Draws a tile that the child taps to choose a game or a game mode. The name is below the picture. */
export function tile(name: string, colour: string, picture: string, width = 320, height = 290): Drawing {
  // `height / 2 - 37` is the middle of the coloured area: at a height of 290 the area reaches from
  // 22 to 194, and the picture is centred at 108. The picture must be drawn around 0, 0 and isn't
  // cut off at the edge of the area.
  return drawing(width, height, group(
    flat(box(10, 20, width - 20, height - 28, 40), palette.ink, 0.2),
    solid(box(10, 8, width - 20, height - 28, 40), '#FFFFFF', { line: 6, shade: 8, light: 0 }),
    flat(box(24, 22, width - 48, height - 118, 28), lighter(colour, 0.35)),
    at(width / 2, height / 2 - 37, 1, picture),
    flat(lettering(name, width / 2, height - 42, 52, 8), palette.ink),
  ))
}
