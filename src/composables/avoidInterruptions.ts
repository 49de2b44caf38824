import { watch } from 'vue'
import { useStore } from '@/store'
import { Lifetime } from '@/utils/lifetime'

/**
 * Waits until no drill or game is running and nothing is loading. Call this before a message or a reload that the user
 * hasn't requested.
 */
export async function waitUntilNoDrillIsRunning(): Promise<void> {
  const store = useStore()
  do {
    if (!store.isScreenIdle)
      await new Promise<void>(resolve => watch(() => store.isScreenIdle, () => resolve(), { once: true }))
    // A drill may start as soon as its files are loaded. Let it start first, then check again.
    await new Lifetime().wait(0)
  } while (!store.isScreenIdle)
}

/**
 * Calls `showMessage` now, or after the drill or game that is running. If the user has signed out by then, the message
 * isn't shown.
 */
export async function showWithoutInterrupting<Result>(showMessage: () => Result | Promise<Result>): Promise<Result | void> {
  const store = useStore()
  const { token } = store
  // While the side menu is hidden, a drill or game is running. But under a loading overlay, the user is waiting for a
  // reply and must see the message now.
  if (!store.isMenuVisible && !store.isLoading)
    await waitUntilNoDrillIsRunning()
  if (store.token === token)
    return showMessage()
}
