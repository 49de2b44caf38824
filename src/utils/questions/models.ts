/** What a drill that is generated on the device is told, and new, empty records of every shape. */
import type { DigitCounts, DivisCfg, MultiCfg, OperandCfg, PlminCfg } from '@/config/dataConfig/params'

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

/** 一脑双算: two chains at once, of `strokes` operands with `min` to `max` digits before the decimals. */
export interface TwinsOptions { min: number, max: number, strokes: number, mode: '0' | '1' | '2' }

export const initDigitsParam = (): DigitCounts => Object.fromEntries(Array.from({ length: 10 }, (_, i) => [`digit${i + 1}`, 0]))
const initOperand = (): OperandCfg => ({ digits: 0, frac: '0' })
export const initPlminParams = (): PlminCfg => ({ mode: 'plus', digits: initDigitsParam(), fdigits: 0, frac: { mode: '0', digits: { digit1: 0, digit2: 0 } } })

const multiBlocks = {
  diy: () => ({ multiplicand: initOperand(), multiplier: initOperand(), isMultiSwitch: false }),
  onetick: () => ({ multiplicand: initOperand(), multiplier: initOperand(), mode: 'multiplicand' }),
  repeat: () => ({ maxdigits: 0, mindigits: 0, strokes: 0, frac: '0' }),
}

const divisBlocks = {
  diy1: () => ({ dividend: initOperand(), divisor: initOperand(), quotient: 'divisible', visibleType: 'frac' }),
  diy2: () => ({ divisor: initOperand(), quotient: initOperand() }),
  onetick: () => ({ dividend: initOperand(), divisor: 0 }),
  guessfisrtquotient: () => ({ dividend: { digits: 0 }, divisor: { digits: 0, first1: false } }),
  nengshou: () => ({ dividend: initOperand(), divisor: initOperand() }),
}

/** An empty multiplication, with the block of its mode only. */
export const initMulti = (mode: MultiCfg['mode']): MultiCfg => ({ mode, [mode]: multiBlocks[mode]() })

/** An empty division, with the block of its mode only. */
export const initDivis = (mode: DivisCfg['mode']): DivisCfg => ({ mode, [mode]: divisBlocks[mode]() })
