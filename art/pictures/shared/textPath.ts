/**
 * Converts text to SVG paths, so that a picture looks the same on computers without the font. The font is the display
 * font of the screens. It consists of many small files, and each file contains some of the characters.
 */
import type { Font } from 'fontkit'
import { readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import { create } from 'fontkit'
import { formatSvgNumber } from './svg'

const require = createRequire(import.meta.url)
const charactersByFile = Object.entries(require('@fontsource/zcool-kuaile/unicode.json') as Record<string, string>)

const openFonts = new Map<string, Font>()

function includesCharacter(unicodeRange: string, codePoint: number) {
  return unicodeRange.split(',').some((part) => {
    const [from, to = from] = part.slice(2).split('-').map(text => Number.parseInt(text, 16))
    return codePoint >= from! && codePoint <= to!
  })
}

function getGlyph(char: string) {
  const fontFile = charactersByFile.find(([, range]) => includesCharacter(range, char.codePointAt(0)!))
  if (!fontFile)
    throw new Error(`The display font has no ${char}`)
  const fileName = fontFile[0].replace(/[[\]]/g, '')
  if (!openFonts.has(fileName))
    openFonts.set(fileName, create(readFileSync(require.resolve(`@fontsource/zcool-kuaile/files/zcool-kuaile-${fileName}-400-normal.woff`))) as Font)
  const font = openFonts.get(fileName)!
  return { glyph: font.glyphForCodePoint(char.codePointAt(0)!), unit: 1 / font.unitsPerEm }
}

/** Returns a line of text as one path. `alignment` says whether `x` is its middle or its start. */
export function getTextPath(text: string, x: number, baselineY: number, fontSize: number, letterSpacing = 0, alignment: 'middle' | 'start' = 'middle'): string {
  const glyphs = Array.from(text, getGlyph)
  const width = glyphs.reduce((sum, { glyph, unit }) => sum + glyph.advanceWidth * unit * fontSize + letterSpacing, -letterSpacing)
  let nextLeft = alignment === 'middle' ? x - width / 2 : x
  return glyphs.map(({ glyph, unit }) => {
    const glyphLeft = nextLeft
    nextLeft += glyph.advanceWidth * unit * fontSize + letterSpacing
    // In a font, y increases upwards. In SVG, y increases downwards.
    return glyph.path.toSVG().replace(/(-?[\d.]+) (-?[\d.]+)/g, (_, px, py) => `${formatSvgNumber(glyphLeft + px * unit * fontSize)} ${formatSvgNumber(baselineY - py * unit * fontSize)}`)
  }).join('')
}
