/** Checks whether a form allows the values of a record. */
import type { Field, FieldWithOptions } from './fieldTypes'
import type { Form } from './formTypes'
import { clampToLimits, getValueAt, getVisibleFields, resolveValue } from './form'

function isOffered<R>(value: unknown, { options }: FieldWithOptions<R>, record: R): boolean {
  return resolveValue(options, record).some(option => option.value === value)
}

/** Returns whether the field has a valid value. Texts, digits and formulas aren't checked. */
function hasValidValue<R extends object>(field: Field<R>, record: R): boolean {
  const value = getValueAt(record, field.path)
  switch (field.kind) {
    case 'number':
      return !!field.locked?.(record) || (typeof value === 'number' && value === clampToLimits(value, field, record))
    case 'choice':
    case 'cycle':
      return isOffered(value, field, record)
    case 'several':
      return Array.isArray(value) && value.every(item => isOffered(item, field, record))
    case 'switch':
      return typeof value === 'boolean'
    default:
      return true
  }
}

/** Returns the label or heading of the first visible field with an invalid value. Returns undefined if there is none. */
export function findInvalidFieldLabel<R extends object>(form: Form<R>, record: R): string | undefined {
  const invalidField = getVisibleFields(form.fields, record).find(field => !hasValidValue(field, record))
  if (invalidField)
    return resolveValue(invalidField.label ?? invalidField.row, record) || '选项'
}
