import type { Ref } from 'vue'
import { watch } from 'vue'
import { blockPageBehindModal } from '@/utils/modals'
import { useIsScreenActive } from './useIsScreenActive'

/**
 * While the element is displayed, blocks the page below it. The element gets the focus when it appears, so it needs a
 * `tabindex`.
 */
export function blockPageWhileVisible(modalElement: Readonly<Ref<HTMLElement | null>>): void {
  const isActive = useIsScreenActive()
  // Run synchronously. Otherwise a dialog that opens when this one closes would lose the focus.
  watch(() => isActive.value && modalElement.value, (element, _, onCleanup) => element && onCleanup(blockPageBehindModal(element)), { flush: 'sync' })
}
