import type { Field, Fields, ValueOrGetter } from './fieldTypes'
import { resolveValue } from './form'

/**
 * The whole record of a drill. `calc` is the name of the selected question type. The choices of each question type are
 * stored under a key of their own, and have a type of their own.
 */
export interface DrillRecord { calc: string, [key: string]: any }

/**
 * Converts fields that edit the choices of a question type to fields that edit the whole record, which stores these
 * choices under `key`.
 */
export function addKeyToFieldPaths<Choices extends object>(key: string, fields: Fields<Choices>): Fields<DrillRecord> {
  return fields.map((entry) => {
    if (!('fields' in entry))
      return addKeyToFieldPath(key, entry)
    return {
      when: record => resolveValue(entry.when, record[key]),
      fields: addKeyToFieldPaths(key, entry.fields),
    }
  })
}

function addKeyToFieldPath<Choices extends object>(key: string, field: Field<Choices>): Field<DrillRecord> {
  /** Fixed values stay. A function that needs the choices becomes a function that gets the whole record. */
  function nest<T>(value: ValueOrGetter<Choices, T>): ValueOrGetter<DrillRecord, T> {
    return typeof value === 'function' ? record => resolveValue(value, record[key]) : value
  }

  const { label, after, row, when, locked } = field
  const commonProperties = {
    path: `${key}.${field.path}`,
    label: label && nest(label),
    after: after && nest(after),
    row: row && nest(row),
    when: when && nest(when),
    locked: locked && ((record: DrillRecord) => locked(record[key])),
  }
  switch (field.kind) {
    case 'number':
      return { ...field, ...commonProperties, min: nest(field.min), max: nest(field.max) }
    case 'cycle':
    case 'choice':
    case 'several':
      return { ...field, ...commonProperties, options: nest(field.options) }
    case 'formulas':
      return { ...field, ...commonProperties, groups: nest(field.groups) }
    default:
      return { ...field, ...commonProperties }
  }
}
