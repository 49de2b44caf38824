/** Keeps the chosen fields of a store in local storage, as one JSON text under one key. */
import type { Store } from 'pinia'
import { toRaw, watch } from 'vue'
import { storage } from '@/utils/storage'

export function persist(store: Store, key: string, fields: readonly string[]) {
  const state = store.$state as Record<string, unknown>
  Object.assign(state, restored(key, fields, state))

  // Each field is made into text only when it has changed. Reading it raw spares large records their proxies.
  const text = (field: string) => JSON.stringify(toRaw(state[field]))
  const texts = new Map(fields.map(field => [field, text(field)]))

  function write() {
    const members = state.systemLocalStore === false ? [['systemLocalStore', 'false']] : [...texts]
    storage.setItem(key, `{${members.map(([field, json]) => `"${field}":${json}`).join()}}`)
  }

  for (const field of fields) {
    // Deep enough for a field of the user's record. What lies deeper in a record is never changed in place.
    watch(() => state[field], () => {
      const json = text(field)
      if (json === texts.get(field))
        return
      texts.set(field, json)
      write()
    }, { deep: 2, flush: 'sync' })
  }
}

/** "[object Array]" for a list, and so on: what `typeof` doesn't tell apart. */
const kindOf = (value: unknown) => Object.prototype.toString.call(value)

/** Every list that is kept holds records. */
const sound = (value: unknown) => Array.isArray(value) ? value.filter(entry => kindOf(entry) === kindOf({})) : value

/** What an earlier run left, as far as it is readable and of the kind that the program works with. */
function restored(key: string, fields: readonly string[], state: Record<string, unknown>) {
  try {
    const blob = JSON.parse(storage.getItem(key) ?? '')
    return Object.fromEntries(fields.filter(field => kindOf(blob[field]) === kindOf(state[field])).map(field => [field, sound(blob[field])]))
  }
  catch {
    return {}
  }
}
