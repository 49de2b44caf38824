import { watch } from 'vue'
import { useStore } from '@/store'
import { storage } from '@/utils/storage'

/**
 * Lets a piece of work outlive the session in which it was begun: when that ends, the device keeps it until the same
 * user opens the screen again. `state` is reactive and can be written as JSON; it is brought back at once. `isDone` says
 * that there is nothing left to keep.
 */
export function useDraft(name: string, state: object, isDone: () => boolean) {
  const store = useStore()
  const key = () => `beadwise-${name}-${store.user?.account}`

  const kept = store.user && storage.getItem(key())
  if (kept) {
    storage.removeItem(key())
    Object.assign(state, JSON.parse(kept))
  }

  watch(() => store.token, () => store.token || !store.user || isDone() || storage.setItem(key(), JSON.stringify(state)), { flush: 'sync' })
}
