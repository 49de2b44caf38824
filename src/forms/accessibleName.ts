/** Names of the form fields for screen readers. */
import type { Field } from './fieldTypes'
import { resolveValue } from './form'

/**
 * Returns what the unit counts: 位 becomes 位数 (number of digits), also at the beginning of 位，除数1位. Other texts such as
 * 个2位数 stay unchanged.
 */
const getCountedThing = (unit: string) => unit.replace(/^.(?=，|$)/, '$&数')

/**
 * Returns the text that is visible beside a field: its label, or the heading of its line. The unit of a number follows if
 * it says more. The comma separates them, because 乘数1位 would sound like "factor with one digit".
 */
export function getAccessibleName<R>(field: Field<R>, record: R): string | undefined {
  const label = resolveValue(field.label, record) || resolveValue(field.row, record)
  const unit = getCountedThing(resolveValue(field.after, record) ?? '')
  if (!label)
    return unit || undefined
  const isUnitNeeded = field.kind === 'number' && !label.includes(unit)
  return isUnitNeeded ? `${label}，${unit}` : label
}
