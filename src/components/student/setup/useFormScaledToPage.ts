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
 * What the page renders: the form itself, or a copy in which the longest options are selected. "sizeCopy" decides the
 * scale of the form, and "placeCopy" its position. In "placeCopy", the longest options of "cycle" fields are selected too.
 */
type RenderedForm = 'original' | 'sizeCopy' | 'placeCopy'

interface FormElements {
  page: Readonly<Ref<HTMLElement | null>>
  /** Contains the form, and scrolls if the form is too high for the page. */
  scrollArea: Readonly<Ref<HTMLElement | null>>
  /** The copy of the form, while the page renders one. */
  formCopy: Readonly<Ref<ComponentPublicInstance | null>>
}

interface FormLayout {
  renderedForm: Ref<RenderedForm>
  /** Height of the form with the longest options, as a CSS length. Undefined before the first measurement. */
  tallestHeight: Ref<string | undefined>
  /** Lower edge of the visible part of the form, in px from its top. 0 if the form isn't scrolled. */
  visibleBottom: Ref<number>
}

/**
 * Scales a form so that it fills the page without scrolling and with few additional line breaks. The scale is the CSS
 * variable `--grow` of the page.
 *
 * The size must stay the same when the user selects other options. So copies of the form are measured, in which the
 * longest options are selected. The page must render what `renderedForm` says.
 */
export function useFormScaledToPage({ page, scrollArea, formCopy }: FormElements): FormLayout {
  const store = useStore()
  const life = useLifetime()
  const renderedForm = ref<RenderedForm>('original')
  const tallestHeight = ref<string>()
  const visibleBottom = ref(0)

  async function render(form: RenderedForm) {
    renderedForm.value = form
    await life.unlessEnded(nextTick())
  }

  async function scaleForm() {
    await render('sizeCopy')
    const minScale = Math.min(1, minPixelSize / Number(store.scaleNum))
    const scale = scaleToFit(page.value!, scrollArea.value!, formCopy.value!.$el, minScale)

    await render('placeCopy')
    tallestHeight.value = `${formCopy.value!.$el.offsetHeight * scale}px`

    await render('original')
  }

  useLayoutChange(page, async (change) => {
    const areaElement = scrollArea.value!
    const { scrollTop } = areaElement
    // A new page size changes the layout, so forget how far the form was visible. After new fonts, the form stays
    // scrolled to the same position.
    if (change === 'size')
      visibleBottom.value = 0
    await scaleForm()
    areaElement.scrollTop = scrollTop
    visibleBottom.value = getVisibleBottom(areaElement)
  })

  onMounted(() => {
    const areaElement = scrollArea.value!
    areaElement.addEventListener('scroll', () => {
      visibleBottom.value = getVisibleBottom(areaElement)
    }, { signal: life.signal, passive: true })
  })
  return { renderedForm, tallestHeight, visibleBottom }
}
