/**
 * Makes the back button close the latest layer above a screen, such as a dialog, instead of leaving the screen. Asks
 * for confirmation if leaving the screen would lose data. `utils/layers.ts` decides what happens.
 */
import type { Router } from 'vue-router'
import type { Layer } from '@/utils/layers'
import { nextTick } from 'vue'
import { useStore } from '@/store'
import { isInDesktopShell } from '@/utils/desktopShell'
import { decideNavigation, layers, onLayerOpened, pushLayer } from '@/utils/layers'
import { cancelDialogs } from '@/utils/notice'
import { ignoreTapsBriefly } from '@/utils/taps'
import { trackHistoryEntries } from './historyEntries'
import { askBeforeLeaving } from './useView'

export function installNavigationGuards(router: Router): void {
  const routerHistory = router.options.history
  const { addLayerEntry, describeNavigation, revertNavigation, stopReverting } = trackHistoryEntries(router)
  onLayerOpened(() => void nextTick(addLayerEntry))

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
    const { historyOffset } = navigation
    const decision = hasConfirmed ? 'made' : decideNavigation(navigation, layers)
    if (decision === 'made')
      return true
    // The router reverts the browser history after a cancelled navigation, but not if the address was redirected.
    if (to.redirectedFrom && historyOffset)
      routerHistory.go(-historyOffset, false)
    if (decision === 'on') {
      // Skip the entry of a replaced screen, unless it is the first entry.
      if (navigation.additionalEntry === 'replaced' && history.state.back)
        return revertNavigation(() => routerHistory.go(-2))
      routerHistory.go(-1)
      return true
    }
    if (decision === 'back')
      return revertNavigation(layers.at(-1)!.onBackButton)
    if (!historyOffset)
      return askBeforeLeaving(decision.confirmLeaving)
    // Go back to the current screen before the confirm dialog opens, so that the back button can close the dialog.
    const navigateAgain = () => routerHistory.go(historyOffset)
    return revertNavigation(() => navigateAfterConfirmation(navigateAgain, decision.confirmLeaving))
  })

  /** Layer of a route with `beforeRedirectConfirm`: leaving the screen always needs confirmation. */
  const confirmLayer: Layer = {
    hasUnsavedWork: () => true,
    onBackButton: () => navigateAfterConfirmation(() => history.state.back ? routerHistory.go(-2) : router.replace('/')),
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
