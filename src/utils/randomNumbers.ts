/** Random numbers for questions and games. */
import { generateRandomDigits } from './questions/randomDigits'
import { pickRandom, pickRandomItems, randomFraction, randomInt, shuffle } from './random'

/** Returns a random whole number. `min` and `max` are half as likely as the numbers between them. */
export const randomNumBoth = (min: number, max: number): number => min + Math.round(randomFraction() * (Math.max(min, max) - min))

/** Returns random numbers from `min` to `max`. Without `canRepeat`, returns 0 to `length` - 1 in random order. */
export function randomNumList(length: number, min: number, max: number, canRepeat = false): number[] {
  return canRepeat ? Array.from({ length }, () => randomInt(min, max)) : shuffle([...Array.from({ length }).keys()])
}

export const isExist = <T>(list: readonly T[], value: T): boolean => list.includes(value)

/** Returns a random number with `minDigits` to `maxDigits` digits. The first digit is never 0. */
export function rndNum(maxDigits: number, minDigits: number): string {
  return generateRandomDigits(randomInt(Math.min(maxDigits, minDigits), Math.max(maxDigits, minDigits)), 0)
}

/** Returns `count` different random numbers, or fewer if there aren't enough numbers with these digit counts. */
export function rndList(count: number, maxDigits: number, minDigits: number): string[] {
  const availableCount = 10 ** Math.max(maxDigits, minDigits) - 10 ** (Math.min(maxDigits, minDigits) - 1)
  const numbers = new Set<string>()
  while (numbers.size < Math.min(count, availableCount))
    numbers.add(rndNum(maxDigits, minDigits))
  return [...numbers]
}

/**
 * Returns `count` wrong answers for a multiple-choice question. Each differs from the right answer in one digit: "38"
 * for 37, "345" for 305. The first of several digits never changes, nor does the last of three or more digits. Without
 * a right answer, the list is empty.
 */
export function rndConfusionList(rightAnswer: number | string | null | undefined, count = 1): string[] {
  const text = String(rightAnswer ?? '')
  const start = text.length > 1 ? 1 : 0
  const end = text.length > 2 ? text.length - 1 : text.length
  const wrongAnswers = new Set<string>()
  for (let index = start; index < end; index++) {
    for (const digit of '123456789')
      wrongAnswers.add(text.slice(0, index) + digit + text.slice(index + 1))
  }
  wrongAnswers.delete(text)
  return pickRandomItems([...wrongAnswers], count || 1)
}

const idCharacters = [...'0123456789ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz']

/** Returns a random ID that uses the first `base` digits and letters. Without `length`, returns a UUID. */
export function uuid2(length?: number, base = idCharacters.length): string {
  if (length)
    return '.'.repeat(length).replaceAll('.', () => pickRandom(idCharacters.slice(0, base)))
  return 'xxxxxxxx-xxxx-4xxx-yxxx-xxxxxxxxxxxx'
    .replace(/[xy]/g, placeholder => pickRandom(idCharacters.slice(placeholder === 'x' ? 0 : 8, placeholder === 'x' ? 16 : 12)))
}
