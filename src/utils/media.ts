/** Pictures and sounds as data, for those who can't take an address. */

/** A local address for what lies at another, past every cache; empty when there is nothing. */
export async function getImageBlob(address: string): Promise<string> {
  const response = await fetch(`${address}?v=${Math.random()}`)
  return response.status === 200 ? URL.createObjectURL(await response.blob()) : ''
}

/** A sound as Base64 text; both fields are empty when there is none. */
export async function getAudioBase64(address: string) {
  const response = await fetch(address)
  if (response.status !== 200)
    return { contentType: '', base64Str: '' }
  const bytes = new Uint8Array(await response.arrayBuffer())
  const characters = Array.from(bytes, byte => String.fromCharCode(byte))
  return { contentType: 'audio/x-mp3', base64Str: btoa(characters.join('')) }
}

/** What a Base64 data URL holds; an empty blob for a text without a comma. */
export function convertBase64ToBlob(url: string): Blob {
  const [header = '', payload] = url.split(',')
  if (payload === undefined)
    return new Blob()
  const bytes = Uint8Array.from(atob(payload), character => character.charCodeAt(0))
  return new Blob([bytes], { type: /:(.*?);/.exec(header)?.[1] ?? '' })
}
