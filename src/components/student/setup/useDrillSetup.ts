/** State and functions of the screen on which a child sets up a drill. The settings stay the same after the drill. */
import type { GameType } from '@/config/exercise'
import type { FieldPath, Form } from '@/forms/form'
import { computed, reactive } from 'vue'
import { generateQuestions } from '@/api/questions'
import { usePractice } from '@/components/student/practice'
import { useGuard } from '@/composables/useGuard'
import { createDefaultModeSettings, holdStrokes } from '@/forms/asking'
import { configure } from '@/forms/configure'
import { alert, toast } from '@/utils/notice'
import { getExerciseTitle } from '@/utils/questions/titles'
import { ServiceError } from '@/utils/request'

export type DrillSetupState<R extends object> = ReturnType<typeof useDrillSetup<R>>

export function useDrillSetup<R extends object>(form: Form<R>) {
  const guard = useGuard()
  const practice = usePractice()
  const formValues = reactive(form.initial()) as R
  const modeSettings = reactive(createDefaultModeSettings(form, formValues, 'student'))
  const questions = computed(() => form.questions?.(formValues))

  /** Adapts the mode settings after a field of the form has changed, because some of them may no longer be allowed. */
  function adaptModeSettings(changedField: FieldPath<R>) {
    form.arrange?.(modeSettings, formValues, changedField)
    if (questions.value)
      holdStrokes(modeSettings, questions.value)
  }

  async function startDrill(gameType: GameType) {
    const errorMessage = form.refusal?.(formValues)
    if (errorMessage)
      return toast('warning', errorMessage)
    const data = configure(form, formValues, modeSettings, gameType)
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
