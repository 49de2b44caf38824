/**
 * PostCSS plugin that converts the size units of our style sheets. Sizes are written in pixels of a design that is
 * 1920 pixels wide. On a small phone the design is less than a third as large, so some sizes have a minimum:
 *
 *   12dp              scales with the page
 *   90tap             for elements that a finger taps: scales with the page, but is at least 40px
 *   font-size: 30dp   scales with the page, but is at least 12px
 *
 * The plugin also replaces two short forms: `@palette;` becomes one CSS variable for each colour of the application,
 * and `@media (--upright-phone)` becomes the media query for a phone in portrait orientation.
 *
 * The style sheets of the UI libraries use `px`, which doesn't scale with the page. The plugin converts `px` into
 * `--kit-px`, a variable that `usePageScaling` sets on the body. Lines of 1px stay as they are.
 */
import type { Plugin } from 'postcss'
import { palette } from '../src/config/palette.ts'
import { portraitPhoneQuery } from '../src/config/portraitPhone.ts'

const designSize = /(?<![\w.#-])(-?(?:\d+\.)?\d+)(dp|tap)\b/g
const libraryPath = /\/node_modules\/(?:element-plus|vant)\//
const pixelSize = /(?<![\w.#-])(-?(?:\d*\.)?\d+)px\b/g

function convertDesignSizes(value: string) {
  return value.replace(designSize, (_, n, unit) => unit === 'tap' ? `max(40px, ${n} * var(--dp))` : `calc(${n} * var(--dp))`)
}

function convertLibrarySizes(value: string) {
  return value.includes('url(') ? value : value.replace(pixelSize, (px, n) => Math.abs(n) > 1 ? `calc(${n} * var(--kit-px))` : px)
}

const toCssVariable = (name: string) => `--${name.replace(/[A-Z]/g, letter => `-${letter.toLowerCase()}`)}`

export const designPixelPlugin: Plugin = {
  postcssPlugin: 'design-pixels',
  Once(root) {
    const isLibrary = libraryPath.test(root.source?.input.file ?? '')
    root.walkDecls((declaration) => {
      const value = isLibrary ? convertLibrarySizes(declaration.value) : convertDesignSizes(declaration.value)
      const isTextSize = declaration.prop === 'font-size' && (isLibrary ? /\dpx|var\(/.test(declaration.value) : value !== declaration.value)
      declaration.value = isTextSize ? `max(12px, ${value})` : value
    })
    root.walkAtRules('media', rule => void (rule.params = rule.params.replace('(--upright-phone)', portraitPhoneQuery)))
    root.walkAtRules('palette', (rule) => {
      rule.replaceWith(...Object.entries(palette).map(([name, value]) => ({ prop: toCssVariable(name), value, source: rule.source })))
    })
    // The libraries define their CSS variables on the root, but `--kit-px` is only known on the body. `:where` lets our
    // own rules override these variables.
    if (isLibrary)
      root.walkRules(/^:root\b/, rule => void (rule.selector = ':where(body)'))
  },
}
