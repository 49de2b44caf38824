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
 * Whom a homework or a certificate is for: a class, and which of its students. `TargetPicker` shows it, and may come
 * and go meanwhile. `studentsFailed` is said when the students of a class don't come.
 */
export function useTargets(studentsFailed: string) {
  const store = useStore()
  const life = useLifetime()
  let loading = new Lifetime(life)
  const { ask } = useLoad(load)

  const targets = reactive({
    classes: [] as { id: number, text: string }[],
    /** Of the chosen class, and never of one before. */
    students: [] as { id: number, nickname: string }[],
    /** Students by their ids, in the order in which they were chosen. */
    chosen: { classId: undefined as number | undefined, student: [] as number[] },
    /** What to do where the service has nobody to choose. */
    none: '',
    load: () => ask(true),
    /** Asks again for what didn't come. */
    retry: undefined as (() => void) | undefined,

    chooseClass(classId?: number) {
      targets.chosen = { classId, student: [] }
      Object.assign(targets, { students: [], none: '' })
      void ask(false)
    },

    toggle(id: number) {
      const { student } = targets.chosen
      targets.chosen.student = student.includes(id) ? student.filter(one => one !== id) : [...student, id]
    },

    hasAll: () => targets.chosen.student.length === targets.students.length,

    toggleAll() {
      targets.chosen.student = targets.hasAll() ? [] : targets.students.map(({ id }) => id)
    },

    /** What to tell a teacher who has not chosen enough. */
    lack() {
      if (targets.none)
        return targets.none
      if (targets.chosen.classId === undefined)
        return '请选择班级'
      return targets.chosen.student.length ? '' : '请选勾选学生'
    },

    /** Sends them something. Where that is refused, a child may have left the class, or the class may be gone: then the lists say so. */
    async send(sending: Promise<unknown>) {
      try {
        await sending
      }
      catch (error) {
        if (error instanceof Refusal && error.refused)
          void ask(true)
        throw error
      }
    },
  })

  /** Reads the students of the chosen class, and the classes too when they may have changed. Only the latest load counts. */
  async function load(anew: boolean) {
    loading.end()
    const mine = loading = new Lifetime(life)
    const isQuiet = isUnasked()
    if (!isQuiet)
      mine.own(store.cover())
    let retry: typeof targets.retry
    let failed = '获取班级列表失败，请稍后再试！'
    let none = ''
    try {
      if (anew) {
        const { lists } = await mine.of(teacher.getClassLists())
        targets.classes = lists.data.map(({ id, name }) => ({ id, text: name }))
        if (!targets.classes.some(({ id }) => id === targets.chosen.classId))
          Object.assign(targets, { students: [], chosen: { classId: undefined, student: [] } })
        if (!targets.classes.length)
          none = '还没有班级，请先到“班级管理”创建班级'
      }
      failed = studentsFailed
      if (targets.chosen.classId !== undefined) {
        targets.students = (await mine.of(teacher.classDetail({ id: String(targets.chosen.classId) }))).info.student
        targets.chosen.student = targets.chosen.student.filter(chosen => targets.students.some(({ id }) => id === chosen))
        if (!targets.students.length)
          none = '班里还没有学生，请先到“班级管理”添加学生'
      }
    }
    catch (error) {
      if (!isQuiet)
        tellFailure(error, failed)
      retry = targets.load
    }
    Object.assign(targets, { none, retry })
    mine.end()
    return !retry
  }

  return targets
}
