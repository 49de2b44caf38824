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

/** A requested navigation, for example by the back button or a link. */
export interface NavigationRequest {
  /**
   * Number of entries to move in the browser history. Negative means back. 0 for a link, because it adds a new entry.
   */
  historyOffset: number
  /**
   * Set if the navigation leads to one of the two history entries of a screen with layers (see `decideNavigation`).
   * "itself": the other entry of the current screen.
   * "replaced": the first entry of an earlier screen. The current screen has replaced its second entry.
   */
  additionalEntry?: 'itself' | 'replaced'
  /** True if the user was signed out. Then no confirmation is needed, because the user can't stay. */
  isSignedOut?: boolean
}

/**
 * "made": allow the navigation.
 * "on": skip this history entry and go back to the entry before it.
 * "back": stay on the screen and call `onBackButton` of the latest layer.
 * A layer: ask for confirmation first, because the user would lose the work in this layer.
 */
export type NavigationDecision = 'made' | 'on' | 'back' | Layer

/**
 * Decides whether a navigation is allowed.
 *
 * A screen gets a second entry in the browser history when its first layer opens. The back button then only leads to
 * the first entry of the same screen, so the layer can be closed instead. If no layer is open any more, the first
 * entry is skipped.
 */
export function decideNavigation({ historyOffset, additionalEntry, isSignedOut }: NavigationRequest, openLayers: readonly Layer[]): NavigationDecision {
  if (historyOffset === -1 && openLayers.length)
    return 'back'
  if (additionalEntry)
    return historyOffset < 0 ? 'on' : 'made'
  return openLayers.find(layer => !isSignedOut && layer.hasUnsavedWork?.()) ?? 'made'
}
