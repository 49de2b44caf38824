/*
 * Plays a thousand seeded games through the real rules, from the deal to the last pair, to check
 * that random turns can finish every level.
 */
import type { Level } from './rules'
import { afterEach, expect, it } from 'vitest'
import { createSeededRandom, pickRandom, setRandomSource } from '@/utils/random'
import { areAllCardsFound, dealCards, levels, markAsFoundOrTurnDown, turnCardUp } from './rules'

afterEach(() => setRandomSource())

it('can always be won by turning random cards', () => {
  setRandomSource(createSeededRandom(1))
  for (let game = 0; game < 1000; game++) {
    const level = pickRandom(Object.keys(levels) as Level[])
    const cards = dealCards(level, pickRandom(['picture', 'word', 'sound']))
    expect(cards).toHaveLength(2 * levels[level].pairs)
    const pickHiddenCard = () => pickRandom(cards.filter(({ state }) => state === 'down'))
    let attempts = 0
    // With 24 cards, random turns need 23 + 21 + … + 1 = 144 attempts on average, so 5000 is
    // practically out of reach unless a game is stuck.
    for (; !areAllCardsFound(cards) && attempts < 5000; attempts++) {
      const firstCard = pickHiddenCard()
      turnCardUp(cards, firstCard)
      // The first card is up by now, so the filter can't offer it again.
      const secondCard = pickHiddenCard()
      if (turnCardUp(cards, secondCard) !== firstCard || markAsFoundOrTurnDown(secondCard, firstCard) !== (firstCard.animal === secondCard.animal))
        break
    }
    expect(areAllCardsFound(cards), `${level} after ${attempts} attempts`).toBe(true)
  }
})
