/** Loads the tasks that the teacher used in earlier homework, one page after the other. */
import type { TaskRow } from '@/config/exercise'
import { reactive } from 'vue'
import { teacher } from '@/api'
import { useAutoReload } from '@/composables/useAutoReload'
import { useLifetime } from '@/composables/useLifetime'
import { isPartOfBackgroundWork } from '@/utils/backgroundWork'
import { Lifetime } from '@/utils/lifetime'
import { showRequestError } from '@/utils/request'
import { migrateTask } from './migrateTask'

/** A task with the id, lock and owner of its stored record. The task keeps these fields in a new homework. */
export type SavedTask = TaskRow & { id: number, is_lock: 0 | 1, user_id: number }

const pageSize = 25

export function useSavedTasks() {
  const life = useLifetime()
  /** Ends when the list is reloaded, so that a late reply for the old list is ignored. */
  let listLifetime = new Lifetime(life)
  const { startLoading: loadWithRetries, hasLoadingFailed } = useAutoReload(loadNextPage)

  const savedTasks = reactive({
    tasks: [] as SavedTask[],
    /** Number of the last loaded page. 0 if no page is loaded. */
    lastLoadedPage: 0,
    loading: false,
    finished: false,
    /** True if the next page couldn't be loaded. */
    hasLoadingFailed,

    loadNextPage() {
      if (!savedTasks.loading && !savedTasks.finished && !savedTasks.hasLoadingFailed)
        void loadWithRetries()
    },

    reload() {
      listLifetime.end()
      listLifetime = new Lifetime(life)
      Object.assign(savedTasks, { tasks: [], lastLoadedPage: 0, loading: false, finished: false })
      return loadWithRetries()
    },

    /** Loads the current version of a task. Returns undefined if the task is no longer on its page of the list. */
    async fetchTask({ id }: SavedTask) {
      const page = Math.ceil((savedTasks.tasks.findIndex(task => task.id === id) + 1) / pageSize)
      const { list } = await teacher.userTaskList({ page, limit: pageSize })
      return list.data.find(task => task.id === id)
    },
  })

  async function loadNextPage() {
    const isInBackground = isPartOfBackgroundWork()
    savedTasks.loading = true
    try {
      const page = savedTasks.lastLoadedPage + 1
      const { data, total } = (await listLifetime.unlessEnded(teacher.userTaskList({ page, limit: pageSize }))).list
      savedTasks.tasks.push(...data.map(({ content, id, is_lock, user_id }) => ({ ...migrateTask(content), id, is_lock, user_id })))
      savedTasks.lastLoadedPage = page
      savedTasks.finished = page * pageSize >= total
      return true
    }
    catch (error) {
      if (!isInBackground)
        showRequestError(error, '获取作业记录列表失败，请稍后再试！')
      return false
    }
    finally {
      savedTasks.loading = false
    }
  }

  return savedTasks
}
