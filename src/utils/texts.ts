/** Replaces and removes characters of a text, and shortens equations that are too long to be displayed. */
import { getUserSettings } from './userSettings'

/** Replaces the character at `index`. */
export const replaceStr = (text: string, index: number, replacement: string): string => text.slice(0, index) + replacement + text.slice(index + 1)

/** Removes spaces at both ends, including full-width spaces. */
export const rtrim = (text: string): string => text.trim()

/**
 * Removes the middle of a long equation: "12+34+···+90+11". Cuts at plus and minus signs if possible, because half a
 * number would look like a different number.
 */
export function getSubStr(equation: string, startLength: number, endLength: number): string {
  const signIndexes = [...equation.matchAll(/[+-]/g)].map(({ index }) => index)
  const startSign = signIndexes.filter(index => index < startLength).at(-1) ?? signIndexes.at(0)
  const endSign = signIndexes.find(index => index >= equation.length - endLength) ?? signIndexes.at(-1)
  if (startSign === undefined || endSign === undefined || startSign >= endSign)
    return `${equation.slice(0, startLength)}···${equation.slice(-endLength)}`
  return `${equation.slice(0, startSign + 1)}···${equation.slice(endSign)}`
}

/** An equation that would be scaled down further than this is shortened instead. */
const minReadableScale = 0.29

/** Returns the scale at which a text fits into a box. */
function getFittingScale(box: Element | number | null | undefined, textLength: number, fontSize: number): number {
  // Without a box, a text of more than 17 characters doesn't fit. The scale 0 makes the caller shorten it.
  if (box === null || box === undefined)
    return textLength > 17 ? 0 : 0.3
  const boxWidth = typeof box === 'number' ? box : box.getBoundingClientRect().width
  const { scale: pixelSize = 1 } = getUserSettings()
  return boxWidth / (fontSize * pixelSize * textLength)
}

/**
 * Fits an equation into a box. Returns the text and its scale, which the caller must limit to 1. An equation that would
 * be too small to read is shortened instead. `box` is an element or its width in CSS pixels. `fontSize` is in design
 * pixels.
 */
export function calcTextRatio(box: Element | number | null | undefined, equation: string, fontSize: number): { scaleRatio: number, val: string } {
  const text = equation.replace('=', '')
  if (!text)
    return { scaleRatio: 1, val: '' }

  const fullText = `${text}=`
  const scaleRatio = getFittingScale(box, fullText.length, fontSize)
  return scaleRatio < minReadableScale
    ? { scaleRatio: 1, val: `${getSubStr(text, 8, 8)}=` }
    : { scaleRatio, val: fullText }
}
