import type { ChangeCheck } from '@/utils/changeSender'
import { watch } from 'vue'
import { useGuard } from '@/composables/useGuard'

/**
 * Returns a function that sends the input of a dialog. This function returns true if the dialog can then be cleared and
 * closed. It returns false after a failure, and if the user has reopened the dialog in the meantime, because clearing
 * the dialog would delete the new input.
 */
export function useDialogSubmit(isVisible: () => boolean) {
  const guard = useGuard()
  let openCount = 0
  watch(isVisible, isOpen => openCount += Number(isOpen))

  return async (sendRequest: () => Promise<unknown>, successMessage: string, trace?: ChangeCheck): Promise<boolean> => {
    const openCountAtStart = openCount
    const isSent = await guard(sendRequest, { successMessage, errorMessage: error => error.message, hasOverlay: false, changeCheck: trace })
    return isSent && openCountAtStart === openCount
  }
}
