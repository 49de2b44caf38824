/*
 * Requests clips in both address formats, whole and in part, while a stub returns the spoken text
 * and speed as bytes. Comparing bytes checks the address parsing and the range together.
 */
import { expect, it, vi } from 'vitest'
import { clips } from './clips'

vi.mock('./speech', () => ({ speak: async (text: string, speed: number) => new TextEncoder().encode(`${text}|${speed}`) }))

it.each([
  ['/xf1/1.5/三加五.mp3', '三加五|1.5'],
  ['/bd1/三加五/0.8.mp3', '三加五|0.8'],
  [`/xf1/2/${encodeURIComponent('三[p20]五')}.mp3`, '三[p20]五|2'],
  [`/bd1/${encodeURIComponent('1/2?#100%')}/0.6.mp3`, '1/2?#100%|0.6'],
])('speaks %s', async (path, said) => {
  // For '三加五|1.5' the clip has 13 bytes, so the range 1-4 gives "bytes 1-4/13" and four bytes.
  const whole = await clips.request(path)
  expect([whole.status, whole.headers.get('content-type'), await whole.text()]).toEqual([200, 'audio/mpeg', said])
  const part = await clips.request(path, { headers: { Range: 'bytes=1-4' } })
  const bytes = new TextEncoder().encode(said)
  expect([part.status, part.headers.get('content-range')]).toEqual([206, `bytes 1-4/${bytes.length}`])
  expect(new Uint8Array(await part.arrayBuffer())).toEqual(bytes.slice(1, 5))
})

it('refuses a speed that is none', async () => {
  expect((await clips.request('/xf1/fast/三.mp3')).status).toBe(400)
})
