import { watch } from 'vue'
import { useStore } from '@/store'
import { Lifetime } from '@/utils/lifetime'

/**
 * Waits until no drill or game is running and nothing is loading. Call this before showing a message that the user
 * didn't request.
 */
export async function quietMoment(): Promise<void> {
  const store = useStore()
  do {
    if (!store.isAtRest)
      await new Promise<void>(resolve => watch(() => store.isAtRest, () => resolve(), { once: true }))
    // A drill may start as soon as its files are loaded. Let it start first, then check again.
    await new Lifetime().wait(0)
  } while (!store.isAtRest)
}

/**
 * Runs `showMessage` immediately, or after the drill or game that is running now. If another user has signed in by
 * then, the message isn't shown.
 */
export async function inTime<Result>(showMessage: () => Result | Promise<Result>): Promise<Result | void> {
  const store = useStore()
  const { token } = store
  // Without the side menu, a drill or game is running. Under a loading overlay, the user is waiting for a reply.
  if (!store.hasMenu && !store.isLoading)
    await quietMoment()
  if (store.token === token)
    return showMessage()
}
