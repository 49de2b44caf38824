/**
 * Converts pixels of the 1920-wide design into a CSS length for inline styles. Stylesheets use the unit `dp` instead.
 */
export const toCssSize = (designPixels: number): string => `calc(${designPixels} * var(--dp))`

/**
 * Returns how many CSS pixels one design pixel has at this element. Phones in portrait orientation and games use
 * another scale than the rest.
 */
export function getCssPixelsPerDesignPixel(element: HTMLElement): number {
  // Browsers without `@property` return `--dp` as a formula. So set another property, whose value they compute.
  element.style.scrollMarginTop = toCssSize(1)
  return Number.parseFloat(getComputedStyle(element).scrollMarginTop)
}
