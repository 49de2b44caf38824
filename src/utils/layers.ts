/**
 * Layers above the current screen: views that replace its content, dialogs, and loading overlays. The phone's back
 * button closes only the latest layer.
 */
import { Lifetime } from './lifetime'

export interface Layer {
  /** Called when the user presses the phone's back button. */
  onBackButton: () => unknown
  /**
   * Returns whether the user would lose work by leaving the screen. Then links and other navigations ask for
   * confirmation. The back button only calls `onBackButton` of the latest layer.
   */
  hasUnsavedWork?: () => boolean
  /** Shows a special confirm dialog instead of the standard one. Returns whether the user wants to leave. */
  confirmLeaving?: () => Promise<boolean>
}

/** All open layers, the latest last. */
export const layers: Layer[] = []

/** Belongs to the latest navigation to another screen, and ends when that navigation is cancelled. */
let currentNavigation = new Lifetime()
/** Cancels a navigation whose screen is still loading. Called when the user does something on the current screen. */
export const cancelNavigation = (): void => currentNavigation.end()
/** Called when a navigation starts. Cancels the previous one. The returned lifetime ends when this one is cancelled. */
export function registerCancellableNavigation(): Lifetime {
  cancelNavigation()
  return currentNavigation = new Lifetime()
}

let handleOpenedLayer = () => {}
export const onLayerOpened = (callback: () => void): void => void (handleOpenedLayer = callback)

/** Adds a layer above the screen. The back button then closes this layer first. Returns a function that removes it. */
export function pushLayer(layer: Layer): () => void {
  cancelNavigation()
  layers.push(layer)
  handleOpenedLayer()
  return () => {
    const index = layers.indexOf(layer)
    if (index >= 0)
      layers.splice(index, 1)
  }
}
