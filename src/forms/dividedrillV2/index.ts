/** Form of 除算训练, the division drill. */
import type { Side } from '../form'
import { familyForm } from '../families'
import { allModes, wholeModes } from '../questions'
import { estimate } from './estimate'
import { fill } from './fill'
import { manyDigits, oneDigit, remainder } from './modes'
import { staggered } from './staggered'
import { synthesis } from './synthesis'

export function families(isTeacher: boolean) {
  return {
    nineNineFill: fill(isTeacher, false),
    remainderFill: fill(isTeacher, true),
    guessfisrtquotient: estimate(isTeacher),
    offsideMinus: staggered,
    oneDigitDivide: oneDigit(isTeacher),
    multidigitDivide: manyDigits(isTeacher),
    remainderDivide: remainder(isTeacher),
    divideSynthesis: synthesis,
  }
}

export function dividedrillV2(role: Side) {
  return familyForm({
    mode: 'dividedrillV2',
    title: '除算训练',
    common: { kind: 'whole', modes: wholeModes, written: allModes, strokes: 0 },
    families: families(role === 'teacher'),
  })
}
