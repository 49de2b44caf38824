/** Works a chain on a plain abacus and reports every move: the measure by which tests judge the generators. */
export function replay(chain: readonly number[], see: (value: number, d: number, left?: number) => void) {
  const rodsOf = (total: number) => [...String(total)].map(Number).reverse()
  let total = 0
  for (const stroke of chain) {
    const digits = [...String(Math.abs(stroke))].map(Number)
    digits.forEach((digit, place) => {
      const rod = digits.length - 1 - place
      const value = Math.sign(stroke) * digit
      const rods = rodsOf(total)
      if (value)
        see(value, rods[rod] ?? 0, rods[rod + 1])
      total += value * 10 ** rod
      if (total < 0)
        throw new Error(`${chain.join(' ')} leaves the rods at ${stroke}`)
    })
  }
  return total
}
