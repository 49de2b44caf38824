import { watch } from 'vue'
import { useStore } from '@/store'
import { onShow } from '@/utils/clock'
import { phoneShell } from '@/utils/phoneShell'
import { storage, tabStorage } from '@/utils/storage'
import { useLifetime } from './useLifetime'

interface Stage {
  /** There is nothing left to keep. */
  isDone: () => boolean
  /** It is just going out. What is kept of it now would soon be out of date. */
  isUnderway: () => boolean
}

/**
 * Lets a piece of work outlive the session in which it was begun, and the page that a tablet puts away: the same user
 * finds it when the screen is opened again. `state` is reactive and can be written as JSON; it is brought back at once.
 */
export function useDraft(name: string, state: object, { isDone, isUnderway }: Stage) {
  const store = useStore()
  const life = useLifetime()
  const key = () => `beadwise-${name}-${store.user?.account}`
  const untouched = JSON.stringify(state)

  /** Another tab has work of its own. An app has one page, and ends with it. */
  const ownStorage = () => phoneShell() ? storage : tabStorage
  const forget = () => ownStorage().removeItem(key())
  function keep(place: typeof storage) {
    const text = JSON.stringify(state)
    if (store.user && !isDone() && text !== untouched)
      place.setItem(key(), text)
  }

  const place = [tabStorage, storage].find(place => store.user && place.getItem(key()))
  if (place) {
    const kept = place.getItem(key())!
    place.removeItem(key())
    try {
      Object.assign(state, JSON.parse(kept))
    }
    catch {
      // Damaged: the work begins anew.
    }
  }

  watch(() => store.token, () => {
    if (store.token)
      return
    forget()
    keep(storage)
  }, { flush: 'sync' })

  // Out of sight the page may end without a word.
  const unfollow = onShow.follow(forget, () => isUnderway() || keep(ownStorage()))
  life.own(() => {
    unfollow()
    forget()
  })
}
