import type { Ref } from 'vue'
import { nextTick, onMounted, ref } from 'vue'
import { useLifetime } from '@/composables/useLifetime'
import { useStore } from '@/store'

const [most, step] = [1.6, 0.05]
/** Page pixels of a design pixel below which a form is scrolled rather than made smaller. */
const readable = 0.75

/**
 * Lets the form of a page grow with the room that there is, by the page's variable `--grow`, as far as it needs no
 * scrolling and hardly more lines. It keeps its size whatever is chosen: it is measured, unseen, with its longest
 * choice, which stands in the room alone while the result is true.
 */
export function useGrowth(page: Readonly<Ref<HTMLElement | null>>, room: Readonly<Ref<HTMLElement | null>>) {
  const store = useStore()
  const life = useLifetime()
  const isMeasured = ref(false)

  async function fit(page: HTMLElement, room: HTMLElement) {
    const { scrollTop } = room
    isMeasured.value = true
    await nextTick()

    const sheet = room.firstElementChild as HTMLElement
    const set = (size: number) => page.style.setProperty('--grow', String(size))
    const beyond = () => sheet.scrollWidth - sheet.clientWidth
    set(1)
    // In its own pixels, whatever its size.
    const height = sheet.offsetHeight
    const wide = beyond()
    const fits = (size: number) => {
      set(size)
      return room.scrollHeight <= room.clientHeight && beyond() <= wide && sheet.offsetHeight <= height * 1.2
    }
    let grow = Math.min(1, readable / Number(store.scaleNum))
    for (const more of [8, 4, 2, 1]) {
      const larger = grow + more * step
      if (larger <= most && fits(larger))
        grow = larger
    }
    set(grow)

    isMeasured.value = false
    await nextTick()
    room.scrollTop = scrollTop
  }

  let known = ''
  function measure() {
    const { clientWidth, clientHeight } = page.value!
    const now = `${clientWidth}×${clientHeight}`
    // Behind a drill it has no size.
    if (!clientHeight || now === known)
      return
    known = now
    void fit(page.value!, room.value!)
  }

  onMounted(() => {
    const observer = new ResizeObserver(measure)
    observer.observe(page.value!)
    life.own(() => observer.disconnect())
    // In its own fonts a line may be longer.
    document.fonts.addEventListener('loadingdone', () => {
      known = ''
      measure()
    }, { signal: life.signal })
  })
  return isMeasured
}
