/**
 * Stores the pictures that users upload, and serves them. Also serves the avatars and the QR code that the service
 * draws.
 */
import type { HonoRequest } from 'hono'
import type { Database } from './database'
import type { StudentHandlers } from './handlerTypes'
import { randomBytes } from 'node:crypto'
import { rmSync } from 'node:fs'
import { mkdir, readFile, writeFile } from 'node:fs/promises'
import { basename, join } from 'node:path'
import { Hono } from 'hono'
import { etag } from 'hono/etag'
import { avatarFileNames, drawAvatarSvg } from './demo/avatars'
import { createQrCodeSvg } from './qrcode'
import { runInQueue } from './taskQueues'
import { rejectRequest } from './validation'

const maxUploadBytes = 10 * 1024 * 1024
/**
 * Maximum number of pixels of an uploaded picture: enough for a photo with 108 megapixels. Even a small file can contain
 * a huge picture, and converting a picture needs up to 9 bytes per pixel.
 */
const maxPixels = 110_000_000
/**
 * Content types of uploaded pictures, by format or file extension. New uploads are stored as WebP. Older uploads are
 * still stored in their original format, and some of them have the extension "jpg".
 */
const contentTypes: Record<string, string> = { jpeg: 'image/jpeg', jpg: 'image/jpeg', png: 'image/png', webp: 'image/webp' }
const uploadName = /^[\w-]{24}\.(?:jpe?g|png|webp)$/

/**
 * Maximum length of the shorter side of a stored picture, in pixels. This is enough for the largest avatar on any
 * screen. Larger pictures would slow down pages that show a whole class.
 */
const maxShorterSide = 400

/**
 * Converts an uploaded picture to a small, upright WebP picture. Metadata is removed, because photos can contain the
 * location and the camera.
 */
async function convertToSmallWebp(file: File): Promise<Uint8Array> {
  // Load this library only when it is needed, so that the service starts faster.
  const { default: sharp } = await import('sharp')
  // The cache would keep hundreds of megabytes of each large photo in memory.
  sharp.cache(false)
  // Some phones save photos with a small error in the header. This option accepts them, but refuses incomplete files.
  const picture = sharp(await file.arrayBuffer(), { failOn: 'error', limitInputPixels: false })
  const { format, width, height } = await picture.metadata().catch(() => ({ format: '', width: 0, height: 0 }))
  if (!(format in contentTypes))
    rejectRequest('请选择 JPG 或 PNG 图片')
  if (width * height > maxPixels)
    rejectRequest('图片不能超过1.1亿像素，请换一张')
  return picture
    .autoOrient()
    .resize({ width: maxShorterSide, height: maxShorterSide, fit: 'outside', withoutEnlargement: true })
    .webp()
    .toBuffer()
    .catch(() => rejectRequest('图片已损坏，请换一张'))
}

export function createPictureUploadHandlers(uploadFolder: string) {
  return {
    async uploadFile(_, form) {
      const file = form instanceof FormData ? form.get('file') : null
      if (!(file instanceof File) || !file.size)
        rejectRequest('请选择一张图片')
      if (file.size >= maxUploadBytes)
        rejectRequest('图片必须小于 10MB，请换一张')
      // Convert only one picture at a time, because a large one needs much memory.
      const bytes = await runInQueue('pictures', () => convertToSmallWebp(file))
      const fileName = `${randomBytes(18).toString('base64url')}.webp`
      await mkdir(uploadFolder, { recursive: true })
      await writeFile(join(uploadFolder, fileName), bytes)
      return { file_url: `/uploads/${fileName}` }
    },
  } satisfies Partial<StudentHandlers>
}

/**
 * Deletes an uploaded picture if no account uses it. Waits until the new data is stored, so that the stored data never
 * refers to a deleted picture.
 */
export function deletePictureIfUnused(database: Database, uploadFolder: string, address: string): void {
  const isUsed = database.selectFirst('SELECT id FROM accounts WHERE avatar = :address', { address })
  if (address.startsWith('/uploads/') && !isUsed)
    database.afterCommit(() => rmSync(join(uploadFolder, basename(address)), { force: true }))
}

/** Checks the address of an avatar. Accepts only pictures of this service, not of another website. */
export function validateAvatarAddress(value: unknown): string {
  const address = typeof value === 'string' ? value : ''
  const fileName = basename(address)
  const isUpload = address === `/uploads/${fileName}` && uploadName.test(fileName)
  const isDrawnAvatar = address === `/pictures/${fileName}` && avatarFileNames.includes(fileName)
  return isUpload || isDrawnAvatar ? address : rejectRequest('头像有误，请重新上传')
}

/**
 * Returns the address at which the child's browser has opened the student edition. The QR code contains this address.
 *
 * Behind a proxy server, only the page that requests the picture knows it. If this page has another origin, for example
 * in a phone app, the browser doesn't send the path of the page. Then the address of the service is used.
 */
function getStudentEditionAddress(request: HonoRequest): string {
  const pageAddress = request.header('Referer')?.match(/^https?:\/\/[^?]+\/student\//)?.[0]
  return pageAddress ?? new URL('/student/', request.url).href
}

/** Draws the QR code or an avatar. Returns undefined if there is no picture with this name. */
function drawPicture(fileName: string, studentEditionAddress: string): string | undefined {
  if (fileName === 'qrcode.svg')
    return createQrCodeSvg(studentEditionAddress)
  if (avatarFileNames.includes(fileName))
    return drawAvatarSvg(fileName)
  return undefined
}

const permanentCacheHeaders = { 'Cache-Control': 'public, max-age=31536000, immutable', 'X-Content-Type-Options': 'nosniff' }

export function createPictureRoutes(uploadFolder: string): Hono {
  return new Hono()
    .get('/uploads/:name', async (context, next) => {
      const fileName = context.req.param('name')
      const bytes = uploadName.test(fileName) ? await readFile(join(uploadFolder, fileName)).catch(() => null) : null
      if (!bytes)
        return next()
      const extension = fileName.split('.')[1]!
      return context.body(bytes, 200, { ...permanentCacheHeaders, 'Content-Type': contentTypes[extension]! })
    })
    .get('/pictures/:name', etag(), (context, next) => {
      const svg = drawPicture(context.req.param('name'), getStudentEditionAddress(context.req))
      if (!svg)
        return next()
      return context.body(svg, 200, { 'Cache-Control': 'no-cache', 'Content-Type': 'image/svg+xml', 'X-Content-Type-Options': 'nosniff' })
    })
}
