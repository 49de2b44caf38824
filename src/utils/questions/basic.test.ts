import { expect, it } from 'vitest'
import { genBasicQa } from './basic'

it('repeats a one-digit number only after all numbers from 1 to 9 were used, also across several drills', () => {
  const oneDigit = { min: 1, max: 1 }
  genBasicQa({ min: 2, max: 2 }, 1)
  const numbers = [12, 4, 2].flatMap(count => genBasicQa(oneDigit, count).answers)
  expect(numbers.slice(0, 9).sort().join('')).toBe('123456789')
  expect(numbers.slice(9).sort().join('')).toBe('123456789')
})

it('generates numbers with every digit count in the range, even if the minimum and the maximum are swapped', () => {
  const { questions, answers } = genBasicQa({ min: 4, max: 2 }, 300)
  expect(questions).toEqual(answers.map(number => [number]))
  expect(answers.every(number => /^[1-9]\d{1,3}$/.test(number))).toBe(true)
  expect(new Set(answers.map(number => number.length)).size).toBe(3)
})
