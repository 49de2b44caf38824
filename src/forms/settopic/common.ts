/** What products and quotients ask alike. */
import type { Field, Path } from '../form'
import type { SettopicRecord } from './record'
import { places } from '../chain'

export const length = { after: '位数', kind: 'number', min: 1, max: 10 } as const

/** How many decimals a number has: a child steps through them behind its length, a teacher finds them on a line of their own. */
export function decimals(teacher: boolean) {
  return (at: Path<SettopicRecord>, number = ''): Field<SettopicRecord> =>
    teacher ? { at, row: `${number}小数`, kind: 'choice', options: places } : { at, label: '小数点', kind: 'cycle', options: places }
}
