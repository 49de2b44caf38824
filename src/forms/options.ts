/** Choices that several forms offer. */
import type { Option } from './form'
import { speechSpeed } from '@/utils/questions/basic'

/** Options whose values count from 1. */
export const counted = (...labels: string[]): Option[] => labels.map((label, at) => ({ value: at + 1, label }))

/** Options whose values are their labels. */
export const named = (...labels: string[]): Option[] => labels.map(label => ({ value: label, label }))

/** Options from pairs of value and label. */
export const listed = (...pairs: [Option['value'], string][]): Option[] => pairs.map(([value, label]) => ({ value, label }))

export const yesNo = listed([false, '否'], [true, '是'])

export const speechRates = speechSpeed.map((rate, value) => ({ value, label: rate.toFixed(1) }))

/** Of a chain of additions and subtractions. */
export const signs = counted('综合', '连加', '连减', '加减')

/** In which order the numbers of a chain come, by their length. */
export const sorts = counted('随机排序', '首笔最大', '档数升序', '档数降序', '鉴定排序')

/** The digits that a question may be made with, as texts. */
export const oneToNine = [...'123456789']
export const digits = named(...oneToNine)

/** Ticks for the digits that a question may be made with. */
export const tables = { kind: 'several', options: digits, all: ['1'], keepsOne: true } as const

/** Chosen digits are kept as texts and sent as numbers. */
export const numbers = (texts: readonly string[]) => texts.map(Number)
