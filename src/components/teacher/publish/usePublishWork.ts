/** A homework in the making: its settings, its tasks, and the four steps from the one to the other. */
import type { AbacusConfig, CalcCfg, OralCfg, TaskRow } from '@/config/exercise'
import type { WorkConfig } from '@/utils/homework/publishing'
import { cloneDeep } from 'es-toolkit'
import { reactive, ref, toRef, toRefs } from 'vue'
import { teacher } from '@/api'
import { questionsFor } from '@/api/questions'
import { useDraft } from '@/composables/useDraft'
import { useGuard } from '@/composables/useGuard'
import { useStore } from '@/store'
import { Changes, keptDoubts } from '@/utils/changes'
import { holds } from '@/utils/homework/delivery'
import { checkSettings, publishTimes } from '@/utils/homework/publishing'
import { toast } from '@/utils/notice'
import { today } from '@/utils/period'
import { emptyQa } from '@/utils/questions/streams'
import { getExerciseTitle } from '@/utils/questions/titles'
import { Refusal } from '@/utils/request'
import { useTargets } from '../targets/useTargets'
import { kindOf } from './taskKinds'
import { useDays } from './useDays'
import { useDelivery } from './useDelivery'
import { useSavedTasks } from './useSavedTasks'
import { useTaskDraft } from './useTaskDraft'

export const stepsList = ['填写信息', '选题', '预览', '布置完成']

export type PublishWork = ReturnType<typeof usePublishWork>

export function usePublishWork() {
  const store = useStore()
  const guard = useGuard()
  const changes = new Changes(keptDoubts)
  const targets = useTargets('获取学生列表失败，请稍后再试！')

  const currentSteps = ref(0)
  const { look, chosen, ...days } = useDays()
  const workConfig: WorkConfig = reactive({ title: '', ...days, ruls: 'once', arrange_week: [] })
  const selectedTaskList = ref<TaskRow[]>([])
  /** Where the second step was left: at a tab, and beside it the chosen tasks or the saved ones. */
  const tab = ref(0)
  const showsSaved = ref(false)
  const saved = useSavedTasks()
  /** The task in words, as it stands in its form: what is typed there is a part of the homework before it is added. */
  const oral = useTaskDraft(kindOf({ mode: 'kszy' }))
  /** Of the task that was added or brought back last: a title goes on only with a task of its kind. */
  const latest = reactive({ calcType: undefined as unknown, calsName: undefined as unknown })
  const abacusConfig = reactive<AbacusConfig>({ abacusFinger: '1', abacusStyle: 'blue', abacusSpeed: 'middle', abacusMulti: 'frontMulti' })

  /** Says what is wrong with the first step, which may also come with time. */
  function refuses() {
    look()
    const { refusal, warning } = checkSettings(workConfig, targets.lack(), today())
    const said = refusal ?? (currentSteps.value ? undefined : warning)
    if (said)
      toast('warning', said)
    return refusal !== undefined
  }

  function checkInformation() {
    workConfig.title = workConfig.title.trim()
    if (refuses())
      return
    tab.value = 0
    currentSteps.value = 1
  }

  /** `restored` is the title of the task that was brought back last. */
  function add(mode: TaskRow['mode'], data: CalcCfg | OralCfg, restored: string) {
    const { calcType, params } = data as CalcCfg
    const calsName = params && 'calsName' in params ? params.calsName : undefined
    const isOfKind = params && calcType === latest.calcType && calsName === latest.calsName
    Object.assign(latest, { calcType, calsName })
    const task = { title: isOfKind ? restored : '', mode, data, status: 'normal', exercise: emptyQa(), sound: store.speech || undefined } as TaskRow
    task.title ||= task.mode === 'kszy' ? '口述作业' : getExerciseTitle(task.data)
    selectedTaskList.value.push(task)
    toast('success', '添加成功')
  }

  /** Makes new questions for a task. One that ever got none stays marked, and keeps those it had. */
  async function gQa(task: TaskRow) {
    if (task.mode === 'kszy')
      return
    try {
      task.exercise = await questionsFor(task.data)
    }
    catch (error) {
      task.status = 'error'
      if (!(error instanceof Refusal && error.told))
        toast('error', (error as Error).message)
      throw error
    }
  }

  async function makeQuestions() {
    if (!selectedTaskList.value.length)
      return toast('warning', '请先添加作业，才可进行下一步')
    const made = await guard(async () => {
      for (const task of selectedTaskList.value) {
        if (task.mode !== 'kszy')
          task.data.abacusConfig = { ...abacusConfig }
        await gQa(task)
      }
    })
    // Whoever went back meanwhile stays there.
    if (made && currentSteps.value === 1)
      currentSteps.value = 2
  }

  const exchange = (task: TaskRow) => guard(() => gQa(task))

  function updateAbacusStyles(changes: Partial<AbacusConfig>) {
    Object.assign(abacusConfig, changes)
    for (const task of selectedTaskList.value) {
      if (task.mode !== 'kszy')
        task.data.abacusConfig = { ...abacusConfig }
    }
  }

  const delivery = useDelivery({ makeQuestions: gQa, send: message => targets.send(teacher.addTask(message)) })

  const { title, ruls, arrange_week } = toRefs(workConfig)
  useDraft('homework', reactive({
    title,
    ruls,
    arrange_week,
    ...toRefs(chosen),
    target: toRef(targets, 'chosen'),
    currentSteps,
    selectedTaskList,
    tab,
    oral: toRef(oral.draft, 'record'),
    showsSaved,
    ...toRefs(latest),
    ...toRefs(abacusConfig),
    delivery: delivery.current,
  }), () => currentSteps.value === 3 && !selectedTaskList.value.length, () => {
    void targets.load()
    if (currentSteps.value === 3)
      void saveTasks()
  })

  async function confirmPublish() {
    if (refuses()) {
      currentSteps.value = 0
      return
    }
    const { title, arrange_week } = workConfig
    const sent = await delivery.publish(cloneDeep({
      title,
      target_student: { classId: targets.chosen.classId!, student: targets.chosen.student },
      times: publishTimes(workConfig),
      arrange_week,
      selected_task_list: selectedTaskList.value,
    }))
    if (!sent)
      return
    // Whatever becomes of the rest, it isn't to be given again.
    currentSteps.value = 3
    await saveTasks()
  }

  /** The tasks of a homework that has been given move to the saved ones, for another time. */
  async function saveTasks() {
    const tasks = selectedTaskList.value
    const allSaved = await guard(async () => {
      for (; tasks.length; tasks.shift()) {
        const content = tasks[0]!
        const found = async () => (await teacher.userTaskList({ page: 1, limit: 25 })).list.data.some(task => holds(task.content, content))
        await changes.make(() => teacher.userTaskSave({ content }), { of: `收藏${content.title}`, found })
      }
    })
    // No reason of the service tells how many.
    if (!allSaved)
      toast('error', `保存作业记录失败，有${tasks.length}条数据未保存，请稍后再试！`)
    toast('success', '发布成功')
  }

  function startAnew() {
    selectedTaskList.value = []
    oral.draft.record = oral.form.initial()
    currentSteps.value = 0
    // The tasks just given are among the saved ones now.
    if (showsSaved.value)
      void saved.loadAgain()
  }

  return { currentSteps, tab, showsSaved, saved, oral, latest, workConfig, targets, selectedTaskList, abacusConfig, checkInformation, add, makeQuestions, exchange, updateAbacusStyles, confirmPublish, progress: delivery.progress, startAnew }
}
