/** Buttons, icons and the pictures of the progress bar. */
import { palette } from '@/config/palette'
import { darkenColour, getOutlineColour, lightenColour } from './shared/colour'
import { createDrawing } from './shared/drawing'
import { drawFace } from './shared/face'
import { drawShape, fillPath, getEllipsePath, getHeartPath, getRectanglePath, getStarPath, joinElements, placeAt, strokePath } from './shared/svg'

/**
 * The line and the shading grow with the radius, so small and large buttons look alike: radius 26
 * gives a line of 2. The centre is at 0, 0, and the caller moves the circle into place.
 */
const drawButtonCircle = (radius: number, colour: string) => drawShape(getEllipsePath(0, 0, radius), colour, { line: radius / 13, shade: radius / 6, light: radius / 12 })

/**
 * The symbol's path must be drawn around 0, 0, because the circle and the symbol are moved to the
 * middle of the picture together.
 */
function drawRoundButton(size: number, colour: string, path: string, lineWidth = size / 9) {
  const halfSize = size / 2
  // The circle takes 90 percent of the half size, so a button of 60 has a radius of 27 and a
  // margin of 3. The symbol is stroked twice, first 1.7 times as wide in the outline colour: a
  // line of 6 lies on one of 10.2, which leaves a rim of 2.1. With the strokes in the other order,
  // the white symbol would be hidden.
  return createDrawing(size, size, placeAt(halfSize, halfSize, 1, joinElements(
    drawButtonCircle(halfSize * 0.9, colour),
    strokePath(path, getOutlineColour(colour), lineWidth * 1.7),
    strokePath(path, '#FFFFFF', lineWidth),
  )), 2)
}

/**
 * Two diagonals through 0, 0. The value must be positive, since a minus sign is written in front
 * of it: 7 gives M-7 -7L7 7M7 -7L-7 7.
 */
const getCrossPath = (halfSize: number) => `M${-halfSize} ${-halfSize}L${halfSize} ${halfSize}M${halfSize} ${-halfSize}L${-halfSize} ${halfSize}`
/**
 * The speaker ends at x -4, which leaves the right half of the button for the sound waves or the
 * cross. Those are appended to this string, so the whole symbol is one path with one line width.
 */
const speakerPath = 'M-26 -7H-17L-4 -18V18L-17 7H-26Z'
/**
 * Made once, because two paths in the export show the same arrow.
 */
const backArrow = drawRoundButton(60, '#FFB52E', 'M11 0H-12M-2 -11L-13 0L-2 11', 6)

function drawStarIcon(colour: string) {
  // The same star is drawn twice: its outline is 9 wide, and the second one covers the inner 5
  // with the star's own colour, which leaves a visible rim of 2. The round joins soften the
  // points. The light and the dark facet meet at 30, 32, the centre of the star, so they have to
  // move with it.
  return createDrawing(60, 60, `<path d="${getStarPath(30, 32, 23)}" fill="${colour}" stroke="${getOutlineColour(colour)}" stroke-width="9" stroke-linejoin="round"/><path d="${getStarPath(30, 32, 23)}" fill="${colour}" stroke="${colour}" stroke-width="5" stroke-linejoin="round"/>${
    fillPath('M30 32L8 25L24 23L30 7Z', lightenColour(colour, 0.45), 0.9)}${fillPath('M30 32L52 25L40 36L44 51Z', darkenColour(colour, 0.1), 0.8)}`, 2)
}

/**
 * Gives the solid and the hollow heart the same field of 54 by 54, so that one can replace the
 * other without a jump.
 */
const drawHeartIcon = (elements: string) => createDrawing(54, 54, elements, 2)
/**
 * The colour alone tells the two ticks apart; the white tick and the size are the same for both.
 */
const drawTickIcon = (colour: string) => drawRoundButton(44, colour, 'M-9 1L-3 7L9 -6', 5)

