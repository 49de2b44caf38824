/**
 * What lies over a screen, the latest last: views in its place, dialogs, questions, and requests that cover it. The
 * phone's back key meets the latest alone.
 */
export interface Layer {
  /** What the back key does. */
  back: () => unknown
  /** Something would be lost: whoever leaves the screen by another way is asked as well. */
  loses?: () => boolean
  /** Asked before that, where it isn't the usual question. */
  ask?: () => Promise<boolean>
}

export const layers: Layer[] = []

let changed = () => {}
export const followLayers = (follow: () => void) => void (changed = follow)

/** The result takes it away again. */
export function lay(layer: Layer) {
  layers.push(layer)
  changed()
  return () => {
    const at = layers.indexOf(layer)
    if (at < 0)
      return
    layers.splice(at, 1)
    changed()
  }
}
