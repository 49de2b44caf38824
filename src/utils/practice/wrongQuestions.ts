/** Selects the wrongly answered questions for a repetition, and merges the new answers with the earlier answers. */
import type { CalcOptionsRow, ExerciseQa } from '@/config/exercise'
import { checkAndFormatAnswers } from './judge'
import { getQuestionStreams } from './questionStreams'

/** A drill that contains only the questions to repeat. */
interface RepeatedDrill {
  /** The drill without the child's earlier answers. */
  row: CalcOptionsRow
  /** Index of the full drill in the list of drills. */
  index: number
  /** Index of each question in the full drill. */
  questions: number[]
}

export const copyWithoutUserAnswers = (drill: CalcOptionsRow): CalcOptionsRow => ({ ...drill, qa: { ...drill.qa, userAnswers: [], userAnswers1: [] } })

/** Returns the indexes of questions without a right answer. If a question needs two answers, both must be right. */
function findWrongQuestions(drill: CalcOptionsRow): number[] {
  const reviewedStreams = getQuestionStreams(drill).map(checkAndFormatAnswers)
  return drill.qa.questions.map((_, index) => index).filter(index => reviewedStreams.some(questions => questions[index] && questions[index].status !== 'correct'))
}

/** Lists in a question set that have one entry for each question. */
const questionLists = ['questions', 'answers', 'qaInfo', 'questions1', 'answers1', 'qaInfo1'] as const

function selectQuestions(drill: CalcOptionsRow, questionIndexes: number[]): CalcOptionsRow {
  const selectedLists = questionLists.flatMap((name) => {
    const list: readonly unknown[] | undefined = drill.qa[name]
    return list ? [[name, questionIndexes.filter(index => index in list).map(index => list[index])]] : []
  })
  return copyWithoutUserAnswers({ ...drill, qa: { ...drill.qa, ...Object.fromEntries(selectedLists) as Partial<ExerciseQa> } })
}

/** Selects the questions that have no right answer yet. Leaves out drills in which all answers are right. */
export function selectWrongQuestions(drills: readonly CalcOptionsRow[]): RepeatedDrill[] {
  return drills
    .map((drill, index) => ({ row: drill, index, questions: findWrongQuestions(drill) }))
    .filter(({ questions }) => questions.length)
    .map(({ row: drill, index, questions }) => ({ row: selectQuestions(drill, questions), index, questions }))
}

/**
 * Returns the full drills with the new answers. A question that wasn't reached again keeps its earlier answer.
 *
 * If a drill wasn't repeated, all its answers were right. They are replaced by the expected answers, so that 05 is
 * submitted as 5 and counts as right.
 */
export function mergeRepeatedAnswers(drills: readonly CalcOptionsRow[], repeatedDrills: readonly RepeatedDrill[]): CalcOptionsRow[] {
  return drills.map((drill, drillIndex) => {
    const repeatedDrill = repeatedDrills.find(repeated => repeated.index === drillIndex)
    const qa = { ...drill.qa }
    for (const { userAnswersKey, answers, userAnswers } of getQuestionStreams(drill)) {
      // Questions that were never reached must have no entry in this list.
      const mergedAnswers: string[] = []
      const addAnswer = (answer: string | null | undefined, index: number) => answer != null && (mergedAnswers[index] = answer)
      ;(repeatedDrill ? userAnswers : answers).forEach(addAnswer)
      repeatedDrill?.row.qa[userAnswersKey].forEach((answer, index) => addAnswer(answer, repeatedDrill.questions[index]!))
      qa[userAnswersKey] = mergedAnswers
    }
    return { ...drill, qa }
  })
}