function drawClockIcon(colour: string) {
  // The clock consists of strokes without a fill, so the background shows through the dial. The
  // hands are one line that bends near the centre of the circle.
  return createDrawing(43.31, 40.53, joinElements(
    strokePath(getEllipsePath(21.6, 21, 15.5), colour, 3.6),
    strokePath('M21.6 12V21.5L28 25', colour, 3.4),
    strokePath('M8 7L12.5 3.5M35.2 7L30.7 3.5', colour, 3.4),
  ), 2.4)
}

/**
 * The path uses the picture's own coordinates. Its points lie between y 4 and y 15, because the
 * line is 5 wide and needs 2.5 of room on either side within the height of 19.
 */
const drawArrowIcon = (path: string, colour: string) => createDrawing(35, 19, strokePath(path, colour, 5), 2.4)

/**
 * The shackle runs down to y 42 and the body starts at y 38, so the body, drawn later, hides the
 * ends of the shackle. The wider line beneath it leaves a rim of 3. The keyhole joins a circle and
 * a wedge in one path.
 */
const lock = joinElements(
  strokePath('M28 42V28Q28 12 44 12Q60 12 60 28V42', getOutlineColour('#C7CEDB'), 15),
  strokePath('M28 42V28Q28 12 44 12Q60 12 60 28V42', '#DCE2EC', 9),
  drawShape(getRectanglePath(14, 38, 60, 44, 12), '#FFC93C', { line: 3, shade: 7, light: 3 }),
  fillPath(`${getEllipsePath(44, 56, 6.5)}M41 58H47L49 71H39Z`, '#8A5A2A'),
)

/**
 * The pencil is drawn upright around 0, 0 with its point down, then turned by 45 degrees in the
 * middle of the 34 by 34 picture, so the point ends at the bottom left. The lead starts at y 11.5,
 * where the tip is about 4 wide, and so it meets the slanted sides. The pink end is drawn after
 * the body to cover its top.
 */
const pencil = placeAt(17, 17, 1, joinElements(
  drawShape('M-4.5 -15H4.5V7L0 15L-4.5 7Z', palette.acts, { line: 1.6, shade: 3, light: 1.4 }),
  fillPath('M-4.5 7H4.5L0 15Z', '#FFE3C2'),
  fillPath('M-2 11.5H2L0 15Z', palette.ink),
  fillPath(getRectanglePath(-4.5, -15, 9, 5, 1.5), '#FF8FA3'),
), 45)

// The head is on the right, because the caterpillar crawls to the right along the progress bar.
const caterpillar = joinElements(
  ...[26, 48, 70].map((x, i) => drawShape(getEllipsePath(x, 50 + i % 2 * 4, 21), i % 2 ? '#8CD65A' : '#74C94E', { line: 2, shade: 5, light: 2 })),
  strokePath('M86 18Q82 6 74 6M104 18Q108 6 116 6', '#4E8F38', 3.4),
  fillPath(getEllipsePath(73, 6, 4) + getEllipsePath(117, 6, 4), '#FF6B57'),
  drawShape(getEllipsePath(95, 42, 30), '#9BE065', { line: 2, shade: 6, light: 3 }),
  drawFace(98, 42, 1.05),
)

// Background of the progress bar. The picture is repeated, so its stripes must continue at every edge.
const stripes = joinElements(fillPath(getRectanglePath(0, 0, 56, 56), '#FFE08A'), fillPath('M0 0H28L0 28ZM56 0V28L28 56H0Z', '#FFD05C'))

/**
 * The play and stop buttons build their circle themselves, because their symbols are filled shapes
 * and drawRoundButton can only stroke a path. The play triangle reaches from -13 to 26: two of its
 * corners are on the left and one on the right, so its centre of gravity is close to 0. The
 * variants of the ticks, stars, clocks and arrows differ in colour and share their form.
 */
