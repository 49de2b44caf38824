/** A task in the making: what stands in the form of its kind, and how it is to be asked. */
import type { TaskKind } from './taskKinds'
import type { CalcCfg, GameType, OralCfg, TaskRow } from '@/config/exercise'
import type { Path } from '@/forms/form'
import { cloneDeep } from 'es-toolkit'
import { computed, reactive } from 'vue'
import { isV2 } from '@/config/exercise'
import { localModes, trainingModes } from '@/config/trainingModes'
import { askingForm, freshAsking, holdStrokes } from '@/forms/asking'
import { configure } from '@/forms/configure'
import { keepBounds } from '@/forms/form'
import { filled } from '@/forms/stored'
import { getExerciseTitle } from '@/utils/questions/titles'
import { recordOf } from '@/utils/questions/v2/record'
import { kindOf } from './taskKinds'

export type TaskDraft = ReturnType<typeof useTaskDraft>

export function useTaskDraft({ form: makeForm, restore }: Omit<TaskKind, 'type'>) {
  const form = makeForm()
  /** An oral task is no drill: nothing but its form is asked about it. */
  const drill = 'mode' in form ? form : undefined
  const v2 = !!drill && isV2(drill.mode)
  const record = form.initial()
  const draft = reactive({
    record: record as any,
    asking: drill ? freshAsking(drill, record, 'teacher') : localModes(),
    gameType: 'practice' as GameType,
    /** That somebody has given the task that was brought back last. */
    title: '',
  })
  const questions = computed(() => drill?.questions?.(draft.record))
  /** How they are asked. */
  const ways = computed(() => questions.value && askingForm(questions.value, v2, true))

  function chosen(at: Path<any>) {
    drill?.arrange?.(draft.asking, draft.record, at)
    if (!questions.value)
      return
    holdStrokes(draft.asking, questions.value)
    keepOffered()
  }

  /** A way in which these questions can't be asked gives way. */
  function keepOffered() {
    if (questions.value && !questions.value.modes.includes(draft.asking.mode))
      draft.asking.mode = '看心算'
  }

  /** What is still missing, in words for the teacher. */
  const refusal = () => form.refusal?.(draft.record)

  /** A copy: what is changed in the form later reaches no task. */
  function take(): CalcCfg | OralCfg {
    return cloneDeep(drill ? configure(drill, draft.record, draft.asking, draft.gameType, 'teacher') : { options: draft.record })
  }

  /** Brings every control back as it was stored, with numbers that can still be chosen. */
  function put(task: TaskRow) {
    // One that nobody has typed follows the settings.
    draft.title = task.mode === 'kszy' || task.title === getExerciseTitle(task.data) ? '' : task.title
    if (task.mode === 'kszy') {
      draft.record = { ...task.data.options }
      return
    }
    const data = cloneDeep(task.data)
    const { gameType, numberOfQuestion, duration = 2, lifeNumbers = 3, calcType, isListen = false, options } = data
    draft.record = filled(form, restore?.(data) ?? recordOf(data.params) ?? {})
    keepBounds(form, draft.record)
    draft.gameType = gameType
    Object.assign(draft.asking, { numberOfQuestion, duration, lifeNumbers })
    const way = drill?.questions && trainingModes.find(way => way.calcType === calcType && 'isListen' in way === isListen)
    if (way)
      Object.assign(draft.asking, { mode: way.text, [way.block]: { ...freshAsking(drill, draft.record, 'teacher')[way.block], ...options } })
    keepOffered()
  }

  return { form, drill, draft, questions, ways, chosen, refusal, take, put }
}

/** A stored task with all that its kind has today. A former kind has no form to pass through on its way into a new homework. */
export function upToDate<Task extends TaskRow>(task: Task): Task {
  const kind = kindOf(task)
  if (kind.title)
    return task
  const { put, take } = useTaskDraft(kind)
  put(task)
  return { ...task, data: { ...task.data, ...take() } }
}
