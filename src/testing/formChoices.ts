/** Makes choices in a form as a user could. Tests use these functions to try many settings. */
import type { Field, FieldPath, Option } from '@/forms/fieldTypes'
import type { Form } from '@/forms/formTypes'
import { cloneDeep } from 'es-toolkit'
import { edit, read, shown, toggleValue, valueAt } from '@/forms/form'
import { getFormulasOfGroup, toggleFormulas } from '@/utils/questions/selectableFormulas'
import { draw, pickRandom, randomInt } from '@/utils/random'
import { toNearestAllowedValue } from '@/utils/stepper'

function pickRandomValue<R>(field: Field<R>, record: R, currentValue: any): unknown {
  switch (field.kind) {
    // The third power makes small numbers more likely, because tests with long questions are slow.
    case 'number': return toNearestAllowedValue(read(field.min, record) + Math.floor(draw() ** 3 * (Math.min(read(field.max, record), 999) + 1 - read(field.min, record))), { step: 1, min: read(field.min, record), max: read(field.max, record) })
    case 'choice': case 'cycle': return pickRandom(read(field.options, record)).value
    case 'several': return toggleValue(currentValue, pickRandom(read(field.options, record)).value, field.keepsOne)
    case 'digits': return randomInt(1, 9)
    case 'switch': return !currentValue
    case 'text': return field.read(pickRandom(['3,007,12', '背口诀'].map(text => field.clean?.(text) ?? text)))
    case 'formulas': return toggleFormulas(currentValue, [pickRandom(read(field.groups, record).flatMap(getFormulasOfGroup))])
  }
}

/** Returns the values of all options that a field offers. The field must be visible. */
export function getOptionValues<R extends object>({ fields }: Form<R>, record: R, path: string): Option['value'][] {
  const field = shown(fields, record).find(field => field.at === path)!
  return 'options' in field ? read(field.options, record).map(({ value }) => value) : []
}

/**
 * Changes a random field to a random value. Returns the path of the changed field, or undefined if no field can change.
 */
export function changeRandomField<R extends object>(form: Pick<Form<R>, 'fields' | 'correctChoices'>, record: R): FieldPath<R> | undefined {
  const editableFields = shown(form.fields, record).filter(field => !field.locked?.(record))
  if (!editableFields.length)
    return
  const field = pickRandom(editableFields)
  return edit(form, record, field.at, pickRandomValue(field, record, valueAt(record, field.at)))
}

/** Returns some other values that the user could choose in this field. */
export function getOtherValues<R>(field: Field<R>, record: R): unknown[] {
  const currentValue = valueAt(record as object, field.at)
  switch (field.kind) {
    case 'number': return [Number(currentValue) + 2, Number(currentValue) - 2, read(field.min, record), read(field.max, record)].filter(other => other !== currentValue && other >= read(field.min, record) && other <= read(field.max, record))
    case 'choice': case 'cycle': return read(field.options, record).map(option => option.value).filter(other => other !== currentValue)
    case 'switch': return [!currentValue]
    case 'several': return read(field.options, record).map(option => [option.value])
    case 'text': return [['3', '8']]
    default: return []
  }
}

/**
 * Returns the record, and a copy for each other option that the user could select. In each copy, one field is changed.
 */
export function createRecordForEachOption<R extends object>(form: Pick<Form<R>, 'fields' | 'correctChoices'>, record: R): R[] {
  const fieldsWithOptions = shown(form.fields, record).filter(({ kind }) => ['choice', 'cycle', 'several', 'switch'].includes(kind))
  return [record, ...fieldsWithOptions.flatMap(field => getOtherValues(field, record).map(otherValue => copyWithChange(form, record, field.at, otherValue)))]
}

function copyWithChange<R extends object>(form: Pick<Form<R>, 'fields' | 'correctChoices'>, record: R, path: FieldPath<R>, value: unknown): R {
  const copy = cloneDeep(record)
  edit(form, copy, path, value)
  return copy
}

/** Returns the paths of all fields without effect: `getResult` returns the same text for other values of the field. */
export async function findFieldsWithoutEffect<R extends object>(form: Pick<Form<R>, 'fields' | 'correctChoices'>, record: R, getResult: (record: R) => string | Promise<string>): Promise<string[]> {
  const pathsWithoutEffect: string[] = []
  const originalResult = await getResult(record)
  for (const field of shown(form.fields, record).filter(field => !field.locked?.(record))) {
    const hasEffect = async () => {
      for (const otherValue of getOtherValues(field, record)) {
        if (await getResult(copyWithChange(form, record, field.at, otherValue)) !== originalResult)
          return true
      }
    }
    if (!await hasEffect())
      pathsWithoutEffect.push(field.at)
  }
  return pathsWithoutEffect
}
