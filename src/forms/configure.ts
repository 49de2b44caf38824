/** Builds the configuration of a drill from the choices in its form. */
import type { Form, Role } from './form'
import type { CalcCfg, GameType } from '@/config/exercise'
import type { TrainingModeSettings } from '@/config/trainingModes'
import { copyVisibleModeSettings, createTrainingModeConfig } from './asking'

export function configure<R extends object>(form: Form<R>, record: R, modeSettings: TrainingModeSettings, gameType: GameType, role: Role = 'student'): CalcCfg {
  const { numberOfQuestion, duration, lifeNumbers } = modeSettings
  const limits = { gameType, duration, lifeNumbers }
  if (form.drill)
    return { exerciseMode: form.mode, ...limits, numberOfQuestion: form.hasQuestionCount ? numberOfQuestion : 1, ...form.drill(record) }
  const visibleSettings = copyVisibleModeSettings(form, record, modeSettings, role)
  return {
    exerciseMode: form.mode,
    ...limits,
    numberOfQuestion,
    ...createTrainingModeConfig(visibleSettings, form.questions(record)),
    params: form.params(record, visibleSettings),
  }
}
