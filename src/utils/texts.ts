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
/** Without a box, these values are used, as if the box was narrow. The length includes the equals sign. */
const scaleWithoutBox = 0.3
const maxLengthWithoutBox = 17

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
  const shortened = { scaleRatio: 1, val: `${getSubStr(text, 8, 8)}=` }
  if (box === null || box === undefined)
    return fullText.length > maxLengthWithoutBox ? shortened : { scaleRatio: scaleWithoutBox, val: fullText }

  const boxWidth = typeof box === 'number' ? box : box.getBoundingClientRect().width
  const { scale: pixelSize = 1 } = getUserSettings()
  const scaleRatio = boxWidth / (fontSize * pixelSize * fullText.length)
  return scaleRatio < minReadableScale ? shortened : { scaleRatio, val: fullText }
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

/** Removes the tag that `numAddID` has added. Keeps numbers in a list, because old questions can contain them. */
export function numRemoveID<T extends string | string[]>(value: T): T {
  return changeTexts(value, text => /^([^_]*)_different_[^_]*$/.exec(text)?.[1] ?? text)
}
