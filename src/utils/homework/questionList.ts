import type { TaskRow } from '@/config/exercise'
import type { ParsedQa } from '@/utils/answers'
import { parseQaData } from '@/utils/answers'

/** Every question of a task with its answer, in the order in which a child meets them: the plain form first, two streams side by side. */
export function questionList({ exercise }: Pick<TaskRow, 'exercise'>): ParsedQa[] {
  const { questions, answers, qaInfo, questions1, answers1, qaInfo1 } = exercise
  return questions.flatMap((question, at) => {
    const { question: plain, answer: plainAnswer } = qaInfo?.[at]?.contrast ?? {}
    const second = questions1?.[at]
    return [
      ...plain?.length && plainAnswer ? [parseQaData(plain, plainAnswer)] : [],
      parseQaData(question, answers[at] ?? '', undefined, qaInfo?.[at]),
      ...second ? [parseQaData(second, answers1[at] ?? '', undefined, qaInfo1?.[at])] : [],
    ]
  })
}
