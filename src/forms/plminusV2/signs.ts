/** Which numbers of a chain are taken away, and in which order they come. */
import { uniq } from 'es-toolkit'
import { signs, sorts } from '../options'

export const sign = { at: 'mode', label: '题型', kind: 'cycle', options: signs, picked: true } as const
export const sort = { at: 'multiSort', label: '多笔排序', kind: 'cycle', options: sorts, picked: true } as const

export const tooFew = (what: string, least: number) => `${what}至少要有${least}笔，请增加笔数`
export const otherOrder = '这样排序没有可减的数，请换一种排序'

/** Subtractions were chosen, and there is nothing to subtract: 连减 takes all numbers from the longest, 加减 each from those before it. */
export function noneToSubtract(sign: number, sort: number, lengths: readonly number[]) {
  if (sign > 2 && lengths.length < 2)
    return tooFew('减法', 2)
  if (sign === 4 && sort === 3 && uniq(lengths).length === lengths.length)
    return otherOrder
}
