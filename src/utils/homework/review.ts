/** A child's answers to a homework, as its teacher looks through them. */
import type { Answered } from './tasks'
import type { SubHomework } from '@/config/service'
import type { ParsedQa, ReviewStatus } from '@/utils/answers'
import { sumBy } from 'es-toolkit'
import { review } from '@/utils/practice/judge'
import { answerCount, streams } from '@/utils/practice/streams'
import { drillOf, latestSubmission } from './tasks'

interface Selection {
  title: string
  /** Judged by the child's first run of each task; otherwise by the latest. */
  first?: true
  /** Only these questions. */
  status?: ReviewStatus
}

export const selections: Selection[] = [
  { title: '当前错题', status: 'error' },
  { title: '首次错题', status: 'error', first: true },
  { title: '未做题目', status: 'unsolved' },
  { title: '全部题目' },
]

export interface ReviewRow extends ParsedQa {
  /** From 1 within its stream, also where others are left out. */
  position: number
  /** In how many runs the child answered it. */
  redoCount: number
}

/** The questions of a task that belong to a selection; an oral task has none. */
export function reviewRows(work: Answered, task: SubHomework, { first, status }: Selection): ReviewRow[] {
  const drill = drillOf(task)
  if (!drill)
    return []
  const runs = work.studentSubHomework.filter(run => String(run.sub_homework_id) === String(task.id)).map(run => run.student_homework_content)
  const given = first ? runs[0] : runs.at(-1)
  const qa = { ...drill.qa, userAnswers: given?.userAnswers ?? [], userAnswers1: given?.userAnswers1 ?? [] }
  return streams({ qa, data: drill.data })
    .flatMap(stream => review(stream).map((question, at) => ({
      ...question,
      position: at + 1,
      redoCount: runs.filter(run => typeof run[stream.list]?.[at] === 'string').length,
    })))
    .filter(row => !status || row.status === status)
}

/** Questions that were set, each as often as an answer to it is judged. An oral task has none. */
export function questionCount(tasks: readonly SubHomework[]) {
  return sumBy(tasks, (task) => {
    const drill = drillOf(task)
    return drill ? answerCount(drill) : 0
  })
}

/** Questions that a child went through in its latest runs, with an answer or without. */
export function doneCount(work: Answered) {
  return sumBy(work.subHomework, (task) => {
    const { userAnswers = [], userAnswers1 = [] } = latestSubmission(work, task)?.student_homework_content ?? {}
    return userAnswers.length + userAnswers1.length
  })
}
