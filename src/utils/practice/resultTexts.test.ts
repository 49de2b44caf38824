import { expect, it } from 'vitest'
import { parseQaData } from '../answerReview'
import { formatAsEquation, formatDuration, getPraise, getQuestionDemonstrationErrorMessage, toAbacusExpression } from './resultTexts'

it.each([
  ['59%', '仍需努力哦！'],
  ['60%', '继续加油哦！'],
  ['79%', '继续加油哦！'],
  ['80%', '你真棒！'],
  ['99%', '你真棒！'],
  ['100%', '你太优秀了！'],
  ['NaN%', ''],
  ['-', ''],
  ['', ''],
])('praises the rate "%s" with "%s"', (correctRate, expected) => {
  expect(getPraise(correctRate)).toBe(expected)
})

it.each([
  [59, '00时00分59秒'],
  [59.7, '00时00分59秒'],
  [75, '00时01分15秒'],
  [3600, '01时00分00秒'],
  [360_000, '100时00分00秒'],
])('formats %d seconds as %s', (seconds, text) => {
  expect(formatDuration(seconds)).toBe(text)
})

it.each([
  [['1234', '56', '-7'], '1283', '1234+56-7', '1,234+56-7='],
  [['12', 'x3'], '36', '12x3', '12×3='],
  [['1234567', '÷3'], '411522......1', '1234567÷3', '1,234,567÷3='],
  [['5'], '5', '5', '5='],
  [['12345677', '1'], '12345678', '12345677+1', '12,345,677+1='],
  [['123456788', '1'], '123456789', '123456788+1', '123,456,788+1=', '答案的位数太长，无法演示！'],
  [['12345678', '÷3'], '4115226', '12345678÷3', '12,345,678÷3=', '除算超过了算盘运算范围'],
])('converts %j for the abacus, or says why the abacus cannot demonstrate it', (operands, answer, expression, equation, errorMessage = undefined) => {
  const question = parseQaData(operands, answer)
  expect([toAbacusExpression(question), formatAsEquation(question), getQuestionDemonstrationErrorMessage(question)]).toEqual([expression, equation, errorMessage])
})
