/** Draws the parts of the hand as SVG. The hand points up. Each finger points to the right and begins at 0, 0. */
import type { Finger } from './fingertipPaths'
import { palette } from '@/config/palette'
import { darkenColour, getOutlineColour, lightenColour } from '../pictures/shared/colour'
import { drawShape, fillPath, getEllipsePath, getRectanglePath, strokePath } from '../pictures/shared/svg'
import { fingerBones } from './pose'

const skin = '#FFD0A6'
const outlineColour = getOutlineColour(skin)

export interface HandPart {
  /** Left edge of the drawing. All four values are in units of the abacus drawing. */
  x: number
  y: number
  width: number
  height: number
  svg: string
}

/** Draws a finger. The outline is open at the end where the finger joins the palm. */
export function drawFinger(name: Finger): HandPart {
  const { lengths, width } = fingerBones[name]
  const length = lengths.reduce((sum, bone) => sum + bone)
  const [r, rootLength] = [width / 2, name === 'thumb' ? 26 : 20]
  // The finger is slightly thicker at the joint and thinner towards the tip.
  const side = (sign: number) => `C${length * 0.3} ${sign * r * 0.98} ${length * 0.36} ${sign * r * 1.04} ${length * 0.46} ${sign * r * 0.98}S${length * 0.7} ${sign * r * 0.9} ${length - r} ${sign * r * 0.88}`
  // The forefinger covers the lower end of the middle finger, so the outline of the middle finger is shorter there.
  const edge = `M${name === 'middle' ? 10 : -2} ${-r}${side(-1)}C${length + r * 0.3} ${-r * 0.8} ${length + r * 0.3} ${r * 0.8} ${length - r} ${r * 0.88}`
  const returnSide = (end: number) => `C${length * 0.7} ${r * 0.9} ${length * 0.56} ${r * 0.92} ${length * 0.46} ${r * 0.98}S${length * 0.25} ${r} ${end} ${r}`
  const body = `${edge}${returnSide(12)}C0 ${r} ${-rootLength} ${r * 0.5} ${-rootLength} 0S${-rootLength * 0.6} ${-r} -2 ${-r}Z`
  const id = `finger-${name}`
  const nail = `M${length - 25} ${-r * 0.46}Q${length - 8} ${-r * 0.56} ${length - 5} 0Q${length - 8} ${r * 0.56} ${length - 25} ${r * 0.46}Q${length - 30} 0 ${length - 25} ${-r * 0.46}Z`
  const crease = (x: number) => strokePath(`M${x} ${-r * 0.34}Q${x + 4} 0 ${x} ${r * 0.34}`, outlineColour, 2, 0.55)
  return {
    x: -rootLength - 4,
    y: -r - 6,
    width: length + rootLength + 10,
    height: width + 12,
    svg: `${fillPath(body, skin)}<clipPath id="${id}"><path d="${body}"/></clipPath><g clip-path="url(#${id})">${
      strokePath(`M${lengths[0]! * 0.3} ${r}L${length - r} ${r * 0.9}Q${length} ${r * 0.7} ${length + 2} 0`, darkenColour(skin, 0.09), 11)}${
      strokePath(`M${lengths[0]! * 0.6} ${-r * 0.62}H${length - 34}`, lightenColour(skin, 0.5), 5, 0.9)}</g>${
      crease(lengths[0]! + 1)}${name === 'thumb' ? '' : crease(lengths[0]! + lengths[1]! + 1)}${
      fillPath(nail, lightenColour('#FFC2B0', 0.35))}${strokePath(nail, outlineColour, 1.6, 0.7)}${
      strokePath(edge + returnSide(5), outlineColour, 3.4)}`,
  }
}

/** Draws the back of the hand with the sleeve, and the fingers that are always bent. */
export function drawPalm(withoutMiddleFinger: boolean): HandPart {
  const hand = 'M-30 78C-36 60 -60 52 -61 22C-62 -6 -60 -34 -55 -52C-48 -68 -20 -74 0 -72C24 -72 50 -62 57 -42C63 -16 56 20 46 44Q38 62 38 78Z'
  const drawBentFinger = (x: number, y: number, width: number, length: number) => {
    const r = width / 2
    const edge = `M${x - r} ${y + length}V${y + r}a${r} ${r} 0 0 1 ${width} 0V${y + length}`
    return `${fillPath(edge, skin)}${strokePath(`M${x + r - 4} ${y + r}V${y + length - 8}`, darkenColour(skin, 0.09), 5)}${strokePath(edge.replace(/^M(\S+) \S+V/, `M$1 ${y + r + 14}V`), outlineColour, 3.4)}${
      strokePath(`M${x - r * 0.4} ${y + r * 1.5}Q${x} ${y + r * 1.75} ${x + r * 0.4} ${y + r * 1.5}`, outlineColour, 2, 0.55)}`
  }
  return {
    x: -72,
    y: -108,
    width: 144,
    height: 254,
    svg: `${drawShape('M-46 92Q0 104 50 92L60 136Q8 150 -54 136Z', palette.sky, { line: 3, shade: 8, light: 3 })}${
      drawShape(hand, skin, { line: 3.2, shade: 6, light: 3 })}${
      drawBentFinger(45, -78, 25, 50)}${drawBentFinger(21, -92, 28, 62)}${withoutMiddleFinger ? '' : drawBentFinger(-6, -98, 30, 66)}${
      drawShape(getRectanglePath(-48, 72, 100, 28, 13), '#FFFFFF', { line: 3, shade: 6, light: 2 })}${fillPath(getEllipsePath(40, 118, 5), palette.chosen)}`,
  }
}
