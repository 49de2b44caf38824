/** A size in pixels of the 1920-wide design, for inline styles. Stylesheets write `12dp`. */
export const dp = (pixels: number) => `calc(${pixels} * var(--dp))`

/** How large a pixel of the design is where an element stands: an upright phone and a game have their own. */
export function designPixel(element: HTMLElement) {
  // Engines without `@property` don't compute a `--dp`, but they do what is set to it.
  element.style.scrollMarginTop = dp(1)
  return Number.parseFloat(getComputedStyle(element).scrollMarginTop)
}
