/** Draws the elephant of the number games. Its face and its trunk show whether it is calm, happy or sad. */
import { palette } from '@/config/palette'
import { largeStyle } from './cards'
import { darkenColour } from './colour'
import { addMirrorImage, clipToPath, drawShape, fillPath, getEllipsePath, getRectanglePath, joinElements, mirrorElements, placeAt, strokePath } from './svg'

export type ElephantMood = 'calm' | 'happy' | 'sad'

export const elephantColour = '#9FC6EE'

const earPath = 'M62 -66C98 -132 192 -132 208 -58C220 6 184 78 138 82C104 84 84 56 76 20Z'
const openEyes = fillPath(getEllipsePath(-52, -6, 10, 12.5) + getEllipsePath(52, -6, 10, 12.5), palette.ink) + fillPath(getEllipsePath(-55, -11, 3.5) + getEllipsePath(49, -11, 3.5), '#FFFFFF')

/** Draws the trunk. The outline is open at the top, because the trunk and the face must look like one shape. */
function drawTrunk(path: string, outlinePath: string, wrinklesPath: string) {
  return joinElements(
    strokePath(outlinePath, darkenColour(elephantColour, 0.3), 10),
    drawShape(path, elephantColour, { line: 0, shade: 9, light: 4 }),
    clipToPath(path, strokePath(wrinklesPath, darkenColour(elephantColour, 0.13), 5)),
    // Covers the upper edge of the trunk, so that it can't be seen on the face.
    fillPath(getRectanglePath(-37, -34, 74, 47, 12), elephantColour),
  )
}

const trunks: Record<ElephantMood, string> = {
  calm: drawTrunk(
    'M-31 -6C-32 44 -36 104 16 116C62 124 88 100 88 68C88 54 56 54 55 68C54 84 38 88 30 76C22 60 30 30 31 -6C20 -22 -20 -22 -31 -6Z',
    'M-31 10C-32 50 -34 104 16 116C62 124 88 100 88 68C88 54 56 54 55 68C54 84 38 88 30 76C24 60 30 30 31 10',
    'M-34 26Q0 38 34 26M-34 52Q-4 64 30 50M-26 82Q0 80 24 66',
  ),
  happy: drawTrunk(
    'M-30 -8C-32 36 -10 70 44 68C102 66 140 22 144 -42C144 -57 109 -59 108 -43C104 -4 84 30 56 30C36 30 32 8 31 -8C20 -22 -20 -22 -30 -8Z',
    'M-30 10C-26 44 -6 70 44 68C102 66 140 22 144 -42C144 -57 109 -59 108 -43C104 -4 84 30 56 30C40 30 34 18 32 10',
    'M-34 28Q0 30 34 18M8 74Q30 52 30 22M54 72Q58 48 52 26M112 46Q94 30 82 18M140 2Q120 -8 102 -8',
  ),
  sad: drawTrunk(
    'M-31 -6C-32 40 -30 90 -26 124C-24 138 22 138 24 124C28 90 32 40 31 -6C20 -22 -20 -22 -31 -6Z',
    'M-31 10C-32 40 -30 90 -26 124C-24 138 22 138 24 124C28 90 32 40 31 10',
    'M-34 26Q0 38 34 26M-34 54Q0 66 34 54M-32 82Q0 94 32 82M-30 108Q0 118 30 108',
  ),
}

const tearPath = 'M0 -16Q13 2 9 11Q0 20 -9 11Q-13 2 0 -16Z'
const faces: Record<ElephantMood, string> = {
  calm: openEyes + strokePath('M-66 46Q-50 68 -26 68M44 58Q58 58 66 46', palette.ink, 6),
  happy: joinElements(
    strokePath('M-68 -6Q-54 -28 -40 -6M40 -6Q54 -28 68 -6', palette.ink, 7.5),
    drawShape('M-56 40Q0 62 40 48Q34 92 -4 92Q-44 92 -56 40Z', '#C23B4E', { line: 4, shade: 0, light: 0 }),
    clipToPath('M-56 40Q0 62 40 48Q34 92 -4 92Q-44 92 -56 40Z', fillPath(getEllipsePath(-8, 92, 30, 20), '#FF8F9C')),
  ),
  sad: joinElements(
    openEyes,
    strokePath('M-72 -32L-44 -44M72 -32L44 -44', palette.ink, 6),
    strokePath('M-62 72Q-48 54 -30 62M62 72Q48 54 30 62', palette.ink, 6),
    ...[[-66, 26], [70, 34]].map(([x, y]) => placeAt(x!, y!, 1.15, drawShape(tearPath, '#6FC8F5', { line: 2.5, shade: 4, light: 2 }))),
  ),
}

/** Draws the head centred on 0, 0, about 420 wide. */
export function drawElephantHead(mood: ElephantMood): string {
  return joinElements(
    addMirrorImage(joinElements(drawShape(earPath, elephantColour, largeStyle), placeAt(134, -22, 0.66, placeAt(-134, 22, 1, fillPath(earPath, '#FFC4CE'))))),
    strokePath('M-8 -96Q-14 -122 -30 -126M0 -98Q2 -126 -4 -134M8 -96Q16 -116 26 -118', darkenColour(elephantColour, 0.3), 7),
    drawShape(getEllipsePath(0, 0, 116, 102), elephantColour, largeStyle),
    fillPath(getEllipsePath(-84, 30, 18, 12) + getEllipsePath(84, 30, 18, 12), '#FF9C8F', 0.75),
    faces[mood],
    trunks[mood],
  )
}

const rightFoot = joinElements(
  drawShape(getRectanglePath(12, -76, 74, 76, 30), elephantColour, largeStyle),
  fillPath(getEllipsePath(34, -8, 8, 7) + getEllipsePath(51, -7, 8, 7) + getEllipsePath(68, -9, 7, 6), '#FFF6E6'),
)
/** Draws the arm on the right side. At 0 degrees the arm hangs down, and a larger angle lifts it to the side. */
const drawArm = (degrees: number) => placeAt(82, -148, 1, drawShape(getRectanglePath(-24, -6, 48, 96, 24), elephantColour, largeStyle), -degrees)
/** In degrees. */
const armAngles: Record<ElephantMood, number> = { calm: 32, happy: 118, sad: 6 }

/**
 * Draws the whole elephant, about 420 high, with its feet at 0, 0. The options are SVG elements: clothes on the
 * shoulders, a hat on the head, and an object in the hand. The arm with the object points to the right.
 */
export function drawElephant(mood: ElephantMood, { shoulders: clothes = '', head: hat = '', hand: heldObject = '' } = {}): string {
  return joinElements(
    fillPath(getEllipsePath(4, 0, 116, 14), palette.ink, 0.16),
    mirrorElements(drawArm(armAngles[mood])),
    heldObject ? placeAt(166, -178, 1, heldObject) + drawArm(110) : drawArm(armAngles[mood]),
    addMirrorImage(rightFoot),
    drawShape(getEllipsePath(0, -116, 92, 92), elephantColour, largeStyle),
    fillPath(getEllipsePath(0, -98, 62, 64), '#D3E7FA'),
    clothes,
    placeAt(0, -280, 1, drawElephantHead(mood) + hat),
  )
}
