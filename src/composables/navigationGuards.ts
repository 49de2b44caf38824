/**
 * Decides what happens when the user presses the back button or requests another navigation. "Back" closes the latest
 * layer above a screen, such as a dialog, instead of leaving the screen. If leaving the screen would lose data, the
 * user must confirm first. The example in `historyEntries.ts` shows the entries of the browser history.
 */
import type { Router } from 'vue-router'
import type { NavigationRequest } from './historyEntries'
import type { Layer } from '@/utils/layers'
import { nextTick } from 'vue'
import { useStore } from '@/store'
import { isInDesktopShell } from '@/utils/desktopShell'
import { layers, onLayerOpened, pushLayer } from '@/utils/layers'
import { cancelDialogs } from '@/utils/notice'
import { ignoreTapsBriefly } from '@/utils/taps'
import { trackHistoryEntries } from './historyEntries'
import { askBeforeLeaving } from './useView'

/**
 * What happens to a requested navigation:
 * - "allow": open the requested screen.
 * - "closeLayer": stay on the screen and call `onBackButton` of the latest layer.
 * - "skipEntry": go back one entry further than requested.
 * - A layer: ask for confirmation first, because the user would lose the work in this layer.
 */
export type NavigationDecision = 'allow' | 'closeLayer' | 'skipEntry' | Layer

export function decideNavigation({ historyOffset, leadsTo, isSignedOut }: NavigationRequest, openLayers: readonly Layer[]): NavigationDecision {
  if (historyOffset === -1 && openLayers.length)
    return 'closeLayer'
  // The user stays on the same screen, or "back" leads to a replaced screen. Neither needs confirmation.
  if (leadsTo)
    return historyOffset < 0 ? 'skipEntry' : 'allow'
  return openLayers.find(layer => !isSignedOut && layer.hasUnsavedWork?.()) ?? 'allow'
}

export function installNavigationGuards(router: Router): void {
  const routerHistory = router.options.history
  const { addLayerEntry, describeNavigation, revertNavigation, stopReverting } = trackHistoryEntries(router)
  onLayerOpened(() => void nextTick(addLayerEntry))

  /**
   * True after the user has confirmed leaving, until the next screen is open. Every navigation is then allowed, so that
   * redirects in between need no second confirmation.
   */
  let hasConfirmed = false

  router.beforeEach((to, from) => {
    const navigation = describeNavigation(to, from)
    const decision = hasConfirmed ? 'allow' : decideNavigation(navigation, layers)
    if (decision === 'allow')
      return true
    // The router reverts the browser history after a cancelled navigation, but not if the address was redirected.
    if (to.redirectedFrom && navigation.historyOffset)
      routerHistory.go(-navigation.historyOffset, false)
    if (decision === 'closeLayer')
      return revertNavigation(layers.at(-1)!.onBackButton)
    if (decision === 'skipEntry')
      return skipEntry(navigation)
    return confirmNavigation(navigation, decision)
  })

  /** Goes to the entry before the requested one. Returns whether the router may open the requested one on the way. */
  function skipEntry({ leadsTo }: NavigationRequest): boolean {
    // A replaced screen must not open on the way, so return to the current screen and go back two entries from there.
    // But if the replaced screen is the first entry, it can't be skipped.
    if (leadsTo === 'replacedScreen' && history.state.back)
      return revertNavigation(() => routerHistory.go(-2))
    routerHistory.go(-1)
    return true
  }

  /** Asks the user to confirm a navigation that would lose the work in `layer`. */
  function confirmNavigation({ historyOffset }: NavigationRequest, layer: Layer): Promise<boolean> | false {
    // A link adds its history entry only after the confirmation, so there is nothing to revert.
    if (!historyOffset)
      return askBeforeLeaving(layer.confirmLeaving)
    // Go back to the current screen before the confirm dialog opens, so that the back button can close the dialog.
    const navigateAgain = () => routerHistory.go(historyOffset)
    return revertNavigation(() => navigateAfterConfirmation(navigateAgain, layer.confirmLeaving))
  }

  /** The navigation to run when the user confirms. Several back presses open one dialog, and the latest one counts. */
  let latestNavigation: (() => unknown) | undefined
  async function navigateAfterConfirmation(navigate: () => unknown, showDialog?: Layer['confirmLeaving']) {
    latestNavigation = navigate
    hasConfirmed = await askBeforeLeaving(showDialog)
    if (hasConfirmed)
      latestNavigation?.()
    latestNavigation = undefined
  }

  /**
   * Opens the previous screen, or the home screen if there is none. Goes back two entries, because a screen with an
   * open layer has two.
   */
  const openPreviousScreen = () => history.state.back ? routerHistory.go(-2) : router.replace('/')
  /** Layer of a route with `beforeRedirectConfirm`: leaving the screen always needs confirmation. */
  const confirmLayer: Layer = {
    hasUnsavedWork: () => true,
    onBackButton: () => navigateAfterConfirmation(openPreviousScreen),
  }
  let removeConfirmLayer = () => {}
  router.onError(() => void (hasConfirmed = false))
  router.afterEach(async (to, from, failure) => {
    hasConfirmed = false
    if (failure)
      return
    if (to.path !== from.path) {
      stopReverting()
      ignoreTapsBriefly()
      cancelDialogs()
      removeConfirmLayer()
      removeConfirmLayer = to.meta.beforeRedirectConfirm ? pushLayer(confirmLayer) : () => {}
    }
    // Wait until the old screen is unmounted, because its layers are removed with it.
    await nextTick()
    addLayerEntry()
  })

  // `confirmLayer` doesn't count, because an unfinished homework is stored on the device.
  confirmPageClose(confirmLayer)
}

/**
 * Lets the browser ask for confirmation before the page is closed or reloaded, if data in a layer other than
 * `ignoredLayer` would be lost.
 */
function confirmPageClose(ignoredLayer: Layer) {
  // The desktop shell can't show this confirm dialog, so its window would never close.
  if (isInDesktopShell)
    return
  addEventListener('beforeunload', (event) => {
    if (!useStore().token || !layers.some(layer => layer !== ignoredLayer && layer.hasUnsavedWork?.()))
      return
    event.preventDefault()
    // Chromium before version 119 ignores `preventDefault` here and needs this value.
    event.returnValue = true
  })
}
