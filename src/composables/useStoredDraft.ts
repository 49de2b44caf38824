import { isPlainObject, mapValues } from 'es-toolkit'
import { watch } from 'vue'
import { useStore } from '@/store'
import { Lifetime } from '@/utils/lifetime'
import { getServiceTime } from '@/utils/serviceTime'
import { storage } from '@/utils/storage'
import { holdLock } from '@/utils/tabLocks'
import { createUniqueId } from '@/utils/uniqueId'
import { useLifetime } from './useLifetime'

/**
 * Stores unfinished work on the device, so that it survives a reload or a sign-out. Each open page has its own draft.
 * A new page continues the user's latest draft that isn't open in another page. The draft is deleted when `isDone`
 * returns true or when the user leaves the screen without signing out.
 *
 * `state` must be reactive and must contain only JSON values. `onReady` is called when `state` can be used, and again
 * if another draft replaces it later.
 */
export function useStoredDraft(draftName: string, state: object, isDone: () => boolean, onReady: () => void): void {
  const store = useStore()
  const life = useLifetime()
  const initialJson = JSON.stringify(state)
  let isReady = false

  async function openDraft(account: string) {
    const draftLife = new Lifetime(life)
    const isChanged = () => JSON.stringify(state) !== initialJson
    const keyPrefix = `beadwise-${draftName}-${account}/`
    let key = ''
    // If the user began to work before the account was loaded, keep this new work and open no stored draft.
    const latestKeysFirst = isChanged() ? [] : storage.keys(keyPrefix).sort((a, b) => readDraft(b).written - readDraft(a).written)
    // Block the screen while a stored draft is opened, because the draft would overwrite the user's input.
    const hideOverlay = latestKeysFirst.length ? store.showLoadingOverlay() : () => {}
    draftLife.onEnd(hideOverlay)
    for (key of [...latestKeysFirst, keyPrefix + createUniqueId()]) {
      if (await draftLife.unlessEnded(holdLock(key, draftLife, openAnotherDraft)))
        break
    }
    const storedState = readDraft(key).state
    const isRestored = hasSameShape(storedState, JSON.parse(initialJson))
    if (isRestored)
      Object.assign(state, storedState)

    draftLife.onEnd(watch(() => isDone() ? '' : JSON.stringify(state), (json) => {
      // Delete the old draft first. Otherwise it would stay if the storage is full, and its tasks could be sent twice.
      storage.removeItem(key)
      if (json)
        storage.setItem(key, `{"written":${getServiceTime()},"state":${json}}`)
    }, { immediate: !isRestored && isChanged() }))
    // Delete the draft when the user leaves the screen. After a sign-out, keep it for the next sign-in.
    draftLife.onEnd(() => life.hasEnded && store.user?.account === account && storage.removeItem(key))
    hideOverlay()
    if (isRestored || !isReady)
      markAsReady()

    /** Called when another page has taken over this draft, because the browser had suspended this page. */
    function openAnotherDraft() {
      draftLife.end()
      isReady = false
      Object.assign(state, mapValues(state, () => undefined), JSON.parse(initialJson))
      void openDraft(account)
    }
  }

  function markAsReady() {
    isReady = true
    onReady()
  }

  // Let the user begin, even if the account isn't loaded yet.
  if (!store.user)
    markAsReady()
  watch(() => store.user?.account, account => account && void openDraft(account), { immediate: true })
}

function readDraft(key: string): { written: number, state?: unknown } {
  try {
    return { written: 0, ...JSON.parse(storage.getItem(key) ?? '') }
  }
  catch {
    return { written: 0 }
  }
}

/**
 * Returns whether a stored value has all fields of `example`, with the same types. Another version of the application
 * may have stored a different structure, or the stored value may be corrupt.
 */
function hasSameShape(stored: unknown, example: unknown): boolean {
  if (isPlainObject(example))
    return isPlainObject(stored) && Object.keys(example).every(field => hasSameShape(stored[field], example[field]))
  return Array.isArray(example) ? Array.isArray(stored) : typeof stored === typeof example
}
