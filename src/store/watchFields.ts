import type { Fields } from './storedFields'
import { toRaw, watch } from 'vue'

/**
 * Calls `onChange` immediately after a field of the store has got another value. Returns a function that changes fields
 * without a call of `onChange`.
 */
export function watchFields(state: Fields, fields: readonly string[], onChange: (field: string, valueBefore: unknown) => void): (newFields: Fields) => void {
  /** The value of each field after its latest change, as JSON. If the store contains another value, it has just changed. */
  const latestJson = new Map<string, string | undefined>()
  // `toRaw` avoids the reactive proxies, which are slow for large records.
  const toJson = (field: string) => JSON.stringify(toRaw(state[field]))

  function checkForChange(field: string) {
    const json = toJson(field)
    const jsonBefore = latestJson.get(field)
    if (json === jsonBefore)
      return
    latestJson.set(field, json)
    onChange(field, jsonBefore && JSON.parse(jsonBefore))
  }

  for (const field of fields) {
    latestJson.set(field, toJson(field))
    // Depth 2 is enough to notice changes in the user's record. Deeper values are never changed in place.
    watch(() => state[field], () => checkForChange(field), { deep: 2, flush: 'sync' })
  }

  return (newFields) => {
    for (const [field, value] of Object.entries(newFields)) {
      const json = JSON.stringify(value)
      if (json === latestJson.get(field))
        continue
      // The next line immediately calls `checkForChange`, which must not find a change.
      latestJson.set(field, json)
      state[field] = value
    }
  }
}
