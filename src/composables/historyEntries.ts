/**
 * The entries of the browser history. A screen gets a second entry when its first layer opens, so that the back button
 * closes the layer and doesn't leave the screen (see `decideNavigation`).
 */
import type { RouteLocationNormalized, Router } from 'vue-router'
import type { NavigationRequest } from '@/utils/layers'
import { useStore } from '@/store'
import { layers } from '@/utils/layers'
import { Lifetime } from '@/utils/lifetime'

export function trackHistoryEntries(router: Router) {
  const routerHistory = router.options.history
  const getCurrentPath = () => router.currentRoute.value.fullPath

  /** Position of the current screen in the browser history. */
  let screenPosition = 0
  /**
   * Path of the screen for whose layers the current history entry was added. Undefined for a normal entry.
   *
   * Example: a dialog above /a adds an entry, so the history is /a, /a. If /b then replaces the added entry, the
   * history is /a, /b. Going back from /b must skip /a, because /b has replaced that screen.
   */
  let layerEntryPath: string | undefined
  /** Lasts while the browser history is moved back to the current screen after a cancelled navigation. */
  let revertLife: Lifetime | undefined
  /** How far the user has just moved in the browser history: -1 is one entry back. A typed address counts as 1. */
  let historyDelta = 0
  routerHistory.listen((_to, _from, { delta }) => historyDelta = delta || 1)

  /** Adds the second entry if the current screen has layers. Call this when a layer or a screen has opened. */
  function addLayerEntry() {
    const isReverting = revertLife && !revertLife.hasEnded
    if (isReverting)
      return
    if (layers.length && history.state.over !== getCurrentPath()) {
      // Copy the stored values and the previous path, because they belong to the screen and not to one entry.
      const { kept, back } = history.state
      routerHistory.push(getCurrentPath(), { kept, back, over: getCurrentPath() })
    }
    layerEntryPath = history.state.over
    screenPosition = history.state.position
  }

  /** Describes a navigation that has just started. Call this only once, because it resets `historyDelta`. */
  function describeNavigation(to: RouteLocationNormalized, from: RouteLocationNormalized): NavigationRequest {
    const historyOffset = historyDelta
    historyDelta = 0
    if (to.fullPath === from.fullPath) {
      // 0 allows the navigation, because the added entry is the right place for this screen. The user can get here by
      // cancelling a navigation to another screen.
      const isAddedEntry = history.state.over === from.fullPath
      return { historyOffset: isAddedEntry ? 0 : historyOffset, additionalEntry: 'itself' }
    }
    const isReplacedScreen = historyOffset === -1 && to.fullPath === layerEntryPath
    return { historyOffset, additionalEntry: isReplacedScreen ? 'replaced' : undefined, isSignedOut: !useStore().token }
  }

  /**
   * Cancels a navigation. Calls `onReverted` when the browser history is back at the current screen. If several
   * navigations are cancelled, only the latest `onReverted` is called.
   */
  function revertNavigation(onReverted: () => unknown): false {
    revertLife?.end()
    const life = revertLife = new Lifetime()
    addEventListener('popstate', () => {
      // The router reverts only one step. After several quick presses of the back button, more entries are missing.
      const missingEntries = screenPosition - history.state.position
      if (missingEntries)
        return routerHistory.go(missingEntries, false)
      life.end()
      void onReverted()
      addLayerEntry()
    }, { signal: life.signal })
    return false
  }

  /** Called when another screen has opened. `onReverted` is then not called any more. */
  const stopReverting = () => revertLife?.end()

  return { addLayerEntry, describeNavigation, revertNavigation, stopReverting }
}
