// @vitest-environment happy-dom
import type { TaskFormState } from './useTaskForm'
import type { CalcCfg, TaskMode, TaskRow } from '@/config/exercise'
import type { Form } from '@/forms/formTypes'
import { mount } from '@vue/test-utils'
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it, vi } from 'vitest'
import { changeValue, getValueAt, getVisibleFields, setValueAt } from '@/forms/form'
import { useStore } from '@/store'
import { changeRandomField } from '@/testing/formChoices'
import { getExerciseTitle } from '@/utils/questions/titles'
import { createSeededRandom, pickRandom, randomInt, setRandomSource } from '@/utils/random'
import { migrateTask } from './migrateTask'
import TaskCard from './TaskCard.vue'
import TaskForm from './TaskForm.vue'
import { getTaskTypeDefinition, taskTypes } from './taskTypes'
import { useTaskForm } from './useTaskForm'

// Tests the state of the homework form, and the two components that show a task. Several tests
// create a form for a task type, change its fields, export them with `createTaskData` and load the
// result into a second form, whose own export must be equal. The draft can be changed directly,
// but the mode settings follow a changed field only through `applyChange`. The last tests mount
// `TaskForm` and `TaskCard` and search the rendered text.
vi.mock('@/utils/notice', () => ({}))
// The real component imports styles, which can't be loaded outside a browser.
vi.mock('@/components/baseComp/form/SelectBox.vue', () => ({ default: {} }))

// Tests write to the store and draw random numbers. A new Pinia and a fixed seed keep them
// independent of each other and make a failure repeatable.
beforeEach(() => {
  setActivePinia(createPinia())
  setRandomSource(createSeededRandom(3))
})

/**
 * The mode settings form is computed from the current questions and is undefined without them. An
 * oral task therefore gives one pair of form and record, and the pairs must be collected again
 * after each change.
 */
const getForms = ({ form, draft, modeSettingsForm }: TaskFormState) => [[form, draft.record], ...modeSettingsForm.value ? [[modeSettingsForm.value, draft.asking]] : []] as [Form<any>, any][]
/**
 * Compares paths along with values, so a field that is visible in only one of the two forms also
 * counts as a difference.
 */
const getVisibleValues = (task: TaskFormState) => getForms(task).flatMap(([form, record]) => getVisibleFields(form.fields, record).map(({ path }) => [path, getValueAt(record, path)]))

it.each(taskTypes)('restores the value of every field from a stored task: $type', (taskType) => {
  // Reused for all attempts: a value that `loadTask` doesn't replace would remain from the
  // previous attempt and make the comparison fail.
  const restored = useTaskForm(taskType)
  for (let attempt = 0; attempt < 60; attempt++) {
    // Set before the original form is created, because a new record can take its formulas from the
    // store. The restored form already exists, so it has to get them from the stored task.
    useStore().formulaType = pickRandom(['new', 'old'])
    const original = useTaskForm(taskType)
    for (let edits = 0; edits < 12; edits++) {
      const changedPath = changeRandomField(...pickRandom(getForms(original)))
      if (changedPath)
        original.applyChange(changedPath)
      // The modes are read after `applyChange`, which may have changed the questions. Loading
      // replaces a mode that the questions don't allow, so the test must pick an allowed one to
      // get it back.
      if (original.questions.value)
        original.draft.asking.mode = pickRandom(original.questions.value.modes)
    }
    original.draft.gameType = pickRandom(['practice', 'athletics', 'emigrated'])
    Object.assign(original.draft.asking, { numberOfQuestion: randomInt(1, 100), duration: randomInt(1, 5), lifeNumbers: randomInt(1, 5) })

    const data = original.createTaskData()
    restored.loadTask(JSON.parse(JSON.stringify({ title: '', mode: taskType.type, data })) as TaskRow)
    expect(getVisibleValues(restored)).toEqual(getVisibleValues(original))
    // The data of an oral task consists only of `options`. Its game type isn't stored, so the
    // restored form can't know it.
    if (taskType.type !== 'kszy')
      expect(restored.draft.gameType).toBe(original.draft.gameType)
    // For this drill, `params` also contains the settings of all other training modes, which aren't restored.
    expect(restored.createTaskData()).toEqual(taskType.type === 'leveldrillV2' ? { ...data, params: expect.anything() } : data)
  }
})

