/** Finds the drill, the name and the latest submission of a homework task, and the voice of the homework. */
import type { CalcCfg, CalcOptionsRow, SpeechEngine, TaskRow } from '@/config/exercise'
import type { StudentSubHomework, SubHomework } from '@/config/service'
import { createServiceModeSettings, trainingModes } from '@/config/trainingModes'
import { getDrillName } from '../questions/displayNames'
import { restoreStoredQuestionSet } from '../questions/questionSets'

/** The tasks of a homework, and a student's submissions for these tasks. The oldest submission is first. */
export interface HomeworkWithSubmissions { subHomework: SubHomework[], studentSubHomework: StudentSubHomework[] }

type Submissions = Pick<HomeworkWithSubmissions, 'studentSubHomework'>

/** Returns all submissions of a task, the oldest first. */
export const getSubmissions = ({ studentSubHomework }: Submissions, { id }: SubHomework): StudentSubHomework[] => studentSubHomework.filter(submission => String(submission.sub_homework_id) === String(id))

/** Returns the latest submission of a task. A student can submit a task several times, but only the latest counts. */
export const getLatestSubmission = (homework: Submissions, task: SubHomework): StudentSubHomework | undefined => getSubmissions(homework, task).at(-1)

/** Returns a copy of a stored drill, with default values for options that it lacks because they were added later. */
export function addMissingOptions(drillConfig: CalcCfg): CalcCfg {
  const trainingMode = trainingModes.find(({ calcType }) => calcType === drillConfig.calcType)
  const options = trainingMode ? { ...createServiceModeSettings()[trainingMode.block], ...drillConfig.options } : drillConfig.options
  return { ...drillConfig, options } as CalcCfg
}

/**
 * Returns the drill of a task with its questions, or undefined for an oral task. Old stored tasks can lack some lists
 * or options. They get empty lists and the default options.
 */
export function getDrillOfTask({ homework_content: task }: { homework_content: TaskRow }): CalcOptionsRow | undefined {
  if (task.mode === 'kszy')
    return
  const { exercise, title, data } = task
  return { qa: restoreStoredQuestionSet(exercise), title, data: addMissingOptions(data) }
}

/** Returns the name of the drill, such as "看心算", or "口述作业" for an oral task. */
export function getTaskTypeName({ homework_content: task }: SubHomework): string {
  return task.mode === 'kszy' ? '口述作业' : getDrillName(task.data)
}

/** Returns the voice that reads all tasks of a homework aloud, or an empty string for the default voice. */
export function getSpeechEngine({ subHomework }: Pick<HomeworkWithSubmissions, 'subHomework'>): SpeechEngine | '' {
  return subHomework[0]!.homework_content.sound ?? ''
}
