/** A drawing is SVG with its size; sharp turns it into the file that the screens load. */
import type { Work } from '../../work'
import { Buffer } from 'node:buffer'
import sharp from 'sharp'

/** What takes too long to be made at every start. */
export type Made = Omit<Work, 'file'>

/** A picture's source: what is drawn, on a surface of the size that the screens expect. */
export interface Drawing {
  width: number
  height: number
  /** SVG elements. */
  parts: string
  /** Pixels per unit, for small pictures that sharp screens enlarge. */
  density: number
}

export function drawing(width: number, height: number, parts: string, density = 1): Drawing {
  return { width, height, parts, density }
}

export function svg({ width, height, parts, density }: Drawing) {
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${Math.round(width * density)}" height="${Math.round(height * density)}" viewBox="0 0 ${width} ${height}">${parts}</svg>`
}

/** Flat colours need few of them, which keeps a PNG small; large landscapes go into a JPG, and into WebP where each kB is waited for. */
export const settings = {
  jpg: { quality: 80, mozjpeg: true },
  webp: { quality: 75, effort: 6 },
  png: { palette: true, colours: 256, quality: 100, dither: 0.7, effort: 8, compressionLevel: 9 },
}

export function render(source: string, file: string) {
  const picture = sharp(Buffer.from(source))
  if (file.endsWith('.jpg'))
    return picture.flatten({ background: '#FFFFFF' }).jpeg(settings.jpg).toBuffer()
  return file.endsWith('.webp') ? picture.webp(settings.webp).toBuffer() : picture.png(settings.png).toBuffer()
}
