/**
 * The kinds of tasks that a homework is made of. What the publishing screens know of a kind stands here: its tab, its
 * form, how a stored task comes back into that form, and what its card says. A kind without a tab is no longer
 * offered, but a stored task of it still has its card.
 */
import type { CalcCfg, TaskMode, TaskRow, V2GenParams, V2Mode } from '@/config/exercise'
import type { Common, Form } from '@/forms/form'
import { teachingOrder } from '@/composables/teachingOrder'
import * as forms from '@/forms'
import { kszy } from '@/forms/kszy'
import { recordOf } from '@/forms/stored'
import { useStore } from '@/store'
import { NtypeFormal } from '@/utils/questions/dbz'
import { displayName, gameTypeFormal } from '@/utils/questions/labels'

export interface TaskKind {
  title: string
  type: TaskMode
  /** Made anew whenever the tab is. */
  form: () => Form<any> | Omit<Common<any>, 'mode'>
  /** The record that a stored task was made from, so far as the task tells. */
  restore?: (data: CalcCfg) => object
  /** The lines on a task's card. */
  facts: (data: any) => string[]
}

const asked = (data: CalcCfg) => [displayName(data), gameTypeFormal[data.gameType].label]
const ofFamily = (data: CalcCfg) => [(data.params as V2GenParams).calsName, ...asked(data)]
const ofService = ({ exerciseMode, params }: CalcCfg) => recordOf(exerciseMode as V2Mode, params as V2GenParams)
const presentation = ({ options }: any) => options.bType === 'td' ? '听打' : '看打'
const sign = ({ options }: any) => options.plminus === 'plus' ? '加法' : '减法'

export const tabList: TaskKind[] = [
  { title: '加减综合', type: 'plminusV2', form: () => forms.plminusV2('teacher'), restore: ofService, facts: ofFamily },
  {
    title: '口诀训练',
    type: 'formulasV2',
    form: () => forms.formulasV2('teacher', teachingOrder(), useStore().formulaType),
    restore: ofService,
    facts: asked,
  },
  { title: '乘算训练', type: 'multidrillV2', form: () => forms.multidrillV2('teacher'), restore: ofService, facts: ofFamily },
  { title: '除算训练', type: 'dividedrillV2', form: () => forms.dividedrillV2('teacher'), restore: ofService, facts: ofFamily },
  {
    title: '级别训练',
    type: 'leveldrillV2',
    form: () => forms.leveldrillV2('teacher'),
    restore: ofService,
    facts: data => [data.params.apiParams.data.mode, `${data.params.apiParams.data.level}级`, ...asked(data)],
  },
  {
    title: '基本功',
    type: 'basic',
    form: forms.basic,
    restore: ({ calcType, options }) => ({ calc: calcType, [calcType]: options }),
    facts: data => [displayName(data)],
  },
  { title: '定数加减', type: 'dsjj', form: () => forms.dsjj('teacher'), restore: ({ options }) => options, facts: data => [displayName(data), presentation(data), sign(data)] },
  { title: '百子训练', type: 'dbz', form: () => forms.dbz('teacher'), restore: ({ options }) => options, facts: data => [displayName(data), presentation(data), NtypeFormal[data.options.nType]?.label ?? '', sign(data)] },
  { title: '口述作业', type: 'kszy', form: kszy, facts: data => [`内容：${data.options.text}`] },
]

const ofDevice = ({ params }: CalcCfg) => params as object

/** Kinds of the first generation. They have no tab, so nobody makes a new task of them. */
const formerKinds: TaskKind[] = [
  { title: '', type: 'zzct', form: forms.settopic, restore: ofDevice, facts: data => [data.params.calc, ...asked(data)] },
  { title: '', type: 'kjct', form: forms.formulas, restore: ofDevice, facts: data => [data.params.formulasGroup, ...asked(data)] },
  { title: '', type: 'jbct', form: forms.leveldrill, restore: ofDevice, facts: data => [data.params.mode, `${data.params.level}级`, ...asked(data)] },
  { title: '', type: 'drawbead', form: () => forms.drawbead('teacher'), restore: ofDevice, facts: data => [data.params.calc, gameTypeFormal[data.gameType as CalcCfg['gameType']].label] },
]

export const taskKinds = [...tabList, ...formerKinds]

export const kindOf = (task: Pick<TaskRow, 'mode'>) => taskKinds.find(({ type }) => type === task.mode)!
