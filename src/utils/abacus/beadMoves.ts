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
  /** Whether the number has several digits and ends in 0, such as 30. Fingering 4 can then use the left hand. */
  isRoundNumber: boolean
  /** The hand for all moves of this number. If undefined, the fingering decides. */
  hand?: Hand
}

interface RodMove {
  rod: number
  /** The new digit. */
  num: number
  hand: Hand
}

/** Moves that are made at the same time. */
export type MoveStep = RodMove[]

interface RodChange {
  rod: number
  /** The new digit. */
  num: number
  /** The rods to the left that are changed by the carry (进位) or borrow (退位), from right to left. */
  carry: { rod: number, num: number }[]
}

const createMove = (hand: Hand, { rod, num }: { rod: number, num: number }): RodMove => ({ rod, num, hand })

/** Plans the moves for one operand, from the highest place to the lowest. `rodDigits`: the current digits. */
export function planBeadMoves(rodDigits: readonly number[], operand: AbacusOperand, fingering: Fingering): MoveStep[] {
  const changes = findChanges(rodDigits, operand).filter(({ rod, num }) => num !== rodDigits[rod])
  // Fingerings 1 to 3 move a rod before its carry, but after its borrow. Fingering 4 does the opposite.
  const isRodFirst = (operand.sign === '+') === (fingering !== '4')
  const steps = fingering === '1' || fingering === '4'
    ? planInPairs(changes, isRodFirst, chooseLastHand(changes, operand, fingering))
    : changes.flatMap(change => change.carry.length ? planCarry(change, isRodFirst) : [[createMove('right', change)]])
  return operand.hand ? steps.map(step => step.map(move => createMove(operand.hand!, move))) : steps
}

function findChanges(rodDigits: readonly number[], { sign, digits }: AbacusOperand): RodChange[] {
  if (!sign)
    return digits.map((num, rod) => ({ rod, num, carry: [] }))
  const direction = sign === '+' ? 1 : -1
  const result = [...rodDigits]
  const addToRod = (rod: number, amount: number) => result[rod] = (result[rod]! + amount + 10) % 10
  return digits.map((digit, rod) => {
    const oldDigit = result[rod]!
    const num = addToRod(rod, direction * digit)
    const carry: RodChange['carry'] = []
    if (num !== oldDigit + direction * digit) {
      // If a carry reaches a 9, or a borrow reaches a 0, the next rod to the left changes too.
      for (let left = rod - 1, continues = true; continues && left >= 0; left--) {
        continues = result[left] === (direction > 0 ? 9 : 0)
        carry.push({ rod: left, num: addToRod(left, direction) })
      }
    }
    return { rod, num, carry }
  })
}

/**
 * Plans a rod with a carry or borrow. The right hand moves one rod after the other. Only the two leftmost rods move at
 * the same time, the outer one with the left hand.
 */
function planCarry(change: RodChange, isRodFirst: boolean): MoveStep[] {
  const moves = [change, ...change.carry]
  const steps: MoveStep[] = moves.slice(0, -2).map(move => [createMove('right', move)])
  steps.push([createMove('right', moves.at(-2)!), createMove('left', moves.at(-1)!)])
  return isRodFirst ? steps : steps.reverse()
}

/** Plans two neighbouring changes at a time, one for each hand. A rod with a carry or borrow is planned alone. */
function planInPairs(changes: RodChange[], isRodFirst: boolean, lastHand: Hand): MoveStep[] {
  const steps: MoveStep[] = []
  for (let index = 0; index < changes.length; index++) {
    const [change, next] = changes.slice(index, index + 2) as [RodChange, RodChange?]
    if (change.carry.length) {
      steps.push(...planCarry(change, isRodFirst))
    }
    else if (next && !next.carry.length) {
      steps.push([createMove('left', change), createMove('right', next)])
      index++
    }
    else {
      steps.push([createMove(next ? 'left' : lastHand, change)])
    }
  }
  return steps
}

/** Returns the hand for the last changed rod if this rod isn't part of a pair. */
function chooseLastHand(changes: RodChange[], { digits, isRoundNumber }: AbacusOperand, fingering: Fingering): Hand {
  const isOnlyChangeOfSeveralDigits = changes.length === 1 && digits.filter(Boolean).length > 1
  return isOnlyChangeOfSeveralDigits || (fingering === '4' && isRoundNumber) ? 'left' : 'right'
}
