/** Where results wait on the device: each by itself, so that no tab ever writes over what another one keeps. */
import type { Result } from './rules'
import { sortBy } from 'es-toolkit'
import { shallowRef } from 'vue'
import { newId } from '@/utils/newId'
import { storage } from '@/utils/storage'
import { placeOf, read } from './rules'

const prefix = 'beadwise-result-'
const keyOf = (result: Result) => prefix + placeOf(result)

const changes = shallowRef(0)
/** How many have left, whichever tab has seen to that. */
export const departures = shallowRef(0)

function changed(isGone: boolean) {
  changes.value++
  if (isGone)
    departures.value++
}

globalThis.addEventListener?.('storage', ({ key, newValue }) => {
  if (!key || key.startsWith(prefix))
    changed(newValue === null)
})

const countKey = 'beadwise-runs'

/** Numbers the runs of this device. */
export function nextNumber(): Pick<Result, 'device' | 'number'> {
  const [kept, count] = (storage.getItem(countKey) ?? '').split(' ')
  const [device, number] = [kept || newId(), (Number(count) || 0) + 1]
  storage.setItem(countKey, `${device} ${number}`)
  return { device, number }
}

/** All that wait, the oldest first, and what was tried in vain after the others: nothing holds up what lies behind it. */
export function all(): Result[] {
  void changes.value
  return sortBy(storage.keys(prefix).flatMap(key => read(storage.getItem(key)) ?? []), [({ tried = 0 }) => tried, 'number'])
}

export function put(result: Result) {
  storage.setItem(keyOf(result), JSON.stringify(result))
  changed(false)
}

/** What lies in the same place now, which may be a later run. */
export function look(result: Result) {
  void changes.value
  return read(storage.getItem(keyOf(result)))
}

export const isWaiting = (result: Result) => look(result)?.id === result.id

export function remove(result: Result) {
  if (!isWaiting(result))
    return
  storage.removeItem(keyOf(result))
  changed(true)
}
