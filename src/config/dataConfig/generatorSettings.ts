/** Settings for the question generators that run on the device. */

/** How many operands have 1, 2, 3 … digits. For example, `digit3: 5` means five operands with three digits. */
export type DigitCounts = Partial<Record<`digit${number}`, number>>

/**
 * `digits` is the number of digits. `frac` is usually the number of decimals, but it has special values in some
 * generators: "****" means four decimals, and "5" can mean a number such as 0.7.
 */
export interface OperandCfg { digits: number, frac: string }

/** Settings of add-subtract questions, such as 12+5-3. */
export interface PlminCfg {
  /**
   * "plus": only additions. "plmin": additions and subtractions. "com": "plus" and "plmin" in turn.
   * "minus": a start number from which all other operands are subtracted.
   */
  mode: 'plus' | 'plmin' | 'com' | 'minus'
  digits: DigitCounts
  /**
   * Mode "minus": maximum number of digits of the start number. Other modes: number of digits of an additional first
   * operand, or 0 for no additional operand.
   */
  fdigits: number
  frac: {
    /** Number of decimals, as text. */
    mode: string
    /** Number of additional operands below 1: `digit1` with one decimal, `digit2` with two. */
    digits: { digit1: number, digit2: number }
  }
  /** Mode "plmin": number of subtracted operands. By default, about 30 % of the operands are subtracted. */
  minusStrokes?: number
  /** Mode "plmin": last formula (口诀) that a question may need, as its position in the first teaching order, from 1. */
  formulasIndex?: number
}

export interface MultiCfg {
  mode: 'diy' | 'onetick' | 'repeat'
  /** Two random factors. */
  diy?: {
    multiplicand: OperandCfg
    multiplier: OperandCfg
    /** Swaps the settings of the two factors before every question. */
    isMultiSwitch?: boolean
  }
  /** `mode` names the factor that is a random number. The other factor has one digit: `value` 357 means 3, 5 or 7. */
  onetick?: {
    mode: 'multiplicand' | 'multiplier'
    multiplicand: OperandCfg & { value?: number }
    multiplier: OperandCfg & { value?: number }
  }
  /** A product of several factors. `strokes` is the number of factors. */
  repeat?: { mindigits: number, maxdigits: number, strokes: number, frac: string }
}

export interface DivisCfg {
  mode: 'diy1' | 'diy2' | 'onetick' | 'guessfisrtquotient' | 'nengshou'
  diy1?: {
    dividend: OperandCfg
    divisor: OperandCfg
    quotient: 'divisible' | 'indivisible'
    /** Answer of a division that has a remainder: "frac" with decimals, "rem" with the remainder. */
    visibleType?: 'frac' | 'rem'
  }
  /** The dividend is calculated: divisor × quotient. */
  diy2?: { divisor: OperandCfg, quotient: OperandCfg }
  /** The divisor has one digit: `divisor` 357 means 3, 5 or 7. */
  onetick?: { dividend: OperandCfg, divisor: number }
  /** The child answers only the first digit of the quotient. `first1`: the divisor begins with 1. */
  guessfisrtquotient?: { dividend: { digits: number }, divisor: { digits: number, first1: boolean } }
  /** Junior expert exam. Here, `digits` counts only the digits before the decimal point. */
  nengshou?: { dividend: OperandCfg, divisor: OperandCfg }
}

/** A generated question: the operands and the answer. For example, `q: ['12', '-5'], a: '7'`. */
export interface Question { q: string[], a: string }

export interface SettopicParams {
  /** Selects the generator. Each generator reads only one of the settings `plmin`, `multi` and `divis`. */
  calc: '加减算' | '加减算2' | '乘算' | '除算'
  plmin: PlminCfg
  multi: MultiCfg
  divis: DivisCfg
}

export interface FormulasParams {
  /** "param1": all operands have equally many digits (`params1`). "param2": the digit counts differ (`params2`). */
  mode: 'param1' | 'param2'
  /** Name of a formula group in the teaching order, or "综合口诀" for several groups. */
  formulasGroup: string
  /** Names of the selected formulas. With "综合口诀", names of the selected groups. */
  formulasSelected: string[]
  params1: { digits: number, strokes: number }
  params2: DigitCounts
  /** 1: all digits of an operand are equal, such as 444. */
  sameNum: 0 | 1
  /** Index of the teaching order (the order in which a school teaches formulas), from 0. By default, the user's own. */
  order?: number
}

export interface LevelDrillParam {
  standard: string
  /** 鉴定: a complete exam. 专项: a special drill with selected question types of the exam. */
  mode: '等级鉴定' | '能手鉴定' | '级别专项' | '能手专项'
  level: number
  /** Selected question types of a special drill, such as "plus" or "multi". */
  spacial: string[]
}
