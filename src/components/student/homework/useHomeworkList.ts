import { useRoute } from 'vue-router'
import { student } from '@/api'
import { useGoBack } from '@/composables/useGoBack'
import { usePagedList } from '@/composables/usePagedList'
import { getHistoryValueKey } from '@/utils/historyState'

/** Names of the two lists: current homework and past homework. */
const listNames = ['我的作业', '过往作业']

/** Returns one page at a time of the student's homework. `expired`: 0 for current homework, 1 for past homework. */
export function useStudentHomeworkList(expired: 0 | 1, rowsPerPage: number) {
  return usePagedList(listNames[expired]!, async pageQuery => (await student.getStudentHomeworks({ expired, ...pageQuery })).list, rowsPerPage)
}

/** Returns a function that navigates back to the list of past homework, to the same page of the list as before. */
export function useBackToPastHomework(): () => void {
  const { query: { page } } = useRoute()
  return useGoBack('pastWork', { [getHistoryValueKey(listNames[1]!)]: String(page) })
}
