import { isPlainObject, mapValues } from 'es-toolkit'
import { watch } from 'vue'
import { useStore } from '@/store'
import { Lifetime } from '@/utils/lifetime'
import { newId } from '@/utils/newId'
import { now } from '@/utils/serviceTime'
import { storage } from '@/utils/storage'
import { hold } from '@/utils/turns'
import { useLifetime } from './useLifetime'

/**
 * Lets a piece of work outlive its page and its user's session, however they end. Each is a record of its own on the
 * device, and belongs to the page that has it open; the same user finds the latest one that no page has. It goes once
 * there is nothing left to keep, or when its user leaves it. `state` is reactive and can be written as JSON. `ready` is
 * called once it can be worked with, and again where a record takes its place later.
 */
export function useDraft(name: string, state: object, isDone: () => boolean, ready: () => void) {
  const store = useStore()
  const life = useLifetime()
  const blank = JSON.stringify(state)
  let isReady = false

  async function open(account: string) {
    const turn = new Lifetime(life)
    const isBegun = () => JSON.stringify(state) !== blank
    const own = `beadwise-${name}-${account}/`
    let key = ''
    // Whoever began before it was known who they are is at a new piece of work.
    const latestFirst = isBegun() ? [] : storage.keys(own).sort((one, other) => read(other).written - read(one).written)
    // Nobody changes what is about to be replaced.
    const uncover = latestFirst.length ? store.cover() : () => {}
    turn.own(uncover)
    for (key of [...latestFirst, own + newId()]) {
      if (await turn.of(hold(key, turn, openAnother)))
        break
    }
    const kept = read(key).state
    const isKept = fits(kept, JSON.parse(blank))
    if (isKept)
      Object.assign(state, kept)

    turn.own(watch(() => isDone() ? '' : JSON.stringify(state), (text) => {
      // First, so that no earlier text stays where there is no room for this one: what it holds may have gone out since.
      storage.removeItem(key)
      if (text)
        storage.setItem(key, `{"written":${now()},"state":${text}}`)
    }, { immediate: !isKept && isBegun() }))
    // Whoever leaves the screen gives it up. If it closed because the session ended, it waits for the next sign-in.
    turn.own(() => life.ended && store.user?.account === account && storage.removeItem(key))
    uncover()
    if (isKept || !isReady)
      tell()

    /** While this page slept, another one has taken its work over. */
    function openAnother() {
      turn.end()
      isReady = false
      Object.assign(state, mapValues(state, () => undefined), JSON.parse(blank))
      void open(account)
    }
  }

  function tell() {
    isReady = true
    ready()
  }

  // The user's record may still be on its way.
  if (!store.user)
    tell()
  watch(() => store.user?.account, account => account && void open(account), { immediate: true })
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
