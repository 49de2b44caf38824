/** Cards for the list of abacus applications. Each card shows a picture and the name of the application. */
import type { ApplicationCardName } from '@/config/drills'
import { applicationCards } from '@/config/drills'
import { palette } from '@/config/palette'
import { drawBead, drawToyAbacus } from './shared/abacus'
import { drawDinosaur } from './shared/animalsAndObjects'
import { drawCardBackground, drawCircleWithContent, mediumStyle, rainbowColours } from './shared/cards'
import { darkenColour, getOutlineColour, lightenColour } from './shared/colour'
import { createDrawing } from './shared/drawing'
import { drawFace } from './shared/face'
import { drawHeadAndShoulders, drawPersonHead, people } from './shared/people'
import { clipToPath, drawShape, fillPath, getEllipsePath, getRectanglePath, getStarPath, joinElements, placeAt, strokePath } from './shared/svg'
import { getTextPath } from './shared/textPath'

/** Draws a card with a name. `picture` is at most 230 wide and 210 high, and its centre is at 0, 0. */
function drawCard(name: string, colour: string, picture: string) {
  const labelPath = getTextPath(name, 155, 338, name.length > 4 ? 46 : 52, 3)
  return createDrawing(310, 390, joinElements(
    drawCardBackground(310, 390, colour),
    placeAt(155, 158, 1, picture),
    fillPath(getRectanglePath(18, 288, 274, 74, 26), darkenColour(colour, 0.2), 0.55),
    fillPath(getRectanglePath(18, 284, 274, 72, 26), '#FFFEF2'),
    fillPath(labelPath, palette.ink),
  ), 1.25)
}

const drawSign = (path: string, width: number) => strokePath(path, palette.ink, width + 7, 0.25) + strokePath(path, '#FFFFFF', width)
const getPlusPath = (halfSize: number) => `M${-halfSize} 0H${halfSize}M0 ${-halfSize}V${halfSize}`
const getMinusPath = (halfSize: number) => `M${-halfSize} 0H${halfSize}`
const getTimesPath = (halfSize: number) => `M${-halfSize * 0.75} ${-halfSize * 0.75}L${halfSize * 0.75} ${halfSize * 0.75}M${halfSize * 0.75} ${-halfSize * 0.75}L${-halfSize * 0.75} ${halfSize * 0.75}`

/** Draws an arithmetic sign such as + or ×, with a face at `faceX`, `faceY`. */
function drawSignWithFace(path: string, colour: string, faceX = 0, faceY = 0, faceSize = 1) {
  return joinElements(
    strokePath(path, getOutlineColour(colour), 62),
    strokePath(path, colour, 54),
    strokePath(path, lightenColour(colour, 0.45), 10, 0.8),
    drawFace(faceX, faceY, faceSize),
  )
}

const drawSteps = (colour: string) => drawShape('M-104 96V52H-52V14H0V-24H52V-62H104V96Z', colour, mediumStyle) + strokePath('M-98 57H-56M-46 19H-6M6 -19H46M58 -57H98', lightenColour(colour, 0.7), 6)

function drawFlag(x: number, y: number, colour: string) {
  return placeAt(x, y, 1, joinElements(
    strokePath('M0 0V-70', '#94654A', 6),
    drawShape('M2 -70Q22 -80 38 -70Q50 -63 62 -68L52 -52L62 -36Q46 -32 34 -38Q18 -46 2 -38Z', colour, mediumStyle),
  ))
}

function drawMedal(colour: string) {
  return joinElements(
    drawShape('M-30 10L-62 96L-34 86L-16 108L4 20Z', '#FF7A5C', mediumStyle),
    drawShape('M30 10L62 96L34 86L16 108L-4 20Z', '#F0614C', mediumStyle),
    drawShape(getStarPath(0, -22, 82, 14, 0.87), colour, mediumStyle),
    drawShape(getEllipsePath(0, -22, 54), lightenColour(colour, 0.5), mediumStyle),
  )
}

const target = `${[[92, '#FF6B57'], [66, '#FFFFFF'], [42, '#FF6B57'], [18, '#FFFFFF']].map(([radius, colour]) => drawShape(getEllipsePath(-8, 8, radius as number), colour as string, { line: 2.4, shade: 5, light: 0 })).join('')}`

const arrow = joinElements(
  strokePath('M-6 6L78 -78', darkenColour('#94654A', 0.2), 12),
  strokePath('M-6 6L78 -78', '#C08A62', 7),
  drawShape('M66 -66L70 -98L96 -108L92 -82L108 -92L98 -68Z', '#FFC93C', mediumStyle),
)

