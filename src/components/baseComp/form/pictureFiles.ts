import { convertBase64ToBlob } from '@/utils/media'

const imageTypes = ['png', 'jpg', 'jpeg']

/** Returns whether the file extension is png, jpg or jpeg. */
export const isMediaSupportFormat = (fileName: string): boolean => imageTypes.includes(fileName.split('.').at(-1)!.toLowerCase())

/** Converts a Base64 data URL to a file. Throws an error if the data is invalid. */
export function dataURLtoFile(dataUrl: string, fileName: string): File {
  const blob = convertBase64ToBlob(dataUrl)
  return new File([blob], fileName, { type: blob.type })
}
