/** Defines how many operands (strokes) an add-subtract question has, and how many digits each operand has. */
import { randomFraction, shuffle } from '@/utils/random'

/**
 * Describes the question to generate. Type 1: `strokes` operands with `digits` digits each.
 * Type 2: `param2` is the number of operands with 1, 2, 3… digits.
 * Type 3: `param2` is the number of digits of each operand, in any order. Type 4: the same, in exactly this order.
 */
export type AddSubtractRequest = (
  | { type: 1, strokes: number, digits: number }
  | { type: 2 | 3 | 4, param2: readonly number[] }
) & {
  /** Whether the first operand must be the largest. Later operands may be equally large. */
  largestFirst?: boolean
  /** How often other formulas are preferred to direct moves: from 0 (never) to 1 (always). */
  otherFormulas?: number
  /** Only for the lesson with the direct moves 6 to 9: the move to practise, such as 7 or -6. */
  practisedMove?: number
}

export interface StrokeSetting {
  digitsQuantity: number
  /** Always 0. Other values are reserved. */
  type: 0
  /** Index, from the left, of the last digit that uses the practised formula. -1 if no digit does. */
  displayDigit: number
}

/** A generated operand. */
export interface StrokeData extends StrokeSetting {
  /** The operand, negative if it is subtracted. */
  num: number
  symb: 1 | -1
  /** Total after this operand. */
  result: number
  /** How many digits of the operand use the practised formula. */
  displayCount: number
}

const createSetting = (digitsQuantity: number): StrokeSetting => ({ digitsQuantity, type: 0, displayDigit: -1 })
const createEqualSettings = (count: number, digitsQuantity: number) => Array.from({ length: count }, () => createSetting(digitsQuantity))

/**
 * Returns the settings of all operands. For types 2 and 3, the order is random, but an operand that has more digits
 * than all others is never last.
 */
export function createOperandSettings(request: AddSubtractRequest): StrokeSetting[] {
  if (request.type === 1 && request.strokes >= 1 && request.digits >= 1)
    return createEqualSettings(request.strokes, request.digits)
  if (request.type === 1 || !request.param2.length)
    throw new Error('没有指定参数')

  if (request.type === 4)
    return request.param2.map(createSetting)
  const settings = request.type === 2
    ? request.param2.flatMap((count, index) => createEqualSettings(count, index + 1))
    : request.param2.map(createSetting)
  const longest = settings.sort((a, b) => a.digitsQuantity - b.digitsQuantity).pop()
  if (!longest?.digitsQuantity)
    throw new Error('参数2错误')
  const shuffled = shuffle(settings)
  shuffled.splice(Math.floor(randomFraction() * shuffled.length), 0, longest)
  return shuffled
}
