import type { Trace } from '@/utils/changes'
import { onDeactivated } from 'vue'
import { useStore } from '@/store'
import { Changes, keptDoubts } from '@/utils/changes'
import { lay, layers, stay } from '@/utils/layers'
import { Lifetime } from '@/utils/lifetime'
import { toast } from '@/utils/notice'
import { tellFailure } from '@/utils/request'
import { onlyOnce } from '@/utils/taps'
import { isUnasked } from '@/utils/unasked'
import { useLifetime } from './useLifetime'

/** An async task, usually a request. `life` ends when the user cancels the task or leaves the screen. */
type Work = (life: Lifetime) => Promise<unknown>

interface GuardOptions {
  /** Message for a failure, or a function that creates it. Not shown if the service has sent its own message. */
  fail?: string | ((error: Error) => string)
  /** Message after success. */
  done?: string
  /** If false, no loading overlay is shown, so the screen stays usable. Default: true. */
  overlay?: boolean
  /** Needed if a change must not be made twice. Checks whether it was made when the service's reply is lost. */
  trace?: Trace
  /** If true, the back button cancels the work. Use it only for requests that read data. */
  recallable?: boolean
}

/**
 * Lets a screen run only one request at a time. Returns a function that runs `work` behind a loading overlay and
 * returns whether it has succeeded. While an earlier request is running, the function returns false immediately.
 *
 * While the overlay is visible, the back button can't close the views below it. If `changeCheck` is set, the back
 * button can't leave the screen either. After the screen is unmounted, the promise never resolves. So the code after
 * `await` doesn't have to check whether the screen is still open:
 *
 *     const guard = useGuard()
 *     if (await guard(() => store.logout(), { errorMessage: '退出失败，请稍后再试！' }))
 *       router.replace({ name: 'login' })
 */
export function useGuard(): (work: Work, options?: GuardOptions) => Promise<boolean> {
  const store = useStore()
  const life = useLifetime()
  const changes = new Changes(keptDoubts)
  let workLife: Lifetime | undefined
  let overlayLife: Lifetime | undefined
  // If this screen is kept alive in the background, its overlay must not block the next screen.
  onDeactivated(() => overlayLife?.end())

  async function run(work: Work, { fail: errorMessage, done: successMessage, overlay: hasOverlay = true, trace: changeCheck, recallable: isCancellable }: GuardOptions) {
    const currentLife = workLife = new Lifetime(life)
    const cancelled = new Promise<false>(resolve => currentLife.own(() => resolve(false)))
    if (hasOverlay) {
      stay()
      overlayLife = new Lifetime(currentLife)
      overlayLife.own(store.cover())
      if (layers.length || changeCheck)
        overlayLife.own(lay({ back: () => isCancellable && currentLife.end() }))
    }

    async function runAndShowResult(): Promise<boolean> {
      try {
        const isDone = await (changeCheck ? changes.make(() => work(currentLife), changeCheck) : work(currentLife).then(() => true))
        if (!isDone && !currentLife.ended)
          toast('error', '没有收到回复，可能已经成功，请先确认')
        else if (successMessage && !currentLife.ended)
          toast('success', successMessage)
        return !!isDone
      }
      catch (error) {
        if (errorMessage && !currentLife.ended)
          tellFailure(error, typeof errorMessage === 'string' ? errorMessage : errorMessage(error as Error))
        return false
      }
    }
    const hasSucceeded = await Promise.race([runAndShowResult(), cancelled])
    currentLife.end()
    return hasSucceeded
  }

  return async (work, options = {}) => {
    // Background work needs no overlay, and must not block the user's own requests.
    if (isUnasked())
      return life.of(work(new Lifetime(life)).then(() => true, () => false))
    if (workLife && !workLife.ended)
      return false
    onlyOnce()
    return life.of(run(work, options))
  }
}
