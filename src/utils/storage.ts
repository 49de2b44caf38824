type Kept = Pick<Storage, 'getItem' | 'setItem' | 'removeItem'> & { keys: (prefix: string) => string[] }

/** A storage of the browser. It may be full or forbidden, and that stops nothing. */
function open(name: 'localStorage' | 'sessionStorage'): Kept {
  /** What it refused to keep. It holds for as long as the page lives. */
  const refused = new Map<string, string>()
  // What another tab has written since holds.
  globalThis.addEventListener?.('storage', ({ key }) => key ? refused.delete(key) : refused.clear())

  return {
    keys(prefix) {
      const kept = [...refused.keys()]
      try {
        kept.push(...Object.keys(globalThis[name]))
      }
      catch {
        // Only what the page holds.
      }
      return [...new Set(kept)].filter(key => key.startsWith(prefix))
    },

    getItem(key) {
      try {
        return refused.get(key) ?? globalThis[name].getItem(key)
      }
      catch {
        return null
      }
    },

    setItem(key, text) {
      try {
        globalThis[name].setItem(key, text)
        refused.delete(key)
      }
      catch {
        refused.set(key, text)
      }
    },

    removeItem(key) {
      refused.delete(key)
      try {
        globalThis[name].removeItem(key)
      }
      catch {
        // Where nothing may be kept there is nothing to remove.
      }
    },
  }
}

/** Of the device: every tab shares it. */
export const storage = open('localStorage')
/** Of this tab. It outlives the page: a tablet puts a tab away and loads it again. */
export const tabStorage = open('sessionStorage')
