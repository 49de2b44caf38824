/** Single numbers for the basic skills: to be read, heard, written or dialled. */
import { randomInt, shuffle } from '@/utils/random'
import { another } from './attempt'
import { digits } from './digits'

/** The speaking rates of the listening drills, by their option `speed`. */
export const speechSpeed = [0.8, 1, 1.5, 2]

/** One-digit numbers come in rounds of 1 to 9. A round that a drill leaves open goes on in the next one. */
let round: string[] = []

function oneDigit() {
  if (!round.length)
    round = shuffle([...'123456789'])
  return round.pop()!
}

export function genBasicQa(options: { min?: number, max?: number }, quantity: number) {
  const [min, max] = [Number(options.min) || 1, Number(options.max) || 1].sort((a, b) => a - b) as [number, number]
  if (max > 1)
    round = []
  const asked = new Set<string>()
  const next = max > 1 ? () => another(asked, () => digits(randomInt(min, max), 0)) : oneDigit
  const answers = Array.from({ length: quantity }, next)
  return { questions: answers.map(number => [number]), answers }
}
