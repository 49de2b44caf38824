/** Selects the wrongly answered questions for a repetition, and merges the new answers with the earlier answers. */
import type { QuestionStream } from './questionStreams'
import type { CalcOptionsRow } from '@/config/exercise'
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
  const isWrong = (index: number) =>
    reviewedStreams.some(questions => questions[index] && questions[index].status !== 'correct')
  return [...drill.qa.questions.keys()].filter(isWrong)
}

/** Lists in a question set that have one entry for each question. */
const questionLists = ['questions', 'answers', 'qaInfo', 'questions1', 'answers1', 'qaInfo1'] as const

function selectQuestions(drill: CalcOptionsRow, questionIndexes: number[]): CalcOptionsRow {
  const selectedQa = { ...drill.qa }
  for (const name of questionLists) {
    const list: readonly unknown[] | undefined = drill.qa[name]
    if (!list)
      continue
    const selectedItems = questionIndexes.filter(index => index in list).map(index => list[index])
    Object.assign(selectedQa, { [name]: selectedItems })
  }
  return copyWithoutUserAnswers({ ...drill, qa: selectedQa })
}

/** Selects the questions that have no right answer yet. Leaves out drills in which all answers are right. */
export function selectWrongQuestions(drills: readonly CalcOptionsRow[]): RepeatedDrill[] {
  const repeatedDrills: RepeatedDrill[] = []
  for (const [index, drill] of drills.entries()) {
    const questions = findWrongQuestions(drill)
    if (questions.length)
      repeatedDrills.push({ row: selectQuestions(drill, questions), index, questions })
  }
  return repeatedDrills
}

type UserAnswers = QuestionStream['userAnswers']

/**
 * Returns the earlier answers, with the new answers in place of those to the same questions. `questionIndexes` contains
 * the index of the question for each new answer.
 */
function mergeAnswers(earlierAnswers: UserAnswers, newAnswers: UserAnswers, questionIndexes: number[]): string[] {
  // Questions that were never reached must have no entry in this list.
  const mergedAnswers: string[] = []
  for (const [index, answer] of earlierAnswers.entries()) {
    if (answer != null)
      mergedAnswers[index] = answer
  }
  for (const [index, answer] of newAnswers.entries()) {
    if (answer != null)
      mergedAnswers[questionIndexes[index]!] = answer
  }
  return mergedAnswers
}

/**
 * Returns the full drills with the new answers. A question that wasn't reached again keeps its earlier answer.
 *
 * If a drill wasn't repeated, all its answers were right. They are replaced by the expected answers, so that 05 is
 * submitted as 5 and counts as right.
 */
export function mergeRepeatedAnswers(drills: readonly CalcOptionsRow[], repeatedDrills: readonly RepeatedDrill[]): CalcOptionsRow[] {
  return drills.map((drill, drillIndex) => {
    const repeatedDrill = repeatedDrills.find(({ index }) => index === drillIndex)
    const qa = { ...drill.qa }
    for (const { userAnswersKey, answers, userAnswers } of getQuestionStreams(drill)) {
      qa[userAnswersKey] = repeatedDrill
        ? mergeAnswers(userAnswers, repeatedDrill.row.qa[userAnswersKey], repeatedDrill.questions)
        : mergeAnswers(answers, [], [])
    }
    return { ...drill, qa }
  })
}
