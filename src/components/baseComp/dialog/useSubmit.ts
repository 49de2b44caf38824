import type { Ref } from 'vue'
import { watch } from 'vue'
import { useGuard } from '@/composables/useGuard'
import { toast } from '@/utils/notice'
import { Refusal } from '@/utils/request'

/**
 * Sends what a dialog holds. The dialog may be closed meanwhile; only a dialog that hasn't been opened anew since
 * is then closed and told of the success, so that no text is lost that was typed after the sending.
 */
export function useSubmit(visible: Ref<boolean>) {
  const guard = useGuard()
  let openings = 0
  watch(visible, opens => openings += Number(opens))

  return async (work: () => Promise<unknown>, done: string): Promise<boolean> => {
    const opening = openings
    const sent = await guard(() => work().catch(sayRefusal), { done, overlay: false })
    if (!sent || opening !== openings)
      return false
    visible.value = false
    return true
  }
}

/** The service client has told of most failures already. */
function sayRefusal(error: Error): never {
  if (error instanceof Refusal && !error.told)
    toast('error', error.message)
  throw error
}
