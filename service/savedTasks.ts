/** Handlers for saved tasks: the tasks of earlier homework, which the teacher can use again in a new homework. */
import type { Database } from './database'
import type { TeacherHandlers } from './handlerTypes'
import type { Account } from './schema'
import type { TaskRow } from '@/config/exercise'
import { createId } from './ids'
import { selectRequestedPage } from './pages'
import { rejectRequest, validateId, validateTask, validateText } from './validation'

interface SavedTask { id: number, is_lock: 0 | 1, content: TaskRow }

export function createSavedTaskHandlers(database: Database) {
  const findOwnTask = (teacher: Account, uncheckedId: unknown) =>
    database.selectFirst<SavedTask>('SELECT * FROM tasks WHERE id = :id AND teacher_id = :teacher_id', { id: validateId(uncheckedId), teacher_id: teacher.id })
    ?? rejectRequest('找不到该记录，请刷新后重试')
  return {
    userTaskList: (teacher, request) => ({
      list: selectRequestedPage(database, request, 'SELECT id, is_lock, teacher_id AS user_id, content FROM tasks WHERE teacher_id = :teacher_id ORDER BY id DESC', { teacher_id: teacher.id }),
    }),
    userTaskSave(teacher, request) {
      const content = validateTask(request.content)
      database.insert('tasks', { id: createId(database), teacher_id: teacher.id, content })
    },
    lockTask(teacher, request) {
      const task = findOwnTask(teacher, request.id)
      database.update('tasks', task.id, { is_lock: task.is_lock ? 0 : 1 })
    },
    userTaskUpdate(teacher, request) {
      const { id, content } = findOwnTask(teacher, request.id)
      database.update('tasks', id, { content: { ...content, title: validateText(request.title, '标题不能为空，最多15个字', 15) } })
    },
    userTaskDelete(teacher, request) {
      database.run('DELETE FROM tasks WHERE id = :id', { id: findOwnTask(teacher, request.id).id })
    },
  } satisfies Partial<TeacherHandlers>
}
