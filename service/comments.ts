/** Handlers for a teacher's comments on homework, and for the phrases that the teacher saves to use in comments. */
import type { TeacherHandlers } from './handlerTypes'
import type { State } from './state'
import { findStudentHomeworkForTeacher } from './homework'
import { createId } from './state'
import { rejectRequest, validateId, validateText } from './validation'

const checkComment = (value: unknown) => validateText(value, '请输入评语，最多100个字', 100)

export function createHomeworkCommentHandlers(state: State) {
  return {
    submitComment(teacher, request) {
      const { copy } = findStudentHomeworkForTeacher(state, teacher, request.id)
      state.change('studentHomework', copy, { comment: checkComment(request.evaluate) })
    },
    getPhrasesList: teacher => ({
      list: state.phrases.filter(phrase => phrase.teacher_id === teacher.id).map(({ id, content }) => ({ id, content })),
    }),
    savePhrases(teacher, request) {
      state.add('phrases', { id: createId(state), teacher_id: teacher.id, content: checkComment(request.content) })
    },
    delPhrases(teacher, request) {
      const phraseId = validateId(request.id)
      state.remove('phrases', state.phrases.find(phrase => phrase.id === phraseId && phrase.teacher_id === teacher.id) ?? rejectRequest('找不到该评语，请刷新后重试'))
    },
  } satisfies Partial<TeacherHandlers>
}
