/** Converts a question to the texts that are read aloud. */
import type { QaInfo } from '@/config/exercise'
import { parseOperand } from '../numbers'
import { convertSound } from '../spokenNumbers'

/** Returns the spoken text of each operand: "2十5", "-3", "+4". With `isDigitByDigit`, 25 is read as "二五". */
export function getSpokenTextsOfOperands(operands: readonly string[], isDigitByDigit = false): string[] {
  return operands.map((operand, index) => {
    const { sign, magnitude } = parseOperand(operand)
    return (index ? sign : '') + convertSound(magnitude, isDigitByDigit)
  })
}

/** Returns the spoken texts of a fill-in question. The missing number is read as 几: "6", "x几", "等于3十". */
export function getSpokenTextsOfFillInQuestion({ symbol, fillCol }: QaInfo): string[] {
  const speakNumber = (part: 'o' | 't' | 'tt') => part === fillCol.key ? '几' : convertSound(fillCol[part])
  return [speakNumber('o'), symbol + speakNumber('t'), `等于${speakNumber('tt')}${fillCol.f && `余${convertSound(fillCol.f)}`}`]
}
