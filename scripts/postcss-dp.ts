/** Sizes in stylesheets are written in pixels of the 1920-wide design: `12dp`. This turns them into page sizes. */
import type { Plugin } from 'postcss'

const size = /(?<![\w.#-])(-?(?:\d+\.)?\d+)dp\b/g

export const designPixels: Plugin = {
  postcssPlugin: 'design-pixels',
  Declaration(declaration) {
    if (declaration.value.includes('dp'))
      declaration.value = declaration.value.replace(size, (_, n) => `calc(${n} * var(--dp))`)
  },
}
