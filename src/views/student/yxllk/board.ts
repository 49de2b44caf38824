/** Six numbers, each once as digits and once as beads. Who finds a pair takes it off the board. */
import { shuffle } from '@/utils/random'
import { rndList } from '@/utils/randomNumbers'

export interface MatchCard {
  /** The number. */
  label: string
  type: 'number' | 'abacus'
  /** Its partner was found. */
  isHide?: boolean
  /** Chosen, and waiting for its partner. */
  isActive?: boolean
}

const pairs = 6

export function deal(digits: number): MatchCard[] {
  return shuffle(rndList(pairs, digits, digits).flatMap((label): MatchCard[] => [{ label, type: 'number' }, { label, type: 'abacus' }]))
}

/** The board after a tap on one of its cards. */
export function choose(board: readonly MatchCard[], at: number): MatchCard[] {
  const active = board.findIndex(({ isActive }) => isActive)
  if (active < 0)
    return board.map((card, index) => index === at ? { ...card, isActive: true } : card)
  const found = active !== at && board[active]!.label === board[at]!.label
  return board.map((card, index) => ({
    ...card,
    isActive: false,
    isHide: card.isHide || (found && (index === active || index === at)),
  }))
}

export const isCleared = (board: readonly MatchCard[]) => board.every(({ isHide }) => isHide)

/** The shorter of two times, where 0 is none yet, and so is a time that can't be. */
export const bestTime = (before: number, now: number) => before > 0 ? Math.min(before, now) : now
