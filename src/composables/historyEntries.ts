/**
 * Adds entries to the browser history, so that the back button can close a layer, such as a dialog, without leaving the
 * screen. `navigationGuards.ts` decides what the back button does. Example (* is the current entry):
 *
 *     /home  /set*          The user has opened the screen /set.
 *     /home  /set  /set*    A dialog opens, so /set gets a second entry. "Back" now leads to the first entry of /set.
 *                           If the dialog is still open, the user returns to the second entry, and the dialog closes.
 *                           If no layer is open any more, the first entry is skipped, so that /home opens.
 *     /home  /set  /new*    `router.replace` has replaced the second entry of /set. "Back" must skip the first entry.
 */
import type { HistoryState, RouteLocationNormalized, Router, RouterHistory } from 'vue-router'
import { useStore } from '@/store'
import { layers } from '@/utils/layers'
import { Lifetime } from '@/utils/lifetime'

/** The values of `history.state` that are used here. The browser stores them with each history entry. */
interface EntryState {
  /** Index of the entry in the browser history. Set by the router. */
  position: number
  /** Path of the previous screen, or null if there is none. Set by the router. */
  back: string | null
  /** Values that the screen has stored with `setHistoryStateValue`. */
  kept?: HistoryState
  /**
   * Set if the entry was added as the second entry of a screen: the path of this screen. `router.replace` keeps the
   * value, so it then shows which screen was replaced.
   */
  over?: string
}
const getEntryState = (): EntryState => history.state

/** A requested navigation, for example by the back button or a link. */
export interface NavigationRequest {
  /**
   * How far the user has just moved in the browser history: -1 is one entry back. A typed address counts as 1. 0 if the
   * history is still at the current screen, because a link adds its entry later, or if it is there again.
   */
  historyOffset: number
  /**
   * Set if the navigation leads to an entry that "back" must skip:
   * - "sameScreen": an entry of the current screen.
   * - "replacedScreen": the first entry of a screen whose second entry was replaced by the current screen.
   */
  leadsTo?: 'sameScreen' | 'replacedScreen'
  /** True if the user was signed out. Then no confirmation is needed, because the user can't stay. */
  isSignedOut?: boolean
}

export function trackHistoryEntries(router: Router) {
  const routerHistory = router.options.history
  const takeHistoryOffset = trackHistoryOffset(routerHistory)
  const getCurrentPath = () => router.currentRoute.value.fullPath

  /** The entry of the current screen. During a navigation, `history.state` may already belong to another entry. */
  let screenEntry: Pick<EntryState, 'position' | 'over'> = { position: 0 }
  /** Lasts while the browser history is moved back to the current screen after a cancelled navigation. */
  let revertLife: Lifetime | undefined

  /**
   * Adds the second entry if the current screen has layers and no second entry yet. Updates `screenEntry`. Call this
   * when a layer or a screen has opened.
   */
  function addLayerEntry() {
    const isReverting = revertLife && !revertLife.hasEnded
    if (isReverting)
      return
    if (layers.length && getEntryState().over !== getCurrentPath()) {
      // Copy the stored values and the previous path, because they belong to the screen and not to one entry.
      const { kept, back } = getEntryState()
      routerHistory.push(getCurrentPath(), { kept, back, over: getCurrentPath() })
    }
    const { position, over } = getEntryState()
    screenEntry = { position, over }
  }

  /** Describes a navigation that has just started. Call this only once for each navigation. */
  function describeNavigation(to: RouteLocationNormalized, from: RouteLocationNormalized): NavigationRequest {
    const historyOffset = takeHistoryOffset()
    if (to.fullPath === from.fullPath) {
      // The second entry is the right one for the current screen, so it must not be skipped. The user returns to it by
      // going forward, and then back before the next screen has loaded.
      const isSecondEntry = getEntryState().over === from.fullPath
      return { historyOffset: isSecondEntry ? 0 : historyOffset, leadsTo: 'sameScreen' }
    }
    const isReplacedScreen = historyOffset === -1 && to.fullPath === screenEntry.over
    return { historyOffset, leadsTo: isReplacedScreen ? 'replacedScreen' : undefined, isSignedOut: !useStore().token }
  }

  /**
   * Cancels a navigation: the guard must return the result of this function. Calls `onReverted` when the browser
   * history is back at the current screen. If several navigations are cancelled, calls only the latest `onReverted`.
   */
  function revertNavigation(onReverted: () => unknown): false {
    revertLife?.end()
    const life = revertLife = new Lifetime()
    addEventListener('popstate', () => {
      // The router reverts only one step. After several quick presses of the back button, more entries are missing.
      const missingEntries = screenEntry.position - getEntryState().position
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

/** Returns a function that returns the latest move in the browser history once, and 0 until the next move. */
function trackHistoryOffset(routerHistory: RouterHistory): () => number {
  let latestOffset = 0
  // `delta` is 0 for a typed address.
  routerHistory.listen((_to, _from, { delta }) => latestOffset = delta || 1)
  return () => {
    const historyOffset = latestOffset
    latestOffset = 0
    return historyOffset
  }
}
