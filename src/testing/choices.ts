/** What a person could choose in a form. */
import type { Field, Form } from '@/forms/form'
import { edit, read, shown, ticked, valueAt } from '@/forms/form'
import { tagsOf, tickAll } from '@/utils/questions/formulaGroups'
import { pick, randomInt } from '@/utils/random'
import { settled } from '@/utils/stepper'

function another<R>(field: Field<R>, record: R, value: any): unknown {
  switch (field.kind) {
    case 'number': return settled(randomInt(read(field.min, record), Math.min(read(field.max, record), 999)), { step: 1, min: read(field.min, record), max: read(field.max, record) })
    case 'choice': case 'cycle': return pick(read(field.options, record)).value
    case 'several': return ticked(value, pick(read(field.options, record)).value, field.keepsOne)
    case 'digits': return randomInt(1, 9)
    case 'switch': return !value
    case 'text': return field.read(pick(['3,007,12', '背口诀'].map(text => field.clean?.(text) ?? text)))
    case 'formulas': return tickAll(value, [pick(read(field.groups, record).flatMap(tagsOf))])
  }
}

/** Changes any field that is on show, and tells which. */
export function chooseAny<R extends object>(form: Pick<Form<R>, 'fields' | 'settle'>, record: R) {
  const open = shown(form.fields, record).filter(field => !field.locked?.(record))
  if (!open.length)
    return
  const field = pick(open)
  edit(form, record, field.at, another(field, record, valueAt(record, field.at)))
  return field.at
}
