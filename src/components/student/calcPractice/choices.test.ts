// @vitest-environment client
/**
 * Whatever a form offers about a drill can be seen or heard there, or changes how long it takes, or what is asked; and
 * nothing else does. What is followed by the drills of other editions only, to which stored tasks travel, is named here.
 */
import type { Component } from 'vue'
import type { CalcOptionsRow, ExerciseQa } from '@/config/exercise'
import type { ModeCfgParams } from '@/config/trainingModes'
import type { Form, OpenForm, Questions, Side, SingleForm } from '@/forms/form'
import { cloneDeep } from 'es-toolkit'
import { beforeEach, expect, it, vi } from 'vitest'
import { isV2 } from '@/config/exercise'
import { localModes } from '@/config/trainingModes'
import * as all from '@/forms'
import { askingForm, freshAsking } from '@/forms/asking'
import { configure } from '@/forms/configure'
import { edit, setAt, shown, valueAt } from '@/forms/form'
import { setups } from '@/forms/setups'
import { chooseAny, idle, others, states } from '@/testing/choices'
import { draw, stubPage } from '@/testing/page'
import { getExerciseQa } from '@/utils/questions/exercise'
import { emptyQa } from '@/utils/questions/streams'
import { drawFrom, pick, seeded } from '@/utils/random'
import { connectUser } from '@/utils/userSettings'

const spoken = vi.hoisted(() => [] as string[])
vi.mock('@/utils/audios', () => ({
  AudioCtrl: {
    getAC: () => ({
      async sound(what: string | string[], speed: number) {
        spoken.push(`${what} ${speed}`)
        await new Promise(resolve => setTimeout(resolve, typeof what === 'string' ? 0 : 600))
        return true
      },
      stopSound() {},
    }),
  },
}))
vi.mock('@/utils/notice', () => ({ settleComplaints() {} }))
// A painted field says nothing.
vi.mock('../disturb/DigitGrid.vue', () => ({ default: { data: () => ({ size: { columns: 23, rows: 10 } }), render: () => null } }))

const drills = import.meta.glob<Component>('./*/index.vue', { import: 'default', eager: true })

beforeEach(() => {
  stubPage()
  connectUser(() => ({ engine: 'xfyun', serviceRoot: '', user: { read_plus: 1, read_ten: 0 } }))
})

/** All that the drill shows and says until its first answer is asked for. */
async function courseOf(data: CalcOptionsRow['data'], qa: ExerciseQa) {
  vi.useFakeTimers()
  drawFrom(seeded(1))
  spoken.length = 0
  const { page, leave } = draw(drills[`./${data.calcType}/index.vue`]!, { data: { title: '', data, qa } })
  const course: string[] = []
  for (let second = 0; second < 50 && !/确定|提交/.test(page.textContent); second++) {
    await vi.advanceTimersByTimeAsync(1000)
    course.push(page.find('main')!.look)
  }
  leave()
  vi.useRealTimers()
  return [...course, ...spoken].join('\n')
}

const chain = { questions: [['12', '5', '1234']], answers: ['1251'], questions1: [['12', '5', '1234']], answers1: ['1251'] }
const asked = { chain, whole: { questions: [['12', 'x3']], answers: ['36'] }, factors: { questions: [['12', 'x3', 'x2']], answers: ['72'] }, any: chain }

/** The forms that an edition has. */
const editions: Record<Side, Form<any>[]> = {
  student: Object.values(setups).map(form => form(0, 'new')),
  teacher: [
    ...[all.plminusV2, all.formulasV2, all.multidrillV2, all.dividedrillV2, all.leveldrillV2, all.drawbead, all.dbz, all.dsjj].map(form => form('teacher') as Form<any>),
    ...[all.settopic, all.formulas, all.leveldrill, all.basic].map(form => form() as Form<any>),
  ],
}

