/**
 * Sizes in stylesheets are written in pixels of the 1920-wide design. Two floors keep a small phone usable, where the
 * design is drawn at less than a third:
 *
 *   12dp              scales with the page
 *   90tap             the same for what a finger must hit, never below 40 px
 *   font-size: 30dp   text that is read, never below 12 px, without a unit of its own
 */
import type { Plugin } from 'postcss'

const size = /(?<![\w.#-])(-?(?:\d+\.)?\d+)(dp|tap)\b/g

export const designPixels: Plugin = {
  postcssPlugin: 'design-pixels',
  Declaration(declaration) {
    if (!/\d(?:dp|tap)\b/.test(declaration.value))
      return
    const value = declaration.value.replace(size, (_, n, unit) => unit === 'tap' ? `max(40px, ${n} * var(--dp))` : `calc(${n} * var(--dp))`)
    declaration.value = declaration.prop === 'font-size' ? `max(12px, ${value})` : value
  },
}
