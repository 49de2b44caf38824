/** Creates the random digits that distract the child from a flashed number (干扰), as a field or as scrolling rows. */
import { addThousandsSeparators, toPlainNumberText } from '../decimal'
import { parseOperand } from '../numbers'
import { pickRandom, pickRandomItems, randomInt } from '../random'
import { randomNumBoth } from '../randomNumbers'

/** Returns the operator and three texts of an operand. For "-1234": "1234" (txt), "-1,234" (qtxt), "-1234" (stxt). */
export function formatFlashedOperand(operand: string): { symbol: string, txt: string, qtxt: string, stxt: string } {
  const { sign: symbol, magnitude } = parseOperand(operand)
  const displayedSign = symbol === '+' ? '' : symbol
  const txt = toPlainNumberText(magnitude)
  return { symbol, txt, qtxt: displayedSign + addThousandsSeparators(txt), stxt: displayedSign + txt }
}

/** One random digit in a field of random digits. */
interface RandomDigit {
  text: number
  color: string
  /** 0 is small, 1 is medium, 2 is large. */
  fontSize: number
  opacity: number
}

/** Space for one random digit in a field, in design pixels. Rows are drawn slightly further apart: `drawnHeight`. */
export const digitCellSize = { width: 74.34, height: 74, drawnHeight: 75 }

/** Returns how many columns and rows of random digits are fully visible in a field. Its size is in design pixels. */
export function getDigitGridSize(fieldWidth: number, fieldHeight: number): { columns: number, rows: number } {
  return {
    columns: Math.floor(fieldWidth / digitCellSize.width),
    rows: Math.floor(fieldHeight / digitCellSize.height),
  }
}

const colours = ['rgb(146,57,66)', 'rgb(142,82,54)', 'rgb(142,100,47)', 'rgb(93,120,87)', 'rgb(54,109,110)', 'rgb(63,84,103)']

const changeText = (digit: RandomDigit) => digit.text = randomNumBoth(0, 9)

const possibleChanges: ((digit: RandomDigit) => void)[] = [
  changeText,
  digit => digit.color = pickRandom(colours),
  digit => digit.fontSize = randomNumBoth(0, 2),
  digit => digit.opacity = randomNumBoth(2, 10) / 10,
]

/** Creates random digits. `haveSameStyle` is for the distraction 屏障: all have the same colour, size and opacity. */
export function createRandomDigits(count: number, haveSameStyle: boolean): RandomDigit[] {
  return Array.from({ length: count }, () => haveSameStyle
    ? { text: randomNumBoth(0, 9), color: '#585151', fontSize: 2, opacity: 1 }
    : {
        text: randomNumBoth(0, 9),
        color: `#${randomInt(0, 0xFFFFFF).toString(16).padStart(6, '0')}`,
        fontSize: randomNumBoth(0, 2),
        opacity: randomNumBoth(0, 10) / 10,
      })
}

/** Changes one random property of each digit: value, colour, size or opacity. `haveSameStyle`: only values change. */
export function changeDigitsRandomly(digits: RandomDigit[], haveSameStyle: boolean): void {
  for (const digit of digits) {
    const changeAtRandom = haveSameStyle ? changeText : pickRandom(possibleChanges)
    changeAtRandom(digit)
  }
}

/** Position of the first character. The layout "row" writes the number from left to right, "column" downwards. */
interface NumberPosition { layout: 'row' | 'column', column: number, row: number }

/**
 * Picks a random position for a number that is hidden in a field of digits. A number that is too long for the field
 * starts in the upper left corner.
 */
export function pickHiddenNumberPosition(characterCount: number, columns: number, rows: number): NumberPosition {
  const positionsByCell: NumberPosition[][] = []
  for (let cell = 0; cell < columns * rows; cell++) {
    const [column, row] = [cell % columns, Math.floor(cell / columns)]
    const candidates: NumberPosition[] = [
      { layout: 'column', column, row: row + 1 - characterCount },
      { layout: 'column', column, row },
      { layout: 'row', column: column + 1 - characterCount, row },
      { layout: 'row', column, row },
    ]
    const fittingPositions = candidates.filter(position => position.row >= 0 && position.column >= 0 && (position.layout === 'row' ? position.column + characterCount <= columns : position.row + characterCount <= rows))
    if (fittingPositions.length)
      positionsByCell.push(fittingPositions)
  }
  return positionsByCell.length ? pickRandom(pickRandom(positionsByCell)) : { layout: 'row', column: 0, row: 0 }
}

/** Hints for the child: how scrolling rows mark the digits of the operand. "random" means by colour or by shape. */
export const rollTips = {
  random: '蓝色与正方形为加法, 紫色与圆形为减法',
  color: '蓝色为加法, 紫色为减法',
  graph: '正方形为加法, 圆形为减法',
}
export type OperandMarkStyle = keyof typeof rollTips

interface ScrollingCharacter {
  text: string
  /** "plus" if the operand is added, otherwise "minus". Missing for random digits. */
  mark?: 'plus' | 'minus'
  /** "color": the digit is marked by its colour. "graph": the digit is marked by a shape around it. */
  markStyle?: Exclude<OperandMarkStyle, 'random'>
}

/** Returns the number of characters in a scrolling row: 11, or more if an operand is longer. */
export const getScrollingRowLength = (operands: readonly string[]): number => Math.max(11, ...operands.map(operand => parseOperand(operand).magnitude.length))

/**
 * Creates a row of random digits that also contains the digits of the operand, in their order. If `isRepeat` is true,
 * the random digits can repeat.
 */
export function hideOperandInRandomDigits(operand: string, { width = getScrollingRowLength([operand]), isRepeat = false, showMode = 'random' as OperandMarkStyle } = {}): ScrollingCharacter[] {
  const { sign, magnitude } = parseOperand(operand)
  // Ten digits and the decimal point fill 11 characters. A longer row must repeat digits.
  const digits = isRepeat || width > 11 ? Array.from({ length: width }, () => String(randomInt(0, 9))) : [...'0123456789']
  const row: ScrollingCharacter[] = pickRandomItems([...digits, '.'], width).map(text => ({ text }))
  const mark = sign === '+' ? 'plus' : 'minus'
  const markStyle = showMode === 'random' ? pickRandom(['color', 'graph'] as const) : showMode
  const positions = pickRandomItems([...row.keys()], magnitude.length).sort((a, b) => a - b)
  positions.forEach((position, index) => row[position] = { text: magnitude[index]!, mark, markStyle })
  return row
}

/** How long it takes until the next scrolling row replaces the current row, in seconds. */
export const rowChangeSeconds = 0.5

/** Times of the scrolling rows, in seconds. */
interface ScrollingTimes {
  /** Delay before the first row appears. */
  delay: number
  /** How long the first row takes to move in. The last row moves out in the same time. */
  duration: number
  /** How long each row stops in the middle of the screen. */
  stayDuration: number
}

/** Returns how long it takes until all rows have scrolled over the screen, in seconds. */
export const getScrollingAnimationSeconds = (rowCount: number, { delay, duration, stayDuration }: ScrollingTimes): number => delay + 2 * duration + rowCount * stayDuration + (rowCount - 1) * rowChangeSeconds
