/**
 * Serves spoken texts as MP3 clips. The editions use two address formats: `/xf1/SPEED/TEXT.mp3` and
 * `/bd1/TEXT/SPEED.mp3`.
 */
import type { Context } from 'hono'
import { Hono } from 'hono'
import { getDeviceAddress } from './deviceAddress'
import { createSpokenClip } from './speech'

async function sendClip(context: Context, text: string, speed: number) {
  if (!(speed > 0) || !text)
    return context.json({ code: 1, msg: '无法朗读这段文字', data: null }, 400)
  return sendAudio(context, await createSpokenClip(text, speed, getDeviceAddress(context)))
}

/** Returns the indexes of the first and last byte that the `Range` header requests. Undefined without a valid range. */
function getRequestedPart(context: Context, clipLength: number): { first: number, last: number } | undefined {
  const range = context.req.header('Range')?.match(/^bytes=(\d+)-(\d*)$/)
  if (!range)
    return
  const [, start, end] = range
  const first = Number(start)
  const lastOfClip = clipLength - 1
  const last = end ? Math.min(Number(end), lastOfClip) : lastOfClip
  return first <= last ? { first, last } : undefined
}

/**
 * Sends the whole clip, or only the part that the `Range` header requests. Audio players on tablets request parts, and
 * play nothing if they get the whole clip instead.
 */
function sendAudio(context: Context, bytes: Uint8Array) {
  const headers = { 'Content-Type': 'audio/mpeg', 'Accept-Ranges': 'bytes', 'Cache-Control': 'public, max-age=86400' }
  const part = getRequestedPart(context, bytes.length)
  if (!part)
    return context.body(bytes.slice(), 200, headers)
  const { first, last } = part
  return context.body(bytes.slice(first, last + 1), 206, { ...headers, 'Content-Range': `bytes ${first}-${last}/${bytes.length}` })
}

const removeExtension = (fileName: string) => fileName.slice(0, -'.mp3'.length)

export const clipRoutes = new Hono()
  .get('/xf1/:speed/:text{.+\\.mp3}', (context) => {
    const text = removeExtension(context.req.param('text'))
    return sendClip(context, text, Number(context.req.param('speed')))
  })
  .get('/bd1/:text/:speed{.+\\.mp3}', (context) => {
    const speed = Number(removeExtension(context.req.param('speed')))
    // Limit the speed to 1, because audio players that use this address speed up the clip themselves.
    return sendClip(context, context.req.param('text'), Math.min(speed, 1))
  })
