/**
 * The fonts of the pages, in pieces by character range: a piece is loaded when the page shows one of its characters.
 * They are written here and not in a stylesheet, because both designs are cut at the same characters and so share
 * one list of ranges. Text stands in the system's font until its piece has come.
 */
import ranges from '@fontsource/noto-sans-sc/unicode.json'

const pieces = import.meta.glob<string>([
  '/node_modules/@fontsource/noto-sans-sc/files/noto-sans-sc-{[0-9]*,latin}-{400,500,700}-normal.woff2',
  '/node_modules/@fontsource/zcool-kuaile/files/zcool-kuaile-[0-9]*-400-normal.woff2',
], { eager: true, query: '?url&no-inline', import: 'default' })

/**
 * Family, weight in the page, design and weight of the files, and the only piece that is taken if it isn't all.
 * The display font has one weight. What a browser makes of it as bold is smeared.
 */
const faces: [family: string, weight: string, design: string, cut: number, only?: string][] = [
  ['SourceHanSansCN-Regular', '400', 'noto-sans-sc', 400],
  ['SourceHanSansCN-Regular', '500', 'noto-sans-sc', 500],
  ['SourceHanSansCN-Regular', '700', 'noto-sans-sc', 700],
  ['SourceHanSansCN-Medium', '500', 'noto-sans-sc', 500],
  ['SourceHanSansCN-Normal', '400', 'noto-sans-sc', 400],
  ['BeadwiseDisplay', '400', 'zcool-kuaile', 400],
  // The zeros of that design look like empty boxes. Of two pieces with the same character the later one counts.
  ['BeadwiseDisplay', '400', 'noto-sans-sc', 700, 'latin'],
]

/** Many devices have the text font already, under one of these names. Looking for it holds up the page, so it is done once and not for each piece. */
async function onDevice(cut: number) {
  const style = { 400: 'Regular', 500: 'Medium', 700: 'Bold' }[cut]
  const source = `local("NotoSansCJKsc-${style}"), local("SourceHanSansSC-${style}")`
  return new FontFace('sought', source).load().then(() => source, () => undefined)
}

const rules = faces.map(async ([family, weight, design, cut, only]) => {
  const rule = (source: string, range: string) =>
    `@font-face{font-family:${family};font-weight:${weight};font-display:swap;src:${source};unicode-range:${range}}`
  const found = design === 'noto-sans-sc' && await onDevice(cut)
  if (found)
    return rule(found, only ? ranges.latin : 'U+0-10FFFF')
  return Object.entries<string>(ranges).map(([name, range]) => {
    const url = pieces[`/node_modules/@fontsource/${design}/files/${design}-${name.replace(/[[\]]/g, '')}-${cut}-normal.woff2`]
    return url && (only ?? name) === name ? rule(`url("${url}")`, range) : ''
  }).join('')
})

// All in one stylesheet, since the page is laid out again whenever its fonts change.
const sheet = document.createElement('style')
sheet.textContent = (await Promise.all(rules)).join('')
document.head.append(sheet)
