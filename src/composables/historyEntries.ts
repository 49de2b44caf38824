/**
 * Adds entries to the browser history, so that the back button can close a layer, such as a dialog, without leaving the
 * screen. `navigationGuards.ts` decides what the back button does, and the functions here then move in the browser
 * history. Example (* is the current entry):
 *
 *     /home  /set*          The user has opened the screen /set.
 *     /home  /set  /set*    A dialog opens, so /set gets a second entry. "Back" now leads to the first entry of /set.
 *                           If the dialog is still open, the user returns to the second entry, and the dialog closes.
 *                           If no layer is open any more, the first entry is skipped, so that /home opens.
 *     /home  /set  /new*    `router.replace` has replaced the second entry of /set. As soon as "back" leads to the first
 *                           entry, this entry is also replaced by /new, so that it can be skipped.
 *
 * `routerHistory.go` returns before the browser has moved. When it has moved, the router asks the guard in
 * `navigationGuards.ts` again, unless the second argument of `go` is false.
 */
import type { HistoryState, RouteLocationNormalized, Router } from 'vue-router'
import { nextTick } from 'vue'
import { isNavigationFailure, NavigationFailureType, START_LOCATION } from 'vue-router'
import { useStore } from '@/store'
import { cancelNavigation, layers, onLayerOpened } from '@/utils/layers'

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
  /** True for the second entry of a screen, even if `router.replace` has replaced it by another screen. */
  isSecondEntry?: true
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
   * - "earlierEntry": an earlier entry with the same path as the entry before the move. "Back" must skip it.
   */
  leadsTo: 'otherScreen' | 'sameScreen' | 'earlierEntry'
  /** True if the user was signed out. Then no confirmation is needed, because the user can't stay. */
  isSignedOut?: boolean
}

