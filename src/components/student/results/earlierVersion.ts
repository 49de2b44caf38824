/** Earlier versions kept results in the store's record on the device, as the field `unsentResults`. */
import { storage } from '@/utils/storage'

/** Where that list waits for its keeper, who is loaded later. */
export const listKey = 'beadwise-results'

/** Takes the list out of the record, before the store writes there again. */
export function layAside(recordKey: string) {
  try {
    const { unsentResults, ...record } = JSON.parse(storage.getItem(recordKey) ?? '{}')
    if (!unsentResults)
      return
    storage.setItem(listKey, JSON.stringify(unsentResults))
    storage.setItem(recordKey, JSON.stringify(record))
  }
  catch {
    // A record that can't be read holds no results either.
  }
}
