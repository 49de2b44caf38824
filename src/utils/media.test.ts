import { afterEach, expect, it, vi } from 'vitest'
import { convertBase64ToBlob, getAudioBase64, getImageBlob } from './media'

afterEach(() => vi.unstubAllGlobals())

it('loads a sound and a picture, and returns empty values if the file is missing', async () => {
  const bytes = new Uint8Array([0, 255, 128])
  vi.stubGlobal('fetch', async (url: string) => url.startsWith('there') ? new Response(bytes) : new Response('missing', { status: 404 }))

  expect(await getAudioBase64('there.mp3')).toEqual({ contentType: 'audio/x-mp3', base64Str: 'AP+A' })
  expect(await getAudioBase64('gone.mp3')).toEqual({ contentType: '', base64Str: '' })
  expect(await getImageBlob('there.png')).toMatch(/^blob:/)
  expect(await getImageBlob('gone.png')).toBe('')
})

it('converts a data URL to a blob, and a text without a comma to an empty blob', async () => {
  const blob = convertBase64ToBlob('data:image/png;base64,AP+A')
  expect([blob.type, ...new Uint8Array(await blob.arrayBuffer())]).toEqual(['image/png', 0, 255, 128])
  expect(convertBase64ToBlob('nothing')).toMatchObject({ size: 0, type: '' })
})
