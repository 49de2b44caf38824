/** Generates multiplication questions with two or more factors. */
import type { MultiCfg, OperandCfg, Question } from '@/config/dataConfig/generatorSettings'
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
  // Swap the factors in the settings object itself, so that the longer factor comes first in every second question.
  if (settings.mode === 'diy' && settings.diy?.isMultiSwitch)
    [settings.diy.multiplicand, settings.diy.multiplier] = [settings.diy.multiplier, settings.diy.multiplicand]
  // Skip questions whose answer is rounded to 0, such as 0.01x0.02.
  return generateUnusedValue(usedQuestions, () => generateUntilAccepted(() => createQuestion(generateFactors(settings)), ({ a }) => a !== '0'))
}

function createQuestion([firstFactor, ...otherFactors]: Factors): Question {
  return {
    q: [firstFactor, ...otherFactors.map(factor => `x${factor}`)],
    a: roundDecimal(otherFactors.reduce((product, factor) => product.times(factor), toBig(firstFactor)), defaultAnswerDecimalCount),
  }
}

type Factors = [string, ...string[]]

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

/** Returns the settings unchanged. Throws an error if the user hasn't chosen a number of digits. */
function checkDigitCount(role: keyof typeof missingDigitsMessages, factorCfg: OperandCfg): OperandCfg {
  if (!(factorCfg.digits > 0))
    throw new Error(missingDigitsMessages[role])
  return factorCfg
}

/** Returns a random number. The decimals are part of its digits: 3 digits with 2 decimals can be 4.56, but not 4.06. */
const generateFactor = ({ digits: digitCount, frac }: OperandCfg): string => moveDecimalPointLeft(replaceOneByTwo(generateRandomDigits(digitCount)), Number(frac))

function generateTwoFactors({ multiplicand, multiplier }: NonNullable<MultiCfg['diy']>): Factors {
  checkDigitCount('multiplicand', multiplicand)
  checkDigitCount('multiplier', multiplier)
  return [generateFactor(multiplicand), generateFactor(multiplier)]
}

/**
 * Functions that generate a factor if the other factor has only one digit. The key is `frac`. With 1 and 2, the
 * decimals are additional digits. With 3, the number of decimals is random.
 */
const numberGenerators: Record<string, (digitCount: number) => string> = {
  0: digitCount => replaceOneByTwo(generateRandomDigits(digitCount, 0)),
  1: digitCount => `${generateRandomDigits(digitCount, 0)}.${generateRandomDigits(1)}`,
  2: digitCount => `${generateRandomDigits(digitCount, 0)}.${generateRandomDigits(2)}`,
  3: digitCount => moveDecimalPointLeft(generateRandomDigits(digitCount, 0), pickRandom([1, 2, ...(digitCount === 1 ? [2, 2] : [0, 0])])),
  4: () => `0.0${generateRandomDigits(1)}`,
  5: () => `0.${generateRandomDigits(1)}`,
}

function generateNumberAndDigit({ mode, ...factorCfgs }: NonNullable<MultiCfg['onetick']>): Factors {
  const { digits: digitCount, frac } = checkDigitCount(mode, factorCfgs[mode])
  const number = numberGenerators[frac]?.(digitCount)
  if (!number)
    throw new Error('数据异常')
  return mode === 'multiplicand'
    ? [number, pickRandomDigit(factorCfgs.multiplier.value)]
    : [pickRandomDigit(factorCfgs.multiplicand.value), number]
}

function generateSeveralFactors(repeat: NonNullable<MultiCfg['repeat']>): Factors {
  const { mindigits, strokes, frac } = repeat
  checkDigitCount('multiplicand', { digits: mindigits, frac })
  repeat.maxdigits = Math.max(mindigits, repeat.maxdigits)
  const generateNextFactor = () => generateFactor({ digits: randomDigitCount(mindigits, repeat.maxdigits), frac })
  return [generateNextFactor(), ...Array.from({ length: strokes - 1 }, generateNextFactor)]
}
