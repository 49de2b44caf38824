/** What the result screen says. */
import type { ParsedQa } from '../answers'
import { refusal } from '../abacus/chain'
import { timeFormat } from '../dates'

const titles = [
  { from: 100, title: '你太优秀了！' },
  { from: 80, title: '你真棒！' },
  { from: 60, title: '继续加油哦！' },
  { from: 0, title: '仍需努力哦！' },
]

/** What a student hears for a rate such as "85%"; nothing where there is none. */
export const praise = (rate: string) => titles.find(({ from }) => Number.parseFloat(rate) >= from)?.title ?? ''

/** "00时03分05秒" */
export const spentTime = (seconds: number) => timeFormat(Math.floor(seconds)).replace(':', '时').replace(':', '分').concat('秒')

const signs: Record<string, string> = { '-': '-', '×': 'x', '÷': '÷' }

/** A reviewed question as the abacus is told it: "1234+56-7". */
export function abacusExpression({ question }: ParsedQa) {
  return question.map((operand, at) => (at ? signs[operand[0]!] ?? '+' : '') + operand.replace(/[-×÷+=,，]/g, '')).join('')
}

const longestAnswer = 8

/** Why the abacus can't show a question, for the student; nothing where it can. */
export function noDemonstration(question: ParsedQa): string | undefined {
  const tooLong = question.answer.replaceAll(',', '').replace('......', '').length > longestAnswer
  return tooLong ? '答案的位数太长，无法演示！' : refusal(abacusExpression(question))
}

/** The same as it is read: "1,234+56-7=". */
export function equationText({ question }: ParsedQa) {
  return `${question.map((operand, at) => at && !/[-×÷/]/.test(operand) ? `+${operand}` : operand).join('')}=`
}
