/** Handlers for the tasks that a teacher has used before and can use again in a new homework. */
import type { TeacherHandlers } from './handlers'
import type { Account, State } from './state'
import { id, page, refuse, taskRow, text } from './check'
import { fresh, newId } from './state'

export function tasks(state: State) {
  const findOwnTask = (teacher: Account, uncheckedId: unknown) => {
    const taskId = id(uncheckedId)
    return state.tasks.find(task => task.id === taskId && task.teacher_id === teacher.id) ?? refuse('找不到该记录，请刷新后重试')
  }
  return {
    userTaskList(teacher, request) {
      const newestFirst = state.tasks.filter(task => task.teacher_id === teacher.id).reverse()
      return { list: page(newestFirst.map(({ id, is_lock, teacher_id, content }) => ({ id, is_lock, user_id: teacher_id, content })), request) }
    },
    userTaskSave(teacher, request) {
      const content = taskRow(request.content)
      state.add('tasks', { ...fresh.tasks(), id: newId(state), teacher_id: teacher.id, content })
    },
    lockTask(teacher, request) {
      const task = findOwnTask(teacher, request.id)
      state.change('tasks', task, { is_lock: task.is_lock ? 0 : 1 })
    },
    userTaskUpdate(teacher, request) {
      const task = findOwnTask(teacher, request.id)
      state.change('tasks', task, { content: { ...task.content, title: text(request.title, '标题不能为空，最多15个字', 15) } })
    },
    userTaskDelete(teacher, request) {
      state.remove('tasks', findOwnTask(teacher, request.id))
    },
  } satisfies Partial<TeacherHandlers>
}
