/**
 * Fields that 打百子 (a range of numbers) and 定数加减 (the same number again and again) share. In both drills, the child
 * either adds or subtracts all numbers. The numbers are read aloud or shown.
 */
import type { Field, Option } from './fieldTypes'
import type { AddOrSubtractOptions } from '@/config/drills'
import { bMenu, plminusOption } from '@/utils/questions/dbz'

type SharedOptions = AddOrSubtractOptions<object>

/** Returns the default durations (in seconds) and the default speed of the voice. */
export const getDefaultSpeedAndDurations = (isTeacher: boolean) => ({ duration: 0.8, intervalDuration: 0.2, speed: isTeacher ? 'fast' : 'middle' } as const)

const secondsField = { after: '秒', kind: 'number', step: 0.1, max: 15 } as const

/** Returns how a choice is shown: as radio buttons after the heading, or as tabs if there is no heading. */
export const getRadioOrTabsLayout = (heading?: string) => ({ row: heading, kind: 'choice', look: heading ? undefined : 'tabs' }) as const
/** Creates the field in which the user chooses 听打 (the numbers are read aloud) or 看打 (the numbers are shown). */
export const createListenOrWatchField = (heading?: string): Field<SharedOptions> => ({ path: 'bType', ...getRadioOrTabsLayout(heading), options: bMenu })
export const operationField: Field<SharedOptions> = { path: 'plminus', row: '加减', kind: 'choice', options: plminusOption.map(({ value, alias }) => ({ value, label: alias })) }

const isReadAloud = ({ bType }: SharedOptions) => bType === 'td'
const isShown = ({ bType }: SharedOptions) => bType === 'kd'

/** Creates the fields for durations and for the speed of the voice. */
export function createSpeedAndDurationFields(isTeacher: boolean, speedHeading: string, speedOptions: readonly Option[]): Field<SharedOptions>[] {
  return [
    { path: 'speed', row: speedHeading, kind: 'cycle', options: speedOptions, when: isReadAloud },
    { path: 'intervalDuration', label: '报数间隔', ...secondsField, min: 0, when: isReadAloud },
    { path: 'duration', row: '展示时长', ...secondsField, min: 0.1, when: isShown },
    // Children can choose at least 0.1 s. But an interval of 0 that they chose for 听打 stays until they change it.
    { path: 'intervalDuration', label: '间隔时长', ...secondsField, min: ({ intervalDuration }) => isTeacher ? 0 : Math.min(0.1, intervalDuration), when: isShown },
  ]
}
