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
const maxLengthInUnknownBox = 16

/**
 * Fits an equation into a box. Returns the text and its scale, which the caller must limit to 1. An equation that would
 * be too small to read is shortened instead.
 * - `box`: an element, or its width in CSS pixels. Without it, the box is assumed to be narrow.
 * - `fontSize`: in design pixels.
 */
export function calcTextRatio(box: Element | number | null | undefined, equation: string, fontSize: number): { scaleRatio: number, val: string } {
  const text = equation.replace('=', '')
  if (!text)
    return { scaleRatio: 1, val: '' }
  const fullText = `${text}=`
  const shortened = { scaleRatio: 1, val: `${getSubStr(text, 8, 8)}=` }

  const width = box instanceof Object ? box.getBoundingClientRect().width : box
  if (width === null || width === undefined)
    return text.length > maxLengthInUnknownBox ? shortened : { scaleRatio: scaleInUnknownBox, val: fullText }

  const { scale: pixelSize = 1 } = getUserSettings()
  const scaleRatio = width / (fontSize * pixelSize * fullText.length)
  return scaleRatio < minReadableScale ? shortened : { scaleRatio, val: fullText }
}

/** Adds a tag to a value that equals the previous value, so that the display detects a change and shows it again. */
export function numAddID<T extends string | string[]>(previous: T | undefined, next: T): T {
  if (String(previous) !== String(next))
    return next
  const tag = `_different_${Date.now()}`
  const taggedValue = typeof next === 'string' ? next + tag : next.map(text => text + tag)
  return taggedValue as T
}

const removeTag = (text: string) => /^([^_]*)_different_[^_]*$/.exec(text)?.[1] ?? text

/** Removes the tag that `numAddID` has added. */
export function numRemoveID<T extends string | string[]>(value: T): T {
  return (typeof value === 'string' ? removeTag(value) : value.map(removeTag)) as T
}
