/** What a child types as an answer: one number, or a quotient and a remainder with 余 between them. The entry is one text without separators. */
import { grouped } from '../decimal'

export const remainderMark = '余'

/** Characters, counted for the quotient and the remainder each; fewer than the longest answer has are never too many. */
const most = { whole: 25, decimal: 24 }

/** The part that is being typed, and what stands before it. */
function split(entry: string) {
  const at = entry.indexOf(remainderMark) + 1
  return [entry.slice(0, at), entry.slice(at)] as const
}

/** The entry after a press of a digit, "." or "余". A key that doesn't fit leaves it as it is. */
export function typeAnswer(entry: string, key: string, longestAnswer = 0): string {
  if (key === remainderMark)
    return entry.includes(remainderMark) ? entry : entry + remainderMark

  const [before, part] = split(entry)
  const hasPoint = part.includes('.')
  if (part.length >= Math.max(hasPoint ? most.decimal : most.whole, longestAnswer) || (hasPoint && key === '.'))
    return entry
  if (part === '.')
    return `${before}0.${key}`
  return before + (part === '0' && key !== '.' ? key : part + key)
}

/** Whether the entry can be handed in; an empty one can. */
export const isFinished = (entry: string) => !/[.余]$|\.余/.test(entry)

/** With a comma between every three digits. */
export const shownAnswer = (entry: string) => entry.split(remainderMark).map(grouped).join(remainderMark)
