import type { Steps } from './stepper'
import { expect, it } from 'vitest'
import { canStep, optionBeside, settled, stepFrom } from './stepper'

const free: Steps = { step: 1, min: -Infinity, max: Infinity }
const tenths: Steps = { step: '0.1', min: 0.1, max: 15 }

it.each<[value: number, steps: Steps, settledAt: number]>([
  [70, { ...free, max: 60 }, 60],
  [-5, { ...free, min: 1 }, 1],
  [2.5, free, 3],
  [-2.5, free, -2],
  [3.14, tenths, 3.1],
  [0.04, tenths, 0.1],
  // Multiples count from 0, not from the lower bound.
  [6, { step: 5, min: 1, max: 20 }, 5],
  [1, { step: 5, min: 1, max: 20 }, 1],
  [7, { step: 1, min: 9, max: 3 }, 9],
  [2.345, { ...free, stepStrictly: false }, 2.345],
  [2.345, { ...free, stepStrictly: false, precision: 1 }, 2.3],
])('brings %d with %o to %d', (value, steps, expected) => {
  expect(settled(value, steps)).toBe(expected)
})

it('walks and settles tenths without leaving a trace of binary fractions', () => {
  let value = 0
  for (let tenth = 1; tenth <= 9999; tenth++) {
    value = stepFrom(value, 1, tenths)
    expect(value).toBe(Number(`${Math.floor(tenth / 10)}.${tenth % 10}`))
    expect(settled(value, { ...free, step: 0.1 })).toBe(value)
  }
  expect(stepFrom(0.2, -1, tenths)).toBe(0.1)
  expect(stepFrom(2.5, 1, free)).toBe(3.5)
})

it('steps onto a bound but not over it', () => {
  expect(canStep(14.9, 1, tenths)).toBe(true)
  expect(canStep(15, 1, tenths)).toBe(false)
  expect(canStep(0.2, -1, tenths)).toBe(true)
  expect(canStep(0.1, -1, tenths)).toBe(false)
})

it('goes round the options', () => {
  const options = ['row', 'column', 'still'].map(value => ({ value }))
  const walk = (value: unknown, direction: 1 | -1) => optionBeside(options, value, direction)?.value
  expect([walk('row', 1), walk('still', 1), walk('still', -1), walk('row', -1)]).toEqual(['column', 'row', 'column', 'still'])
  expect([walk('unknown', 1), walk('unknown', -1)]).toEqual(['row', 'still'])
  expect(optionBeside([], 'row', 1) ?? optionBeside([], 'row', -1)).toBeUndefined()
})
