/**
 * The task types of a homework, with the tab, the form and the card text of each type. Old types have no tab, because
 * teachers can't choose them any more. They are still needed to show stored tasks.
 */
import type { CalcCfg, OralCfg, TaskMode, TaskRow } from '@/config/exercise'
import type { Form, FormBase } from '@/forms/formTypes'
import { getFormulaTeachingOrderIndex } from '@/composables/teachingOrder'
import { taskModes } from '@/config/exercise'
import * as forms from '@/forms'
import { kszy } from '@/forms/kszy'
import { useStore } from '@/store'
import { NtypeFormal } from '@/utils/questions/dbz'
import { gameTypeFormal, getDrillName } from '@/utils/questions/displayNames'
import { getFormNameAndChoices } from '@/utils/questions/titles'

export interface TaskTypeDefinition {
  type: TaskMode
  /** Title of the tab. Undefined for an old type, which teachers can't choose any more. */
  title?: string
  createForm: () => Form<any> | Omit<FormBase<any>, 'mode'>
  /** Returns the values of the form from a stored task. Not needed if the task stores them in `params`. */
  getStoredFormValues?: (data: CalcCfg) => object
  /** Returns the lines of text on the card of a task. */
  getCardLines: (data: any) => string[]
}

/** Returns the question type or level, the training mode and the game type, for example 扩位提速, 看心算 and 练习. */
const getDrillLines = (data: CalcCfg) => [...getFormNameAndChoices(data).slice(1), getDrillName(data), gameTypeFormal[data.gameType].label]
const getPresentationLabel = ({ options }: CalcCfg<'dsjj' | 'dbz'>) => options.bType === 'td' ? '听打' : '看打'
const getOperationLabel = ({ options }: CalcCfg<'dsjj' | 'dbz'>) => options.plminus === 'plus' ? '加法' : '减法'

const taskTypesByMode: Record<TaskMode, Omit<TaskTypeDefinition, 'type'>> = {
  plminusV2: { title: '加减综合', createForm: () => forms.plminusV2('teacher'), getCardLines: getDrillLines },
  formulasV2: { title: '口诀训练', createForm: () => forms.formulasV2('teacher', getFormulaTeachingOrderIndex(), useStore().formulaType), getCardLines: getDrillLines },
  multidrillV2: { title: '乘算训练', createForm: () => forms.multidrillV2('teacher'), getCardLines: getDrillLines },
  dividedrillV2: { title: '除算训练', createForm: () => forms.dividedrillV2('teacher'), getCardLines: getDrillLines },
  leveldrillV2: { title: '级别训练', createForm: () => forms.leveldrillV2('teacher'), getCardLines: getDrillLines },
  basic: {
    title: '基本功',
    createForm: forms.basic,
    getStoredFormValues: ({ calcType, options }) => ({ calc: calcType, [calcType]: options }),
    getCardLines: data => [getDrillName(data)],
  },
  dsjj: { title: '定数加减', createForm: () => forms.dsjj('teacher'), getStoredFormValues: ({ options }) => options, getCardLines: (data: CalcCfg<'dsjj'>) => [getDrillName(data), getPresentationLabel(data), getOperationLabel(data)] },
  dbz: { title: '百子训练', createForm: () => forms.dbz('teacher'), getStoredFormValues: ({ options }) => options, getCardLines: (data: CalcCfg<'dbz'>) => [getDrillName(data), getPresentationLabel(data), NtypeFormal[data.options.nType]?.label ?? '', getOperationLabel(data)] },
  kszy: { title: '口述作业', createForm: kszy, getCardLines: ({ options }: OralCfg) => [`内容：${options.text}`] },

  // Old types without a tab. Their questions were generated on the device.
  zzct: { createForm: forms.settopic, getCardLines: getDrillLines },
  kjct: { createForm: forms.formulas, getCardLines: data => [data.params.formulasGroup, ...getDrillLines(data)] },
  jbct: { createForm: forms.leveldrill, getCardLines: getDrillLines },
  drawbead: { createForm: () => forms.drawbead('teacher'), getCardLines: data => [data.params.calc, gameTypeFormal[data.gameType as CalcCfg['gameType']].label] },
}

export const taskTypes: TaskTypeDefinition[] = taskModes.map(mode => ({ type: mode, ...taskTypesByMode[mode] }))

export const tabList = taskTypes.filter(({ title }) => title)

export const getTaskTypeDefinition = ({ mode }: Pick<TaskRow, 'mode'>): Omit<TaskTypeDefinition, 'type'> => taskTypesByMode[mode]

/** Returns the task type and the settings of a task, one per line. Returns undefined if the task is damaged. */
export function describeTask({ title, mode, data }: TaskRow): string[] | undefined {
  if (!title || typeof title !== 'string')
    return undefined
  try {
    const taskType = getTaskTypeDefinition({ mode })
    return [taskType.title ?? '', ...taskType.getCardLines(data)].filter(Boolean)
  }
  catch {
    return undefined
  }
}
