/** Spoken texts as MP3 clips, under the two addresses that the editions know. */
import type { Context } from 'hono'
import { Hono } from 'hono'

async function clip(c: Context, text: string, speed: string) {
  const rate = Number(speed)
  if (!(rate > 0) || !text)
    return c.json({ code: 1, msg: '无法朗读这段文字', data: null }, 400)
  // The voice is large; nobody waits for it who doesn't want to hear it.
  const { speak } = await import('./speech')
  return audio(c, await speak(text, rate))
}

/** Players of tablets ask for parts of a clip, and play nothing when they get the whole. */
function audio(c: Context, bytes: Uint8Array) {
  const headers = { 'Content-Type': 'audio/mpeg', 'Accept-Ranges': 'bytes', 'Cache-Control': 'public, max-age=86400' }
  const [, from, to] = c.req.header('Range')?.match(/^bytes=(\d+)-(\d*)$/) ?? []
  const first = Number(from)
  const last = Math.min(to ? Number(to) : Infinity, bytes.length - 1)
  if (from === undefined || first > last)
    return c.body(bytes.slice(), 200, headers)
  return c.body(bytes.slice(first, last + 1), 206, { ...headers, 'Content-Range': `bytes ${first}-${last}/${bytes.length}` })
}

export const clips = new Hono()
  .get('/xf1/:speed/:text{.+\\.mp3}', c => clip(c, c.req.param('text').slice(0, -4), c.req.param('speed')))
  // Whoever plays these speeds them up by itself.
  .get('/bd1/:text/:speed{.+\\.mp3}', c => clip(c, c.req.param('text'), String(Math.min(1, Number(c.req.param('speed').slice(0, -4))))))
