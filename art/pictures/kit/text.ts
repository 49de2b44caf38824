/**
 * Text as outlines, from the display font that the pages use too. The font comes as many small files by character
 * range; this reads the few tables that outlines need, so a picture looks the same on every machine.
 */
import type { Buffer } from 'node:buffer'
import { readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import { inflateSync } from 'node:zlib'
import { n } from './shape'

interface Piece { glyph: (code: number) => { path: string, advance: number } }

const require = createRequire(import.meta.url)
const ranges = Object.entries(require('@fontsource/zcool-kuaile/unicode.json') as Record<string, string>)

const opened = new Map<string, Piece>()

function covers(range: string, code: number) {
  return range.split(',').some((part) => {
    const [from, to = from] = part.slice(2).split('-').map(text => Number.parseInt(text, 16))
    return code >= from! && code <= to!
  })
}

function pieceFor(char: string) {
  const found = ranges.find(([, range]) => covers(range, char.codePointAt(0)!))
  if (!found)
    throw new Error(`The display font has no ${char}`)
  const name = found[0].replace(/[[\]]/g, '')
  if (!opened.has(name))
    opened.set(name, open(require.resolve(`@fontsource/zcool-kuaile/files/zcool-kuaile-${name}-400-normal.woff`)))
  return opened.get(name)!
}

function open(file: string): Piece {
  const woff = readFileSync(file)
  const tables: Record<string, Buffer> = {}
  for (let i = 0, entry = 44; i < woff.readUInt16BE(12); i++, entry += 20) {
    const [offset, packed, full] = [4, 8, 12].map(at => woff.readUInt32BE(entry + at)) as [number, number, number]
    const data = woff.subarray(offset, offset + packed)
    tables[woff.toString('latin1', entry, entry + 4)] = packed < full ? inflateSync(data) : data
  }
  const { cmap, head, hhea, hmtx, loca, glyf } = tables as Record<'cmap' | 'head' | 'hhea' | 'hmtx' | 'loca' | 'glyf', Buffer>
  const size = 1 / head.readUInt16BE(18)
  const widths = hhea.readUInt16BE(34)
  const glyphs = readMap(cmap)

  /** Contours as lists of points; a point off the curve is a control point. */
  function contours(index: number): { x: number, y: number, on: boolean }[][] {
    const [from, to] = [index, index + 1].map(i => head.readInt16BE(50) ? loca.readUInt32BE(4 * i) : 2 * loca.readUInt16BE(2 * i)) as [number, number]
    if (from === to)
      return []
    const data = glyf.subarray(from, to)
    const count = data.readInt16BE(0)
    if (count < 0)
      return compound(data)
    const ends = Array.from({ length: count }, (_, i) => data.readUInt16BE(10 + 2 * i))
    let at = 12 + 2 * count + data.readUInt16BE(10 + 2 * count)
    const flags: number[] = []
    while (flags.length <= ends.at(-1)!) {
      const flag = data[at++]!
      flags.push(flag, ...Array.from<number>({ length: flag & 8 ? data[at++]! : 0 }).fill(flag))
    }
    const axis = (short: number, same: number) => {
      let value = 0
      return flags.map((flag) => {
        if (flag & short)
          value += flag & same ? data[at++]! : -data[at++]!
        else if (!(flag & same))
          value += data.readInt16BE((at += 2) - 2)
        return value
      })
    }
    const xs = axis(2, 16)
    const ys = axis(4, 32)
    return ends.map((end, i) => flags.slice(i ? ends[i - 1]! + 1 : 0, end + 1)
      .map((flag, j) => ({ x: xs[(i ? ends[i - 1]! + 1 : 0) + j]!, y: ys[(i ? ends[i - 1]! + 1 : 0) + j]!, on: !!(flag & 1) })))
  }

  function compound(data: Buffer) {
    const parts: ReturnType<typeof contours> = []
    for (let at = 10, flags = 32; flags & 32;) {
      flags = data.readUInt16BE(at)
      const index = data.readUInt16BE(at + 2)
      const [dx, dy] = flags & 1 ? [data.readInt16BE(at + 4), data.readInt16BE(at + 6)] : [data.readInt8(at + 4), data.readInt8(at + 5)]
      at += (flags & 1 ? 8 : 6) + (flags & 8 ? 2 : flags & 64 ? 4 : flags & 128 ? 8 : 0)
      parts.push(...contours(index).map(points => points.map(p => ({ ...p, x: p.x + dx, y: p.y + dy }))))
    }
    return parts
  }

  return {
    glyph(code) {
      const index = glyphs(code)
      return {
        advance: hmtx.readUInt16BE(4 * Math.min(index, widths - 1)) * size,
        path: contours(index).map(points => outlineOf(points.map(p => ({ ...p, x: p.x * size, y: -p.y * size })))).join(''),
      }
    },
  }
}

function readMap(cmap: Buffer) {
  const subtables = Array.from({ length: cmap.readUInt16BE(2) }, (_, i) => cmap.subarray(cmap.readUInt32BE(8 + 8 * i)))
  const table = subtables.find(table => table.readUInt16BE(0) === 4)!
  const segments = table.readUInt16BE(6)
  return (code: number) => {
    for (let i = 0; i < segments; i += 2) {
      if (code > table.readUInt16BE(14 + i))
        continue
      const start = table.readUInt16BE(16 + segments + i)
      const shift = table.readUInt16BE(16 + 2 * segments + i)
      const place = 16 + 3 * segments + i
      const offset = table.readUInt16BE(place)
      if (code < start)
        return 0
      return (offset ? table.readUInt16BE(place + offset + 2 * (code - start)) : code) + shift & 0xFFFF
    }
    return 0
  }
}

function outlineOf(points: { x: number, y: number, on: boolean }[]) {
  const between = (a: { x: number, y: number }, b: { x: number, y: number }) => ({ x: (a.x + b.x) / 2, y: (a.y + b.y) / 2 })
  const first = points.find((point, i) => i === 0 && point.on) ?? (points.at(-1)!.on ? points.at(-1)! : between(points[0]!, points.at(-1)!))
  const t = (p: { x: number, y: number }) => `${p.x.toFixed(4)} ${p.y.toFixed(4)}`
  const parts = points.map((point, i) => {
    const next = points[i + 1] ?? { ...first, on: true }
    return point.on ? `L${t(point)}` : `Q${t(point)} ${t(next.on ? next : between(point, next))}`
  })
  return `M${t(first)}${parts.join('')}Z`
}

/** A line of text around x, on the baseline y, as one path of the given height. */
export function lettering(text: string, x: number, y: number, size: number, spacing = 0) {
  const glyphs = Array.from(text, char => pieceFor(char).glyph(char.codePointAt(0)!))
  const width = glyphs.reduce((sum, { advance }) => sum + advance * size + spacing, -spacing)
  let left = x - width / 2
  return glyphs.map(({ path, advance }) => {
    const from = left
    left += advance * size + spacing
    return path.replace(/(-?[\d.]+) (-?[\d.]+)/g, (_, px, py) => `${n(from + px * size)} ${n(y + py * size)}`)
  }).join('')
}