export const buttonsAndIcons = {
  'arrow-left-circle.png': backArrow,
  'student/arrow-left-circle.png': backArrow,
  'classroom/zhifayanshi_skill/zhifayanshi_set_ic_close.png': drawRoundButton(45, '#FF7A5C', getCrossPath(7), 5),
  'zhifayanshi_set_ic_close.png': drawRoundButton(45, '#FF7A5C', getCrossPath(7), 5),
  'classroom/close.png': drawRoundButton(80, '#FF7A5C', getCrossPath(13), 9),
  'classroom/sound.png': drawRoundButton(80, '#4FB8F0', `${speakerPath}M9 -11Q18 0 9 11M17 -18Q31 0 17 18`, 5.5),
  'classroom/silent.png': drawRoundButton(80, '#B5BCC9', `${speakerPath}M10 -8L24 8M24 -8L10 8`, 5.5),
  'classroom/basic_skill/basic_btn_play.png': createDrawing(100, 100, placeAt(50, 50, 1, joinElements(
    drawButtonCircle(44, '#3DC45A'),
    drawShape('M-13 -21Q-13 -26 -8 -23L22 -4Q26 0 22 4L-8 23Q-13 26 -13 21Z', '#FFFFFF', { line: 3, shade: 5, light: 0 }),
  )), 2),
  'classroom/basic_skill/basic_btn_stop.png': createDrawing(100, 100, placeAt(50, 50, 1, joinElements(
    drawButtonCircle(44, palette.acts),
    drawShape(getRectanglePath(-19, -21, 14, 42, 5), '#FFFFFF', { line: 3, shade: 4, light: 0 }),
    drawShape(getRectanglePath(5, -21, 14, 42, 5), '#FFFFFF', { line: 3, shade: 4, light: 0 }),
  )), 2),
  'classroom/basic_skill/basic_bg_progress.png': createDrawing(56, 56, stripes),
  'classroom/basic_skill/basic_ic_progressHead.png': createDrawing(130, 80, caterpillar, 2),
  'tick_sel.png': drawTickIcon(palette.right),
  'tick_nor.png': drawTickIcon('#C3C7CE'),
  'star.png': drawStarIcon('#FFCB1F'),
  'star_gray.png': drawStarIcon('#C9CDD4'),
  'lock.png': createDrawing(88, 88, lock, 2),
  'edit.png': createDrawing(34, 34, pencil, 2.5),
  'replace.png': createDrawing(40, 40, joinElements(
    strokePath('M6 12H31M24 5L32 12L24 19', palette.ink, 4.5),
    strokePath('M34 28H9M16 21L8 28L16 35', palette.ink, 4.5),
  ), 2),
  'student/love_solid.png': drawHeartIcon(joinElements(
    drawShape(getHeartPath(27, 30, 45), '#FF4F5E', { line: 2.4, shade: 5, light: 2 }),
    fillPath(getEllipsePath(16, 20, 4.5, 3.4), '#FFFFFF', 0.85),
  )),
  'student/love_hollow.png': drawHeartIcon(`<path d="${getHeartPath(27, 30, 43)}" fill="#FFFFFF" fill-opacity="0.35" stroke="#B9BFCC" stroke-width="4.5" stroke-linejoin="round"/>`),
  'student/pull_ic.png': createDrawing(59, 59, placeAt(29.5, 29.5, 1, joinElements(drawButtonCircle(26, '#FFB52E'), strokePath('M-11 -5L0 7L11 -5', palette.ink, 6))), 2),
  'student/time.png': drawClockIcon('#FFFFFF'),
  'student/time_light.png': drawClockIcon(palette.night),
  'student/zizhuchuti_skill/zizhuchuti_btn_down.png': drawArrowIcon('M5 4L17.5 15L30 4', '#FFFFFF'),
  'student/zizhuchuti_skill/zizhuchuti_btn_down_light.png': drawArrowIcon('M5 4L17.5 15L30 4', palette.night),
  'student/zizhuchuti_skill/zizhuchuti_btn_up.png': drawArrowIcon('M5 15L17.5 4L30 15', '#FFFFFF'),
  'student/zizhuchuti_skill/zizhuchuti_btn_up_light.png': drawArrowIcon('M5 15L17.5 4L30 15', palette.night),
}
