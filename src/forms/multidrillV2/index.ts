/**
 * Form of 乘算训练, the multiplication drill. In all its settings, `multiplicand` is the first factor. This name can't be
 * changed, because stored tasks contain it.
 */
import type { Side } from '../form'
import { familyForm } from '../families'
import { allModes, wholeModes } from '../questions'
import { onetick, places, unitLastCarry } from './places'
import { staggered } from './staggered'
import { synthesis } from './synthesis'
import { carries, timesTable } from './tables'

export function families(isTeacher: boolean) {
  return {
    nineNineFormula: timesTable(isTeacher),
    offsidePlus: staggered,
    oneDigitMultiTwoDigit: carries,
    oneDigitMulti: places('1位数乘', 1, isTeacher),
    twoDigitMulti: places('2位数乘', 2, isTeacher),
    multiSynthesis: synthesis(isTeacher),
    unitLastCarry: unitLastCarry(isTeacher),
    onetick: onetick(isTeacher),
  }
}

export function multidrillV2(role: Side) {
  return familyForm({
    mode: 'multidrillV2',
    title: '乘算训练',
    common: { kind: 'whole', modes: wholeModes, written: allModes, strokes: 0 },
    families: families(role === 'teacher'),
  })
}
