/** Pictures that users send, kept under names of the service's own, and those that it draws itself. */
import type { StudentHandlers } from './handlers'
import type { Store } from './store'
import { randomBytes } from 'node:crypto'
import { mkdir, readFile, rm, writeFile } from 'node:fs/promises'
import { basename, join } from 'node:path'
import { Hono } from 'hono'
import { etag } from 'hono/etag'
import { refuse } from './check'
import { face, faces } from './demo/faces'
import { qrPicture } from './qrcode'

const largest = 10 * 1024 * 1024
/** Of pictures that can be sent. Those of former days were kept as they came, some of them named "jpg". */
const types: Record<string, string> = { jpeg: 'image/jpeg', jpg: 'image/jpeg', png: 'image/png', webp: 'image/webp' }
const uploadName = /^[\w-]{24}\.(?:jpe?g|png|webp)$/

/** As sharp as the largest head picture needs on any screen. A page of a class shows several. */
const side = 400

/** Drawn anew from what the file holds, small and the right way up: the place and the camera that a photo names don't come along. */
async function redrawn(file: File) {
  // Nobody waits for it at the start.
  const { default: sharp } = await import('sharp')
  const picture = sharp(await file.arrayBuffer())
  const { format } = await picture.metadata().catch(() => ({ format: '' }))
  if (!(format in types))
    refuse('请选择 JPG、PNG 或 WebP 图片')
  return picture.autoOrient().resize({ width: side, height: side, fit: 'outside', withoutEnlargement: true }).webp().toBuffer().catch(() => refuse('图片已损坏，请换一张'))
}

export function uploads(folder: string) {
  return {
    async uploadFile(_, form) {
      const file = form instanceof FormData ? form.get('file') : null
      if (!(file instanceof File) || !file.size)
        refuse('请选择一张图片')
      if (file.size >= largest)
        refuse('图片必须小于 10MB，请换一张')
      const bytes = await redrawn(file)
      const name = `${randomBytes(18).toString('base64url')}.webp`
      await mkdir(folder, { recursive: true })
      await writeFile(join(folder, name), bytes)
      return { file_url: `/uploads/${name}` }
    },
  } satisfies Partial<StudentHandlers>
}

/** Deletes an uploaded picture once nobody has it any more, in the file as well. */
export async function discard(store: Store, folder: string, picture: string) {
  await store.save()
  if (picture.startsWith('/uploads/') && !store.state.accounts.some(({ avatar }) => avatar === picture))
    await rm(join(folder, basename(picture)), { force: true })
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
    .get('/pictures/:name', etag(), (c, next) => {
      const name = c.req.param('name')
      // Whoever scans the code gets to the place at which this service was reached.
      const drawn = name === 'qrcode.svg' ? qrPicture(`${new URL(c.req.url).origin}/student/`) : faces.includes(name) && face(name)
      return drawn ? c.body(drawn, 200, { 'Cache-Control': 'no-cache', 'Content-Type': 'image/svg+xml', 'X-Content-Type-Options': 'nosniff' }) : next()
    })
}
