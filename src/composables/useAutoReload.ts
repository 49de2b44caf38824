/**
 * Keeps the data on the visible screens complete and up to date. Failed requests are repeated after a delay. Missing and
 * outdated data is also reloaded when the device is online again, when the page or screen becomes visible, when a
 * new day begins, and when the user taps the selected entry of the side menu.
 */
import type { Ref } from 'vue'
import { onActivated, onDeactivated, ref } from 'vue'
import { isPartOfBackgroundWork, runInBackground } from '@/utils/backgroundWork'
import { getToday } from '@/utils/period'
import { hasRefusedSignIn } from '@/utils/request'
import { waitBeforeRetry } from '@/utils/retry'
import { getServiceTime } from '@/utils/serviceTime'
import { waitUntilNoDrillIsRunning } from './avoidInterruptions'
import { useLifetime } from './useLifetime'

/** The reload functions of all visible screens. */
const reloadFunctions = new Set<(isRequestedByUser?: boolean) => void>()

/** Reloads missing and outdated data on the visible screens. If the user has requested it, recent data too. */
export const reloadVisibleData = (isRequestedByUser = false): void => reloadFunctions.forEach(reload => reload(isRequestedByUser))

/** Older data is outdated and is loaded again. In ms. */
const maxDataAge = 10 * 60_000
interface LoadingTime { time: number, day: string }
const isOutdated = ({ time, day }: LoadingTime) => getServiceTime() - time > maxDataAge || day !== getToday()

/** A call of `load` or `refresh`. */
interface LoadCall {
  run: () => Promise<boolean>
  /** True if the data is already there and is only updated. */
  isRefresh: boolean
}

/** Message shown in place of data that couldn't be loaded. */
export const loadingFailedMessage = '暂时没有读到，会自动再试'

/**
 * Loads data when `startLoading` is called, and retries automatically after a failure. Only the latest call counts.
 * `load` must return whether it has succeeded. `hasLoadingFailed` is true from a failure until the next success.
 *
 * `refresh` reloads the same data when it is outdated. Set it only for data that other people can change.
 */
export function useAutoReload<Parameters extends unknown[]>(
  load: (...parameters: Parameters) => Promise<boolean>,
  refresh?: () => Promise<boolean>,
): { startLoading: (...parameters: Parameters) => Promise<boolean>, hasLoadingFailed: Ref<boolean> } {
  const life = useLifetime()
  /** The latest call. Its retries use the same object. */
  let latestCall: LoadCall | undefined
  let isLoading = false
  let failures = 0
  const hasLoadingFailed = ref(false)
  /** When data was last loaded. Undefined if this has never succeeded. */
  let lastSuccess: LoadingTime | undefined
  const saveSuccessTime = () => lastSuccess = { time: getServiceTime(), day: getToday() }

  function startLoading(...parameters: Parameters): Promise<boolean> {
    failures = 0
    // In the background, screens only update data that they already show.
    return attempt({ run: () => load(...parameters), isRefresh: isPartOfBackgroundWork() })
  }

  async function attempt(call: LoadCall) {
    latestCall = call
    isLoading = true
    const isLoaded = await call.run()
    if (isLoaded)
      saveSuccessTime()
    // Ignore this result if data has been requested again in the meantime.
    if (latestCall !== call)
      return isLoaded
    isLoading = false
    // If a refresh fails, the old data is still there.
    hasLoadingFailed.value = !isLoaded && !call.isRefresh
    if (isLoaded)
      failures = 0
    else
      void retryLater(call)
    return isLoaded
  }

  /** Retries after a delay, but never during a drill or game. */
  async function retryLater(call: LoadCall) {
    await waitBeforeRetry(++failures, life)
    await life.unlessEnded(waitUntilNoDrillIsRunning())
    // Otherwise, the dialog for a new sign-in would open again and again, although the user can still use the old data.
    if (call.isRefresh && hasRefusedSignIn())
      return
    if (latestCall === call && reloadFunctions.has(reload))
      void runInBackground(() => attempt(call))
  }

  function reload(isRequestedByUser = false) {
    if (isRequestedByUser)
      failures = 0
    // Each call gets a new object, so that a retry that is still waiting is cancelled.
    if (hasLoadingFailed.value && isRequestedByUser) {
      void attempt({ ...latestCall! })
    }
    else if (hasLoadingFailed.value && !isLoading) {
      void runInBackground(() => attempt({ ...latestCall! }))
    }
    else if (refresh && lastSuccess && (isRequestedByUser || (!isLoading && isOutdated(lastSuccess)))) {
      void runInBackground(() => attempt({ run: refresh, isRefresh: true }))
    }
  }

  const stopReloading = () => void reloadFunctions.delete(reload)
  reloadFunctions.add(reload)
  life.onEnd(stopReloading)
  onDeactivated(stopReloading)
  onActivated(() => {
    reloadFunctions.add(reload)
    reload()
  })

  return { startLoading, hasLoadingFailed }
}

/**
 * Loads the data that a screen needs when it opens, and retries after failures. Returns a ref that is true while the
 * data is missing after a failure:
 *
 *     const hasLoadingFailed = useLoadWithRetries(() => guard(async () => orders.value = (await teacher.getActionLists()).list))
 */
export function useLoadWithRetries(load: () => Promise<boolean>): Ref<boolean> {
  const { startLoading, hasLoadingFailed } = useAutoReload(load)
  void startLoading()
  return hasLoadingFailed
}
