/** Questions of the drill 定数加减, in which the child adds or subtracts the same number several times. */
import type { Question } from '@/config/dataConfig/generatorSettings'
import type { DsjjOptions } from '@/config/drills'
import { createAddOrSubtractQuestion, speedList as speeds } from './dbz'

export { bMenu, plminusOption } from './dbz'

/** Speeds with labels that always have one decimal: "1.0" instead of "1". */
export const speedList = speeds.map(entry => ({ ...entry, label: entry.speed.toFixed(1) }))

export function genDsjjQa({ plminus, ...settingsByOperation }: Pick<DsjjOptions, 'plminus'> & Partial<DsjjOptions>): Question {
  const settings = settingsByOperation[plminus]
  if (!settings)
    return { q: [], a: '' }
  return createAddOrSubtractQuestion(plminus, settings.startNumber, Array.from<number>({ length: settings.count }).fill(settings.destiny))
}
