/**
 * Keeps the chosen fields of a store on the device, as one JSON text under one key that every tab shares. A tab writes
 * what it has changed into what stands there, and takes over what others have changed.
 */
import type { Store } from 'pinia'
import type { UserInfo } from '@/config/service'
import { toRaw, watch } from 'vue'
import { storage } from '@/utils/storage'

type Fields = Record<string, unknown>

/** These belong to one user. They are written together, and only for the one who is signed in on the device. */
const ofUser = ['institutions', 'userInfo', 'token']

/**
 * `follow` is called when another tab has signed somebody in or out. Once this tab shows and does nothing more for its
 * own user, it calls the function that it is given, which takes over the one of the device.
 */
export function persist(store: Store, key: string, fields: readonly string[], follow = (_takeOver: () => void) => {}) {
  const state = store.$state as Fields
  const kinds = new Map(fields.map(field => [field, kindOf(state[field])]))
  // Each field is made into text only when it has changed. Reading it raw spares large records their proxies.
  const text = (field: string) => JSON.stringify(toRaw(state[field]))
  /** What this tab last wrote or read, as JSON. */
  const known = new Map<string, string | undefined>()

  /** What stands on the device, as far as it is readable and of the kind that the program works with. */
  function read(): Fields {
    try {
      const blob = JSON.parse(storage.getItem(key) ?? '')
      return Object.fromEntries(fields.filter(field => kindOf(blob[field]) === kinds.get(field)).map(field => [field, sound(blob[field])]))
    }
    catch {
      return {}
    }
  }

  function take(there: Fields) {
    for (const [field, value] of Object.entries(there)) {
      const json = JSON.stringify(value)
      if (json === known.get(field))
        continue
      known.set(field, json)
      state[field] = value
    }
  }

  function takeOver() {
    const there = read()
    if (isComplete(there))
      take(there)
  }

  function hear() {
    const there = read()
    if (there.token === undefined || there.token === state.token)
      take(there)
    else if (state.token || isComplete(there))
      follow(takeOver)
  }

  function write(field: string) {
    const there = read()
    const before = known.get(field)
    const isOwn = there.token === undefined || JSON.stringify(there.token) === known.get('token')
    known.set(field, text(field))
    if (!ofUser.includes(field))
      there[field] = merged(before && JSON.parse(before), toRaw(state[field]), there[field])
    else if (isOwn || (field === 'token' && state.token))
      ofUser.forEach(own => there[own] = toRaw(state[own]))
    else
      return hear()
    const all = Object.fromEntries(fields.map(field => [field, field in there ? there[field] : toRaw(state[field])]))
    storage.setItem(key, JSON.stringify(all.systemLocalStore === false ? { systemLocalStore: false } : all))
    take({ [field]: there[field] })
  }

  Object.assign(state, read())
  for (const field of fields) {
    known.set(field, text(field))
    // Deep enough for a field of the user's record. What lies deeper in a record is never changed in place.
    watch(() => state[field], () => text(field) === known.get(field) || write(field), { deep: 2, flush: 'sync' })
  }
  // A page that slept has heard nothing.
  for (const moment of ['storage', 'visibilitychange', 'pageshow'])
    addEventListener(moment, hear)
}

/** "[object Array]" for a list, and so on: what `typeof` doesn't tell apart. */
function kindOf(value: unknown) {
  return Object.prototype.toString.call(value)
}

/** Every list that is kept holds records. */
function sound(value: unknown) {
  return Array.isArray(value) ? value.filter(entry => kindOf(entry) === kindOf({})) : value
}

/** Whoever is still signing in has a token, and no record yet. */
function isComplete({ token, userInfo }: Fields) {
  return !token || !!(userInfo as Partial<UserInfo> | undefined)?.userInfo
}

/** What a tab has made of a value, and others meanwhile. Of a list each has added entries and taken some away. */
function merged(before: unknown, now: unknown, there: unknown) {
  if (!Array.isArray(before) || !Array.isArray(now) || !Array.isArray(there))
    return now
  const had = new Set(before.map(entry => JSON.stringify(entry)))
  const has = new Set(now.map(entry => JSON.stringify(entry)))
  const all = there.filter(entry => has.has(JSON.stringify(entry)) || !had.has(JSON.stringify(entry)))
  now.forEach((entry, at) => had.has(JSON.stringify(entry)) || all.splice(at, 0, entry))
  return all
}
