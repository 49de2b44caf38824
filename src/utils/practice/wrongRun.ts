/** Doing the wrong questions again: which they are, and how the new answers come back to their places. */
import type { CalcOptionsRow, ExerciseQa } from '@/config/exercise'
import { review } from './judge'
import { streams } from './streams'

export interface WrongRun {
  /** The drills to run: only with the questions that are not right yet, and without answers. */
  rows: CalcOptionsRow[]
  /** For each of them its position in the list, and the position there of each of its questions. */
  map: { index: number, questions: number[] }[]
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

/** Of a list that nobody has answered yet, this is the whole list. */
export function wrongRun(list: readonly CalcOptionsRow[]): WrongRun {
  const map = list.map((row, index) => ({ index, questions: wrongPositions(row) })).filter(({ questions }) => questions.length)
  return { rows: map.map(({ index, questions }) => only(list[index]!, questions)), map }
}

/**
 * The list with the answers of the run in place. A question that the run didn't reach keeps its earlier answer.
 * A drill that wasn't run was all right, and is handed in with the right answers as they should be written.
 */
export function merge(list: readonly CalcOptionsRow[], { rows, map }: WrongRun): CalcOptionsRow[] {
  return list.map((row, index) => {
    const at = map.findIndex(entry => entry.index === index)
    const qa = { ...row.qa }
    for (const { list, answers, userAnswers } of streams(row)) {
      const merged = [...userAnswers] as string[]
      map[at]?.questions.forEach((position, k) => merged[position] = rows[at]!.qa[list][k] ?? merged[position]!)
      qa[list] = at < 0 ? [...answers] : merged
    }
    return { ...row, qa }
  })
}
