const maxScale = 1.6
/** Steps of a binary search, which finds the scale with an accuracy of 0.05. */
const scaleIncreases = [0.4, 0.2, 0.1, 0.05]
/** Additional line breaks may make the form taller by this factor. */
const maxHeightIncrease = 1.2

const getOverflowWidth = (element: HTMLElement) => element.scrollWidth - element.clientWidth

/**
 * Scales the page so that the form is as large as possible, but fits without scrolling and with few additional line
 * breaks. Returns the scale, which is also the page's CSS variable `--form-scale`. If no larger scale fits, it is
 * `minScale`.
 */
export function scaleToFit(page: HTMLElement, scrollArea: HTMLElement, form: HTMLElement, minScale: number): number {
  const setScale = (scale: number) => page.style.setProperty('--form-scale', String(scale))

  setScale(1)
  const maxOverflowWidth = getOverflowWidth(form)
  // `offsetHeight` doesn't include the scale. It only increases if a text or a line of fields wraps.
  const maxUnscaledHeight = form.offsetHeight * maxHeightIncrease

  let largestScale = minScale
  for (const increase of scaleIncreases) {
    const scale = largestScale + increase
    if (scale > maxScale)
      continue
    setScale(scale)
    const fitsHeight = scrollArea.scrollHeight <= scrollArea.clientHeight
    // 1 px more, because Safari rounds the two widths of a scaled form differently.
    const fitsWidth = getOverflowWidth(form) <= maxOverflowWidth + 1
    const hasFewLineBreaks = form.offsetHeight <= maxUnscaledHeight
    if (fitsHeight && fitsWidth && hasFewLineBreaks)
      largestScale = scale
  }
  setScale(largestScale)
  return largestScale
}
