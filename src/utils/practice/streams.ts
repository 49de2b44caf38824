/**
 * The streams of a question set. Most drills ask one question at a time and have one stream; some ask two, and a
 * listening drill with extended digits asks for each question's plain form first. Whoever judges, shows or picks
 * questions loops over these and needs to know nothing about the kind of drill.
 */
import type { CalcCfg, CalcOptionsRow, QaInfo } from '@/config/exercise'
import { sumBy } from 'es-toolkit'
import { extending } from '@/config/service/generationCalls'
import { asKeys, isEstimate } from '../questions/rounding'

export interface Stream {
  questions: string[][]
  answers: string[]
  /** Shorter than the questions, or with gaps, where the student gave none; the service keeps a gap as null. In a drill that keeps decimals a right number stands there as its key writes it. */
  userAnswers: (string | null | undefined)[]
  /** The list of the question set that `userAnswers` is. */
  list: 'userAnswers' | 'userAnswers1'
  info?: QaInfo[]
  /** The drill that asks them. */
  data: CalcCfg
  /** Stands before each question that asks for something else than its result. */
  asks: string
}

/** Listening with extended digits: 5+7 first, then 15+17. The plain forms stand in the questions' records. */
export function asksPlainFirst({ calcType, params }: Pick<CalcCfg, 'calcType' | 'params'>): boolean {
  return calcType === 'listenheartcal' && !!params && 'apiName' in params && params.apiName === extending
}

export function streams({ qa, data }: Pick<CalcOptionsRow, 'qa' | 'data'>): Stream[] {
  const stream = (list: Stream['list'], questions: string[][], answers: string[], info: QaInfo[] | undefined): Stream =>
    ({ questions, answers, userAnswers: asKeys(qa[list] ?? [], data, questions, answers), list, info, data, asks: isEstimate(data) ? '估商 ' : '' })
  const first = stream('userAnswers', qa.questions, qa.answers, qa.qaInfo)

  if (asksPlainFirst(data) && qa.qaInfo) {
    // A question that wasn't extended is its own plain form.
    const plain = qa.questions.map((question, at) => {
      const { question: operands, answer } = qa.qaInfo?.[at]?.contrast ?? {}
      return operands?.length && answer ? { operands, answer } : { operands: question, answer: qa.answers[at]! }
    })
    return [stream('userAnswers1', plain.map(({ operands }) => operands), plain.map(({ answer }) => answer), qa.qaInfo), first]
  }
  return qa.questions1?.length && qa.answers1?.length
    ? [first, stream('userAnswers1', qa.questions1, qa.answers1, qa.qaInfo1)]
    : [first]
}

/** How many answers a drill asks for. */
export const answerCount = (row: Pick<CalcOptionsRow, 'qa' | 'data'>) => sumBy(streams(row), ({ questions }) => questions.length)
