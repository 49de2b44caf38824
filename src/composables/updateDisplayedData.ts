import { nextTick } from 'vue'
import { ignoreTapsAfterChanges } from '@/utils/taps'

/**
 * Calls `update`, which changes displayed data. If `isInBackground` is true and elements are added or removed, taps are
 * then ignored for a moment, because they were meant for the old elements.
 */
export function updateDisplayedData(update: () => void, isInBackground: boolean): void {
  const ignoreTapsIfChanged = isInBackground ? ignoreTapsAfterChanges() : undefined
  update()
  if (ignoreTapsIfChanged)
    void nextTick(ignoreTapsIfChanged)
}
