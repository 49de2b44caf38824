/** Random numbers for questions and games. */
import { digits } from './questions/digits'
import { draw, pick, randomInt, sample, shuffle } from './random'

/** A whole step from `low` to `high`; each end comes half as often as what lies between. */
export const randomNumBoth = (low: number, high: number) => low + Math.round(draw() * (Math.max(low, high) - low))

/** Numbers from `low` to `high`, which may come again; or, of those below `length`, each once. */
export function randomNumList(length: number, low: number, high: number, repeats = false): number[] {
  return repeats ? Array.from({ length }, () => randomInt(low, high)) : shuffle([...Array.from({ length }).keys()])
}

/** Whether a list has this very value, so that no draw gives it twice. */
export const isExist = <T>(list: readonly T[], value: T) => list.includes(value)

/** A number text of `most` to `fewest` digits, never with a 0 in front. */
export function rndNum(most: number, fewest: number) {
  return digits(randomInt(Math.min(most, fewest), Math.max(most, fewest)), 0)
}

/** Different numbers of such lengths, or all that exist when more are asked for. */
export function rndList(count: number, most: number, fewest: number): string[] {
  const existing = 10 ** Math.max(most, fewest) - 10 ** (Math.min(most, fewest) - 1)
  const list = new Set<string>()
  while (list.size < Math.min(count, existing))
    list.add(rndNum(most, fewest))
  return [...list]
}

/** Near misses of a number for a choice of answers: one digit differs, never the first or last of a long number. Without a number there are none. */
export function rndConfusionList(value: number | string | null | undefined, count = 1): string[] {
  const text = String(value ?? '')
  const from = text.length > 1 ? 1 : 0
  const to = text.length > 2 ? text.length - 1 : text.length
  const misses = new Set<string>()
  for (let at = from; at < to; at++) {
    for (const digit of '123456789')
      misses.add(text.slice(0, at) + digit + text.slice(at + 1))
  }
  misses.delete(text)
  return sample([...misses], count || 1)
}

const letters = [...'0123456789ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz']

/** An identifier of `length` characters out of the first `base` ones, or a random UUID in upper case. */
export function uuid2(length?: number, base = letters.length): string {
  if (length)
    return '.'.repeat(length).replaceAll('.', () => pick(letters.slice(0, base)))
  return 'xxxxxxxx-xxxx-4xxx-yxxx-xxxxxxxxxxxx'
    .replace(/[xy]/g, place => pick(letters.slice(place === 'x' ? 0 : 8, place === 'x' ? 16 : 12)))
}
