/** The numbers of a division, for the generators of division questions. */

export interface Division { dividend: bigint, divisor: bigint, quotient: bigint, remainder: bigint }

export function createDivision(divisor: bigint, quotient: bigint, remainder = 0n): Division {
  return { dividend: divisor * quotient + remainder, divisor, quotient, remainder }
}

/** Returns the numbers as text, without the remainder. */
export function formatDivision(division: Division): { dividend: string, divisor: string, quotient: string } {
  const { dividend, divisor, quotient } = division
  return { dividend: `${dividend}`, divisor: `${divisor}`, quotient: `${quotient}` }
}

export type DivisionType = 'big' | 'small'

/**
 * Returns "big" for divisions such as 75÷3, because the dividend begins with a 7, which is at least 3. Returns "small"
 * for 15÷3. If the divisor has several digits, the same number of digits of the dividend is compared.
 */
export function getDivisionType({ dividend, divisor }: Division): DivisionType {
  const dividendStart = `${dividend}`.slice(0, `${divisor}`.length)
  return BigInt(dividendStart) >= divisor ? 'big' : 'small'
}
