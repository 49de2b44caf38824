import type { Trace } from '@/utils/changes'
import { watch } from 'vue'
import { useGuard } from '@/composables/useGuard'

/**
 * Sends what a dialog holds, and tells whether it may be emptied and closed now. One that was closed and opened anew
 * meanwhile may not: what was typed since would be lost.
 */
export function useSubmit(visible: () => boolean) {
  const guard = useGuard()
  let openings = 0
  watch(visible, opens => openings += Number(opens))

  return async (work: () => Promise<unknown>, done: string, trace?: Trace): Promise<boolean> => {
    const opening = openings
    const sent = await guard(work, { done, fail: error => error.message, overlay: false, trace })
    return sent && opening === openings
  }
}
