/** Handlers for saved tasks: the tasks of earlier homework, which the teacher can use again in a new homework. */
import type { TeacherHandlers } from './handlerTypes'
import type { Account, State } from './state'
import { createId, defaultFields } from './state'
import { getRequestedPage, rejectRequest, validateId, validateTask, validateText } from './validation'

export function createSavedTaskHandlers(state: State) {
  const findOwnTask = (teacher: Account, uncheckedId: unknown) => {
    const taskId = validateId(uncheckedId)
    return state.tasks.find(task => task.id === taskId && task.teacher_id === teacher.id) ?? rejectRequest('找不到该记录，请刷新后重试')
  }
  return {
    userTaskList(teacher, request) {
      const newestFirst = state.tasks.filter(task => task.teacher_id === teacher.id).reverse()
      return { list: getRequestedPage(newestFirst.map(({ id, is_lock, teacher_id, content }) => ({ id, is_lock, user_id: teacher_id, content })), request) }
    },
    userTaskSave(teacher, request) {
      const content = validateTask(request.content)
      state.add('tasks', { ...defaultFields.tasks(), id: createId(state), teacher_id: teacher.id, content })
    },
    lockTask(teacher, request) {
      const task = findOwnTask(teacher, request.id)
      state.change('tasks', task, { is_lock: task.is_lock ? 0 : 1 })
    },
    userTaskUpdate(teacher, request) {
      const task = findOwnTask(teacher, request.id)
      state.change('tasks', task, { content: { ...task.content, title: validateText(request.title, '标题不能为空，最多15个字', 15) } })
    },
    userTaskDelete(teacher, request) {
      state.remove('tasks', findOwnTask(teacher, request.id))
    },
  } satisfies Partial<TeacherHandlers>
}
