/** Fields that the multiplication form and the division form share. */
import type { Field, FieldPath } from '../form'
import type { SettopicRecord } from './record'
import { decimalPlaceOptions } from '../chainFields'

export const lengthSettings = { after: '位数', kind: 'number', min: 1, max: 10 } as const

/**
 * Returns a function that creates the field for the number of decimals. The field has its own line in
 * the teacher edition. In the student edition, it is on the same line as the length of the operand.
 */
export function createDecimalsFieldFactory(isTeacher: boolean) {
  return (at: FieldPath<SettopicRecord>, operandName = ''): Field<SettopicRecord> =>
    isTeacher ? { at, row: `${operandName}小数`, kind: 'choice', options: decimalPlaceOptions } : { at, label: '小数点', kind: 'cycle', options: decimalPlaceOptions }
}
