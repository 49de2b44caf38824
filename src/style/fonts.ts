/**
 * Adds the fonts to the page. Each font is split into files by character range. The browser loads a file when the page
 * shows one of its characters. Until the file is loaded, the browser uses a system font.
 *
 * This is a script and not a stylesheet, because both fonts have the same character ranges and can share one list.
 */
import ranges from '@fontsource/noto-sans-sc/unicode.json'

const fontFiles = import.meta.glob<string>([
  '/node_modules/@fontsource/noto-sans-sc/files/noto-sans-sc-{[0-9]*,latin}-{400,500,700}-normal.woff2',
  '/node_modules/@fontsource/zcool-kuaile/files/zcool-kuaile-[0-9]*-400-normal.woff2',
], { eager: true, query: '?url&no-inline', import: 'default' })

/** Defines which font files the page uses for a font family. */
interface FontDefinition {
  family: string
  weight: 400 | 500 | 700
  fileFont: 'noto-sans-sc' | 'zcool-kuaile'
  fileWeight: 400 | 500 | 700
  /** Uses the files only for Latin characters. */
  isOnlyForLatin?: true
}

/**
 * The display font has only one weight. It is defined as bold, because its text is drawn in bold. With another weight
 * here, the browser would thicken the letters, and they would look blurred.
 */
const fontDefinitions: FontDefinition[] = [
  { family: 'SourceHanSansCN-Regular', weight: 400, fileFont: 'noto-sans-sc', fileWeight: 400 },
  { family: 'SourceHanSansCN-Regular', weight: 500, fileFont: 'noto-sans-sc', fileWeight: 500 },
  { family: 'SourceHanSansCN-Regular', weight: 700, fileFont: 'noto-sans-sc', fileWeight: 700 },
  { family: 'SourceHanSansCN-Medium', weight: 500, fileFont: 'noto-sans-sc', fileWeight: 500 },
  { family: 'SourceHanSansCN-Normal', weight: 400, fileFont: 'noto-sans-sc', fileWeight: 400 },
  { family: 'BeadwiseDisplay', weight: 700, fileFont: 'zcool-kuaile', fileWeight: 400 },
  // The digit 0 of the display font looks like an empty box, so another font replaces its Latin characters.
  // If two rules contain the same character, the browser uses the later rule.
  { family: 'BeadwiseDisplay', weight: 700, fileFont: 'noto-sans-sc', fileWeight: 700, isOnlyForLatin: true },
]

/** Creates a CSS rule. `source` says where the browser finds the font, and `range` for which characters it is used. */
function createRule({ family, weight }: FontDefinition, source: string, range: string): string {
  return `@font-face{font-family:${family};font-weight:${weight};font-display:swap;src:${source};unicode-range:${range}}`
}

/**
 * Returns the CSS source of the text font if the font is installed on the device, which is often the case.
 * Searching for a font blocks the page, so this function runs once for each font definition, not for each file.
 */
async function findInstalledFont(fileWeight: FontDefinition['fileWeight']): Promise<string | undefined> {
  const style = { 400: 'Regular', 500: 'Medium', 700: 'Bold' }[fileWeight]
  const source = `local("NotoSansCJKsc-${style}"), local("SourceHanSansSC-${style}")`
  return new FontFace('sought', source).load().then(() => source, () => undefined)
}

/** Creates a rule for each font file, with the characters that the file contains. */
function createRulesForFiles(font: FontDefinition): string {
  const { fileFont, fileWeight, isOnlyForLatin } = font
  const usedRanges: Record<string, string> = isOnlyForLatin ? { latin: ranges.latin } : ranges
  let rules = ''
  for (const [name, range] of Object.entries(usedRanges)) {
    const nameInPath = name.replace(/[[\]]/g, '')
    const url = fontFiles[`/node_modules/@fontsource/${fileFont}/files/${fileFont}-${nameInPath}-${fileWeight}-normal.woff2`]
    // `fontFiles` doesn't contain all ranges, for example not the Cyrillic characters.
    if (url)
      rules += createRule(font, `url("${url}")`, range)
  }
  return rules
}

async function createFontRules(font: FontDefinition): Promise<string> {
  const installedFont = font.fileFont === 'noto-sans-sc' ? await findInstalledFont(font.fileWeight) : undefined
  if (installedFont)
    return createRule(font, installedFont, font.isOnlyForLatin ? ranges.latin : 'U+0-10FFFF')
  return createRulesForFiles(font)
}

async function addFonts() {
  // One stylesheet for all fonts, because the browser repeats the whole page layout after each change of the fonts.
  const styleElement = document.createElement('style')
  styleElement.textContent = (await Promise.all(fontDefinitions.map(createFontRules))).join('')
  document.head.append(styleElement)
  // Safari ignores new fonts while it is loading another style sheet.
  while (!document.fonts.size)
    await new Promise(requestAnimationFrame)
}

/**
 * Resolves when the page has the fonts. This module doesn't wait for it with `await`: in Safari, the second import of a
 * module resolves too early if the module is still waiting.
 */
export const fontsAdded = addFonts()
