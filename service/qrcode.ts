/**
 * A QR code for a short address, as an SVG picture: always version 3 with the lowest error correction and the
 * first mask, which is all that 53 bytes need.
 */
import { Buffer } from 'node:buffer'

const size = 29
const dataBytes = 55
const checkBytes = 15
/** Says "lowest correction, first mask"; written twice. */
const format = '111011111000100'

/** Powers of 2 in the field of 256 that the code's arithmetic uses, and their logarithms. */
const powers: number[] = []
for (let at = 0, value = 1; at < 255; at++) {
  powers.push(value)
  value = value < 128 ? value * 2 : (value * 2) ^ 0x11D
}
const times = (a: number, b: number) => a && b ? powers[(powers.indexOf(a) + powers.indexOf(b)) % 255]! : 0

/** What is left when the bytes are divided by the product of all (x - 2^i). */
export function checkOf(bytes: readonly number[], length: number): number[] {
  const divisor = powers.slice(0, length).reduce<number[]>((product, root) =>
    [...product, 0].map((value, at) => value ^ times(product[at - 1] ?? 0, root)), [1])
  const rest = [...bytes, ...Array.from<number>({ length }).fill(0)]
  for (let at = 0; at < bytes.length; at++) {
    const lead = rest[at]!
    divisor.forEach((value, step) => rest[at + step]! ^= times(value, lead))
  }
  return rest.slice(bytes.length)
}

const bits = (value: number, length: number) => value.toString(2).padStart(length, '0')

function stream(text: string) {
  const bytes = [...Buffer.from(text)]
  const content = `0100${bits(bytes.length, 8)}${bytes.map(byte => bits(byte, 8)).join('')}0000`
  const data = content.match(/.{8}/g)!.map(byte => Number.parseInt(byte, 2))
  for (let filler = 0xEC; data.length < dataBytes; filler ^= 0xEC ^ 0x11)
    data.push(filler)
  return [...data, ...checkOf(data, checkBytes)].map(byte => bits(byte, 8)).join('')
}

/** Rows of dark and light squares, or null where the text is too long. */
export function qrSquares(text: string): boolean[][] | null {
  if (Buffer.byteLength(text) > dataBytes - 2)
    return null
  const squares: (boolean | undefined)[][] = Array.from({ length: size }, (_, row) =>
    // Every second square of row and column 6 is dark.
    Array.from({ length: size }, (_, column) => row === 6 ? column % 2 === 0 : column === 6 ? row % 2 === 0 : undefined))

  const rings = (row: number, column: number, radius: number, light: number[]) => {
    for (let y = Math.max(0, row - radius); y <= Math.min(size - 1, row + radius); y++) {
      for (let x = Math.max(0, column - radius); x <= Math.min(size - 1, column + radius); x++)
        squares[y]![x] = !light.includes(Math.max(Math.abs(y - row), Math.abs(x - column)))
    }
  }
  for (const [row, column] of [[3, 3], [3, size - 4], [size - 4, 3]] as const)
    rings(row, column, 4, [2, 4])
  rings(size - 7, size - 7, 2, [1])

  const set = (row: number, column: number, bit: string) => squares[row]![column] = bit === '1'
  const beside = [0, 1, 2, 3, 4, 5, 7, 8]
  for (let at = 0; at < 8; at++) {
    set(8, beside[at]!, format[at]!)
    set(beside[at]!, 8, format[14 - at]!)
    set(8, size - 8 + at, format[7 + at]!)
    set(size - 1 - at, 8, at < 7 ? format[at]! : '1')
  }

  // The bits run up and down in double columns from the right, past everything that stands already.
  const rest = stream(text)[Symbol.iterator]()
  for (let right = size - 1, up = true; right > 0; right -= right === 8 ? 3 : 2, up = !up) {
    for (let step = 0; step < size; step++) {
      const row = up ? size - 1 - step : step
      for (const column of [right, right - 1])
        squares[row]![column] ??= (rest.next().value === '1') !== ((row + column) % 2 === 0)
    }
  }
  return squares as boolean[][]
}

export function qrPicture(text: string): string | null {
  const path = qrSquares(text)?.flatMap((row, y) => row.map((dark, x) => dark ? `M${x} ${y}h1v1h-1z` : '')).join('')
  const edge = size + 8
  return path
    ? `<svg xmlns="http://www.w3.org/2000/svg" width="${edge * 10}" height="${edge * 10}" viewBox="-4 -4 ${edge} ${edge}" shape-rendering="crispEdges"><path fill="#fff" d="M-4-4h${edge}v${edge}h-${edge}z"/><path d="${path}"/></svg>`
    : null
}
