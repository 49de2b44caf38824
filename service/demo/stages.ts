/**
 * Stages of the stage challenge (闯关) in the demonstration. Only the settings of the drills are stored, so each attempt
 * gets new questions.
 */
import type { Stage } from '../schema'
import type { CalcCfg } from '@/config/exercise'
import type { TrainingMode } from '@/config/trainingModes'
import type { MultiModeForm } from '@/forms/formTypes'
import type { SettopicRecord } from '@/forms/settopic/record'
import { createServiceModeSettings } from '@/config/trainingModes'
import { multiDivisCalc, plminCalc } from '@/forms'
import { createDrillConfig } from '@/forms/drillConfig'
import { createBasicDrillConfig, createCountingDrillConfig, createRepeatedAdditionDrillConfig } from './drills'

/**
 * `createStageResults` draws mistakes only for sub-stages with at least 5 questions in total, so
 * with a smaller number here, sub-stages with a single drill of this size would never show a wrong
 * answer.
 */
const questionsPerDrill = 5

/** Configures a drill in the same way as a set-up screen of the student edition. */
function createStageDrillConfig(form: MultiModeForm<SettopicRecord>, mode: TrainingMode, changes: Partial<SettopicRecord>) {
  // Later spreads win: `changes` replaces whole top-level sections of the form's new record, and
  // `mode` and `numberOfQuestion` override the service settings. Nothing is merged inside a
  // section, so callers must spread the section's defaults themselves, as the functions below do.
  return createDrillConfig(form, { ...form.createRecord(), ...changes }, { ...createServiceModeSettings(), mode, numberOfQuestion: questionsPerDrill }, 'practice')
}

function createAddSubtractDrillConfig(mode: TrainingMode, operations: 'plus' | 'plmin', digitCount: number, operandCount: number) {
  const form = plminCalc()
  // `digits` is replaced completely, so no operand lengths from the defaults remain. For 三笔连加, 1
  // and 3 give `{ digit1: 3 }`, which is three operands of one digit. The `mode` in this section
  // is the kind of operation, not the training mode.
  return createStageDrillConfig(form, mode, { plmin: { ...form.createRecord().plmin, mode: operations, digits: { [`digit${digitCount}`]: operandCount } } })
}

const wholeNumberWithDigits = (digitCount: number) => ({ digits: digitCount, frac: '0' })
function createMultiplicationDrillConfig(firstFactorDigits: number, secondFactorDigits: number) {
  const form = multiDivisCalc()
  // `calc` isn't set here, so multiplication relies on the value that the form's new record has.
  // Division has to set it.
  return createStageDrillConfig(form, '看心算', { multi: { ...form.createRecord().multi, diy: { multiplicand: wholeNumberWithDigits(firstFactorDigits), multiplier: wholeNumberWithDigits(secondFactorDigits) } } })
}
function createDivisionDrillConfig(dividendDigits: number, divisorDigits: number) {
  const form = multiDivisCalc()
  // For 四位除以两位, 4 and 2 give a dividend of four digits and a divisor of two.
  return createStageDrillConfig(form, '看心算', { calc: '除算', divis: { ...form.createRecord().divis, diy1: { dividend: wholeNumberWithDigits(dividendDigits), divisor: wholeNumberWithDigits(divisorDigits), quotient: 'divisible' } } })
}

/**
 * The drills are configured once, when the module loads, so the constants and arrow functions that
 * they use must be defined above. The order matters too: `createStageResults` takes a student's
 * finished sub-stages from the start. A sub-stage can have several drills, such as 听打百子, and each
 * becomes one task.
 */
const stages: [title: string, subStages: [title: string, ...drills: CalcCfg[]][]][] = [
  ['认识算珠', [
    ['看珠写数', createBasicDrillConfig('kanzhuxieshu', questionsPerDrill)],
    ['看数写数', createBasicDrillConfig('timer', questionsPerDrill)],
    ['听数写数', createBasicDrillConfig('tingshuxieshu', questionsPerDrill)],
    ['听数画珠', createBasicDrillConfig('tingshubozhu', questionsPerDrill)],
  ]],
  ['一位加法', [
    ['三笔连加', createAddSubtractDrillConfig('看心算', 'plus', 1, 3)],
    ['五笔连加', createAddSubtractDrillConfig('看心算', 'plus', 1, 5)],
    ['边看边算', createAddSubtractDrillConfig('看珠算', 'plus', 1, 5)],
    ['听算', createAddSubtractDrillConfig('听心算', 'plus', 1, 3)],
    ['闪电', createAddSubtractDrillConfig('闪电算', 'plus', 1, 3)],
  ]],
  ['百子与定数', [
    ['加到十', createCountingDrillConfig(10, 'kd')],
    ['加到二十', createCountingDrillConfig(20, 'kd')],
    ['每次加七', createRepeatedAdditionDrillConfig(7, 10, 'kd')],
    ['听打百子', createCountingDrillConfig(20, 'td'), createRepeatedAdditionDrillConfig(12, 5, 'td')],
  ]],
  ['一位加减', [
    ['四笔加减', createAddSubtractDrillConfig('看心算', 'plmin', 1, 4)],
    ['六笔加减', createAddSubtractDrillConfig('看心算', 'plmin', 1, 6)],
    ['听算加减', createAddSubtractDrillConfig('听心算', 'plmin', 1, 4)],
    ['闪电加减', createAddSubtractDrillConfig('闪电算', 'plmin', 1, 4)],
  ]],
  ['两位加减', [
    ['三笔加减', createAddSubtractDrillConfig('看心算', 'plmin', 2, 3)],
    ['五笔加减', createAddSubtractDrillConfig('看心算', 'plmin', 2, 5)],
    ['听与看', createAddSubtractDrillConfig('听心算', 'plmin', 2, 3), createAddSubtractDrillConfig('看珠算', 'plmin', 2, 4)],
    ['闪电两位', createAddSubtractDrillConfig('闪电算', 'plmin', 2, 4)],
  ]],
  ['乘法', [
    ['一位乘一位', createMultiplicationDrillConfig(1, 1)],
    ['两位乘一位', createMultiplicationDrillConfig(2, 1)],
    ['三位乘一位', createMultiplicationDrillConfig(3, 1)],
    ['两位乘两位', createMultiplicationDrillConfig(2, 2)],
  ]],
  ['除法', [
    ['两位除以一位', createDivisionDrillConfig(2, 1)],
    ['三位除以一位', createDivisionDrillConfig(3, 1)],
    ['四位除以两位', createDivisionDrillConfig(4, 2)],
  ]],
]

const getTaskMode = ({ exerciseMode }: CalcCfg) => exerciseMode === 'settopic' ? 'zzct' : exerciseMode

/**
 * The numbers from `createId` must be unique across calls. A stage takes its number before its
 * sub-stages, which refer to it in `through_id`. If the numbers count up from 1, the first stage
 * gets 1, its four sub-stages get 2 to 5, and the second stage gets 6. The drill settings aren't
 * copied, so the results of several calls share them.
 */
export function createStages(createId: () => number): Stage[] {
  return stages.map(([title, subStages]) => {
    const id = createId()
    return {
      id,
      title,
      subThrough: subStages.map(([title, ...drills]) => ({ id: createId(), through_id: id, title, taskitem: drills.map(data => ({ mode: getTaskMode(data), data })) })),
    }
  })
}
