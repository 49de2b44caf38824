/** From what was chosen to the configuration of a drill. */
import type { Form } from './form'
import type { CalcCfg, GameType } from '@/config/exercise'
import type { ModeCfgParams } from '@/config/trainingModes'
import { drillFor } from './asking'

export function configure<R extends object>(form: Form<R>, record: R, asking: ModeCfgParams, gameType: GameType): CalcCfg {
  if (form.drill)
    return { exerciseMode: form.mode, gameType, numberOfQuestion: 1, ...form.drill(record) }
  const { numberOfQuestion, duration, lifeNumbers } = asking
  return {
    exerciseMode: form.mode,
    gameType,
    numberOfQuestion,
    duration,
    lifeNumbers,
    ...drillFor(asking, form.questions(record)),
    params: form.params(record, asking),
  }
}
