/** The question service: 25 operations over the generators that the editions themselves use. */
import type { Body, Generators } from './body'
import type { GenerationCall } from '@/config/service'
import { generationCalls } from '@/config/service'
import { Refusal, refuse } from '../check'
import { addSubtract } from './addSubtract'
import { divisions } from './division'
import { formulas } from './formulas'
import { levels } from './levels'
import { multiplication } from './multiplication'

const generators: Generators = { ...addSubtract, ...formulas, ...levels, ...multiplication, ...divisions }

/** What a generator says in Chinese is meant for the user. */
const forTheUser = /[\u4E00-\u9FFF]/

export function questionsOf(name: GenerationCall, body: Body): unknown {
  try {
    return generators[name](body)
  }
  catch (error) {
    throw error instanceof Error && forTheUser.test(error.message) ? new Refusal(error.message) : error
  }
}

/** The answer to a request. */
export function generate(name: GenerationCall, body: Body) {
  const questions = questionsOf(name, body)
  // The level operations answer with a record of lists, whose lengths an exam fixes by itself.
  const wanted = Number(body.number ?? body.totalCount ?? body.question_count)
  if (Array.isArray(questions) && questions.length !== wanted)
    refuse('没有足够的题目符合要求，请调整选项')
  return { [generationCalls[name][1]]: questions, statistics: [] }
}
