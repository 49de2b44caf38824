import type { ShallowRef } from 'vue'
import type { ReplyDataOf } from '@/config/service'
import type { teacherCalls } from '@/config/service/teacherCalls'
import { markRaw, reactive, shallowRef } from 'vue'
import { teacher } from '@/api'
import { useGuard } from '@/composables/useGuard'
import { useView } from '@/composables/useView'
import { runInBackground } from '@/utils/backgroundWork'
import { beforeLeavingDialog } from '@/utils/notice'

/** A row of a homework list: the result of one student. */
interface StudentHomework {
  /** Id of this student's result. The homework of the whole class has another id. */
  id: number
  student_id: number
  nickname: string
  /** This number and `correctRate` are also shown above the answers, so that both screens show the same values. */
  incorrectTotalCount: number
  correctRate: string
  comment: string | null
}

export interface StudentAnswers extends StudentHomework {
  detail: ReplyDataOf<typeof teacherCalls.viewStudentDetail>
  /** Text in the comment field. */
  comment: string
  /** The last comment that was sent to the student. */
  sentComment: string
}

interface StudentAnswersView {
  /** Undefined while the list is visible. */
  answers: ShallowRef<StudentAnswers | undefined>
  open: (studentHomework: StudentHomework) => Promise<boolean>
  close: () => Promise<void>
}

/**
 * Shows the answers of one student instead of `list`. Before an unsent comment is lost, the teacher is asked for
 * confirmation. `onClose` is called when the teacher returns to the list.
 */
export function useStudentAnswersView(list: { fetchRows: () => Promise<StudentHomework[]> }, onClose: (hasNewComment: boolean) => void): StudentAnswersView {
  const guard = useGuard()
  const answers = shallowRef<StudentAnswers>()
  let initialComment = ''
  const hasUnsentComment = () => !!answers.value && answers.value.comment.trim() !== answers.value.sentComment

  const openAnswers = (row: StudentHomework) => guard(async (life) => {
    const detailReply = teacher.viewStudentDetail({ id: String(row.id), student_id: String(row.student_id) })
    // The student may have submitted answers since the list was loaded.
    const updatedRows = runInBackground(list.fetchRows).catch(() => [])
    const detail = await life.unlessEnded(detailReply)
    // If the updated list doesn't arrive soon, show the old row at first.
    await life.unlessEnded(Promise.race([updatedRows, life.wait(1000)]))
    initialComment = row.comment ?? ''
    const openedAnswers: StudentAnswers = reactive({ ...row, detail: markRaw(detail), comment: initialComment, sentComment: initialComment })
    answers.value = openedAnswers
    void updatedRows.then((rows) => {
      const updatedRow = rows.find(({ id }) => id === row.id)
      if (!updatedRow || answers.value !== openedAnswers)
        return
      const { comment, ...figures } = updatedRow
      Object.assign(openedAnswers, figures)
      const hasEditedComment = openedAnswers.comment !== initialComment || openedAnswers.sentComment !== initialComment
      if (hasEditedComment)
        return
      initialComment = comment ?? ''
      Object.assign(openedAnswers, { comment: initialComment, sentComment: initialComment })
    })
  }, { errorMessage: '获取作业详情失败，请稍后再试！', isCancellable: true })

  const closeAnswers = useView(() => answers.value, {
    close() {
      const hasNewComment = answers.value!.sentComment !== initialComment
      answers.value = undefined
      onClose(hasNewComment)
    },
    confirmLeaving: async () => !hasUnsentComment() || beforeLeavingDialog('评语还没有发送，确认离开吗？'),
    hasUnsavedWork: hasUnsentComment,
  })

  return { answers, open: openAnswers, close: closeAnswers }
}
