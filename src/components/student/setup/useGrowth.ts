import type { Ref } from 'vue'
import { watch } from 'vue'
import { useStore } from '@/store'

const [most, step] = [1.6, 0.05]
/** Page pixels of a design pixel below which a form is scrolled rather than made smaller. */
const readable = 0.75

/**
 * Lets the sheet of a page grow with the room that there is, by the page's variable `--grow`, as far as it needs no
 * scrolling and no further lines. It shrinks again when a choice brings more than fits, and doesn't grow back, so that
 * nothing moves under a finger.
 */
export function useGrowth(page: Readonly<Ref<HTMLElement | null>>, sheet: Readonly<Ref<HTMLElement | null>>) {
  const store = useStore()
  let grow = most
  let room = ''

  function measure(page: HTMLElement, sheet: HTMLElement) {
    const box = sheet.parentElement!
    const set = (size: number) => page.style.setProperty('--grow', String(size))
    const now = `${page.clientWidth}×${page.clientHeight}`
    if (now !== room) {
      room = now
      grow = most
    }
    set(1)
    // In its own pixels, whatever its size.
    const height = sheet.offsetHeight
    const beyond = () => sheet.scrollWidth - sheet.clientWidth
    const wide = beyond()
    const fits = (size: number) => {
      set(size)
      return sheet.offsetHeight <= height * 1.02 && box.scrollHeight <= box.clientHeight && beyond() <= wide
    }
    const least = Math.min(1, readable / Number(store.scaleNum))
    while (grow > least && !fits(grow))
      grow = Math.max(least, grow - step)
    set(grow)
  }

  watch([page, sheet], ([page, sheet], _, onCleanup) => {
    if (!page || !sheet)
      return
    const observer = new ResizeObserver(() => measure(page, sheet))
    observer.observe(page)
    observer.observe(sheet)
    onCleanup(() => observer.disconnect())
  }, { flush: 'post' })
}
