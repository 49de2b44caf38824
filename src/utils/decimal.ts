/** Exact arithmetic on decimal texts. Operands and answers never pass through floating point. */
import Big from 'big.js'

export type Decimal = string | number | Big

// Big's own text switches to an exponent outside these; a child must never see one.
const Exact = Big()
Exact.PE = 1e6
Exact.NE = -1e6
Exact.DP = 20
Exact.RM = 1 // halves away from zero

export const big = (value: Decimal) => new Exact(value)

/** The shortest plain text of a value: no exponent, no trailing zeros. */
export const plain = (value: Decimal) => big(value).toString()

export const sum = (values: readonly Decimal[]) => values.reduce<Big>((total, value) => total.plus(value), big(0)).toString()

/** Rounded to `places` decimals, halves away from zero, without trailing zeros. */
export const round = (value: Decimal, places: number) => big(value).round(places, 1).toString()

/** Cut, not rounded, to `places` decimals. */
export const cut = (value: Decimal, places: number) => big(value).round(places, 0).toString()

/** A comma between every three digits of the integer part; the rest of the text stays as written. */
export const grouped = (text: string) => text.replace(/^([+-]?)(\d+)/, (_, sign, digits) => sign + digits.replace(/\B(?=(\d{3})+$)/g, ','))
