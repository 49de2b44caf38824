/** What a drill that is generated on the device is told. */
import type { DigitCounts, DivisCfg, MultiCfg, PlminCfg } from '@/config/dataConfig/params'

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
