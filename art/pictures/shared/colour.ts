/** Mixes colours and creates lighter and darker tones. Colours are written as #RRGGBB. */

/** Three numbers: red, green and blue, or the values L, a and b of the Oklab colour space. */
type ColourChannels = [number, number, number]

const removeGamma = (value: number) => value <= 0.04045 ? value / 12.92 : ((value + 0.055) / 1.055) ** 2.4
const applyGamma = (value: number) => value <= 0.0031308 ? value * 12.92 : 1.055 * value ** (1 / 2.4) - 0.055

/**
 * Converts a colour to the Oklab colour space. In Oklab, equal differences also look equal to the eye, so the same
 * formula creates good lighter and darker tones of every colour.
 */
function toOklab(hex: string): ColourChannels {
  const [r, g, b] = [1, 3, 5].map(i => removeGamma(Number.parseInt(hex.slice(i, i + 2), 16) / 255)) as ColourChannels
  const l = Math.cbrt(0.4122214708 * r + 0.5363325363 * g + 0.0514459929 * b)
  const m = Math.cbrt(0.2119034982 * r + 0.6806995451 * g + 0.1073969566 * b)
  const s = Math.cbrt(0.0883024619 * r + 0.2817188376 * g + 0.6299787005 * b)
  return [
    0.2104542553 * l + 0.793617785 * m - 0.0040720468 * s,
    1.9779984951 * l - 2.428592205 * m + 0.4505937099 * s,
    0.0259040371 * l + 0.7827717662 * m - 0.808675766 * s,
  ]
}

function toHex([L, a, b]: ColourChannels) {
  const l = (L + 0.3963377774 * a + 0.2158037573 * b) ** 3
  const m = (L - 0.1055613458 * a - 0.0638541728 * b) ** 3
  const s = (L - 0.0894841775 * a - 1.291485548 * b) ** 3
  return `#${[
    4.0767416621 * l - 3.3077115913 * m + 0.2309699292 * s,
    -1.2684380046 * l + 2.6097574011 * m - 0.3413193965 * s,
    -0.0041960863 * l - 0.7034186147 * m + 1.707614701 * s,
  ].map(v => Math.round(255 * applyGamma(Math.min(1, Math.max(0, v)))).toString(16).padStart(2, '0')).join('')}`
}

/** Mixes two colours. If `shareOfTo` is 0, the result is `from`; if it is 1, the result is `to`. */
export function mixColours(from: string, to: string, shareOfTo: number): string {
  const [a, b] = [toOklab(from), toOklab(to)]
  return toHex(a.map((v, i) => v + (b[i]! - v) * shareOfTo) as ColourChannels)
}

/** Returns a darker tone for shadows. It is slightly more violet, because shadows under a blue sky look like that. */
export function darkenColour(colour: string, amount = 0.13): string {
  const [l, a, b] = toOklab(colour)
  return toHex([l * (1 - amount), a * 1.03 + amount * 0.03, b * 1.02 - amount * 0.06])
}

/** Returns a lighter tone for surfaces in the sun. It is slightly more yellow. */
export function lightenColour(colour: string, amount = 0.5): string {
  return mixColours(colour, '#FFFBE0', amount)
}

/** Returns the dark tone for the outline of a shape. */
export const getOutlineColour = (fillColour: string): string => darkenColour(fillColour, 0.3)
