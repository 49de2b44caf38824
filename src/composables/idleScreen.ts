import { watch } from 'vue'
import { useStore } from '@/store'
import { Lifetime } from '@/utils/lifetime'

/**
 * Waits until no drill or game is running and nothing is loading. Call this before showing a message that the user
 * didn't request.
 */
export async function waitForIdleScreen(): Promise<void> {
  const store = useStore()
  do {
    if (!store.isScreenIdle)
      await new Promise<void>(resolve => watch(() => store.isScreenIdle, () => resolve(), { once: true }))
    // A drill may start as soon as its files are loaded. Let it start first, then check again.
    await new Lifetime().wait(0)
  } while (!store.isScreenIdle)
}

/**
 * Runs `showMessage` immediately, or after the drill or game that is running now. If another user has signed in by
 * then, the message isn't shown.
 */
export async function showWithoutInterrupting<Result>(showMessage: () => Result | Promise<Result>): Promise<Result | void> {
  const store = useStore()
  const { token } = store
  // Without the side menu, a drill or game is running. Under a loading overlay, the user is waiting for a reply.
  if (!store.isMenuVisible && !store.isLoading)
    await waitForIdleScreen()
  if (store.token === token)
    return showMessage()
}
