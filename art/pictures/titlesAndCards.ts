/** Backgrounds of titles and cards, the titles of the sign-in screens, and the privacy policy as a picture. */
import { palette } from '@/config/palette'
import { drawBead } from './shared/abacus'
import { darkenColour, getOutlineColour, lightenColour } from './shared/colour'
import { createDrawing } from './shared/drawing'
import { drawShape, fillPath, getEllipsePath, getRectanglePath, getStarPath, joinElements, mirrorElements, placeAt, strokePath } from './shared/svg'
import { getTextPath } from './shared/textPath'

/** Draws a ribbon with folded ends. The middle is empty, because the screen writes a brown title there. */
function drawRibbon(colour: string) {
  // This is the left end only. It reaches to x 92, under the band that starts at 54, so no gap can
  // show between them. The small dark triangle below the band is the shaded back of the fold.
  const ribbonEnd = joinElements(
    drawShape('M92 42H8L30 80L8 118H92Z', darkenColour(colour, 0.06), { line: 2.5, shade: 6, light: 2 }),
    fillPath('M55 98H93.5V119.5Z', darkenColour(colour, 0.32)),
  )
  // The mirrored end is moved by 454, the full width of the drawing, so its tip at x 8 lands at
  // 446. The band has to come after both ends to cover their inner edges. If the width changes,
  // change 454 and the right half of the band as well.
  return joinElements(
    ribbonEnd,
    placeAt(454, 0, 1, mirrorElements(ribbonEnd)),
    drawShape('M62 18Q227 6 392 18Q400 18 400 26V94Q400 102 392 102Q227 90 62 102Q54 102 54 94V26Q54 18 62 18Z', colour, { line: 3, shade: 8, light: 4 }),
    strokePath('M70 30Q227 18 384 30M70 88Q227 76 384 88', lightenColour(colour, 0.6), 3, 0.9),
  )
}

/** Draws a wooden sign with leaves, for titles of up to eight characters. */
function drawWoodenSign() {
  // The three leaves grow from one point and are turned by -78, -40 and 0 degrees. They are joined
  // into one string because the same bunch is used again, mirrored, at the right end.
  const leaves = [-58, -20, 20].map((degrees, i) => placeAt(31, 60, 0.68, drawShape('M0 0Q-15 -20 0 -44Q15 -20 0 0Z', ['#6CC24A', '#8AD65E', '#6CC24A'][i]!, { line: 2, shade: 4, light: 2 }), degrees - 20)).join('')
  const plankPath = 'M34 20Q130 13 227 16Q330 12 420 20Q432 21 431 34L434 92Q434 106 420 107Q330 113 227 110Q120 114 34 107Q20 106 21 92L23 34Q22 21 34 20Z'
  // The leaves come last and cover the ends of the plank. The nails at 46 and 408 are equally far
  // from the middle at 227.
  return joinElements(
    drawShape(plankPath, '#FFC65C', { line: 3, shade: 8, light: 4 }),
    strokePath('M48 34Q140 28 200 31M300 95Q360 98 408 93', darkenColour('#FFC65C', 0.08), 3, 0.8),
    ...[46, 408].map(x => drawShape(getEllipsePath(x, 63, 6), '#E59B3C', { line: 1.6, shade: 3, light: 1 })),
    leaves,
    placeAt(454, 0, 1, mirrorElements(leaves)),
  )
}

/** A line of beads for the left side of a title. The beads get smaller away from the title. */
const beadLine = joinElements(
  strokePath('M6 20H150', '#E5B45C', 4),
  ...[[140, 30, '#FF9A4C'], [108, 25, '#FFCB3C'], [80, 20, '#6CC95A'], [57, 16, '#4FB8F0']].map(([x, width, colour]) => drawBead(x as number, 20, width as number, (width as number) * 0.72, colour as string, { line: 1.2 })),
)

/** Draws a white card with a yellow frame. The card covers most of the screen. */
function drawCardFrame(width: number, height: number) {
  // The layers are painted from back to front, and each ends higher than the one before. For a
  // height of 986 they end at 982, 974, 971, 963 and 956. The 8 between the two yellows stays
  // visible as a darker lower edge. Insets and corner radii are fixed, so cards of both sizes get
  // a frame of the same thickness.
  return joinElements(
    fillPath(getRectanglePath(8, 12, width - 16, height - 16, 46), '#7A4A20', 0.16),
    fillPath(getRectanglePath(4, 4, width - 8, height - 16, 46), getOutlineColour(palette.chosen)),
    fillPath(getRectanglePath(7, 7, width - 14, height - 22, 43), '#FFD84A'),
    fillPath(getRectanglePath(7, 7, width - 14, height - 30, 43), '#FFE27A'),
    fillPath(getRectanglePath(20, 20, width - 40, height - 50, 32), '#FFFFFF'),
  )
}

