/** Reads the fields of a request for questions. Whatever can't be asked is refused before anything is made. */
import type { GenerationCall, MadeBy } from '@/config/service'
import { another } from '@/utils/questions/attempt'
import { count, list, oneOf, record, refuse } from '../check'

export type Body = Record<string, unknown>

/** What each operation puts under its reply key: so many questions, for the body that it was sent. */
export type Generators = { [Name in GenerationCall]: (body: Body, count: number) => MadeBy<Name> }

/** So many questions, none of them twice while there are others. */
export function questions<T>(count: number, make: (at: number) => T): T[] {
  const asked = new Set<string>()
  return Array.from({ length: count }, (_, at) => another(asked, () => make(at)))
}

export function whole(value: unknown, name: string, low: number, high: number): number {
  const number = count(value, `${name}有误，请重新设置`)
  return number >= low && number <= high ? number : refuse(`${name}请在${low}到${high}之间`)
}

/** A code of one of the set-up screen's choices, counted from 1. */
export const choice = (value: unknown, most: number) => whole(value, '选项', 1, most)

export const isOn = (value: unknown) => value === true || value === 1

/** The digits that were ticked. */
export function digitsOf(value: unknown, low: 0 | 1 = 1): number[] {
  const digits = list(value, digit => whole(digit, '数字', low, 9), '请选择数字', 10)
  return digits.length ? digits : refuse('请选择数字')
}

export function some<const T>(value: unknown, choices: readonly T[], message: string): T[] {
  const chosen = list(value, entry => oneOf(entry, choices), message, choices.length)
  return chosen.length ? chosen : refuse(message)
}

/** No drill is that long, and a larger one would keep the service busy for everybody. */
const mostRows = 300_000

export function checkRows(rows: number, questions: number) {
  if (!rows)
    refuse('请设置笔数')
  if (rows * questions > mostRows)
    refuse('题目太多，请减少笔数或题数')
}

/** The lengths of the rows: counted one by one, or all the same. */
export function spanOf(body: Body, least: number, count: number): number[] {
  const [min, max] = [whole(body.num_min, '最小位数', least, 12), whole(body.num_max, '最大位数', least, 12)]
  if (min > max)
    refuse('最小位数不能大于最大位数')
  const entries = list(body.digits_strokes, (entry) => {
    const { few_digits, few_strokes } = record(entry)
    return [whole(few_digits, '位数', min, max), whole(few_strokes, '笔数', 0, 50)] as const
  }, '请设置笔数', 13)
  const lengths = entries.length
    ? entries.flatMap(([length, rows]) => Array.from<number>({ length: rows }).fill(length))
    : Array.from<number>({ length: whole(body.num_total, '笔数', 1, 650) }).fill(max)
  checkRows(lengths.length, count)
  return lengths
}
