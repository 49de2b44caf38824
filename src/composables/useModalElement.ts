import type { Ref } from 'vue'
import { watch } from 'vue'
import { blockPageBehindModal } from '@/utils/modals'
import { useIsScreenActive } from './useIsScreenActive'

/**
 * Makes an element modal while it is displayed: it takes the focus, and the page below it can't be used. The element
 * needs a `tabindex`.
 */
export function useModalElement(element: Readonly<Ref<HTMLElement | null>>): void {
  const isActive = useIsScreenActive()
  // Run synchronously. Otherwise this element would give the focus back after the next modal element has taken it.
  watch(() => isActive.value && element.value, (modalElement, _, onCleanup) => modalElement && onCleanup(blockPageBehindModal(modalElement)), { flush: 'sync' })
}
