/** A size in pixels of the 1920-wide design, for inline styles. Stylesheets write `12dp`. */
export const dp = (pixels: number) => `calc(${pixels} * var(--dp))`
