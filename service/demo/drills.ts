/** The tasks that the demonstration's homework is made of, as a teacher's forms would write them. */
import type { AbacusConfig, CalcCfg, TaskMode, TaskRow, V2GenParams } from '@/config/exercise'
import type { GenerationCall } from '@/config/service'
import type { TrainingMode } from '@/config/trainingModes'
import type { Form } from '@/forms/form'
import type { V2Drill } from '@/utils/questions/v2/drill'
import { serviceModes, trainingModes } from '@/config/trainingModes'
import { dividedrillV2, multidrillV2, plminusV2 } from '@/forms'
import { configure } from '@/forms/configure'
import { genBasicQa } from '@/utils/questions/basic'
import { genDbzQa } from '@/utils/questions/dbz'
import { genDsjjQa } from '@/utils/questions/dsjj'
import { emptyQa } from '@/utils/questions/streams'
import { getExerciseTitle } from '@/utils/questions/titles'
import { dividedrillV2 as quotients } from '@/utils/questions/v2/dividedrill'
import { multidrillV2 as products } from '@/utils/questions/v2/multidrill'
import { plminusV2 as chains } from '@/utils/questions/v2/plminus'
import { questionsOf } from '../generation'

/** How a question is shown: the drill that runs and its settings. */
export function asked(mode: TrainingMode) {
  const { calcType, block } = trainingModes.find(({ text }) => text === mode)!
  return { calcType, options: serviceModes()[block] }
}

/** Without limits, as most drills start. */
export const practice = { gameType: 'practice', duration: 2, lifeNumbers: 3 } as const

const abacusConfig: AbacusConfig = { abacusFinger: '1', abacusStyle: 'blue', abacusSpeed: 'middle', abacusMulti: 'frontMulti' }

function task(mode: Exclude<TaskMode, 'kszy'>, data: CalcCfg, qa: Partial<TaskRow['exercise']>): TaskRow {
  return { title: getExerciseTitle(data), mode, data: { ...data, abacusConfig }, status: 'normal', exercise: { ...emptyQa(), ...qa }, sound: 'xfyun' }
}

/** A task as a teacher's form writes it, so that it can be opened and changed there. */
function fromForm<R extends { calc: string }>(form: Form<R>, { convert }: V2Drill, mode: TrainingMode, changes: Partial<R>, numberOfQuestion = 10) {
  const data = configure(form, { ...form.initial(), ...changes }, { ...serviceModes(), mode, numberOfQuestion }, 'practice')
  const { apiName, apiParams } = data.params as V2GenParams
  return task(form.mode as TaskMode & 'plminusV2', data, convert(questionsOf(apiName as GenerationCall, apiParams), data))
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

/** The four basic skills: a number shown, heard, dialled or read from beads. */
export const skills = {
  timer: { min: 2, max: 3, duration: 2, isDisturb: false, speed: 1, numberOfQuestions: 15, answer: false },
  tingshuxieshu: { min: 2, max: 2, topic: false, readTopicMode: 'join', speed: 2, duration: 2, answer: false, numberOfQuestions: 15 },
  tingshubozhu: { min: 2, max: 2, topic: false, graph: 'bead', visibleGraph: false, readTopicMode: 'join', speed: 2, duration: 2, duboqu: false, numberOfQuestions: 15 },
  kanzhuxieshu: { min: 2, max: 3, graph: 'bead', isFlicker: false, duration: 2, changeTopicDuration: 1, answer: false, numberOfQuestions: 15 },
}

export function skillCfg(calcType: keyof typeof skills, numberOfQuestion: number): CalcCfg {
  return { ...practice, numberOfQuestion, exerciseMode: 'basic', calcType, options: skills[calcType] }
}

export function skill(calcType: keyof typeof skills, numberOfQuestion = 10) {
  return task('basic', skillCfg(calcType, numberOfQuestion), genBasicQa(skills[calcType], numberOfQuestion))
}

const pace = { duration: 0.8, intervalDuration: 0.2, speed: 'fast' }

/** The numbers from 1 to `end`, added up. */
export function hundredCfg(end: number, bType: 'td' | 'kd') {
  return {
    ...practice,
    numberOfQuestion: 1,
    exerciseMode: 'dbz',
    calcType: 'dbz',
    options: { bType, nType: 'sbz', plminus: 'plus', plus: { basics: 0, start: 1, end }, minus: { basics: 15, start: 1, end: 5 }, ...pace },
  } as const satisfies CalcCfg
}

/** One number, added so many times. */
export function fixedCfg(destiny: number, count: number, bType: 'td' | 'kd') {
  return {
    ...practice,
    numberOfQuestion: 1,
    exerciseMode: 'dsjj',
    calcType: 'dsjj',
    options: { bType, plminus: 'plus', plus: { destiny, count, startNumber: 0 }, minus: { destiny: 1, count: 1, startNumber: 1 }, ...pace },
  } as const satisfies CalcCfg
}

const single = ({ q, a }: { q: string[], a: string }) => ({ questions: [q], answers: [a] })

export function hundred(end: number) {
  const data = hundredCfg(end, 'td')
  return task('dbz', data, single(genDbzQa(data.options)))
}

export function fixed(destiny: number, count: number) {
  const data = fixedCfg(destiny, count, 'kd')
  return task('dsjj', data, single(genDsjjQa(data.options)))
}

export function oral(text: string): TaskRow {
  return { title: '口述作业', mode: 'kszy', data: { options: { text } }, status: 'normal', exercise: emptyQa(), sound: 'xfyun' }
}
