/** Rows that make the beads of one rod need the next: made for the total that is on the abacus. */
import { digits } from '@/utils/questions/digits'
import { randomInt } from '@/utils/random'

const digitAt = (total: bigint, rod: number) => Number(total / 10n ** BigInt(rod) % 10n)

/** Digits from the units up; each is chosen for the digit that the rod shows and for what came over from the rod before. */
function build(length: number, choose: (rod: number) => number) {
  let text = ''
  for (let rod = 0; rod < length; rod++)
    text = choose(rod) + text
  return BigInt(text)
}

/** An addition that carries on its lowest `rods`, wherever the rod shows anything. */
export function carrying(total: bigint, length: number, rods: number): bigint {
  let carry = 0
  return build(length, (rod) => {
    const shown = digitAt(total, rod) + carry
    const digit = rod < rods && shown > 0 ? randomInt(Math.max(1, 10 - shown), 9) : randomInt(1, 9)
    carry = shown + digit >= 10 ? 1 : 0
    return digit
  })
}

/** A subtraction that borrows on its lowest `rods`. When the total is too small for that it is refilled by an addition. */
export function borrowing(total: bigint, length: number, rods: number): bigint {
  const top = `${total}`.length - 1
  let borrow = 0
  const row = build(length, (rod) => {
    const shown = digitAt(total, rod) - borrow
    const digit = rod < rods && rod < top && shown < 9 ? randomInt(Math.max(1, shown + 1), 9) : randomInt(1, Math.max(1, shown))
    borrow = shown < digit ? 1 : 0
    return digit
  })
  return row <= total && total > 9n ? -row : BigInt(digits(length))
}
