/** 定数加减: one fixed number, added or taken away again and again. */
import type { Question } from '@/config/dataConfig/params'
import type { DsjjOptions } from '@/config/drills'
import { counting, speedList as speeds } from './dbz'

export { bMenu, plminusOption } from './dbz'

/** Only the labels differ from those of the hundred numbers. */
export const speedList = speeds.map(entry => ({ ...entry, label: entry.speed.toFixed(1) }))

export function genDsjjQa({ plminus, ...sides }: Pick<DsjjOptions, 'plminus'> & Partial<DsjjOptions>): Question {
  const side = sides[plminus]
  if (!side)
    return { q: [], a: '' }
  return counting(plminus, side.startNumber, Array.from<number>({ length: side.count }).fill(side.destiny))
}
