/**
 * Decides what happens when the user presses the back button or requests another navigation. "Back" closes the latest
 * layer above a screen, such as a dialog, instead of leaving the screen. If leaving the screen would lose data, the
 * user must confirm first. `historyEntries.ts` moves in the browser history as decided here.
 */
import type { Router } from 'vue-router'
import type { NavigationRequest } from './historyEntries'
import type { Layer } from '@/utils/layers'
import { useStore } from '@/store'
import { isInDesktopShell } from '@/utils/desktopShell'
import { layers, pushLayer } from '@/utils/layers'
import { cancelDialogs } from '@/utils/notice'
import { ignoreTapsBriefly } from '@/utils/taps'
import { trackHistoryEntries } from './historyEntries'
import { askBeforeLeaving } from './useView'

export function installNavigationGuards(router: Router): void {
  const browserHistory = trackHistoryEntries(router)
  const confirmation = createConfirmation()

  // Returns true if the router may open the requested screen, and false if the user stays on the current screen.
  router.beforeEach((to, from) => {
    const navigation = browserHistory.describeNavigation(to, from)
    const decision = confirmation.isGiven() ? 'allow' : decideNavigation(navigation, layers)
    if (decision === 'allow')
      return true
    if (decision === 'closeLayer')
      return browserHistory.returnToCurrentScreen(layers.at(-1)!.onBackButton)
    if (decision === 'skipEntry')
      return browserHistory.skipEntry()

    const layerWithWork = decision
    const isLink = navigation.historyOffset === 0
    // The router waits for the answer, and then follows the link.
    if (isLink)
      return askBeforeLeaving(layerWithWork.confirmLeaving)
    // Return to the current screen before the confirm dialog opens, so that the back button can close the dialog.
    const navigateAgain = () => browserHistory.repeatNavigation(navigation)
    return browserHistory.returnToCurrentScreen(() =>
      confirmation.askAndNavigate(navigateAgain, layerWithWork.confirmLeaving))
  })

  /** Layer of a route with `beforeRedirectConfirm`: leaving the screen always needs confirmation. */
  const confirmLayer: Layer = {
    hasUnsavedWork: () => true,
    onBackButton: () => confirmation.askAndNavigate(browserHistory.openPreviousScreen),
  }
  let removeConfirmLayer = () => {}
  router.onError(confirmation.reset)
  router.afterEach((to, from, failure) => {
    confirmation.reset()
    if (failure || to.path === from.path)
      return
    ignoreTapsBriefly()
    cancelDialogs()
    removeConfirmLayer()
    removeConfirmLayer = to.meta.beforeRedirectConfirm ? pushLayer(confirmLayer) : () => {}
  })

  // `confirmLayer` doesn't count, because an unfinished homework is stored on the device.
  confirmPageClose(confirmLayer)
}

/**
 * What happens to a requested navigation:
 * - "allow": open the requested screen.
 * - "closeLayer": stay on the screen and call `onBackButton` of the latest layer.
 * - "skipEntry": go back one entry further than requested, because the requested entry shows no screen of its own.
 * - A layer: ask for confirmation first, because the user would lose the work in this layer.
 */
export type NavigationDecision = 'allow' | 'closeLayer' | 'skipEntry' | Layer

export function decideNavigation(navigation: NavigationRequest, openLayers: readonly Layer[]): NavigationDecision {
  const { historyOffset, leadsTo, isSignedOut } = navigation
  if (leadsTo === 'sameScreen')
    return 'allow'
  const isBackButton = historyOffset === -1
  if (isBackButton && openLayers.length)
    return 'closeLayer'
  // After signing out, the earlier screens can't open any more.
  if (leadsTo === 'earlierEntry' || (isBackButton && isSignedOut))
    return 'skipEntry'
  return openLayers.find(layer => !isSignedOut && layer.hasUnsavedWork?.()) ?? 'allow'
}

/** Asks the user to confirm leaving the screen, and remembers the answer until the next screen is open. */
function createConfirmation() {
  let hasConfirmed = false
  /** The navigation to run when the user confirms. Several back presses open one dialog, and the latest one counts. */
  let latestNavigation: (() => unknown) | undefined

  return {
    /** If true, every navigation is allowed, so that redirects to the next screen need no second confirmation. */
    isGiven: () => hasConfirmed,
    /** Call this when the next screen is open, or when a navigation has failed. */
    reset: () => void (hasConfirmed = false),
    /** Calls `navigate` if the user confirms. `showDialog` replaces the standard confirm dialog. */
    async askAndNavigate(navigate: () => unknown, showDialog?: Layer['confirmLeaving']) {
      latestNavigation = navigate
      hasConfirmed = await askBeforeLeaving(showDialog)
      if (hasConfirmed)
        latestNavigation?.()
      latestNavigation = undefined
    },
  }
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
