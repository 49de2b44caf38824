import type { Settings } from './rules'
import { afterEach, expect, it } from 'vitest'
import { edit } from '@/forms/form'
import { drawFrom, randomInt, seeded } from '@/utils/random'
import { connectUser } from '@/utils/userSettings'
import { drawQuestion, fields, health, initial, questionCount, readNumber, readRods } from './rules'

afterEach(() => drawFrom())

it.each([8, 4])('offers the answer once among %d different numbers of its length, in a thousand games', (count) => {
  drawFrom(seeded(count))
  const lengths = new Set<number>()
  let withZero = 0
  for (let game = 0; game < 1000; game++) {
    const min = randomInt(1, 10)
    const settings = { ...initial(), min, max: randomInt(min, 10) }
    for (let asked = 0; asked < questionCount; asked++) {
      const { answer, choices } = drawQuestion(settings, count)
      const isSound = /^[1-9]\d*$/.test(answer) && answer.length >= settings.min && answer.length <= settings.max
        && choices.filter(choice => choice === answer).length === 1
        && new Set(choices).size === count
        && choices.every(choice => choice.length === answer.length && [...choice].filter((digit, at) => digit !== answer[at]).length <= 1)
      if (!isSound)
        expect.fail(`${answer} among ${choices}`)
      lengths.add(answer.length)
      withZero += Number(answer.at(-2) === '0')
    }
  }
  expect(lengths.size).toBe(10)
  expect(withZero).toBeGreaterThan(0)
})

const settings = (chosen: Partial<Settings>) => ({ ...initial(), ...chosen })

it('reads a number rod by rod in the chosen order', () => {
  const rods = ['百位档，梁上0颗珠，梁下3颗珠', '十位档，梁上1颗珠，梁下两颗珠', '个位档，梁上0颗珠，梁下0颗珠']
  expect(readRods('370', settings({ order: 'order' }))).toEqual(rods)
  expect(readRods('370', settings({ order: 'reverse' }))).toEqual([...rods].reverse())
  expect(readRods('370', settings({ order: 'random' })).sort()).toEqual([...rods].sort())
  expect(readRods('9000000005', settings({}))).toMatchObject({ 0: '十亿位档，梁上1颗珠，梁下4颗珠', 9: '个位档，梁上1颗珠，梁下0颗珠' })
})

it.each([
  ['325', 'join', 0, '3百2十5'],
  ['325', 'single', 0, '三二五'],
  ['105', 'single', 0, '一零五'],
  ['15', 'join', 0, '十5'],
  ['15', 'join', 1, '1十5'],
] as const)('reads %s (%s, read_ten %d) as %s', (number, readTopicMode, read_ten, spoken) => {
  connectUser(() => ({ engine: '', serviceRoot: '', user: { read_ten } }))
  expect(readNumber(number, settings({ readTopicMode }))).toEqual([spoken])
})

it('never lets a child ask for fewer digits at most than at least', () => {
  const chosen = initial()
  edit({ fields: fields.maze }, chosen, 'min', 5)
  expect(chosen).toMatchObject({ min: 5, max: 5 })
  edit({ fields: fields.maze }, chosen, 'max', 4)
  expect(chosen).toMatchObject({ min: 5, max: 5 })
})

it('wears a monster down with the hits of a whole game', () => {
  expect(Array.from({ length: questionCount + 1 }, (_, hits) => health(hits))).toEqual([100, 83, 75, 66, 58, 50, 41, 33, 25, 16, 8, 0])
})
