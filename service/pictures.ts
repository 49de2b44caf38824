/** Pictures that users send, kept under names of the service's own, and those that it draws itself. */
import type { StudentHandlers } from './handlers'
import { Buffer } from 'node:buffer'
import { randomBytes } from 'node:crypto'
import { mkdir, readFile, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { Hono } from 'hono'
import { refuse } from './check'
import { face, faces } from './demo/faces'
import { qrPicture } from './qrcode'

const largest = 10 * 1024 * 1024
const types: Record<string, string> = { jpg: 'image/jpeg', png: 'image/png', webp: 'image/webp' }
const uploadName = /^[\w-]{24}\.(?:jpg|png|webp)$/

/** The kind of a picture by what it holds; its name and stated type may say anything. */
function kindOf(bytes: Buffer) {
  if (bytes.subarray(0, 3).equals(Buffer.from([0xFF, 0xD8, 0xFF])))
    return 'jpg'
  if (bytes.subarray(0, 8).equals(Buffer.from([0x89, 0x50, 0x4E, 0x47, 0x0D, 0x0A, 0x1A, 0x0A])))
    return 'png'
  if (bytes.toString('latin1', 0, 4) === 'RIFF' && bytes.toString('latin1', 8, 12) === 'WEBP')
    return 'webp'
  return refuse('请选择 JPG、PNG 或 WebP 图片')
}

export function uploads(folder: string) {
  return {
    async uploadFile(_, form) {
      const file = form instanceof FormData ? form.get('file') : null
      if (!(file instanceof File))
        refuse('请选择一张图片')
      if (file.size >= largest)
        refuse('图片必须小于 10MB，请换一张')
      const bytes = Buffer.from(await file.arrayBuffer())
      const name = `${randomBytes(18).toString('base64url')}.${kindOf(bytes)}`
      await mkdir(folder, { recursive: true })
      await writeFile(join(folder, name), bytes)
      return { file_url: `/uploads/${name}` }
    },
  } satisfies Partial<StudentHandlers>
}

/** A head picture is one of the service's own files, never an address from elsewhere. */
export function pictureAddress(value: unknown): string {
  const [, place, name] = typeof value === 'string' ? value.match(/^\/(uploads|pictures)\/([^/]+)$/) ?? [] : []
  return (place === 'uploads' && uploadName.test(name!)) || (place === 'pictures' && faces.includes(name!)) ? value as string : refuse('头像有误，请重新上传')
}

const lasting = { 'Cache-Control': 'public, max-age=31536000, immutable', 'X-Content-Type-Options': 'nosniff' }

export function pictures(folder: string) {
  return new Hono()
    .get('/uploads/:name', async (c, next) => {
      const name = c.req.param('name')
      const bytes = uploadName.test(name) && await readFile(join(folder, name)).catch(() => null)
      return bytes ? c.body(bytes, 200, { ...lasting, 'Content-Type': types[name.split('.')[1]!]! }) : next()
    })
    .get('/pictures/:name', (c, next) => {
      const name = c.req.param('name')
      // Whoever scans the code gets to the place at which this service was reached.
      const drawn = name === 'qrcode.svg' ? qrPicture(`${new URL(c.req.url).origin}/student/`) : faces.includes(name) && face(name)
      return drawn ? c.body(drawn, 200, { 'Content-Type': 'image/svg+xml', 'X-Content-Type-Options': 'nosniff' }) : next()
    })
}
