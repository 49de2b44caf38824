import { convertSound } from '@/utils/spokenNumbers'

/** Returns the words that are spoken for a calculation such as "12x3", or for an operand with its sign such as "+5". */
export function getSpokenWords(calculation: string): string[] {
  const spokenText = calculation.replace(/[\d.]+/g, number => convertSound(number))
  return [...spokenText]
}
