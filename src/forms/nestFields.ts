import type { Field, Fields, TextConversion } from './form'
import { mapValues } from 'es-toolkit'
import { read } from './form'

/** The whole record of a drill. It stores the choices of each question type under a key of its own. */
type DrillRecord<Choices> = Record<string, Choices>

/** Functions of a text field that are called with a text or a value. All other functions of a field get the record. */
const textConversions: Record<keyof TextConversion, true> = { clean: true, read: true, show: true }

/**
 * Converts fields that edit the choices of a question type to fields that edit the whole record, which stores these
 * choices under `key`.
 */
export function nestFields<Choices extends object>(key: string, fields: Fields<Choices>): Fields<any> {
  return fields.map((entry) => {
    if (!('fields' in entry))
      return nestField(key, entry)
    return {
      when: (record: DrillRecord<Choices>) => read(entry.when, record[key]),
      fields: nestFields(key, entry.fields),
    }
  })
}

function nestField<Choices extends object>(key: string, field: Field<Choices>): Field<any> {
  const properties = mapValues(field, (value: unknown, name) => {
    if (typeof value !== 'function' || name in textConversions)
      return value
    return (record: DrillRecord<Choices>) => value(record[key])
  })
  return { ...properties, at: `${key}.${field.at}` } as Field<any>
}
