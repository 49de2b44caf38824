/** What a student sees of the tasks of a homework, and what was done of them. */
import type { CalcCfg, CalcOptionsRow, TaskRow } from '@/config/exercise'
import type { StudentSubHomework, SubHomework } from '@/config/service'
import { serviceModes, trainingModes } from '@/config/trainingModes'
import { displayName } from '../questions/labels'
import { storedQa } from '../questions/streams'

/** The child's runs of the tasks stand oldest first. */
export interface Answered { subHomework: SubHomework[], studentSubHomework: StudentSubHomework[] }

/** The run that counts: a student may do a task again and again. */
export function latestSubmission({ studentSubHomework }: Pick<Answered, 'studentSubHomework'>, { id }: SubHomework): StudentSubHomework | undefined {
  return studentSubHomework.filter(run => String(run.sub_homework_id) === String(id)).at(-1)
}

/**
 * The drill of a task with the questions that everybody got; an oral task has none. A task may have been kept before a
 * list or a choice was there: it gets the empty list, and what the choice begins with.
 */
export function drillOf({ homework_content: task }: { homework_content: TaskRow }): CalcOptionsRow | undefined {
  if (task.mode === 'kszy')
    return
  const { exercise, title, data } = task
  const way = trainingModes.find(({ calcType }) => calcType === data.calcType)
  const options = way ? { ...serviceModes()[way.block], ...data.options } : data.options
  return { qa: storedQa(exercise), title, data: { ...data, options } as CalcCfg }
}

export function kindOf({ homework_content: task }: SubHomework): string {
  return task.mode === 'kszy' ? '口述作业' : displayName(task.data)
}
