import type { useGuard } from '@/composables/useGuard'
import type { HomeworkListItem, PageList } from '@/config/service'
import { ref, shallowRef } from 'vue'
import { student } from '@/api'

const subjects = ['我的作业', '过往作业']

/** A student's homework page by page: what can still be handed in, or what is over. */
export function useHomeworkList(guard: ReturnType<typeof useGuard>, expired: 0 | 1, limit: number, first = 1) {
  const page = ref(first)
  const list = shallowRef<Pick<PageList<HomeworkListItem>, 'data' | 'total' | 'per_page'>>({ data: [], total: 0, per_page: limit })

  const load = () => guard(
    async () => list.value = (await student.getStudentHomeworks({ expired, page: page.value, limit })).list,
    { fail: `获取${subjects[expired]}失败，请稍后再试！` },
  )
  return { page, list, load }
}
