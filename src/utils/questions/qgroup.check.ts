/** Works a question out in fractions of whole numbers, apart from the generators' own arithmetic. For tests only. */
type Fraction = [top: bigint, bottom: bigint]

/** Halves go up; only products and quotients come here, and they are not negative. */
const hundredths = ([a, b]: Fraction): Fraction => [(200n * a + b) / (2n * b), 100n]

export function reckon(question: string[]): string {
  const exact = question.map(read).reduce(([a, b], [c, d], at): Fraction => {
    switch (question[at]!.charAt(0)) {
      case 'x': return [a * c, b * d]
      case '÷': return [a * d, b * c]
      default: return b === d ? [a + c, b] : [a * d + c * b, b * d]
    }
  })
  return write(/[x÷]/.test(question.join()) ? hundredths(exact) : exact)
}

function read(operand: string): Fraction {
  const [whole = '', decimals = ''] = operand.replace(/^[+x÷]/, '').split('.')
  return [BigInt(whole + decimals), 10n ** BigInt(decimals.length)]
}

/** The bottom is a power of ten. */
function write([top, bottom]: Fraction): string {
  const places = `${bottom}`.length - 1
  const text = `${top < 0n ? -top : top}`.padStart(places + 1, '0')
  const decimals = text.slice(text.length - places).replace(/0+$/, '')
  return (top < 0n ? '-' : '') + text.slice(0, text.length - places) + (decimals && `.${decimals}`)
}
