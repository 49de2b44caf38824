/** Keeps the chosen fields of a store in local storage, as one JSON text under one key. */
import type { Store } from 'pinia'

export function persist(store: Store, key: string, fields: readonly string[]) {
  const state = store.$state as Record<string, unknown>
  Object.assign(state, restored(key, fields, state))

  let written = ''
  store.$subscribe(() => {
    const blob = JSON.stringify(state.systemLocalStore === false
      ? { systemLocalStore: false }
      : Object.fromEntries(fields.map(field => [field, state[field]])))
    if (blob === written)
      return
    try {
      localStorage.setItem(key, blob)
      written = blob
    }
    catch {
      // Storage may be full or forbidden; the state in memory goes on.
    }
  }, { flush: 'sync', detached: true })
}

/** "[object Array]" for a list, and so on: what `typeof` doesn't tell apart. */
const kindOf = (value: unknown) => Object.prototype.toString.call(value)

/** What an earlier run left, as far as it is readable and of the kind that the program works with. */
function restored(key: string, fields: readonly string[], state: Record<string, unknown>) {
  try {
    const blob = JSON.parse(localStorage.getItem(key) ?? '')
    return Object.fromEntries(fields.filter(field => kindOf(blob[field]) === kindOf(state[field])).map(field => [field, blob[field]]))
  }
  catch {
    return {}
  }
}
