/**
 * Saves some fields of a store on the device, as one JSON text that all tabs share. Each tab writes only the fields
 * that it has changed, and loads the changes of the other tabs.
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
 * new user into the store.
 */
export function persistStore(store: Store, storageKey: string, fields: readonly string[], onUserChanged = (_loadUser: () => void) => {}): void {
  const state = store.$state as Fields
  const fieldTypes = new Map(fields.map(field => [field, getTypeName(state[field])]))
  // `toRaw` avoids the reactive proxies, which are slow for large records.
  const toJson = (field: string) => JSON.stringify(toRaw(state[field]))
  /** The JSON of each field that this tab has last read or written. */
  const lastSavedJson = new Map<string, string | undefined>()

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

  function updateState(storedFields: Fields) {
    for (const [field, value] of Object.entries(storedFields)) {
      const json = JSON.stringify(value)
      if (json === lastSavedJson.get(field))
        continue
      lastSavedJson.set(field, json)
      state[field] = value
    }
  }

  function loadUser() {
    const storedFields = readStoredFields()
    if (isSignInComplete(storedFields))
      updateState(storedFields)
  }

  function loadChangesOfOtherTabs() {
    const storedFields = readStoredFields()
    if (storedFields.token === undefined || storedFields.token === state.token)
      updateState(storedFields)
    else if (state.token || isSignInComplete(storedFields))
      onUserChanged(loadUser)
  }

  /**
   * Writes the given fields, and this tab's value of each field that is missing in them. If `systemLocalStore` is
   * false, writes only this field.
   */
  function writeFields(newFields: Fields) {
    const allFields = Object.fromEntries(fields.map(field => [field, field in newFields ? newFields[field] : toRaw(state[field])]))
    storage.setItem(storageKey, JSON.stringify(allFields.systemLocalStore === false ? { systemLocalStore: false } : allFields))
  }

  function saveSharedField(field: string) {
    const storedFields = readStoredFields()
    const jsonBefore = lastSavedJson.get(field)
    lastSavedJson.set(field, toJson(field))
    const mergedValue = mergeValues(jsonBefore && JSON.parse(jsonBefore), toRaw(state[field]), storedFields[field])
    writeFields({ ...storedFields, [field]: mergedValue })
    updateState({ [field]: mergedValue })
  }

  /** Saves all fields of the user. If another tab has signed another user in or out, loads that change instead. */
  function saveUserFields(changedField: string) {
    const storedFields = readStoredFields()
    // `lastSavedJson` still contains the old token of this tab here, even if the token is the changed field.
    const isSameUser = storedFields.token === undefined || JSON.stringify(storedFields.token) === lastSavedJson.get('token')
    const isSignIn = changedField === 'token' && !!state.token
    // Needed even if nothing is written, because `updateState` compares this JSON with the stored value.
    lastSavedJson.set(changedField, toJson(changedField))
    // Loading the changes can call `saveUserFields` again, because `onUserChanged` signs out the old user.
    if (!isSameUser && !isSignIn)
      return loadChangesOfOtherTabs()
    const currentUser = Object.fromEntries(userFields.map(field => [field, toRaw(state[field])]))
    writeFields({ ...storedFields, ...currentUser })
  }

  function saveField(field: string) {
    if (userFields.includes(field))
      saveUserFields(field)
    else
      saveSharedField(field)
  }

  Object.assign(state, readStoredFields())
  for (const field of fields) {
    lastSavedJson.set(field, toJson(field))
    // Depth 2 is enough to notice changes in the user's record. Deeper values are never changed in place.
    watch(() => state[field], () => {
      if (toJson(field) !== lastSavedJson.get(field))
        saveField(field)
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
