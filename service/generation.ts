/** What the question service answers with. The makers of its questions are in the folder of the same name. */
import type { GenerationCall } from '@/config/service'
import { generationCalls } from '@/config/service'
import { refuse } from './check'

/** What each operation puts under its reply key, for the body that it was sent. */
export type Generators = Record<GenerationCall, (body: Record<string, unknown>) => unknown>

export function generate(generators: Generators, name: GenerationCall, body: Record<string, unknown>) {
  const made = generators[name](body)
  // The level operations answer with a record of lists, whose lengths an exam fixes by itself.
  const wanted = Number(body.number ?? body.totalCount ?? body.question_count)
  if (Array.isArray(made) && made.length !== wanted)
    refuse('没有足够的题目符合要求，请调整选项')
  return { [generationCalls[name][1]]: made, statistics: [] }
}
