/** Tones of a colour. */
type Triple = [number, number, number]

const linear = (v: number) => v <= 0.04045 ? v / 12.92 : ((v + 0.055) / 1.055) ** 2.4
const gamma = (v: number) => v <= 0.0031308 ? v * 12.92 : 1.055 * v ** (1 / 2.4) - 0.055

/** Oklab: steps of equal size look equal there, so one rule gives good tones of every hue. */
function toLab(hex: string): Triple {
  const [r, g, b] = [1, 3, 5].map(i => linear(Number.parseInt(hex.slice(i, i + 2), 16) / 255)) as Triple
  const l = Math.cbrt(0.4122214708 * r + 0.5363325363 * g + 0.0514459929 * b)
  const m = Math.cbrt(0.2119034982 * r + 0.6806995451 * g + 0.1073969566 * b)
  const s = Math.cbrt(0.0883024619 * r + 0.2817188376 * g + 0.6299787005 * b)
  return [
    0.2104542553 * l + 0.793617785 * m - 0.0040720468 * s,
    1.9779984951 * l - 2.428592205 * m + 0.4505937099 * s,
    0.0259040371 * l + 0.7827717662 * m - 0.808675766 * s,
  ]
}

function toHex([L, a, b]: Triple) {
  const l = (L + 0.3963377774 * a + 0.2158037573 * b) ** 3
  const m = (L - 0.1055613458 * a - 0.0638541728 * b) ** 3
  const s = (L - 0.0894841775 * a - 1.291485548 * b) ** 3
  return `#${[
    4.0767416621 * l - 3.3077115913 * m + 0.2309699292 * s,
    -1.2684380046 * l + 2.6097574011 * m - 0.3413193965 * s,
    -0.0041960863 * l - 0.7034186147 * m + 1.707614701 * s,
  ].map(v => Math.round(255 * gamma(Math.min(1, Math.max(0, v)))).toString(16).padStart(2, '0')).join('')}`
}

export function mix(from: string, to: string, share: number) {
  const [a, b] = [toLab(from), toLab(to)]
  return toHex(a.map((v, i) => v + (b[i]! - v) * share) as Triple)
}

/** The side in the shade: deeper, and a little towards violet, as under a blue sky. */
export function darker(colour: string, by = 0.13) {
  const [l, a, b] = toLab(colour)
  return toHex([l * (1 - by), a * 1.03 + by * 0.03, b * 1.02 - by * 0.06])
}

/** The side in the sun: brighter and warmer. */
export function lighter(colour: string, by = 0.5) {
  return mix(colour, '#FFFBE0', by)
}

export const outline = (colour: string) => darker(colour, 0.3)
