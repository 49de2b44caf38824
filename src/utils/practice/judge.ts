import type { QuestionStream } from './questionStreams'
import type { CalcOptionsRow } from '@/config/exercise'
import type { Answers } from '@/config/service'
import type { ParsedQa } from '@/utils/answerReview'
import { answerParser1, answerParser2, parseQaData } from '@/utils/answerReview'
import { getRoundingHint } from '../questions/rounding'
import { getQuestionStreams } from './questionStreams'

/** Result of one drill, as it is sent to the service. */
export interface CalcStatisticalRow {
  /** In seconds. */
  duration: number
  correct_count: number
  /** Wrong answers and missing answers. */
  incorrect_count: number
  student_homework_content: Answers
}

/**
 * Compares two answers as texts, without their thousands separators. So 5.0 is wrong if 5 is expected. If the child had
 * to keep decimals, `getQuestionStreams` has already replaced 4.50 by 4.5.
 *
 * The running drill accepts 5.0 (see `hasSameValue`). The rule here must stay different, because new results must be
 * comparable with the results that the service has already saved.
 */
function isRight(expectedAnswer: string, typedAnswer: string | null | undefined): boolean {
  const answer = typedAnswer?.replaceAll(',', '')
  const expected = expectedAnswer.replaceAll(',', '')
  const severalAnswers = answerParser1(answer) ?? answerParser2(answer, expected)
  return severalAnswers ? severalAnswers.status === 1 : answer === expected
}

/** Counts the right and wrong answers of a drill. A question that expects two answers counts twice. */
export function countAnswers(drill: CalcOptionsRow, durationInSeconds: number): CalcStatisticalRow {
  const results = getQuestionStreams(drill).flatMap(({ answers, userAnswers }) => answers.map((answer, index) => isRight(answer, userAnswers[index])))
  const rightCount = results.filter(Boolean).length
  const { userAnswers, userAnswers1 } = drill.qa
  return {
    duration: durationInSeconds,
    correct_count: rightCount,
    incorrect_count: results.length - rightCount,
    student_homework_content: { userAnswers, userAnswers1 },
  }
}

/** Checks the answers, and formats the questions and answers for display. Accepts 05 for 5, unlike `judge`. */
export function checkAndFormatAnswers({ questions, answers, userAnswers, questionInfo, drillConfig, questionPrefix }: QuestionStream): ParsedQa[] {
  return questions.map((operands, index) => {
    const question = parseQaData(operands, answers[index]!, userAnswers[index], questionInfo?.[index])
    return { ...question, text: questionPrefix + question.text, rounding: getRoundingHint(drillConfig, operands, answers[index]) }
  })
}