export function trackHistoryEntries(router: Router) {
  const routerHistory = router.options.history
  const getCurrentPath = () => router.currentRoute.value.fullPath

  /** Position of the current screen's entry. During a navigation, the browser history may be at another entry. */
  let screenPosition = getEntryState().position
  /** The entry at which the browser history is. When the history moves, this is still the entry before the move. */
  let latestEntry = getEntryState()
  /** Also true until the first screen is open. */
  let isNavigating = true
  /** Target of the latest navigation. Undefined until the router has called its guards. */
  let latestTarget: RouteLocationNormalized | undefined
  /** How far the browser history has moved for the navigation that starts next. */
  let nextHistoryOffset = 0
  /** Whether the browser history has moved between two entries with the same path. */
  let isMoveWithinScreen = false
  /** Position from which the browser history is moving back to the current screen. Undefined if it isn't. */
  let returnsFrom: number | undefined
  /** `history.state` changes as soon as the browser history has moved. */
  const isReturning = () => returnsFrom === getEntryState().position
  /** Called when the browser history is back at the current screen. */
  let onReturned = () => {}

  /** Called when the browser history is at the entry of the current screen. */
  function rememberScreenEntry() {
    latestEntry = getEntryState()
    screenPosition = latestEntry.position
  }

  /**
   * Makes the browser history match the current screen: moves it to the entry of this screen, and adds the second entry
   * if a layer is open. Does nothing during a navigation. Call this when a navigation has ended, when the history has
   * moved, and when a layer has opened.
   */
  function updateHistory() {
    if (isNavigating || isReturning())
      return
    const missingEntries = screenPosition - getEntryState().position
    if (missingEntries)
      return routerHistory.go(missingEntries, false)
    // A typed address has replaced the entry of the current screen.
    if (getEntryState().current !== getCurrentPath())
      routerHistory.replace(getCurrentPath())
    const handleReturn = onReturned
    onReturned = () => {}
    handleReturn()
    if (layers.length && !getEntryState().isSecondEntry) {
      // Copy the stored values and the previous path, because they belong to the screen and not to one entry.
      const { kept, back } = getEntryState()
      routerHistory.push(getCurrentPath(), { kept, back, isSecondEntry: true })
      rememberScreenEntry()
    }
  }

  async function handleNavigationEnd(to: RouteLocationNormalized) {
    const isNewerNavigationRunning = to !== latestTarget
    if (isNewerNavigationRunning)
      return
    isNavigating = false
    // Wait until the old screen is unmounted, because its layers are removed with it.
    await nextTick()
    updateHistory()
  }

  async function waitUntilReturned(): Promise<void> {
    if (!isReturning())
      return
    await new Promise(resolve => addEventListener('popstate', resolve, { once: true }))
    return waitUntilReturned()
  }

  const { go } = routerHistory
  // The router calls `go` too: after a cancelled navigation, it returns to the current screen.
  routerHistory.go = (offset, startsNavigation = true) => {
    const isAlreadyReturning = !startsNavigation && isReturning()
    if (isAlreadyReturning)
      return
    returnsFrom = startsNavigation ? undefined : getEntryState().position
    // Return one entry at a time, and let `updateHistory` continue. Chromium ignores a longer move if an entry was added
    // while the browser was going back.
    go(startsNavigation ? offset : Math.sign(offset), startsNavigation)
  }
  // Not called while the browser history returns to the current screen. `delta` is 0 for a typed address.
  routerHistory.listen((to, from, { delta }) => {
    // A typed address deletes all later entries. If the entry of the current screen is one of them, the history can only
    // return to the entry of the typed address.
    if (!delta)
      screenPosition = Math.min(screenPosition, getEntryState().position)
    // "Back" leads from the second entry of a screen to its first entry. If another screen has replaced the second entry,
    // also replace the first one. The router reads the new path after this callback, so the old screen doesn't open again.
    const isFirstEntryOfScreen = delta === -1 && latestEntry.isSecondEntry
    if (isFirstEntryOfScreen && to !== from)
      routerHistory.replace(from)
    nextHistoryOffset = delta || 1
    isMoveWithinScreen = routerHistory.location === from
    isNavigating = true
    latestTarget = undefined
    // The router itself handles the back button only when the first screen is open.
    if (router.currentRoute.value === START_LOCATION)
      void router.replace(routerHistory.location)
  })
  addEventListener('popstate', () => {
    // The router may already have handled this event, and rejected the navigation.
    if (!isReturning())
      returnsFrom = undefined
    latestEntry = getEntryState()
    updateHistory()
  })
  // When the browser asks whether to leave the page, it cancels the current move in the history.
  addEventListener('beforeunload', () => returnsFrom = undefined)
  // A link adds its entry after the current one. If the history has already moved for an earlier navigation, it must first
  // return to the current screen. But a redirect continues the navigation for which the history has moved.
  router.beforeEach((to) => {
    // Also true for the first navigation, because both values are undefined.
    const isRedirect = to.redirectedFrom === latestTarget
    const isLink = !nextHistoryOffset && !isRedirect
    if (isLink) {
      isNavigating = false
      updateHistory()
    }
    return waitUntilReturned()
  })
  router.afterEach((to, from, failure) => {
    const isLinkToCurrentScreen = isNavigationFailure(failure, NavigationFailureType.duplicated)
    if (isLinkToCurrentScreen)
      cancelNavigation()
    if (!failure)
      rememberScreenEntry()
    if (!failure && to.path !== from.path)
      onReturned = () => {}
    void handleNavigationEnd(to)
  })
  router.onError((_error, to) => void handleNavigationEnd(to))
  onLayerOpened(() => void nextTick(updateHistory))

  /** Describes a navigation that has just started. Call this only once for each navigation. */
  function describeNavigation(to: RouteLocationNormalized, from: RouteLocationNormalized): NavigationRequest {
    isNavigating = true
    latestTarget = to
    const historyOffset = nextHistoryOffset
    nextHistoryOffset = 0
    if (historyOffset < 0 && isMoveWithinScreen)
      return { historyOffset, leadsTo: 'earlierEntry' }
    if (to.fullPath === from.fullPath)
      return { historyOffset, leadsTo: 'sameScreen' }
    return { historyOffset, leadsTo: 'otherScreen', isSignedOut: !useStore().token }
  }

  /**
   * Cancels a navigation. The guard must return the result of this function. Calls `callback` when the browser history
   * is back at the current screen, unless another screen has opened. If several navigations are cancelled, calls only
   * the latest `callback`.
   */
  function returnToCurrentScreen(callback: () => unknown): false {
    onReturned = callback
    return false
  }

  /** Goes to the entry before the requested one. The guard must return the result of this function. */
  function skipEntry(): true {
    routerHistory.go(-1)
    // Not false, because the router would then return to the current screen.
    return true
  }

  /** Requests a navigation again that was cancelled with `returnToCurrentScreen`. */
  const repeatNavigation = ({ historyOffset }: NavigationRequest) => routerHistory.go(historyOffset)

  /**
   * Opens the previous screen, or the home screen if there is none. Call this only while a layer is open: the current
   * screen then has two entries.
   */
  const openPreviousScreen = () => history.state.back ? routerHistory.go(-2) : router.replace('/')

  return {
    describeNavigation,
    openPreviousScreen,
    repeatNavigation,
    returnToCurrentScreen,
    skipEntry,
  }
}
