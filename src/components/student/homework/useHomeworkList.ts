import { useRoute } from 'vue-router'
import { student } from '@/api'
import { usePagedList } from '@/composables/usePagedList'
import { useWayBack } from '@/composables/useWayBack'
import { placeOf } from '@/utils/kept'

/** Names of the two lists: current homework and past homework. */
const listNames = ['我的作业', '过往作业']

/** Returns one page at a time of the student's homework. `expired`: 0 for current homework, 1 for past homework. */
export function useHomeworkList(expired: 0 | 1, rowsPerPage: number) {
  return usePagedList(listNames[expired]!, async pageQuery => (await student.getStudentHomeworks({ expired, ...pageQuery })).list, rowsPerPage)
}

/** Returns a function that navigates back to the list of past homework, to the same page of the list as before. */
export function useWayToPastWork(): () => void {
  const { query: { page } } = useRoute()
  return useWayBack('pastWork', { [placeOf(listNames[1]!)]: String(page) })
}
