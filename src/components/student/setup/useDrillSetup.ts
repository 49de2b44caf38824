/** State and functions of the screen on which a child sets up a drill. The settings stay the same after the drill. */
import type { ComputedRef } from 'vue'
import type { Practice } from '@/components/student/practice/usePractice'
import type { GameType } from '@/config/exercise'
import type { TrainingModeSettings } from '@/config/trainingModes'
import type { FieldPath } from '@/forms/fieldTypes'
import type { Form, QuestionProperties } from '@/forms/formTypes'
import { computed, reactive } from 'vue'
import { generateQuestions } from '@/api/questions'
import { usePractice } from '@/components/student/practice'
import { useGuard } from '@/composables/useGuard'
import { createDrillConfig } from '@/forms/drillConfig'
import { createDefaultModeSettings, limitOperandsShownAsBeads } from '@/forms/trainingModeForm'
import { alert, toast } from '@/utils/notice'
import { getExerciseTitle } from '@/utils/questions/titles'
import { ServiceError } from '@/utils/request'

export interface DrillSetupState<R extends object> {
  form: Form<R>
  /** What the child has chosen in the form. */
  formValues: R
  modeSettings: TrainingModeSettings
  /** Undefined if the drill has no training modes. */
  questions: ComputedRef<QuestionProperties | undefined>
  practice: Practice
  /** Adapts the mode settings after a field of the form has changed, because some of them may no longer be allowed. */
  adaptModeSettings: (changedField: FieldPath<R>) => void
  startDrill: (gameType: GameType) => Promise<unknown>
}

export function useDrillSetup<R extends object>(form: Form<R>): DrillSetupState<R> {
  const guard = useGuard()
  const practice = usePractice()
  const formValues = reactive(form.createRecord()) as R
  const modeSettings = reactive(createDefaultModeSettings(form, formValues, 'student'))
  const questions = computed(() => form.questions?.(formValues))

  function adaptModeSettings(changedField: FieldPath<R>) {
    form.adaptModeSettings?.(modeSettings, formValues, changedField)
    if (questions.value)
      limitOperandsShownAsBeads(modeSettings, questions.value)
  }

  async function startDrill(gameType: GameType) {
    const errorMessage = form.findError?.(formValues)
    if (errorMessage)
      return toast('warning', errorMessage)
    const data = createDrillConfig(form, formValues, modeSettings, gameType)
    let qa
    if (await guard(async life => qa = await generateQuestions(data, life).catch(showAndRethrow), { isCancellable: true }))
      void practice.run([{ qa: qa!, title: getExerciseTitle(data), data }])
  }

  return { form, formValues, modeSettings, questions, practice, adaptModeSettings, startDrill }
}

/** Shows an error message, unless the request module has already shown it. */
function showAndRethrow(error: Error): never {
  if (!(error instanceof ServiceError && error.wasShown))
    void alert(error.message)
  throw error
}
