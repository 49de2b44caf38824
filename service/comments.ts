/** Handlers for a teacher's comments on homework, and for the phrases that the teacher saves to use in comments. */
import type { TeacherHandlers } from './handlers'
import type { State } from './state'
import { id, refuse, text } from './check'
import { copyForTeacher } from './homework'
import { newId } from './state'

const checkComment = (value: unknown) => text(value, '请输入评语，最多100个字', 100)

export function comments(state: State) {
  return {
    submitComment(teacher, request) {
      const { own: copy } = copyForTeacher(state, teacher, request.id)
      state.change('studentHomework', copy, { comment: checkComment(request.evaluate) })
    },
    getPhrasesList: teacher => ({
      list: state.phrases.filter(phrase => phrase.teacher_id === teacher.id).map(({ id, content }) => ({ id, content })),
    }),
    savePhrases(teacher, request) {
      state.add('phrases', { id: newId(state), teacher_id: teacher.id, content: checkComment(request.content) })
    },
    delPhrases(teacher, request) {
      const phraseId = id(request.id)
      state.remove('phrases', state.phrases.find(phrase => phrase.id === phraseId && phrase.teacher_id === teacher.id) ?? refuse('找不到该评语，请刷新后重试'))
    },
  } satisfies Partial<TeacherHandlers>
}
