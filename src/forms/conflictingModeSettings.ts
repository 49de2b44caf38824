/** Resets the training mode settings that can't be combined with the setting that the user has just changed. */
import type { FieldPath } from './fieldTypes'
import type { DisturbMode, FlashOptions } from '@/config/drills'
import type { TrainingModeSettings } from '@/config/trainingModes'

type ModeSettingPath = FieldPath<TrainingModeSettings>

const isStrongDistraction = (disturb: DisturbMode) => disturb !== 'none' && disturb !== 'number'

export function resetConflictingSettings(
  { watchHeartCal, listenHeartCal, lightningCal, marathon }: TrainingModeSettings,
  changed: ModeSettingPath,
  { isFromService, isTeacher }: { isFromService: boolean, isTeacher: boolean },
): void {
  // Operands can be shown as beads only if the question scrolls up ("column"). Exception: in 看心算, questions from the
  // service can show beads, but never scroll.
  if (changed === 'watchHeartCal.imagestrokes' && watchHeartCal.imagestrokes > 0)
    watchHeartCal.rollupdirect = isFromService ? 'default' : 'column'
  if (changed === 'watchHeartCal.rollupdirect' && watchHeartCal.rollupdirect !== 'column')
    watchHeartCal.imagestrokes = 0
  // Exception: for questions from the service, a teacher who changes the direction back finds the same number again.
  if (changed === 'marathon.rollupdirect' && marathon.rollupdirect !== 'column' && !(isFromService && isTeacher))
    marathon.imagestrokes = 0

  if (changed === 'listenHeartCal.showImage' && listenHeartCal.showImage && !isTeacher)
    listenHeartCal.isHideQuestion = false

  Object.assign(lightningCal, findFlashCorrections(lightningCal, changed))
}

/** Returns new values for the settings of 闪电算 that can't be combined with the changed setting. */
function findFlashCorrections({ twins, imagestrokes, showImage, disturb }: FlashOptions, changed: ModeSettingPath): Partial<FlashOptions> {
  const withoutStrongDistraction = isStrongDistraction(disturb) ? 'number' : disturb
  if (changed === 'lightningCal.twins' && twins)
    return { imagestrokes: 0, disturb: withoutStrongDistraction }
  if (changed === 'lightningCal.imagestrokes' && imagestrokes > 0)
    return { twins: false, disturb: withoutStrongDistraction }
  if (changed === 'lightningCal.showImage' && showImage)
    return { imagestrokes: 0, disturb: 'none' }
  if (changed === 'lightningCal.disturb' && isStrongDistraction(disturb))
    return { imagestrokes: 0, showImage: false }
  return {}
}
