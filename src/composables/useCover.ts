import type { Ref } from 'vue'
import { watch } from 'vue'
import { cover } from '@/utils/covers'
import { useActive } from './useActive'

/**
 * Makes an element modal while it is displayed: it takes the focus, and the page below it can't be used. The element
 * needs a `tabindex`.
 */
export function useCover(element: Readonly<Ref<HTMLElement | null>>): void {
  const isActive = useActive()
  // Run synchronously. Otherwise this element would give the focus back after the next modal element has taken it.
  watch(() => isActive.value && element.value, (modalElement, _, onCleanup) => modalElement && onCleanup(cover(modalElement)), { flush: 'sync' })
}
