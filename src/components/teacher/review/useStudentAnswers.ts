import type { Data } from '@/config/service'
import type { teacherCalls } from '@/config/service/teacherCalls'
import { markRaw, reactive, shallowRef } from 'vue'
import { teacher } from '@/api'
import { useGuard } from '@/composables/useGuard'
import { useView } from '@/composables/useView'
import { beforeLeavingDialog } from '@/utils/notice'

/** What a list says of one child's work on one homework. */
interface StudentWork {
  /** Of the work, not of the homework that the whole class has. */
  id: number
  student_id: number
  nickname: string
  /** As the list has them, so that the answers say the same. */
  incorrectTotalCount: number
  correctRate: string
  comment: string | null
}

export interface StudentAnswers extends StudentWork {
  detail: Data<typeof teacherCalls.viewStudentDetail>
  /** As it stands in the field. */
  comment: string
  /** As the child can read it. */
  sent: string
}

/**
 * The answers of one child after the other, in place of the list they are opened from. A comment is never lost unasked;
 * `closed` hears whether one was sent.
 */
export function useStudentAnswers(closed: (commented: boolean) => void) {
  const guard = useGuard()
  const answers = shallowRef<StudentAnswers>()
  let before = ''
  const isUnsent = () => !!answers.value && answers.value.comment.trim() !== answers.value.sent

  const open = (work: StudentWork) => guard(async (life) => {
    const detail = await life.of(teacher.viewStudentDetail({ id: String(work.id), student_id: String(work.student_id) }))
    before = work.comment ?? ''
    answers.value = reactive({ ...work, detail: markRaw(detail), comment: before, sent: before })
  }, { fail: '获取作业详情失败，请稍后再试！', recallable: true })

  const close = useView(() => answers.value, {
    close() {
      const commented = answers.value!.sent !== before
      answers.value = undefined
      closed(commented)
    },
    ask: async () => !isUnsent() || beforeLeavingDialog('评语还没有发送，确认离开吗？'),
    loses: isUnsent,
  })

  return { answers, open, close }
}
