/** Generates single numbers for the basic drills. The child writes each number or sets it on an abacus. */
import { randomInt, shuffle } from '@/utils/random'
import { generateUnusedValue } from './limitedAttempts'
import { generateRandomDigits } from './randomDigits'

/** Speech rates of the listening drills: 1.5 is 1.5 times the normal speed. Most drills store the index. */
export const speechSpeed = [0.8, 1, 1.5, 2]

/** Digits from 1 to 9 that haven't been used yet. Kept for the next drill, so that no digit is repeated too early. */
let unusedDigits: string[] = []

function takeUnusedDigit(): string {
  if (!unusedDigits.length)
    unusedDigits = shuffle([...'123456789'])
  return unusedDigits.pop()!
}

export function genBasicQa(digitRange: { min?: number, max?: number }, quantity: number): { questions: string[][], answers: string[] } {
  const [min, max] = [Number(digitRange.min) || 1, Number(digitRange.max) || 1].sort((a, b) => a - b) as [number, number]
  if (max > 1)
    unusedDigits = []
  const usedNumbers = new Set<string>()
  const generateNumber = max > 1 ? () => generateUnusedValue(usedNumbers, () => generateRandomDigits(randomInt(min, max), 0)) : takeUnusedDigit
  const answers = Array.from({ length: quantity }, generateNumber)
  return { questions: answers.map(number => [number]), answers }
}
