/**
 * Calculates the answer of a question in tests. Uses fractions and not the decimal functions of the generators, so that
 * the tests also find errors in these functions.
 */
type Fraction = [numerator: bigint, denominator: bigint]

/** Rounds to two decimals as the generators do: 0.125 becomes 0.13. The number must not be negative. */
const roundToHundredths = ([numerator, denominator]: Fraction): Fraction => [(200n * numerator + denominator) / (2n * denominator), 100n]

export function calculateExactAnswer(question: string[]): string {
  const exactResult = question.map(parseOperand).reduce(([a, b], [c, d], index): Fraction => {
    switch (question[index]!.charAt(0)) {
      case 'x': return [a * c, b * d]
      case '÷': return [a * d, b * c]
      default: return b === d ? [a + c, b] : [a * d + c * b, b * d]
    }
  })
  return formatFraction(/[x÷]/.test(question.join()) ? roundToHundredths(exactResult) : exactResult)
}

function parseOperand(operand: string): Fraction {
  const [whole = '', decimals = ''] = operand.replace(/^[+x÷]/, '').split('.')
  return [BigInt(whole + decimals), 10n ** BigInt(decimals.length)]
}

/** Returns a fraction as a decimal number. The denominator must be a power of ten. */
function formatFraction([numerator, denominator]: Fraction): string {
  const decimalCount = `${denominator}`.length - 1
  const text = `${numerator < 0n ? -numerator : numerator}`.padStart(decimalCount + 1, '0')
  const decimals = text.slice(text.length - decimalCount).replace(/0+$/, '')
  return (numerator < 0n ? '-' : '') + text.slice(0, text.length - decimalCount) + (decimals && `.${decimals}`)
}
