/**
 * The kinds of tasks that a homework is made of. What the publishing screens know of a kind stands here: its tab, its
 * form, how a stored task comes back into that form, and what its card says. A kind without a tab is no longer
 * offered, but a stored task of it still has its card.
 */
import type { CalcCfg, OralCfg, TaskMode, TaskRow } from '@/config/exercise'
import type { Common, Form } from '@/forms/form'
import { teachingOrder } from '@/composables/teachingOrder'
import { taskModes } from '@/config/exercise'
import * as forms from '@/forms'
import { kszy } from '@/forms/kszy'
import { useStore } from '@/store'
import { NtypeFormal } from '@/utils/questions/dbz'
import { displayName, gameTypeFormal } from '@/utils/questions/labels'
import { originOf } from '@/utils/questions/titles'

export interface TaskKind {
  type: TaskMode
  /** Of its tab. */
  title?: string
  /** Made anew whenever the tab is. */
  form: () => Form<any> | Omit<Common<any>, 'mode'>
  /** The record of a task that has its choices among its settings. */
  restore?: (data: CalcCfg) => object
  /** The lines on a task's card, from the settings of its kind. */
  facts: (data: any) => string[]
}

/** What was chosen about the questions, and how they are asked. */
const asked = (data: CalcCfg) => [...originOf(data).slice(1), displayName(data), gameTypeFormal[data.gameType].label]
const presentation = ({ options }: CalcCfg<'dsjj' | 'dbz'>) => options.bType === 'td' ? '听打' : '看打'
const sign = ({ options }: CalcCfg<'dsjj' | 'dbz'>) => options.plminus === 'plus' ? '加法' : '减法'

const kinds: Record<TaskMode, Omit<TaskKind, 'type'>> = {
  plminusV2: { title: '加减综合', form: () => forms.plminusV2('teacher'), facts: asked },
  formulasV2: { title: '口诀训练', form: () => forms.formulasV2('teacher', teachingOrder(), useStore().formulaType), facts: asked },
  multidrillV2: { title: '乘算训练', form: () => forms.multidrillV2('teacher'), facts: asked },
  dividedrillV2: { title: '除算训练', form: () => forms.dividedrillV2('teacher'), facts: asked },
  leveldrillV2: { title: '级别训练', form: () => forms.leveldrillV2('teacher'), facts: asked },
  basic: {
    title: '基本功',
    form: forms.basic,
    restore: ({ calcType, options }) => ({ calc: calcType, [calcType]: options }),
    facts: data => [displayName(data)],
  },
  dsjj: { title: '定数加减', form: () => forms.dsjj('teacher'), restore: ({ options }) => options, facts: (data: CalcCfg<'dsjj'>) => [displayName(data), presentation(data), sign(data)] },
  dbz: { title: '百子训练', form: () => forms.dbz('teacher'), restore: ({ options }) => options, facts: (data: CalcCfg<'dbz'>) => [displayName(data), presentation(data), NtypeFormal[data.options.nType]?.label ?? '', sign(data)] },
  kszy: { title: '口述作业', form: kszy, facts: ({ options }: OralCfg) => [`内容：${options.text}`] },

  // Former kinds, with questions made on the device.
  zzct: { form: forms.settopic, facts: asked },
  kjct: { form: forms.formulas, facts: data => [data.params.formulasGroup, ...asked(data)] },
  jbct: { form: forms.leveldrill, facts: asked },
  drawbead: { form: () => forms.drawbead('teacher'), facts: data => [data.params.calc, gameTypeFormal[data.gameType as CalcCfg['gameType']].label] },
}

export const taskKinds: TaskKind[] = taskModes.map(type => ({ type, ...kinds[type] }))

export const tabList = taskKinds.filter(({ title }) => title)

export const kindOf = ({ mode }: Pick<TaskRow, 'mode'>) => kinds[mode]
