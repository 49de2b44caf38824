/** Generates multiplication questions with two or more factors. */
import type { Factors } from './multiplicationFactors'
import type { MultiCfg, Question } from '@/config/dataConfig/generatorSettings'
import { roundDecimal, toBig } from '@/utils/decimal'
import { generateUntilAccepted, generateUnusedValue } from './limitedAttempts'
import { generateFactors } from './multiplicationFactors'
import { defaultAnswerDecimalCount } from './rounding'

/**
 * Generates a question that isn't in `usedQuestions`, and adds the question there. Repeats a question only if hardly
 * any new question is left. Also changes the caller's `settings` to those of this question, because 交替互换 swaps the
 * factors each time.
 */
export function multi(settings: MultiCfg, usedQuestions = new Set<string>()): Question {
  Object.assign(settings, getNextSettings(settings))
  const generateQuestion = () => createQuestion(generateFactors(settings))
  // Skip questions whose answer is rounded to 0, such as 0.01x0.02.
  const generateSuitableQuestion = () => generateUntilAccepted(generateQuestion, ({ a }) => a !== '0')
  return generateUnusedValue(usedQuestions, generateSuitableQuestion)
}

/** Returns the settings of the next question. `settings` are those of the previous question. */
function getNextSettings(settings: MultiCfg): MultiCfg {
  const { mode, diy, repeat } = settings
  // 交替互换 (swap the factors in turn): the longer factor comes first in every second question.
  if (mode === 'diy' && diy?.isMultiSwitch)
    return { ...settings, diy: { ...diy, multiplicand: diy.multiplier, multiplier: diy.multiplicand } }
  // The maximum number of digits can't be smaller than the minimum.
  if (mode === 'repeat' && repeat && repeat.maxdigits < repeat.mindigits)
    return { ...settings, repeat: { ...repeat, maxdigits: repeat.mindigits } }
  return settings
}

function createQuestion([firstFactor, ...otherFactors]: Factors): Question {
  const product = otherFactors.reduce((partialProduct, factor) => partialProduct.times(factor), toBig(firstFactor))
  return {
    q: [firstFactor, ...otherFactors.map(factor => `x${factor}`)],
    a: roundDecimal(product, defaultAnswerDecimalCount),
  }
}
