/** 易错易混: rows that make the beads of one rod need the next, made for the total that is on the abacus. */
import type { Body } from './body'
import { digits } from '@/utils/questions/digits'
import { ordered } from '@/utils/questions/rowOrder'
import { randomInt } from '@/utils/random'
import { choice, questions, spanOf } from './body'
import { texts } from './chains'
import { rangeOf } from './numerals'

const digitAt = (total: bigint, rod: number) => Number(total / 10n ** BigInt(rod) % 10n)

/** Digits from the units up; each is chosen for the digit that the rod shows and for what came over from the rod before. */
function build(length: number, choose: (rod: number) => number) {
  let text = ''
  for (let rod = 0; rod < length; rod++)
    text = choose(rod) + text
  return BigInt(text)
}

/** An addition that carries on its lowest `rods`, wherever the rod shows anything. */
function carrying(total: bigint, length: number, rods: number): bigint {
  let carry = 0
  return build(length, (rod) => {
    const shown = digitAt(total, rod) + carry
    const digit = rod < rods && shown > 0 ? randomInt(Math.max(1, 10 - shown), 9) : randomInt(1, 9)
    carry = shown + digit >= 10 ? 1 : 0
    return digit
  })
}

/** A subtraction that borrows on its lowest `rods`. When the total is too small for that it is refilled by an addition. */
function borrowing(total: bigint, length: number, rods: number): bigint {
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

/**
 * Chains in which nearly every row carries (连续进位) or borrows (连续退位) on all its rods. Who forgets that on
 * the tens ends up ten too high (多十) or ten too low (少十): for those the units alone have to borrow or carry.
 */
export function easyWrongMix(body: Body, count: number) {
  const lengths = spanOf(body, 1, count)
  const type = choice(body.question_type, 3)
  const unitsOnly = type === 3
  // No form offers an order beside 多十 and 少十.
  const sort = unitsOnly ? 1 : choice(body.sort, 5)
  const row = (unitsOnly ? choice(body.many_less_ten, 2) === 1 : type === 2) ? borrowing : carrying
  const subtracts = row === borrowing
  // Of any order those count from which something can be taken: a long number comes first.
  const inOrder = subtracts && sort === 1 ? 2 : sort
  const make = (first?: bigint) => {
    const rows: bigint[] = []
    let total = 0n
    for (const length of ordered(lengths, inOrder)) {
      const next = rows.length ? row(total, length, unitsOnly ? 1 : length) : first ?? row(0n, length, 0)
      rows.push(next)
      total += next
    }
    return rows
  }
  /** The first number isn't the largest, as it should be, or so many numbers only refill the total. */
  const flaws = ([first = 0n, ...others]: bigint[]) => {
    if (sort === 2 && others.some(other => other > first || -other > first))
      return Infinity
    return subtracts ? others.filter(other => other > 0n).length : 0
  }
  return questions(count, () => {
    let best = make()
    for (let tries = 0; flaws(best) && tries < (flaws(best) === Infinity ? 50 : 10); tries++) {
      const rows = make()
      if (flaws(rows) < flaws(best))
        best = rows
    }
    return { list: texts(flaws(best) < Infinity ? best : make(rangeOf(Math.max(...lengths))[1])) }
  })
}
