/** Handlers for a teacher's comments on homework, and for the phrases that the teacher saves to use in comments. */
import type { Database } from './database'
import type { TeacherHandlers } from './handlerTypes'
import { findStudentHomeworkForTeacher } from './homework'
import { createId } from './ids'
import { rejectRequest, validateId, validateText } from './validation'

/**
 * Comments and saved phrases share this limit, so a phrase that could be saved is also short
 * enough to be submitted as a comment.
 */
const checkComment = (value: unknown) => validateText(value, '请输入评语，最多100个字', 100)

export function createHomeworkCommentHandlers(database: Database) {
  return {
    submitComment(teacher, request) {
      // The comment is stored in the row of this one student, not in the homework that was set,
      // and replaces an earlier comment there.
      const { copy } = findStudentHomeworkForTeacher(database, teacher, request.id)
      database.update('studentHomework', copy.id, { comment: checkComment(request.evaluate) })
    },
    getPhrasesList: teacher => ({
      list: database.selectAll('SELECT id, content FROM phrases WHERE teacher_id = :teacher_id ORDER BY id', { teacher_id: teacher.id }),
    }),
    savePhrases(teacher, request) {
      database.insert('phrases', { id: createId(database), teacher_id: teacher.id, content: checkComment(request.content) })
    },
    delPhrases(teacher, request) {
      // Both conditions are in the DELETE itself, so a phrase of another teacher matches no row.
      // It is then rejected just like an unknown ID.
      const isDeleted = database.run('DELETE FROM phrases WHERE id = :id AND teacher_id = :teacher_id', { id: validateId(request.id), teacher_id: teacher.id })
      if (!isDeleted)
        rejectRequest('找不到该评语，请刷新后重试')
    },
  } satisfies Partial<TeacherHandlers>
}
