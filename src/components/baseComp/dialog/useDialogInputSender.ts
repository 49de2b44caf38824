import type { ChangeCheck } from '@/utils/changeSender'
import { watch } from 'vue'
import { useGuard } from '@/composables/useGuard'

/**
 * Returns a function that sends the input of a dialog and returns whether the dialog can now be cleared and closed. The
 * result is false after a failure. It is also false if the user has reopened the dialog in the meantime, because
 * clearing it would delete the new input.
 */
export function useDialogInputSender(isDialogOpen: () => boolean): (sendRequest: () => Promise<unknown>, successMessage: string, changeCheck?: ChangeCheck) => Promise<boolean> {
  const guard = useGuard()
  let openCount = 0
  watch(isDialogOpen, isOpen => openCount += Number(isOpen))

  return async (sendRequest, successMessage, changeCheck) => {
    const openCountAtStart = openCount
    const isSent = await guard(sendRequest, { successMessage, errorMessage: error => error.message, hasOverlay: false, changeCheck })
    return isSent && openCountAtStart === openCount
  }
}
