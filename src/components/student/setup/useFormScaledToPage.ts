import type { Ref } from 'vue'
import type { Form } from '@/forms/formTypes'
import { h, nextTick, onMounted, ref } from 'vue'
import { useLifetime } from '@/composables/useLifetime'
import { findTallestFormState } from '@/forms/tallestForm'
import { useStore } from '@/store'
import DrillForm from './DrillForm.vue'
import { measureComponent } from './measureComponent'
import { scaleToFit } from './scaleToFit'
import { watchLayoutChanges } from './watchLayoutChanges'

/** Returns the lower edge of the visible part of the form, in px from its top. 0 if the form isn't scrolled. */
function getVisibleBottom({ scrollTop, clientHeight, scrollHeight }: HTMLElement): number {
  // Some browsers let the user scroll beyond the end, and then bounce back.
  return scrollTop > 0 ? Math.min(scrollTop + clientHeight, scrollHeight) : 0
}

interface FormElements {
  page: Readonly<Ref<HTMLElement | null>>
  /** Contains the form, and scrolls if the form is too high for the page. */
  scrollArea: Readonly<Ref<HTMLElement | null>>
}

/**
 * Scales a form so that it fills the page without scrolling and with few additional line breaks. Returns the lower edge
 * of the visible part of the form, in px from its top. 0 if the form isn't scrolled.
 *
 * The size must stay the same when the user selects other options. So copies of the form are measured, in which the
 * longest options are selected. The results are CSS variables: `--form-scale` is the scale of the form, and
 * `--tallest-form-height` the height that it needs in the scroll area.
 */
export function useFormScaledToPage<R extends object>(form: Form<R>, { page, scrollArea }: FormElements): Ref<number> {
  const store = useStore()
  const life = useLifetime()
  const visibleBottom = ref(0)
  /**
   * Minimum size of a design pixel in CSS pixels. A form that doesn't fit at this size can be scrolled. 口诀训练 may be
   * smaller than the other forms, so that all groups of formulas fit side by side at 1920 × 1080.
   */
  const minPixelSize = form.mode === 'formulasV2' ? 0.7 : 0.75

  /** Creates a copy of the form in which the longest options are selected. */
  function createCopy(includeCycleFields: boolean) {
    return h(DrillForm<R>, { form, ...findTallestFormState(form, includeCycleFields), class: 'measuredCopy' })
  }

  function scaleForm(areaElement: HTMLElement) {
    areaElement.style.removeProperty('--tallest-form-height')
    const minScale = Math.min(1, minPixelSize / Number(store.scaleNum))
    const scale = measureComponent(createCopy(false), areaElement, copy => scaleToFit(page.value!, areaElement, copy, minScale))
    const tallestHeight = measureComponent(createCopy(true), areaElement, copy => copy.offsetHeight * scale)
    areaElement.style.setProperty('--tallest-form-height', `${tallestHeight}px`)
  }

  watchLayoutChanges(page, async (change) => {
    const areaElement = scrollArea.value!
    const { scrollTop } = areaElement
    // The caller adds empty space down to `visibleBottom`, so that the form stays scrolled to the same position. On a
    // page of another size, this space could be higher than the form, so it is removed.
    if (change === 'size')
      visibleBottom.value = 0
    // Wait until the page is updated, also with the new page scale.
    await life.unlessEnded(nextTick())
    scaleForm(areaElement)
    areaElement.scrollTop = scrollTop
    visibleBottom.value = getVisibleBottom(areaElement)
  })

  onMounted(() => {
    const areaElement = scrollArea.value!
    areaElement.addEventListener('scroll', () => {
      visibleBottom.value = getVisibleBottom(areaElement)
    }, { signal: life.signal, passive: true })
  })
  return visibleBottom
}
