import type { ChangeCheck } from '@/utils/changeSender'
import { onDeactivated } from 'vue'
import { useStore } from '@/store'
import { isPartOfBackgroundWork } from '@/utils/backgroundWork'
import { ChangeSender, storedUnconfirmedChanges } from '@/utils/changeSender'
import { cancelNavigation, layers, pushLayer } from '@/utils/layers'
import { Lifetime } from '@/utils/lifetime'
import { toast } from '@/utils/notice'
import { showRequestError } from '@/utils/request'
import { ignoreSecondTapOfDoubleTap } from '@/utils/taps'
import { useLifetime } from './useLifetime'

/** An async task, usually a request. `life` ends when the user cancels the task or leaves the screen. */
type Work = (life: Lifetime) => Promise<unknown>

type RunOneRequestAtATime = (work: Work, options?: GuardOptions) => Promise<boolean>

interface GuardOptions {
  /** Message for a failure, or a function that creates it. Not shown if the service has already given a reason. */
  errorMessage?: string | ((error: Error) => string)
  successMessage?: string
  /** If false, no loading overlay is shown, so the screen stays usable. True by default. */
  hasOverlay?: boolean
  /** For changes that must not be made twice. If the service's reply is lost, checks whether the change was made. */
  changeCheck?: ChangeCheck
  /**
   * If true, the back button cancels the work while a view or dialog is open. If none is open, the back button leaves
   * the screen as usual. Use this only for requests that read data.
   */
  isCancellable?: boolean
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
export function useGuard(): RunOneRequestAtATime {
  const store = useStore()
  const life = useLifetime()
  const changeSender = new ChangeSender(storedUnconfirmedChanges)
  let workLife: Lifetime | undefined
  let overlayLife: Lifetime | undefined
  // If this screen is kept alive in the background, its overlay must not block the next screen.
  onDeactivated(() => overlayLife?.end())

  async function run(work: Work, { errorMessage, successMessage, hasOverlay = true, changeCheck, isCancellable }: GuardOptions) {
    const currentLife = workLife = new Lifetime(life)
    const cancelled = new Promise<false>(resolve => currentLife.onEnd(() => resolve(false)))
    if (hasOverlay) {
      cancelNavigation()
      overlayLife = new Lifetime(currentLife)
      overlayLife.onEnd(store.showLoadingOverlay())
      if (layers.length || changeCheck)
        overlayLife.onEnd(pushLayer({ onBackButton: () => isCancellable && currentLife.end() }))
    }

    async function runAndShowResult(): Promise<boolean> {
      try {
        const isDone = await (changeCheck ? changeSender.sendOnce(() => work(currentLife), changeCheck) : work(currentLife).then(() => true))
        if (!isDone && !currentLife.hasEnded)
          toast('error', '没有收到回复，可能已经成功，请先确认')
        else if (successMessage && !currentLife.hasEnded)
          toast('success', successMessage)
        return !!isDone
      }
      catch (error) {
        if (errorMessage && !currentLife.hasEnded)
          showRequestError(error, typeof errorMessage === 'string' ? errorMessage : errorMessage(error as Error))
        return false
      }
    }
    const hasSucceeded = await Promise.race([runAndShowResult(), cancelled])
    currentLife.end()
    return hasSucceeded
  }

  return async (work, options = {}) => {
    // Background work needs no overlay, and must not block the user's own requests.
    if (isPartOfBackgroundWork())
      return life.unlessEnded(work(new Lifetime(life)).then(() => true, () => false))
    if (workLife && !workLife.hasEnded)
      return false
    ignoreSecondTapOfDoubleTap()
    return life.unlessEnded(run(work, options))
  }
}