it('restores an old task that lacks some of the current settings', () => {
  const task = useTaskForm(getTaskTypeDefinition({ mode: 'plminusV2' }))
  const data = JSON.parse(JSON.stringify(task.createTaskData()))
  delete data.params.apiParams.params.uniformity.multiSort
  delete data.params.apiParams.params.extendDigit
  // This setting belongs to the training mode, while the two above belong to the questions. Both
  // groups must be completed with defaults when the task is loaded.
  delete data.options.rollupduration
  const restored = useTaskForm(getTaskTypeDefinition({ mode: 'plminusV2' }))
  restored.loadTask({ title: '', mode: 'plminusV2', data } as TaskRow)
  expect(restored.createTaskData()).toEqual(task.createTaskData())
})

it('keeps a title that the teacher has typed, but not a generated title', () => {
  const task = useTaskForm(getTaskTypeDefinition({ mode: 'leveldrillV2' }))
  const data = task.createTaskData() as CalcCfg
  const titles = ['每天一练', getExerciseTitle(data)].map((title) => {
    // The same form is loaded twice, so the generated title must also clear the typed one from the
    // first load.
    task.loadTask({ title, mode: 'leveldrillV2', data } as TaskRow)
    return task.draft.restoredTitle
  })
  expect(titles).toEqual(['每天一练', ''])
})

it('resets the layout of the questions only when question types are selected or removed, not with every change', () => {
  const { form, draft, applyChange } = useTaskForm(getTaskTypeDefinition({ mode: 'leveldrillV2' }))
  // Level 9 and the selection of plus keep the column layout, level 8 changes it to row, and level
  // 7 leaves it at row. The field is changed first, because `applyChange` reads the new value from
  // the record.
  const layouts = ([['mode', '专项训练'], ['level', '9'], ['spacial', ['plus']], ['level', '8'], ['level', '7']] as const).map(([path, value]) => {
    applyChange(changeValue(form as Form<any>, draft.record, path, value))
    return draft.asking.watchHeartCal.columnRow
  })
  expect(layouts).toEqual(['column', 'column', 'column', 'row', 'row'])
})

it.each(['plminusV2', 'dsjj'] as const)('corrects a number of a stored task that is no longer allowed: %s', (mode) => {
  const task = useTaskForm(getTaskTypeDefinition({ mode }))
  const number = getVisibleFields((task.form as Form<any>).fields, task.draft.record).find(({ kind }) => kind === 'number')!
  // Puts the number into the record directly, so that the exported task contains a value far above
  // the limit. The final check needs only a smaller number and doesn't depend on the exact limit.
  setValueAt(task.draft.record, number.path, 1e9)
  const restored = useTaskForm(getTaskTypeDefinition({ mode }))
  restored.loadTask({ title: '', mode, data: task.createTaskData() } as TaskRow)
  expect(getValueAt(restored.draft.record, number.path)).toBeLessThan(1e9)
})

it('begins a formula task with the teaching order and the formulas of the teacher\'s settings', () => {
  // Must come before `useTaskForm`, which creates the record at once. The stored teaching order 4
  // becomes `order` 3 in the form.
  Object.assign(useStore(), { userInfo: { userInfo: { action_order: 4 } }, formulaType: 'old' })
  expect(useTaskForm(getTaskTypeDefinition({ mode: 'formulasV2' })).draft.record).toMatchObject({ order: 3, formulaType: 'old' })
})

