/**
 * Adds all operands on a simulated abacus and returns the total. Negative operands are subtracted. Calls `onMove` for
 * every digit except 0: `value` is the digit, and negative if it is subtracted. `rodDigit` and `leftDigit` are the
 * digits on this rod and on the next rod to the left before the move. Throws an error if the total falls below 0.
 */
export function calculateOnAbacus(operands: readonly number[], onMove: (value: number, rodDigit: number, leftDigit?: number) => void): number {
  const getRodDigits = (number: number) => [...String(number)].map(Number).reverse()
  let total = 0
  for (const operand of operands) {
    const operandDigits = [...String(Math.abs(operand))].map(Number)
    operandDigits.forEach((digit, index) => {
      const rod = operandDigits.length - 1 - index
      const value = Math.sign(operand) * digit
      const rodDigits = getRodDigits(total)
      if (value)
        onMove(value, rodDigits[rod] ?? 0, rodDigits[rod + 1])
      total += value * 10 ** rod
      if (total < 0)
        throw new Error(`The total of ${operands.join(' ')} falls below 0 at ${operand}`)
    })
  }
  return total
}
