import type { DivisCfg, MultiCfg, SettopicParams } from '@/config/dataConfig/params'
import { counts } from '@/utils/questions/counts'

/** With the settings of every type at once, so that each is as it was left when it is chosen again. */
export interface SettopicRecord extends SettopicParams {
  calc: '加减算' | '乘算' | '除算'
  multi: Required<MultiCfg>
  divis: Required<Omit<DivisCfg, 'nengshou'>>
}

const sized = (digits = 1) => ({ digits, frac: '0' })

export function initial(teacher: boolean, calc: SettopicRecord['calc']): SettopicRecord {
  return {
    calc,
    plmin: { mode: 'plus', digits: counts(0, teacher ? {} : { digit2: 2 }), fdigits: 0, frac: { mode: '0', digits: { digit1: 0, digit2: 0 } } },
    multi: {
      mode: 'diy',
      diy: { multiplicand: sized(teacher ? 2 : 1), multiplier: sized(), isMultiSwitch: false },
      onetick: { mode: 'multiplicand', multiplicand: { ...sized(), value: 1 }, multiplier: { ...sized(), value: 1 } },
      repeat: { mindigits: 1, maxdigits: 1, strokes: 3, frac: '0' },
    },
    divis: {
      mode: 'diy1',
      diy1: { dividend: sized(2), divisor: sized(), quotient: 'divisible', visibleType: 'frac' },
      diy2: { divisor: sized(), quotient: sized() },
      onetick: { dividend: sized(), divisor: 1 },
      guessfisrtquotient: { dividend: { digits: 1 }, divisor: { digits: 1, first1: false } },
    },
  }
}
