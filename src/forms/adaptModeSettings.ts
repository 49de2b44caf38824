/** Functions with which the forms adapt the settings of the training modes to the questions. */
import type { TrainingModeSettings } from '@/config/trainingModes'

/** Sets the layout of written questions (horizontal or vertical) in all training modes. */
export function setLayoutInAllModes({ watchHeartCal, listenHeartCal, lightningCal, marathon, watchBeadCal }: TrainingModeSettings, layout: 'row' | 'column'): void {
  for (const settings of [watchHeartCal, listenHeartCal, lightningCal, marathon, watchBeadCal])
    settings.columnRow = layout
}

/**
 * Switches off what multiplication and division don't support: beads, and two questions at the same time. Questions
 * with staggered rows (错位) get the vertical layout, all others the horizontal layout.
 */
export function resetSettingsForMultiplicationOrDivision({ watchHeartCal, listenHeartCal, lightningCal, watchBeadCal }: TrainingModeSettings, isStaggered = false): void {
  Object.assign(lightningCal, { disturb: 'number', twins: false, imagestrokes: 0 })
  watchHeartCal.imagestrokes = 0
  for (const settings of [watchHeartCal, listenHeartCal, lightningCal, watchBeadCal])
    settings.columnRow = isStaggered ? 'column' : 'row'
}
