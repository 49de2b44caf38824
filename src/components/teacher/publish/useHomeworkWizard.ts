/** State and actions of the screen on which a teacher creates and publishes a homework in four steps. */
import type { AbacusConfig, CalcCfg, OralCfg, TaskRow } from '@/config/exercise'
import type { HomeworkSettings } from '@/utils/homework/publishSettings'
import { cloneDeep } from 'es-toolkit'
import { reactive, ref, toRef, toRefs } from 'vue'
import { teacher } from '@/api'
import { generateQuestions } from '@/api/questions'
import { useAutosavedDraft } from '@/composables/useAutosavedDraft'
import { useGuard } from '@/composables/useGuard'
import { useStore } from '@/store'
import { ChangeSender, storedUnconfirmedChanges } from '@/utils/changeSender'
import { hasAllSentData } from '@/utils/homework/publishRequests'
import { checkHomeworkSettings, getPublishPeriods } from '@/utils/homework/publishSettings'
import { toast } from '@/utils/notice'
import { getToday } from '@/utils/period'
import { createEmptyQuestionSet } from '@/utils/questions/questionSets'
import { getExerciseTitle } from '@/utils/questions/titles'
import { ServiceError } from '@/utils/request'
import { useStudentSelection } from '../studentSelection/useStudentSelection'
import { getTaskTypeDefinition } from './taskTypes'
import { useHomeworkPeriod } from './useHomeworkPeriod'
import { useResumablePublishing } from './useResumablePublishing'
import { useSavedTasks } from './useSavedTasks'
import { useTaskForm } from './useTaskForm'

export const stepsList = ['填写信息', '选题', '预览', '布置完成']

export type HomeworkWizard = ReturnType<typeof useHomeworkWizard>

