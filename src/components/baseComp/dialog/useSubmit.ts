import type { Trace } from '@/utils/changes'
import { watch } from 'vue'
import { useGuard } from '@/composables/useGuard'

/**
 * Returns a function that sends the input of a dialog. This function returns true if the dialog can then be cleared and
 * closed. It returns false after a failure, and if the user has reopened the dialog in the meantime, because clearing
 * the dialog would delete the new input.
 */
export function useSubmit(isVisible: () => boolean) {
  const guard = useGuard()
  let openCount = 0
  watch(isVisible, isOpen => openCount += Number(isOpen))

  return async (sendRequest: () => Promise<unknown>, successMessage: string, trace?: Trace): Promise<boolean> => {
    const openCountAtStart = openCount
    const isSent = await guard(sendRequest, { done: successMessage, fail: error => error.message, overlay: false, trace })
    return isSent && openCountAtStart === openCount
  }
}
