/** Stores unsent results on the device. Each result has its own entry, so that two tabs never overwrite each other. */
import type { StoredResult } from './storedResult'
import { sortBy } from 'es-toolkit'
import { shallowRef } from 'vue'
import { storage } from '@/utils/storage'
import { createUniqueId } from '@/utils/uniqueId'
import { getResultStorageName, parseStoredResult } from './storedResult'

const keyPrefix = 'beadwise-result-'
const getStorageKey = (result: StoredResult) => keyPrefix + getResultStorageName(result)

/**
 * Increases when a result is stored or removed. Functions that read the storage also read this value, so that Vue
 * updates the screen.
 */
const changeCount = shallowRef(0)
/** Counts the results that were removed from the device, also by other tabs. Usually they had been submitted. */
export const removedResultCount = shallowRef(0)

function reportChange(isRemoved: boolean) {
  changeCount.value++
  if (isRemoved)
    removedResultCount.value++
}

globalThis.addEventListener?.('storage', ({ key, newValue }) => {
  if (!key || key.startsWith(keyPrefix))
    reportChange(newValue === null)
})

const counterKey = 'beadwise-runs'

/** Returns the id of this device, and a number that is 1 higher after each call. */
export function createResultNumber(): { device: string, number: number } {
  const [storedDevice, lastNumber] = (storage.getItem(counterKey) ?? '').split(' ')
  const [device, number] = [storedDevice || createUniqueId(), (Number(lastNumber) || 0) + 1]
  storage.setItem(counterKey, `${device} ${number}`)
  return { device, number }
}

/**
 * Returns the unsent results of all children, oldest first. Results that were sent before without success are last, so
 * that they don't delay the others.
 */
export function getStoredResults(): StoredResult[] {
  void changeCount.value
  return sortBy(storage.keys(keyPrefix).flatMap(key => parseStoredResult(storage.getItem(key)) ?? []), [({ tried = 0 }) => tried, 'number'])
}

export function storeResult(result: StoredResult): void {
  storage.setItem(getStorageKey(result), JSON.stringify(result))
  reportChange(false)
}

/** Returns the result that is now stored for the same task. A later attempt may have replaced the given result. */
export function getStoredResultOfSameTask(result: StoredResult): StoredResult | undefined {
  void changeCount.value
  return parseStoredResult(storage.getItem(getStorageKey(result)))
}

/** Returns whether the result is still stored, so it was neither submitted nor replaced. */
export const isResultStored = (result: StoredResult): boolean => getStoredResultOfSameTask(result)?.id === result.id

/** Removes a result from the device, but not a later attempt that has replaced it. */
export function removeStoredResult(result: StoredResult): void {
  if (!isResultStored(result))
    return
  storage.removeItem(getStorageKey(result))
  reportChange(true)
}
