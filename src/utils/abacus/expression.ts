/** The texts that the abacus can demonstrate: a number, a chain of `+` and `-`, one product with `x`, one quotient with `÷`. */
import { big, plain, sum } from '../decimal'

export interface Calculation {
  /** Of the whole text; a lone number counts as a chain. */
  kind: '+' | 'x' | '÷'
  /** The terms of a chain keep their signs. The first is empty when the text begins with "+". */
  operands: string[]
}

const chain = /^[+-]?(?:\d+(?:\.\d*)?|\.\d+)(?:[+-](?:\d+(?:\.\d*)?|\.\d+))*$/
const pair = /^(\d+(?:\.\d*)?|\.\d+)([x÷])(\d+(?:\.\d*)?|\.\d+)$/

const malformed = '数据异常，请正确输入'
const negative = '运算过程中存在结果小于0'
const tooLarge = '乘算超过了算盘运算范围'

/** Reads a text, or says in an error for the user why it can't be demonstrated. */
export function readCalculation(text: string): Calculation {
  text = text.replaceAll(',', '')
  const [, first, kind, second] = pair.exec(text) ?? []
  if (first && second) {
    if (kind === 'x')
      checkProduct(plain(big(first).times(second)))
    else if (big(second).eq(0))
      throw new Error(malformed)
    return { kind: kind as 'x' | '÷', operands: [first, second] }
  }
  if (!chain.test(text))
    throw new Error(malformed)
  const operands = text.split(/(?=[+-])/)
  if (text.startsWith('+'))
    operands.unshift('')
  checkChain(operands)
  return { kind: '+', operands }
}

function checkProduct(product: string) {
  if (product.length > (product.includes('.') ? 11 : 9))
    throw new Error(tooLarge)
}

/** Nine rods stand for whole digits and two for decimals. */
const fits = (value: string) => big(value).abs().lt(1e9) && big(value).round(2, 0).eq(value)

function checkChain(operands: string[]) {
  let total = '0'
  for (const operand of operands) {
    const value = operand.replace('+', '') || '0'
    total = sum([total, value])
    if (big(total).lt(0))
      throw new Error(negative)
    if (!fits(value) || !fits(total))
      throw new Error(malformed)
  }
}
