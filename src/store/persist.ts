/**
 * Saves some fields of a store on the device, as one JSON text that all tabs share. If tab A changes a field:
 *
 * 1. Tab A calls `saveChange`, which writes this field and keeps the other stored fields.
 * 2. Tab B gets a `storage` event, and `loadChangesOfOtherTabs` copies the new value into the store of tab B.
 * 3. This changes a field in tab B too. It isn't saved again, because `knownJson` already contains the new value.
 *
 * A suspended tab gets no events, so it may change an old value. For example, both tabs have the accounts Anna and Ben.
 * While tab B is suspended, tab A adds Cleo. Then tab B deletes Ben. Its `knownJson` still contains Anna and Ben. So
 * only Ben was deleted in tab B, and Cleo was added in another tab. Tab B saves Anna and Cleo.
 *
 * If another user has signed in meanwhile, tab B doesn't save the old user's fields, but switches to the new user.
 */
import type { Store } from 'pinia'
import type { UserInfo } from '@/config/service'
import { toRaw, watch } from 'vue'
import { storage } from '@/utils/storage'

type Fields = Record<string, unknown>

/** These fields belong to one user. They are written together, and only for the user who is signed in on the device. */
const userFields = ['institutions', 'userInfo', 'token']

/**
 * Loads the stored fields into the store and saves them after each change. `onUserChanged` is called when another tab
 * has signed a user in or out. It must first end the old user's work in this tab, and then call `loadUser` to load the
 * new user into the store. It must ignore further calls until then, because signing out the old user can cause them.
 */
export function persistStore(store: Store, storageKey: string, fields: readonly string[], onUserChanged = (_loadUser: () => void) => {}): void {
  const state = store.$state as Fields
  const fieldTypes = new Map(fields.map(field => [field, getTypeName(state[field])]))
  // `toRaw` avoids the reactive proxies, which are slow for large records.
  const toJson = (field: string) => JSON.stringify(toRaw(state[field]))
  /**
   * The latest value of each field that this tab has loaded or saved, as JSON. If the store contains another value,
   * this tab has just changed the field and must still save it.
   */
  const knownJson = new Map<string, string | undefined>()

  /** Returns the stored fields. A field with a wrong type is left out. */
  function readStoredFields(): Fields {
    try {
      const record = JSON.parse(storage.getItem(storageKey) ?? '')
      const validFields = fields.filter(field => getTypeName(record[field]) === fieldTypes.get(field))
      return Object.fromEntries(validFields.map(field => [field, removeInvalidEntries(record[field])]))
    }
    catch {
      return {}
    }
  }

  /**
   * Writes the given fields, and this tab's value of each field that is missing in them. If `systemLocalStore` is
   * false, writes only this field.
   */
  function writeFields(newFields: Fields) {
    const allFields = Object.fromEntries(fields.map(field => [field, field in newFields ? newFields[field] : toRaw(state[field])]))
    storage.setItem(storageKey, JSON.stringify(allFields.systemLocalStore === false ? { systemLocalStore: false } : allFields))
  }

  /** Copies stored values into the store, without saving them again. */
  function updateStore(storedFields: Fields) {
    for (const [field, value] of Object.entries(storedFields)) {
      const json = JSON.stringify(value)
      if (json === knownJson.get(field))
        continue
      // Update `knownJson` first, because the next line immediately calls the watcher of this field.
      knownJson.set(field, json)
      state[field] = value
    }
  }

  /** Called when another tab has changed something, or may have done so while this tab was suspended. */
  function loadChangesOfOtherTabs() {
    const storedFields = readStoredFields()
    if (isSameUser(storedFields, state.token))
      updateStore(storedFields)
    // If nobody is signed in here, wait until the sign-in in the other tab is complete.
    else if (state.token || isSignInComplete(storedFields))
      onUserChanged(loadUser)
  }

  /** Called by `onUserChanged` when the old user's work has ended. */
  function loadUser() {
    const storedFields = readStoredFields()
    if (isSignInComplete(storedFields))
      updateStore(storedFields)
  }

  /** Called immediately after this tab has changed a field. */
  function saveChange(field: string) {
    const valueBefore = parseJson(knownJson.get(field))
    const tokenBefore = parseJson(knownJson.get('token'))
    // Needed even if the change isn't saved below, because `updateStore` compares this JSON with the stored value.
    knownJson.set(field, toJson(field))
    const isSignIn = field === 'token' && !!state.token
    if (userFields.includes(field))
      saveUserFields(tokenBefore, isSignIn)
    else
      saveSharedField(field, valueBefore)
  }

  /** Saves all fields of the user. If another tab has signed another user in or out, loads that change instead. */
  function saveUserFields(tokenBefore: unknown, isSignIn: boolean) {
    const storedFields = readStoredFields()
    // Loading the changes signs out the old user. This calls `saveUserFields` again, which saves nothing either.
    if (!isSignIn && !isSameUser(storedFields, tokenBefore))
      return loadChangesOfOtherTabs()
    const currentUser = Object.fromEntries(userFields.map(field => [field, toRaw(state[field])]))
    writeFields({ ...storedFields, ...currentUser })
  }

  /** Saves a field that all users share. A list also gets the changes of the other tabs. */
  function saveSharedField(field: string, valueBefore: unknown) {
    const storedFields = readStoredFields()
    const mergedValue = mergeValues(valueBefore, toRaw(state[field]), storedFields[field])
    writeFields({ ...storedFields, [field]: mergedValue })
    updateStore({ [field]: mergedValue })
  }

  Object.assign(state, readStoredFields())
  for (const field of fields) {
    knownJson.set(field, toJson(field))
    // Depth 2 is enough to notice changes in the user's record. Deeper values are never changed in place.
    watch(() => state[field], () => {
      if (toJson(field) !== knownJson.get(field))
        saveChange(field)
    }, { deep: 2, flush: 'sync' })
  }
  // A suspended page gets no `storage` events, so it also checks for changes when it becomes visible again.
  for (const eventName of ['storage', 'visibilitychange', 'pageshow'])
    addEventListener(eventName, loadChangesOfOtherTabs)
}

