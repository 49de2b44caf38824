/**
 * Form of 乘算训练, the multiplication drill. In most of its settings, `multiplicand` is the first factor and `multiplier`
 * the second. These names can't be changed, because stored tasks contain them. Only `fillTypes` uses them the other way
 * round, as the question service does.
 */
import type { QuestionTypesRecord } from '../familyForm'
import type { MultiModeForm, Role } from '../form'
import { createFamilyForm } from '../familyForm'
import { allTrainingModes, wholeQuestionModes } from '../modesAndMessages'
import { createDecimalMultiplicationFamily } from './decimalMultiplication'
import { createMultiplicationTableFamily, oneByTwoDigitFamily } from './multiplicationTable'
import { createOnesAndCarryFamily, createShortFactorFamily, createSinglePassMultiplicationFamily } from './shortFactor'
import { staggeredAdditionFamily } from './staggeredAddition'

/** Creates all question types of the drill. Don't change their keys, because stored tasks contain them. */
export function createMultiplicationFamilies(isTeacher: boolean) {
  return {
    nineNineFormula: createMultiplicationTableFamily(isTeacher),
    offsidePlus: staggeredAdditionFamily,
    oneDigitMultiTwoDigit: oneByTwoDigitFamily,
    oneDigitMulti: createShortFactorFamily('1位数乘', 1, isTeacher),
    twoDigitMulti: createShortFactorFamily('2位数乘', 2, isTeacher),
    multiSynthesis: createDecimalMultiplicationFamily(isTeacher),
    unitLastCarry: createOnesAndCarryFamily(isTeacher),
    onetick: createSinglePassMultiplicationFamily(isTeacher),
  }
}

export function multidrillV2(role: Role): MultiModeForm<QuestionTypesRecord<ReturnType<typeof createMultiplicationFamilies>>> {
  return createFamilyForm({
    mode: 'multidrillV2',
    title: '乘算训练',
    common: { kind: 'whole', modes: wholeQuestionModes, written: allTrainingModes, strokes: 0 },
    families: createMultiplicationFamilies(role === 'teacher'),
  })
}
