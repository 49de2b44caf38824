/**
 * Text as outlines, from the display font that the pages use too, so a picture looks the same on every machine. The
 * font comes as many small files by character range.
 */
import type { Font } from 'fontkit'
import { readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import { create } from 'fontkit'
import { n } from './shape'

const require = createRequire(import.meta.url)
const ranges = Object.entries(require('@fontsource/zcool-kuaile/unicode.json') as Record<string, string>)

const opened = new Map<string, Font>()

function covers(range: string, code: number) {
  return range.split(',').some((part) => {
    const [from, to = from] = part.slice(2).split('-').map(text => Number.parseInt(text, 16))
    return code >= from! && code <= to!
  })
}

function glyphOf(char: string) {
  const found = ranges.find(([, range]) => covers(range, char.codePointAt(0)!))
  if (!found)
    throw new Error(`The display font has no ${char}`)
  const name = found[0].replace(/[[\]]/g, '')
  if (!opened.has(name))
    opened.set(name, create(readFileSync(require.resolve(`@fontsource/zcool-kuaile/files/zcool-kuaile-${name}-400-normal.woff`))) as Font)
  const font = opened.get(name)!
  return { glyph: font.glyphForCodePoint(char.codePointAt(0)!), unit: 1 / font.unitsPerEm }
}

/** A line of text around x, or from there on, on the baseline y, as one path of the given height. */
export function lettering(text: string, x: number, y: number, size: number, spacing = 0, from: 'middle' | 'start' = 'middle') {
  const glyphs = Array.from(text, glyphOf)
  const width = glyphs.reduce((sum, { glyph, unit }) => sum + glyph.advanceWidth * unit * size + spacing, -spacing)
  let left = from === 'middle' ? x - width / 2 : x
  return glyphs.map(({ glyph, unit }) => {
    const start = left
    left += glyph.advanceWidth * unit * size + spacing
    // Fonts count upwards, pictures downwards.
    return glyph.path.toSVG().replace(/(-?[\d.]+) (-?[\d.]+)/g, (_, px, py) => `${n(start + px * unit * size)} ${n(y - py * unit * size)}`)
  }).join('')
}
