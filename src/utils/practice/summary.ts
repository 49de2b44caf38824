import type { CalcCfg, CalcOptionsRow } from '@/config/exercise'
import type { ParsedQa } from '@/utils/answers'
import { authTwins } from '@/utils/questions/streams'
import { review } from './judge'
import { asksPlainFirst, streams } from './streams'

interface Counts {
  correctCount: number
  /** Answered wrongly; a question without an answer counts only in the total. */
  incorrectCount: number
  totalCount: number
  /** "67%"; "NaN%" where nothing was asked. */
  correctRate: string
  incorrectRate: string
}

interface DrillSummary extends Counts {
  title: string
  calcCfg: CalcCfg
  /** In the order in which the questions are shown. */
  data: ParsedQa[]
}

interface ResultSummary extends Counts {
  data: DrillSummary[]
}

/** A part as a whole percentage, halves upwards; NaN of nothing. */
export const percent = (part: number, whole: number) => Math.floor((200 * part + whole) / (2 * whole))

/** "67%"; "-" where there is nothing to rate. */
export const rate = (part: number, whole: number) => Number.isFinite(part / whole) ? `${percent(part, whole)}%` : '-'

function count(rows: ParsedQa[]): Counts {
  const totalCount = rows.length
  const [correctCount, incorrectCount] = (['correct', 'error'] as const)
    .map(wanted => rows.filter(({ status }) => status === wanted).length) as [number, number]
  return {
    correctCount,
    incorrectCount,
    totalCount,
    correctRate: `${percent(correctCount, totalCount)}%`,
    incorrectRate: `${percent(incorrectCount, totalCount)}%`,
  }
}

/** The questions of a drill. Those that were asked side by side stand side by side; other streams follow each other. */
export function questionsOf(row: Pick<CalcOptionsRow, 'qa' | 'data'>): ParsedQa[] {
  const rows = streams(row).map(review)
  const together = asksPlainFirst(row.data) || authTwins(row.data)
  const longest = Math.max(...rows.map(stream => stream.length))
  return together ? Array.from({ length: longest }, (_, at) => rows.flatMap(stream => stream[at] ?? [])).flat() : rows.flat()
}

/** What a practice list looks like to the student who answered it. */
export function summary(list: readonly CalcOptionsRow[]): ResultSummary {
  const data = list.map((row): DrillSummary => {
    const rows = questionsOf(row)
    return { title: row.title, calcCfg: row.data, data: rows, ...count(rows) }
  })
  return { data, ...count(data.flatMap(drill => drill.data)) }
}
