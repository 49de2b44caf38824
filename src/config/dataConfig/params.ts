/**
 * What the generators on the device are told. A decimal mode (`frac`) is a text: usually the number
 * of decimal places, in the level tables of the junior experts also as many stars as places.
 */

/** `digit3: 5` asks for five operands of three digits. */
export type DigitCounts = Partial<Record<`digit${number}`, number>>

export interface OperandCfg { digits: number, frac: string }

/** A chain of numbers to add and subtract. */
export interface PlminCfg {
  /** Additions only, mixed, both by turns, or a start number from which everything is subtracted. */
  mode: 'plus' | 'plmin' | 'com' | 'minus'
  digits: DigitCounts
  /** The digits of the start number, or of an extra first operand. */
  fdigits: number
  frac: {
    mode: string
    /** Operands below one. */
    digits: { digit1: number, digit2: number }
  }
  /** Subtractions of a mixed chain; without it they follow from its length. */
  minusStrokes?: number
  /** How far into the first teaching order the formulas of a mixed chain may reach. */
  formulasIndex?: number
}

export interface MultiCfg {
  mode: 'diy' | 'onetick' | 'repeat'
  /** Two factors of given lengths. */
  diy?: {
    multiplicand: OperandCfg
    multiplier: OperandCfg
    /** The two settings trade places before every question. */
    isMultiSwitch?: boolean
  }
  /** The factor that `mode` names is drawn by its length, the other is a digit of its `value`. */
  onetick?: {
    mode: 'multiplicand' | 'multiplier'
    multiplicand: OperandCfg & { value?: number }
    multiplier: OperandCfg & { value?: number }
  }
  /** A chain of factors. */
  repeat?: { mindigits: number, maxdigits: number, strokes: number, frac: string }
}

export interface DivisCfg {
  mode: 'diy1' | 'diy2' | 'onetick' | 'guessfisrtquotient' | 'nengshou'
  diy1?: {
    dividend: OperandCfg
    divisor: OperandCfg
    quotient: 'divisible' | 'indivisible'
    /** How a quotient that is not whole is answered: with decimals, or with a remainder. */
    visibleType?: 'frac' | 'rem'
  }
  /** The dividend is the product of the two. */
  diy2?: { divisor: OperandCfg, quotient: OperandCfg }
  /** `divisor` holds the digits that may divide. */
  onetick?: { dividend: OperandCfg, divisor: number }
  /** The answer is the first digit of the quotient. */
  guessfisrtquotient?: { dividend: { digits: number }, divisor: { digits: number, first1: boolean } }
  /** Here the decimals follow the digits instead of being counted among them. */
  nengshou?: { dividend: OperandCfg, divisor: OperandCfg }
}

/** One question as a generator gives it: the operands with their signs, and the answer. */
export interface Question { q: string[], a: string }

export interface SettopicParams {
  /** Selects the generator, and with it the record that is read. */
  calc: '加减算' | '加减算2' | '乘算' | '除算'
  plmin: PlminCfg
  multi: MultiCfg
  divis: DivisCfg
}

export interface FormulasParams {
  /** "param1": `params1` says how many operands of which length; "param2": `params2` counts them by length. */
  mode: 'param1' | 'param2'
  /** A group of the teaching order, or "综合口诀" for several. */
  formulasGroup: string
  /** The chosen formulas of the group; with "综合口诀" the chosen groups. */
  formulasSelected: string[]
  params1: { digits: number, strokes: number }
  params2: DigitCounts
  /** 1 repeats the one digit of an operand over all its places. */
  sameNum: 0 | 1
  /** The teaching order, counted from 0; without it the user's own. */
  order?: number
}

export interface LevelDrillParam {
  standard: string
  /** An exam of the level, or a drill of single kinds out of it. */
  mode: '等级鉴定' | '能手鉴定' | '级别专项' | '能手专项'
  level: number
  /** The kinds of a special drill. */
  spacial: string[]
}
