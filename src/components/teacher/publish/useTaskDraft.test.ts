// @vitest-environment client
import type { TaskDraft } from './useTaskDraft'
import type { CalcCfg, TaskMode, TaskRow } from '@/config/exercise'
import type { Form } from '@/forms/form'
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it, vi } from 'vitest'
import { edit, setAt, shown, valueAt } from '@/forms/form'
import { useStore } from '@/store'
import { chooseAny } from '@/testing/choices'
import { getExerciseTitle } from '@/utils/questions/titles'
import { drawFrom, pick, randomInt, seeded } from '@/utils/random'
import { kindOf, taskKinds } from './taskKinds'
import { upToDate, useTaskDraft } from './useTaskDraft'

// Checks homework drafts without mounting a page. A draft is made for a kind and its records are
// changed through the form helpers; `take` turns them into task data, and `put` reads such data
// into a second draft, which must then give the same. Changing a record isn't enough to bring the
// asking side along: `chosen` has to be told the changed path afterwards.
vi.mock('@/utils/notice', () => ({}))

// The fixed seed lets a failing round fail again in the same way, and the new Pinia drops the
// `formulaType` that a test has set.
beforeEach(() => {
  setActivePinia(createPinia())
  drawFrom(seeded(3))
})

/**
 * Pairs each form with the record it edits. The second pair is there only while the record has
 * questions, so the list is built anew for every edit.
 */
const forms = ({ form, draft, ways }: TaskDraft) => [[form, draft.record], ...ways.value ? [[ways.value, draft.asking]] : []] as [Form<any>, any][]
const controls = (task: TaskDraft) => forms(task).flatMap(([form, record]) => shown(form.fields, record).map(({ at }) => [at, valueAt(record, at)]))

it.each(taskKinds)('brings every control of a stored task back: $type', (kind) => {
  // One draft takes in all 60 tasks, so anything that `put` fails to overwrite from the round
  // before shows up as a difference.
  const again = useTaskDraft(kind)
  for (let round = 0; round < 60; round++) {
    useStore().formulaType = pick(['new', 'old'])
    const made = useTaskDraft(kind)
    for (let edits = 0; edits < 12; edits++) {
      const at = chooseAny(...pick(forms(made)))
      if (at)
        made.chosen(at)
      // Read after `chosen`, since an edit can change which modes are offered. `put` would replace
      // a mode outside the list by 看心算, and the comparison would fail.
      if (made.questions.value)
        made.draft.asking.mode = pick(made.questions.value.modes)
    }
    made.draft.gameType = pick(['practice', 'athletics', 'emigrated'])
    Object.assign(made.draft.asking, { numberOfQuestion: randomInt(1, 100), duration: randomInt(1, 5), lifeNumbers: randomInt(1, 5) })

    const data = made.take()
    again.put(JSON.parse(JSON.stringify({ title: '', mode: kind.type, data })) as TaskRow)
    expect(controls(again)).toEqual(controls(made))
    // What a level is asked for holds the settings of all ways; the others stay as the teacher left them.
    expect(again.take()).toEqual(kind.type === 'leveldrillV2' ? { ...data, params: expect.anything() } : data)
  }
})

it('brings a task back that was stored before a choice was there', () => {
  const task = useTaskDraft(kindOf({ mode: 'plminusV2' }))
  const data = JSON.parse(JSON.stringify(task.take()))
  delete data.params.apiParams.params.uniformity.multiSort
  delete data.params.apiParams.params.extendDigit
  // `put` lays the stored options over fresh ones, so a missing key gets its default there. The
  // two gaps in `params` are closed separately, by `filled`.
  delete data.options.rollupduration
  const again = useTaskDraft(kindOf({ mode: 'plminusV2' }))
  again.put({ title: '', mode: 'plminusV2', data } as TaskRow)
  expect(again.take()).toEqual(task.take())
})

it('keeps a title that somebody has typed, and no other', () => {
  const task = useTaskDraft(kindOf({ mode: 'leveldrillV2' }))
  const data = task.take() as CalcCfg
  const titles = ['每天一练', getExerciseTitle(data)].map((title) => {
    task.put({ title, mode: 'leveldrillV2', data } as TaskRow)
    return task.draft.title
  })
  expect(titles).toEqual(['每天一练', ''])
})

it('lays the questions of a level out anew when another kind of them is ticked, or none any more', () => {
  const { form, draft, chosen } = useTaskDraft(kindOf({ mode: 'leveldrillV2' }))
  // Ticking plus leaves column in place, going on to level 8 turns it to row, and level 7 keeps
  // row. `chosen` comes after the edit because it works on the changed record.
  const layouts = ([['mode', '专项训练'], ['level', '9'], ['spacial', ['plus']], ['level', '8'], ['level', '7']] as const).map(([at, value]) => {
    chosen(edit(form as Form<any>, draft.record, at, value))
    return draft.asking.watchHeartCal.columnRow
  })
  expect(layouts).toEqual(['column', 'column', 'column', 'row', 'row'])
})

it.each(['plminusV2', 'dsjj'] as const)('leaves no number of a stored task that could not be chosen today: %s', (mode) => {
  const task = useTaskDraft(kindOf({ mode }))
  const number = shown((task.form as Form<any>).fields, task.draft.record).find(({ kind }) => kind === 'number')!
  // Written straight into the record, so that `keepBounds` in `put` has something to bring down.
  setAt(task.draft.record, number.at, 1e9)
  const again = useTaskDraft(kindOf({ mode }))
  again.put({ title: '', mode, data: task.take() } as TaskRow)
  expect(valueAt(again.draft.record, number.at)).toBeLessThan(1e9)
})

it('gives a drill without limits two minutes sharp', () => {
  const minutes = (['dbz', 'dsjj', 'basic', 'plminusV2'] as const).map(mode => (useTaskDraft(kindOf({ mode })).take() as CalcCfg).duration)
  // The last one is two minutes and two seconds, as 2 / 60 of a minute is 2 seconds.
  expect(minutes).toEqual([2, 2, 2, 2 + 2 / 60])
})

it('completes a stored task of a former kind, which has no form to go through', () => {
  const { take } = useTaskDraft(kindOf({ mode: 'zzct' }))
  const data = JSON.parse(JSON.stringify(take()))
  delete data.params.plmin.frac
  delete data.options.rollupduration
  // `upToDate` takes a kind without a title for a former one and sends its task through `put` and
  // `take`. A task of any other kind comes back as it is.
  expect(upToDate({ title: '', mode: 'zzct', data } as TaskRow).data).toEqual(take())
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
])('sums a task up on its card: %s', (mode, family, expected) => {
  const kind = kindOf({ mode })
  const { form, draft, take } = useTaskDraft(kind)
  if (family)
    edit(form as Form<any>, draft.record, 'calc', family)
  // Former kinds have no title. Without the filter, the text for zzct would begin with a space
  // instead of 除算.
  expect([kind.title, ...kind.facts(take())].filter(Boolean).join(' ')).toBe(expected)
})
