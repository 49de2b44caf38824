import type { ComputedRef, CSSProperties, Ref } from 'vue'
import type { Size, WrapMode } from '@/utils/drill/questionSize'
import { computed, shallowRef, watch } from 'vue'
import { getCssPixelsPerDesignPixel } from '@/utils/designPixels'
import { fitQuestionIntoBox } from '@/utils/drill/questionSize'

/**
 * How the content is arranged. It can be broken into several "lines" or "columns", but not if it is "whole". A "sum" of
 * digits is broken into columns only if one column would be very small. "rising" content scrolls upwards, so only its
 * width must fit. "passing" content scrolls to the left and is never scaled down.
 */
export type ContentLayout = WrapMode | 'sum' | 'whole' | 'rising' | 'passing'

/**
 * Font size at which digits are easy to read: `design` is in design pixels. `least` is the minimum in px, for small
 * phones.
 */
const readableFontSize = { design: 90, least: 24 }
/** The digits of a sum may be smaller, because a sum in one column is easier to follow. */
const readableFontSizeOfSum = { design: 42, least: 18 }

const isBrokenIntoColumns = (layout: ContentLayout) => layout === 'columns' || layout === 'sum'

// These sizes don't include the current scale. The browser rounds them, so the width gets 1 px more.
const measureSize = ({ offsetWidth, offsetHeight }: HTMLElement): Size => ({ width: offsetWidth + 1, height: offsetHeight })

/** Returns the sizes of the parts that can be put on different lines or columns. Other content has only one part. */
function measureParts(contentElement: HTMLElement, layout: ContentLayout): Size[] {
  const canBreak = layout === 'lines' || isBrokenIntoColumns(layout)
  return canBreak ? Array.from(contentElement.children, part => measureSize(part as HTMLElement)) : [measureSize(contentElement)]
}

/** Returns the size that the content may have. It is unlimited in the directions in which the content needn't fit. */
function getAvailableSize(boxElement: HTMLElement, contentElement: HTMLElement, layout: ContentLayout): Size {
  if (layout === 'passing')
    return { width: Infinity, height: Infinity }
  if (layout === 'rising')
    return { width: boxElement.clientWidth, height: Infinity }
  // The line below an addition is a border, which needs space too.
  const borderHeight = contentElement.offsetHeight - contentElement.clientHeight
  return { width: boxElement.clientWidth, height: boxElement.clientHeight - borderHeight }
}

/** Returns the scale at which the digits of the content are just large enough to be easy to read. */
function getReadableScale(boxElement: HTMLElement, contentElement: HTMLElement, layout: ContentLayout): number {
  const fontSize = Number.parseFloat(getComputedStyle(contentElement).fontSize)
  const { design, least } = layout === 'sum' ? readableFontSizeOfSum : readableFontSize
  const minFontSize = Math.max(least, design * getCssPixelsPerDesignPixel(boxElement))
  return minFontSize / fontSize
}

/**
 * Returns the style that scales `content` down until it fits into `box`. If the text would become too small, the
 * content is broken into lines or columns, but only between its child elements.
 *
 * The style is updated when a size changes: for another question, when the device is turned, or when the font has
 * loaded. This happens before the browser paints, so the user never sees a wrong size.
 */
export function useScaleToFit(box: Readonly<Ref<HTMLElement | null>>, content: Readonly<Ref<HTMLElement | null>>, getLayout: () => ContentLayout): ComputedRef<CSSProperties> {
  const fitted = shallowRef({ scale: 1, count: 1, length: 0 })

  function updateFit(boxElement: HTMLElement, contentElement: HTMLElement) {
    const layout = getLayout()
    const parts = measureParts(contentElement, layout)
    if (!parts.length)
      return
    const availableSize = getAvailableSize(boxElement, contentElement, layout)
    const wrapMode = isBrokenIntoColumns(layout) ? 'columns' : 'lines'
    const readableScale = getReadableScale(boxElement, contentElement, layout)
    const columnGap = Number.parseFloat(getComputedStyle(contentElement).columnGap) || 0
    fitted.value = fitQuestionIntoBox(parts, availableSize, wrapMode, readableScale, columnGap)
  }

  watch([box, content, getLayout], ([boxElement, contentElement], _, onCleanup) => {
    if (!boxElement || !contentElement)
      return
    const observer = new ResizeObserver(() => updateFit(boxElement, contentElement))
    observer.observe(boxElement)
    observer.observe(contentElement)
    onCleanup(() => observer.disconnect())
  }, { flush: 'post' })

  return computed(() => {
    const { scale, count, length } = fitted.value
    return {
      '--fit': scale,
      'width': getLayout() === 'lines' && count > 1 ? `${length}px` : undefined,
      '--column-count': count,
    }
  })
}
