/** The question service: 25 operations over the generators that the editions themselves use. */
import type { Body, Generators } from './body'
import type { GenerationCall } from '@/config/service'
import type { Form, Side } from '@/forms/form'
import { generationCalls } from '@/config/service'
import { dividedrillV2, multidrillV2, plminusV2 } from '@/forms'
import { unsound } from '@/forms/form'
import { record, Refusal, refuse } from '../check'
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

/** The forms whose whole record travels with their requests. */
const forms = { plminusV2, multidrillV2, dividedrillV2 }

/** What no form would let anybody choose isn't asked either. */
function checkRecord(side: Side, record: Body) {
  const options = Object.values(forms).flatMap<Form<any>>(form => form(side)).find(form => Object.keys(form.initial()).every(block => block in record))
  try {
    const field = options && unsound(options, record)
    if (field)
      refuse(`${field}有误，请重新设置`)
  }
  catch (error) {
    throw error instanceof Refusal ? error : new Refusal('选项有误，请重新设置')
  }
}

/** The answer to a request of an edition. */
export function generate(name: GenerationCall, body: Body, side: Side = 'student') {
  if (body.params !== undefined)
    checkRecord(side, record(body.params))
  // A child's form counts 加减 as the third kind, a teacher's as the fourth.
  const questions = questionsOf(name, side === 'student' && body.questionForm === 3 ? { ...body, questionForm: 4 } : body)
  // The level operations answer with a record of lists, whose lengths an exam fixes by itself.
  const wanted = Number(body.number ?? body.totalCount ?? body.question_count)
  if (Array.isArray(questions) && questions.length !== wanted)
    refuse('没有足够的题目符合要求，请调整选项')
  return { [generationCalls[name].reply]: questions, statistics: [] }
}
