/** Generates the random factors of a multiplication question. */
import type { MultiCfg, OperandCfg } from '@/config/dataConfig/generatorSettings'
import { pickRandom } from '@/utils/random'
import { checkDigitCount, generateRandomDigits, moveDecimalPointLeft, pickRandomDigit, randomDigitCount, replaceOneByTwo } from './randomDigits'

export type Factors = [string, ...string[]]

export function generateFactors({ mode, diy, onetick, repeat }: MultiCfg): Factors {
  if (mode === 'diy' && diy)
    return generateTwoFactors(diy)
  if (mode === 'onetick' && onetick)
    return generateLongAndShortFactor(onetick)
  if (mode === 'repeat' && repeat && repeat.strokes > 0)
    return generateSeveralFactors(repeat)
  throw new Error('数据异常')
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

/** Generates a factor with several digits. `frac` isn't always the number of decimals here. */
function generateLongFactor({ digits: digitCount, frac }: OperandCfg): string {
  // Some stored drills contain a number instead of a text.
  switch (String(frac)) {
    case '0': return replaceOneByTwo(generateRandomDigits(digitCount, 0))
    // The decimals are additional digits.
    case '1':
    case '2': return `${generateRandomDigits(digitCount, 0)}.${generateRandomDigits(Number(frac))}`
    case '3': return generateNumberWithRandomDecimals(digitCount)
    case '4': return `0.0${generateRandomDigits(1)}`
    case '5': return `0.${generateRandomDigits(1)}`
  }
  throw new Error('数据异常')
}

/** Returns a factor with several digits and a factor with one digit. `mode` names the one with several digits. */
function generateLongAndShortFactor({ mode, multiplicand, multiplier }: NonNullable<MultiCfg['onetick']>): Factors {
  if (mode === 'multiplicand') {
    checkDigitCount('multiplicand', multiplicand.digits)
    return [generateLongFactor(multiplicand), pickRandomDigit(multiplier.value)]
  }
  checkDigitCount('multiplier', multiplier.digits)
  const longFactor = generateLongFactor(multiplier)
  return [pickRandomDigit(multiplicand.value), longFactor]
}

function generateSeveralFactors({ mindigits, maxdigits, strokes, frac }: NonNullable<MultiCfg['repeat']>): Factors {
  checkDigitCount('multiplicand', mindigits)
  const generateNextFactor = () => generateFactor(randomDigitCount(mindigits, maxdigits), frac)
  const firstFactor = generateNextFactor()
  const otherFactors = Array.from({ length: strokes - 1 }, generateNextFactor)
  return [firstFactor, ...otherFactors]
}
