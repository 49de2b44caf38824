/** Calculates a student's progress in the stage challenge (闯关). Each stage consists of sub-stages. */
import type { SubThrough, ThroughStage } from '@/config/service'

function getAttempts({ studentThrough }: ThroughStage, { id, through_id }: SubThrough) {
  return studentThrough.filter(attempt => attempt.through_id === through_id && attempt.sub_through_id === id)
}

/** Returns the most stars that the student got in one attempt. Returns 0 without an attempt. */
export const getHighestStarCount = (stage: ThroughStage, subStage: SubThrough): number => Math.max(0, ...getAttempts(stage, subStage).map(({ star }) => star))

/** Counts the sub-stages that the student has tried, even if the student got no star. */
export const countTriedSubStages = (stage: ThroughStage): number => stage.subThrough.filter(subStage => getAttempts(stage, subStage).length).length

export const isStageComplete = (stage: ThroughStage): boolean => countTriedSubStages(stage) === stage.subThroughCount

/** Counts the complete stages for the progress bar. Attempts at sub-stages that no longer exist count too. */
export function countCompleteStages(stages: readonly ThroughStage[]): number {
  return stages.filter(({ studentThrough, subThroughCount }) => new Set(studentThrough.map(attempt => attempt.sub_through_id)).size === subThroughCount).length
}

/** A stage is unlocked when the student has tried every sub-stage of the previous stage. */
export const isStageLocked = (stages: readonly ThroughStage[], stageIndex: number): boolean => stageIndex > 0 && !isStageComplete(stages[stageIndex - 1]!)

/** A sub-stage is unlocked when the student has a star in the previous sub-stage. */
export const isSubStageLocked = (stage: ThroughStage, subStageIndex: number): boolean => subStageIndex > 0 && !getHighestStarCount(stage, stage.subThrough[subStageIndex - 1]!)
