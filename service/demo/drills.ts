/** Creates homework tasks and drills for the demonstration data, in the same format as the forms of the editions. */
import type { QuestionTypeParams } from '@/config/dataConfig/serviceDrillParams'
import type { BasicOptions, DbzOptions, DsjjOptions } from '@/config/drills'
import type { AbacusConfig, CalcCfg, ServiceDrillCfg, TaskMode, TaskRow } from '@/config/exercise'
import type { TrainingMode } from '@/config/trainingModes'
import type { MultiModeForm, SingleDrillForm } from '@/forms/formTypes'
import type { ServiceReplyConverter } from '@/utils/questions/v2/replyConverter'
import { createServiceModeSettings } from '@/config/trainingModes'
import { basic, dbz, dividedrillV2, dsjj, multidrillV2, plminusV2 } from '@/forms'
import { createDrillConfig } from '@/forms/drillConfig'
import { getExerciseQa } from '@/utils/questions/exercise'
import { createEmptyQuestionSet } from '@/utils/questions/questionSets'
import { getExerciseTitle } from '@/utils/questions/titles'
import { divisionReplyConverter } from '@/utils/questions/v2/dividedrill'
import { multiplicationReplyConverter } from '@/utils/questions/v2/multidrill'
import { addSubtractReplyConverter } from '@/utils/questions/v2/plminus'
import { generateQuestions } from '../generation'

const abacusConfig: AbacusConfig = { abacusFinger: '1', abacusStyle: 'blue', abacusSpeed: 'middle', abacusMulti: 'frontMulti' }

function createTask(mode: Exclude<TaskMode, 'kszy'>, data: CalcCfg, exercise: Partial<TaskRow['exercise']>): TaskRow {
  return { title: getExerciseTitle(data), mode, data: { ...data, abacusConfig }, status: 'normal', exercise: { ...createEmptyQuestionSet(), ...exercise }, sound: 'xfyun' }
}

/** Creates a task in the same way as a form of the teacher edition, so that a teacher can open and change the task. */
function createTaskFromForm<Choices extends { calc: string }>(form: MultiModeForm<Choices>, { convert }: ServiceReplyConverter, mode: TrainingMode, changes: Partial<Choices>, numberOfQuestion = 10) {
  const data = createDrillConfig(form, { ...form.createRecord(), ...changes }, { ...createServiceModeSettings(), mode, numberOfQuestion }, 'practice', 'teacher') as ServiceDrillCfg & { params: QuestionTypeParams }
  return createTask(data.exerciseMode, data, convert(generateQuestions(data.params.apiName, data.params.apiParams), data))
}

/**
 * Creates a task with add-subtract questions such as 12+5-3. `operandCounts` contains the number of operands with one
 * digit, with two digits, and so on: [2, 1] means two operands with one digit and one operand with two digits.
 */
export function createAddSubtractTask(mode: TrainingMode, operandCounts: number[], numberOfQuestion?: number): TaskRow {
  const form = plminusV2('teacher')
  const { uniformity } = form.createRecord()
  const digits = { ...uniformity.digits, ...Object.fromEntries(operandCounts.map((operandCount, index) => [`digit${index + 1}`, operandCount])) }
  const questionSettings = { ...uniformity, digits }
  return createTaskFromForm(form, addSubtractReplyConverter, mode, operandCounts.length > 1 ? { calc: '随机题型', random: questionSettings } : { calc: '均匀题型', uniformity: questionSettings }, numberOfQuestion)
}

export const createMultiplicationTask = (questionType: '九九口诀' | '1位数乘'): TaskRow => createTaskFromForm(multidrillV2('teacher'), multiplicationReplyConverter, '看心算', { calc: questionType })

export const createDivisionTask = (): TaskRow => createTaskFromForm(dividedrillV2('teacher'), divisionReplyConverter, '看心算', { calc: '1位数除' })

/** Creates a task whose questions are generated on the device, not by the service. */
const createTaskWithDeviceQuestions = (mode: Exclude<TaskMode, 'kszy'>, data: CalcCfg) => createTask(mode, data, getExerciseQa(data))

/** Returns the configuration of a drill. `changes` replace the default choices of the drill's form. */
function createDemoDrillConfig<Choices extends object>(form: SingleDrillForm<Choices>, changes: Partial<Choices>, numberOfQuestion = 1) {
  return createDrillConfig(form, { ...form.createRecord(), ...changes }, { ...createServiceModeSettings(), numberOfQuestion }, 'practice')
}

/** Configures one of the four basic drills. The child sees or hears a number, and then types it or sets it in beads. */
export function createBasicDrillConfig(drillName: keyof BasicOptions, numberOfQuestion: number): CalcCfg {
  const form = basic()
  const maxDigits = drillName === 'timer' || drillName === 'kanzhuxieshu' ? 3 : 2
  return createDemoDrillConfig(form, { calc: drillName, [drillName]: { ...form.createRecord()[drillName], min: 2, max: maxDigits } }, numberOfQuestion)
}

export const createBasicDrillTask = (drillName: keyof BasicOptions, numberOfQuestion = 10): TaskRow => createTaskWithDeviceQuestions('basic', createBasicDrillConfig(drillName, numberOfQuestion))

/** Configures the counting drill (打百子): the child adds all numbers from 1 to `lastNumber`. */
export const createCountingDrillConfig = (lastNumber: number, presentation: DbzOptions['bType']): CalcCfg => createDemoDrillConfig(dbz('teacher'), { bType: presentation, plus: { basics: 0, start: 1, end: lastNumber } })

/** Configures the drill 定数加减 (one fixed number): the child adds `addend` again and again. */
export const createRepeatedAdditionDrillConfig = (addend: number, times: number, presentation: DsjjOptions['bType']): CalcCfg => createDemoDrillConfig(dsjj('teacher'), { bType: presentation, plus: { destiny: addend, count: times, startNumber: 0 } })

export const createCountingDrillTask = (lastNumber: number): TaskRow => createTaskWithDeviceQuestions('dbz', createCountingDrillConfig(lastNumber, 'td'))
export const createRepeatedAdditionTask = (addend: number, times: number): TaskRow => createTaskWithDeviceQuestions('dsjj', createRepeatedAdditionDrillConfig(addend, times, 'kd'))

export function createOralTask(text: string): TaskRow {
  return { title: '口述作业', mode: 'kszy', data: { options: { text } }, status: 'normal', exercise: createEmptyQuestionSet(), sound: 'xfyun' }
}
