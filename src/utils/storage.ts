/** What the device refused to keep. It holds for as long as the page lives. */
const refused = new Map<string, string>()

/** The device's local storage. It may be full or forbidden, and that stops nothing. */
export const storage: Pick<Storage, 'getItem' | 'setItem' | 'removeItem'> & { keys: (prefix: string) => string[] } = {
  keys(prefix) {
    const kept = [...refused.keys()]
    try {
      kept.push(...Object.keys(globalThis.localStorage))
    }
    catch {
      // Only what the page holds.
    }
    return [...new Set(kept)].filter(key => key.startsWith(prefix))
  },

  getItem(key) {
    try {
      return refused.get(key) ?? globalThis.localStorage.getItem(key)
    }
    catch {
      return null
    }
  },

  setItem(key, text) {
    try {
      globalThis.localStorage.setItem(key, text)
      refused.delete(key)
    }
    catch {
      refused.set(key, text)
    }
  },

  removeItem(key) {
    refused.delete(key)
    try {
      globalThis.localStorage.removeItem(key)
    }
    catch {
      // Where nothing may be kept there is nothing to remove.
    }
  },
}
