/**
 * Form of 乘算训练, the multiplication drill. In most of its settings, `multiplicand` is the first factor and `multiplier`
 * the second. These names can't be changed, because stored tasks contain them. Only `fillTypes` uses them the other way
 * round, as the question service does.
 */
import type { MultiModeForm, Role } from '../formTypes'
import type { QuestionTypesRecord } from '../questionTypeForm'
import { allTrainingModes, wholeQuestionModes } from '../modesAndMessages'
import { createFormWithQuestionTypes } from '../questionTypeForm'
import { createDecimalMultiplicationQuestionType } from './decimalMultiplication'
import { createMultiplicationTableQuestionType, oneByTwoDigitMultiplicationQuestionType } from './multiplicationTable'
import { createOnesAndCarryMultiplicationQuestionType, createShortFactorMultiplicationQuestionType, createSinglePassMultiplicationQuestionType } from './shortFactorMultiplication'
import { staggeredAdditionQuestionType } from './staggeredAddition'

/** Creates all question types of the drill. Don't change their keys, because stored tasks contain them. */
export function createMultiplicationQuestionTypes(isTeacher: boolean) {
  return {
    nineNineFormula: createMultiplicationTableQuestionType(isTeacher),
    offsidePlus: staggeredAdditionQuestionType,
    oneDigitMultiTwoDigit: oneByTwoDigitMultiplicationQuestionType,
    oneDigitMulti: createShortFactorMultiplicationQuestionType('1位数乘', 1, isTeacher),
    twoDigitMulti: createShortFactorMultiplicationQuestionType('2位数乘', 2, isTeacher),
    multiSynthesis: createDecimalMultiplicationQuestionType(isTeacher),
    unitLastCarry: createOnesAndCarryMultiplicationQuestionType(isTeacher),
    onetick: createSinglePassMultiplicationQuestionType(isTeacher),
  }
}

export function multidrillV2(role: Role): MultiModeForm<QuestionTypesRecord<ReturnType<typeof createMultiplicationQuestionTypes>>> {
  return createFormWithQuestionTypes({
    mode: 'multidrillV2',
    title: '乘算训练',
    commonProperties: { kind: 'whole', modes: wholeQuestionModes, written: allTrainingModes, strokes: 0 },
    questionTypes: createMultiplicationQuestionTypes(role === 'teacher'),
  })
}