/** Where a setting of the ways makes no difference here. */
const elsewhere: Record<string, (asking: ModeCfgParams, questions: Questions) => boolean> = {
  'listenHeartCal.columnRow': ({ mode, listenHeartCal }, { written }) => !listenHeartCal.isHideQuestion || !written.includes(mode),
  'lightningCal.duration': ({ lightningCal }) => lightningCal.disturb === 'roll',
  'lightningCal.imagestrokes': ({ lightningCal }) => lightningCal.showImage,
  'watchBeadCal.columnRow': (_, { kind }) => kind === 'chain',
}

const open = (['student', 'teacher'] as const).flatMap(side => editions[side].filter(form => form.questions).map(form => ({ side, title: form.title, form: form as OpenForm<any> })))

it.each(open)('offers a $side nothing about the way of asking that changes nothing: $title', async ({ side, form }) => {
  const seen = new Set<string>()
  for (const record of states(form, form.initial()).flatMap(record => states(form, record))) {
    const questions = form.questions(record)
    const kind = JSON.stringify({ ...questions, strokes: Math.min(questions.strokes, 2) })
    if (seen.has(kind))
      continue
    seen.add(kind)
    const ways = askingForm(questions, isV2(form.mode), side === 'teacher')
    for (const mode of questions.modes) {
      const asking = { ...freshAsking(form, record, side), mode }
      for (const state of states(ways, asking)) {
        const without = await idle(ways, state, asking => courseOf(configure(form, record, asking, 'practice', side), { ...emptyQa(), ...cloneDeep(asked[questions.kind]) }))
        expect(without.filter(at => !elsewhere[at]?.(state, questions)), `${mode} ${kind}`).toEqual([])
      }
    }
  }
}, 60_000)

it.each(open)('lets nothing act that a $side can\'t see: $title', ({ side, form }) => {
  drawFrom(seeded(3))
  /** What is left on the form after many choices, some of which have hidden others. */
  function leave(record: any) {
    const asking = freshAsking(form, form.initial(), side)
    for (let choice = 0; choice < 60; choice++) {
      const kind = form.questions(form.initial())
      asking.mode = pick(kind.modes)
      chooseAny(askingForm(pick([kind, form.questions(record)]), isV2(form.mode), side === 'teacher'), asking)
    }
    return asking
  }
  for (let round = 0; round < 100; round++) {
    const record = form.initial()
    for (let choice = 0; choice < 10; choice++)
      chooseAny(form, record)
    const questions = form.questions(record)
    const asking = { ...leave(record), mode: pick(questions.modes) }
    const other = { ...leave(record), mode: asking.mode }
    for (const { at } of shown(askingForm(questions, isV2(form.mode), side === 'teacher').fields, asking))
      setAt(other, at, valueAt(asking, at))
    expect(configure(form, record, other, 'practice', side), JSON.stringify(record)).toEqual(configure(form, record, asking, 'practice', side))
  }
})

/** Choices about a single drill that make no difference here. */
const travelling = ['plmin.frac.digits.digit1', 'plmin.frac.digits.digit2']

const own = (['student', 'teacher'] as const).flatMap(side => editions[side].filter(form => !form.questions).map(form => ({ side, title: form.title, form: form as SingleForm<any> })))

it.each(own)('offers a $side nothing about a drill that changes nothing: $title', async ({ form }) => {
  const questionsOf = (record: any) => {
    drawFrom(seeded(1))
    const data = configure(form, record, { ...localModes(), numberOfQuestion: 1 }, 'practice')
    try {
      return { data, qa: getExerciseQa(data) }
    }
    catch {}
  }
  const run = async (record: any) => {
    const made = questionsOf(record)
    return made ? JSON.stringify(made.qa) + await courseOf(made.data, made.qa) : ''
  }
  const record = form.initial()
  // A single number leaves little to be seen.
  for (const field of shown(form.fields, record).filter(({ kind }) => kind === 'number').slice(0, 3))
    edit(form, record, field.at, others(field, record)[0])
  for (const state of states(form, record).filter(questionsOf))
    expect((await idle(form, state, run)).filter(at => !travelling.includes(at) && !(at === 'tingshubozhu.graph' && !state.tingshubozhu.visibleGraph))).toEqual([])
}, 60_000)
