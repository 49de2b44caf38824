/** The exams of the grading standards: every level is a list of sections, each made by one generator. */
import type { DivisCfg, MultiCfg, OperandCfg, PlminCfg } from './params'

/** One section of an exam: `area` questions of one kind. */
export type QConfig = { area: number } & (
  | { mode: 'plmin', cfg: PlminCfg }
  | { mode: 'multi', cfg: MultiCfg }
  | { mode: 'divis', cfg: DivisCfg }
)

/** Level 1 is the hardest. */
export interface LevelTableEntry { level: number, qconfig: QConfig[] }

/** What the two numbers of a division section say, which is the same throughout a standard. */
const divisions = {
  diy1: (dividend: OperandCfg, divisor: OperandCfg): DivisCfg => ({ mode: 'diy1', diy1: { dividend, divisor, quotient: 'divisible' } }),
  diy2: (divisor: OperandCfg, quotient: OperandCfg): DivisCfg => ({ mode: 'diy2', diy2: { divisor, quotient } }),
  nengshou: (dividend: OperandCfg, divisor: OperandCfg): DivisCfg => ({ mode: 'nengshou', nengshou: { dividend, divisor } }),
}

/**
 * Reads the levels of a standard, beginning with level 1. Sections are parted by ";" or a new line:
 *
 *     +3 0,4,10       three additions, each of four rows with two digits and ten rows with three
 *     ±2 0,4,10 -3    two mixed chains of such rows, of which three are subtracted
 *     +3 0,4,10 .2    the last two digits of every row are decimals
 *     ±20 5 #1        only the first formula of the abacus is needed
 *     x5 2 3          five multiplications of a number with two digits by one with three
 *     ÷ 3:**** 1:2    one division; the decimal mode follows the colon
 */
export function levels(division: keyof typeof divisions, texts: string[]): LevelTableEntry[] {
  const section = (text: string): QConfig => {
    const [head = '', ...words] = text.trim().split(/\s+/)
    const area = Number(head.slice(1)) || 1
    if (head.startsWith('x'))
      return { area, mode: 'multi', cfg: { mode: 'diy', diy: { multiplicand: operand(words[0]), multiplier: operand(words[1]) } } }
    if (head.startsWith('÷'))
      return { area, mode: 'divis', cfg: divisions[division](operand(words[0]), operand(words[1])) }
    return { area, mode: 'plmin', cfg: chain(head.startsWith('+') ? 'plus' : 'plmin', words) }
  }
  return texts.map((text, at) => ({ level: at + 1, qconfig: text.trim().split(/[;\n]/).map(section) }))
}

function operand(word = ''): OperandCfg {
  const [digits, frac = '0'] = word.split(':')
  return { digits: Number(digits), frac }
}

function chain(mode: 'plus' | 'plmin', [rows = '', ...settings]: string[]): PlminCfg {
  const counts = rows.split(',').map(Number)
  const setting = (mark: string) => settings.find(word => word.startsWith(mark))?.slice(1)
  const [minusStrokes, formulasIndex] = [setting('-'), setting('#')]
  return {
    mode,
    digits: Object.fromEntries(Array.from({ length: Math.max(8, counts.length) }, (_, at) => [`digit${at + 1}`, counts[at] ?? 0])),
    frac: { mode: setting('.') ?? '0', digits: { digit1: 0, digit2: 0 } },
    fdigits: 0,
    ...(minusStrokes && { minusStrokes: Number(minusStrokes) }),
    ...(formulasIndex && { formulasIndex: Number(formulasIndex) }),
  }
}
