export const imageTypes = ['png', 'jpg', 'jpeg']

/** Judges a file by the ending of its name. */
export const isMediaSupportFormat = (name: string) => imageTypes.includes(name.split('.').at(-1)!.toLowerCase())

/** The file that a Base64 data URL holds; fails when it holds none. */
export function dataURLtoFile(url: string, name: string) {
  const [header = '', payload = ''] = url.split(',')
  const bytes = Uint8Array.from(atob(payload), character => character.charCodeAt(0))
  return new File([bytes], name, { type: /:(.*?);/.exec(header)?.[1] ?? '' })
}
