/**
 * Makes the back button close the latest layer above a screen, such as a dialog, instead of leaving the screen. Asks
 * for confirmation if leaving the screen would lose data. `utils/layers.ts` decides what happens.
 */
import type { RouteLocationNormalized, Router } from 'vue-router'
import type { Layer, NavigationRequest } from '@/utils/layers'
import { nextTick } from 'vue'
import { useStore } from '@/store'
import { isInDesktopShell } from '@/utils/desktopShell'
import { decideNavigation, layers, onLayerOpened, pushLayer } from '@/utils/layers'
import { Lifetime } from '@/utils/lifetime'
import { cancelDialogs } from '@/utils/notice'
import { ignoreTapsBriefly } from '@/utils/taps'
import { askBeforeLeaving } from './useView'

export function installNavigationGuards(router: Router): void {
  const routerHistory = router.options.history
  const getCurrentPath = () => router.currentRoute.value.fullPath

  /** Position of the current screen in the browser history. */
  let screenPosition = 0
  /** Lasts while the browser history is moved back to the current screen after a cancelled navigation. */
  let revertLife = new Lifetime()
  revertLife.end()

  /**
   * Cancels a navigation. Calls `onReverted` when the browser history is back at the current screen. If several
   * navigations are cancelled, only the latest `onReverted` is called.
   */
  function revertNavigation(onReverted: () => unknown): false {
    revertLife.end()
    revertLife = new Lifetime()
    addEventListener('popstate', () => {
      // The router reverts only one step. After several quick presses of the back button, more entries are missing.
      const missingEntries = screenPosition - history.state.position
      if (missingEntries)
        return routerHistory.go(missingEntries, false)
      revertLife.end()
      void onReverted()
      addLayerEntry()
    }, { signal: revertLife.signal })
    return false
  }

  /**
   * Path of the screen for whose layers the current history entry was added. Undefined for a normal entry.
   *
   * Example: a dialog above /a adds an entry, so the history is /a, /a. If /b then replaces the added entry, the
   * history is /a, /b. Going back from /b must skip /a, because /b has replaced that screen.
   */
  let layerEntryPath: string | undefined

  /** Adds a second history entry for a screen with layers, so that the back button doesn't leave the screen. */
  function addLayerEntry() {
    if (!revertLife.hasEnded)
      return
    if (layers.length && history.state.over !== getCurrentPath()) {
      // Copy the stored values and the previous path, because they belong to the screen and not to one entry.
      const { kept, back } = history.state
      routerHistory.push(getCurrentPath(), { kept, back, over: getCurrentPath() })
    }
    layerEntryPath = history.state.over
    screenPosition = history.state.position
  }
  onLayerOpened(() => void nextTick(addLayerEntry))

  /** How far the user has just moved in the browser history: -1 is one entry back. A typed address counts as 1. */
  let historyDelta = 0
  routerHistory.listen((_to, _from, { delta }) => historyDelta = delta || 1)

  function describeNavigation(to: RouteLocationNormalized, from: RouteLocationNormalized): NavigationRequest {
    const offset = historyDelta
    historyDelta = 0
    if (to.fullPath !== from.fullPath)
      return { historyOffset: offset, additionalEntry: offset === -1 && to.fullPath === layerEntryPath ? 'replaced' : undefined, isSignedOut: !useStore().token }
    // 0 allows the navigation, because the added entry is the right place for this screen. The user can get here by
    // cancelling a navigation to another screen.
    return { historyOffset: history.state.over === from.fullPath ? 0 : offset, additionalEntry: 'itself' }
  }

  /**
   * True after the user has confirmed leaving, until the next screen is open. Redirects in between need no
   * confirmation.
   */
  let hasConfirmed = false
  /** The navigation to run when the user confirms. Several back presses open one dialog, and the latest one counts. */
  let latestNavigation: (() => unknown) | undefined
  async function navigateAfterConfirmation(navigate: () => unknown, showDialog?: Layer['confirmLeaving']) {
    latestNavigation = navigate
    hasConfirmed = await askBeforeLeaving(showDialog)
    if (hasConfirmed)
      latestNavigation?.()
    latestNavigation = undefined
  }

  router.beforeEach((to, from) => {
    const navigation = describeNavigation(to, from)
    const decision = hasConfirmed ? 'made' : decideNavigation(navigation, layers)
    if (decision === 'made')
      return true
    // The router reverts the browser history after a cancelled navigation, but not if the address was redirected.
    if (to.redirectedFrom && navigation.historyOffset)
      routerHistory.go(-navigation.historyOffset, false)
    if (decision === 'on') {
      // Skip the entry of a replaced screen, unless it is the first entry.
      if (navigation.additionalEntry === 'replaced' && history.state.back)
        return revertNavigation(() => routerHistory.go(-2))
      routerHistory.go(-1)
      return true
    }
    if (decision === 'back')
      return revertNavigation(layers.at(-1)!.onBackButton)
    // Go back to the current screen before the confirm dialog opens, so that the back button can close the dialog.
    return navigation.historyOffset ? revertNavigation(() => navigateAfterConfirmation(() => routerHistory.go(navigation.historyOffset), decision.confirmLeaving)) : askBeforeLeaving(decision.confirmLeaving)
  })

  /** Layer of a route with `beforeRedirectConfirm`: leaving the screen always needs confirmation. */
  const confirmLayer: Layer = {
    hasUnsavedWork: () => true,
    onBackButton: () => navigateAfterConfirmation(() => history.state.back ? routerHistory.go(-2) : router.replace('/')),
  }

  /**
   * Lets the browser ask for confirmation before the page is closed or reloaded, if data would be lost. `confirmLayer`
   * doesn't count, because an unfinished homework is stored on the device.
   */
  function confirmPageClose(event: BeforeUnloadEvent) {
    if (!useStore().token || !layers.some(layer => layer !== confirmLayer && layer.hasUnsavedWork?.()))
      return
    event.preventDefault()
    // Chromium before version 119 ignores `preventDefault` here and needs this value.
    event.returnValue = true
  }
  // The desktop shell can't show this confirm dialog, so its window would never close.
  if (!isInDesktopShell)
    addEventListener('beforeunload', confirmPageClose)

  let removeConfirmLayer = () => {}
  router.onError(() => void (hasConfirmed = false))
  router.afterEach(async (to, from, failure) => {
    hasConfirmed = false
    if (failure)
      return
    if (to.path !== from.path) {
      revertLife.end()
      ignoreTapsBriefly()
      cancelDialogs()
      removeConfirmLayer()
      removeConfirmLayer = to.meta.beforeRedirectConfirm ? pushLayer(confirmLayer) : () => {}
    }
    // Wait until the old screen is unmounted, because its layers are removed with it.
    await nextTick()
    addLayerEntry()
  })
}
