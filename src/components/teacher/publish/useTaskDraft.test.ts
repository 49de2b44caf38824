// @vitest-environment client
import type { TaskDraft } from './useTaskDraft'
import type { TaskMode, TaskRow } from '@/config/exercise'
import type { Field, Form } from '@/forms/form'
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it, vi } from 'vitest'
import { edit, read, shown, ticked, valueAt } from '@/forms/form'
import { useStore } from '@/store'
import { tagsOf, tickAll } from '@/utils/questions/formulaGroups'
import { drawFrom, pick, randomInt, seeded } from '@/utils/random'
import { settled } from '@/utils/stepper'
import { kindOf, taskKinds } from './taskKinds'
import { useTaskDraft } from './useTaskDraft'

vi.mock('@/utils/notice', () => ({}))

beforeEach(() => {
  setActivePinia(createPinia())
  drawFrom(seeded(3))
})

/** Any value that a person could choose. */
function another<R>(field: Field<R>, record: R, value: any): unknown {
  switch (field.kind) {
    case 'number': return settled(randomInt(read(field.min, record), Math.min(read(field.max, record), 999)), { step: 1, min: read(field.min, record), max: read(field.max, record) })
    case 'choice': case 'cycle': return pick(read(field.options, record)).value
    case 'several': return ticked(value, pick(read(field.options, record)).value, field.keepsOne)
    case 'digits': return randomInt(1, 9)
    case 'switch': return !value
    case 'text': return field.read(pick(['3,007,12', '背口诀']))
    case 'formulas': return tickAll(value, [pick(read(field.groups, record).flatMap(tagsOf))])
  }
}

const forms = ({ form, draft, ways }: TaskDraft) => [[form, draft.record], ...ways.value ? [[ways.value, draft.asking]] : []] as [Form<any>, any][]
const controls = (task: TaskDraft) => forms(task).flatMap(([form, record]) => shown(form.fields, record).map(({ at }) => [at, valueAt(record, at)]))

it.each(taskKinds)('brings every control of a stored task back: $type', (kind) => {
  const again = useTaskDraft(kind)
  for (let round = 0; round < 60; round++) {
    useStore().formulaType = pick(['new', 'old'])
    const made = useTaskDraft(kind)
    for (let edits = 0; edits < 12; edits++) {
      const [form, record] = pick(forms(made))
      const open = shown(form.fields, record).filter(field => !field.locked?.(record))
      if (open.length) {
        const field = pick(open)
        edit(form, record, field.at, another(field, record, valueAt(record, field.at)))
        made.chosen(field.at)
      }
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
  expect([kind.title, ...kind.facts(take())].filter(Boolean).join(' ')).toBe(expected)
})
