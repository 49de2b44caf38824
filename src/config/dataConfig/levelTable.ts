/** Parses the exams of the grading standards. All questions in a section of an exam have the same settings. */
import type { DivisCfg, MultiCfg, OperandCfg, PlminCfg } from './generatorSettings'

/** One section of an exam. `area` is the number of questions, `mode` is their type. */
export type QConfig = { area: number } & (
  | { mode: 'plmin', cfg: PlminCfg }
  | { mode: 'multi', cfg: MultiCfg }
  | { mode: 'divis', cfg: DivisCfg }
)

/** Level 1 is the hardest. */
export interface LevelTableEntry { level: number, qconfig: QConfig[] }

/**
 * Create the settings of a division from the two numbers in the text of a section. In some grading standards, these are
 * the dividend and the divisor, in others the divisor and the quotient.
 */
const createDivisionConfig = {
  diy1: (dividend: OperandCfg, divisor: OperandCfg): DivisCfg => ({ mode: 'diy1', diy1: { dividend, divisor, quotient: 'divisible' } }),
  diy2: (divisor: OperandCfg, quotient: OperandCfg): DivisCfg => ({ mode: 'diy2', diy2: { divisor, quotient } }),
  nengshou: (dividend: OperandCfg, divisor: OperandCfg): DivisCfg => ({ mode: 'nengshou', nengshou: { dividend, divisor } }),
}

/**
 * Parses the levels of a grading standard, beginning with level 1. Sections are separated by ";" or a line break:
 *
 *     +3 0,4,10       3 additions, each with 4 operands of two digits and 10 operands of three digits
 *     ±2 0,4,10 -3    2 questions with the same operand counts; 3 operands are subtracted, the others added
 *     +3 0,4,10 .2    the last 2 digits of every operand are decimals
 *     ±20 5 #1        20 questions with 5 one-digit operands that need only the first formula of the teaching order
 *     x5 2 3          5 multiplications: a number with 2 digits times a number with 3 digits
 *     ÷ 3:**** 1:2    1 division; the text after each colon is `frac`, which says how many decimals the number has
 */
export function parseExamLevels(divisionMode: keyof typeof createDivisionConfig, levelTexts: string[]): LevelTableEntry[] {
  const parseSection = (text: string): QConfig => {
    const [typeAndCount = '', ...words] = text.trim().split(/\s+/)
    const area = Number(typeAndCount.slice(1)) || 1
    if (typeAndCount.startsWith('x'))
      return { area, mode: 'multi', cfg: { mode: 'diy', diy: { multiplicand: parseDigitsAndDecimals(words[0]), multiplier: parseDigitsAndDecimals(words[1]) } } }
    if (typeAndCount.startsWith('÷'))
      return { area, mode: 'divis', cfg: createDivisionConfig[divisionMode](parseDigitsAndDecimals(words[0]), parseDigitsAndDecimals(words[1])) }
    return { area, mode: 'plmin', cfg: parseAddSubtractSettings(typeAndCount.startsWith('+') ? 'plus' : 'plmin', words) }
  }
  return levelTexts.map((text, index) => ({ level: index + 1, qconfig: text.trim().split(/[;\n]/).map(parseSection) }))
}

function parseDigitsAndDecimals(word = ''): OperandCfg {
  const [digits, frac = '0'] = word.split(':')
  return { digits: Number(digits), frac }
}

function parseAddSubtractSettings(mode: 'plus' | 'plmin', [operandCounts = '', ...settings]: string[]): PlminCfg {
  const counts = operandCounts.split(',').map(Number)
  const readSetting = (mark: string) => settings.find(word => word.startsWith(mark))?.slice(1)
  const [minusStrokes, formulasIndex] = [readSetting('-'), readSetting('#')]
  return {
    mode,
    digits: Object.fromEntries(Array.from({ length: Math.max(8, counts.length) }, (_, index) => [`digit${index + 1}`, counts[index] ?? 0])),
    frac: { mode: readSetting('.') ?? '0', digits: { digit1: 0, digit2: 0 } },
    fdigits: 0,
    ...(minusStrokes && { minusStrokes: Number(minusStrokes) }),
    ...(formulasIndex && { formulasIndex: Number(formulasIndex) }),
  }
}
