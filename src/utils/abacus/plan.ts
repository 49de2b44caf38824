/** Which beads move to work an operand, in which order, and by which hand. */
import type { AbacusConfig } from '@/config/exercise'

export type Hand = 'left' | 'right'
export type Fingering = AbacusConfig['abacusFinger']

/** A number to add or take away. */
export interface Operand {
  /** None for the number that is set first. */
  sign?: '+' | '-'
  /** A digit for each rod. */
  rods: number[]
  /** A written number with more than one digit that ends in 0, which one fingering gives to the left hand. */
  tens: boolean
  /** Makes every move of this operand. */
  hand?: Hand
}

/** One rod that goes to another digit. */
interface RodMove {
  rod: number
  num: number
  hand: Hand
}

/** Moves that are made at the same time. */
export type MoveStep = RodMove[]

interface Change {
  rod: number
  num: number
  /** The rods to the left that a carry or a borrow changes, the nearest first. */
  carry: { rod: number, num: number }[]
}

const by = (hand: Hand, { rod, num }: { rod: number, num: number }): RodMove => ({ rod, num, hand })

/** Works an operand on rods that show the given digits, from the highest place to the lowest. */
export function planPass(rods: readonly number[], operand: Operand, fingering: Fingering): MoveStep[] {
  const changes = changesOf(rods, operand).filter(({ rod, num }) => num !== rods[rod])
  // The first two ways of carrying differ in what comes first: the rod itself or what it carries.
  const rodFirst = (operand.sign === '+') === (fingering !== '4')
  const steps = fingering === '1' || fingering === '4'
    ? inPairs(changes, rodFirst, loneHand(changes, operand, fingering))
    : changes.flatMap(change => change.carry.length ? carried(change, rodFirst) : [[by('right', change)]])
  return operand.hand ? steps.map(step => step.map(move => by(operand.hand!, move))) : steps
}

function changesOf(rods: readonly number[], { sign, rods: digits }: Operand): Change[] {
  if (!sign)
    return digits.map((num, rod) => ({ rod, num, carry: [] }))
  const way = sign === '+' ? 1 : -1
  const result = [...rods]
  const turn = (rod: number, amount: number) => result[rod] = (result[rod]! + amount + 10) % 10
  return digits.map((digit, rod) => {
    const before = result[rod]!
    const num = turn(rod, way * digit)
    const carry: Change['carry'] = []
    if (num !== before + way * digit) {
      // A 9 that gains one, or a 0 that loses one, hands it on to its left.
      for (let left = rod - 1, on = true; on && left >= 0; left--) {
        on = result[left] === (way > 0 ? 9 : 0)
        carry.push({ rod: left, num: turn(left, way) })
      }
    }
    return { rod, num, carry }
  })
}

/** A rod and what it carries: each move alone, but the two farthest together, the left hand making the last of the carry. */
function carried(change: Change, rodFirst: boolean): MoveStep[] {
  const moves = [change, ...change.carry]
  const steps: MoveStep[] = moves.slice(0, -2).map(move => [by('right', move)])
  steps.push([by('right', moves.at(-2)!), by('left', moves.at(-1)!)])
  return rodFirst ? steps : steps.reverse()
}

/** Two neighbouring changes are made together, the left one by the left hand, unless one of them carries. */
function inPairs(changes: Change[], rodFirst: boolean, lastHand: Hand): MoveStep[] {
  const steps: MoveStep[] = []
  for (let at = 0; at < changes.length; at++) {
    const [change, next] = changes.slice(at, at + 2) as [Change, Change?]
    if (change.carry.length) {
      steps.push(...carried(change, rodFirst))
    }
    else if (next && !next.carry.length) {
      steps.push([by('left', change), by('right', next)])
      at++
    }
    else {
      steps.push([by(next ? 'left' : lastHand, change)])
    }
  }
  return steps
}

/** The hand of a last change that has no partner. */
function loneHand(changes: Change[], { rods, tens }: Operand, fingering: Fingering): Hand {
  const onlyOneOfMany = changes.length === 1 && rods.filter(Boolean).length > 1
  return onlyOneOfMany || (fingering === '4' && tens) ? 'left' : 'right'
}
