/** Form of 除算训练, the division drill. */
import type { MultiModeForm, Role } from '../formTypes'
import type { QuestionTypesRecord } from '../questionTypeForm'
import { allTrainingModes, wholeQuestionModes } from '../modesAndMessages'
import { createFormWithQuestionTypes } from '../questionTypeForm'
import { decimalDivisionQuestionType } from './decimalDivision'
import { createFillInDivisionQuestionType } from './fillInDivision'
import { createOneDigitDivisionQuestionType } from './oneDigitDivision'
import { createQuotientEstimateQuestionType } from './quotientEstimate'
import { staggeredSubtractionQuestionType } from './staggeredSubtraction'
import { createMultiDigitDivisionQuestionType, createRemainderDivisionQuestionType } from './wholeNumberDivision'

/** Creates all question types of the drill. Don't change their keys, because stored tasks contain them. */
export function createDivisionQuestionTypes(isTeacher: boolean) {
  // The keys pair each question type with its part of the choices. `nineNineFill` and
  // `remainderFill` share one factory and differ only in the second argument. `offsideMinus` and
  // `divideSynthesis` are ready-made objects, so `isTeacher` has no influence on them.
  return {
    nineNineFill: createFillInDivisionQuestionType(isTeacher, false),
    remainderFill: createFillInDivisionQuestionType(isTeacher, true),
    guessfisrtquotient: createQuotientEstimateQuestionType(isTeacher),
    offsideMinus: staggeredSubtractionQuestionType,
    oneDigitDivide: createOneDigitDivisionQuestionType(isTeacher),
    multidigitDivide: createMultiDigitDivisionQuestionType(isTeacher),
    remainderDivide: createRemainderDivisionQuestionType(isTeacher),
    divideSynthesis: decimalDivisionQuestionType,
  }
}

/**
 * The type parameter is derived from what `createDivisionQuestionTypes` returns, so a question
 * type added there becomes part of the form's type without a second list to maintain.
 */
export function dividedrillV2(role: Role): MultiModeForm<QuestionTypesRecord<ReturnType<typeof createDivisionQuestionTypes>>> {
  // Every role other than 'teacher' gets the variant for non-teachers. For example, 1位数除 then
  // begins with the divisors 2 to 9 instead of 1 to 9.
  return createFormWithQuestionTypes({
    mode: 'dividedrillV2',
    title: '除算训练',
    commonProperties: { kind: 'whole', modes: wholeQuestionModes, written: allTrainingModes, strokes: 0 },
    questionTypes: createDivisionQuestionTypes(role === 'teacher'),
  })
}
