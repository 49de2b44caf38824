/** Reads and edits the record of a form. `fieldTypes.ts` and `formTypes.ts` describe the parts of a form. */
import type { Field, FieldPath, Fields, NumberField, ValueOrGetter } from './fieldTypes'
import type { EditableForm } from './formTypes'
import { clampToRange } from '@/utils/stepper'

/** Returns a fixed value unchanged. If the value is a function, calls the function with the record. */
export function resolveValue<R, T>(valueOrGetter: ValueOrGetter<R, T>, record: R): T {
  return typeof valueOrGetter === 'function' ? (valueOrGetter as (record: R) => T)(record) : valueOrGetter
}

/** Returns the object that contains the value, and the key of the value in this object. */
function findParent(record: object, path: string): [parent: Record<string, unknown>, key: string] {
  const parentKeys = path.split('.')
  const lastKey = parentKeys.pop()!
  let parent: any = record
  for (const key of parentKeys)
    parent = parent[key]
  return [parent, lastKey]
}

export function getValueAt(record: object, path: string): unknown {
  const [parent, key] = findParent(record, path)
  return parent[key]
}

export function setValueAt(record: object, path: string, value: unknown): void {
  const [parent, key] = findParent(record, path)
  parent[key] = value
}

/** Returns the visible fields, including the fields of visible groups. */
export function getVisibleFields<R>(allFields: Fields<R>, record: R): Field<R>[] {
  const visibleEntries = allFields.filter(({ when = true }) => resolveValue(when, record))
  return visibleEntries.flatMap(entry => 'fields' in entry ? getVisibleFields(entry.fields, record) : [entry])
}

/**
 * Returns the number if it is within the limits of the field, otherwise the closest limit. Returns the lower limit if the
 * number is empty.
 */
export function clampToLimits<R>(value: number | undefined, field: NumberField<R>, record: R): number {
  const min = resolveValue(field.min, record)
  return clampToRange(value ?? min, { min, max: resolveValue(field.max, record) })
}

/** Corrects all visible, unlocked numbers that are empty or outside their limits. */
export function clampVisibleNumbers<R extends object>(fields: Fields<R>, record: R): void {
  const numberFields = getVisibleFields(fields, record).filter(field => field.kind === 'number')
  // Each field twice, because a limit can depend on a number further down in the form.
  for (const field of [...numberFields, ...numberFields]) {
    if (field.locked?.(record))
      continue
    const value = getValueAt(record, field.path) as number | undefined
    setValueAt(record, field.path, clampToLimits(value, field, record))
  }
}

/** Returns the lower limit if the user has emptied a number field, otherwise the value itself. */
function replaceEmptyNumber<R>(fields: Fields<R>, record: R, path: FieldPath<R>, value: unknown): unknown {
  const field = getVisibleFields(fields, record).find(otherField => otherField.path === path)
  return field?.kind === 'number' ? value ?? resolveValue(field.min, record) : value
}

/**
 * Stores a value that the user has chosen, and corrects all values that depend on it. Returns the path of the field that
 * must be reported as changed. This is `path`, unless the form's `adjustChoices` returns another one.
 */
export function changeValue<R extends object>(form: EditableForm<R>, record: R, path: FieldPath<R>, value: unknown): FieldPath<R> {
  const previousValue = getValueAt(record, path)
  setValueAt(record, path, replaceEmptyNumber(form.fields, record, path, value))
  const correctedPath = form.adjustChoices?.(record, path, previousValue)
  clampVisibleNumbers(form.fields, record)
  return correctedPath ?? path
}

/**
 * Returns the list with the value added, or without the value if the list already contains it. If `keepsOne` is true,
 * the last value is never removed.
 */
export function toggleValue<Value>(selected: readonly Value[], value: Value, keepsOne = false): readonly Value[] {
  if (!selected.includes(value))
    return [...selected, value]
  if (keepsOne && selected.length === 1)
    return selected
  return selected.filter(item => item !== value)
}
