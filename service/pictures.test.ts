import { existsSync } from 'node:fs'
import { dirname, join } from 'node:path'
import sharp from 'sharp'
import { expect, it } from 'vitest'
import { createService } from './index'
import { ask, newFile } from './testing'

/** A child signed in, who sends files and takes one for a head picture. */
async function child() {
  const dataFile = newFile()
  const service = createService({ dataFile })
  const { data } = await ask(service, 'POST /student/login/login', { account: 'student1', password: '123456' })
  const token: string = data['Student-Token']
  const headers = { Authorization: `Bearer ${token}`, Origin: 'https://school.example' }
  return {
    async send(bytes: Uint8Array, name = 'a.png') {
      const form = new FormData()
      form.set('file', new File([new Uint8Array(bytes)], name, { type: 'image/png' }))
      return (await service.request('/api/student/file/put', { method: 'POST', body: form, headers })).json()
    },
    wear: (avatar: string) => ask(service, 'PUT /student/user/save', { avatar }, token),
    look: (picture: string) => service.request(`/api${picture}`, { headers }),
    isKept: (picture: string) => existsSync(join(dirname(dataFile), picture)),
  }
}

/** Taller than wide, as a phone that was held upright keeps it: lying, with a note how to turn it. */
function photo() {
  return sharp({ create: { width: 3000, height: 2000, channels: 3, background: '#FFD400' } })
    .withExif({ IFD0: { Model: 'Pocket 7' }, IFD3: { GPSLatitudeRef: 'N', GPSLatitude: '31/1 14/1 0/1' } })
    .withMetadata({ orientation: 6 })
}

it('keeps a photo small, without the place and the camera, and lets a canvas elsewhere draw it', async () => {
  const { send, look } = await child()
  const sent = await photo().jpeg().toBuffer()
  expect(sent.includes('Pocket 7')).toBe(true)
  const { data: { file_url } } = await send(sent, '../../service.json')
  expect(file_url).toMatch(/^\/uploads\/[\w-]+\.webp$/)
  const back = await look(file_url)
  expect([back.headers.get('content-type'), back.headers.get('access-control-allow-origin')]).toEqual(['image/webp', 'https://school.example'])
  const { exif, width, height } = await sharp(await back.arrayBuffer()).metadata()
  expect([exif, width, height]).toEqual([undefined, 400, 600])
  expect((await look('/uploads/..%2Fservice.json')).status).toBe(404)
})

it('takes pictures of up to ten megabytes, and nothing else', async () => {
  const { send } = await child()
  const png = await photo().png().toBuffer()
  const sized = (size: number) => new Uint8Array(size).fill(0).map((_, at) => png[at] ?? 0)
  const large = 10 * 1024 * 1024
  expect(await send(sized(large - 1))).toMatchObject({ code: 0 })
  expect(await send(sized(large))).toMatchObject({ code: 1, msg: '图片必须小于 10MB，请换一张' })
  for (const other of ['<svg xmlns="http://www.w3.org/2000/svg" width="9" height="9" onload="x"/>', 'GIF89a'])
    expect(await send(new TextEncoder().encode(other))).toMatchObject({ code: 1, msg: '请选择 JPG、PNG 或 WebP 图片' })
  expect(await send(png.subarray(0, 60))).toMatchObject({ code: 1 })
})

it('deletes a head picture when another one takes its place', async () => {
  const { send, wear, isKept } = await child()
  const picture = await photo().webp().toBuffer()
  const [first, second] = [(await send(picture)).data.file_url, (await send(picture)).data.file_url]
  await wear(first)
  await wear(first)
  expect([isKept(first), isKept(second)]).toEqual([true, true])
  await wear(second)
  expect([isKept(first), isKept(second)]).toEqual([false, true])
})
