/** Reads, checks, merges and writes the fields of the store that are saved on the device as one JSON text. */
import type { UserInfo } from '@/config/service'
import { storage } from '@/utils/storage'

/** Values of several fields, by field name. */
export type Fields = Record<string, unknown>

/** Returns the stored fields. A field is left out if its type differs from the type in `initialFields`. */
export function readStoredFields(storageKey: string, initialFields: Fields): Fields {
  try {
    const record = JSON.parse(storage.getItem(storageKey) ?? '')
    const validFields = Object.keys(initialFields).filter(field => getTypeName(record[field]) === getTypeName(initialFields[field]))
    return Object.fromEntries(validFields.map(field => [field, removeInvalidEntries(record[field])]))
  }
  catch {
    return {}
  }
}

/** Replaces all stored fields. If `systemLocalStore` is false, stores only this field. */
export function writeStoredFields(storageKey: string, fields: Fields): void {
  storage.setItem(storageKey, JSON.stringify(fields.systemLocalStore === false ? { systemLocalStore: false } : fields))
}

/** Returns whether the stored fields belong to the user with this token. In the desktop shell, no token is stored. */
export function isSameUser(storedFields: Fields, token: unknown): boolean {
  return storedFields.token === undefined || storedFields.token === token
}

/** Returns false during a sign-in, when the token is already stored but the user's record isn't loaded yet. */
export function isSignInComplete({ token, userInfo }: Fields): boolean {
  return !token || !!(userInfo as Partial<UserInfo> | undefined)?.userInfo
}

/**
 * Returns the value to store after this tab has changed `valueBefore` to `currentValue`. If the values are lists, the
 * changes of other tabs are kept too: if this tab has deleted Ben from [Anna, Ben], and [Anna, Ben, Cleo] is stored,
 * returns [Anna, Cleo]. Otherwise, returns `currentValue`.
 */
export function mergeValues(valueBefore: unknown, currentValue: unknown, storedValue: unknown): unknown {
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

/** Returns the type, such as "[object Array]" or "[object Null]". `typeof` would return "object" for both. */
function getTypeName(value: unknown): string {
  return Object.prototype.toString.call(value)
}

/** Removes all entries of a list that aren't objects, because all stored lists contain only objects. */
function removeInvalidEntries(value: unknown): unknown {
  return Array.isArray(value) ? value.filter(entry => getTypeName(entry) === getTypeName({})) : value
}
