/** Which numbers of a chain are taken away, and in which order they come. */
import { uniq } from 'es-toolkit'
import { signs, sorts } from '../options'
import { tooFew } from '../questions'

export const sign = { at: 'mode', label: '题型', kind: 'cycle', options: signs, picked: true } as const
export const sort = { at: 'multiSort', label: '多笔排序', kind: 'cycle', options: sorts, picked: true } as const

export const otherOrder = '这样排序没有可减的数，请换一种排序'

/** Subtractions were chosen, and there is nothing to subtract: 连减 takes all numbers from the longest, 加减 and half of 综合 each from those before it. */
export function noneToSubtract(sign: number, sort: number, lengths: readonly number[]) {
  if (sign > 2 && lengths.length < 2)
    return tooFew('减法', 2)
  if ((sign === 1 || sign === 4) && lengths.length > 1 && sort === 3 && uniq(lengths).length === lengths.length)
    return otherOrder
}

/** Whether one of these numbers can be taken from those before it, and something is left in the end. */
export function canSubtract(numbers: readonly bigint[]) {
  let total = 0n
  return numbers.some((number, at) => {
    const before = total
    total += number
    return number > 0n && (at === numbers.length - 1 ? number < before : number <= before)
  })
}
