/*
 * Checks the rules for questions, spoken phrases, digit limits and monster health without a room
 * or canvas. The question test generates many random games from a seeded source, while the others
 * compare exact values. Tests that depend on module-wide state, such as the random source or the
 * connected user, set it themselves before calling the rules.
 */
import type { MiniGameSettings } from './rules'
import { afterEach, expect, it } from 'vitest'
import { changeValue } from '@/forms/form'
import { createSeededRandom, randomInt, setRandomSource } from '@/utils/random'
import { connectUser } from '@/utils/userSettings'
import { calculateMonsterHealthPercent, createDefaultSettings, createRandomQuestion, createSpokenBeadPhrases, createSpokenNumberPhrases, questionCount, settingsFields } from './rules'

afterEach(() => setRandomSource())

it.each([8, 4])('creates questions with %d different numbers of the same length, of which exactly one is the answer', (choiceCount) => {
  // The seed is the choice count, so a failing case produces the same numbers on every run.
  setRandomSource(createSeededRandom(choiceCount))
  const usedLengths = new Set<number>()
  let zeroCount = 0
  for (let game = 0; game < 1000; game++) {
    // `max` is drawn from `min` upwards, so the range is never empty. A `min` of 10 leaves only
    // 10.
    const min = randomInt(1, 10)
    const settings = { ...createDefaultSettings(), min, max: randomInt(min, 10) }
    for (let questionIndex = 0; questionIndex < questionCount; questionIndex++) {
      const { answer, choices } = createRandomQuestion(settings, choiceCount)
      // The answer must not start with 0, and each choice may differ from it in one position at
      // most. For 325, 345 would pass, but 352 would not, because two positions differ.
      const isValid = /^[1-9]\d*$/.test(answer) && answer.length >= settings.min && answer.length <= settings.max
        && choices.filter(choice => choice === answer).length === 1
        && new Set(choices).size === choiceCount
        && choices.every(choice => choice.length === answer.length && [...choice].filter((digit, index) => digit !== answer[index]).length <= 1)
      if (!isValid)
        expect.fail(`${answer} among ${choices}`)
      usedLengths.add(answer.length)
      // Counts a 0 in the tens place. One-digit answers have no such place and add nothing.
      zeroCount += Number(answer.at(-2) === '0')
    }
  }
  // Without these two checks, the loop could pass even if some lengths or inner zeros never came
  // up.
  expect(usedLengths.size).toBe(10)
  expect(zeroCount).toBeGreaterThan(0)
})

const createSettings = (changes: Partial<MiniGameSettings>) => ({ ...createDefaultSettings(), ...changes })

it('describes the beads of a number rod by rod, in the selected order', () => {
  const phrases = ['百位档，梁上0颗珠，梁下3颗珠', '十位档，梁上1颗珠，梁下两颗珠', '个位档，梁上0颗珠，梁下0颗珠']
  expect(createSpokenBeadPhrases('370', createSettings({ order: 'order' }))).toEqual(phrases)
  // The copy keeps `phrases` in its original order for the next check, because `reverse` changes
  // an array in place.
  expect(createSpokenBeadPhrases('370', createSettings({ order: 'reverse' }))).toEqual([...phrases].reverse())
  expect(createSpokenBeadPhrases('370', createSettings({ order: 'random' })).sort()).toEqual([...phrases].sort())
  // For 9, one bead above counts 5 and four below make up the rest. For 5, the remainder is 0, so
  // no bead below is named.
  expect(createSpokenBeadPhrases('9000000005', createSettings({}))).toMatchObject({ 0: '十亿位档，梁上1颗珠，梁下4颗珠', 9: '个位档，梁上1颗珠，梁下0颗珠' })
})

it.each([
  ['325', 'join', 0, '3百2十5'],
  ['325', 'single', 0, '三二五'],
  ['105', 'single', 0, '一零五'],
  ['15', 'join', 0, '十5'],
  ['15', 'join', 1, '1十5'],
] as const)('speaks %s with readTopicMode "%s" and read_ten %d as %s', (number, readTopicMode, read_ten, spokenText) => {
  // `read_ten` belongs to the user and not to the mini-game settings, so a user must be connected
  // before the number is spoken.
  connectUser(() => ({ engine: '', serviceRoot: '', user: { read_ten } }))
  expect(createSpokenNumberPhrases(number, createSettings({ readTopicMode }))).toEqual([spokenText])
})

it('never lets the child choose a largest number of digits below the smallest', () => {
  const settings = createDefaultSettings()
  changeValue({ fields: settingsFields.maze }, settings, 'min', 5)
  expect(settings).toMatchObject({ min: 5, max: 5 })
  // 4 is below the current minimum of 5, so the value is held at 5.
  changeValue({ fields: settingsFields.maze }, settings, 'max', 4)
  expect(settings).toMatchObject({ min: 5, max: 5 })
})

it('lowers the health of the monster with each right answer, and to 0 with the last one', () => {
  // The 12 entries stand for 0 to 11 hits. The first hit gives 10 / 12, rounded down to 83, and
  // the eleventh gives 0.
  expect(Array.from({ length: questionCount + 1 }, (_, hitCount) => calculateMonsterHealthPercent(hitCount))).toEqual([100, 83, 75, 66, 58, 50, 41, 33, 25, 16, 8, 0])
})
