import { expect, it } from 'vitest'
import { genBasicQa } from './basic'

it('gives the digits 1 to 9 in rounds that go on from drill to drill', () => {
  const one = { min: 1, max: 1 }
  genBasicQa({ min: 2, max: 2 }, 1)
  const drawn = [12, 4, 2].flatMap(count => genBasicQa(one, count).answers)
  expect(drawn.slice(0, 9).sort().join('')).toBe('123456789')
  expect(drawn.slice(9).sort().join('')).toBe('123456789')
})

it('gives numbers of every length in the range, whichever bound is the larger', () => {
  const { questions, answers } = genBasicQa({ min: 4, max: 2 }, 300)
  expect(questions).toEqual(answers.map(number => [number]))
  expect(answers.every(number => /^[1-9]\d{1,3}$/.test(number))).toBe(true)
  expect(new Set(answers.map(number => number.length)).size).toBe(3)
})