const cardDesigns: Record<ApplicationCardName, [colour: string, picture: string]> = {
  ltjj: ['#8ED0F5', joinElements(
    drawShape(getRectanglePath(-112, -92, 224, 150, 12), '#D99A5B', mediumStyle),
    fillPath(getRectanglePath(-99, -79, 198, 124, 5), '#3F8F74'),
    placeAt(34, -34, 1, drawSign(getPlusPath(17), 9)),
    placeAt(72, 12, 1, drawSign(getTimesPath(15), 9)),
    strokePath(getStarPath(78, -46, 14), '#FFE98A', 4),
    clipToPath(getRectanglePath(-160, -160, 320, 270), placeAt(-142, -62, 0.87, drawHeadAndShoulders(people.woman))),
  )],
  plminCalc: ['#FFC46B', joinElements(
    placeAt(-50, -26, 0.92, drawSignWithFace('M0 -48V48M-48 0H48', '#62C95A', 0, -4, 1.25)),
    placeAt(62, 56, 0.92, drawSignWithFace('M-40 0H40', '#FF7A5C', 0, -4, 1.15)),
  )],
  multiDivisCalc: ['#B9DE7C', joinElements(
    placeAt(-46, -24, 0.9, drawSignWithFace('M-40 -40L40 40M40 -40L-40 40', '#4FA8F0', 0, -4, 1.25)),
    placeAt(62, 52, 0.85, joinElements(
      drawShape(getEllipsePath(0, -52, 21) + getEllipsePath(0, 52, 21), '#B48BEF', mediumStyle),
      drawSignWithFace('M-42 0H42', '#B48BEF', 0, -4, 1.1),
    )),
  )],
  levelSpecial: ['#FFB59C', joinElements(
    drawSteps('#FFC93C'),
    placeAt(-78, 46, 0.55, drawDinosaur()),
    placeAt(78, -66, 1, drawShape(getStarPath(0, -22, 27), '#FF8A4C', mediumStyle)),
  )],
  expertSpecial: ['#C7B5F5', joinElements(target, arrow)],
  levelIdentify: ['#8FDDC5', joinElements(drawMedal('#FFC93C'), drawFace(0, -24, 1.7))],
  expertIdentify: ['#FFD35C', joinElements(
    strokePath('M-52 -70Q-104 -74 -98 -34Q-92 4 -44 8M52 -70Q104 -74 98 -34Q92 4 44 8', getOutlineColour('#FFB52E'), 21),
    strokePath('M-52 -70Q-104 -74 -98 -34Q-92 4 -44 8M52 -70Q104 -74 98 -34Q92 4 44 8', '#FFB52E', 15),
    drawShape('M-12 40H12L17 78H-17Z', '#F5A623', mediumStyle),
    drawShape('M-66 -88H66Q70 26 20 46Q0 52 -20 46Q-70 26 -66 -88Z', '#FFCB1F', mediumStyle),
    drawShape(getRectanglePath(-54, 74, 108, 28, 9), '#C07A4C', mediumStyle),
    drawFace(0, -32, 1.9),
  )],
  dsjj: ['#9FD8F5', joinElements(
    ...[-72, -24, 24, 72].map((x, i) => joinElements(
      strokePath(`M${x} ${92}V${-20 - i * 24}`, '#B98455', 8),
      ...Array.from({ length: i + 2 }, (_, beadIndex) => drawBead(x, 82 - 25 * beadIndex, 46, 25, rainbowColours[i]!, { line: 1.8 })),
    )),
    strokePath('M-100 100H100', '#94654A', 10),
    strokePath('M-92 -14Q-20 -34 46 -92M46 -92l-28 2M46 -92l-8 26', '#FFFFFF', 9),
  )],
  dbz: ['#F5B5D0', joinElements(
    ...[-96, -58, -4, 52, 94].map((x, i) => placeAt(x, [6, -50, -84, -52, 4][i]!, 1, drawBead(0, 0, 56, 30, rainbowColours[i]!, { line: 2 }), [-40, -22, 0, 22, 40][i])),
    placeAt(0, 104, 1.35, drawDinosaur()),
  )],
  yxllk: ['#8AD5E8', `${strokePath('M-52 -34Q10 10 56 44', '#FFFFFF', 10)}<path d="M-52 -34Q10 10 56 44" fill="none" stroke="#FF8A4C" stroke-width="5" stroke-dasharray="11 9" stroke-linecap="round"/>${[[-62, -36, -9, '#FFF3C9'], [62, 42, 8, '#E4F7D6']].map(([x, y, degrees, colour]) => placeAt(x as number, y as number, 1, joinElements(
    drawShape(getRectanglePath(-46, -60, 92, 120, 14), colour as string, mediumStyle),
    ...[-28, 0, 28].map((dy, i) => drawBead(0, dy, 64, 27, i ? '#35C3DC' : '#FF5A47', { line: 2 })),
  ), degrees as number)).join('')}`],
  abacus: ['#FFC98F', placeAt(-109, -88, 1, drawToyAbacus([3, 7, 1, 6], ['#FF7A5C', '#FFC93C', '#62C95A', '#4FB8F0']))],
  sz: ['#A9B8F5', joinElements(
    drawShape(getEllipsePath(-52, -80, 27) + getEllipsePath(52, -80, 27), '#FF8A4C', mediumStyle),
    strokePath('M-50 74L-66 98M50 74L66 98', '#C4552A', 13),
    drawShape(getEllipsePath(0, 4, 90), '#FF8A4C', mediumStyle),
    drawShape(getEllipsePath(0, 4, 70), '#FFFFFF', { line: 2, shade: 6, light: 0 }),
    ...Array.from({ length: 12 }, (_, i) => placeAt(0, 4, 1, strokePath('M0 -60V-53', '#B99A8A', 5), i * 30)),
    strokePath('M0 4V-38M0 4L28 -14', palette.ink, 8),
    fillPath(getEllipsePath(0, 4, 7), '#FF5A47'),
    fillPath(getEllipsePath(-24, 22, 5, 6) + getEllipsePath(24, 22, 5, 6), palette.ink),
    strokePath('M-12 34Q0 44 12 34', palette.ink, 4.5),
  )],
  twins: ['#F7C0B0', joinElements(
    placeAt(-118, -72, 0.68, drawPersonHead(people.boy)),
    placeAt(-18, -72, 0.68, drawPersonHead(people.girl)),
    ...[[-56, -84, '#4FB8F0', getPlusPath(11)], [52, -84, '#FF7A5C', getTimesPath(12)]].map(([x, y, colour, path]) => drawCircleWithContent(x as number, y as number, 27, colour as string, drawSign(path as string, 7))),
    drawBead(-52, 68, 80, 36, '#4FB8F0', { line: 2 }),
    drawBead(50, 68, 80, 36, '#FF7A5C', { line: 2 }),
  )],
  formulasV2: ['#B5E08A', joinElements(
    drawShape('M0 86Q-56 56 -112 74V-34Q-56 -52 0 -22Q56 -52 112 -34V74Q56 56 0 86Z', '#FF8A4C', mediumStyle),
    drawShape('M0 72Q-52 44 -100 60V-44Q-50 -60 0 -32Z', '#FFFFFF', { line: 2, shade: 6, light: 0 }),
    drawShape('M0 72Q52 44 100 60V-44Q50 -60 0 -32Z', '#FFFFFF', { line: 2, shade: 6, light: 0 }),
    strokePath('M-80 -20Q-48 -28 -20 -12M-80 4Q-48 -4 -20 12M-80 28Q-48 20 -20 36', '#F5C9A0', 7),
    drawBead(52, -8, 58, 27, '#4FB8F0', { line: 2 }),
    drawBead(52, 22, 58, 27, '#62C95A', { line: 2 }),
    ...[[-58, -92, -8], [44, -96, 10]].map(([x, y, degrees]) => placeAt(x!, y!, 1, joinElements(
      strokePath('M0 14V-24Q14 -20 18 -8', '#7B5BC9', 6),
      drawShape(getEllipsePath(-8, 15, 11, 8.5), '#9B7BEA', { line: 2, shade: 3, light: 1 }),
    ), degrees)),
  )],
  plminusV2: ['#FFCB7A', joinElements(
    strokePath('M0 -44V84', '#94654A', 13),
    strokePath('M-84 -24L84 -56', '#94654A', 11),
    drawShape('M-54 100Q-50 76 0 76Q50 76 54 100Z', '#C08A62', mediumStyle),
    drawCircleWithContent(0, -42, 14, '#FFC93C', ''),
    strokePath('M-84 -24L-108 26M-84 -24L-60 26M84 -56L60 -6M84 -56L108 -6', '#B98455', 4),
    drawShape('M-118 24H-50Q-54 54 -84 54Q-114 54 -118 24Z', '#62C95A', mediumStyle),
    drawShape('M50 -8H118Q114 22 84 22Q54 22 50 -8Z', '#FF7A5C', mediumStyle),
    drawCircleWithContent(-84, 2, 25, '#7BD66F', drawSign(getPlusPath(11), 7)),
    drawCircleWithContent(84, -30, 25, '#FF9480', drawSign(getMinusPath(11), 7)),
  )],
  multidrillV2: ['#9ED4F7', drawSignWithFace('M-58 -58L58 58M58 -58L-58 58', '#FF8A4C', 0, -4, 1.7)],
  dividedrillV2: ['#CDB8F5', joinElements(
    drawShape(getEllipsePath(0, -74, 27) + getEllipsePath(0, 74, 27), '#62C95A', mediumStyle),
    placeAt(0, 0, 1, drawSignWithFace('M-76 0H76', '#62C95A', 0, -5, 1.5)),
  )],
  leveldrillV2: ['#FFD97A', joinElements(
    drawShape('M-112 98Q-74 -20 -20 -34Q18 -44 40 4Q80 -8 112 98Z', '#8CBDF0', mediumStyle),
    strokePath('M-30 94Q12 78 -14 56Q-40 36 -4 12Q8 4 2 -12', '#FFF3C9', 13),
    drawFlag(4, -30, '#FF5A47'),
    placeAt(-66, 96, 0.6, drawDinosaur()),
    ...[[62, 62], [30, 36]].map(([x, y]) => drawShape(getStarPath(x!, y!, 14), '#FFCB1F', { line: 2, shade: 3, light: 1 })),
  )],
}

export const applicationCardPictures = Object.fromEntries(applicationCards.map(({ route, label }) => [`student/AbacusApplication/${route}.png`, drawCard(label, ...cardDesigns[route])]))
