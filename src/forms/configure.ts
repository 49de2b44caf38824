/** From what was chosen to the configuration of a drill. */
import type { Form, Side } from './form'
import type { CalcCfg, GameType } from '@/config/exercise'
import type { ModeCfgParams } from '@/config/trainingModes'
import { drillFor, seenAsking } from './asking'

export function configure<R extends object>(form: Form<R>, record: R, chosen: ModeCfgParams, gameType: GameType, side: Side = 'student'): CalcCfg {
  const { numberOfQuestion, duration, lifeNumbers } = chosen
  const limits = { gameType, duration, lifeNumbers }
  if (form.drill)
    return { exerciseMode: form.mode, ...limits, numberOfQuestion: form.counted ? numberOfQuestion : 1, ...form.drill(record) }
  const asking = seenAsking(form, record, chosen, side)
  return {
    exerciseMode: form.mode,
    ...limits,
    numberOfQuestion,
    ...drillFor(asking, form.questions(record)),
    params: form.params(record, asking),
  }
}
