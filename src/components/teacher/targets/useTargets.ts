import { reactive } from 'vue'
import { teacher } from '@/api'
import { useLifetime } from '@/composables/useLifetime'
import { useLoad } from '@/composables/useLoad'
import { useStore } from '@/store'
import { Lifetime } from '@/utils/lifetime'
import { Refusal, tellFailure } from '@/utils/request'
import { isUnasked } from '@/utils/unasked'

export type Targets = ReturnType<typeof useTargets>

/**
 * Loads the teacher's classes and students, and stores which students get a homework or a certificate.
 * `studentsErrorMessage` is shown if the students of a class can't be loaded.
 */
export function useTargets(studentsErrorMessage: string) {
  const store = useStore()
  const life = useLifetime()
  let latestLoad = new Lifetime(life)
  const { ask: loadWithRetries } = useLoad(loadLists)

  const targets = reactive({
    classes: [] as { id: number, text: string }[],
    /** Students of the selected class. Empty until they are loaded. */
    students: [] as { id: number, nickname: string }[],
    /** The selected class and the ids of the selected students, in the order of selection. */
    chosen: { classId: undefined as number | undefined, student: [] as number[] },
    /** Tells the teacher what to do if there are no classes or no students. Otherwise empty. */
    none: '',
    load: () => loadWithRetries(true),
    /** Loads the classes and students again. Undefined unless the last attempt failed. */
    retry: undefined as (() => void) | undefined,

    chooseClass(classId?: number) {
      targets.chosen = { classId, student: [] }
      Object.assign(targets, { students: [], none: '' })
      void loadWithRetries(false)
    },

    toggle(id: number) {
      const { student } = targets.chosen
      targets.chosen.student = student.includes(id) ? student.filter(selectedId => selectedId !== id) : [...student, id]
    },

    hasAll: () => targets.chosen.student.length === targets.students.length,

    toggleAll() {
      targets.chosen.student = targets.hasAll() ? [] : targets.students.map(({ id }) => id)
    },

    /** Returns an error message if no students are selected, otherwise ''. */
    lack() {
      if (targets.none)
        return targets.none
      if (targets.chosen.classId === undefined)
        return '请选择班级'
      return targets.chosen.student.length ? '' : '请选勾选学生'
    },

    /**
     * Waits for a request that concerns the selected students. If the service rejects the request, loads the lists
     * again, because a student may have left the class, or the class may be deleted.
     */
    async send(request: Promise<unknown>) {
      try {
        await request
      }
      catch (error) {
        if (error instanceof Refusal && error.refused)
          void loadWithRetries(true)
        throw error
      }
    },
  })

  /**
   * Loads the students of the selected class, and before that the list of classes if `includesClasses` is true. Returns
   * whether everything is loaded. A new call cancels the previous one.
   */
  async function loadLists(includesClasses: boolean): Promise<boolean> {
    latestLoad.end()
    const thisLoad = latestLoad = new Lifetime(life)
    const isInBackground = isUnasked()
    if (!isInBackground)
      thisLoad.own(store.cover())
    let retry: typeof targets.retry
    let errorMessage = '获取班级列表失败，请稍后再试！'
    let emptyMessage = ''
    try {
      if (includesClasses) {
        const { lists } = await thisLoad.of(teacher.getClassLists())
        targets.classes = lists.data.map(({ id, name }) => ({ id, text: name }))
        if (!targets.classes.some(({ id }) => id === targets.chosen.classId))
          Object.assign(targets, { students: [], chosen: { classId: undefined, student: [] } })
        if (!targets.classes.length)
          emptyMessage = '还没有班级，请先到“班级管理”创建班级'
      }
      errorMessage = studentsErrorMessage
      if (targets.chosen.classId !== undefined) {
        targets.students = (await thisLoad.of(teacher.classDetail({ id: String(targets.chosen.classId) }))).info.student
        targets.chosen.student = targets.chosen.student.filter(chosen => targets.students.some(({ id }) => id === chosen))
        if (!targets.students.length)
          emptyMessage = '班里还没有学生，请先到“班级管理”添加学生'
      }
    }
    catch (error) {
      if (!isInBackground)
        tellFailure(error, errorMessage)
      retry = targets.load
    }
    Object.assign(targets, { none: emptyMessage, retry })
    thisLoad.end()
    return !retry
  }

  return targets
}
