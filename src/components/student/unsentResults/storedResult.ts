/** Data type and rules of unsent results. Nothing here accesses the storage or the service. */
import type { StudentSubHomework } from '@/config/service'
import type { CalcStatisticalRow } from '@/utils/practice/judge'
import { isEqual } from 'es-toolkit'
import { ServiceError } from '@/utils/request'

/** Either a task of a homework, or a sub-stage of the stage challenge (闯关). */
export type ResultTarget = { homework: number, task: number } | { stage: number, subStage: number }

/** The result of a homework task or a sub-stage. It is stored on the device until the service has received it. */
export interface StoredResult {
  /** Unique id. The service also gets this id, so that it counts a result only once. */
  id: string
  /** The child's account. The result is submitted only while this child is signed in. */
  account: string
  /** Name of the exercise, for messages to the child. */
  title: string
  target: ResultTarget
  /** The results of the drills. A homework task has one drill, a sub-stage can have several. */
  drills: CalcStatisticalRow[]
  /** Time at which the attempt ended, as a timestamp of `getServiceTime` in ms. */
  ended: number
  /** Id of the device. */
  device: string
  /**
   * Consecutive number on this device. The service sorts results by this number, because the device's clock can change,
   * and requests can arrive in a different order.
   */
  number: number
  /**
   * Time at which this result was last sent, as a timestamp of `getServiceTime` in ms. Missing if it was never sent.
   * The service may have received the result, although no reply has confirmed it.
   */
  tried?: number
  /** Only for a sub-stage: how many attempts with the same number of stars the service had before this one was sent. */
  earlierRuns?: number
}

const isId = (value: unknown) => Number.isInteger(value)
const isNonNegativeNumber = (value: unknown) => Number.isFinite(value) && Number(value) >= 0

function isValid({ id, account, title, target, drills, ended }: StoredResult) {
  return [id, account, title].every(text => typeof text === 'string') && isNonNegativeNumber(ended)
    && ('stage' in target ? isId(target.stage) && isId(target.subStage) : isId(target.homework) && isId(target.task))
    && drills.length > 0 && drills.every(drill => isNonNegativeNumber(drill.duration) && isNonNegativeNumber(drill.correct_count) && isNonNegativeNumber(drill.incorrect_count)
      && Array.isArray(drill.student_homework_content.userAnswers))
}

/** Parses a stored result. Returns undefined if the text is missing, corrupt or not a result. */
export function parseStoredResult(text: string | null): StoredResult | undefined {
  try {
    const result = JSON.parse(text ?? '')
    return isValid(result) ? result : undefined
  }
  catch {}
}

/**
 * Returns the name under which a result is stored. All attempts at a homework task have the same name: only the latest
 * counts, so it replaces the others. Attempts at a sub-stage have different names, because the best attempt counts.
 */
export function getResultStorageName({ id, account, target }: Pick<StoredResult, 'id' | 'account' | 'target'>): string {
  return 'stage' in target ? `stage-${id}` : `task-${target.homework}-${target.task}-${account}`
}

/** Results with the same group id are submitted together: all tasks of a homework, or a single sub-stage result. */
export const getSubmissionGroupId = ({ id, target }: StoredResult): string => 'stage' in target ? `stage-${id}` : `homework-${target.homework}`

/**
 * Returns whether the service already has this result: the latest submission of the task must have the same answers,
 * duration and number of right answers. Always false for a sub-stage.
 */
export function isAlreadySubmitted({ target, drills: [drill] }: StoredResult, submissionsOnService: readonly StudentSubHomework[]): boolean {
  const latestSubmission = 'task' in target && submissionsOnService.filter(submission => Number(submission.sub_homework_id) === target.task).at(-1)
  return !!latestSubmission && Number(latestSubmission.duration) === drill!.duration && Number(latestSubmission.correct_count) === drill!.correct_count
    && isEqual(latestSubmission.student_homework_content.userAnswers, drill!.student_homework_content.userAnswers)
}

/**
 * Returns whether a submission failed because no reply has arrived, or because the session has expired. Otherwise the
 * service has rejected the result, or the result has caused an error in this program.
 */
export function isServiceUnreachable(error: unknown): boolean {
  return error instanceof ServiceError && !error.isRejected
}
