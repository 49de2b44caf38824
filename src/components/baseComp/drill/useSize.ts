import type { Ref } from 'vue'
import { shallowRef, watch } from 'vue'
import { useStore } from '@/store'
import { designPixel } from '@/utils/dp'

/** The size of a box in design pixels, as it is now: a device may be turned. Nothing until the box is there. */
export function useSize(box: Readonly<Ref<HTMLElement | null>>) {
  const store = useStore()
  const size = shallowRef<{ width: number, height: number }>()
  watch([box, () => store.scaleNum], ([element], _, onCleanup) => {
    if (!element)
      return
    const observer = new ResizeObserver(() => {
      const pixel = designPixel(element)
      size.value = { width: element.clientWidth / pixel, height: element.clientHeight / pixel }
    })
    observer.observe(element)
    onCleanup(() => observer.disconnect())
  }, { flush: 'post' })
  return size
}
