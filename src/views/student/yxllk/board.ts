/**
 * Board of a matching game. Each of six numbers is on two cards: once in digits, once as an abacus. The player removes
 * two cards by finding the same number.
 */
import { shuffle } from '@/utils/random'
import { rndList } from '@/utils/randomNumbers'

export interface MatchCard {
  /** The number in digits, also on abacus cards. */
  label: string
  type: 'number' | 'abacus'
  /** Whether the card was matched and removed. */
  isHide?: boolean
  /** Whether the card is selected. The next tap on another card compares both. */
  isActive?: boolean
}

const numberCount = 6

export function createShuffledCards(digitCount: number): MatchCard[] {
  return shuffle(rndList(numberCount, digitCount, digitCount).flatMap((label): MatchCard[] => [{ label, type: 'number' }, { label, type: 'abacus' }]))
}

/** Returns the board after a tap on a card. Every second tap removes both cards if they match, or deselects them. */
export function getBoardAfterTap(board: readonly MatchCard[], tappedIndex: number): MatchCard[] {
  const selectedIndex = board.findIndex(({ isActive }) => isActive)
  if (selectedIndex < 0)
    return board.map((card, index) => index === tappedIndex ? { ...card, isActive: true } : card)
  const isMatch = selectedIndex !== tappedIndex && board[selectedIndex]!.label === board[tappedIndex]!.label
  return board.map((card, index) => ({
    ...card,
    isActive: false,
    isHide: card.isHide || (isMatch && (index === selectedIndex || index === tappedIndex)),
  }))
}

export const areAllCardsRemoved = (board: readonly MatchCard[]): boolean => board.every(({ isHide }) => isHide)

/** Returns the shorter time. Ignores a previous time of 0 (none yet) or below 0 (invalid). */
export const getBestTime = (previousBest: number, newTime: number): number => previousBest > 0 ? Math.min(previousBest, newTime) : newTime
