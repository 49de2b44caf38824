import postcss from 'postcss'
import { expect, it } from 'vitest'
import { olderEngines } from './postcss-engines'

const bare = (css: string) => css.replace(/\s/g, '')
const translated = (css: string) => bare(postcss([olderEngines]).process(css, { from: undefined }).css)

it.each([
  ['a size of a container', '.a { width: min(50cqh, 1px) }', '@supports not (width: 1cqw) { .a { width: min(calc(50 * var(--cqh, 1vh)), 1px) } }'],
  ['a container', '.a { container-type: size }', '@supports not (width: 1cqw) { .a { animation: container 1ms } }'],
  ['the height of the window', '.a { --b: calc(100dvh - 1px); height: 100dvh }', '@supports not (height: 1dvh) { .a { --b: calc(100vh - 1px); height: 100vh } }'],
  ['a mixed colour', '.a { color: color-mix(in srgb, var(--b) 14%, #fff) }', '@supports not (color: color-mix(in srgb, red, red)) { .a { color: #fff } }'],
  ['moves', '.a { rotate: 45deg; translate: 0 -6px }', '@supports not (translate: none) { .a { transform: translate(0, -6px) rotate(45deg) } }'],
  ['moves of an animation', '@keyframes a { to { scale: 0 } }', '@supports not (translate: none) { @keyframes a { to { scale: 0; transform: scale(0) } } }'],
  ['nothing', '.a { width: 1px }', ''],
])('says once more what older engines don\'t understand: %s', (_, css, again) => {
  expect(translated(css)).toBe(bare(css + again))
})

it('says in words that every engine reads for which screens something holds', () => {
  expect(translated('@media (width < 600px) and (min-aspect-ratio: 2 / 1) { .a { width: 1px } }')).toBe(bare('@media (max-width: 599.98px) and (min-aspect-ratio: 4 / 2) { .a { width: 1px } }'))
})

it('says of each declaration from which file it comes', () => {
  const { root } = postcss([olderEngines]).process('.a { scale: 0 } @keyframes a { to { scale: 0 } }', { from: 'a.css' })
  const files: unknown[] = []
  root.walkDecls(({ source }) => void files.push(source?.input.file))
  expect(files).toHaveLength(5)
  expect(files).not.toContain(undefined)
})
