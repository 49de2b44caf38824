/** Functions of the native phone app that displays this page. */
interface NativePhoneApp {
  platform: 'android' | 'ios'
  /** Returns a photo as a Base64-encoded JPEG. `quality` is 1 to 100. Rejects if the user doesn't choose a photo. */
  getPicture: (source: 'camera' | 'library', quality: number) => Promise<string>
  /** Opens the share dialog of the phone. `file` is a picture as a data URL. */
  share: (picture: { message: string, subject: string, file: string }) => void
}

declare global {
  interface Window { phoneShell?: NativePhoneApp }
}

/**
 * Returns the functions of the phone app, or undefined in a browser. Call it again each time, because the phone app may
 * add its functions long after the page has loaded. The document then gets the event "deviceready". Components that
 * only need the platform use `store.platform`, because Vue updates them when it changes.
 */
export const getNativePhoneApp = (): NativePhoneApp | undefined => globalThis.window?.phoneShell