/** Returns the type, such as "[object Array]" or "[object Null]". `typeof` would return "object" for both. */
function getTypeName(value: unknown): string {
  return Object.prototype.toString.call(value)
}

/** Removes all entries of a list that aren't objects, because all stored lists contain only objects. */
function removeInvalidEntries(value: unknown): unknown {
  return Array.isArray(value) ? value.filter(entry => getTypeName(entry) === getTypeName({})) : value
}

/** Also accepts `undefined`, which `JSON.stringify` returns for a missing value. */
function parseJson(json: string | undefined): unknown {
  return json && JSON.parse(json)
}

/** Returns whether the stored fields belong to the user with this token. In the desktop shell, no token is stored. */
function isSameUser(storedFields: Fields, token: unknown): boolean {
  return storedFields.token === undefined || storedFields.token === token
}

/** Returns false during a sign-in, when the token is already stored but the user's record isn't loaded yet. */
function isSignInComplete({ token, userInfo }: Fields): boolean {
  return !token || !!(userInfo as Partial<UserInfo> | undefined)?.userInfo
}

/**
 * Returns the value to store. A list contains the changes of this tab and of the other tabs. For any other value, the
 * value of this tab is returned.
 */
function mergeValues(valueBefore: unknown, currentValue: unknown, storedValue: unknown): unknown {
  if (!Array.isArray(valueBefore) || !Array.isArray(currentValue) || !Array.isArray(storedValue))
    return currentValue
  const entriesBefore = new Set(valueBefore.map(entry => JSON.stringify(entry)))
  const currentEntries = new Set(currentValue.map(entry => JSON.stringify(entry)))
  const isDeletedHere = (entry: unknown) => entriesBefore.has(JSON.stringify(entry)) && !currentEntries.has(JSON.stringify(entry))
  const isNewHere = (entry: unknown) => !entriesBefore.has(JSON.stringify(entry))

  const mergedList = storedValue.filter(entry => !isDeletedHere(entry))
  for (const [index, entry] of currentValue.entries()) {
    if (isNewHere(entry))
      mergedList.splice(index, 0, entry)
  }
  return mergedList
}
