type SafeStorage = Pick<Storage, 'getItem' | 'setItem' | 'removeItem'> & { keys: (prefix: string) => string[] }

/**
 * Wraps a storage of the browser so that no call throws an error. If the storage is full or blocked, new values are
 * kept in memory until the page is closed.
 */
function createSafeStorage(storageName: 'localStorage' | 'sessionStorage'): SafeStorage {
  /** Values that the browser couldn't store. */
  const unsavedValues = new Map<string, string>()
  // If another tab stores a newer value, remove the old value from memory. `key` is null if the whole storage was
  // cleared.
  globalThis.addEventListener?.('storage', ({ key }) => key ? unsavedValues.delete(key) : unsavedValues.clear())

  return {
    keys(prefix) {
      const keys = [...unsavedValues.keys()]
      try {
        keys.push(...Object.keys(globalThis[storageName]))
      }
      catch {
        // The storage is blocked, so only the values in memory exist.
      }
      return [...new Set(keys)].filter(key => key.startsWith(prefix))
    },

    getItem(key) {
      try {
        return unsavedValues.get(key) ?? globalThis[storageName].getItem(key)
      }
      catch {
        return null
      }
    },

    setItem(key, text) {
      try {
        globalThis[storageName].setItem(key, text)
        unsavedValues.delete(key)
      }
      catch {
        unsavedValues.set(key, text)
      }
    },

    removeItem(key) {
      unsavedValues.delete(key)
      try {
        globalThis[storageName].removeItem(key)
      }
      catch {
        // The storage is blocked, so it contains nothing to remove.
      }
    },
  }
}

/** Shared by all tabs. Values stay on the device when the browser is closed. */
export const storage = createSafeStorage('localStorage')
/** Only for this tab. Values survive a reload, for example when a tablet has unloaded a hidden tab. */
export const tabStorage = createSafeStorage('sessionStorage')
