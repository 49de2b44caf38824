// @vitest-environment client
import type { TaskRow } from '@/config/exercise'
import type { Form } from '@/forms/form'
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it, vi } from 'vitest'
import { edit, read, shown } from '@/forms/form'
import { drawFrom, seeded } from '@/utils/random'
import { taskKinds } from './taskKinds'
import { useTaskDraft } from './useTaskDraft'

vi.mock('@/utils/notice', () => ({}))

beforeEach(() => {
  setActivePinia(createPinia())
  drawFrom(seeded(3))
})

it.each(taskKinds)('brings a stored task of $type back into its form', (kind) => {
  const made = useTaskDraft(kind)
  const form = made.form as Form<any>
  const record = () => made.draft.record
  made.draft.gameType = 'emigrated'
  Object.assign(made.draft.asking, { numberOfQuestion: 37, duration: 4 })

  const families = shown(form.fields, record()).find(({ at }) => at === 'calc')
  for (const family of families?.kind === 'choice' ? read(families.options, record()) : [undefined]) {
    if (family)
      edit(form, record(), 'calc', family.value)
    for (const field of shown(form.fields, record())) {
      if (field.kind === 'number' && !field.locked?.(record()))
        edit(form, record(), field.at, read(field.max, record()))
      if (field.kind === 'cycle')
        edit(form, record(), field.at, read(field.options, record()).at(-1)!.value)
    }
    for (const mode of made.questions.value?.modes ?? [made.draft.asking.mode]) {
      made.draft.asking.mode = mode
      const data = made.take()
      const again = useTaskDraft(kind)
      again.put(JSON.parse(JSON.stringify({ title: '', mode: kind.type, data })) as TaskRow)
      expect(again.take(), `${family?.label} ${mode}`).toEqual(data)
    }
  }
})