export function useHomeworkWizard() {
  const store = useStore()
  const guard = useGuard()
  const targets = useStudentSelection('获取学生列表失败，请稍后再试！')

  const currentSteps = ref(0)
  const { updateDefaultPeriod, selectedDays, ...days } = useHomeworkPeriod()
  const workConfig: HomeworkSettings = reactive({ title: '', ...days, ruls: 'once', arrange_week: [] })
  const selectedTaskList = ref<TaskRow[]>([])
  /** Index of the selected tab in the second step. */
  const activeTab = ref(0)
  /** True if the second step shows the saved tasks instead of the tasks of this homework. */
  const showsSavedTasks = ref(false)
  const savedTasks = useSavedTasks()
  /** Form of the oral task. Its text is stored with the unfinished homework, even if the task isn't added yet. */
  const oralTask = useTaskForm(getTaskTypeDefinition({ mode: 'kszy' }))
  /**
   * `calcType` of the last added or restored task, and `calsName` of the last added task. Only a new task with the same
   * values keeps the title of a restored task.
   */
  const latestTaskType = reactive({ calcType: undefined as unknown, calsName: undefined as unknown })
  const abacusConfig = reactive<AbacusConfig>({ abacusFinger: '1', abacusStyle: 'blue', abacusSpeed: 'middle', abacusMulti: 'frontMulti' })

  /**
   * Shows an error or a warning about the settings of the first step. Returns true if there is an error. Called again
   * before publishing, because the selected days may have passed in the meantime.
   */
  function showSettingsError(): boolean {
    updateDefaultPeriod()
    const { refusal, warning } = checkHomeworkSettings(workConfig, targets.getErrorMessage(), getToday())
    const message = refusal ?? (currentSteps.value ? undefined : warning)
    if (message)
      toast('warning', message)
    return refusal !== undefined
  }

  function finishInformationStep() {
    workConfig.title = workConfig.title.trim()
    if (showSettingsError())
      return
    activeTab.value = 0
    currentSteps.value = 1
  }

  /** Adds a task to the homework. `restoredTitle` is the title of the last task that was opened in the form, or ''. */
  function addTask(mode: TaskRow['mode'], data: CalcCfg | OralCfg, restoredTitle: string) {
    const { calcType, params } = data as CalcCfg
    const calsName = params && 'calsName' in params ? params.calsName : undefined
    const hasSameType = params && calcType === latestTaskType.calcType && calsName === latestTaskType.calsName
    Object.assign(latestTaskType, { calcType, calsName })
    // A title that describes another type of task would be wrong.
    const title = hasSameType && restoredTitle ? restoredTitle : createTaskTitle(mode, data)
    selectedTaskList.value.push({ title, mode, data, status: 'normal', exercise: createEmptyQuestionSet(), sound: store.speech || undefined } as TaskRow)
    toast('success', '添加成功')
  }

  /**
   * Generates new questions for a task. After a failure, the task keeps its old questions. The task stays marked as
   * failed, even if a later attempt succeeds.
   */
  async function gQa(task: TaskRow) {
    if (task.mode === 'kszy')
      return
    try {
      task.exercise = await generateQuestions(task.data)
    }
    catch (error) {
      task.status = 'error'
      if (!(error instanceof ServiceError && error.wasShown))
        toast('error', (error as Error).message)
      throw error
    }
  }

  /** Generates the questions of all tasks and opens the preview. If this fails for a task, returns this task. */
  async function finishTaskStep(): Promise<TaskRow | undefined> {
    if (!selectedTaskList.value.length)
      return void toast('warning', '请先添加作业，才可进行下一步')
    let currentTask: TaskRow | undefined
    const areAllGenerated = await guard(async () => {
      for (const task of selectedTaskList.value) {
        currentTask = task
        if (task.mode !== 'kszy')
          task.data.abacusConfig = { ...abacusConfig }
        await gQa(task)
      }
    })
    if (!areAllGenerated)
      return currentTask
    // Stay on the first step if the teacher has gone back while the questions were generated.
    if (currentSteps.value === 1)
      currentSteps.value = 2
  }

  const replaceQuestions = (task: TaskRow) => guard(() => gQa(task))

  function updateAbacusStyles(changedSettings: Partial<AbacusConfig>) {
    Object.assign(abacusConfig, changedSettings)
    for (const task of selectedTaskList.value) {
      if (task.mode !== 'kszy')
        task.data.abacusConfig = { ...abacusConfig }
    }
  }

  const publishing = useResumablePublishing({ generateQuestions: gQa, sendRequest: request => targets.reloadIfRejected(teacher.addTask(request)) })

  const { title, ruls, arrange_week } = toRefs(workConfig)
  const draft = reactive({
    title,
    ruls,
    arrange_week,
    ...toRefs(selectedDays),
    target: toRef(targets, 'selection'),
    currentSteps,
    selectedTaskList,
    tab: activeTab,
    oral: toRef(oralTask.draft, 'record'),
    showsSaved: showsSavedTasks,
    ...toRefs(latestTaskType),
    ...toRefs(abacusConfig),
    delivery: publishing.unfinishedHomework,
  })
  const isPublishedAndSaved = () => currentSteps.value === 3 && !selectedTaskList.value.length
  function continueDraft() {
    void targets.reload()
    // The homework is published, but the page was closed before all its tasks were saved.
    if (currentSteps.value === 3)
      void saveTasks()
  }
  useAutosavedDraft('homework', draft, isPublishedAndSaved, continueDraft)

  async function confirmPublish() {
    if (showSettingsError()) {
      currentSteps.value = 0
      return
    }
    const { title, arrange_week } = workConfig
    const isPublished = await publishing.publish(cloneDeep({
      title,
      target_student: { classId: targets.selection.classId!, student: targets.selection.student },
      times: getPublishPeriods(workConfig),
      arrange_week,
      selected_task_list: selectedTaskList.value,
    }))
    if (!isPublished)
      return
    // Leave this step first: even if the tasks can't be saved, the teacher must not publish the homework again.
    currentSteps.value = 3
    await saveTasks()
  }

  /** Saves the tasks of the published homework, so that the teacher can use them again. */
  async function saveTasks() {
    const tasks = selectedTaskList.value
    const allSaved = await guard(async () => {
      while (tasks.length) {
        await saveTask(tasks[0]!)
        tasks.shift()
      }
    })
    // Shown even if the service has reported the error, because only this message says how many tasks are unsaved.
    if (!allSaved)
      toast('error', `保存作业记录失败，有${tasks.length}条数据未保存，请稍后再试！`)
    toast('success', '发布成功')
  }

  function startNewHomework() {
    selectedTaskList.value = []
    oralTask.draft.record = oralTask.form.createRecord()
    currentSteps.value = 0
    // The saved tasks now include the tasks of the last homework.
    if (showsSavedTasks.value)
      void savedTasks.reload()
  }

  return {
    currentSteps,
    workConfig,
    targets,
    finishInformationStep,

    selectedTaskList,
    activeTab,
    showsSavedTasks,
    savedTasks,
    oralTask,
    latestTaskType,
    addTask,
    finishTaskStep,

    abacusConfig,
    updateAbacusStyles,
    replaceQuestions,
    progressText: publishing.progressText,
    confirmPublish,
    startNewHomework,
  }
}

function createTaskTitle(mode: TaskRow['mode'], data: CalcCfg | OralCfg): string {
  return mode === 'kszy' ? '口述作业' : getExerciseTitle(data as CalcCfg)
}

/** Saves a task in the teacher's list of saved tasks. After a lost reply, it isn't saved a second time. */
function saveTask(content: TaskRow): Promise<unknown> {
  const isSaved = async () => {
    const { list } = await teacher.userTaskList({ page: 1, limit: 25 })
    return list.data.some(task => hasAllSentData(task.content, content))
  }
  const changeSender = new ChangeSender(storedUnconfirmedChanges)
  return changeSender.sendOnce(() => teacher.userTaskSave({ content }), { changeId: `收藏${content.title}`, checkWasMade: isSaved })
}
