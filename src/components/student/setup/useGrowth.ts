import type { Ref } from 'vue'
import { nextTick, onMounted, ref, watch } from 'vue'
import { useLifetime } from '@/composables/useLifetime'
import { useStore } from '@/store'

const [most, step] = [1.6, 0.05]
/** Page pixels of a design pixel below which a form is scrolled rather than made smaller. */
const readable = 0.75

/**
 * Lets the form of a page grow with the room that there is, by the page's variable `--grow`, as far as it needs no
 * scrolling and hardly more lines. It keeps its size and its place whatever is chosen: it is measured, unseen, with its
 * longest choice, which stands in the room alone while the result is true. How high that one is says `--tall`.
 */
export function useGrowth(page: Readonly<Ref<HTMLElement | null>>, room: Readonly<Ref<HTMLElement | null>>) {
  const store = useStore()
  const life = useLifetime()
  const measured = ref<'size' | 'place'>()
  /** How far down the form has been in sight, once it is scrolled. */
  const reach = ref(0)

  function follow({ scrollTop, clientHeight, scrollHeight }: HTMLElement) {
    // A page that bounces at its end shows more than there is.
    reach.value = scrollTop > 0 ? Math.min(scrollTop + clientHeight, scrollHeight) : 0
  }

  async function fit(page: HTMLElement, room: HTMLElement) {
    const { scrollTop } = room
    room.style.removeProperty('--tall')
    measured.value = 'size'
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

    measured.value = 'place'
    await nextTick()
    room.style.setProperty('--tall', `${(room.firstElementChild as HTMLElement).offsetHeight * grow}px`)

    measured.value = undefined
    await nextTick()
    room.scrollTop = scrollTop
    follow(room)
  }

  let known = ''
  function measure() {
    const { clientWidth, clientHeight } = page.value!
    const now = `${clientWidth}×${clientHeight}×${store.scaleNum}`
    // Behind a drill it has no size.
    if (!clientHeight || now === known)
      return
    // Another size arranges the form anew; with new fonts it stays where it was scrolled to.
    if (known)
      reach.value = 0
    known = now
    void fit(page.value!, room.value!)
  }

  onMounted(() => {
    const observer = new ResizeObserver(measure)
    observer.observe(page.value!)
    life.own(() => observer.disconnect())
    // The scale of a turned page follows its size.
    watch(() => store.scaleNum, measure, { flush: 'post' })
    room.value!.addEventListener('scroll', ({ currentTarget }) => follow(currentTarget as HTMLElement), { signal: life.signal, passive: true })
    // In its own fonts a line may be longer.
    document.fonts.addEventListener('loadingdone', () => {
      known = ''
      measure()
    }, { signal: life.signal })
  })
  return { measured, reach }
}
