/**
 * The task types of a homework, with the tab, the form and the card text of each type. Old types have no tab, because
 * teachers can't choose them any more. They are still needed to show stored tasks.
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
  /** Title of the tab. Undefined for an old type, which teachers can't choose any more. */
  title?: string
  form: () => Form<any> | Omit<Common<any>, 'mode'>
  /** Gets the values of the form from a stored task. Not needed if the task stores them in `params`. */
  restore?: (data: CalcCfg) => object
  /** Returns the lines of text on the card of a task. */
  facts: (data: any) => string[]
}

/** Returns the question type, the training mode and the game type, for example 扩位提速, 看心算, 练习. */
const getDrillLines = (data: CalcCfg) => [...originOf(data).slice(1), displayName(data), gameTypeFormal[data.gameType].label]
const getPresentationLabel = ({ options }: CalcCfg<'dsjj' | 'dbz'>) => options.bType === 'td' ? '听打' : '看打'
const getOperationLabel = ({ options }: CalcCfg<'dsjj' | 'dbz'>) => options.plminus === 'plus' ? '加法' : '减法'

const taskTypesByMode: Record<TaskMode, Omit<TaskKind, 'type'>> = {
  plminusV2: { title: '加减综合', form: () => forms.plminusV2('teacher'), facts: getDrillLines },
  formulasV2: { title: '口诀训练', form: () => forms.formulasV2('teacher', teachingOrder(), useStore().formulaType), facts: getDrillLines },
  multidrillV2: { title: '乘算训练', form: () => forms.multidrillV2('teacher'), facts: getDrillLines },
  dividedrillV2: { title: '除算训练', form: () => forms.dividedrillV2('teacher'), facts: getDrillLines },
  leveldrillV2: { title: '级别训练', form: () => forms.leveldrillV2('teacher'), facts: getDrillLines },
  basic: {
    title: '基本功',
    form: forms.basic,
    restore: ({ calcType, options }) => ({ calc: calcType, [calcType]: options }),
    facts: data => [displayName(data)],
  },
  dsjj: { title: '定数加减', form: () => forms.dsjj('teacher'), restore: ({ options }) => options, facts: (data: CalcCfg<'dsjj'>) => [displayName(data), getPresentationLabel(data), getOperationLabel(data)] },
  dbz: { title: '百子训练', form: () => forms.dbz('teacher'), restore: ({ options }) => options, facts: (data: CalcCfg<'dbz'>) => [displayName(data), getPresentationLabel(data), NtypeFormal[data.options.nType]?.label ?? '', getOperationLabel(data)] },
  kszy: { title: '口述作业', form: kszy, facts: ({ options }: OralCfg) => [`内容：${options.text}`] },

  // Old types without a tab. Their questions were generated on the device.
  zzct: { form: forms.settopic, facts: getDrillLines },
  kjct: { form: forms.formulas, facts: data => [data.params.formulasGroup, ...getDrillLines(data)] },
  jbct: { form: forms.leveldrill, facts: getDrillLines },
  drawbead: { form: () => forms.drawbead('teacher'), facts: data => [data.params.calc, gameTypeFormal[data.gameType as CalcCfg['gameType']].label] },
}

export const taskKinds: TaskKind[] = taskModes.map(mode => ({ type: mode, ...taskTypesByMode[mode] }))

export const tabList = taskKinds.filter(({ title }) => title)

export const kindOf = ({ mode }: Pick<TaskRow, 'mode'>): Omit<TaskKind, 'type'> => taskTypesByMode[mode]
