/** What 打百子 and 定数加减 have in common: a chain of one sign, heard or seen, that never falls below 0. */
import type { Field, Option } from './form'
import type { CountingOptions } from '@/config/drills'
import { bMenu, plminusOption } from '@/utils/questions/dbz'

type Options = CountingOptions<object>

export const pace = (teacher: boolean) => ({ duration: 0.8, intervalDuration: 0.2, speed: teacher ? 'fast' : 'middle' } as const)

const seconds = { after: '秒', kind: 'number', step: 0.1, max: 15 } as const

/** A child has tabs for what a teacher finds on a line of the form. */
export const tabsOr = (line?: string) => ({ row: line, kind: 'choice', look: line ? undefined : 'tabs' }) as const
export const presentation = (line?: string): Field<Options> => ({ at: 'bType', ...tabsOr(line), options: bMenu })
export const sign: Field<Options> = { at: 'plminus', row: '加减', kind: 'choice', options: plminusOption.map(({ value, alias }) => ({ value, label: alias })) }

const heard = ({ bType }: Options) => bType === 'td'
const seen = ({ bType }: Options) => bType === 'kd'

export function paceFields(teacher: boolean, speed: string, speeds: readonly Option[]): Field<Options>[] {
  return [
    { at: 'speed', row: speed, kind: 'cycle', options: speeds, when: heard },
    { at: 'intervalDuration', label: '报数间隔', ...seconds, min: 0, when: heard },
    { at: 'duration', row: '展示时长', ...seconds, min: 0.1, when: seen },
    // No pause, as it can be chosen between heard numbers, stays until it is changed.
    { at: 'intervalDuration', label: '间隔时长', ...seconds, min: ({ intervalDuration }) => teacher ? 0 : Math.min(0.1, intervalDuration), when: seen },
  ]
}
