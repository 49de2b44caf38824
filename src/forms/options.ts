/** Option lists that several forms use, and functions that create option lists. */
import type { Option } from './fieldTypes'
import { speechSpeed } from '@/utils/questions/basic'

/** Creates options with the values 1, 2, 3 and so on. */
export const createNumberedOptions = (...labels: string[]): Option[] => labels.map((label, index) => ({ value: index + 1, label }))

/** Creates options whose value is the same as their label. */
export const createOptionsFromLabels = (...labels: string[]): Option[] => labels.map(label => ({ value: label, label }))

/** Creates options from pairs of value and label. */
export const createOptions = (...pairs: [Option['value'], string][]): Option[] => pairs.map(([value, label]) => ({ value, label }))

export const yesNoOptions = createOptions([false, '否'], [true, '是'])

export const speechRateOptions = speechSpeed.map((rate, value) => ({ value, label: rate.toFixed(1) }))

/**
 * Types of add-subtract questions. 加减: additions and subtractions in the same question. 连加: only additions. 连减: only
 * subtractions. 综合: every other question is a 加减 question, the others are 连加 questions.
 */
export const addSubtractTypeOptions = createNumberedOptions('综合', '连加', '连减', '加减')

/** Sort orders for the operands of a question, by number of digits. */
export const sortOrderOptions = createNumberedOptions('随机排序', '首笔最大', '档数升序', '档数降序', '鉴定排序')

export const oneToNine = [...'123456789']
export const digitOptions = createOptionsFromLabels(...oneToNine)

/** Settings of a field in which the user selects the digits that the questions may contain. */
export const digitSelection = { kind: 'several', options: digitOptions, all: ['1'], keepsOne: true } as const

/** Converts selected digits to numbers for the service. The record stores them as strings. */
export const convertToNumbers = (texts: readonly string[]): number[] => texts.map(Number)
