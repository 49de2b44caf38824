/** Calculates how large a question can be displayed, and into how many lines or columns it is broken. */
import { sum } from 'es-toolkit'

export interface Size { width: number, height: number }

/** "lines": the numbers follow each other from left to right. "columns": the numbers are below each other. */
export type WrapMode = 'lines' | 'columns'

interface FittedQuestion {
  /** Factor by which the question must shrink. 1 is the original size. */
  scale: number
  /** Number of lines or columns. */
  count: number
  /** Maximum length of a line, or height of a column, at the original size. */
  length: number
}

/** Puts as many parts as possible into each line. Returns the lengths of the parts in each line. */
function breakIntoLines(partLengths: readonly number[], lineLength: number): number[][] {
  const lines: number[][] = []
  let line: number[] = []
  for (const partLength of partLengths) {
    if (sum(line) + partLength > lineLength) {
      lines.push(line)
      line = []
    }
    line.push(partLength)
  }
  return [...lines, line]
}

/** Returns the shortest line length with which all parts fit into `lineCount` lines. Parts are never split. */
function getShortestLineLength(partLengths: readonly number[], lineCount: number): number {
  let lineLength = Math.max(sum(partLengths) / lineCount, ...partLengths)
  for (;;) {
    const lines = breakIntoLines(partLengths, lineLength)
    if (lines.length <= lineCount)
      return lineLength
    // Make the lines just long enough that one of them has space for the first part of the next line.
    const longerLengths = lines.slice(1).map(([firstPart], index) => sum(lines[index]!) + firstPart!)
    lineLength = Math.min(...longerLengths)
  }
}

const swapSides = ({ width, height }: Size): Size => ({ width: height, height: width })

/**
 * Shrinks a question until it fits its box. If the scale would be smaller than `readableScale`, the question is broken
 * into two lines or columns, then three, and so on. If this doesn't help, the largest possible scale is used. Between two
 * columns, a space of `columnGap` stays free.
 */
export function fitQuestionIntoBox(parts: readonly Size[], box: Size, wrapMode: WrapMode, readableScale: number, columnGap = 0): FittedQuestion {
  // Columns are calculated like lines, but with width and height swapped.
  if (wrapMode === 'columns')
    return fitIntoLines(parts.map(swapSides), swapSides(box), readableScale, 1, columnGap)
  // Use another line only if the text becomes more than 8 % larger. Otherwise two numbers that share a line would be
  // separated for almost no gain.
  return fitIntoLines(parts, box, readableScale, 1.08, 0)
}

/** Uses another line only if the scale becomes more than `minimumGain` times as large. */
function fitIntoLines(parts: readonly Size[], box: Size, readableScale: number, minimumGain: number, lineGap: number): FittedQuestion {
  const partWidths = parts.map(({ width }) => width)
  const lineHeight = Math.max(...parts.map(({ height }) => height))
  let best = { scale: 0, count: 1, length: 0 }
  for (let count = 1; count <= parts.length && best.scale < readableScale; count++) {
    const length = getShortestLineLength(partWidths, count)
    const totalHeight = lineHeight * count + lineGap * (count - 1)
    const scale = Math.min(1, box.width / length, box.height / totalHeight)
    if (scale > best.scale * minimumGain)
      best = { scale, count, length }
  }
  return best
}
