/** Compares typed answers with the expected answers, and formats typed answers for display. */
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
export const formatAnswer = (typedAnswer: string): string => typedAnswer.includes('余') ? typedAnswer : addThousandsSeparators(typedAnswer)

/** Rounds an answer to a whole number and adds thousands separators. For drills that only ask for whole numbers. */
export const formatAsWholeNumber = (typedAnswer: string): string => typedAnswer && addThousandsSeparators(roundDecimal(typedAnswer, 0))
