import type { Ref } from 'vue'
import type { Flow, Size } from '@/utils/drill/fit'
import { computed, shallowRef, watch } from 'vue'
import { designPixel } from '@/utils/dp'
import { fit } from '@/utils/drill/fit'

/** `whole`: a block that can't be broken. What passes through its box needs no room in that direction. */
export type Stand = Flow | 'whole' | 'rising' | 'passing'

/** Digits as large as these are read at a glance: in design pixels, and on a small phone in its own. */
const readable = { design: 90, least: 24 }

/**
 * The style that makes a content fit its box, by the rule of `fit`; its children are the parts. Sizes are measured
 * between layout and drawing, so no frame is seen at the wrong size, and again when one changes: the device is turned,
 * the font arrives, another question comes.
 */
export function useFit(box: Readonly<Ref<HTMLElement | null>>, content: Readonly<Ref<HTMLElement | null>>, stand: () => Stand) {
  const fitted = shallowRef({ scale: 1, count: 1, length: 0 })

  function measure(outer: HTMLElement, inner: HTMLElement) {
    // Before any transform, and one more, since they are rounded.
    const size = ({ offsetWidth, offsetHeight }: HTMLElement): Size => ({ width: offsetWidth + 1, height: offsetHeight })
    const way = stand()
    const breaks = way === 'lines' || way === 'columns'
    const parts = breaks ? [...inner.children].map(part => size(part as HTMLElement)) : [size(inner)]
    // The rule under a sum takes room too.
    const rule = inner.offsetHeight - inner.clientHeight
    const room = {
      width: way === 'passing' ? Infinity : outer.clientWidth,
      height: way === 'passing' || way === 'rising' ? Infinity : outer.clientHeight - rule,
    }
    const digits = Number.parseFloat(getComputedStyle(inner).fontSize)
    if (parts.length)
      fitted.value = fit(parts, room, breaks ? way : 'lines', Math.max(readable.least, readable.design * designPixel(outer)) / digits)
  }

  watch([box, content, stand], ([outer, inner], _, onCleanup) => {
    if (!outer || !inner)
      return
    const observer = new ResizeObserver(() => measure(outer, inner))
    observer.observe(outer)
    observer.observe(inner)
    onCleanup(() => observer.disconnect())
  }, { flush: 'post' })

  return computed(() => {
    const { scale, count, length } = fitted.value
    return {
      '--fit': scale,
      'width': stand() === 'lines' && count > 1 ? `${length}px` : undefined,
      'columnCount': stand() === 'columns' ? count : undefined,
    }
  })
}
