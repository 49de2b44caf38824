/** Texts for the result screen, and for the demonstration of a question on the abacus. */
import type { ParsedQa } from '../answerReview'
import { getDemonstrationErrorMessage } from '../abacus/abacusOperands'
import { timeFormat } from '../dates'
import { joinOperands } from '../drill/operands'

/** Praise for a percentage of right answers of at least `from`. */
const praises = [
  { from: 100, title: '你太优秀了！' },
  { from: 80, title: '你真棒！' },
  { from: 60, title: '继续加油哦！' },
  { from: 0, title: '仍需努力哦！' },
]

/** Returns the praise for a rate such as "85%". Returns '' if there is no rate ("-" or "NaN%"). */
export const getPraise = (correctRate: string): string => praises.find(({ from }) => Number.parseFloat(correctRate) >= from)?.title ?? ''

/** Formats a duration: 185 seconds become "00时03分05秒". */
export const formatDuration = (seconds: number): string => timeFormat(Math.floor(seconds)).replace(':', '时').replace(':', '分').concat('秒')

const abacusOperators: Record<string, string> = { '-': '-', '×': 'x', '÷': '÷' }

/** Converts a question to the text that the abacus can demonstrate: "1234+56-7". */
export function toAbacusExpression({ question }: ParsedQa): string {
  return question.map((operand, index) => (index ? abacusOperators[operand[0]!] ?? '+' : '') + operand.replace(/[-×÷+=,，]/g, '')).join('')
}

const maxAnswerLength = 8

/** Returns a message that says why the abacus can't demonstrate a question. Returns undefined if the abacus can. */
export function getQuestionDemonstrationErrorMessage(question: ParsedQa): string | undefined {
  const isTooLong = question.answer.replaceAll(',', '').replace('......', '').length > maxAnswerLength
  return isTooLong ? '答案的位数太长，无法演示！' : getDemonstrationErrorMessage(toAbacusExpression(question))
}

/** Formats a question as an equation without its result: "1,234+56-7=". */
export const formatAsEquation = ({ question }: ParsedQa): string => `${joinOperands(question)}=`
