/** Generates single numbers for the basic drills. The child writes each number or sets it on an abacus. */
import { createNonRepeatingPicker, randomInt } from '@/utils/random'
import { generateUnusedValue } from './limitedAttempts'
import { generateRandomDigits } from './randomDigits'

/** Speech rates of the listening drills: 1.5 is 1.5 times the normal speed. Most drills store the index. */
export const speechSpeed = [0.8, 1, 1.5, 2]

const createDigitPicker = () => createNonRepeatingPicker([...'123456789'])
/** Returns a digit from 1 to 9. Kept for the next drill, so that no digit is repeated too early. */
let getNextDigit = createDigitPicker()

export function genBasicQa(digitRange: { min?: number, max?: number }, quantity: number): { questions: string[][], answers: string[] } {
  const [min, max] = [Number(digitRange.min) || 1, Number(digitRange.max) || 1].sort((a, b) => a - b) as [number, number]
  if (max > 1)
    getNextDigit = createDigitPicker()
  const usedNumbers = new Set<string>()
  const generateNumber = max > 1 ? () => generateUnusedValue(usedNumbers, () => generateRandomDigits(randomInt(min, max), 0)) : getNextDigit
  const answers = Array.from({ length: quantity }, generateNumber)
  return { questions: answers.map(number => [number]), answers }
}
