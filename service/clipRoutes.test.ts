/*
 * Sends requests straight to the routes, with speech replaced by a stub whose "clip" is the text
 * and speed it was given. The reply thus shows how an address was parsed.
 */
import { expect, it, vi } from 'vitest'
import { clipRoutes } from './clipRoutes'

// Vitest moves this call above the imports, so the routes already load the stub.
vi.mock('./speech', () => ({ createSpokenClip: async (text: string, speed: number) => new TextEncoder().encode(`${text}|${speed}`) }))

it.each([
  ['/xf1/1.5/三加五.mp3', '三加五|1.5'],
  ['/bd1/三加五/0.8.mp3', '三加五|0.8'],
  ['/bd1/三加五/2.mp3', '三加五|1'],
  [`/xf1/2/${encodeURIComponent('三[p20]五')}.mp3`, '三[p20]五|2'],
  [`/bd1/${encodeURIComponent('1/2?#100%')}/0.6.mp3`, '1/2?#100%|0.6'],
])('returns the whole clip or the requested part for %s', async (path, spokenText) => {
  const wholeReply = await clipRoutes.request(path)
  expect([wholeReply.status, wholeReply.headers.get('content-type'), await wholeReply.text()]).toEqual([200, 'audio/mpeg', spokenText])
  const partialReply = await clipRoutes.request(path, { headers: { Range: 'bytes=1-4' } })
  const bytes = new TextEncoder().encode(spokenText)
  expect([partialReply.status, partialReply.headers.get('content-range')]).toEqual([206, `bytes 1-4/${bytes.length}`])
  expect(new Uint8Array(await partialReply.arrayBuffer())).toEqual(bytes.slice(1, 5))
})

// Number('fast') is NaN, and NaN > 0 is false, so sendClip answers 400 before any speech is
// created.
it('rejects a speed that is not a number', async () => {
  expect((await clipRoutes.request('/xf1/fast/三.mp3')).status).toBe(400)
})
