import type { Ref } from 'vue'
import { watch } from 'vue'
import { cover } from '@/utils/covers'
import { useActive } from './useActive'

/** The element covers the page for as long as it is there. It takes the focus, so it needs a `tabindex`. */
export function useCover(element: Readonly<Ref<HTMLElement | null>>) {
  const active = useActive()
  // At once, so that what comes in its place can take the focus.
  watch(() => active.value && element.value, (now, _, onCleanup) => now && onCleanup(cover(now)), { flush: 'sync' })
}
