/*
 * Checks that the two question functions return the same operands as `NewFormulas` for equal
 * arguments. Both sides start from the same seed, so they agree only if they also draw their
 * random numbers in the same order.
 */
import type { AddSubtractRequest } from './operandSettings'
import { afterAll, expect, it } from 'vitest'
import { createSeededRandom, setRandomSource } from '@/utils/random'
import { generatePracticeQuestion, generateQuestionWithTaughtFormulas } from './generateQuestion'
import { NewFormulas } from './index'

afterAll(() => setRandomSource())

function generateWithEngine(...settings: ConstructorParameters<typeof NewFormulas>) {
  const engine = new NewFormulas(...settings)
  engine.getQA()
  return engine.strokeResult
}

/** Generates ten questions. The random numbers are the same for each call. */
function generateTen(generateQuestion: () => unknown) {
  setRandomSource(createSeededRandom(5))
  return Array.from({ length: 10 }, generateQuestion)
}

it.each<[string, AddSubtractRequest]>([
  ['5 × 2', { type: 1, strokes: 5, digits: 2 }],
  ['10 × 2', { type: 1, strokes: 10, digits: 2 }],
  ['mixed', { type: 3, param2: [1, 1, 1, 2, 1, 1, 1, 1] }],
])('generates the same questions as the engine of the developer screens: %s', (_, request) => {
  expect(generateTen(() => generatePracticeQuestion(1, 37, request))).toEqual(generateTen(() => generateWithEngine(1, 37, request)))
  // Passing false turns practice off, and the -1 only fills the place before the subtraction count
  // 2. Order 0 matches the teaching order that `generateQuestionWithTaughtFormulas` always uses.
  expect(generateTen(() => generateQuestionWithTaughtFormulas(37, request, 2))).toEqual(generateTen(() => generateWithEngine(0, 37, request, false, -1, 2)))
})
