/** What the phone app around the page offers. In a plain browser there is none. */
export interface PhoneShell {
  platform: 'android' | 'ios'
}

declare global {
  interface Window { phoneShell?: PhoneShell }
}

export const phoneShell = globalThis.window?.phoneShell
