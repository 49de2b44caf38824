/**
 * Sizes in stylesheets are written in pixels of the 1920-wide design. Two floors keep a small phone usable, where the
 * design is drawn at less than a third:
 *
 *   12dp              scales with the page
 *   90tap             the same for what a finger must hit, never below 40 px
 *   font-size: 30dp   text that is read, never below 12 px, without a unit of its own
 *
 * The control kits write pixels of a page that doesn't scale. Theirs become `--kit-px` (of `usePageScale`), all
 * but hairlines, so that every control of both kits grows with the page. Their variables move from the root to the
 * body, where the page's scale is known; any rule of ours outweighs them there.
 *
 * `@palette;` stands for the colours of the product, each as a variable, and `@media (--upright-phone)` for a phone held
 * upright.
 */
import type { Plugin } from 'postcss'
import { palette } from '../src/config/palette.ts'
import { uprightPhone } from '../src/config/uprightPhone.ts'

const size = /(?<![\w.#-])(-?(?:\d+\.)?\d+)(dp|tap)\b/g
const kits = /\/node_modules\/(?:element-plus|vant)\//
const kitSize = /(?<![\w.#-])(-?(?:\d*\.)?\d+)px\b/g

function scaled(value: string) {
  return value.replace(size, (_, n, unit) => unit === 'tap' ? `max(40px, ${n} * var(--dp))` : `calc(${n} * var(--dp))`)
}

function scaledKit(value: string) {
  return value.includes('url(') ? value : value.replace(kitSize, (px, n) => Math.abs(n) > 1 ? `calc(${n} * var(--kit-px))` : px)
}

const variable = (name: string) => `--${name.replace(/[A-Z]/g, letter => `-${letter.toLowerCase()}`)}`

export const designPixels: Plugin = {
  postcssPlugin: 'design-pixels',
  Once(root) {
    const isKit = kits.test(root.source?.input.file ?? '')
    root.walkDecls((declaration) => {
      const value = isKit ? scaledKit(declaration.value) : scaled(declaration.value)
      const isRead = declaration.prop === 'font-size' && (isKit ? /\dpx|var\(/.test(declaration.value) : value !== declaration.value)
      declaration.value = isRead ? `max(12px, ${value})` : value
    })
    root.walkAtRules('media', rule => void (rule.params = rule.params.replace('(--upright-phone)', uprightPhone)))
    root.walkAtRules('palette', (rule) => {
      rule.replaceWith(...Object.entries(palette).map(([name, value]) => ({ prop: variable(name), value, source: rule.source })))
    })
    if (isKit)
      root.walkRules(/^:root\b/, rule => void (rule.selector = ':where(body)'))
  },
}
