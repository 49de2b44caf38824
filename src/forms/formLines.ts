/** Groups the fields of a form into lines. */
import type { Field, Fields, FieldWithOptions } from './fieldTypes'
import type { EditableForm } from './formTypes'
import { cloneDeep } from 'es-toolkit'
import { changeValue, getVisibleFields, resolveValue } from './form'

interface Line<R> { heading?: string, apart?: boolean, fields: Field<R>[] }

const isCards = (field?: Field<any>) => field?.kind === 'choice' && field.look === 'cards'

export function groupFieldsIntoLines<R>(fields: Fields<R>, record: R): Line<R>[] {
  const lines: Line<R>[] = []
  for (const field of getVisibleFields(fields, record)) {
    const lastLine = lines.at(-1)
    const startsLine = field.apart || field.row !== undefined || isCards(lastLine?.fields[0])
    if (lastLine && !startsLine)
      lastLine.fields.push(field)
    else
      lines.push({ heading: resolveValue(field.row, record), apart: field.apart, fields: [field] })
  }
  return lines
}

/** Returns one copy of the record for each option of the field, with this option selected. */
export function copyRecordForEachOption<R extends object>(form: EditableForm<R>, record: R, { path, options }: FieldWithOptions<R>): R[] {
  return resolveValue(options, record).map(({ value }) => {
    const copy = cloneDeep(record)
    changeValue(form, copy, path, value)
    return copy
  })
}

/**
 * Returns the number of characters in the longest line heading. Includes headings that only appear after another choice
 * in a field that has a heading itself. So the fields don't move when the user makes this choice.
 */
export function getLongestHeadingLength<R extends object>(form: EditableForm<R>, record: R): number {
  const possibleRecords = [record]
  for (const field of getVisibleFields(form.fields, record)) {
    if (field.kind === 'choice' && field.row)
      possibleRecords.push(...copyRecordForEachOption(form, record, field))
  }
  const lines = possibleRecords.flatMap(possibleRecord => groupFieldsIntoLines(form.fields, possibleRecord))
  return Math.max(...lines.map(({ heading = '' }) => heading.length))
}
