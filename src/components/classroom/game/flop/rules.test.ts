import type { Level } from './rules'
import { afterEach, expect, it } from 'vitest'
import { drawFrom, pick, seeded } from '@/utils/random'
import { compare, deal, isWon, levels, turnUp } from './rules'

afterEach(() => drawFrom())

it('can always be won by turning random cards', () => {
  drawFrom(seeded(1))
  for (let game = 0; game < 1000; game++) {
    const level = pick(Object.keys(levels) as Level[])
    const cards = deal(level, pick(['picture', 'word', 'sound']))
    expect(cards).toHaveLength(2 * levels[level].pairs)
    const pickHiddenCard = () => pick(cards.filter(({ state }) => state === 'down'))
    let attempts = 0
    for (; !isWon(cards) && attempts < 5000; attempts++) {
      const firstCard = pickHiddenCard()
      turnUp(cards, firstCard)
      const secondCard = pickHiddenCard()
      if (turnUp(cards, secondCard) !== firstCard || compare(secondCard, firstCard) !== (firstCard.animal === secondCard.animal))
        break
    }
    expect(isWon(cards), `${level} after ${attempts} attempts`).toBe(true)
  }
})
