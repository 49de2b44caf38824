/** Fields and error messages that several question types for division share. */
import { createNumberedOptions, createOptions } from '../options'

/**
 * Selected types of division. "big" (被大): the first digits of the dividend are at least as large as the divisor, as in
 * 75÷3. "small" (被小): they are smaller than the divisor, as in 15÷3.
 */
export type DivisionTypes = ('big' | 'small')[]
export const divisionTypeSelection = { kind: 'several', options: createOptions(['big', '被大(头大)'], ['small', '被小(头小)']) } as const

export const digitCountSettings = { after: '位', kind: 'number', min: 1, max: 10 } as const
/** In mode 1, the user sets how many digits the dividend has. In mode 2, the user sets this for the quotient. */
export const digitCountModeField = { path: 'mode', row: '选择位数', kind: 'choice', options: createNumberedOptions('模式一', '模式二') } as const

export const isDividendMode = ({ mode }: { mode: number }): boolean => mode === 1
export const isQuotientMode = ({ mode }: { mode: number }): boolean => mode === 2

export const onlyBigPossibleMessage = '位数相同时只有“被大”，请改选题型'
export const divisorTooLongMessage = '除数太长，请减少除数位数'

/** The question service expects 1 for selected options and 0 for all others. */
export const toFlag = (isSelected: boolean): 0 | 1 => isSelected ? 1 : 0

/** Choices for divisions of whole numbers. `type2`: whether the numbers contain zeros. */
export interface DivisionTypeChoices { type1: DivisionTypes, type2: 'zero' | 'noZero' | 'random' }

/** Creates the fields for `DivisionTypeChoices`. Their values are stored under `diy1` for mode 1, `diy2` for mode 2. */
export function createDivisionTypeFields(modeKey: 'diy1' | 'diy2', zerosLabel: string, isTeacher: boolean) {
  const addQuotedZero = (text: string) => isTeacher ? `${text}"0"` : `${text}“0”`
  const zeroOptions = createOptions(['zero', addQuotedZero('含')], ['noZero', addQuotedZero('不含')], ['random', '随机'])
  return [
    { path: `${modeKey}.type1`, row: '选择题型', ...divisionTypeSelection, all: ['big'], keepsOne: true },
    { path: `${modeKey}.type2`, row: addQuotedZero(`${zerosLabel}含`), kind: 'choice', options: zeroOptions },
  ] as const
}

/** Converts the choices to the format of the question service. */
export function convertDivisionTypesToFlags({ type1, type2 }: DivisionTypeChoices) {
  return {
    big: toFlag(type1.includes('big')),
    small: toFlag(type1.includes('small')),
    zero: toFlag(type2 === 'zero'),
    no_zero: toFlag(type2 === 'noZero'),
    random: toFlag(type2 === 'random'),
  }
}
