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

/**
 * Font families and their font files. If `onlyRange` is set, only the file with this range of characters is used.
 * The display font has only one weight. Don't use it in bold, because the browser draws blurred letters then.
 */
const fontFaces: [family: string, weight: string, fileFont: string, fileWeight: number, onlyRange?: string][] = [
  ['SourceHanSansCN-Regular', '400', 'noto-sans-sc', 400],
  ['SourceHanSansCN-Regular', '500', 'noto-sans-sc', 500],
  ['SourceHanSansCN-Regular', '700', 'noto-sans-sc', 700],
  ['SourceHanSansCN-Medium', '500', 'noto-sans-sc', 500],
  ['SourceHanSansCN-Normal', '400', 'noto-sans-sc', 400],
  ['BeadwiseDisplay', '400', 'zcool-kuaile', 400],
  // The digit 0 of the display font looks like an empty box, so another font replaces its Latin characters.
  // If two rules contain the same character, the browser uses the later rule.
  ['BeadwiseDisplay', '400', 'noto-sans-sc', 700, 'latin'],
]

/**
 * Returns the CSS source of the text font if the font is installed on the device, which is often the case.
 * Searching for a font blocks the page, so this function runs once for each row of `fontFaces`, not for each file.
 */
async function findInstalledFont(fileWeight: number): Promise<string | undefined> {
  const style = { 400: 'Regular', 500: 'Medium', 700: 'Bold' }[fileWeight]
  const source = `local("NotoSansCJKsc-${style}"), local("SourceHanSansSC-${style}")`
  return new FontFace('sought', source).load().then(() => source, () => undefined)
}

const fontRules = fontFaces.map(async ([family, weight, fileFont, fileWeight, onlyRange]) => {
  const createRule = (source: string, range: string) =>
    `@font-face{font-family:${family};font-weight:${weight};font-display:swap;src:${source};unicode-range:${range}}`
  const installedFont = fileFont === 'noto-sans-sc' && await findInstalledFont(fileWeight)
  if (installedFont)
    return createRule(installedFont, onlyRange ? ranges.latin : 'U+0-10FFFF')
  return Object.entries<string>(ranges).map(([name, range]) => {
    const url = fontFiles[`/node_modules/@fontsource/${fileFont}/files/${fileFont}-${name.replace(/[[\]]/g, '')}-${fileWeight}-normal.woff2`]
    return url && (onlyRange ?? name) === name ? createRule(`url("${url}")`, range) : ''
  }).join('')
})

// One stylesheet for all fonts, because the browser repeats the whole page layout after each change of the fonts.
const styleElement = document.createElement('style')
styleElement.textContent = (await Promise.all(fontRules)).join('')
document.head.append(styleElement)
