import { watch } from 'vue'
import { removedResultCount } from '@/components/student/unsentResults'
import { waitUntilNoDrillIsRunning } from '@/composables/avoidInterruptions'
import { useLifetime } from '@/composables/useLifetime'

/**
 * Calls `onNewSubmission` when results were submitted that the data of a screen doesn't contain yet. They may have been
 * submitted in the background or by another tab. Waits until the screen's own content is visible and the user isn't
 * busy, because the screen loads its data again then.
 *
 * Returns a function for a screen that loads its data for another reason. It returns whether there are new submissions.
 * `onNewSubmission` isn't called for them any more.
 */
export function useNewSubmissions(isScreenContentVisible: () => boolean, onNewSubmission?: () => unknown): () => boolean {
  const screenLife = useLifetime()
  /** If `removedResultCount` differs, there are new submissions, because submitted results are removed. */
  let lastKnownCount = removedResultCount.value

  function acknowledgeNewSubmissions(): boolean {
    const hasNewSubmissions = removedResultCount.value !== lastKnownCount
    lastKnownCount = removedResultCount.value
    return hasNewSubmissions
  }

  watch([removedResultCount, isScreenContentVisible], async () => {
    await screenLife.unlessEnded(waitUntilNoDrillIsRunning())
    if (isScreenContentVisible() && acknowledgeNewSubmissions())
      onNewSubmission?.()
  })

  return acknowledgeNewSubmissions
}
