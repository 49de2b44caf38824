/** What forms do to the settings of the ways of asking. */
import type { ModeCfgParams } from '@/config/trainingModes'

/** How written questions are laid out, whichever way they are asked. */
export function layOut({ watchHeartCal, listenHeartCal, lightningCal, marathon, watchBeadCal }: ModeCfgParams, layout: 'row' | 'column') {
  for (const block of [watchHeartCal, listenHeartCal, lightningCal, marathon, watchBeadCal])
    block.columnRow = layout
}

/** Products and quotients: no beads, no second question beside the first; staggered rows stand one below the other. */
export function arrangeWhole({ watchHeartCal, listenHeartCal, lightningCal, watchBeadCal }: ModeCfgParams, staggered = false) {
  Object.assign(lightningCal, { disturb: 'number', twins: false, imagestrokes: 0 })
  watchHeartCal.imagestrokes = 0
  for (const block of [watchHeartCal, listenHeartCal, lightningCal, watchBeadCal])
    block.columnRow = staggered ? 'column' : 'row'
}
