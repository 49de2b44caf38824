/** Exact decimal arithmetic. Never convert operands and answers to floating point, which isn't exact. */
import Big from 'big.js'

export type Decimal = string | number | Big

const ExactBig = Big()
// By default, Big writes very large and very small numbers like "1e+21". A child must never see this notation.
ExactBig.PE = 1e6
ExactBig.NE = -1e6
ExactBig.DP = 20
ExactBig.RM = 1 // Rounds 0.5 away from zero.

export const toBig = (value: Decimal): Big => new ExactBig(value)

/** Returns the number as plain text: "1.50" becomes "1.5", and "1e3" becomes "1000". */
export const toPlainNumberText = (value: Decimal): string => toBig(value).toString()

export const sumDecimals = (values: readonly Decimal[]): string => values.reduce<Big>((total, value) => total.plus(value), toBig(0)).toString()

/** Rounds to at most `decimalCount` decimals: 1.25 with one decimal becomes "1.3", and 1.04 becomes "1". */
export const roundDecimal = (value: Decimal, decimalCount: number): string => toBig(value).round(decimalCount, 1).toString()

/** Removes further decimals without rounding: 1.29 with one decimal becomes "1.2". */
export const truncateDecimal = (value: Decimal, decimalCount: number): string => toBig(value).round(decimalCount, 0).toString()

/** Inserts commas into the integer part of a number: "1234.50" becomes "1,234.50". */
export const addThousandsSeparators = (text: string): string => text.replace(/^([+-]?)(\d+)/, (_, sign, digits) => sign + digits.replace(/\B(?=(\d{3})+$)/g, ','))
