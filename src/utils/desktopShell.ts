/** Exchanges messages with the desktop application that displays this page. */
interface DesktopShell {
  send: (message: 'checkForUpdate') => void
  on: (message: 'message' | 'downloadProgress' | 'isUpdateNow', listener: (payload: any) => void) => void
}

declare global {
  interface Window { global?: { shell?: DesktopShell } }
}

export const isInDesktopShell = !!globalThis.window?.global
/** Undefined in a browser and in the phone app. */
export const desktopShell = globalThis.window?.global?.shell
