/** What a teacher writes under a student's work, and the phrases kept for it. */
import type { TeacherHandlers } from './handlers'
import type { State } from './state'
import { id, refuse, text } from './check'
import { copyForTeacher } from './homework'
import { newId } from './state'

const remark = (value: unknown) => text(value, '请输入评语，最多100个字', 100)

export function comments(state: State) {
  return {
    submitComment(who, sent) {
      const { own } = copyForTeacher(state, who, sent.id)
      state.change('studentHomework', own, { comment: remark(sent.evaluate) })
    },
    getPhrasesList: who => ({
      list: state.phrases.filter(phrase => phrase.teacher_id === who.id).map(({ id, content }) => ({ id, content })),
    }),
    savePhrases(who, sent) {
      state.add('phrases', { id: newId(state), teacher_id: who.id, content: remark(sent.content) })
    },
    delPhrases(who, sent) {
      const wanted = id(sent.id)
      state.remove('phrases', state.phrases.find(phrase => phrase.id === wanted && phrase.teacher_id === who.id) ?? refuse('找不到该评语，请刷新后重试'))
    },
  } satisfies Partial<TeacherHandlers>
}
