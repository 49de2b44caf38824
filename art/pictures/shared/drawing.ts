/** Converts SVG drawings into the image files that the screens load. */
import type { ArtFile } from '../../artFile'
import { Buffer } from 'node:buffer'
import sharp from 'sharp'

/** File content that takes long to create. `make` isn't called if the file exists and `source` hasn't changed. */
export type DeferredFile = Omit<ArtFile, 'file'>

export interface Drawing {
  width: number
  height: number
  /** SVG elements. */
  elements: string
  /** Image pixels per SVG unit. More than 1 keeps small pictures sharp on high-resolution screens. */
  pixelsPerUnit: number
}

export function createDrawing(width: number, height: number, svgElements: string, pixelsPerUnit = 1): Drawing {
  return { width, height, elements: svgElements, pixelsPerUnit }
}

export function convertDrawingToSvg({ width, height, elements, pixelsPerUnit }: Drawing): string {
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${Math.round(width * pixelsPerUnit)}" height="${Math.round(height * pixelsPerUnit)}" viewBox="0 0 ${width} ${height}">${elements}</svg>`
}

/**
 * Compression by file type. PNG files are small, because flat drawings need only 256 colours. Some large
 * landscapes are JPG files, or WebP files if they must load especially fast.
 */
export const compressionSettings = {
  jpg: { quality: 80, mozjpeg: true },
  webp: { quality: 75, effort: 6 },
  png: { palette: true, colours: 256, quality: 100, dither: 0.7, effort: 8, compressionLevel: 9 },
}

/** Converts an SVG to a JPG, WebP or PNG image, depending on the ending of `fileName`. */
export function convertSvgToImage(svgText: string, fileName: string): Promise<Buffer> {
  const picture = sharp(Buffer.from(svgText))
  if (fileName.endsWith('.jpg'))
    return picture.flatten({ background: '#FFFFFF' }).jpeg(compressionSettings.jpg).toBuffer()
  return fileName.endsWith('.webp') ? picture.webp(compressionSettings.webp).toBuffer() : picture.png(compressionSettings.png).toBuffer()
}
