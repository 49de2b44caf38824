import type { Ref } from 'vue'
import { nextTick, onMounted, ref, watch } from 'vue'
import { useLifetime } from '@/composables/useLifetime'
import { useStore } from '@/store'

const [maxScale, scaleStep] = [1.6, 0.05]
/** Minimum size of a design pixel in CSS pixels. A form that doesn't fit at this size can be scrolled. */
const minPixelSize = 0.75

/**
 * Scales a form so that it fills the page without scrolling and with few additional line breaks.
 *
 * The size must stay the same when the user selects other options. So the size is calculated with a copy of the form in
 * which the longest options are selected. While `measuringStep` is set, the page must render this copy as the first
 * element of `scrollArea`, and hide the form itself.
 *
 * Sets two CSS variables: `--grow` is the scale of the form, `--tall` is the height of the copy.
 */
export function useFormScaledToPage(page: Readonly<Ref<HTMLElement | null>>, scrollArea: Readonly<Ref<HTMLElement | null>>): { measuringStep: Ref<'size' | 'place' | undefined>, visibleBottom: Ref<number> } {
  const store = useStore()
  const life = useLifetime()
  const measuringStep = ref<'size' | 'place'>()
  /** Lower edge of the visible part of the form, in px from its top. 0 if the form isn't scrolled. */
  const visibleBottom = ref(0)

  function updateVisibleBottom({ scrollTop, clientHeight, scrollHeight }: HTMLElement) {
    // Some browsers let the user scroll beyond the end, and then bounce back.
    visibleBottom.value = scrollTop > 0 ? Math.min(scrollTop + clientHeight, scrollHeight) : 0
  }

  async function scaleForm(pageElement: HTMLElement, areaElement: HTMLElement) {
    const { scrollTop } = areaElement
    areaElement.style.removeProperty('--tall')
    measuringStep.value = 'size'
    await nextTick()

    const formCopy = areaElement.firstElementChild as HTMLElement
    const setScale = (scale: number) => pageElement.style.setProperty('--grow', String(scale))
    const getOverflowWidth = () => formCopy.scrollWidth - formCopy.clientWidth
    setScale(1)
    // `offsetHeight` doesn't include the scale. It only increases if a text or a line of fields wraps.
    const unscaledHeight = formCopy.offsetHeight
    const unscaledOverflow = getOverflowWidth()
    const fitsAtScale = (scale: number) => {
      setScale(scale)
      return areaElement.scrollHeight <= areaElement.clientHeight && getOverflowWidth() <= unscaledOverflow && formCopy.offsetHeight <= unscaledHeight * 1.2
    }
    let scale = Math.min(1, minPixelSize / Number(store.scaleNum))
    for (const stepCount of [8, 4, 2, 1]) {
      const largerScale = scale + stepCount * scaleStep
      if (largerScale <= maxScale && fitsAtScale(largerScale))
        scale = largerScale
    }
    setScale(scale)

    measuringStep.value = 'place'
    await nextTick()
    areaElement.style.setProperty('--tall', `${(areaElement.firstElementChild as HTMLElement).offsetHeight * scale}px`)

    measuringStep.value = undefined
    await nextTick()
    areaElement.scrollTop = scrollTop
    updateVisibleBottom(areaElement)
  }

  /** Size and scale of the page at the last calculation. Empty if the form must be measured again. */
  let measuredPageSize = ''
  function scaleFormIfNeeded() {
    const { clientWidth, clientHeight } = page.value!
    const pageSize = `${clientWidth}×${clientHeight}×${store.scaleNum}`
    // The height is 0 while a drill is displayed instead of the form.
    if (!clientHeight || pageSize === measuredPageSize)
      return
    // A new page size changes the layout, so forget how far the form was visible. After new fonts, the form
    // stays scrolled to the same position.
    if (measuredPageSize)
      visibleBottom.value = 0
    measuredPageSize = pageSize
    void scaleForm(page.value!, scrollArea.value!)
  }

  onMounted(() => {
    const observer = new ResizeObserver(scaleFormIfNeeded)
    observer.observe(page.value!)
    life.onEnd(() => observer.disconnect())
    // After a rotation, the scale in the store changes later than the size of the page, so measure again.
    watch(() => store.scaleNum, scaleFormIfNeeded, { flush: 'post' })
    scrollArea.value!.addEventListener('scroll', ({ currentTarget }) => updateVisibleBottom(currentTarget as HTMLElement), { signal: life.signal, passive: true })
    // Text can be wider in a font that has just been loaded.
    document.fonts.addEventListener('loadingdone', () => {
      measuredPageSize = ''
      scaleFormIfNeeded()
    }, { signal: life.signal })
  })
  return { measuringStep, visibleBottom }
}