it('sets exactly two minutes for drills without a time limit setting', () => {
  const minutes = (['dbz', 'dsjj', 'basic', 'plminusV2'] as const).map(mode => (useTaskForm(getTaskTypeDefinition({ mode })).createTaskData() as CalcCfg).duration)
  // The last drill gets 2 + 2 / 60 minutes, which is two minutes and two seconds. The other three
  // get no extra seconds.
  expect(minutes).toEqual([2, 2, 2, 2 + 2 / 60])
})

it('adds missing settings to a stored task of a type that is no longer offered', () => {
  const { createTaskData } = useTaskForm(getTaskTypeDefinition({ mode: 'zzct' }))
  const data = JSON.parse(JSON.stringify(createTaskData()))
  delete data.params.plmin.frac
  delete data.options.rollupduration
  expect(migrateTask({ title: '', mode: 'zzct', data } as TaskRow).data).toEqual(createTaskData())
})

it('returns a damaged task unchanged, so that the other saved tasks still appear', () => {
  const data = JSON.parse(JSON.stringify(useTaskForm(getTaskTypeDefinition({ mode: 'zzct' })).createTaskData()))
  // Unlike a missing setting, which is filled with its default in the test above, a null here
  // makes `migrateTask` return the task as it was.
  data.params.plmin.frac = null
  const damagedTask = { title: '', mode: 'zzct', data } as TaskRow
  expect(migrateTask(damagedTask)).toEqual(damagedTask)
})

it.each<[TaskMode, string, string]>([
  ['plminusV2', '扩位提速', '加减综合 扩位提速 看心算 练习'],
  ['formulasV2', '', '口诀训练 看心算 练习'],
  ['multidrillV2', '错位相加', '乘算训练 错位相加 看心算 练习'],
  ['dividedrillV2', '估商训练', '除算训练 估商训练 看心算 练习'],
  ['leveldrillV2', '', '级别训练 等级鉴定 10级 看心算 练习'],
  ['basic', 'timer', '基本功 看数写数'],
  ['dsjj', '', '定数加减 定数加减 听打 加法'],
  ['dbz', '', '百子训练 打百子 听打 顺百子 加法'],
  ['kszy', '', '口述作业 内容：'],
  ['zzct', '除算', '除算 看心算 练习'],
  ['kjct', '', '直加直减 看心算 练习'],
  ['jbct', '', '等级鉴定 10级 看心算 练习'],
  ['drawbead', '', '加减算 练习'],
])('shows the task type and the settings on the card of a task: %s', (mode, questionType, expected) => {
  const taskType = getTaskTypeDefinition({ mode })
  const { form, draft, createTaskData } = useTaskForm(taskType)
  // An empty question type keeps the default of the form, so those rows describe a task that
  // nobody has changed.
  if (questionType)
    changeValue(form as Form<any>, draft.record, 'calc', questionType)
  expect([taskType.title, ...taskType.getCardLines(createTaskData())].filter(Boolean).join(' ')).toBe(expected)
})

it.each(['dbz', 'dsjj'] as const)('shows the number of lives of a task from another training service: %s', (mode) => {
  const taskForm = useTaskForm(getTaskTypeDefinition({ mode }))
  // Set before mounting, so the first render already contains the field and the test needn't wait
  // for an update.
  taskForm.draft.gameType = 'emigrated'
  expect(mount(TaskForm, { props: { taskForm } }).text()).toContain('生命数量')
})

it.each<[string, unknown]>([
  ['without content', {}],
  ['without a title', { mode: 'kszy', data: { options: { text: '背口诀' } } }],
  ['whose title isn\'t a text', { title: 5, mode: 'kszy', data: { options: { text: '背口诀' } } }],
  ['without settings', { title: '口述作业', mode: 'kszy' }],
  ['of an unknown type', { title: '口述作业', mode: 'unknown', data: { options: { text: '背口诀' } } }],
])('shows a card for a damaged task, so that the teacher can delete it: %s', (_, task) => {
  // The cast lets tasks through that the type of the prop forbids. The first value of each row
  // only completes the test name.
  expect(mount(TaskCard, { props: { task } as never }).text()).toContain('数据异常')
})
