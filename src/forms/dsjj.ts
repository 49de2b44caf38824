/** Form of 定数加减: the child adds or subtracts the same number several times. */
import type { Fields } from './fieldTypes'
import type { Role, SingleDrillForm } from './formTypes'
import type { DsjjOptions, RepeatedNumber } from '@/config/drills'
import { speedList } from '@/utils/questions/dsjj'
import { createListenOrWatchField, createSpeedAndDurationFields, getDefaultSpeedAndDurations, operationField } from './countingFields'

/** Returns the lowest number from which the repeated number can be subtracted `count` times. */
const sumOfRepetitions = ({ destiny, count }: RepeatedNumber) => destiny * count

/**
 * Builds the number fields for one operation, with paths into that operation's own block. For
 * minus, the lowest start number is computed from the record: 5 taken away 3 times needs at least
 * 15, so the last result can't fall below 0.
 */
function createRepetitionFields(operation: DsjjOptions['plminus']): Fields<DsjjOptions> {
  // `as const` keeps the literal types 'number' and true, which the field type requires after the
  // spread.
  const numberField = { kind: 'number', jumps: true } as const
  return [
    { path: `${operation}.destiny`, row: '定数', ...numberField, min: 1, max: 9999 },
    { path: `${operation}.count`, row: '次数', ...numberField, min: 1, max: 999 },
    { path: `${operation}.startNumber`, row: '起始数', ...numberField, min: record => operation === 'minus' ? sumOfRepetitions(record.minus) : 0, max: Number.MAX_SAFE_INTEGER },
  ]
}

export function dsjj(role: Role): SingleDrillForm<DsjjOptions> {
  const isTeacher = role === 'teacher'
  // Without `hasQuestionCount`, `createDrillConfig` sets the number of questions to 1.
  return {
    mode: 'dsjj',
    title: '定数加减',
    // Minus starts at 1 because 1 × 1 is already its lowest valid start number; 0 would be
    // rejected.
    createRecord: () => ({
      bType: 'td',
      plminus: 'plus',
      plus: { destiny: 1, count: 1, startNumber: 0 },
      minus: { destiny: 1, count: 1, startNumber: 1 },
      ...getDefaultSpeedAndDurations(isTeacher),
    }),
    fields: [
      createListenOrWatchField(isTeacher ? '类型' : undefined),
      { ...operationField, apart: isTeacher },
      { when: ({ plminus }) => plminus === 'plus', fields: createRepetitionFields('plus') },
      { when: ({ plminus }) => plminus === 'minus', fields: createRepetitionFields('minus') },
      ...createSpeedAndDurationFields(isTeacher, '语速', speedList),
    ],
    // Passes on the whole record, including the block of the operation that isn't selected;
    // `plminus` tells them apart.
    drill: options => ({ calcType: 'dsjj', options }),
  }
}
