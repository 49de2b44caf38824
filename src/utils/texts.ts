/** Changes texts so that they can be displayed: shortens long equations, and marks operands that are repeated. */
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
const scaleInUnknownBox = 0.3
/** Includes the equals sign. */
const maxLengthInUnknownBox = 17

/**
 * Returns the scale at which a text of `length` characters fits into a box, or undefined if it would be too small to
 * read. If the width isn't known, the box is assumed to be narrow.
 */
function getReadableScale(boxWidth: number | undefined, length: number, fontSize: number): number | undefined {
  if (boxWidth === undefined)
    return length <= maxLengthInUnknownBox ? scaleInUnknownBox : undefined
  const { scale: pixelSize = 1 } = getUserSettings()
  const scale = boxWidth / (fontSize * pixelSize * length)
  return scale < minReadableScale ? undefined : scale
}

/** An element, its width in CSS pixels, or nothing if there is no element. */
type BoxOrWidth = Element | number | null | undefined

function getBoxWidth(box: BoxOrWidth): number | undefined {
  return typeof box === 'number' ? box : box?.getBoundingClientRect().width
}

/**
 * Fits an equation into a box. Returns the text and its scale, which the caller must limit to 1. An equation that would
 * be too small to read is shortened instead. `fontSize` is in design pixels.
 */
export function calcTextRatio(box: BoxOrWidth, equation: string, fontSize: number): { scaleRatio: number, val: string } {
  const text = equation.replace('=', '')
  if (!text)
    return { scaleRatio: 1, val: '' }
  const fullText = `${text}=`
  const scaleRatio = getReadableScale(getBoxWidth(box), fullText.length, fontSize)
  if (scaleRatio === undefined)
    return { scaleRatio: 1, val: `${getSubStr(text, 8, 8)}=` }
  return { scaleRatio, val: fullText }
}

/** Applies `change` to a text, or to each text of a list. */
function changeTexts<T extends string | string[]>(value: T, change: (text: string) => string): T {
  return (typeof value === 'string' ? change(value) : value.map(change)) as T
}

/**
 * Adds a tag such as "_different_1700000000000" to a value that equals the previous value. The component that displays
 * the value then detects a change, shows the value again, and removes the tag with `numRemoveID`.
 */
export function numAddID<T extends string | string[]>(previous: T | undefined, next: T): T {
  if (String(previous) !== String(next))
    return next
  const tag = `_different_${Date.now()}`
  return changeTexts(next, text => text + tag)
}

/** Removes the tag that `numAddID` has added. */
export function numRemoveID<T extends string | string[]>(value: T): T {
  return changeTexts(value, text => text.replace(/^([^_]*)_different_[^_]*$/, '$1'))
}
