/** Form of 打百子: the child adds or subtracts all whole numbers of a range, for example 1 to 100. */
import type { Fields } from './fieldTypes'
import type { Role, SingleDrillForm } from './formTypes'
import type { DbzOptions, NumberRange } from '@/config/drills'
import { nMenu, speedList } from '@/utils/questions/dbz'
import { createListenOrWatchField, createSpeedAndDurationFields, getDefaultSpeedAndDurations, getRadioOrTabsLayout, operationField } from './countingFields'

/** Returns the lowest number from which all numbers of the range can be subtracted. */
const sumOfRange = ({ start, end }: NumberRange) => (start + end) / 2 * (end - start + 1)

function createRangeFields(operation: DbzOptions['plminus']): Fields<DbzOptions> {
  const numberField = { kind: 'number', jumps: true } as const
  return [
    { path: `${operation}.basics`, row: '基础数', ...numberField, min: record => operation === 'minus' ? sumOfRange(record.minus) : 0, max: 9999 },
    { path: `${operation}.start`, row: '百子开始数', ...numberField, min: 1, max: 999 },
    { path: `${operation}.end`, row: '百子终止数', ...numberField, min: record => record[operation].start + 4, max: 999 },
  ]
}

export function dbz(role: Role): SingleDrillForm<DbzOptions> {
  const isTeacher = role === 'teacher'
  return {
    mode: 'dbz',
    title: '打百子',
    createRecord: () => ({
      bType: 'td',
      nType: 'sbz',
      plminus: 'plus',
      plus: { basics: 0, start: 1, end: 5 },
      minus: { basics: 15, start: 1, end: 5 },
      ...getDefaultSpeedAndDurations(isTeacher),
    }),
    fields: [
      createListenOrWatchField(isTeacher ? '类型1' : undefined),
      { path: 'nType', ...getRadioOrTabsLayout(isTeacher ? '类型2' : undefined), apart: true, options: nMenu },
      operationField,
      { when: ({ plminus }) => plminus === 'plus', fields: createRangeFields('plus') },
      { when: ({ plminus }) => plminus === 'minus', fields: createRangeFields('minus') },
      ...createSpeedAndDurationFields(isTeacher, isTeacher ? '语速' : '速度', speedList),
    ],
    drill: options => ({ calcType: 'dbz', options }),
  }
}
