import { useRoute } from 'vue-router'
import { student } from '@/api'
import { usePagedList } from '@/composables/usePagedList'
import { useWayBack } from '@/composables/useWayBack'
import { placeOf } from '@/utils/kept'

const subjects = ['我的作业', '过往作业']

/** A student's homework page by page: what can still be handed in, or what is over. */
export function useHomeworkList(expired: 0 | 1, limit: number) {
  return usePagedList(subjects[expired]!, async at => (await student.getStudentHomeworks({ expired, ...at })).list, limit)
}

/** Leads back to past homework, at the page where a homework was opened. */
export function useWayToPastWork() {
  const { query: { page } } = useRoute()
  return useWayBack('pastWork', { [placeOf(subjects[1]!)]: String(page) })
}
