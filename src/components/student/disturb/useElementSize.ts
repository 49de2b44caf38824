/*
 * Keeps a ref with the inner size of an element up to date: a watcher attaches a ResizeObserver to
 * the element, and each report is converted from CSS pixels to design pixels.
 */
import type { Ref } from 'vue'
import { shallowRef, watch } from 'vue'
import { useStore } from '@/store'
import { getCssPixelsPerDesignPixel } from '@/utils/designPixels'

/** Returns the current size of an element in design pixels. Undefined until the element is rendered. */
export function useElementSize(element: Readonly<Ref<HTMLElement | null>>): Ref<{ width: number, height: number } | undefined> {
  const store = useStore()
  const size = shallowRef<{ width: number, height: number }>()
  // A new scale changes the conversion even if the element stays the same, so the observer is
  // replaced. A new observer reports once when it starts, which fills in the size.
  watch([element, () => store.scaleNum], ([currentElement], _, onCleanup) => {
    if (!currentElement)
      return
    const observer = new ResizeObserver(() => {
      const pixel = getCssPixelsPerDesignPixel(currentElement)
      size.value = { width: currentElement.clientWidth / pixel, height: currentElement.clientHeight / pixel }
    })
    observer.observe(currentElement)
    onCleanup(() => observer.disconnect())
  }, { flush: 'post' })
  return size
}
