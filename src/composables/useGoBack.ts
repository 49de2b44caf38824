import { useRouter } from 'vue-router'
import { useLifetime } from './useLifetime'

/**
 * Returns a function that goes back to the screen `parentName`, or to the previous screen if no name is given. If the
 * previous history entry is another screen, the parent screen is opened again, with `storedValues` in its history
 * state.
 */
export function useGoBack(parentName?: string, storedValues?: Record<string, string>): () => void {
  const router = useRouter()
  const life = useLifetime()

  /** True until the navigation has finished, so that a second tap doesn't go back twice. */
  let isLeaving = false
  life.onEnd(router.afterEach(() => void (isLeaving = false)))

  return () => {
    if (isLeaving)
      return
    isLeaving = true
    const { back, over } = router.options.history.state
    if (typeof back === 'string' && (!parentName || router.resolve(back).name === parentName))
      router.go(over === router.currentRoute.value.fullPath ? -2 : -1)
    else
      void router.replace(parentName ? { name: parentName, state: { kept: storedValues } } : '/')
  }
}
