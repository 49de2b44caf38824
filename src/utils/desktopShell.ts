/** The desktop application around the page, with its channel of messages. Elsewhere there is none. */
interface DesktopShell {
  send: (message: 'checkForUpdate') => void
  on: (message: 'message' | 'downloadProgress' | 'isUpdateNow', listener: (payload: any) => void) => void
}

declare global {
  interface Window { global?: { shell?: DesktopShell } }
}

export const inDesktopShell = !!globalThis.window?.global
export const desktopShell = globalThis.window?.global?.shell
