/** Tests that every valid request for questions is answered, and that every other request is rejected. */
import type { QuestionTypeParams } from '@/config/dataConfig/serviceDrillParams'
import type { GenerationCallName } from '@/config/service'
import type { MultiModeForm } from '@/forms/formTypes'
import { omit } from 'es-toolkit'
import { beforeEach, expect, it } from 'vitest'
import { generationCalls } from '@/config/service'
import { createServiceModeSettings } from '@/config/trainingModes'
import { dividedrillV2, formulasV2, leveldrillV2, multidrillV2, plminusV2 } from '@/forms'
import { changeValue, getVisibleFields } from '@/forms/form'
import { changeRandomField, createRecordForEachOption, findFieldsWithoutEffect, getOptionValues, getOtherValues } from '@/testing/formChoices'
import { createSeededRandom, randomInt, setRandomSource } from '@/utils/random'
import { InvalidRequest } from '../validation'
import { createGenerationReply, generateReplyWithoutBlocking } from './index'

beforeEach(() => setRandomSource(createSeededRandom(9)))

it.each([plminusV2, multidrillV2, dividedrillV2])('generates questions for every question type that a teacher can choose: %#', (createForm) => {
  const form = createForm('teacher') as MultiModeForm<any>
  for (const questionType of getOptionValues(form, form.createRecord(), 'calc')) {
    const record = form.createRecord()
    changeValue(form, record, 'calc', questionType)
    // Some question types have no operands by default.
    for (const { path } of getVisibleFields(form.fields, record).filter(({ path }) => path.endsWith('digits.digit2')))
      changeValue(form, record, path, 2)
    const { apiName, apiParams } = form.params(record, { ...createServiceModeSettings(), numberOfQuestion: 10 }) as QuestionTypeParams
    expect(createGenerationReply(apiName, JSON.parse(JSON.stringify(apiParams)), 'teacher'), `${questionType}`).toBeTruthy()
  }
})

it.each((['student', 'teacher'] as const).flatMap(side => [plminusV2, multidrillV2, dividedrillV2, leveldrillV2].map(createForm => ({ side, form: createForm(side) as MultiModeForm<any> }))))('generates questions for every choice of a $side that the form accepts: $form.title', ({ side: role, form }) => {
  for (let round = 0; round < 300; round++) {
    const record = form.createRecord()
    for (let remainingChoices = randomInt(1, 12); remainingChoices > 0; remainingChoices--)
      changeRandomField(form, record)
    const { apiName, apiParams } = form.params(record, { ...createServiceModeSettings(), numberOfQuestion: 3 }) as QuestionTypeParams
    if (!form.findError!(record) && form.mode !== 'leveldrillV2')
      expect(() => createGenerationReply(apiName, apiParams, role), JSON.stringify(apiParams)).not.toThrow()
  }
})

it.each([plminusV2, multidrillV2, dividedrillV2].flatMap(createForm => (['student', 'teacher'] as const).map(side => ({ side, form: createForm(side) as MultiModeForm<any> }))))('every field that a $side can change has an effect on the questions: $form.title', async ({ side: role, form }) => {
  const generateText = (record: any) => {
    setRandomSource(createSeededRandom(3))
    const { apiName, apiParams } = form.params(record, { ...createServiceModeSettings(), numberOfQuestion: 10 }) as QuestionTypeParams
    return JSON.stringify(createGenerationReply(apiName, apiParams, role))
  }
  const getErrorOrQuestions = (record: any) => [form.findError!(record) ?? generateText(record)]
  for (const questionType of getOptionValues(form, form.createRecord(), 'calc')) {
    const record = form.createRecord()
    changeValue(form, record, 'calc', questionType)
    for (const field of getVisibleFields(form.fields, record).filter(({ kind }) => kind === 'number').slice(0, 3))
      changeValue(form, record, field.path, getOtherValues(field, record)[0])
    const fieldsWithoutEffect = (await Promise.all(createRecordForEachOption(form, record).filter(state => state.calc === questionType && !form.findError!(state)).map(state => findFieldsWithoutEffect(form, state, getErrorOrQuestions))))
    expect(fieldsWithoutEffect.reduce((inAllStates, inThisState) => inAllStates.filter(field => inThisState.includes(field))), `${questionType}`).toEqual([])
  }
})

