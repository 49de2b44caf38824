/**
 * Serves spoken texts as MP3 clips. The editions use two address formats: `/xf1/SPEED/TEXT.mp3` and
 * `/bd1/TEXT/SPEED.mp3`.
 */
import type { Context } from 'hono'
import { Hono } from 'hono'

async function sendClip(context: Context, text: string, speed: string) {
  const rate = Number(speed)
  if (!(rate > 0) || !text)
    return context.json({ code: 1, msg: '无法朗读这段文字', data: null }, 400)
  // Load the speech module only when a clip is requested, because the module is large and would delay the start.
  const { createSpokenClip } = await import('./speech')
  return sendAudio(context, await createSpokenClip(text, rate))
}

/**
 * Sends the whole clip, or only the part that the `Range` header requests. Audio players on tablets request parts, and
 * play nothing if they get the whole clip instead.
 */
function sendAudio(context: Context, bytes: Uint8Array) {
  const headers = { 'Content-Type': 'audio/mpeg', 'Accept-Ranges': 'bytes', 'Cache-Control': 'public, max-age=86400' }
  const [, requestedStart, requestedEnd] = context.req.header('Range')?.match(/^bytes=(\d+)-(\d*)$/) ?? []
  const firstByte = Number(requestedStart)
  const lastByte = Math.min(requestedEnd ? Number(requestedEnd) : Infinity, bytes.length - 1)
  if (requestedStart === undefined || firstByte > lastByte)
    return context.body(bytes.slice(), 200, headers)
  return context.body(bytes.slice(firstByte, lastByte + 1), 206, { ...headers, 'Content-Range': `bytes ${firstByte}-${lastByte}/${bytes.length}` })
}

export const clipRoutes = new Hono()
  .get('/xf1/:speed/:text{.+\\.mp3}', context => sendClip(context, context.req.param('text').slice(0, -4), context.req.param('speed')))
  // Limit the speed to 1, because audio players that use this address speed up the clip themselves.
  .get('/bd1/:text/:speed{.+\\.mp3}', context => sendClip(context, context.req.param('text'), String(Math.min(1, Number(context.req.param('speed').slice(0, -4))))))
