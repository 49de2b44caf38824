/** What a person could choose in a form. */
import type { Field, Form, Path } from '@/forms/form'
import { cloneDeep } from 'es-toolkit'
import { edit, read, shown, ticked, valueAt } from '@/forms/form'
import { tagsOf, tickAll } from '@/utils/questions/formulaGroups'
import { draw, pick, randomInt } from '@/utils/random'
import { settled } from '@/utils/stepper'

function another<R>(field: Field<R>, record: R, value: any): unknown {
  switch (field.kind) {
    // Rather a small one: long questions take their time.
    case 'number': return settled(read(field.min, record) + Math.floor(draw() ** 3 * (Math.min(read(field.max, record), 999) + 1 - read(field.min, record))), { step: 1, min: read(field.min, record), max: read(field.max, record) })
    case 'choice': case 'cycle': return pick(read(field.options, record)).value
    case 'several': return ticked(value, pick(read(field.options, record)).value, field.keepsOne)
    case 'digits': return randomInt(1, 9)
    case 'switch': return !value
    case 'text': return field.read(pick(['3,007,12', '背口诀'].map(text => field.clean?.(text) ?? text)))
    case 'formulas': return tickAll(value, [pick(read(field.groups, record).flatMap(tagsOf))])
  }
}

/** Every choice that a field offers in this state of the record. */
export function offered<R extends object>({ fields }: Form<R>, record: R, at: string) {
  const field = shown(fields, record).find(field => field.at === at)!
  return 'options' in field ? read(field.options, record).map(({ value }) => value) : []
}

/** Changes any field that is on show, and tells what has changed by it. */
export function chooseAny<R extends object>(form: Pick<Form<R>, 'fields' | 'settle'>, record: R) {
  const open = shown(form.fields, record).filter(field => !field.locked?.(record))
  if (!open.length)
    return
  const field = pick(open)
  return edit(form, record, field.at, another(field, record, valueAt(record, field.at)))
}

/** Values that a person could choose instead. */
export function others<R>(field: Field<R>, record: R): unknown[] {
  const value = valueAt(record as object, field.at)
  switch (field.kind) {
    case 'number': return [Number(value) + 2, Number(value) - 2, read(field.min, record), read(field.max, record)].filter(other => other !== value && other >= read(field.min, record) && other <= read(field.max, record))
    case 'choice': case 'cycle': return read(field.options, record).map(option => option.value).filter(other => other !== value)
    case 'switch': return [!value]
    case 'several': return read(field.options, record).map(option => [option.value])
    case 'text': return [['3', '8']]
    default: return []
  }
}

/** The record itself, and one for every option that it offers. */
export function states<R extends object>(form: Pick<Form<R>, 'fields' | 'settle'>, record: R): R[] {
  const options = shown(form.fields, record).filter(({ kind }) => ['choice', 'cycle', 'several', 'switch'].includes(kind))
  return [record, ...options.flatMap(field => others(field, record).map(other => changed(form, record, field.at, other)))]
}

function changed<R extends object>(form: Pick<Form<R>, 'fields' | 'settle'>, record: R, at: Path<R>, value: unknown): R {
  const other = cloneDeep(record)
  edit(form, other, at, value)
  return other
}

/** The fields whose values make no difference. */
export async function idle<R extends object>(form: Pick<Form<R>, 'fields' | 'settle'>, record: R, run: (record: R) => string | Promise<string>) {
  const fields: string[] = []
  const before = await run(record)
  for (const field of shown(form.fields, record).filter(field => !field.locked?.(record))) {
    const differs = async () => {
      for (const other of others(field, record)) {
        if (await run(changed(form, record, field.at, other)) !== before)
          return true
      }
    }
    if (!await differs())
      fields.push(field.at)
  }
  return fields
}
