import type { StoredAttempt } from '@/components/student/unsentResults'
import { watch } from 'vue'
import { useStore } from '@/store'
import { Lifetime } from '@/utils/lifetime'
import { toast } from '@/utils/notice'

/** What the submission changes on the result screen. */
interface SubmissionProgress {
  /** Total duration of earlier attempts at the same tasks, in seconds. 0 until the service has returned them. */
  earlierSeconds: number
  /** Submits the result again. Only set after a failed submission. */
  retrySubmission?: () => void
}

/**
 * Submits the displayed result. After a failure, waits until the student taps the retry button, or until the result was
 * submitted in the background. Returns whether every task of the homework has a result then.
 *
 * If the student leaves the attempt, `attemptLife` ends, and the returned promise never resolves.
 */
export async function submitUntilDone(storedAttempt: StoredAttempt, attemptLife: Lifetime, showProgress: (progress: SubmissionProgress) => void): Promise<boolean> {
  const store = useStore()
  let earlierSeconds = 0
  while (true) {
    /** Ends when this submission has succeeded or failed, or when the student leaves the attempt. */
    const submissionLife = new Lifetime(attemptLife)
    if (storedAttempt.isUnsent)
      submissionLife.onEnd(store.showLoadingOverlay())
    const isHomeworkComplete = await attemptLife.unlessEnded(storedAttempt.submit((seconds) => {
      earlierSeconds = seconds
      // A late reply must neither remove the retry button nor show the result again after the student has left.
      if (!submissionLife.hasEnded)
        showProgress({ earlierSeconds })
    }))
    submissionLife.end()
    if (!storedAttempt.isUnsent)
      return isHomeworkComplete

    if (store.token)
      toast('error', '提交用户数据失败!')
    else
      toast('warning', '重新登录后，成绩会自动提交')
    await attemptLife.unlessEnded(new Promise<void>((retrySubmission) => {
      showProgress({ earlierSeconds, retrySubmission })
      attemptLife.onEnd(watch(() => storedAttempt.isUnsent, () => retrySubmission(), { once: true }))
    }))
  }
}
