// @vitest-environment client
/**
 * Checks that every setting that a form shows has an effect on the drill, and that hidden settings have no effect. An
 * effect is a change in what the drill displays, speaks or asks, or in how long it takes.
 */
import type { Component } from 'vue'
import type { CalcOptionsRow, ExerciseQa } from '@/config/exercise'
import type { ModeCfgParams } from '@/config/trainingModes'
import type { Form, OpenForm, Questions, Side, SingleForm } from '@/forms/form'
import { cloneDeep } from 'es-toolkit'
import { beforeEach, expect, it, vi } from 'vitest'
import { isV2 } from '@/config/exercise'
import { localModes } from '@/config/trainingModes'
import * as forms from '@/forms'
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

const spokenTexts = vi.hoisted(() => [] as string[])
vi.mock('@/utils/audios', () => ({
  AudioCtrl: {
    getAC: () => ({
      async sound(clipNameOrTexts: string | string[], speechRate: number) {
        spokenTexts.push(`${clipNameOrTexts} ${speechRate}`)
        await new Promise(resolve => setTimeout(resolve, typeof clipNameOrTexts === 'string' ? 0 : 600))
        return true
      },
      stopSound() {},
    }),
  },
}))
vi.mock('@/utils/notice', () => ({ settleComplaints() {} }))
// The real component draws on a canvas, which doesn't exist here.
vi.mock('../disturb/DigitGrid.vue', () => ({ default: { data: () => ({ size: { columns: 23, rows: 10 } }), render: () => null } }))

const drills = import.meta.glob<Component>('./*/index.vue', { import: 'default', eager: true })

beforeEach(() => {
  stubPage()
  connectUser(() => ({ engine: 'xfyun', serviceRoot: '', user: { read_plus: 1, read_ten: 0 } }))
})

/** Runs a drill until it asks for the first answer. Returns everything that it has displayed and spoken. */
async function recordDrill(data: CalcOptionsRow['data'], qa: ExerciseQa) {
  vi.useFakeTimers()
  drawFrom(seeded(1))
  spokenTexts.length = 0
  const { page, leave } = draw(drills[`./${data.calcType}/index.vue`]!, { data: { title: '', data, qa } })
  const displayedPages: string[] = []
  for (let second = 0; second < 50 && !/确定|提交/.test(page.textContent); second++) {
    await vi.advanceTimersByTimeAsync(1000)
    displayedPages.push(page.find('main')!.look)
  }
  leave()
  vi.useRealTimers()
  return [...displayedPages, ...spokenTexts].join('\n')
}

const chainQa = { questions: [['12', '5', '1234']], answers: ['1251'], questions1: [['12', '5', '1234']], answers1: ['1251'] }
const questionsByKind = { chain: chainQa, whole: { questions: [['12', 'x3']], answers: ['36'] }, factors: { questions: [['12', 'x3', 'x2']], answers: ['72'] }, any: chainQa }

const formsByRole: Record<Side, Form<any>[]> = {
  student: Object.values(setups).map(form => form(0, 'new')),
  teacher: [
    ...[forms.plminusV2, forms.formulasV2, forms.multidrillV2, forms.dividedrillV2, forms.leveldrillV2, forms.drawbead, forms.dbz, forms.dsjj].map(form => form('teacher') as Form<any>),
    ...[forms.settopic, forms.formulas, forms.leveldrill, forms.basic].map(form => form() as Form<any>),
  ],
}

/**
 * Mode settings that have no effect while the function returns true. The forms show them anyway, because other editions
 * open the same stored tasks, and there these settings have an effect.
 */
const settingsWithoutEffect: Record<string, (modeSettings: ModeCfgParams, questions: Questions) => boolean> = {
  'listenHeartCal.columnRow': ({ mode, listenHeartCal }, { written }) => !listenHeartCal.isHideQuestion || !written.includes(mode),
  'lightningCal.duration': ({ lightningCal }) => lightningCal.disturb === 'roll',
  'lightningCal.imagestrokes': ({ lightningCal }) => lightningCal.showImage,
  'watchBeadCal.columnRow': (_, { kind }) => kind === 'chain',
}

const multiModeForms = (['student', 'teacher'] as const).flatMap(side => formsByRole[side].filter(form => form.questions).map(form => ({ side, title: form.title, form: form as OpenForm<any> })))

