import type { ComponentPublicInstance, Ref } from 'vue'
import { nextTick, onMounted, ref } from 'vue'
import { useLifetime } from '@/composables/useLifetime'
import { useStore } from '@/store'
import { scaleToFit } from './scaleToFit'
import { useLayoutChange } from './useLayoutChange'

/** Minimum size of a design pixel in CSS pixels. A form that doesn't fit at this size can be scrolled. */
const minPixelSize = 0.75

/** Returns the lower edge of the visible part of the form, in px from its top. 0 if the form isn't scrolled. */
function getVisibleBottom({ scrollTop, clientHeight, scrollHeight }: HTMLElement): number {
  // Some browsers let the user scroll beyond the end, and then bounce back.
  return scrollTop > 0 ? Math.min(scrollTop + clientHeight, scrollHeight) : 0
}

/**
 * Which copy of the form the page must render. "size": the copy that decides the scale of the form. "place": the copy
 * that decides the position of the form. In this copy, the longest options of "cycle" fields are selected too.
 */
type MeasuredCopy = 'size' | 'place'

interface FormElements {
  page: Readonly<Ref<HTMLElement | null>>
  /** Contains the form, and scrolls if the form is too high for the page. */
  scrollArea: Readonly<Ref<HTMLElement | null>>
  /** The copy of the form that the page renders while `measuredCopy` is set. */
  formCopy: Readonly<Ref<ComponentPublicInstance | null>>
}

/**
 * Scales a form so that it fills the page without scrolling and with few additional line breaks.
 *
 * The size must stay the same when the user selects other options. So the size is calculated with a copy of the form in
 * which the longest options are selected. While `measuredCopy` is set, the page must render this copy instead of the
 * form.
 *
 * Sets two CSS variables: `--grow` is the scale of the form, `--tall` is the height of the copy.
 */
export function useFormScaledToPage(
  { page, scrollArea, formCopy }: FormElements,
): { measuredCopy: Ref<MeasuredCopy | undefined>, visibleBottom: Ref<number> } {
  const store = useStore()
  const life = useLifetime()
  const measuredCopy = ref<MeasuredCopy>()
  const visibleBottom = ref(0)

  async function renderCopy(copy: MeasuredCopy): Promise<HTMLElement> {
    measuredCopy.value = copy
    await life.unlessEnded(nextTick())
    return formCopy.value!.$el
  }

  /** Shows the form again, at the same scroll position as before the measurement. */
  async function showForm(areaElement: HTMLElement, scrollTop: number) {
    measuredCopy.value = undefined
    await life.unlessEnded(nextTick())
    areaElement.scrollTop = scrollTop
    visibleBottom.value = getVisibleBottom(areaElement)
  }

  async function scaleForm(pageElement: HTMLElement, areaElement: HTMLElement) {
    const { scrollTop } = areaElement
    areaElement.style.removeProperty('--tall')

    const sizeCopy = await renderCopy('size')
    const minScale = Math.min(1, minPixelSize / Number(store.scaleNum))
    const scale = scaleToFit(pageElement, areaElement, sizeCopy, minScale)

    const placeCopy = await renderCopy('place')
    areaElement.style.setProperty('--tall', `${placeCopy.offsetHeight * scale}px`)

    await showForm(areaElement, scrollTop)
  }

  useLayoutChange(page, (change) => {
    // A new page size changes the layout, so forget how far the form was visible. After new fonts, the form stays
    // scrolled to the same position.
    if (change === 'size')
      visibleBottom.value = 0
    void scaleForm(page.value!, scrollArea.value!)
  })

  onMounted(() => {
    const areaElement = scrollArea.value!
    areaElement.addEventListener('scroll', () => {
      visibleBottom.value = getVisibleBottom(areaElement)
    }, { signal: life.signal, passive: true })
  })
  return { measuredCopy, visibleBottom }
}
