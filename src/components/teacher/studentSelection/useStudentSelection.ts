import { reactive } from 'vue'
import { teacher } from '@/api'
import { updateDisplayedData } from '@/composables/updateDisplayedData'
import { useAutoReload } from '@/composables/useAutoReload'
import { useLifetime } from '@/composables/useLifetime'
import { useStore } from '@/store'
import { isPartOfBackgroundWork } from '@/utils/backgroundWork'
import { Lifetime } from '@/utils/lifetime'
import { ServiceError, showRequestError } from '@/utils/request'

export type StudentSelection = ReturnType<typeof useStudentSelection>

/**
 * Loads the teacher's classes and students, and stores which students get a homework or a certificate. The selection
 * stays while `StudentPicker` isn't displayed. `loadStudentsErrorMessage` is shown if the students of a class can't be
 * loaded.
 */
export function useStudentSelection(loadStudentsErrorMessage: string) {
  const store = useStore()
  const life = useLifetime()
  let latestLoad = new Lifetime(life)
  const { startLoading: loadWithRetries } = useAutoReload(loadLists, () => loadLists(true))

  const targets = reactive({
    classes: [] as { id: number, text: string }[],
    /** Students of the selected class. Empty until they are loaded. */
    students: [] as { id: number, nickname: string }[],
    /** The selected class and the ids of the selected students, in the order of selection. */
    selection: { classId: undefined as number | undefined, student: [] as number[] },
    /** Tells the teacher what to do if there are no classes or no students. Otherwise empty. */
    emptyMessage: '',
    reload: () => loadWithRetries(true),
    /** Loads the classes and students again. Only set if the last attempt has failed. */
    retry: undefined as (() => void) | undefined,

    selectClass(classId?: number) {
      targets.selection = { classId, student: [] }
      Object.assign(targets, { students: [], emptyMessage: '' })
      void loadWithRetries(false)
    },

    toggleStudent(id: number) {
      const { student } = targets.selection
      targets.selection.student = student.includes(id) ? student.filter(selectedId => selectedId !== id) : [...student, id]
    },

    areAllStudentsSelected: () => targets.selection.student.length === targets.students.length,

    toggleAllStudents() {
      targets.selection.student = targets.areAllStudentsSelected() ? [] : targets.students.map(({ id }) => id)
    },

    /** Returns an error message if no students are selected, otherwise ''. */
    getErrorMessage() {
      if (targets.emptyMessage)
        return targets.emptyMessage
      if (targets.selection.classId === undefined)
        return '请选择班级'
      return targets.selection.student.length ? '' : '请选勾选学生'
    },

    /**
     * Waits for a request that concerns the selected students. If the service rejects the request, loads the lists
     * again, because a student may have left the class, or the class may be deleted.
     */
    async reloadIfRejected(request: Promise<unknown>) {
      try {
        await request
      }
      catch (error) {
        if (error instanceof ServiceError && error.isRejected)
          void loadWithRetries(true)
        throw error
      }
    },
  })

  /** Deselects everything if the selected class no longer exists. */
  function updateClasses(classes: { id: number, name: string }[]) {
    targets.classes = classes.map(({ id, name }) => ({ id, text: name }))
    if (!targets.classes.some(({ id }) => id === targets.selection.classId))
      Object.assign(targets, { students: [], selection: { classId: undefined, student: [] } })
  }

  /** Deselects the students who have left the class. */
  function updateStudents(students: typeof targets.students) {
    targets.students = students
    targets.selection.student = targets.selection.student.filter(selectedId => targets.students.some(({ id }) => id === selectedId))
  }

  /**
   * Loads the students of the selected class, and before that the list of classes if `includesClasses` is true. Returns
   * whether everything is loaded. A new call cancels the previous one.
   */
  async function loadLists(includesClasses: boolean): Promise<boolean> {
    latestLoad.end()
    const thisLoad = latestLoad = new Lifetime(life)
    const isInBackground = isPartOfBackgroundWork()
    if (!isInBackground)
      thisLoad.onEnd(store.showLoadingOverlay())

    function handleFailure(error: unknown, errorMessage: string) {
      if (!isInBackground) {
        showRequestError(error, errorMessage)
        Object.assign(targets, { emptyMessage: '', retry: targets.reload })
      }
      thisLoad.end()
      return false
    }

    let emptyMessage = ''
    if (includesClasses) {
      try {
        const { lists } = await thisLoad.unlessEnded(teacher.getClassLists())
        updateClasses(lists.data)
        if (!targets.classes.length)
          emptyMessage = '还没有班级，请先到“班级管理”创建班级'
      }
      catch (error) {
        return handleFailure(error, '获取班级列表失败，请稍后再试！')
      }
    }

    const { classId } = targets.selection
    if (classId !== undefined) {
      try {
        const { info } = await thisLoad.unlessEnded(teacher.classDetail({ id: String(classId) }))
        updateDisplayedData(() => updateStudents(info.student), isInBackground)
        if (!targets.students.length)
          emptyMessage = '班里还没有学生，请先到“班级管理”添加学生'
      }
      catch (error) {
        return handleFailure(error, loadStudentsErrorMessage)
      }
    }

    Object.assign(targets, { emptyMessage, retry: undefined })
    thisLoad.end()
    return true
  }

  return targets
}
