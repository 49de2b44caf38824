/** Refuses numbers that leave a formula no room, before any question is tried. */
import type { Limits } from '../rules'
import { sum } from 'es-toolkit'

/** Begins every message about a request that can't be met, however often it is tried. */
const refusal = '预检程序提示'

/** Numbers of several lengths. */
export function checkMixed({ param2DigitsLimits, param2AvgLimits }: Limits, lengths: readonly number[]) {
  if (!param2DigitsLimits)
    return
  const free = [...lengths]
  for (const [digits, count] of [...param2DigitsLimits].sort(([a], [b]) => a - b)) {
    for (let found = 0; found < count; found++) {
      const place = free.findIndex(length => length >= digits)
      if (place < 0)
        throw new Error(`${refusal}：参数2下至少有${count}口${digits}位数`)
      free.splice(place, 1)
    }
  }
  if (param2AvgLimits && param2AvgLimits > sum(lengths) / lengths.length)
    throw new Error(`${refusal}：在参数2下，位数个数乘位数之和的均值不能小于${param2AvgLimits}`)
}

/** Numbers of one length. */
export function checkUniform({ param1DigitsLimits = [] }: Limits, strokes: number, digits: number) {
  if (!strokes)
    throw new Error(`${refusal}：口数不能为0`)
  for (const [, count] of param1DigitsLimits.filter(([limited]) => limited === digits)) {
    if (count < 0)
      throw new Error(`${refusal}：在参数1下，不能用${digits}位出题`)
    if (strokes < count)
      throw new Error(`${refusal}：在参数1 或者使用同位下，用${digits}位出题至少要有${count}口`)
  }
}
