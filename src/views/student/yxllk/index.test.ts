// @vitest-environment happy-dom
import { mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { clickButtons } from '@/testing/buttons'
import { getText, readAbacusNumber } from '@/testing/readQuestions'
import MatchingGame from './index.vue'

// The mocks replace navigation, page blocking and sound with functions that do nothing, so only
// the game itself runs.
vi.mock('@/composables/useGoBack', () => ({ useGoBack: () => () => {} }))
vi.mock('@/composables/blockPageWhileVisible', () => ({ blockPageWhileVisible() {} }))
vi.mock('@/utils/audios', () => ({ AudioCtrl: { getAC: () => ({ sound() {}, stopSound() {} }) } }))

beforeEach(() => {
  vi.useFakeTimers()
})
afterEach(() => vi.useRealTimers())

it('shows the time of each attempt and the best time of the level', async () => {
  const page = mount(MatchingGame)
  const findVictoryDialog = () => page.find('[role=dialog]')
  /** Starts a game, matches all cards, and returns the times that are displayed after the victory. */
  async function win(startButton: string, digitCount: number, millisecondsPerTap: number) {
    await clickButtons(page, startButton)
    expect(findVictoryDialog().exists()).toBe(false)
    const cards = page.findAll('.board button')
    // An abacus card has no text, so its number is read from the beads.
    const cardsWithNumbers = cards.map(card => ({ card, number: getText(card.element) || readAbacusNumber(card.element) }))
    expect(cardsWithNumbers.map(({ number }) => number.length)).toEqual(Array.from({ length: 12 }).fill(digitCount))
    // Sorting by number puts the two cards of each pair next to each other, so every second tap
    // removes a pair.
    for (const { card } of cardsWithNumbers.sort((first, second) => Number(first.number) - Number(second.number))) {
      await vi.advanceTimersByTimeAsync(millisecondsPerTap)
      await card.trigger('click')
    }
    // These 500 ms come after the last tap and don't count: 12 taps of 400 ms give 00:04.800.
    await vi.advanceTimersByTimeAsync(500)
    return getText(findVictoryDialog().element).replace(/.*再来一次/, '')
  }
  expect(await win('3位数', 3, 400)).toBe('本次00:04.800最佳00:04.800')
  expect(await win('再来一次', 3, 200)).toBe('本次00:02.400最佳00:02.400')
  // 12 taps of 300 ms take 3.6 s, which is slower than the best time of 2.4 s, so that one stays.
  expect(await win('再来一次', 3, 300)).toBe('本次00:03.600最佳00:02.400')
  await clickButtons(page, '返回菜单')
  // The level with one digit has its own best time. Otherwise 00:02.400 would appear here.
  expect(await win('1位数', 1, 300)).toBe('本次00:03.600最佳00:03.600')
})
