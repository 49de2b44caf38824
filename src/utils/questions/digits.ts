/** Where the digits of a question come from. */
import { plain } from '@/utils/decimal'
import { draw, pick, randomInt } from '@/utils/random'

/**
 * The text of `count` random digits. `low` is the smallest of them and `first` the smallest in front:
 * `digits(3)` holds no 0, `digits(3, 0)` is any number of three digits, `digits(3, 0, 0)` any three decimals.
 */
export function digits(count: number, low: 0 | 1 = 1, first: 0 | 1 = 1): string {
  let text = ''
  while (text.length < count)
    text += randomInt(text ? low : first, 9)
  return text
}

/** Nobody learns from a factor or divisor 1, so it becomes 2. */
export const notOne = (number: string) => number === '1' ? '2' : number

/** One of the digits 1 to 9 that a number such as 357 is made of. */
export function oneDigitOf(choice: number | string | undefined): string {
  const allowed = String(choice).match(/[1-9]/g)
  if (!allowed)
    throw new Error('数据异常')
  return pick(allowed)
}

/** The digits with the point moved `places` to the left, in the shortest form: 1230 and 2 give 12.3. */
export const shifted = (number: string, places: number) => plain(`${number}e-${places}`)

/** Any whole number in the range; 52 random bits are spread over it, however long it is. */
export const between = (low: bigint, high: bigint) => low + (BigInt(Math.floor(draw() * 2 ** 52)) * (high - low + 1n) >> 52n)

/** How many digits an operand gets. The shortest and the longest come half as often as those between. */
export const lengthBetween = (min: number, max: number) => Math.round(min + (Math.max(min, max) - min) * draw())
