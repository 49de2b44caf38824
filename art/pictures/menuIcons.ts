/** Icons of the side menus. */
import { palette } from '@/config/palette'
import { drawToyAbacus } from './shared/abacus'
import { darkenColour } from './shared/colour'
import { createDrawing } from './shared/drawing'
import { getGearPath, paperPlanePath } from './shared/iconPaths'
import { drawPersonHead, people } from './shared/people'
import { drawShape, fillPath, getEllipsePath, getRectanglePath, getStarPath, joinElements, placeAt, strokePath } from './shared/svg'

/**
 * The usual style for the main shapes. Small parts pass smaller numbers of their own, since a line
 * of 3 would swallow much of a notebook ring that is only 7 units high.
 */
const iconStyle = { line: 3, shade: 7, light: 3 }

// Icons of the student menu, which is yellow
const notebook = joinElements(
  drawShape(getRectanglePath(22, 12, 66, 78, 10), '#4FA8F0', iconStyle),
  drawShape(getRectanglePath(32, 20, 48, 62, 5), '#FFFFFF', { line: 0, shade: 5, light: 0 }),
  strokePath('M42 34H70M42 46H70M42 58H60', '#9CCBF2', 5),
  ...[26, 44, 62, 78].map(y => drawShape(getRectanglePath(14, y - 5, 17, 7, 3.5), '#E9EEF7', { line: 2, shade: 2, light: 0 })),
  placeAt(75, 61, 0.95, joinElements(
    drawShape('M-7 -36H7V12L0 27L-7 12Z', '#FF8A4C', iconStyle),
    fillPath('M-7 12H7L0 27Z', '#FFE3C2'),
    fillPath('M-3 20H3L0 27Z', palette.ink),
    drawShape(getRectanglePath(-7, -40, 14, 9, 3), '#FF8FA3', { line: 0, shade: 3, light: 0 }),
  ), 30),
)

/**
 * Later elements lie over earlier ones, so the winding path comes after the hill. The pole is
 * stroked twice along the same line: the dark stroke is 7 wide and the light one 4, which leaves a
 * dark edge of 1.5 on each side.
 */
const challenge = joinElements(
  drawShape('M8 92Q14 52 36 46Q56 42 62 62Q84 58 94 92Q52 100 8 92Z', '#63C95A', iconStyle),
  strokePath('M52 90Q40 82 52 75Q62 68 44 58', '#F3F7C4', 6),
  strokePath('M42 50V10', darkenColour('#94654A', 0.2), 7),
  strokePath('M42 50V10', '#C08A62', 4),
  drawShape('M44 10Q58 4 68 12Q78 18 88 13L80 25L88 38Q76 42 66 36Q56 30 44 36Z', '#FF5A47', iconStyle),
  fillPath('M44 20Q58 14 68 21Q76 26 84 24L80 25L84 30Q74 32 66 27Q56 21 44 27Z', '#FFE27A'),
)

/**
 * The toy abacus is drawn in larger units of its own, so it is scaled by 0.53 and moved by 6, 4 to
 * fit the icon area of 104 by 100.
 */
const abacus = placeAt(6, 4, 0.53, drawToyAbacus([3, 7, 6], ['#FF6B57', '#35C3DC', '#62CB5E'], '#D98A45'))

/**
 * One closed outline makes the whole piece. It bulges out at the top up to y 8 and at the right to
 * x 96, and curves inwards at the bottom up to y 74 and at the left to x 28. Both eyes are joined
 * into one path, so a single fill paints them.
 */
const puzzle = joinElements(
  drawShape('M12 30Q12 24 18 24H36Q30 8 48 8Q66 8 60 24H74Q80 24 80 30V46Q96 40 96 58Q96 74 80 68V84Q80 90 74 90H58Q64 74 46 74Q30 74 36 90H18Q12 90 12 84V66Q28 72 28 57Q28 42 12 48Z', '#A97BEB', iconStyle),
  fillPath(getEllipsePath(40, 48, 4, 5) + getEllipsePath(62, 48, 4, 5), '#FFFFFF'),
  strokePath('M44 58Q51 65 58 58', '#FFFFFF', 4),
)

/**
 * The centre is a cream disc painted over the gear and not a hole, so no background shows through
 * it. The teacher menu uses this same icon.
 */
const settings = joinElements(
  drawShape(getGearPath(51, 52, 42), '#6F8FC7', iconStyle),
  drawShape(getEllipsePath(51, 52, 17), '#FFF8DC', { line: 3, shade: 4, light: 0 }),
)