function drawLogo(width: number, text: string, fontSize: number) {
  // The text is centred across the width. Its y moves down with the font size, to 64.42 for size
  // 66, which keeps the characters around y 40, where the beads are arranged too.
  const textPath = getTextPath(text, width / 2, 40 + fontSize * 0.37, fontSize, fontSize / 12)
  // The first two colours are for the beads on the left and the last two for those on the right,
  // through `i + 2`. A third pair of beads would need six colours and a larger offset.
  const colours = ['#FF8A4C', '#35B8E0', '#62C95A', '#A97BEB']
  // The same path is painted three times. A stroke spreads to both sides, so the widths 13 and 8
  // reach 6.5 and 4 beyond the characters and leave a dark rim of 2.5. The fill has to come last,
  // or the strokes would cover the ink.
  return joinElements(
    strokePath(textPath, getOutlineColour('#FFC93C'), 13),
    strokePath(textPath, '#FFE27A', 8),
    fillPath(textPath, palette.ink),
    ...[[26, 20, -18], [54, 60, 12]].map(([x, y, degrees], i) => placeAt(x!, y!, 1, drawBead(0, 0, 42, 21, colours[i]!, { line: 1.6 }), degrees) + placeAt(width - x!, y!, 1, drawBead(0, 0, 42, 21, colours[i + 2]!, { line: 1.6 }), -degrees!)),
    drawShape(getStarPath(66, 20, 8) + getStarPath(width - 66, 20, 8), '#FFCB1F', { line: 1.4, shade: 2, light: 1 }),
  )
}

// Without a title, because the dialog that shows this text has its own title.
const policyLines = [
  '我们只保存练习需要的内容：账号、姓名、头像、答题记录和成绩。',
  '这些内容只给你自己、你的老师和你的学校看，用来布置和批改作业。',
  '登录过的账号和密码加密后留在这台设备上，可以随时删除。',
  '拍照、选图和分享只在你点按按钮以后才会进行。',
  '想查看、更正或删除自己的内容，请和家长一起告诉老师。',
]
/**
 * The colours are matched to `policyLines` by index, so a new line needs a new colour. It needs a
 * taller page too: the fifth line is at 75 + 4 * 132 = 603, and a sixth would be at 735, below the
 * page of 680.
 */
const policyColours = ['#FFB84A', '#8CD65A', '#6FC3F7', '#FF9C8A', '#C3A6F0']
/**
 * The white rectangle is needed because the page is stored as a JPEG, which has no transparency.
 * Within each line, y 0 is the centre of the numbered circle.
 */
const policyPage = joinElements(
  fillPath(getRectanglePath(0, 0, 1530, 680), '#FFFFFF'),
  ...policyLines.map((line, i) => placeAt(0, 75 + i * 132, 1, joinElements(
    drawShape(getEllipsePath(80, 0, 38), policyColours[i]!, { line: 3, shade: 7 }),
    fillPath(getTextPath(String(i + 1), 80, 16, 46), palette.ink),
    fillPath(getTextPath(line, 150, 15, 42, 2, 'start'), palette.inkOnWhite),
  ))),
)

/**
 * Two file names share this drawing, so a change to the sign shows in both.
 */
const woodenSign = createDrawing(454, 127, drawWoodenSign(), 1.5)

/**
 * The keys are the paths of the pictures. The right bead line is the left one mirrored and moved
 * by its width of 160: the largest bead goes from x 140 to x 20, so it is next to the title on
 * that side too. The card is drawn anew for each size instead of being stretched.
 */
export const titlesAndCards = {
  'MyWork_title_bg.png': createDrawing(454, 127, drawRibbon('#FFB84A'), 1.5),
  'OneLessonOnePractice_title_bg.png': woodenSign,
  'student/OneLessonOnePractice/OneLessonOnePractice_title_bg.png': woodenSign,
  'TitleDecoration_line_left.png': createDrawing(160, 40, beadLine, 2),
  'TitleDecoration_line_right.png': createDrawing(160, 40, placeAt(160, 0, 1, mirrorElements(beadLine)), 2),
  'bg_card.png': createDrawing(1734, 986, drawCardFrame(1734, 986)),
  'twins/bg_card.png': createDrawing(1500, 620, drawCardFrame(1500, 620)),
  'policy/policy_content.jpg': createDrawing(1530, 680, policyPage),
  'student/logo_title.png': createDrawing(508, 80, drawLogo(508, '珠心算练习', 66), 2),
  'teacher/logo_title.png': createDrawing(454, 77, drawLogo(454, '珠心算教师端', 49), 2),
}
