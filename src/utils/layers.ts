/**
 * What lies over a screen, the latest last: views in its place, dialogs, questions, and requests that cover it. The
 * phone's back key meets the latest alone.
 */
import { Lifetime } from './lifetime'

export interface Layer {
  /** What the back key does. */
  back: () => unknown
  /** Something would be lost: whoever leaves the screen by another way is asked as well. */
  loses?: () => boolean
  /** Asked before that, where it isn't the usual question. */
  ask?: () => Promise<boolean>
}

export const layers: Layer[] = []

/** A step to another screen is on its way, which may take seconds. */
let step = new Lifetime()
/** Whoever begins something else meanwhile has changed their mind, and stays. */
export const stay = () => step.end()
/** The latest step counts. Its lifetime ends when it is called off. */
export function setOut() {
  stay()
  return step = new Lifetime()
}

let changed = () => {}
export const followLayers = (follow: () => void) => void (changed = follow)

/** The result takes it away again. */
export function lay(layer: Layer) {
  stay()
  layers.push(layer)
  changed()
  return () => {
    const at = layers.indexOf(layer)
    if (at >= 0)
      layers.splice(at, 1)
  }
}

/** Somebody is about to go elsewhere. */
export interface Step {
  /** How many entries of the history further; back is less than none. A link of the page makes a new one, and goes none. */
  by: number
  /** To another entry of the same screen, or to the first of one that was replaced together with its second. */
  to?: 'itself' | 'replaced'
  /** The user has been signed out, can't stay, and is asked nothing. */
  out?: boolean
}

/** What becomes of the step: it is made; it goes on to the entry before; the latest layer goes back instead; or one is asked first. */
export type Outcome = 'made' | 'on' | 'back' | Layer

/**
 * A screen over which something lies, or has lain, has a second entry in the history, so that a step back meets this
 * screen first. Once nothing lies there any more, the step goes on.
 */
export function outcome({ by, to, out }: Step, over: readonly Layer[]): Outcome {
  if (by === -1 && over.length)
    return 'back'
  if (to)
    return by < 0 ? 'on' : 'made'
  return over.find(layer => !out && layer.loses?.()) ?? 'made'
}
