/** Texts that must change to be seen: equations too long for their box, operands that repeat. */
import { userSettings } from './userSettings'

/** The text with the one character at a position replaced. */
export const replaceStr = (text: string, at: number, by: string) => text.slice(0, at) + by + text.slice(at + 1)

/** Without white space at its ends, full-width blanks included. */
export const rtrim = (text: string) => text.trim()

/** The two ends of a chain: "12+34+···+90+11". Each is cut at a sign, since half a number would be another one. */
export function getSubStr(text: string, head: number, tail: number): string {
  const signs = [...text.matchAll(/[+-]/g)].map(({ index }) => index)
  const start = signs.filter(at => at < head).at(-1) ?? signs[0] ?? 0
  const end = signs.find(at => at >= text.length - tail) ?? signs.at(-1) ?? 0
  return start < end
    ? `${text.slice(0, start + 1)}···${text.slice(end)}`
    : `${text.slice(0, head)}···${text.slice(-tail)}`
}

/**
 * How to fit an equation into its box: the text to show and the zoom (callers cap it at 1). What would get too small to
 * read is shortened instead. The box is measured, or its width given in page pixels; without either it is taken for a
 * narrow one. The font's size is in design pixels.
 */
export function calcTextRatio(target: Element | number | null | undefined, equation: string, fontSize: number) {
  const text = equation.replace('=', '')
  if (!text)
    return { scaleRatio: 1, val: '' }
  const { scale = 1 } = userSettings()
  const width = target instanceof Object ? target.getBoundingClientRect().width : target
  const scaleRatio = width == null ? (text.length > 16 ? 0 : 0.3) : width / (fontSize * scale * (text.length + 1))
  return scaleRatio < 0.29
    ? { scaleRatio: 1, val: `${getSubStr(text, 8, 8)}=` }
    : { scaleRatio, val: `${text}=` }
}

/** Tags a value that equals the one before it, so that a display sees a change and shows it again. */
export function numAddID<T extends string | string[]>(previous: T | undefined, next: T): T {
  if (String(previous) !== String(next))
    return next
  const tag = `_different_${Date.now()}`
  return (typeof next === 'string' ? next + tag : next.map(text => text + tag)) as T
}

const untagged = (text: string) => /^([^_]*)_different_[^_]*$/.exec(text)?.[1] ?? text

export function numRemoveID<T extends string | string[]>(value: T): T {
  return (typeof value === 'string' ? untagged(value) : value.map(untagged)) as T
}
