/** Reads questions from a rendered drill and from its spoken texts. Tests use them to check the expected answers. */
import type { Big } from 'big.js'
import { convertBeadsToDigit } from '@/utils/abacus/beads'
import { toBig, toPlainNumberText } from '@/utils/decimal'

/** Returns the text of an element without any spaces. */
export const getText = (element: Element): string => element.textContent.replace(/\s/g, '')

/** Returns the number that an abacus shows. Without a unit point (定位点), the number has no decimals. */
export function readAbacusNumber(abacus: Element): string {
  const rods = [...abacus.getElementsByClassName('bead-rod')]
  const digits = rods.map(rod => convertBeadsToDigit(Array.from(rod.getElementsByClassName('bead'), bead => bead.classList.contains('unseen') ? 0 : 1)))
  const wholeDigits = rods.map(rod => !!rod.querySelector('.point')).lastIndexOf(true) + 1 || rods.length
  return toPlainNumberText(`${digits.slice(0, wholeDigits).join('') || 0}.${digits.slice(wholeDigits).join('')}0`)
}

const addPlusSign = (number: string) => /^[-+x×÷=]/.test(number) ? number : `+${number}`
/** Joins the operands of a question: ["12", "5", "-3"] becomes "12+5-3". */
export const joinOperands = (operands: readonly string[]): string => operands.map((operand, index) => index ? addPlusSign(operand) : operand).join('')

/**
 * Joins the rows of a staggered (错位) question. Zeros are added to rows that end further left: "12" in column 0 and "34"
 * in column 1 become "120+34".
 */
export function joinStaggeredRows(rows: readonly string[], startColumns: readonly number[]): string {
  const endColumns = rows.map((row, index) => startColumns[index]! + row.replace(/^[-+]/, '').length)
  return joinOperands(rows.map((row, index) => row + '0'.repeat(Math.max(...endColumns) - endColumns[index]!)))
}

/**
 * Returns the displayed question as one line of text. For questions that are shown as a whole, not operand by operand.
 */
export function readDisplayedEquation(question: Element): string {
  const division = question.querySelector('div.division')
  if (division) {
    const getPart = (className: string) => Array.from(division.querySelectorAll(`.${className}`), getText).join('')
    // The screen leaves out a quotient that the child must find. If a remainder follows, "( )" marks the missing
    // quotient.
    return `${getPart('dividend')}÷${getPart('divisor')}=${getPart('remainder') ? `${getPart('quotient') || '( )'}......${getPart('remainder')}` : getPart('quotient')}`
  }
  const rows = [...question.querySelectorAll<HTMLElement>('.writtenRow, .numberContainer, .abacusBox')]
  if (!rows.length)
    return getText(question)
  if (question.matches('.isStaggered')) {
    const startColumns = rows.map(({ style }) => Math.round(Number.parseFloat(/[\d.]+/.exec(style.marginLeft)![0]) / 120))
    return joinStaggeredRows(rows.map(row => getText(row).replace('—', '-')), startColumns)
  }
  const numbers = rows.map(row => getText(row) + Array.from(row.querySelectorAll('.abacus'), readAbacusNumber).join(''))
  // A number below the horizontal line is the result.
  return joinOperands(numbers.map((number, index) => rows[index]!.matches('.rule ~ *') ? `=${number}` : number))
}

const placeValues: Record<string, bigint> = { 千: 1000n, 百: 100n, 十: 10n }

/** Converts a number such as "3百2十" to 320. */
function parseWholeNumber(text: string): bigint {
  for (const [character, value] of [['亿', 100_000_000n], ['万', 10_000n]] as const) {
    const index = text.lastIndexOf(character)
    if (index >= 0)
      return parseWholeNumber(text.slice(0, index)) * value + parseWholeNumber(text.slice(index + 1))
  }
  return [...text.matchAll(/(\d*)([千百十]?)/g)].reduce((sum, [match, digits, placeName]) => match ? sum + BigInt(digits || 1) * (placeValues[placeName!] ?? 1n) : sum, 0n)
}

function parseSpokenNumber(spokenText: string) {
  const text = spokenText.replace(/[零一二三四五六七八九]/g, digit => `${'零一二三四五六七八九'.indexOf(digit)}`)
  const [wholePart = '', decimals] = text.split('点')
  // Without a character such as 十, the number was read digit by digit, so it is used as it is.
  return (/[千百十万亿]/.test(wholePart) ? `${parseWholeNumber(wholePart)}` : wholePart) + (decimals ? `.${decimals}` : '')
}

/** Converts a spoken part of a question: "-十2" becomes "-12", "x几" becomes "x( )", "等于6余1" becomes "=6......1". */
export function parseSpokenOperand(spokenText: string): string {
  const [, sign = '', number = ''] = /^(等于|[-+x÷]?)(.*)$/.exec(spokenText)!
  return sign.replace('等于', '=') + number.split('余').map(part => part === '几' ? '( )' : parseSpokenNumber(part)).join('......')
}

/** Calculates an expression from left to right: 2+3×4 is 20. */
export function calculateFromLeftToRight(expression: string): Big {
  return [...expression.matchAll(/(^|[-+×÷])([\d.]+)/g)].reduce((total, [, sign, number]) => {
    switch (sign) {
      case '-': return total.minus(number!)
      case '×': return total.times(number!)
      case '÷': return total.div(number!)
      default: return total.plus(number!)
    }
  }, toBig(0))
}

/** Removes commas and spaces, and replaces the letter x by a multiplication sign. */
export const normalizeQuestion = (question: string): string => question.replace(/[,\s]/g, '').replaceAll('x', '×')

/** Returns whether the answer is correct for the displayed or spoken question. */
export function isCorrectAnswer(question: string, answer: string): boolean {
  const equation = normalizeQuestion(question)
  // For 估商 (estimating), only check that the answer is one digit. An estimate can differ from the exact first digit.
  if (equation.startsWith('估商'))
    return /^\d$/.test(answer)
  const [left = '', right = ''] = (equation.includes('()') ? equation.replace('()', answer) : `${equation.replace(/=$/, '')}=${answer}`).replaceAll(',', '').split('=')
  const [result = '', remainder] = right.split(/余|\.{6}/)
  if (remainder !== undefined) {
    const [dividend, divisor] = left.split('÷')
    return toBig(result).times(divisor!).plus(remainder).eq(dividend!)
  }
  const difference = calculateFromLeftToRight(left).minus(result).abs()
  // The result of a multiplication or division may be rounded.
  return /[×÷]/.test(left) ? difference.lte(toBig(`0.5e-${result.split('.')[1]?.length ?? 0}`)) : difference.eq(0)
}
