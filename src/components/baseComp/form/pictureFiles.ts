import { convertBase64ToBlob } from '@/utils/media'

const imageTypes = ['png', 'jpg', 'jpeg']

/** Judges a file by the ending of its name. */
export const isMediaSupportFormat = (name: string) => imageTypes.includes(name.split('.').at(-1)!.toLowerCase())

/** The file that a Base64 data URL holds; fails when that is damaged. */
export function dataURLtoFile(url: string, name: string) {
  const blob = convertBase64ToBlob(url)
  return new File([blob], name, { type: blob.type })
}
