/** Generates the questions that the local training service sends to the student and teacher editions. */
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

/** Matches Chinese characters. Only error messages in Chinese are meant for the user. */
const chineseCharacter = /[\u4E00-\u9FFF]/

export function questionsOf(callName: GenerationCall, body: Body): unknown {
  try {
    // The maximum is twice as high as in the set-up screens, because some drills ask two questions at the same time.
    return generators[callName](body, whole(body[generationCalls[callName].count], '题数', 1, 20_000))
  }
  catch (error) {
    throw error instanceof Error && chineseCharacter.test(error.message) ? new Refusal(error.message) : error
  }
}

/**
 * Adds fields that a stored request lacks, because the form got new settings later. Throws an error if the form doesn't
 * allow the stored settings.
 */
function addMissingFields(callName: GenerationCall, body: Body, role: Side): Body {
  const form: OpenForm<any> = forms[generationCalls[callName].drill](role)
  try {
    const storedChoices = recordOf({ apiName: callName, apiParams: body } as V2GenParams)
    if (storedChoices === undefined)
      return body
    const choices = filled(form, record(storedChoices))
    const invalidField = unsound(form, choices)
    if (invalidField)
      refuse(`${invalidField}有误，请重新设置`)
    const { apiParams } = form.params(choices, serviceModes()) as V2GenParams
    return { ...apiParams, ...body }
  }
  catch (error) {
    throw error instanceof Refusal ? error : new Refusal('选项有误，请重新设置')
  }
}

/** Returns the reply to a request for questions. */
export function generate(callName: GenerationCall, requestBody: Body, role: Side = 'student') {
  const body = addMissingFields(callName, requestBody, role)
  // Mixed chains (加减) have the code 3 in the student's form. The teacher's form and the generators use 4.
  const questions = questionsOf(callName, role === 'student' && body.questionForm === 3 ? { ...body, questionForm: 4 } : body)
  // The questions of a grading level aren't an array. Their number isn't checked, because an exam has a fixed length.
  if (Array.isArray(questions) && questions.length !== Number(body[generationCalls[callName].count]))
    refuse('没有足够的题目符合要求，请调整选项')
  return { [generationCalls[callName].reply]: questions, statistics: [] }
}

/** More questions are generated in a worker thread, because they would block the service for other users. */
const maxQuestionsInMainThread = 200
const runInWorker = aside<typeof import('./index')>(new URL(import.meta.url))

/** Returns the same reply as `generate`, but generates large question sets in a worker thread. */
export function generated(callName: GenerationCall, requestBody: Body, role: Side) {
  return Number(requestBody[generationCalls[callName].count]) > maxQuestionsInMainThread
    ? runInWorker('generate', callName, requestBody, role)
    : generate(callName, requestBody, role)
}
