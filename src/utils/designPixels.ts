/**
 * Converts pixels of the 1920-wide design into a CSS length for inline styles. Stylesheets use the unit `dp` instead.
 */
export const toCssSize = (designPixels: number): string => `calc(${designPixels} * var(--dp))`

/**
 * Returns how many CSS pixels one design pixel has at this element. Phones in portrait orientation and games use
 * another scale than the rest.
 */
export function getDesignPixelSize(element: HTMLElement): number {
  // Read the size from another property, because browsers without `@property` return `--dp` as an unresolved formula.
  element.style.scrollMarginTop = toCssSize(1)
  return Number.parseFloat(getComputedStyle(element).scrollMarginTop)
}
