/** From what was chosen to the configuration of a drill. */
import type { Form } from './form'
import type { CalcCfg, GameType } from '@/config/exercise'
import type { ModeCfgParams } from '@/config/trainingModes'
import { drillFor } from './asking'

export function configure<R extends object>(form: Form<R>, record: R, asking: ModeCfgParams, gameType: GameType): CalcCfg {
  const { numberOfQuestion, duration, lifeNumbers } = asking
  const limits = { gameType, duration, lifeNumbers }
  if (form.drill)
    return { exerciseMode: form.mode, ...limits, numberOfQuestion: form.counted ? numberOfQuestion : 1, ...form.drill(record) }
  return {
    exerciseMode: form.mode,
    ...limits,
    numberOfQuestion,
    ...drillFor(asking, form.questions(record)),
    params: form.params(record, asking),
  }
}
