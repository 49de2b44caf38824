/** The tasks that a teacher has published before, kept to be set again. */
import type { TeacherHandlers } from './handlers'
import type { Account, State } from './state'
import { id, page, refuse, taskRow, text } from './check'
import { fresh, newId } from './state'

export function tasks(state: State) {
  const own = (teacher: Account, sent: unknown) => {
    const wanted = id(sent)
    return state.tasks.find(task => task.id === wanted && task.teacher_id === teacher.id) ?? refuse('找不到该记录，请刷新后重试')
  }
  return {
    userTaskList(who, sent) {
      const newestFirst = state.tasks.filter(task => task.teacher_id === who.id).reverse()
      return { list: page(newestFirst.map(({ id, is_lock, teacher_id, content }) => ({ id, is_lock, user_id: teacher_id, content })), sent) }
    },
    userTaskSave(who, sent) {
      const content = taskRow(sent.content)
      state.add('tasks', { ...fresh.tasks(), id: newId(state), teacher_id: who.id, content })
    },
    lockTask(who, sent) {
      const task = own(who, sent.id)
      state.change('tasks', task, { is_lock: task.is_lock ? 0 : 1 })
    },
    userTaskUpdate(who, sent) {
      const task = own(who, sent.id)
      state.change('tasks', task, { content: { ...task.content, title: text(sent.title, '标题不能为空，最多15个字', 15) } })
    },
    userTaskDelete(who, sent) {
      state.remove('tasks', own(who, sent.id))
    },
  } satisfies Partial<TeacherHandlers>
}
