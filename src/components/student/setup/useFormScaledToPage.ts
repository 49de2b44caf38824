import type { Ref } from 'vue'
import { nextTick, onMounted, ref, watch } from 'vue'
import { useLifetime } from '@/composables/useLifetime'
import { useStore } from '@/store'

const [maxScale, scaleStep] = [1.6, 0.05]
/** Minimum size of a design pixel in CSS pixels. A form that doesn't fit at this size can be scrolled. */
const minPixelSize = 0.75
/** Additional line breaks may make the form taller by this factor. */
const maxHeightIncrease = 1.2

const setScale = (page: HTMLElement, scale: number) => page.style.setProperty('--grow', String(scale))

interface MeasuredElements {
  page: HTMLElement
  scrollArea: HTMLElement
  /** A copy of the form in which the longest options are selected. */
  formCopy: HTMLElement
}

/** Changes the scale of the page, and measures the copy of the form at this scale. */
function measureAtScale({ page, scrollArea, formCopy }: MeasuredElements, scale: number) {
  setScale(page, scale)
  return {
    fitsHeight: scrollArea.scrollHeight <= scrollArea.clientHeight,
    overflowWidth: formCopy.scrollWidth - formCopy.clientWidth,
    // `offsetHeight` doesn't include the scale. It only increases if a text or a line of fields wraps.
    unscaledHeight: formCopy.offsetHeight,
  }
}

/** Returns the largest scale at which the copy of the form fits. The page keeps the scale that was tried last. */
function findLargestScale(elements: MeasuredElements, minScale: number): number {
  const original = measureAtScale(elements, 1)
  let largestScale = minScale
  // Binary search: each increase is half as large as the previous one.
  for (let increase = 8 * scaleStep; increase >= scaleStep; increase /= 2) {
    const scale = largestScale + increase
    if (scale > maxScale)
      continue
    const { fitsHeight, overflowWidth, unscaledHeight } = measureAtScale(elements, scale)
    const fitsWidth = overflowWidth <= original.overflowWidth
    const hasFewLineBreaks = unscaledHeight <= original.unscaledHeight * maxHeightIncrease
    if (fitsHeight && fitsWidth && hasFewLineBreaks)
      largestScale = scale
  }
  return largestScale
}

/** Returns the lower edge of the visible part of the form, in px from its top. 0 if the form isn't scrolled. */
function getVisibleBottom({ scrollTop, clientHeight, scrollHeight }: HTMLElement): number {
  // Some browsers let the user scroll beyond the end, and then bounce back.
  return scrollTop > 0 ? Math.min(scrollTop + clientHeight, scrollHeight) : 0
}

/**
 * Which copy of the form the page must render. "size": the copy that decides the scale of the form. "place": the copy
 * that decides the position of the form. In this copy, the longest options of "cycle" fields are selected too.
 */
type MeasuringStep = 'size' | 'place'

/**
 * Scales a form so that it fills the page without scrolling and with few additional line breaks.
 *
 * The size must stay the same when the user selects other options. So the size is calculated with a copy of the form in
 * which the longest options are selected. While `measuringStep` is set, the page must render this copy as the first
 * element of `scrollArea`, and hide the form itself.
 *
 * Sets two CSS variables: `--grow` is the scale of the form, `--tall` is the height of the copy.
 */
export function useFormScaledToPage(
  page: Readonly<Ref<HTMLElement | null>>,
  scrollArea: Readonly<Ref<HTMLElement | null>>,
): { measuringStep: Ref<MeasuringStep | undefined>, visibleBottom: Ref<number> } {
  const store = useStore()
  const life = useLifetime()
  const measuringStep = ref<MeasuringStep>()
  const visibleBottom = ref(0)

  /** Shows a copy instead of the form. Returns the copy when the page has rendered it. */
  async function showFormCopy(areaElement: HTMLElement, step: MeasuringStep): Promise<HTMLElement> {
    measuringStep.value = step
    await nextTick()
    return areaElement.firstElementChild as HTMLElement
  }

  /** Shows the form again. */
  async function removeFormCopy() {
    measuringStep.value = undefined
    await nextTick()
  }

  async function scaleForm(pageElement: HTMLElement, areaElement: HTMLElement) {
    const { scrollTop } = areaElement
    areaElement.style.removeProperty('--tall')

    const sizeCopy = await showFormCopy(areaElement, 'size')
    const minScale = Math.min(1, minPixelSize / Number(store.scaleNum))
    const scale = findLargestScale({ page: pageElement, scrollArea: areaElement, formCopy: sizeCopy }, minScale)
    setScale(pageElement, scale)

    const placeCopy = await showFormCopy(areaElement, 'place')
    areaElement.style.setProperty('--tall', `${placeCopy.offsetHeight * scale}px`)

    await removeFormCopy()
    areaElement.scrollTop = scrollTop
    visibleBottom.value = getVisibleBottom(areaElement)
  }

  /** Size and scale of the page at the last calculation. Empty before the first calculation. */
  let measuredPageSize = ''
  /** True if fonts have loaded since the last calculation. Text can be wider in a new font. */
  let hasNewFonts = false

  function scaleFormIfNeeded() {
    const { clientWidth, clientHeight } = page.value!
    const pageSize = `${clientWidth}×${clientHeight}×${store.scaleNum}`
    // The height is 0 while a drill is displayed instead of the form.
    const isFormVisible = clientHeight > 0
    const mustMeasure = hasNewFonts || pageSize !== measuredPageSize
    if (!isFormVisible || !mustMeasure)
      return
    // A new page size changes the layout, so forget how far the form was visible. After new fonts, the form
    // stays scrolled to the same position.
    if (!hasNewFonts)
      visibleBottom.value = 0
    measuredPageSize = pageSize
    hasNewFonts = false
    void scaleForm(page.value!, scrollArea.value!)
  }

  onMounted(() => {
    const areaElement = scrollArea.value!
    const observer = new ResizeObserver(scaleFormIfNeeded)
    observer.observe(page.value!)
    life.onEnd(() => observer.disconnect())
    // After a rotation, the scale in the store changes later than the size of the page, so measure again.
    watch(() => store.scaleNum, scaleFormIfNeeded, { flush: 'post' })
    areaElement.addEventListener('scroll', () => {
      visibleBottom.value = getVisibleBottom(areaElement)
    }, { signal: life.signal, passive: true })
    document.fonts.addEventListener('loadingdone', () => {
      hasNewFonts = true
      scaleFormIfNeeded()
    }, { signal: life.signal })
  })
  return { measuringStep, visibleBottom }
}
