import type { Stream } from './streams'
import type { CalcOptionsRow } from '@/config/exercise'
import type { Answers } from '@/config/service'
import type { ParsedQa } from '@/utils/answers'
import { answerParser1, answerParser2, parseQaData } from '@/utils/answers'
import { roundingOf } from '../questions/rounding'
import { streams } from './streams'

/** What the service is told about one drill of a run. */
export interface CalcStatisticalRow {
  /** Seconds. */
  duration: number
  correct_count: number
  /** Questions without an answer count here. */
  incorrect_count: number
  student_homework_content: Answers
}

/**
 * The texts must be the same but for their separators: 1,234 is right for 1234, 5.0 isn't for 5. Where decimals are kept,
 * `streams` has seen to the zeros at the end. The running drill compares values (`sameValue`) and takes 5.0. The two differ
 * on purpose: the counts that the service has kept follow this rule, and new ones must be comparable with them.
 */
function isRight(expected: string, given: string | null | undefined): boolean {
  const answer = given?.replaceAll(',', '')
  const key = expected.replaceAll(',', '')
  const several = answerParser1(answer) ?? answerParser2(answer, key)
  return several ? several.status === 1 : answer === key
}

/** Counts the answers of a drill that took so many seconds; a question of two streams counts twice. */
export function judge(row: CalcOptionsRow, seconds: number): CalcStatisticalRow {
  const marks = streams(row).flatMap(({ answers, userAnswers }) => answers.map((answer, at) => isRight(answer, userAnswers[at])))
  const right = marks.filter(Boolean).length
  const { userAnswers, userAnswers1 } = row.qa
  return {
    duration: seconds,
    correct_count: right,
    incorrect_count: marks.length - right,
    student_homework_content: { userAnswers, userAnswers1 },
  }
}

/** The questions of a stream as they are shown, each with its status. Here 05 is right for 5. */
export function review({ questions, answers, userAnswers, info, data, asks }: Stream): ParsedQa[] {
  return questions.map((operands, at) => {
    const question = parseQaData(operands, answers[at]!, userAnswers[at], info?.[at])
    return { ...question, text: asks + question.text, rounding: roundingOf(data, operands, answers[at]) }
  })
}
