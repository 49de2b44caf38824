/** Publishes and finds homework. The handlers are in `teacherHomework.ts` and `studentHomework.ts`. */
import type { Account, Homework, State, StudentHomework } from './state'
import type { TaskRow } from '@/config/exercise'
import { createId, defaultFields } from './state'
import { formatTimestamp } from './timestamps'
import { rejectRequest, validateId } from './validation'

/** A homework before its publication. `students` are the ids of the students who get it. */
export interface HomeworkToPublish extends Pick<Homework, 'teacher_id' | 'classes_id' | 'title' | 'start_time' | 'end_time' | 'message_id'> {
  students: number[]
  tasks: TaskRow[]
}

/** Publishes a homework. Each student gets a copy, which stores the student's submissions and the teacher's comment. */
export function publishHomework(state: State, { students: studentIds, tasks, ...settings }: HomeworkToPublish): { homework: Homework, copies: StudentHomework[] } {
  const homework: Homework = {
    ...defaultFields.homework(),
    id: createId(state),
    ...settings,
    subHomework: tasks.map(homework_content => ({ id: createId(state), homework_content })),
  }
  state.add('homework', homework)
  const copies = studentIds.map((student_id): StudentHomework => ({ ...defaultFields.studentHomework(), id: createId(state), homework_id: homework.id, student_id }))
  state.add('studentHomework', ...copies)
  return { homework, copies }
}

/** Status codes of homework in requests and replies. */
export const homeworkStatus = { running: 1, notStarted: 2, expired: 3 } as const

export function getHomeworkStatus({ start_time, end_time }: Homework): number {
  const now = formatTimestamp()
  if (now < start_time)
    return homeworkStatus.notStarted
  if (now > end_time)
    return homeworkStatus.expired
  return homeworkStatus.running
}

export const homeworkNotFoundMessage = '找不到该作业，请刷新后重试'

/** Finds a homework that this teacher has published and not withdrawn. Rejects the request if there is none. */
export function findHomeworkOfTeacher(state: State, teacher: Account, uncheckedId: unknown): Homework {
  const homeworkId = validateId(uncheckedId)
  return state.homework.find(homework => homework.id === homeworkId && homework.teacher_id === teacher.id && !homework.withdrawn)
    ?? rejectRequest(homeworkNotFoundMessage)
}

/** Finds a student's copy of a homework, and the homework. Rejects the request if this teacher has no such homework. */
export function findStudentHomeworkForTeacher(state: State, teacher: Account, uncheckedId: unknown): { copy: StudentHomework, homework: Homework } {
  const copyId = validateId(uncheckedId)
  const copy = state.studentHomework.find(candidate => candidate.id === copyId) ?? rejectRequest(homeworkNotFoundMessage)
  return { copy, homework: findHomeworkOfTeacher(state, teacher, copy.homework_id) }
}
