import type { Ref } from 'vue'
import { computed, shallowRef, watch } from 'vue'

/**
 * How much a content must shrink to fit its box, never above 1. `rule` picks the factor from the two ratios of box to
 * content. Sizes are measured between layout and drawing, so no frame is seen at the wrong size, and again when one
 * changes, for instance when the font arrives.
 */
export function useFit(box: Readonly<Ref<HTMLElement | null>>, content: Readonly<Ref<HTMLElement | null>>, rule: (height: number, width: number) => number) {
  const ratios = shallowRef<[height: number, width: number]>([1, 1])
  watch([box, content], ([outer, inner], _, onCleanup) => {
    if (!outer || !inner)
      return
    const observer = new ResizeObserver(() => {
      // Sizes before any transform.
      ratios.value = [outer.clientHeight / inner.offsetHeight, outer.clientWidth / inner.offsetWidth]
    })
    observer.observe(outer)
    observer.observe(inner)
    onCleanup(() => observer.disconnect())
  }, { flush: 'post' })
  // An empty content fits.
  return computed(() => Math.min(1, rule(...ratios.value) || 1))
}
