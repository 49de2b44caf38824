/** The tasks that the demonstration's homework is made of, as a teacher's forms would write them. */
import type { FamilyParams } from '@/config/dataConfig/served'
import type { BasicOptions, DbzOptions, DsjjOptions } from '@/config/drills'
import type { AbacusConfig, CalcCfg, ServedCfg, TaskMode, TaskRow } from '@/config/exercise'
import type { TrainingMode } from '@/config/trainingModes'
import type { OpenForm, SingleForm } from '@/forms/form'
import type { V2Drill } from '@/utils/questions/v2/drill'
import { serviceModes } from '@/config/trainingModes'
import { basic, dbz, dividedrillV2, dsjj, multidrillV2, plminusV2 } from '@/forms'
import { configure } from '@/forms/configure'
import { getExerciseQa } from '@/utils/questions/exercise'
import { emptyQa } from '@/utils/questions/streams'
import { getExerciseTitle } from '@/utils/questions/titles'
import { dividedrillV2 as quotients } from '@/utils/questions/v2/dividedrill'
import { multidrillV2 as products } from '@/utils/questions/v2/multidrill'
import { plminusV2 as chains } from '@/utils/questions/v2/plminus'
import { questionsOf } from '../generation'

const abacusConfig: AbacusConfig = { abacusFinger: '1', abacusStyle: 'blue', abacusSpeed: 'middle', abacusMulti: 'frontMulti' }

function task(mode: Exclude<TaskMode, 'kszy'>, data: CalcCfg, qa: Partial<TaskRow['exercise']>): TaskRow {
  return { title: getExerciseTitle(data), mode, data: { ...data, abacusConfig }, status: 'normal', exercise: { ...emptyQa(), ...qa }, sound: 'xfyun' }
}

/** A task as a teacher's form writes it, so that it can be opened and changed there. */
function fromForm<R extends { calc: string }>(form: OpenForm<R>, { convert }: V2Drill, mode: TrainingMode, changes: Partial<R>, numberOfQuestion = 10) {
  const data = configure(form, { ...form.initial(), ...changes }, { ...serviceModes(), mode, numberOfQuestion }, 'practice', 'teacher') as ServedCfg & { params: FamilyParams }
  return task(data.exerciseMode, data, convert(questionsOf(data.params.apiName, data.params.apiParams), data))
}

/** `counts` are the operands of one digit, of two digits and so on. */
export function plusMinus(mode: TrainingMode, counts: number[]) {
  const form = plminusV2('teacher')
  const { uniformity } = form.initial()
  const digits = { ...uniformity.digits, ...Object.fromEntries(counts.map((count, at) => [`digit${at + 1}`, count])) }
  const even = { ...uniformity, digits }
  return fromForm(form, chains, mode, counts.length > 1 ? { calc: '随机题型', random: even } : { calc: '均匀题型', uniformity: even })
}

export const multiply = (calc: '九九口诀' | '1位数乘') => fromForm(multidrillV2('teacher'), products, '看心算', { calc })

export const divide = () => fromForm(dividedrillV2('teacher'), quotients, '看心算', { calc: '1位数除' })

/** Its questions are made on the device. */
const local = (mode: Exclude<TaskMode, 'kszy'>, data: CalcCfg) => task(mode, data, getExerciseQa(data))

/** A drill that a form stands for, as it begins but for what is changed. */
function single<R extends object>(form: SingleForm<R>, changes: Partial<R>, numberOfQuestion = 1) {
  return configure(form, { ...form.initial(), ...changes }, { ...serviceModes(), numberOfQuestion }, 'practice')
}

/** The four basic skills: a number shown, heard, dialled or read from beads. */
export function skillCfg(calc: keyof BasicOptions, numberOfQuestion: number) {
  const form = basic()
  const max = calc === 'timer' || calc === 'kanzhuxieshu' ? 3 : 2
  return single(form, { calc, [calc]: { ...form.initial()[calc], min: 2, max } }, numberOfQuestion)
}

export const skill = (calc: keyof BasicOptions, numberOfQuestion = 10) => local('basic', skillCfg(calc, numberOfQuestion))

/** The numbers from 1 to `end`, added up. */
export const hundredCfg = (end: number, bType: DbzOptions['bType']) => single(dbz('teacher'), { bType, plus: { basics: 0, start: 1, end } })

/** One number, added so many times. */
export const fixedCfg = (destiny: number, count: number, bType: DsjjOptions['bType']) => single(dsjj('teacher'), { bType, plus: { destiny, count, startNumber: 0 } })

export const hundred = (end: number) => local('dbz', hundredCfg(end, 'td'))
export const fixed = (destiny: number, count: number) => local('dsjj', fixedCfg(destiny, count, 'kd'))

export function oral(text: string): TaskRow {
  return { title: '口述作业', mode: 'kszy', data: { options: { text } }, status: 'normal', exercise: emptyQa(), sound: 'xfyun' }
}
