import { existsSync } from 'node:fs'
import { dirname, join } from 'node:path'
import sharp from 'sharp'
import { expect, it } from 'vitest'
import { studentCalls } from '@/config/service'
import { createService } from './index'
import { createQrCodeSvg } from './qrcode'
import { createDataFilePath, signIn } from './testing'

/** Signs in a student. Returns functions that upload pictures and set the student's avatar. */
async function signInStudent() {
  const dataFile = createDataFilePath()
  const service = createService({ dataFile })
  const student = await signIn(service, 'student1')
  return {
    async upload(bytes: Uint8Array, name = 'a.png') {
      const form = new FormData()
      form.set('file', new File([new Uint8Array(bytes)], name, { type: 'image/png' }))
      return (await student(studentCalls.uploadFile, form)).file_url
    },
    setAvatar: (avatar: string) => student(studentCalls.updateUserInfo, { avatar }),
    loadPicture: (picture: string) => service.request(`/api${picture}`, { headers: { Origin: 'https://school.example' } }),
    isStored: (picture: string) => existsSync(join(dirname(dataFile), picture)),
  }
}

/** Creates a portrait photo as phones save it: the picture lies on its side, and the metadata says how to rotate it. */
function createPhoto() {
  return sharp({ create: { width: 3000, height: 2000, channels: 3, background: '#FFD400' } })
    .withExif({ IFD0: { Model: 'Pocket 7' }, IFD3: { GPSLatitudeRef: 'N', GPSLatitude: '31/1 14/1 0/1' } })
    .withMetadata({ orientation: 6 })
}

it('stores a small copy of a photo without location and camera, and lets other websites draw the copy on a canvas', async () => {
  const { upload, loadPicture } = await signInStudent()
  const photo = await createPhoto().jpeg().toBuffer()
  expect(photo.includes('Pocket 7')).toBe(true)
  const picture = await upload(photo, '../../service.sqlite')
  expect(picture).toMatch(/^\/uploads\/[\w-]+\.webp$/)
  const reply = await loadPicture(picture)
  expect([reply.headers.get('content-type'), reply.headers.get('access-control-allow-origin')]).toEqual(['image/webp', 'https://school.example'])
  const { exif, width, height } = await sharp(await reply.arrayBuffer()).metadata()
  expect([exif, width, height]).toEqual([undefined, 400, 600])
  expect((await loadPicture('/uploads/..%2Fservice.sqlite')).status).toBe(404)
})

it.each([
  ['http://school.example:8080/student/', 'http://school.example:8080/student/'],
  ['https://school.example/student/?from=poster', 'https://school.example/student/'],
  ['https://school.example/abacus/student/', 'https://school.example/abacus/student/'],
  // From another origin, browsers send only the origin of the page. This may be a phone app, whose address parents can't
  // open.
  ['https://app.localhost/', 'http://127.0.0.1:4300/student/'],
  ['', 'http://127.0.0.1:4300/student/'],
])('the QR code on the poster of a child contains the address that the child\'s browser uses, also behind a proxy server: %s', async (pageAddress, expectedAddress) => {
  const service = createService({ dataFile: createDataFilePath() })
  const reply = await service.request('http://127.0.0.1:4300/api/pictures/qrcode.svg', { headers: { Referer: pageAddress } })
  expect(await reply.text()).toBe(createQrCodeSvg(expectedAddress))
})

it('accepts a photo with a small error in the header, as some phones save it, but no incomplete photo', async () => {
  const { upload } = await signInStudent()
  const photo = await createPhoto().jpeg().toBuffer()
  // In the header of the image data, some phones write 0 where the JPEG standard requires 63.
  const imageDataHeader = photo.indexOf('\xFF\xDA', 0, 'latin1')
  photo[imageDataHeader + 12] = 0
  await upload(photo)
  await expect(upload(photo.subarray(0, photo.length / 2))).rejects.toThrow('图片已损坏，请换一张')
})

it('accepts only pictures, and only if they are smaller than 10 MB', async () => {
  const { upload } = await signInStudent()
  const png = await createPhoto().png().toBuffer()
  const createFileOfSize = (size: number) => new Uint8Array(size).fill(0).map((_, index) => png[index] ?? 0)
  const maxBytes = 10 * 1024 * 1024
  await upload(createFileOfSize(maxBytes - 1))
  await expect(upload(createFileOfSize(maxBytes))).rejects.toThrow('图片必须小于 10MB，请换一张')
  for (const invalidFile of ['<svg xmlns="http://www.w3.org/2000/svg" width="9" height="9" onload="x"/>', 'GIF89a'])
    await expect(upload(new TextEncoder().encode(invalidFile))).rejects.toThrow('请选择 JPG 或 PNG 图片')
  await expect(upload(png.subarray(0, 60))).rejects.toThrow()
})

it('accepts a photo with 108 megapixels, but no larger picture, because a small file would use up the memory', async () => {
  const { upload } = await signInStudent()
  const createPicture = (width: number, height: number) => sharp({ create: { width, height, channels: 3, background: '#FFD400' } }).jpeg().toBuffer()
  const [largePhoto, tooLargePicture] = await Promise.all([createPicture(12_000, 9000), createPicture(12_000, 9200)])
  const refusal = expect(upload(tooLargePicture)).rejects.toThrow('图片不能超过1.1亿像素，请换一张')
  await upload(largePhoto)
  await refusal
})

it('deletes the old avatar when a user chooses a new avatar', async () => {
  const { upload, setAvatar, isStored } = await signInStudent()
  const picture = await createPhoto().webp().toBuffer()
  const [first, second] = [await upload(picture), await upload(picture)]
  await setAvatar(first)
  await setAvatar(first)
  expect([isStored(first), isStored(second)]).toEqual([true, true])
  await setAvatar(second)
  expect([isStored(first), isStored(second)]).toEqual([false, true])
})
