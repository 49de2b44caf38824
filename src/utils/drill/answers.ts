/** What a student has typed: how it is judged while the drill runs, and how it is shown. */
import { big, grouped, round } from '../decimal'

/** Quotient and remainder, as the keypad writes them: "12余3" or "12......3". */
const parts = (answer: string) => answer.split(/余|\.{6}/)

const equal = (a: string, b: string) => a === b || (!!a && !!b && big(a).eq(b))

/** Whether both texts are the same number, so that 7.0 is right for 7. No remainder is a remainder of 0. */
export function sameValue(typed: string, key: string) {
  const [quotient = '', rest = '0'] = parts(typed)
  const [keyQuotient = '', keyRest = '0'] = parts(key)
  return equal(quotient, keyQuotient) && equal(rest, keyRest)
}

/** With separators; a remainder written with 余 stays as typed. */
export const formatAnswer = (answer: string) => answer.includes('余') ? answer : grouped(answer)

/** Rounded to a whole number, where only whole numbers are asked for. */
export const formatWhole = (answer: string) => answer && grouped(round(answer, 0))
