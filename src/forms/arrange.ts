/** What forms do to the settings of the ways of asking. */
import type { ModeCfgParams } from '@/config/trainingModes'

/** Products and quotients: no beads, no second question beside the first; staggered rows stand one below the other. */
export function arrangeWhole({ watchHeartCal, listenHeartCal, lightningCal, watchBeadCal }: ModeCfgParams, staggered = false) {
  Object.assign(lightningCal, { disturb: 'number', twins: false, imagestrokes: 0 })
  watchHeartCal.imagestrokes = 0
  for (const block of [watchHeartCal, listenHeartCal, lightningCal, watchBeadCal])
    block.columnRow = staggered ? 'column' : 'row'
}
