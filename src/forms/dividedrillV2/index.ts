/** 除算训练: quotients of many kinds, from the gaps of the times table to remainders and decimals. */
import type { Side } from '../form'
import { familyForm } from '../families'
import { allModes, wholeModes } from '../questions'
import { estimate } from './estimate'
import { fill } from './fill'
import { manyDigits, oneDigit, remainder } from './modes'
import { staggered } from './staggered'
import { synthesis } from './synthesis'

export function families(teacher: boolean) {
  return {
    nineNineFill: fill(teacher, false),
    remainderFill: fill(teacher, true),
    guessfisrtquotient: estimate(teacher),
    offsideMinus: staggered,
    oneDigitDivide: oneDigit(teacher),
    multidigitDivide: manyDigits(teacher),
    remainderDivide: remainder(teacher),
    divideSynthesis: synthesis,
  }
}

export function dividedrillV2(side: Side) {
  return familyForm({
    mode: 'dividedrillV2',
    title: '除算训练',
    common: { kind: 'whole', modes: wholeModes, written: allModes, strokes: 0 },
    families: families(side === 'teacher'),
  })
}
