import type { HomeworkListItem } from '@/config/service'
import { useRoute } from 'vue-router'
import { student } from '@/api'
import { useGoBack } from '@/composables/useGoBack'
import { usePagedList } from '@/composables/usePagedList'
import { getHistoryStateKey } from '@/utils/historyState'

/** Names of the two lists: current homework and past homework. */
const listNames = ['我的作业', '过往作业']

/** Lists the student's homework page by page. `expired` is 0 for current homework, and 1 for past homework. */
export function useStudentHomeworkList(expired: 0 | 1, rowsPerPage: number): ReturnType<typeof usePagedList<HomeworkListItem>> {
  return usePagedList(listNames[expired]!, async pageQuery => (await student.getStudentHomeworks({ expired, ...pageQuery })).list, rowsPerPage)
}

/** Returns a function that goes back to the list of past homework, to the page from which the homework was opened. */
export function useGoBackToPastHomeworkList(): () => void {
  const { query: { page } } = useRoute()
  return useGoBack('pastWork', { [getHistoryStateKey(listNames[1]!)]: String(page) })
}
