/** Plans how the abacus adds or subtracts an operand: which rods change, in which order, and with which hand. */
import type { AbacusConfig } from '@/config/exercise'

export type Hand = 'left' | 'right'
export type Fingering = AbacusConfig['abacusFinger']

/** A number that is added or subtracted on the abacus. */
export interface AbacusOperand {
  /** Undefined for the first number: the rods are set to its digits. */
  sign?: '+' | '-'
  /** The digit for each rod. */
  digits: number[]
  /** Whether fingering 4 can use the left hand, because the number has several digits and ends in 0, such as 30. */
  isRoundNumber?: boolean
}

interface RodDigit {
  rod: number
  /** The new digit. */
  num: number
}

interface RodMove extends RodDigit {
  hand: Hand
}

/** Moves that are made at the same time. */
export type MoveStep = RodMove[]

interface RodChange extends RodDigit {
  /** The rods to the left that are changed by the carry (进位) or borrow (退位), from right to left. */
  carry: RodDigit[]
}

const createMove = (hand: Hand, { rod, num }: RodDigit): RodMove => ({ rod, num, hand })

/** Plans the moves for one operand, from the highest place to the lowest. `rodDigits`: the current digits. */
export function planBeadMoves(rodDigits: readonly number[], operand: AbacusOperand, fingering: Fingering): MoveStep[] {
  const changes = findChanges(rodDigits, operand).filter(({ rod, num }) => num !== rodDigits[rod])
  // Fingerings 1 to 3 move a rod before its carry, but after its borrow. Fingering 4 does the opposite.
  const isRodFirst = operand.sign === (fingering === '4' ? '-' : '+')
  if (fingering === '1' || fingering === '4')
    return planInPairs(changes, isRodFirst, chooseLastHand(changes, operand, fingering))
  return planOneByOne(changes, isRodFirst)
}

function findChanges(rodDigits: readonly number[], { sign, digits }: AbacusOperand): RodChange[] {
  if (!sign)
    return digits.map((num, rod) => ({ rod, num, carry: [] }))
  const direction = sign === '+' ? 1 : -1
  const currentDigits = [...rodDigits]
  const changes: RodChange[] = []
  for (const [rod, digit] of digits.entries()) {
    const { num, hasCarry } = addToDigit(currentDigits[rod]!, direction * digit)
    const carry = hasCarry ? findCarry(currentDigits, rod, direction) : []
    changes.push({ rod, num, carry })
    currentDigits[rod] = num
    for (const changed of carry)
      currentDigits[changed.rod] = changed.num
  }
  return changes
}

/** Returns the new digit, and whether the rod to its left changes too, by a carry or borrow. */
function addToDigit(digit: number, amount: number): { num: number, hasCarry: boolean } {
  const sum = digit + amount
  const num = (sum + 10) % 10
  return { num, hasCarry: num !== sum }
}

/** Returns the changes to the left of `rod`. They end at the first rod that doesn't pass the carry or borrow on. */
function findCarry(digits: readonly number[], rod: number, direction: 1 | -1): RodDigit[] {
  const carry: RodDigit[] = []
  for (let left = rod - 1; left >= 0; left--) {
    const { num, hasCarry } = addToDigit(digits[left]!, direction)
    carry.push({ rod: left, num })
    if (!hasCarry)
      break
  }
  return carry
}

/**
 * Plans a rod with a carry or borrow. The right hand moves one rod after the other. Only the two leftmost rods move at
 * the same time, the outer one with the left hand.
 */
function planCarry(change: RodChange, isRodFirst: boolean): MoveStep[] {
  const rods = [change, ...change.carry]
  const [inner, outer] = rods.slice(-2) as [RodDigit, RodDigit]
  const singleMoves = rods.slice(0, -2).map(rod => [createMove('right', rod)])
  const lastMoves = [createMove('right', inner), createMove('left', outer)]
  const stepsFromRightToLeft = [...singleMoves, lastMoves]
  return isRodFirst ? stepsFromRightToLeft : stepsFromRightToLeft.reverse()
}

/** Plans one change at a time. Only a carry or borrow can need the left hand. */
function planOneByOne(changes: RodChange[], isRodFirst: boolean): MoveStep[] {
  return changes.flatMap(change => change.carry.length ? planCarry(change, isRodFirst) : [[createMove('right', change)]])
}

/** Plans two neighbouring changes at a time, one for each hand. A rod with a carry or borrow is planned alone. */
function planInPairs(changes: RodChange[], isRodFirst: boolean, lastHand: Hand): MoveStep[] {
  const steps: MoveStep[] = []
  let index = 0
  while (index < changes.length) {
    const change = changes[index]!
    const next = changes[index + 1]
    if (change.carry.length) {
      steps.push(...planCarry(change, isRodFirst))
      index += 1
    }
    else if (next && !next.carry.length) {
      steps.push([createMove('left', change), createMove('right', next)])
      index += 2
    }
    else {
      steps.push([createMove(next ? 'left' : lastHand, change)])
      index += 1
    }
  }
  return steps
}

/** Returns the hand for the last changed rod if this rod isn't part of a pair. */
function chooseLastHand(changes: RodChange[], { digits, isRoundNumber }: AbacusOperand, fingering: Fingering): Hand {
  const isOnlyChangeOfSeveralDigits = changes.length === 1 && digits.filter(Boolean).length > 1
  const isRoundForLeftHand = fingering === '4' && isRoundNumber
  return isOnlyChangeOfSeveralDigits || isRoundForLeftHand ? 'left' : 'right'
}
