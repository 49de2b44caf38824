/** Doing the wrong questions again: which they are, and how the new answers come back to their places. */
import type { CalcOptionsRow, ExerciseQa } from '@/config/exercise'
import { review } from './judge'
import { streams } from './streams'

/** A drill of a list, cut down to the questions that are not right yet, and without answers. */
interface Rerun {
  row: CalcOptionsRow
  /** Its position in the list. */
  index: number
  /** The position of each of its questions in the full drill. */
  questions: number[]
}

export const withoutAnswers = (row: CalcOptionsRow): CalcOptionsRow => ({ ...row, qa: { ...row.qa, userAnswers: [], userAnswers1: [] } })

/** Both streams of a question are asked again when one of them wasn't right. */
function wrongPositions(row: CalcOptionsRow): number[] {
  const reviews = streams(row).map(review)
  return row.qa.questions.map((_, at) => at).filter(at => reviews.some(rows => rows[at] && rows[at].status !== 'correct'))
}

const perQuestion = ['questions', 'answers', 'qaInfo', 'questions1', 'answers1', 'qaInfo1'] as const

function only(row: CalcOptionsRow, positions: number[]): CalcOptionsRow {
  const picked = perQuestion.flatMap((name) => {
    const list: readonly unknown[] | undefined = row.qa[name]
    return list ? [[name, positions.filter(at => at in list).map(at => list[at])]] : []
  })
  return withoutAnswers({ ...row, qa: { ...row.qa, ...Object.fromEntries(picked) as Partial<ExerciseQa> } })
}

/** The drills in which something isn't right. Of a list that nobody has answered yet, these are all, and whole. */
export function wrongRun(list: readonly CalcOptionsRow[]): Rerun[] {
  return list
    .map((row, index) => ({ row, index, questions: wrongPositions(row) }))
    .filter(({ questions }) => questions.length)
    .map(({ row, index, questions }) => ({ row: only(row, questions), index, questions }))
}

/**
 * The list with the answers of the run in place. A question that the run didn't reach keeps its earlier answer, and one
 * that was never reached has no entry.
 * A drill that wasn't run was all right, and is handed in with the right answers as they should be written.
 */
export function merge(rows: readonly CalcOptionsRow[], run: readonly Rerun[]): CalcOptionsRow[] {
  return rows.map((row, index) => {
    const rerun = run.find(drill => drill.index === index)
    const qa = { ...row.qa }
    for (const { list, answers, userAnswers } of streams(row)) {
      const given: string[] = []
      const take = (answer: string | null | undefined, at: number) => answer != null && (given[at] = answer)
      ;(rerun ? userAnswers : answers).forEach(take)
      rerun?.row.qa[list].forEach((answer, at) => take(answer, rerun.questions[at]!))
      qa[list] = given
    }
    return { ...row, qa }
  })
}
