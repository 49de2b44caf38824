/** Parses calculations for the demonstration abacus: `12`, `12+5-3`, `12x3` or `84÷4`. */
import { sumDecimals, toBig, toPlainNumberText } from '../decimal'

export interface Calculation {
  /** `+` stands for additions and subtractions, and also for a single number. */
  operator: '+' | 'x' | '÷'
  /** `12+5-3` has the operands 12, +5 and -3. The first operand is empty if the text starts with "+". */
  operands: string[]
}

const addSubtractPattern = /^[+-]?(?:\d+(?:\.\d*)?|\.\d+)(?:[+-](?:\d+(?:\.\d*)?|\.\d+))*$/
const productOrQuotientPattern = /^(\d+(?:\.\d*)?|\.\d+)([x÷])(\d+(?:\.\d*)?|\.\d+)$/

const invalidInputMessage = '数据异常，请正确输入'
const negativeResultMessage = '运算过程中存在结果小于0'
const tooManyDigitsMessage = '乘算超过了算盘运算范围'

/** Throws an error with a message for the user if the abacus can't demonstrate the calculation. */
export function parseCalculation(text: string): Calculation {
  text = text.replaceAll(',', '')
  const [, first, operator, second] = productOrQuotientPattern.exec(text) ?? []
  if (first && second) {
    if (operator === 'x')
      checkProduct(toPlainNumberText(toBig(first).times(second)))
    else if (toBig(second).eq(0))
      throw new Error(invalidInputMessage)
    return { operator: operator as 'x' | '÷', operands: [first, second] }
  }
  if (!addSubtractPattern.test(text))
    throw new Error(invalidInputMessage)
  const operands = text.split(/(?=[+-])/)
  if (text.startsWith('+'))
    operands.unshift('')
  checkOperandsAndTotals(operands)
  return { operator: '+', operands }
}

function checkProduct(product: string) {
  if (product.length > (product.includes('.') ? 11 : 9))
    throw new Error(tooManyDigitsMessage)
}

/** The abacus has nine rods for the integer part and two rods for decimals. */
const fitsOnAbacus = (value: string) => toBig(value).abs().lt(1e9) && toBig(value).round(2, 0).eq(value)

function checkOperandsAndTotals(operands: string[]) {
  let total = '0'
  for (const operand of operands) {
    const value = operand.replace('+', '') || '0'
    total = sumDecimals([total, value])
    if (toBig(total).lt(0))
      throw new Error(negativeResultMessage)
    if (!fitsOnAbacus(value) || !fitsOnAbacus(total))
      throw new Error(invalidInputMessage)
  }
}
