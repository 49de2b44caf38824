import { isPlainObject } from 'es-toolkit'
import { watch } from 'vue'
import { useStore } from '@/store'
import { newId } from '@/utils/newId'
import { now } from '@/utils/serviceTime'
import { storage } from '@/utils/storage'
import { hold } from '@/utils/turns'
import { useLifetime } from './useLifetime'

/**
 * Lets a piece of work outlive its page and its user's session, however they end. Each is a record of its own on the
 * device, and belongs to the page that has it open; the same user finds the latest one that no page has. It goes once
 * there is nothing left to keep, or when its user leaves it. `state` is reactive and can be written as JSON. The promise
 * settles when it is as it was.
 */
export async function useDraft(name: string, state: object, isDone: () => boolean) {
  const store = useStore()
  const account = store.user?.account
  // Signing in has ended half-way.
  if (!account)
    return
  const life = useLifetime()
  // Nobody changes what is about to be replaced.
  const uncover = store.cover()
  life.own(uncover)

  const own = `beadwise-${name}-${account}/`
  const blank = JSON.parse(JSON.stringify(state))
  let key = ''
  const latestFirst = storage.keys(own).sort((one, other) => read(other).written - read(one).written)
  for (key of [...latestFirst, own + newId()]) {
    if (await life.of(hold(key, life)))
      break
  }
  const kept = read(key).state
  if (fits(kept, blank))
    Object.assign(state, kept)

  life.own(watch(() => isDone() ? '' : JSON.stringify(state), (text) => {
    // Where there is no room for it, an earlier one goes too: it would give once more what has gone out since.
    storage.removeItem(key)
    if (text)
      storage.setItem(key, `{"written":${now()},"state":${text}}`)
  }))
  // Whose session has ended comes back to it.
  life.own(() => store.user?.account === account && storage.removeItem(key))
  uncover()
}

function read(key: string): { written: number, state?: unknown } {
  try {
    return { written: 0, ...JSON.parse(storage.getItem(key) ?? '') }
  }
  catch {
    return { written: 0 }
  }
}

/** Whether it has the shape of today: another version may have kept it, or it is damaged. */
function fits(kept: unknown, blank: unknown): boolean {
  if (isPlainObject(blank))
    return isPlainObject(kept) && Object.keys(blank).every(field => fits(kept[field], blank[field]))
  return Array.isArray(blank) ? Array.isArray(kept) : typeof kept === typeof blank
}
