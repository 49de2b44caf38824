/** Generates the questions that the local training service sends to the student and teacher editions. */
import type { QuestionGenerators, RequestBody } from './requestFields'
import type { V2GenParams } from '@/config/dataConfig/serviceDrillParams'
import type { GenerationCallName } from '@/config/service'
import type { MultiModeForm, Role } from '@/forms/formTypes'
import { generationCalls } from '@/config/service'
import { createServiceModeSettings } from '@/config/trainingModes'
import * as forms from '@/forms'
import { addMissingDefaultValues } from '@/forms/addMissingDefaultValues'
import { findInvalidFieldLabel } from '@/forms/findInvalidFieldLabel'
import { restoreFormChoices } from '@/utils/questions/v2/restoreFormChoices'
import { InvalidRequest, rejectRequest, validateObject } from '../validation'
import { loadModuleInWorker } from '../workerThread'
import { addSubtractGenerators } from './additionAndSubtraction'
import { divisionGenerators } from './division'
import { formulaQuestionGenerators } from './formulaQuestions'
import { levelQuestionGenerators } from './levelQuestions'
import { multiplicationGenerators } from './multiplication'
import { readWholeNumber } from './requestFields'

const generators: QuestionGenerators = { ...addSubtractGenerators, ...formulaQuestionGenerators, ...levelQuestionGenerators, ...multiplicationGenerators, ...divisionGenerators }

/** Matches a Chinese character. Only error messages in Chinese are meant for the user. */
const chineseCharacter = /[\u4E00-\u9FFF]/

export function generateQuestions(callName: GenerationCallName, body: RequestBody): unknown {
  try {
    // Twice the maximum of the set-up screens, because some drills ask two questions at the same time.
    return generators[callName](body, readWholeNumber(body[generationCalls[callName].count], '题数', 1, 20_000))
  }
  catch (error) {
    throw error instanceof Error && chineseCharacter.test(error.message) ? new InvalidRequest(error.message) : error
  }
}

/**
 * Adds the fields that a stored request lacks because the form got new settings later. Throws an error if the form
 * doesn't allow the stored settings.
 */
function addMissingFields(callName: GenerationCallName, body: RequestBody, role: Role): RequestBody {
  const form: MultiModeForm<any> = forms[generationCalls[callName].drill](role)
  try {
    const storedChoices = restoreFormChoices({ apiName: callName, apiParams: body } as V2GenParams)
    if (storedChoices === undefined)
      return body
    const choices = addMissingDefaultValues(form, validateObject(storedChoices))
    const invalidField = findInvalidFieldLabel(form, choices)
    if (invalidField)
      rejectRequest(`${invalidField}有误，请重新设置`)
    const { apiParams } = form.params(choices, createServiceModeSettings()) as V2GenParams
    return { ...apiParams, ...body }
  }
  catch (error) {
    throw error instanceof InvalidRequest ? error : new InvalidRequest('选项有误，请重新设置')
  }
}

type GenerationReply = Record<string, unknown>

/** Generates the questions that a student or teacher requested, and returns the reply of the service. */
export function createGenerationReply(callName: GenerationCallName, requestBody: RequestBody, role: Role = 'student'): GenerationReply {
  const body = addMissingFields(callName, requestBody, role)
  // Code 3 of the student's form means mixed questions (加减). In the teacher's form and the generators, this is code 4.
  const questions = generateQuestions(callName, role === 'student' && body.questionForm === 3 ? { ...body, questionForm: 4 } : body)
  // For grading levels, `questions` is an object. Its length isn't checked, because an exam has a fixed length.
  if (Array.isArray(questions) && questions.length !== Number(body[generationCalls[callName].count]))
    rejectRequest('没有足够的题目符合要求，请调整选项')
  return { [generationCalls[callName].reply]: questions, statistics: [] }
}

/** Larger question sets are generated in a worker thread, because they would block the service for other users. */
const maxQuestionsInMainThread = 200
const runInWorker = loadModuleInWorker<typeof import('./index')>(new URL(import.meta.url))

/** Returns the same reply as `createGenerationReply`, but generates large question sets in a worker thread. */
export function generateReplyWithoutBlocking(callName: GenerationCallName, requestBody: RequestBody, role: Role): GenerationReply | Promise<GenerationReply> {
  return Number(requestBody[generationCalls[callName].count]) > maxQuestionsInMainThread
    ? runInWorker('createGenerationReply', callName, requestBody, role)
    : createGenerationReply(callName, requestBody, role)
}
