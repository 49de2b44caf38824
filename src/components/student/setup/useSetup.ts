/** A child sets up a drill of its own, practises it, and finds the form again as it was left. */
import type { GameType } from '@/config/exercise'
import type { Form, Path } from '@/forms/form'
import { computed, reactive } from 'vue'
import { questionsFor } from '@/api/questions'
import { usePractice } from '@/components/student/practice'
import { useGuard } from '@/composables/useGuard'
import { freshAsking, holdStrokes } from '@/forms/asking'
import { configure } from '@/forms/configure'
import { alert, toast } from '@/utils/notice'
import { getExerciseTitle } from '@/utils/questions/titles'
import { Refusal } from '@/utils/request'

export type Setup<R extends object> = ReturnType<typeof useSetup<R>>

export function useSetup<R extends object>(form: Form<R>) {
  const guard = useGuard()
  const practice = usePractice()
  const record = reactive(form.initial()) as R
  const asking = reactive(freshAsking(form, record, 'student'))
  const questions = computed(() => form.questions?.(record))

  /** What was chosen may leave less to choose about the way of asking. */
  function chosen(at: Path<R>) {
    form.arrange?.(asking, record, at)
    if (questions.value)
      holdStrokes(asking, questions.value)
  }

  async function start(gameType: GameType) {
    const refusal = form.refusal?.(record)
    if (refusal)
      return toast('warning', refusal)
    const data = configure(form, record, asking, gameType)
    let qa
    if (await guard(async life => qa = await questionsFor(data, life).catch(tell), { recallable: true }))
      void practice.run([{ qa: qa!, title: getExerciseTitle(data), data }])
  }

  return { form, record, asking, questions, practice, chosen, start }
}

/** The service client has spoken already. */
function tell(error: Error): never {
  if (!(error instanceof Refusal && error.told))
    void alert(error.message)
  throw error
}
