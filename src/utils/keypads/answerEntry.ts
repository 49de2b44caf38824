/**
 * Handles the keys with which a child types an answer: a number, or a quotient and a remainder such as "12余3".
 * The entry has no thousands separators.
 */
import { addThousandsSeparators } from '../decimal'

export const remainderMark = '余'

/**
 * Maximum number of characters, without or with a decimal point. It applies to the quotient and the remainder
 * separately. If an expected answer is longer, its length is the maximum.
 */
const maxLength = { whole: 25, decimal: 24 }

/** Splits "12余3" into "12余" and "3", the number that the child is typing. */
function splitEntry(entry: string) {
  const numberStart = entry.indexOf(remainderMark) + 1
  return [entry.slice(0, numberStart), entry.slice(numberStart)] as const
}

/** Returns the entry after the key "0" to "9", "." or "余" was pressed. A key that isn't allowed changes nothing. */
export function addKeyToAnswer(entry: string, key: string, longestExpectedLength = 0): string {
  if (key === remainderMark)
    return entry.includes(remainderMark) ? entry : entry + remainderMark

  const [before, number] = splitEntry(entry)
  const hasPoint = number.includes('.')
  if (number.length >= Math.max(hasPoint ? maxLength.decimal : maxLength.whole, longestExpectedLength) || (hasPoint && key === '.'))
    return entry
  if (number === '.')
    return `${before}0.${key}`
  return before + (number === '0' && key !== '.' ? key : number + key)
}

/** Returns whether the entry can be submitted. Incomplete numbers such as "12." can't, but an empty entry can. */
export const canSubmitAnswer = (entry: string): boolean => !/[.余]$|\.余/.test(entry)

/** Adds thousands separators to the entry: "1000余3" becomes "1,000余3". */
export const formatAnswerEntry = (entry: string): string => entry.split(remainderMark).map(addThousandsSeparators).join(remainderMark)
