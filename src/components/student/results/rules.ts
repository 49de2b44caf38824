/** What is known of results that wait, without a device and without a service. */
import type { StudentSubHomework } from '@/config/service'
import type { CalcStatisticalRow } from '@/utils/practice/judge'
import { isEqual } from 'es-toolkit'
import { Refusal } from '@/utils/request'

/** A task of the child's homework, or a step of a stage. */
export type Target = { homework: number, task: number } | { stage: number, subStage: number }

/** The result of one run, as it lies on the device until the service has taken it. */
export interface Result {
  /** Tells it from every other, here and at the service. */
  id: string
  /** Whose it is: nobody else hands it in. */
  account: string
  /** For what is said about it later. */
  title: string
  target: Target
  /** A task has one drill, a step of a stage has several. */
  drills: CalcStatisticalRow[]
  /** When the run ended, as the device knew it then. */
  ended: number
  /** The device, and which of its runs it is: a clock may be set, and one request overtake another. */
  device: string
  number: number
  /** When it was last sent. It may have arrived: only the reply may have got lost. */
  tried?: number
  /** The runs of a stage with as many stars that were there before. */
  earlierRuns?: number
}

const isId = (value: unknown) => Number.isInteger(value)
const isFigure = (value: unknown) => Number.isFinite(value) && Number(value) >= 0

function isSound({ id, account, title, target, drills, ended }: Result) {
  return [id, account, title].every(text => typeof text === 'string') && isFigure(ended)
    && ('stage' in target ? isId(target.stage) && isId(target.subStage) : isId(target.homework) && isId(target.task))
    && drills.length > 0 && drills.every(drill => isFigure(drill.duration) && isFigure(drill.correct_count) && isFigure(drill.incorrect_count)
      && Array.isArray(drill.student_homework_content.userAnswers))
}

/** Nothing where a text is damaged, or something else. */
export function read(text: string | null): Result | undefined {
  try {
    const result = JSON.parse(text ?? '')
    return isSound(result) ? result : undefined
  }
  catch {}
}

/**
 * Where a result lies. Of a task the latest run counts, and takes the place of the one before. Of a stage every run does,
 * since the best one earns the stars.
 */
export function placeOf({ id, account, target }: Pick<Result, 'id' | 'account' | 'target'>) {
  return 'stage' in target ? `stage-${id}` : `task-${target.homework}-${target.task}-${account}`
}

/** What is handed in together: tasks of one homework, or one run of a stage. */
export const lotOf = ({ id, target }: Result) => 'stage' in target ? `stage-${id}` : `homework-${target.homework}`

/** Whether the service already holds just this run, as the latest of its task. */
export function isThere({ target, drills: [drill] }: Result, runs: readonly StudentSubHomework[]) {
  const run = 'task' in target && runs.filter(run => Number(run.sub_homework_id) === target.task).at(-1)
  return !!run && Number(run.duration) === drill!.duration && Number(run.correct_count) === drill!.correct_count
    && isEqual(run.student_homework_content.userAnswers, drill!.student_homework_content.userAnswers)
}

/**
 * What a failure says. Without a line nothing else would arrive now either. Otherwise it is about this result alone, and
 * may only mean that the service is busy; what it no longer lists takes no result any more.
 */
export function meaning(failure: unknown, isListed?: boolean): 'unreachable' | 'refused' | 'gone' {
  if (failure instanceof Refusal && !failure.refused)
    return 'unreachable'
  return isListed === false ? 'gone' : 'refused'
}