it.each((['student', 'teacher'] as const).flatMap(side => [plminusV2, formulasV2, multidrillV2, dividedrillV2].map(createForm => ({ side, form: createForm(side) as MultiModeForm<any> }))))('an old task of a $side, stored without a field that was added later, gets the same questions as with the default value: $form.title', ({ side: role, form }) => {
  const questionTypes = getVisibleFields(form.fields, form.createRecord()).some(({ path }) => path === 'calc') ? getOptionValues(form, form.createRecord(), 'calc') : [undefined]
  for (const questionType of questionTypes) {
    const record = form.createRecord()
    if (questionType)
      changeValue(form, record, 'calc', questionType)
    for (const { path } of getVisibleFields(form.fields, record).filter(({ path }) => path.endsWith('digits.digit2')))
      changeValue(form, record, path, 2)
    const { apiName, apiParams } = form.params(record, { ...createServiceModeSettings(), numberOfQuestion: 3 }) as QuestionTypeParams
    const generateWithSeed = (body: object) => {
      setRandomSource(createSeededRandom(3))
      return createGenerationReply(apiName, JSON.parse(JSON.stringify(body)), role)
    }
    // A request always has these fields: the number of questions, and the fields from which the form is restored.
    const requiredFields = ['number', 'totalCount', 'question_count', 'params', 'tags', 'order', 'formulaType']
    const optionalFields = form.findError?.(record) ? [] : Object.keys(apiParams).filter(field => !requiredFields.includes(field))
    for (const field of optionalFields)
      expect(generateWithSeed(omit(apiParams, [field])), `${questionType} ${field}`).toEqual(generateWithSeed(apiParams))
  }
})

it('rejects choices that the form does not offer, and code 3 means mixed questions for students but only subtractions for teachers', () => {
  const generateLoopQuestions = (role: 'student' | 'teacher', changes: object) => {
    const form = plminusV2(role)
    const record = { ...form.createRecord(), calc: '扩位提速' }
    Object.assign(record.extendDigit, { option: 4, mode: 3, array: ['30', '5', '4'], type: 2, loop: 1 }, changes)
    const { apiName, apiParams } = form.params(record, { ...createServiceModeSettings(), numberOfQuestion: 20 }) as any
    return (generateReplyWithoutBlocking(apiName, apiParams, role) as any).process as { list: string[] }[]
  }
  expect(() => createGenerationReply('comprehensiveApi', { number: 5, params: [] })).toThrow(InvalidRequest)
  expect(() => generateLoopQuestions('student', { loop: 51 })).toThrow('循环有误，请重新设置')
  expect(() => generateLoopQuestions('student', { mode: 4 })).toThrow('题型有误，请重新设置')
  expect(new Set(generateLoopQuestions('teacher', {}).map(({ list }) => list.join(' ')))).toEqual(new Set(['30 -5 -4']))
  expect(new Set(generateLoopQuestions('student', {}).map(({ list }) => list.join(' '))).size).toBeGreaterThan(1)
})

/** The service must reject these values. They must not crash it or keep it busy. */
const invalidValues = [undefined, null, -1, 0.5, 1e9, '很多', Number.NaN, {}, [], [-1], [1e9], [null], [{}]]

it.each(Object.keys(generationCalls) as GenerationCallName[])('%s rejects a request with invalid values', (callName) => {
  expect(() => createGenerationReply(callName, {})).toThrow(InvalidRequest)
  for (const invalidValue of invalidValues) {
    const body = new Proxy({ number: 5, totalCount: 5, question_count: 5, params: undefined } as Record<string, unknown>, { get: (target, field) => field in target ? target[field as string] : invalidValue })
    expect(() => createGenerationReply(callName, body), String(invalidValue)).toThrow(InvalidRequest)
  }
})
