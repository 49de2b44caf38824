/** How far a student has come in the stage challenge. */
import type { SubThrough, ThroughStage } from '@/config/service'

function runsOf({ studentThrough }: ThroughStage, { id, through_id }: SubThrough) {
  return studentThrough.filter(run => run.through_id === through_id && run.sub_through_id === id)
}

/** The most stars that a sub-stage has earned. */
export const bestStar = (stage: ThroughStage, sub: SubThrough) => Math.max(0, ...runsOf(stage, sub).map(({ star }) => star))

/** How many sub-stages have a result, with or without stars. */
export const doneCount = (stage: ThroughStage) => stage.subThrough.filter(sub => runsOf(stage, sub).length).length

export const isComplete = (stage: ThroughStage) => doneCount(stage) === stage.subThroughCount

/** The stages that the progress bar counts. It also knows results on sub-stages that are no longer there. */
export function progress(stages: readonly ThroughStage[]) {
  return stages.filter(({ studentThrough, subThroughCount }) => new Set(studentThrough.map(run => run.sub_through_id)).size === subThroughCount).length
}

/** A stage opens once everything before it was tried. */
export const isStageLocked = (stages: readonly ThroughStage[], at: number) => at > 0 && !isComplete(stages[at - 1]!)

/** A sub-stage opens once the one before it has earned a star. */
export const isSubStageLocked = (stage: ThroughStage, at: number) => at > 0 && !bestStar(stage, stage.subThrough[at - 1]!)
