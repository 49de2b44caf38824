/** Compares the child's answers with the expected answers, and formats them for display. */
import { addThousandsSeparators, roundDecimal, toBig } from '../decimal'

/** Splits an answer with a remainder, such as "12余3" or "12......3", into quotient and remainder. */
const splitRemainder = (answer: string) => answer.split(/余|\.{6}/)

const areEqualNumbers = (a: string, b: string) => a === b || (!!a && !!b && toBig(a).eq(b))

/** Returns whether both answers have the same value: 7.0 equals 7, and 12余0 equals 12. */
export function hasSameValue(typedAnswer: string, expectedAnswer: string): boolean {
  const [quotient = '', remainder = '0'] = splitRemainder(typedAnswer)
  const [expectedQuotient = '', expectedRemainder = '0'] = splitRemainder(expectedAnswer)
  return areEqualNumbers(quotient, expectedQuotient) && areEqualNumbers(remainder, expectedRemainder)
}

/** Adds thousands separators. An answer with the remainder sign 余 stays unchanged. */
export const formatAnswer = (answer: string): string => answer.includes('余') ? answer : addThousandsSeparators(answer)

/** Rounds an answer to a whole number and adds thousands separators. An empty answer stays empty. */
export const formatAsWholeNumber = (answer: string): string => answer && addThousandsSeparators(roundDecimal(answer, 0))
