import type { StepperOptions } from './stepper'
import { expect, it } from 'vitest'
import { addStep, canStep, getAdjacentOption, toNearestAllowedValue } from './stepper'

const unlimited: StepperOptions = { step: 1, min: -Infinity, max: Infinity }
const tenths: StepperOptions = { step: '0.1', min: 0.1, max: 15 }

it.each<[value: number, steps: StepperOptions, allowedValue: number]>([
  [70, { ...unlimited, max: 60 }, 60],
  [-5, { ...unlimited, min: 1 }, 1],
  [2.5, unlimited, 3],
  [-2.5, unlimited, -2],
  [3.14, tenths, 3.1],
  [0.04, tenths, 0.1],
  // Allowed values are multiples of the step, counted from 0 and not from `min`.
  [6, { step: 5, min: 1, max: 20 }, 5],
  [1, { step: 5, min: 1, max: 20 }, 1],
  [7, { step: 1, min: 9, max: 3 }, 9],
  [2.345, { ...unlimited, stepStrictly: false }, 2.345],
  [2.345, { ...unlimited, stepStrictly: false, precision: 1 }, 2.3],
])('changes %d with the options %o to the allowed value %d', (value, steps, expected) => {
  expect(toNearestAllowedValue(value, steps)).toBe(expected)
})

it('adds and subtracts tenths without floating-point errors', () => {
  let value = 0
  for (let tenth = 1; tenth <= 9999; tenth++) {
    value = addStep(value, 1, tenths)
    expect(value).toBe(Number(`${Math.floor(tenth / 10)}.${tenth % 10}`))
    expect(toNearestAllowedValue(value, { ...unlimited, step: 0.1 })).toBe(value)
  }
  expect(addStep(0.2, -1, tenths)).toBe(0.1)
  expect(addStep(2.5, 1, unlimited)).toBe(3.5)
})

it('can step to `min` and `max`, but not beyond', () => {
  expect(canStep(14.9, 1, tenths)).toBe(true)
  expect(canStep(15, 1, tenths)).toBe(false)
  expect(canStep(0.2, -1, tenths)).toBe(true)
  expect(canStep(0.1, -1, tenths)).toBe(false)
})

it('continues with the first option after the last, and with the last before the first', () => {
  const options = ['row', 'column', 'still'].map(value => ({ value }))
  const getNextValue = (value: unknown, direction: 1 | -1) => getAdjacentOption(options, value, direction)?.value
  expect([getNextValue('row', 1), getNextValue('still', 1), getNextValue('still', -1), getNextValue('row', -1)]).toEqual(['column', 'row', 'column', 'still'])
  expect([getNextValue('unknown', 1), getNextValue('unknown', -1)]).toEqual(['row', 'still'])
  expect(getAdjacentOption([], 'row', 1) ?? getAdjacentOption([], 'row', -1)).toBeUndefined()
})
