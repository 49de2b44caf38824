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
      return Object.fromEntries(fields.filter(field => getTypeName(record[field]) === fieldTypes.get(field)).map(field => [field, removeInvalidEntries(record[field])]))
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

  function saveField(field: string) {
    const storedFields = readStoredFields()
    const jsonBefore = lastSavedJson.get(field)
    const isSameUser = storedFields.token === undefined || JSON.stringify(storedFields.token) === lastSavedJson.get('token')
    lastSavedJson.set(field, toJson(field))
    if (!userFields.includes(field))
      storedFields[field] = mergeValues(jsonBefore && JSON.parse(jsonBefore), toRaw(state[field]), storedFields[field])
    else if (isSameUser || (field === 'token' && state.token))
      userFields.forEach(userField => storedFields[userField] = toRaw(state[userField]))
    else
      return loadChangesOfOtherTabs()
    const allFields = Object.fromEntries(fields.map(name => [name, name in storedFields ? storedFields[name] : toRaw(state[name])]))
    storage.setItem(storageKey, JSON.stringify(allFields.systemLocalStore === false ? { systemLocalStore: false } : allFields))
    updateState({ [field]: storedFields[field] })
  }

  Object.assign(state, readStoredFields())
  for (const field of fields) {
    lastSavedJson.set(field, toJson(field))
    // Depth 2 is enough to notice changes in the user's record. Deeper values are never changed in place.
    watch(() => state[field], () => toJson(field) === lastSavedJson.get(field) || saveField(field), { deep: 2, flush: 'sync' })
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
  const mergedList = storedValue.filter(entry => currentEntries.has(JSON.stringify(entry)) || !entriesBefore.has(JSON.stringify(entry)))
  currentValue.forEach((entry, index) => entriesBefore.has(JSON.stringify(entry)) || mergedList.splice(index, 0, entry))
  return mergedList
}
