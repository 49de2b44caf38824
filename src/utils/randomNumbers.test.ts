/*
 * Checks the random helpers partly by exact results and partly by drawing so many numbers that
 * every possible value turns up. The seed makes these samples the same in each run, and
 * `Math.random` is restored after each test because the source is shared.
 */
import { afterEach, beforeEach, expect, it } from 'vitest'
import { createSeededRandom, setRandomSource } from './random'
import { randomNumBoth, randomNumList, rndConfusionList, rndList, rndNum, uuid2 } from './randomNumbers'

beforeEach(() => setRandomSource(createSeededRandom(7)))
afterEach(() => setRandomSource())

it('returns the smallest and the largest number half as often as the numbers between them', () => {
  // Of 4000 numbers, about 1000, 2000 and 1000 are expected for 5, 6 and 7. Rounding to thousands
  // tolerates the random deviation.
  const counts = [0, 0, 0]
  for (let i = 0; i < 4000; i++)
    counts[randomNumBoth(5, 7) - 5]!++
  expect(counts.map(count => Math.round(count / 1000))).toEqual([1, 2, 1])
  // If the maximum is below the minimum, the minimum is returned.
  expect(randomNumBoth(5, 3)).toBe(5)
})

it('returns all numbers from 0 to `length` - 1 once, or repeated numbers of a range', () => {
  expect(randomNumList(4, 0, 0).sort()).toEqual([0, 1, 2, 3])
  expect(new Set(randomNumList(100, 5, 7, true))).toEqual(new Set([5, 6, 7]))
})

it('returns numbers with the requested digit counts that don\'t begin with 0', () => {
  const numbers: string[] = []
  while (numbers.length < 500)
    numbers.push(rndNum(3, 1))
  expect(new Set(numbers.map(text => text.length))).toEqual(new Set([1, 2, 3]))
  expect(numbers.filter(text => !/^[1-9]\d*$/.test(text))).toEqual([])
})

it('returns different numbers, and fewer than requested if there aren\'t enough', () => {
  expect(new Set(rndList(6, 2, 2)).size).toBe(6)
  // Only nine one-digit numbers exist without 0, so a request for 50 must end with 9.
  expect(rndList(50, 1, 1).sort()).toEqual([...'123456789'])
})

// One digit is replaced by another from 1 to 9: the last digit of 37, but the middle one of 305.
it.each([
  ['5', [...'12346789']],
  ['10', ['11', '12', '13', '14', '15', '16', '17', '18', '19']],
  ['37', ['31', '32', '33', '34', '35', '36', '38', '39']],
  [305, ['315', '325', '335', '345', '355', '365', '375', '385', '395']],
])('returns wrong answers that are similar to %s', (value, wrongAnswers) => {
  expect(rndConfusionList(value, 99).sort()).toEqual(wrongAnswers)
  expect([rndConfusionList(value), rndConfusionList(value, 0)].map(list => list.length)).toEqual([1, 1])
  expect(rndConfusionList(undefined, 99)).toEqual([])
})

it('returns a UUID, or an ID of the requested length and characters', () => {
  expect(uuid2()).toMatch(/^[\dA-F]{8}-[\dA-F]{4}-4[\dA-F]{3}-[89AB][\dA-F]{3}-[\dA-F]{12}$/)
  // The two lookaheads require that both 0 and 1 occur.
  expect(uuid2(20, 2)).toMatch(/^(?=.*0)(?=.*1)[01]{20}$/)
})
