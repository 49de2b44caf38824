/** Whatever a form can ask is answered, and nothing else is. */
import type { FamilyParams } from '@/config/dataConfig/served'
import type { GenerationCall } from '@/config/service'
import type { OpenForm } from '@/forms/form'
import { omit } from 'es-toolkit'
import { beforeEach, expect, it } from 'vitest'
import { generationCalls } from '@/config/service'
import { serviceModes } from '@/config/trainingModes'
import { dividedrillV2, formulasV2, leveldrillV2, multidrillV2, plminusV2 } from '@/forms'
import { edit, shown } from '@/forms/form'
import { chooseAny, idle, offered, others, states } from '@/testing/choices'
import { drawFrom, randomInt, seeded } from '@/utils/random'
import { Refusal } from '../check'
import { generate } from './index'

beforeEach(() => drawFrom(seeded(9)))

it.each([plminusV2, multidrillV2, dividedrillV2])('makes questions for every family that a teacher is offered: %#', (makeForm) => {
  const form = makeForm('teacher') as OpenForm<any>
  for (const family of offered(form, form.initial(), 'calc')) {
    const record = form.initial()
    edit(form, record, 'calc', family)
    // Some begin without any number.
    for (const { at } of shown(form.fields, record).filter(({ at }) => at.endsWith('digits.digit2')))
      edit(form, record, at, 2)
    const { apiName, apiParams } = form.params(record, { ...serviceModes(), numberOfQuestion: 10 }) as FamilyParams
    expect(generate(apiName, JSON.parse(JSON.stringify(apiParams)), 'teacher'), `${family}`).toBeTruthy()
  }
})

it.each((['student', 'teacher'] as const).flatMap(side => [plminusV2, multidrillV2, dividedrillV2, leveldrillV2].map(makeForm => ({ side, form: makeForm(side) as OpenForm<any> }))))('makes questions of whatever a $side can choose, or says at once why not: $form.title', ({ side, form }) => {
  for (let round = 0; round < 300; round++) {
    const record = form.initial()
    for (let choices = randomInt(1, 12); choices > 0; choices--)
      chooseAny(form, record)
    const { apiName, apiParams } = form.params(record, { ...serviceModes(), numberOfQuestion: 3 }) as FamilyParams
    if (!form.refusal!(record) && form.mode !== 'leveldrillV2')
      expect(() => generate(apiName, apiParams, side), JSON.stringify(apiParams)).not.toThrow()
  }
})

it.each([plminusV2, multidrillV2, dividedrillV2].flatMap(makeForm => (['student', 'teacher'] as const).map(side => ({ side, form: makeForm(side) as OpenForm<any> }))))('makes other questions for every other choice of a $side: $form.title', async ({ side, form }) => {
  const make = (record: any) => {
    drawFrom(seeded(3))
    const { apiName, apiParams } = form.params(record, { ...serviceModes(), numberOfQuestion: 10 }) as FamilyParams
    return JSON.stringify(generate(apiName, apiParams, side))
  }
  const makeOr = (record: any) => form.refusal!(record) ?? make(record)
  for (const family of offered(form, form.initial(), 'calc')) {
    const record = form.initial()
    edit(form, record, 'calc', family)
    for (const field of shown(form.fields, record).filter(({ kind }) => kind === 'number').slice(0, 3))
      edit(form, record, field.at, others(field, record)[0])
    const everywhere = (await Promise.all(states(form, record).filter(state => state.calc === family && !form.refusal!(state)).map(state => idle(form, state, makeOr))))
    expect(everywhere.reduce((idle, more) => idle.filter(field => more.includes(field))), `${family}`).toEqual([])
  }
})

it.each((['student', 'teacher'] as const).flatMap(side => [plminusV2, formulasV2, multidrillV2, dividedrillV2].map(makeForm => ({ side, form: makeForm(side) as OpenForm<any> }))))('asks a task of a $side that was stored before a choice was there: $form.title', ({ side, form }) => {
  const families = shown(form.fields, form.initial()).some(({ at }) => at === 'calc') ? offered(form, form.initial(), 'calc') : [undefined]
  for (const family of families) {
    const record = form.initial()
    if (family)
      edit(form, record, 'calc', family)
    for (const { at } of shown(form.fields, record).filter(({ at }) => at.endsWith('digits.digit2')))
      edit(form, record, at, 2)
    const { apiName, apiParams } = form.params(record, { ...serviceModes(), numberOfQuestion: 3 }) as FamilyParams
    const make = (body: object) => {
      drawFrom(seeded(3))
      return generate(apiName, JSON.parse(JSON.stringify(body)), side)
    }
    // Those by which the form is known again.
    const needed = ['number', 'totalCount', 'question_count', 'params', 'tags', 'order', 'formulaType']
    const asked = form.refusal?.(record) ? [] : Object.keys(apiParams).filter(field => !needed.includes(field))
    for (const field of asked)
      expect(make(omit(apiParams, [field])), `${family} ${field}`).toEqual(make(apiParams))
  }
})

it('refuses a record that no form could have made, and reads a kind as the edition that asks means it', () => {
  const ask = (side: 'student' | 'teacher', changes: object) => {
    const form = plminusV2(side)
    const record = { ...form.initial(), calc: '扩位提速' }
    Object.assign(record.extendDigit, { option: 4, mode: 3, array: ['30', '5', '4'], type: 2, loop: 1 }, changes)
    const { apiName, apiParams } = form.params(record, { ...serviceModes(), numberOfQuestion: 20 }) as any
    return generate(apiName, apiParams, side).process as { list: string[] }[]
  }
  expect(() => generate('comprehensiveApi', { number: 5, params: [] })).toThrow(Refusal)
  expect(() => ask('student', { loop: 51 })).toThrow('循环有误，请重新设置')
  expect(() => ask('student', { mode: 4 })).toThrow('题型有误，请重新设置')
  expect(new Set(ask('teacher', {}).map(({ list }) => list.join(' ')))).toEqual(new Set(['30 -5 -4']))
  expect(new Set(ask('student', {}).map(({ list }) => list.join(' '))).size).toBeGreaterThan(1)
})

/** Nothing of these may crash the service, keep it busy, or be answered. */
const wrong = [undefined, null, -1, 0.5, 1e9, '很多', Number.NaN, {}, [], [-1], [1e9], [null], [{}]]

it.each(Object.keys(generationCalls) as GenerationCall[])('%s refuses what cannot be asked', (name) => {
  expect(() => generate(name, {})).toThrow(Refusal)
  for (const value of wrong) {
    const body = new Proxy({ number: 5, totalCount: 5, question_count: 5, params: undefined } as Record<string, unknown>, { get: (target, field) => field in target ? target[field as string] : value })
    expect(() => generate(name, body), String(value)).toThrow(Refusal)
  }
})
