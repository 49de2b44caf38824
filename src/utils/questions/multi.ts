/** Generates multiplication questions with two or more factors. */
import type { MultiCfg, Question } from '@/config/dataConfig/generatorSettings'
import { roundDecimal, toBig } from '@/utils/decimal'
import { pickRandom } from '@/utils/random'
import { generateUntilAccepted, generateUnusedValue } from './limitedAttempts'
import { generateRandomDigits, moveDecimalPointLeft, pickRandomDigit, randomDigitCount, replaceOneByTwo } from './randomDigits'
import { defaultAnswerDecimalCount } from './rounding'

/**
 * Generates a question that isn't in `usedQuestions`, and adds the question there. Repeats a question only if hardly
 * any new question is left.
 */
export function multi(settings: MultiCfg, usedQuestions = new Set<string>()): Question {
  // Only these two functions change the caller's settings.
  swapFactorSettings(settings)
  raiseMaxDigits(settings)

  const generateQuestion = () => createQuestion(generateFactors(settings))
  // Skip questions whose answer is rounded to 0, such as 0.01x0.02.
  const generateSuitableQuestion = () => generateUntilAccepted(generateQuestion, ({ a }) => a !== '0')
  return generateUnusedValue(usedQuestions, generateSuitableQuestion)
}

/**
 * 交替互换 (swap the factors in turn): swaps the settings of the two factors before each question, so that the longer
 * factor comes first in every second question. The caller's settings keep the order for the next question.
 */
function swapFactorSettings({ mode, diy }: MultiCfg): void {
  if (mode === 'diy' && diy?.isMultiSwitch)
    [diy.multiplicand, diy.multiplier] = [diy.multiplier, diy.multiplicand]
}

/** Corrects a maximum number of digits that is smaller than the minimum. */
function raiseMaxDigits({ mode, repeat }: MultiCfg): void {
  if (mode === 'repeat' && repeat && repeat.maxdigits < repeat.mindigits)
    repeat.maxdigits = repeat.mindigits
}

type Factors = [string, ...string[]]

function createQuestion([firstFactor, ...otherFactors]: Factors): Question {
  const product = otherFactors.reduce((partialProduct, factor) => partialProduct.times(factor), toBig(firstFactor))
  return {
    q: [firstFactor, ...otherFactors.map(factor => `x${factor}`)],
    a: roundDecimal(product, defaultAnswerDecimalCount),
  }
}

function generateFactors({ mode, diy, onetick, repeat }: MultiCfg): Factors {
  if (mode === 'diy' && diy)
    return generateTwoFactors(diy)
  if (mode === 'onetick' && onetick)
    return generateNumberAndDigit(onetick)
  if (mode === 'repeat' && repeat && repeat.strokes > 0)
    return generateSeveralFactors(repeat)
  throw new Error('数据异常')
}

const missingDigitsMessages = { multiplicand: '请选择被乘数位数！', multiplier: '请选择乘数位数！' }

/** Throws an error if the user hasn't chosen a number of digits. */
function checkDigitCount(role: keyof typeof missingDigitsMessages, digitCount: number): void {
  if (!(digitCount > 0))
    throw new Error(missingDigitsMessages[role])
}

/** Returns a random number. The decimals are part of its digits: 3 digits with 2 decimals can be 4.56, but not 4.06. */
function generateFactor(digitCount: number, frac: string): string {
  const wholeNumber = replaceOneByTwo(generateRandomDigits(digitCount))
  return moveDecimalPointLeft(wholeNumber, Number(frac))
}

function generateTwoFactors({ multiplicand, multiplier }: NonNullable<MultiCfg['diy']>): Factors {
  checkDigitCount('multiplicand', multiplicand.digits)
  checkDigitCount('multiplier', multiplier.digits)
  return [generateFactor(multiplicand.digits, multiplicand.frac), generateFactor(multiplier.digits, multiplier.frac)]
}

function generateNumberWithRandomDecimals(digitCount: number): string {
  const wholeNumber = generateRandomDigits(digitCount, 0)
  const decimalCount = pickRandom(digitCount === 1 ? [1, 2, 2, 2] : [1, 2, 0, 0])
  return moveDecimalPointLeft(wholeNumber, decimalCount)
}

/**
 * Functions that generate a factor if the other factor has only one digit. The key is `frac`. With 1 and 2, the
 * decimals are additional digits. With 3, the number of decimals is random.
 */
const numberGenerators: Record<string, (digitCount: number) => string> = {
  0: digitCount => replaceOneByTwo(generateRandomDigits(digitCount, 0)),
  1: digitCount => `${generateRandomDigits(digitCount, 0)}.${generateRandomDigits(1)}`,
  2: digitCount => `${generateRandomDigits(digitCount, 0)}.${generateRandomDigits(2)}`,
  3: generateNumberWithRandomDecimals,
  4: () => `0.0${generateRandomDigits(1)}`,
  5: () => `0.${generateRandomDigits(1)}`,
}

/** Returns a random number and a factor with one digit. `mode` says which of the two factors is the random number. */
function generateNumberAndDigit(onetick: NonNullable<MultiCfg['onetick']>): Factors {
  const { mode, multiplicand, multiplier } = onetick
  const { digits: digitCount, frac } = onetick[mode]
  checkDigitCount(mode, digitCount)
  const generateNumber = numberGenerators[frac]
  if (!generateNumber)
    throw new Error('数据异常')
  const number = generateNumber(digitCount)
  if (mode === 'multiplicand')
    return [number, pickRandomDigit(multiplier.value)]
  return [pickRandomDigit(multiplicand.value), number]
}

function generateSeveralFactors({ mindigits, maxdigits, strokes, frac }: NonNullable<MultiCfg['repeat']>): Factors {
  checkDigitCount('multiplicand', mindigits)
  const generateNextFactor = () => generateFactor(randomDigitCount(mindigits, maxdigits), frac)
  const firstFactor = generateNextFactor()
  const otherFactors = Array.from({ length: strokes - 1 }, generateNextFactor)
  return [firstFactor, ...otherFactors]
}
