import { useRouter } from 'vue-router'
import { useLifetime } from './useLifetime'

/**
 * Returns a function that goes back to the previous screen. If `parentRouteName` is given and isn't the previous
 * screen, the parent screen is opened instead, with `storedValues` in its history state.
 */
export function useGoBack(parentRouteName?: string, storedValues?: Record<string, string>): () => void {
  const router = useRouter()
  const life = useLifetime()

  /** True until the navigation has finished, so that a second tap doesn't go back twice. */
  let isLeaving = false
  life.onEnd(router.afterEach(() => void (isLeaving = false)))

  return () => {
    if (isLeaving)
      return
    isLeaving = true
    const { back, isSecondEntry } = router.options.history.state
    if (typeof back === 'string' && (!parentRouteName || router.resolve(back).name === parentRouteName))
      router.go(isSecondEntry ? -2 : -1)
    else
      void router.replace(parentRouteName ? { name: parentRouteName, state: { kept: storedValues } } : '/')
  }
}
