/** The question service: its operations over the generators that the editions themselves use. */
import type { Body, Generators } from './body'
import type { V2GenParams } from '@/config/dataConfig/served'
import type { GenerationCall } from '@/config/service'
import type { OpenForm, Side } from '@/forms/form'
import { generationCalls } from '@/config/service'
import { serviceModes } from '@/config/trainingModes'
import * as forms from '@/forms'
import { unsound } from '@/forms/form'
import { filled } from '@/forms/stored'
import { recordOf } from '@/utils/questions/v2/record'
import { aside } from '../aside'
import { record, Refusal, refuse } from '../check'
import { addSubtract } from './addSubtract'
import { whole } from './body'
import { divisions } from './division'
import { formulas } from './formulas'
import { levels } from './levels'
import { multiplication } from './multiplication'

const generators: Generators = { ...addSubtract, ...formulas, ...levels, ...multiplication, ...divisions }

/** What a generator says in Chinese is meant for the user. */
const forTheUser = /[\u4E00-\u9FFF]/

export function questionsOf(name: GenerationCall, body: Body): unknown {
  try {
    // Twice as many as a set-up screen can ask for, because of the drills with two streams.
    return generators[name](body, whole(body[generationCalls[name].count], '题数', 1, 20_000))
  }
  catch (error) {
    throw error instanceof Error && forTheUser.test(error.message) ? new Refusal(error.message) : error
  }
}

/** The request as its form would make it today: a stored one may lack a newer choice. What the form wouldn't let anybody choose isn't asked. */
function today(name: GenerationCall, body: Body, side: Side): Body {
  const form: OpenForm<any> = forms[generationCalls[name].drill](side)
  try {
    const stored = recordOf({ apiName: name, apiParams: body } as V2GenParams)
    if (stored === undefined)
      return body
    const choices = filled(form, record(stored))
    const field = unsound(form, choices)
    if (field)
      refuse(`${field}有误，请重新设置`)
    const { apiParams } = form.params(choices, serviceModes()) as V2GenParams
    return { ...apiParams, ...body }
  }
  catch (error) {
    throw error instanceof Refusal ? error : new Refusal('选项有误，请重新设置')
  }
}

/** The answer to a request of an edition. */
export function generate(name: GenerationCall, sent: Body, side: Side = 'student') {
  const body = today(name, sent, side)
  // A child's form counts 加减 as the third kind, a teacher's as the fourth.
  const questions = questionsOf(name, side === 'student' && body.questionForm === 3 ? { ...body, questionForm: 4 } : body)
  // The level operations answer with a record of lists, whose lengths an exam fixes by itself.
  if (Array.isArray(questions) && questions.length !== Number(body[generationCalls[name].count]))
    refuse('没有足够的题目符合要求，请调整选项')
  return { [generationCalls[name].reply]: questions, statistics: [] }
}

/** More of them would hold up everybody else for a while. */
const atOnce = 200
const thread = aside<typeof import('./index')>(new URL(import.meta.url))

/** The answer, from a thread of its own where it takes long. */
export function generated(name: GenerationCall, sent: Body, side: Side) {
  return Number(sent[generationCalls[name].count]) > atOnce ? thread('generate', name, sent, side) : generate(name, sent, side)
}
