/**
 * Layers above the current screen: views that replace its content, dialogs, and loading overlays. The phone's back
 * button closes only the latest layer.
 */
import { Lifetime } from './lifetime'

export interface Layer {
  /** Called when the user presses the phone's back button. */
  back: () => unknown
  /** Returns whether the user would lose work by leaving the screen. Then every navigation asks for confirmation. */
  loses?: () => boolean
  /** Asks for confirmation and returns whether the user wants to leave. By default the standard dialog is shown. */
  ask?: () => Promise<boolean>
}

/** All open layers, the latest last. */
export const layers: Layer[] = []

/** Belongs to the latest navigation to another screen, and ends when that navigation is cancelled. */
let currentNavigation = new Lifetime()
/**
 * Cancels a navigation while the next screen is still loading, because the user does something on the current screen.
 */
export const stay = (): void => currentNavigation.end()
/** Starts a navigation and cancels the previous one. The returned lifetime ends when this navigation is cancelled. */
export function setOut(): Lifetime {
  stay()
  return currentNavigation = new Lifetime()
}

let handleOpenedLayer = () => {}
export const followLayers = (callback: () => void): void => void (handleOpenedLayer = callback)

/** Opens a layer above the screen. Returns a function that closes it. */
export function lay(layer: Layer): () => void {
  stay()
  layers.push(layer)
  handleOpenedLayer()
  return () => {
    const index = layers.indexOf(layer)
    if (index >= 0)
      layers.splice(index, 1)
  }
}

/** A navigation that the user has requested, for example with the back button or a link. */
export interface Step {
  /**
   * Number of entries to move in the browser history. Negative means back. 0 for a link, because it adds a new entry.
   */
  by: number
  /**
   * Set if the navigation leads to an additional history entry (see `decideNavigation`).
   * "itself": another entry of the current screen.
   * "replaced": the first entry of a screen whose second entry was replaced by the current screen.
   */
  to?: 'itself' | 'replaced'
  /** True if the user was signed out. Then no confirmation is needed, because the user can't stay. */
  out?: boolean
}

/**
 * "made": allow the navigation.
 * "on": skip this history entry and go back to the entry before it.
 * "back": stay on the screen and close the latest layer.
 * A layer: ask for confirmation first, because the user would lose the work in this layer.
 */
export type Outcome = 'made' | 'on' | 'back' | Layer

/**
 * Decides whether a navigation is allowed.
 *
 * A screen gets a second entry in the browser history when its first layer opens. The back button then only leads to
 * the first entry of the same screen, so the layer can be closed instead. If no layer is open, the first entry is
 * skipped.
 */
export function outcome({ by: historyOffset, to: additionalEntry, out: isSignedOut }: Step, openLayers: readonly Layer[]): Outcome {
  if (historyOffset === -1 && openLayers.length)
    return 'back'
  if (additionalEntry)
    return historyOffset < 0 ? 'on' : 'made'
  return openLayers.find(layer => !isSignedOut && layer.loses?.()) ?? 'made'
}
