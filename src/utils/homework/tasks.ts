/** What a student sees of the tasks of a homework, and what was done of them. */
import type { CalcOptionsRow } from '@/config/exercise'
import type { StudentSubHomework, SubHomework } from '@/config/service'
import { displayName } from '../questions/labels'

/** The child's runs of the tasks stand oldest first. */
export interface Answered { subHomework: SubHomework[], studentSubHomework: StudentSubHomework[] }

/** The run that counts: a student may do a task again and again. */
export function latestSubmission({ studentSubHomework }: Pick<Answered, 'studentSubHomework'>, { id }: SubHomework): StudentSubHomework | undefined {
  return studentSubHomework.findLast(run => String(run.sub_homework_id) === String(id))
}

/** The drill of a task with the questions that everybody got; an oral task has none. */
export function drillOf({ homework_content: task }: SubHomework): CalcOptionsRow | undefined {
  return task.mode === 'kszy' ? undefined : { qa: task.exercise, title: task.title, data: task.data }
}

export function kindOf({ homework_content: task }: SubHomework): string {
  return task.mode === 'kszy' ? '口述作业' : displayName(task.data)
}
