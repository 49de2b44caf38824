/** Form of 除算训练, the division drill. */
import type { QuestionTypesRecord } from '../familyForm'
import type { MultiModeForm, Role } from '../form'
import { createFamilyForm } from '../familyForm'
import { allTrainingModes, wholeQuestionModes } from '../modesAndMessages'
import { decimalDivisionFamily } from './decimalDivision'
import { createEstimateFamily } from './estimate'
import { createFillInFamily } from './fillIn'
import { staggeredSubtractionFamily } from './staggeredSubtraction'
import { createMultiDigitDivisionFamily, createOneDigitDivisionFamily, createRemainderDivisionFamily } from './wholeNumberDivision'

/** Creates all question types of the drill. Don't change their keys, because stored tasks contain them. */
export function createDivisionFamilies(isTeacher: boolean) {
  return {
    nineNineFill: createFillInFamily(isTeacher, false),
    remainderFill: createFillInFamily(isTeacher, true),
    guessfisrtquotient: createEstimateFamily(isTeacher),
    offsideMinus: staggeredSubtractionFamily,
    oneDigitDivide: createOneDigitDivisionFamily(isTeacher),
    multidigitDivide: createMultiDigitDivisionFamily(isTeacher),
    remainderDivide: createRemainderDivisionFamily(isTeacher),
    divideSynthesis: decimalDivisionFamily,
  }
}

export function dividedrillV2(role: Role): MultiModeForm<QuestionTypesRecord<ReturnType<typeof createDivisionFamilies>>> {
  return createFamilyForm({
    mode: 'dividedrillV2',
    title: '除算训练',
    common: { kind: 'whole', modes: wholeQuestionModes, written: allTrainingModes, strokes: 0 },
    families: createDivisionFamilies(role === 'teacher'),
  })
}
