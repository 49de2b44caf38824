import type { Ref } from 'vue'
import { onMounted, watch } from 'vue'
import { useLifetime } from '@/composables/useLifetime'
import { useStore } from '@/store'

/** "size": the page has another size or scale. "fonts": fonts have loaded, so texts can have another width. */
type LayoutChange = 'size' | 'fonts'

/**
 * Calls `onChange` when the layout of the page must be calculated again, and once at the beginning. While the page is
 * hidden, it waits until the page is visible again.
 */
export function watchLayoutChanges(page: Readonly<Ref<HTMLElement | null>>, onChange: (change: LayoutChange) => void): void {
  const store = useStore()
  const life = useLifetime()
  /** Size and scale of the page at the last call of `onChange`. Empty before the first call. */
  let reportedPageSize = ''
  /** Whether fonts have loaded since the last call of `onChange`. */
  let hasNewFonts = false

  function reportChange() {
    const { clientWidth, clientHeight } = page.value!
    const isPageHidden = clientHeight === 0
    const pageSize = `${clientWidth}×${clientHeight}×${store.scaleNum}`
    if (isPageHidden || (pageSize === reportedPageSize && !hasNewFonts))
      return
    const change = hasNewFonts ? 'fonts' : 'size'
    reportedPageSize = pageSize
    hasNewFonts = false
    onChange(change)
  }

  onMounted(() => {
    const observer = new ResizeObserver(reportChange)
    observer.observe(page.value!)
    life.onEnd(() => observer.disconnect())
    // After a rotation, the scale in the store changes later than the size of the page.
    watch(() => store.scaleNum, reportChange, { flush: 'post' })
    document.fonts.addEventListener('loadingdone', () => {
      hasNewFonts = true
      reportChange()
    }, { signal: life.signal })
  })
}
