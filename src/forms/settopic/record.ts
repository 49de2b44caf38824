/*
 * Defines the record behind the settopic forms and creates it with default values. The settings of
 * all modes are filled in from the start, so fields and conditions can read any path without
 * checking that it exists. The form also uses a new record to reset the other choices.
 */
import type { DivisCfg, MultiCfg, SettopicParams } from '@/config/dataConfig/generatorSettings'
import { createEqualOperandCounts } from '@/utils/questions/digitCounts'

/** The settings for addition and subtraction, multiplication, and division. `calc` is the selected calculation. */
export interface SettopicRecord extends SettopicParams {
  calc: '加减算' | '乘算' | '除算'
  multi: Required<MultiCfg>
  divis: Required<Omit<DivisCfg, 'nengshou'>>
}

/**
 * Returns a new object on each call, because operands are changed in place and must not share
 * their decimals.
 */
const createOperand = (digits = 1) => ({ digits, frac: '0' })

export function createSettopicRecord(isTeacher: boolean, calc: SettopicRecord['calc']): SettopicRecord {
  // The defaults for `diy1` satisfy 除得尽: 2 digits against 1, and no decimals on either side.
  return {
    calc,
    plmin: { mode: 'plus', digits: createEqualOperandCounts(0, isTeacher ? {} : { digit2: 2 }), fdigits: 0, frac: { mode: '0', digits: { digit1: 0, digit2: 0 } } },
    multi: {
      mode: 'diy',
      diy: { multiplicand: createOperand(isTeacher ? 2 : 1), multiplier: createOperand(), isMultiSwitch: false },
      onetick: { mode: 'multiplicand', multiplicand: { ...createOperand(), value: 1 }, multiplier: { ...createOperand(), value: 1 } },
      repeat: { mindigits: 1, maxdigits: 1, strokes: 3, frac: '0' },
    },
    divis: {
      mode: 'diy1',
      diy1: { dividend: createOperand(2), divisor: createOperand(), quotient: 'divisible', visibleType: 'frac' },
      diy2: { divisor: createOperand(), quotient: createOperand() },
      onetick: { dividend: createOperand(), divisor: 1 },
      guessfisrtquotient: { dividend: { digits: 1 }, divisor: { digits: 1, first1: false } },
    },
  }
}
