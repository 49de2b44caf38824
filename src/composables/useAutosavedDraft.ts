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
export function useAutosavedDraft(draftName: string, state: object, isDone: () => boolean, onReady: () => void): void {
  const store = useStore()
  const life = useLifetime()
  const initialJson = JSON.stringify(state)
  const isChanged = () => JSON.stringify(state) !== initialJson
  /** True after `onReady` was called, until another draft must be opened. */
  let isReady = false

  async function openDraft(account: string) {
    const draftLife = new Lifetime(life)
    const keyPrefix = `beadwise-${draftName}-${account}/`
    // If the user began to work before the account was loaded, keep this new work and open no stored draft.
    const storedKeys = isChanged() ? [] : findStoredDrafts(keyPrefix)
    // Block the screen while a stored draft is opened, because the draft would overwrite the user's input.
    const hideOverlay = storedKeys.length ? store.showLoadingOverlay() : () => {}
    draftLife.onEnd(hideOverlay)

    const openAnother = () => openAnotherDraft(account, draftLife)
    const lockDraft = (key: string) => draftLife.unlessEnded(holdLock(key, draftLife, openAnother))
    // Use the first draft that isn't open in another page. The last key is new, so it is used even without a lock.
    const keys = [...storedKeys, keyPrefix + createUniqueId()]
    let index = 0
    while (!await lockDraft(keys[index]!) && index < keys.length - 1)
      index++
    const key = keys[index]!

    const isRestored = restoreState(key)
    draftLife.onEnd(storeChanges(key, !isRestored && isChanged()))
    // Delete the draft when the user leaves the screen. After a sign-out, keep it for the next sign-in.
    draftLife.onEnd(() => {
      if (life.hasEnded && store.user?.account === account)
        storage.removeItem(key)
    })
    hideOverlay()
    if (isRestored || !isReady)
      markAsReady()
  }

  /** Called when another page has taken over the draft, because the browser had suspended this page. */
  function openAnotherDraft(account: string, lostDraftLife: Lifetime) {
    lostDraftLife.end()
    isReady = false
    Object.assign(state, mapValues(state, () => undefined), JSON.parse(initialJson))
    void openDraft(account)
  }

  /** Copies a stored draft into `state`. Returns false if there is no usable draft. */
  function restoreState(key: string): boolean {
    const storedState = readDraft(key).state
    const isUsable = hasSameShape(storedState, JSON.parse(initialJson))
    if (isUsable)
      Object.assign(state, storedState)
    return isUsable
  }

  /** Stores the draft after each change, or deletes it when the work is done. Returns a function that stops this. */
  function storeChanges(key: string, isAlreadyChanged: boolean): () => void {
    return watch(() => isDone() ? '' : JSON.stringify(state), (json) => {
      // Delete the old draft first. Otherwise it would stay if the storage is full, and its tasks could be sent twice.
      storage.removeItem(key)
      if (json)
        storage.setItem(key, `{"written":${getServiceTime()},"state":${json}}`)
    }, { immediate: isAlreadyChanged })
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

/** Returns the keys of the stored drafts, the latest first. */
function findStoredDrafts(keyPrefix: string): string[] {
  return storage.keys(keyPrefix).sort((a, b) => readDraft(b).written - readDraft(a).written)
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
