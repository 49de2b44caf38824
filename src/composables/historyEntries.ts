/**
 * Adds entries to the browser history, so that the back button can close a layer, such as a dialog, without leaving the
 * screen. `navigationGuards.ts` decides what the back button does, and the functions here then move in the browser
 * history. Example (* is the current entry):
 *
 *     /home  /set*          The user has opened the screen /set.
 *     /home  /set  /set*    A dialog opens, so /set gets a second entry. "Back" now leads to the first entry of /set.
 *                           If the dialog is still open, the user returns to the second entry, and the dialog closes.
 *                           If no layer is open any more, the first entry is skipped, so that /home opens.
 *     /home  /set  /new*    `router.replace` has replaced the second entry of /set. "Back" must skip the first entry.
 *
 * `routerHistory.go` returns before the browser has moved. When it has moved, the router asks the guard in
 * `navigationGuards.ts` again, unless the second argument of `go` is false.
 */
import type { HistoryState, RouteLocationNormalized, Router, RouterHistory } from 'vue-router'
import { nextTick } from 'vue'
import { useStore } from '@/store'
import { layers, onLayerOpened } from '@/utils/layers'
import { Lifetime } from '@/utils/lifetime'

/** The values of `history.state` that are used here. The browser stores them with each history entry. */
interface EntryState {
  /** Index of the entry in the browser history. Set by the router. */
  position: number
  /** Path of the screen to which the entry belongs. Set by the router. */
  current: string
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
   * How far the browser history has already moved: -1 after the back button, 1 after "forward" or a typed address. 0 for
   * a link or `router.push`, because the new entry is added only when the navigation is allowed.
   */
  historyOffset: number
  /**
   * - "otherScreen": a screen that may open.
   * - "sameScreen": an entry where the current screen can stay.
   * - "earlierEntry": an earlier entry of the current screen. "Back" must skip it.
   * - "replacedScreen": the first entry of a screen whose second entry was replaced by the current screen. "Back" must
   *   skip it.
   */
  leadsTo: 'otherScreen' | 'sameScreen' | 'earlierEntry' | 'replacedScreen'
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
  let returnLife: Lifetime | undefined

  /**
   * Adds the second entry if the current screen has layers and no second entry yet. Updates `screenEntry`. Call this
   * when a layer or a screen has opened.
   */
  function addLayerEntry() {
    const isReturning = returnLife && !returnLife.hasEnded
    if (isReturning)
      return
    // The user has opened a layer while the previous screen was loading. This cancels the navigation, but the browser
    // history is still at the previous screen.
    if (getEntryState().current !== getCurrentPath())
      return void returnToCurrentScreen(() => {})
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
      return { historyOffset, leadsTo: historyOffset < 0 && !isSecondEntry ? 'earlierEntry' : 'sameScreen' }
    }
    const isReplacedScreen = historyOffset === -1 && to.fullPath === screenEntry.over
    return { historyOffset, leadsTo: isReplacedScreen ? 'replacedScreen' : 'otherScreen', isSignedOut: !useStore().token }
  }

  /**
   * Cancels a navigation that has moved the browser history. The guard must return the result of this function. Calls
   * `onReturned` when the browser history is back at the current screen. If several navigations are cancelled, calls only
   * the latest `onReturned`.
   */
  function returnToCurrentScreen(onReturned: () => unknown): false {
    returnLife?.end()
    const life = returnLife = new Lifetime()
    addEventListener('popstate', () => {
      // The router reverts only one step. After several quick presses of the back button, more entries are missing.
      const missingEntries = screenEntry.position - getEntryState().position
      if (missingEntries)
        return routerHistory.go(missingEntries, false)
      life.end()
      void onReturned()
      addLayerEntry()
    }, { signal: life.signal })
    return false
  }

  /** Call this when another screen has opened. `onReturned` is then not called any more. */
  const cancelReturn = () => returnLife?.end()

  /**
   * Call this before a redirected navigation is cancelled. The router moves the browser history back after a cancelled
   * navigation, but not if the address was redirected.
   */
  function revertRedirect(to: RouteLocationNormalized, { historyOffset }: NavigationRequest) {
    if (to.redirectedFrom && historyOffset)
      routerHistory.go(-historyOffset, false)
  }

  /** Goes to the entry before the requested one. The guard must return the result of this function. */
  function skipEntry({ leadsTo }: NavigationRequest): boolean {
    // A replaced screen must not open on the way, so return to the current screen and go back two entries from there.
    // But if the replaced screen is the first entry, it can't be skipped.
    if (leadsTo === 'replacedScreen' && history.state.back)
      return returnToCurrentScreen(() => routerHistory.go(-2))
    // The router may open the requested entry first, because it usually shows the current screen.
    routerHistory.go(-1)
    return true
  }

  /** Requests a navigation again that was cancelled with `returnToCurrentScreen`. */
  const repeatNavigation = ({ historyOffset }: NavigationRequest) => routerHistory.go(historyOffset)

  /**
   * Opens the previous screen, or the home screen if there is none. Call this only while a layer is open: the current
   * screen then has two entries.
   */
  const openPreviousScreen = () => history.state.back ? routerHistory.go(-2) : router.replace('/')

  onLayerOpened(() => void nextTick(addLayerEntry))
  return {
    addLayerEntry,
    cancelReturn,
    describeNavigation,
    openPreviousScreen,
    repeatNavigation,
    returnToCurrentScreen,
    revertRedirect,
    skipEntry,
  }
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
