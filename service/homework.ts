/** Publishes and finds homework. The handlers are in `teacherHomework.ts` and `studentHomework.ts`. */
import type { Database } from './database'
import type { Account, Homework, StudentHomework, Submission, Tables } from './schema'
import type { TaskRow } from '@/config/exercise'
import type { SubHomework } from '@/config/service'
import { createIds } from './ids'
import { formatTimestamp } from './timestamps'
import { rejectRequest, validateId } from './validation'

/** A homework before its publication. `students` are the ids of the students who get it. */
export interface HomeworkToPublish extends Omit<Homework, 'id'> {
  students: number[]
  tasks: TaskRow[]
}

export interface PublishedHomework { start_time: string, subHomework: SubHomework[], copies: Tables['studentHomework'][] }

/** Publishes a homework. Each student gets a copy, which has the student's submissions and the teacher's comment. */
export function publishHomework(database: Database, { students: studentIds, tasks, ...settings }: HomeworkToPublish): PublishedHomework {
  const [id, ...otherIds] = createIds(database, 1 + tasks.length + studentIds.length) as [number, ...number[]]
  const subHomework = tasks.map((homework_content, index) => ({ id: otherIds[index]!, homework_content }))
  const copies = studentIds.map((student_id, index) => ({ id: otherIds[tasks.length + index]!, homework_id: id, student_id }))
  database.insert('homework', { id, ...settings })
  for (const task of subHomework)
    database.insert('subHomework', { ...task, homework_id: id })
  for (const copy of copies)
    database.insert('studentHomework', copy)
  return { start_time: settings.start_time, subHomework, copies }
}

/** Status codes of homework in requests and replies. */
export const homeworkStatus = { running: 1, notStarted: 2, expired: 3 } as const

/** SQL expression for the status of a homework. The parameter `:now` is the current time. */
export const statusExpression = `
  CASE
    WHEN homework.start_time > :now THEN ${homeworkStatus.notStarted}
    WHEN homework.end_time < :now THEN ${homeworkStatus.expired}
    ELSE ${homeworkStatus.running}
  END`

export const homeworkNotFoundMessage = '找不到该作业，请刷新后重试'

/** Finds a homework that this teacher has published and not withdrawn. Rejects the request if there is none. */
export function findHomeworkOfTeacher(database: Database, teacher: Account, uncheckedId: unknown): Homework & { status: number } {
  return database.selectFirst<Homework & { status: number }>(
    `SELECT *, ${statusExpression} AS status FROM homework WHERE id = :id AND teacher_id = :teacher_id AND NOT withdrawn`,
    { id: validateId(uncheckedId), teacher_id: teacher.id, now: formatTimestamp() },
  ) ?? rejectRequest(homeworkNotFoundMessage)
}

/** Finds a student's copy of a homework, and the homework. Rejects the request if this teacher has no such homework. */
export function findStudentHomeworkForTeacher(database: Database, teacher: Account, uncheckedId: unknown): { copy: StudentHomework, homework: Homework } {
  const copy = database.selectFirst<StudentHomework>('SELECT * FROM studentHomework WHERE id = :id', { id: validateId(uncheckedId) })
    ?? rejectRequest(homeworkNotFoundMessage)
  return { copy, homework: findHomeworkOfTeacher(database, teacher, copy.homework_id) }
}

/** Returns the tasks of a homework. */
export function getTasks(database: Database, homeworkId: number): SubHomework[] {
  return database.selectAll('SELECT id, homework_content FROM subHomework WHERE homework_id = :homeworkId ORDER BY id', { homeworkId })
}

/** Returns everything that a student has submitted for a homework. `copyId` is the id of the student's copy. */
export function getSubmissions(database: Database, copyId: number): Submission[] {
  return database.selectAll(`
    SELECT sub_homework_id, duration, correct_count, incorrect_count, student_homework_content, time, run_id, run_device, run_number
    FROM submissions WHERE student_homework_id = :copyId ORDER BY position
  `, { copyId })
}
