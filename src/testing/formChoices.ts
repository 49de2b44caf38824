/** Makes choices in a form as a user could. Tests use these functions to try many settings. */
import type { Field, FieldPath, Option } from '@/forms/fieldTypes'
import type { Form, Role } from '@/forms/formTypes'
import { cloneDeep } from 'es-toolkit'
import * as forms from '@/forms'
import { changeValue, getValueAt, getVisibleFields, resolveValue, toggleValue } from '@/forms/form'
import { setupForms } from '@/forms/setupForms'
import { getFormulasOfGroup, toggleFormulas } from '@/utils/questions/selectableFormulas'
import { pickRandom, randomFraction, randomInt } from '@/utils/random'
import { toNearestAllowedValue } from '@/utils/stepper'

/** The forms of all drills. */
export const formsByRole: Record<Role, Form<any>[]> = {
  student: Object.values(setupForms).map(form => form(0, 'new')),
  teacher: [
    ...[forms.plminusV2, forms.formulasV2, forms.multidrillV2, forms.dividedrillV2, forms.leveldrillV2, forms.drawbead, forms.dbz, forms.dsjj].map(form => form('teacher') as Form<any>),
    ...[forms.settopic, forms.formulas, forms.leveldrill, forms.basic].map(form => form() as Form<any>),
  ],
}

function pickRandomValue<R>(field: Field<R>, record: R, currentValue: any): unknown {
  switch (field.kind) {
    // The third power makes small numbers more likely, because tests with long questions are slow.
    case 'number': return toNearestAllowedValue(resolveValue(field.min, record) + Math.floor(randomFraction() ** 3 * (Math.min(resolveValue(field.max, record), 999) + 1 - resolveValue(field.min, record))), { step: 1, min: resolveValue(field.min, record), max: resolveValue(field.max, record) })
    case 'choice': case 'cycle': return pickRandom(resolveValue(field.options, record)).value
    case 'several': return toggleValue(currentValue, pickRandom(resolveValue(field.options, record)).value, field.keepsOne)
    case 'digits': return randomInt(1, 9)
    case 'switch': return !currentValue
    case 'text': return field.read(pickRandom(['3,007,12', '背口诀'].map(text => field.clean?.(text) ?? text)))
    case 'formulas': return toggleFormulas(currentValue, [pickRandom(resolveValue(field.groups, record).flatMap(getFormulasOfGroup))])
  }
}

/** Returns the values of all options that a field offers. The field must be visible. */
export function getOptionValues<R extends object>({ fields }: Form<R>, record: R, path: string): Option['value'][] {
  const field = getVisibleFields(fields, record).find(field => field.path === path)!
  return 'options' in field ? resolveValue(field.options, record).map(({ value }) => value) : []
}

/**
 * Changes a random field to a random value. Returns the path of the changed field, or undefined if no field can change.
 */
export function changeRandomField<R extends object>(form: Pick<Form<R>, 'fields' | 'adjustChoices'>, record: R): FieldPath<R> | undefined {
  const editableFields = getVisibleFields(form.fields, record).filter(field => !field.locked?.(record))
  if (!editableFields.length)
    return
  const field = pickRandom(editableFields)
  return changeValue(form, record, field.path, pickRandomValue(field, record, getValueAt(record, field.path)))
}

/** Returns some other values that the user could choose in this field. */
export function getOtherValues<R>(field: Field<R>, record: R): unknown[] {
  const currentValue = getValueAt(record as object, field.path)
  switch (field.kind) {
    case 'number': return [Number(currentValue) + 2, Number(currentValue) - 2, resolveValue(field.min, record), resolveValue(field.max, record)].filter(other => other !== currentValue && other >= resolveValue(field.min, record) && other <= resolveValue(field.max, record))
    case 'choice': case 'cycle': return resolveValue(field.options, record).map(option => option.value).filter(other => other !== currentValue)
    case 'switch': return [!currentValue]
    case 'several': return resolveValue(field.options, record).map(option => [option.value])
    case 'text': return [['3', '8']]
    default: return []
  }
}

/**
 * Returns the record, and a copy for each other option that the user could select. In each copy, one field is changed.
 */
export function createRecordForEachOption<R extends object>(form: Pick<Form<R>, 'fields' | 'adjustChoices'>, record: R): R[] {
  const fieldsWithOptions = getVisibleFields(form.fields, record).filter(({ kind }) => ['choice', 'cycle', 'several', 'switch'].includes(kind))
  return [record, ...fieldsWithOptions.flatMap(field => getOtherValues(field, record).map(otherValue => copyWithChange(form, record, field.path, otherValue)))]
}

function copyWithChange<R extends object>(form: Pick<Form<R>, 'fields' | 'adjustChoices'>, record: R, path: FieldPath<R>, value: unknown): R {
  const copy = cloneDeep(record)
  changeValue(form, copy, path, value)
  return copy
}

/** Compares each text as soon as it is available, so that `texts` ends at the first difference. */
async function areEqual(texts: Iterable<string> | AsyncIterable<string>, expectedTexts: string[]): Promise<boolean> {
  let count = 0
  for await (const text of texts) {
    if (text !== expectedTexts[count])
      return false
    count++
  }
  return count === expectedTexts.length
}

/** Returns the paths of all fields without effect: `run` yields the same texts for other values of the field. */
export async function findFieldsWithoutEffect<R extends object>(form: Pick<Form<R>, 'fields' | 'adjustChoices'>, record: R, run: (record: R) => Iterable<string> | AsyncIterable<string>): Promise<string[]> {
  const pathsWithoutEffect: string[] = []
  const originalTexts: string[] = []
  for await (const text of run(record))
    originalTexts.push(text)
  for (const field of getVisibleFields(form.fields, record).filter(field => !field.locked?.(record))) {
    const hasEffect = async () => {
      for (const otherValue of getOtherValues(field, record)) {
        if (!await areEqual(run(copyWithChange(form, record, field.path, otherValue)), originalTexts))
          return true
      }
    }
    if (!await hasEffect())
      pathsWithoutEffect.push(field.path)
  }
  return pathsWithoutEffect
}
