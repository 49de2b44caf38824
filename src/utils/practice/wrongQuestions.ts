/** Selects the wrongly answered questions for a repetition, and merges the new answers with the earlier answers. */
import type { QuestionStream } from './questionStreams'
import type { CalcOptionsRow } from '@/config/exercise'
import { dropRightWhile } from 'es-toolkit'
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
    const selectedItems = list.filter((_, index) => questionIndexes.includes(index))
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

/**
 * Returns the latest answer to each question of a full drill. `newAnswers` are the answers to the repeated questions,
 * and `questionIndexes` are the indexes of these questions in the full drill.
 */
function mergeAnswers(earlierAnswers: QuestionStream['userAnswers'], newAnswers: string[], questionIndexes: number[]): string[] {
  const latestAnswers = [...earlierAnswers]
  for (const [position, questionIndex] of questionIndexes.entries())
    latestAnswers[questionIndex] = newAnswers[position] ?? earlierAnswers[questionIndex]
  // The service accepts only texts, so remove the missing answers to questions that were never reached.
  return dropRightWhile(latestAnswers, answer => answer == null) as string[]
}

/**
 * Returns the full drills with the new answers. A question that wasn't reached again keeps its earlier answer.
 *
 * If a drill wasn't repeated, all its answers were right. They are replaced by the expected answers, so that 05 is
 * submitted as 5 and counts as right.
 */
export function mergeAnswersOfRepeatedDrills(drills: readonly CalcOptionsRow[], repeatedDrills: readonly RepeatedDrill[]): CalcOptionsRow[] {
  return drills.map((drill, drillIndex) => {
    const repeatedDrill = repeatedDrills.find(({ index }) => index === drillIndex)
    const qa = { ...drill.qa }
    for (const { userAnswersKey, answers, userAnswers } of getQuestionStreams(drill)) {
      qa[userAnswersKey] = repeatedDrill
        ? mergeAnswers(userAnswers, repeatedDrill.row.qa[userAnswersKey], repeatedDrill.questions)
        : [...answers]
    }
    return { ...drill, qa }
  })
}
