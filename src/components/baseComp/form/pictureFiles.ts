import { convertBase64ToBlob } from '@/utils/media'

const imageTypes = ['png', 'jpg', 'jpeg']

/** Returns whether the name of a file ends in .png, .jpg or .jpeg. */
export const isMediaSupportFormat = (name: string): boolean => imageTypes.includes(name.split('.').at(-1)!.toLowerCase())

/** Converts a Base64 data URL to a file. Throws an error if the data is invalid. */
export function dataURLtoFile(url: string, name: string): File {
  const blob = convertBase64ToBlob(url)
  return new File([blob], name, { type: blob.type })
}
