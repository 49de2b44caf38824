/** Fields that 打百子 and 定数加减 share. In both drills the child adds or subtracts numbers that are read aloud or shown. */
import type { Field, Option } from './form'
import type { AddOrSubtractOptions } from '@/config/drills'
import { bMenu, plminusOption } from '@/utils/questions/dbz'

type SharedOptions = AddOrSubtractOptions<object>

export const createDefaultPace = (isTeacher: boolean) => ({ duration: 0.8, intervalDuration: 0.2, speed: isTeacher ? 'fast' : 'middle' } as const)

const secondsField = { after: '秒', kind: 'number', step: 0.1, max: 15 } as const

/** Returns settings for a choice field: options on a line with this label, or tabs if there is no label. */
export const createLineOrTabsSettings = (lineLabel?: string) => ({ row: lineLabel, kind: 'choice', look: lineLabel ? undefined : 'tabs' }) as const
export const createPresentationField = (lineLabel?: string): Field<SharedOptions> => ({ at: 'bType', ...createLineOrTabsSettings(lineLabel), options: bMenu })
export const operationField: Field<SharedOptions> = { at: 'plminus', row: '加减', kind: 'choice', options: plminusOption.map(({ value, alias }) => ({ value, label: alias })) }

const isHeard = ({ bType }: SharedOptions) => bType === 'td'
const isSeen = ({ bType }: SharedOptions) => bType === 'kd'

export function createPaceFields(isTeacher: boolean, speedLabel: string, speedOptions: readonly Option[]): Field<SharedOptions>[] {
  return [
    { at: 'speed', row: speedLabel, kind: 'cycle', options: speedOptions, when: isHeard },
    { at: 'intervalDuration', label: '报数间隔', ...secondsField, min: 0, when: isHeard },
    { at: 'duration', row: '展示时长', ...secondsField, min: 0.1, when: isSeen },
    // The minimum for children is 0.1 s. An interval of 0 that was set for 听打 (read aloud) stays until it is changed.
    { at: 'intervalDuration', label: '间隔时长', ...secondsField, min: ({ intervalDuration }) => isTeacher ? 0 : Math.min(0.1, intervalDuration), when: isSeen },
  ]
}
