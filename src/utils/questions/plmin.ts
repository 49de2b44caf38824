/** Generates addition and subtraction chains, such as 12+5-3. The running total is never negative. */
import type { PlminCfg, Question } from '@/config/dataConfig/generatorSettings'
import { sumDecimals, toBig, truncateDecimal } from '@/utils/decimal'
import { NewFormulas } from '@/utils/formulas/chain'
import { createNonRepeatingPicker, draw, shuffle } from '@/utils/random'
import { convertDigitCountsToList, listOperandLengths } from './digitCounts'
import { generateUntilAccepted, generateUnusedValue, noQuestionFoundMessage } from './limitedAttempts'
import { generateDigits, moveDecimalPointLeft } from './randomDigits'

/** Mode of a single chain. Mode "com" alternates between "plus" and "plmin". */
type ChainMode = Exclude<PlminCfg['mode'], 'com'>

interface OperandFunctions {
  /** Generates the operands as whole numbers. Decimal points and, in mode "minus", signs are added later. */
  generateOperands: (mode: ChainMode) => string[]
  /** Formats an operand. By default, an operand has no zeros at the end of its decimals. */
  formatOperand?: (number: string, decimalCount: number) => string
}

/** Generates operands with the given functions and creates questions from them. Avoids repeated questions. */
export function* generateQuestionsFromOperands({ mode, fdigits, frac }: PlminCfg, quantity: number, { generateOperands, formatOperand = number => number }: OperandFunctions): Iterable<Question> {
  const decimalCount = Number(frac?.mode ?? 0)
  function generateQuestion(chainMode: ChainMode) {
    const q = generateOperands(chainMode).map(number => formatOperand(moveDecimalPointLeft(number, decimalCount), decimalCount))
    if (chainMode === 'minus')
      q.splice(0, q.length, formatOperand(generateStartNumber(sumDecimals(q), fdigits), decimalCount), ...q.map(number => `-${number}`))
    else if (fdigits > 0)
      q.unshift(formatOperand(moveDecimalPointLeft(generateDigits(fdigits), decimalCount), decimalCount))
    return { q, a: sumDecimals(q) }
  }
  const usedQuestions = new Set<string>()
  for (let index = 0; index < quantity; index++)
    yield generateUnusedValue(usedQuestions, () => generateQuestion(mode === 'com' ? index % 2 ? 'plmin' : 'plus' : mode))
}

/** Returns a random whole number that is at least `total` and has at most `maxLength` digits. */
function generateStartNumber(total: string, maxLength: number): string {
  const maxNumber = '9'.repeat(maxLength) || '0'
  const minNumber = toBig(total).round(0, 3) // 3 rounds up.
  if (minNumber.gt(maxNumber))
    throw new Error('首笔位数不够大，请把首笔调大')
  const startNumber = toBig(truncateDecimal(toBig(maxNumber).minus(total).times(draw()).plus(total), 0))
  return (startNumber.lt(minNumber) ? minNumber : startNumber).toString()
}

/** Returns how many operands of a mixed chain are subtracted by default: 30 %, rounded. */
export const getStrokeMinusSetting = (operandCount: number): number => Math.floor((3 * operandCount + 5) / 10)

/** Returns a function that generates numbers of a given length. All digits from 1 to 9 are used equally often. */
function createNumberGenerator() {
  const getNextDigit = createNonRepeatingPicker([...'123456789'])
  return (length: number) => Array.from({ length }, getNextDigit).join('')
}

export function plmin(cfg: PlminCfg, quantity: number): Iterable<Question> {
  if (!cfg.digits)
    return []
  const generateNumber = createNumberGenerator()
  const countPerLength = convertDigitCountsToList(cfg.digits)
  return generateQuestionsFromOperands(cfg, quantity, {
    generateOperands: mode => mode === 'plmin' ? generateMixedOperands(countPerLength, cfg) : shuffle(listOperandLengths(countPerLength)).map(generateNumber),
  })
}

/**
 * Generates operands with plus and minus signs. Uses the formula engine, so that the child needs only the bead formulas
 * (口诀) up to `formulasIndex`.
 */
function generateMixedOperands(countPerLength: number[], { minusStrokes, formulasIndex = 45 }: Pick<PlminCfg, 'minusStrokes' | 'formulasIndex'>): string[] {
  const subtractionCount = minusStrokes || getStrokeMinusSetting(listOperandLengths(countPerLength).length)
  // Accept only chains whose running total is never 0, and that never subtract twice in a row.
  const chain = generateUntilAccepted(() => {
    const engine = new NewFormulas(0, formulasIndex, { type: 2, param2: countPerLength }, false, -1, subtractionCount)
    engine.getQA()
    if (!engine.strokeResult.length)
      throw new Error(noQuestionFoundMessage)
    return engine.strokeResult
  }, operands => operands.every(({ result, symb }, index) => result !== 0 && (symb > 0 || operands[index - 1]?.symb !== -1)))
  return chain.map(({ num }) => `${num}`)
}