it.each(multiModeForms)('every training mode setting that the $side can change has an effect: $title', async ({ side, form }) => {
  const testedKinds = new Set<string>()
  for (const record of states(form, form.initial()).flatMap(record => states(form, record))) {
    const questions = form.questions(record)
    const questionsKind = JSON.stringify({ ...questions, strokes: Math.min(questions.strokes, 2) })
    if (testedKinds.has(questionsKind))
      continue
    testedKinds.add(questionsKind)
    const modeForm = askingForm(questions, isV2(form.mode), side === 'teacher')
    for (const mode of questions.modes) {
      const defaultSettings = { ...freshAsking(form, record, side), mode }
      for (const modeSettings of states(modeForm, defaultSettings)) {
        const pathsWithoutEffect = await idle(modeForm, modeSettings, changedSettings => recordDrill(configure(form, record, changedSettings, 'practice', side), { ...emptyQa(), ...cloneDeep(questionsByKind[questions.kind]) }))
        expect(pathsWithoutEffect.filter(path => !settingsWithoutEffect[path]?.(modeSettings, questions)), `${mode} ${questionsKind}`).toEqual([])
      }
    }
  }
}, 60_000)

it.each(multiModeForms)('training mode settings that the $side can\'t see have no effect: $title', ({ side, form }) => {
  drawFrom(seeded(3))
  /** Makes 60 random choices. Some of them hide other settings, which keep their last values. */
  function createRandomSettings(record: any) {
    const modeSettings = freshAsking(form, form.initial(), side)
    for (let choice = 0; choice < 60; choice++) {
      const defaultQuestions = form.questions(form.initial())
      modeSettings.mode = pick(defaultQuestions.modes)
      chooseAny(askingForm(pick([defaultQuestions, form.questions(record)]), isV2(form.mode), side === 'teacher'), modeSettings)
    }
    return modeSettings
  }
  for (let round = 0; round < 100; round++) {
    const record = form.initial()
    for (let choice = 0; choice < 10; choice++)
      chooseAny(form, record)
    const questions = form.questions(record)
    const modeSettings = { ...createRandomSettings(record), mode: pick(questions.modes) }
    const otherSettings = { ...createRandomSettings(record), mode: modeSettings.mode }
    // Make all visible settings equal, so that only hidden settings differ.
    for (const { at: path } of shown(askingForm(questions, isV2(form.mode), side === 'teacher').fields, modeSettings))
      setAt(otherSettings, path, valueAt(modeSettings, path))
    expect(configure(form, record, otherSettings, 'practice', side), JSON.stringify(record)).toEqual(configure(form, record, modeSettings, 'practice', side))
  }
})

/** Settings of single drills that have an effect only in other editions. */
const drillSettingsWithoutEffect = ['plmin.frac.digits.digit1', 'plmin.frac.digits.digit2']

const singleDrillForms = (['student', 'teacher'] as const).flatMap(side => formsByRole[side].filter(form => !form.questions).map(form => ({ side, title: form.title, form: form as SingleForm<any> })))

it.each(singleDrillForms)('every drill setting that the $side can change has an effect: $title', async ({ form }) => {
  const generateQuestions = (record: any) => {
    drawFrom(seeded(1))
    const data = configure(form, record, { ...localModes(), numberOfQuestion: 1 }, 'practice')
    try {
      return { data, qa: getExerciseQa(data) }
    }
    catch {}
  }
  const generateAndRecord = async (record: any) => {
    const drill = generateQuestions(record)
    return drill ? JSON.stringify(drill.qa) + await recordDrill(drill.data, drill.qa) : ''
  }
  const record = form.initial()
  // Increase the first numbers of the form, because a question with a single digit hides the effect of some settings.
  for (const field of shown(form.fields, record).filter(({ kind }) => kind === 'number').slice(0, 3))
    edit(form, record, field.at, others(field, record)[0])
  for (const state of states(form, record).filter(generateQuestions))
    expect((await idle(form, state, generateAndRecord)).filter(path => !drillSettingsWithoutEffect.includes(path) && !(path === 'tingshubozhu.graph' && !state.tingshubozhu.visibleGraph))).toEqual([])
}, 60_000)
