/** Tasks of earlier homework, page by page. What was read stays until the list begins anew. */
import type { TaskRow } from '@/config/exercise'
import { reactive } from 'vue'
import { teacher } from '@/api'
import { useLifetime } from '@/composables/useLifetime'
import { useLoad } from '@/composables/useLoad'
import { Lifetime } from '@/utils/lifetime'
import { tellFailure } from '@/utils/request'
import { isUnasked } from '@/utils/unasked'
import { upToDate } from './useTaskDraft'

/** A task with its own place in the list. It keeps that when it is given again. */
export type SavedTask = TaskRow & { id: number, is_lock: 0 | 1, user_id: number }

const limit = 25

export function useSavedTasks() {
  const life = useLifetime()
  /** Ends when the list begins anew: a page that is still on its way belongs to the one before. */
  let listing = new Lifetime(life)
  const { ask, missing } = useLoad(read)

  const saved = reactive({
    tasks: [] as SavedTask[],
    /** The last one that was read. */
    page: 0,
    loading: false,
    finished: false,
    /** The next page didn't come. */
    missing,

    load() {
      if (!saved.loading && !saved.finished && !saved.missing)
        void ask()
    },

    loadAgain() {
      listing.end()
      listing = new Lifetime(life)
      Object.assign(saved, { tasks: [], page: 0, loading: false, finished: false })
      return ask()
    },

    /** How the service holds a task now, if it stands where it stood. */
    async held({ id }: SavedTask) {
      const page = Math.ceil((saved.tasks.findIndex(task => task.id === id) + 1) / limit)
      const { list } = await teacher.userTaskList({ page, limit })
      return list.data.find(task => task.id === id)
    },
  })

  async function read() {
    const isQuiet = isUnasked()
    saved.loading = true
    try {
      const page = saved.page + 1
      const { data, total } = (await listing.of(teacher.userTaskList({ page, limit }))).list
      saved.tasks.push(...data.map(({ content, id, is_lock, user_id }) => ({ ...upToDate(content), id, is_lock, user_id })))
      saved.page = page
      saved.finished = page * limit >= total
      return true
    }
    catch (error) {
      if (!isQuiet)
        tellFailure(error, '获取作业记录列表失败，请稍后再试！')
      return false
    }
    finally {
      saved.loading = false
    }
  }

  return saved
}
