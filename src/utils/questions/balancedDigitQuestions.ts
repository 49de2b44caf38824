/**
 * Generates add-subtract questions that use all ten digits equally often. Few operands end in 0. No form offers this
 * question type (加减算2), but stored drills can contain it.
 */
import type { PlminCfg, Question } from '@/config/dataConfig/generatorSettings'
import { toBig } from '@/utils/decimal'
import { randomFraction } from '@/utils/random'
import { generateAddSubtractQuestions } from './addSubtractQuestions'
import { generateBalancedNumber } from './balancedNumber'
import { convertDigitCountsToList, getDigitCountOfEachOperand } from './digitCounts'
import { generateUntilAccepted } from './limitedAttempts'
import { alternateLargestAndSmallest } from './operandOrder'

export function* generateBalancedDigitQuestions(settings: PlminCfg, quantity: number): Iterable<Question> {
  if (!settings.digits)
    return
  const digitCounts = alternateLargestAndSmallest(getDigitCountOfEachOperand(convertDigitCountsToList(settings.digits)))
  const decimalCount = Number(settings.frac?.mode ?? 0)
  const generateNumbers = (hasSubtractions: boolean) => generateUntilAccepted(
    () => tryToGenerateNumbers(digitCounts, hasSubtractions, decimalCount > 0),
    numbers => numbers !== undefined,
    400,
  )
  for (const { q, a } of generateAddSubtractQuestions(settings, quantity, generateNumbers))
    yield { q: q.map(operand => toBig(operand).toFixed(decimalCount)), a }
}

/**
 * Generates the numbers of one question. Subtracted numbers begin with a minus sign. Returns undefined if no suitable
 * number is found, or if the running total would be negative.
 */
function tryToGenerateNumbers(digitCounts: number[], hasSubtractions: boolean, hasDecimals: boolean): string[] | undefined {
  const numbers: string[] = []
  const signedNumbers: string[] = []
  let total = 0n
  for (const digitCount of digitCounts) {
    const number = generateBalancedNumber(digitCount, numbers, hasDecimals)
    if (number === undefined)
      return
    const isSubtracted = hasSubtractions && canSubtractAfter(signedNumbers.at(-1)) && randomFraction() < 0.5
    const signedNumber = isSubtracted ? `-${number}` : number
    total += BigInt(signedNumber)
    if (total < 0n)
      return
    numbers.push(number)
    signedNumbers.push(signedNumber)
  }
  return signedNumbers
}

/** The first number is never subtracted, and never two numbers in a row. */
function canSubtractAfter(previousNumber: string | undefined): boolean {
  return previousNumber !== undefined && !previousNumber.startsWith('-')
}
