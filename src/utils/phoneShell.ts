/** What the phone app around the page offers. In a plain browser there is none. */
interface PhoneShell {
  platform: 'android' | 'ios'
  /** One picture as the Base64 text of a JPEG of that quality (1 to 100); fails when the user takes none. */
  getPicture: (source: 'camera' | 'library', quality: number) => Promise<string>
  /** Opens the system's sharing with a picture, given as a data URL. */
  share: (picture: { message: string, subject: string, file: string }) => void
}

declare global {
  interface Window { phoneShell?: PhoneShell }
}

/** It may be there long after the page, so ask when it is needed. It says "deviceready" to the document. */
export const phoneShell = () => globalThis.window?.phoneShell
