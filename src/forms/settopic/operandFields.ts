/** Fields that the multiplication form and the division form share. */
import type { Field, FieldPath } from '../fieldTypes'
import type { SettopicRecord } from './record'
import { decimalCountOptions } from '../addSubtractFields'

export const digitCountSettings = { after: '位数', kind: 'number', min: 1, max: 10 } as const

/**
 * Returns a function that creates the field for the number of decimals of an operand. In the teacher edition, the field
 * has its own line. In the student edition, it is on the same line as the number of digits.
 */
export function createDecimalPlacesFieldFactory(isTeacher: boolean): (path: FieldPath<SettopicRecord>, operandName?: string) => Field<SettopicRecord> {
  return (path, operandName = '') =>
    isTeacher ? { path, row: `${operandName}小数`, kind: 'choice', options: decimalCountOptions } : { path, label: '小数点', kind: 'cycle', options: decimalCountOptions }
}
