/** Loads pictures and sounds as data, for code that can't use their address. */

/** Loads a picture without using a cache, and returns an object URL for it. Empty if the picture doesn't exist. */
export async function getImageBlob(url: string): Promise<string> {
  const response = await fetch(`${url}?v=${Math.random()}`)
  return response.status === 200 ? URL.createObjectURL(await response.blob()) : ''
}

/** Loads a sound as Base64 text. Both fields are empty if the sound doesn't exist. */
export async function getAudioBase64(url: string): Promise<{ contentType: string, base64Str: string }> {
  const response = await fetch(url)
  if (response.status !== 200)
    return { contentType: '', base64Str: '' }
  const bytes = new Uint8Array(await response.arrayBuffer())
  const characters = Array.from(bytes, byte => String.fromCharCode(byte))
  return { contentType: 'audio/x-mp3', base64Str: btoa(characters.join('')) }
}

/** Converts a Base64 data URL to a blob. Returns an empty blob for a text without a comma. */
export function convertBase64ToBlob(dataUrl: string): Blob {
  const [header = '', base64] = dataUrl.split(',')
  if (base64 === undefined)
    return new Blob()
  const bytes = Uint8Array.from(atob(base64), character => character.charCodeAt(0))
  return new Blob([bytes], { type: /:(.*?);/.exec(header)?.[1] ?? '' })
}