// Icons of the teacher menu, which is also yellow
const home = joinElements(
  drawShape(getRectanglePath(22, 44, 60, 46, 8), '#FFF1D0', iconStyle),
  drawShape(getRectanglePath(43, 60, 19, 30, 7), '#C98A55', { line: 2, shade: 4, light: 1 }),
  drawShape('M47 13Q52 9 57 13L96 46Q100 56 90 56H14Q4 56 8 46Z', '#FF6B57', iconStyle),
)

/**
 * The scale of 2 also enlarges the strokes. A line of 1.5 therefore ends up 3 wide, like in the
 * other icons, and the white fold of 2.4 ends up 4.8 wide.
 */
const paperPlaneIcon = placeAt(4, 2, 2, drawShape(paperPlanePath, '#4FA8F0', { line: 1.5, shade: 4, light: 1.5 }) + strokePath('M14 29L36 13L22 32', '#FFFFFF', 2.4))

/**
 * The handle starts at 82, 82, about 18 units from the centre of the lens. That is inside the
 * rim's radius of 20, so the rim, drawn later, hides the start of the handle. The discs of radius
 * 20 and 15 leave a rim 5 wide.
 */
const student = joinElements(
  placeAt(-4, -6, 0.5, drawPersonHead(people.girl)),
  strokePath('M82 82L94 93', '#7A4A2C', 11),
  strokePath('M82 82L94 93', '#D98A45', 6),
  drawShape(getEllipsePath(70, 68, 20), '#7A4A2C', { line: 0, shade: 0, light: 0 }),
  drawShape(getEllipsePath(70, 68, 15), '#BFE8FA', { line: 0, shade: 5, light: 3 }),
)

const correctedSheet = joinElements(
  drawShape(getRectanglePath(16, 14, 70, 80, 10), '#D98A45', iconStyle),
  drawShape(getRectanglePath(25, 24, 52, 62, 5), '#FFFFFF', { line: 0, shade: 5, light: 0 }),
  drawShape(getRectanglePath(36, 7, 30, 16, 6), '#9AA7BD', { line: 2, shade: 4, light: 1 }),
  strokePath('M35 56L47 68L68 40', '#27B04A', 9),
)

/**
 * The girl comes last and is larger, 0.47 against 0.36, so she stands in front of the other two.
 */
const students = joinElements(
  placeAt(-11, 2, 0.36, drawPersonHead(people.boy)),
  placeAt(43, 2, 0.36, drawPersonHead(people.woman)),
  placeAt(5, 20, 0.47, drawPersonHead(people.girl)),
)

/**
 * The ribbon is drawn before the medal, whose disc reaches down to y 82 and so hides the ribbon's
 * upper end at y 70.
 */
const award = joinElements(
  drawShape(getRectanglePath(8, 16, 88, 62, 8), '#FFF6DC', iconStyle),
  strokePath(getRectanglePath(17, 25, 70, 44, 4), '#F2B600', 3),
  strokePath('M30 39H74M38 51H60', '#C9A27A', 5),
  drawShape('M60 70L56 96L68 88L80 96L76 70Z', '#FF6B57', { line: 2.5, shade: 4, light: 1 }),
  drawShape(getEllipsePath(68, 66, 16), '#FFC62E', { line: 2.5, shade: 4, light: 2 }),
  fillPath(getStarPath(68, 66, 9), '#FFFFFF'),
)

/** The selected menu entry has a white circle behind its icon. */
const teacherMenu = Object.fromEntries(Object.entries({ home, publishWork: paperPlaneIcon, chakanxuesheng: student, chakanzuoye: correctedSheet, banjiguanli: students, rewardManage: award, set: settings }).flatMap(([name, icon]) => [
  [`teacher/main/${name}_ic_nor.png`, createDrawing(104, 100, icon, 2)],
  [`teacher/main/${name}_ic_sel.png`, createDrawing(104, 100, fillPath(getEllipsePath(52, 50, 50), '#FFFFFF') + placeAt(10, 9, 0.81, icon), 2)],
]))

/**
 * Each key is the path of a picture. The teacher icons add two entries each, and in the selected
 * one the icon shrinks to 0.81 so that it stays within the circle; the shift of 10, 9 keeps it
 * centred, as 52 * 0.81 + 10 is about 52.
 */
export const menuIcons = {
  'student/main/myWork_ic.png': createDrawing(104, 100, notebook, 2),
  'student/main/oneLessonOnePractice_ic.png': createDrawing(104, 100, challenge, 2),
  'student/main/abacusApplication_ic.png': createDrawing(104, 100, abacus, 2),
  'student/main/intellectGame_ic.png': createDrawing(104, 100, puzzle, 2),
  'student/main/set_ic.png': createDrawing(104, 100, settings, 2),
  ...teacherMenu,
}
