import type { Ref } from 'vue'
import { onActivated, onDeactivated, ref, watch } from 'vue'
import { cover } from '@/utils/covers'

/** The element covers the page for as long as it is there. It takes the focus, so it needs a `tabindex`. */
export function useCover(element: Readonly<Ref<HTMLElement | null>>) {
  // A screen may be kept alive behind another one.
  const active = ref(true)
  onActivated(() => active.value = true)
  onDeactivated(() => active.value = false)

  // At once, so that what comes in its place can take the focus.
  watch(() => active.value && element.value, (now, _, onCleanup) => now && onCleanup(cover(now)), { flush: 'sync' })
}
