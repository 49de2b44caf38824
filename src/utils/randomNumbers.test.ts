import { afterEach, beforeEach, expect, it } from 'vitest'
import { drawFrom, seeded } from './random'
import { randomNumBoth, randomNumList, rndConfusionList, rndList, rndNum, uuid2 } from './randomNumbers'

beforeEach(() => drawFrom(seeded(7)))
afterEach(() => drawFrom())

it('draws the ends half as often as what lies between', () => {
  const counts = [0, 0, 0]
  for (let i = 0; i < 4000; i++)
    counts[randomNumBoth(5, 7) - 5]!++
  expect(counts.map(count => Math.round(count / 1000))).toEqual([1, 2, 1])
  expect(randomNumBoth(5, 3)).toBe(5)
})

it('lists numbers of a range, or each below a length once', () => {
  expect(randomNumList(4, 0, 0).sort()).toEqual([0, 1, 2, 3])
  expect(new Set(randomNumList(100, 5, 7, true))).toEqual(new Set([5, 6, 7]))
})

it('makes numbers of the asked lengths, none with a 0 in front', () => {
  const numbers: string[] = []
  while (numbers.length < 500)
    numbers.push(rndNum(3, 1))
  expect(new Set(numbers.map(text => text.length))).toEqual(new Set([1, 2, 3]))
  expect(numbers.filter(text => !/^[1-9]\d*$/.test(text))).toEqual([])
})

it('lists different numbers and ends when there are no more', () => {
  expect(new Set(rndList(6, 2, 2)).size).toBe(6)
  expect(rndList(50, 1, 1).sort()).toEqual([...'123456789'])
})

it.each([
  ['5', [...'12346789']],
  ['10', ['11', '12', '13', '14', '15', '16', '17', '18', '19']],
  ['37', ['31', '32', '33', '34', '35', '36', '38', '39']],
  [305, ['315', '325', '335', '345', '355', '365', '375', '385', '395']],
])('finds the near misses of %s', (value, misses) => {
  expect(rndConfusionList(value, 99).sort()).toEqual(misses)
  expect([rndConfusionList(value), rndConfusionList(value, 0)].map(list => list.length)).toEqual([1, 1])
  expect(rndConfusionList(undefined, 99)).toEqual([])
})

it('makes identifiers', () => {
  expect(uuid2()).toMatch(/^[\dA-F]{8}-[\dA-F]{4}-4[\dA-F]{3}-[89AB][\dA-F]{3}-[\dA-F]{12}$/)
  expect(uuid2(20, 2)).toMatch(/^(?=.*0)(?=.*1)[01]{20}$/)
})
