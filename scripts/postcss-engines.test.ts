import postcss from 'postcss'
import { expect, it } from 'vitest'
import { oldBrowserPlugin } from './postcss-engines'

const removeSpaces = (css: string) => css.replace(/\s/g, '')
const addFallbacks = (css: string) => removeSpaces(postcss([oldBrowserPlugin]).process(css, { from: undefined }).css)

it.each([
  ['a size relative to a container', '.a { width: min(50cqh, 1px) }', '@supports not (width: 1cqw) { .a { width: min(calc(50 * var(--cqh, 1vh)), 1px) } }'],
  ['a container', '.a { container-type: size }', '@supports not (width: 1cqw) { .a { animation: container 1ms } }'],
  ['the height of the window', '.a { --b: calc(100dvh - 1px); height: 100dvh }', '@supports not (height: 1dvh) { .a { --b: calc(100vh - 1px); height: 100vh } }'],
  ['a mixed colour', '.a { color: color-mix(in srgb, var(--b) 14%, #fff) }', '@supports not (color: color-mix(in srgb, red, red)) { .a { color: #fff } }'],
  ['two features in one value', '.a { width: min(50cqw, 9dvh) }', `
    @supports not (height: 1dvh) { .a { width: min(50cqw, 9vh) } }
    @supports not (width: 1cqw) {
      .a { width: min(calc(50 * var(--cqw, 1vw)), 9dvh) }
      @supports not (height: 1dvh) { .a { width: min(calc(50 * var(--cqw, 1vw)), 9vh) } }
    }`],
  ['separate transform properties', '.a { rotate: 45deg; translate: 0 -6px }', '@supports not (translate: none) { .a { transform: translate(0, -6px) rotate(45deg) } }'],
  ['separate transform properties in an animation', '@keyframes a { to { scale: 0 } }', '@supports not (translate: none) { @keyframes a { to { scale: 0; transform: scale(0) } } }'],
  ['a property that all browsers support (no fallback)', '.a { width: 1px }', ''],
])('adds a fallback for older browsers: %s', (_, css, fallback) => {
  expect(addFallbacks(css)).toBe(removeSpaces(css + fallback))
})

it('rewrites media queries in a syntax that older browsers support', () => {
  expect(addFallbacks('@media (width < 600px) and (min-aspect-ratio: 2 / 1) { .a { width: 1px } }')).toBe(removeSpaces('@media (max-width: 599.98px) and (min-aspect-ratio: 4 / 2) { .a { width: 1px } }'))
})

it('each added declaration refers to the source file', () => {
  const { root } = postcss([oldBrowserPlugin]).process('.a { scale: 0 } @keyframes a { to { scale: 0 } }', { from: 'a.css' })
  const files: unknown[] = []
  root.walkDecls(({ source }) => void files.push(source?.input.file))
  expect(files).toHaveLength(5)
  expect(files).not.toContain(undefined)
})
