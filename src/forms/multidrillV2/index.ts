/** 乘算训练: products of many kinds, from the times table to decimals. */
import type { Side } from '../form'
import { familyForm } from '../families'
import { allModes, wholeModes } from '../questions'
import { onetick, places, unitLastCarry } from './places'
import { staggered } from './staggered'
import { synthesis } from './synthesis'
import { carries, timesTable } from './tables'

/** The first factor is called `multiplicand`, as in stored tasks. */
export function families(teacher: boolean) {
  return {
    nineNineFormula: timesTable(teacher),
    offsidePlus: staggered,
    oneDigitMultiTwoDigit: carries,
    oneDigitMulti: places('1位数乘', 1, teacher),
    twoDigitMulti: places('2位数乘', 2, teacher),
    multiSynthesis: synthesis(teacher),
    unitLastCarry: unitLastCarry(teacher),
    onetick: onetick(teacher),
  }
}

export function multidrillV2(side: Side) {
  return familyForm({
    mode: 'multidrillV2',
    title: '乘算训练',
    common: { kind: 'whole', modes: wholeModes, written: allModes, strokes: 0 },
    families: families(side === 'teacher'),
  })
}
