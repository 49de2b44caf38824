// @vitest-environment happy-dom
/**
 * Checks that every setting that a form shows has an effect on the drill, and that hidden settings have no effect. An
 * effect is a change in what the drill displays, speaks or asks, or in how long it takes.
 */
import type { Component } from 'vue'
import type { CalcOptionsRow, ExerciseQa } from '@/config/exercise'
import type { TrainingModeSettings } from '@/config/trainingModes'
import type { MultiModeForm, QuestionProperties, SingleDrillForm } from '@/forms/formTypes'
import type { Lifetime } from '@/utils/lifetime'
import { disableAutoUnmount, mount } from '@vue/test-utils'
import { cloneDeep } from 'es-toolkit'
import { expect, it, vi } from 'vitest'
import { isServiceMode } from '@/config/exercise'
import { createLocalModeSettings } from '@/config/trainingModes'
import { createDrillConfig } from '@/forms/drillConfig'
import { changeValue, getValueAt, getVisibleFields, setValueAt } from '@/forms/form'
import { createDefaultModeSettings, createTrainingModeForm } from '@/forms/trainingModeForm'
import { changeRandomField, createRecordForEachOption, findFieldsWithoutEffect, formsByRole, getOtherValues } from '@/testing/formChoices'
import { getExerciseQa } from '@/utils/questions/exercise'
import { createEmptyQuestionSet } from '@/utils/questions/questionSets'
import { createSeededRandom, pickRandom, setRandomSource } from '@/utils/random'

const spokenTexts = vi.hoisted(() => [] as string[])
vi.mock('@/utils/audios', () => ({
  AudioCtrl: {
    getAC: () => ({
      sound: (clipName: string) => spokenTexts.push(clipName),
      async speak(texts: string[], life: Lifetime, speechRate: number) {
        spokenTexts.push(`${texts} ${speechRate}`)
        await life.wait(600)
        return true
      },
      stopSound() {},
    }),
  },
}))
vi.mock('@/utils/notice', () => ({ closeWarnings() {} }))
// The real component draws on a canvas, which doesn't exist here.
vi.mock('../disturb/DigitGrid.vue', () => ({ default: { data: () => ({ size: { columns: 23, rows: 10 } }), render: () => null } }))

// This test unmounts each drill itself, because hundreds of drills would need too much memory.
disableAutoUnmount()

const drills = import.meta.glob<Component>('./*/index.vue', { import: 'default', eager: true })

/** Runs a drill until it asks for the first answer. Yields what it displays and speaks in each second. */
async function* runDrill(data: CalcOptionsRow['data'], qa: ExerciseQa): AsyncGenerator<string> {
  vi.useFakeTimers()
  setRandomSource(createSeededRandom(1))
  spokenTexts.length = 0
  const page = mount(drills[`./${data.calcType}/index.vue`]!, { props: { data: { title: '', data, qa } } })
  try {
    for (let second = 0; second < 50 && !/确定|提交/.test(page.element.textContent); second++) {
      await vi.advanceTimersByTimeAsync(1000)
      yield page.get('main').element.outerHTML + spokenTexts.splice(0)
    }
  }
  finally {
    page.unmount()
    vi.useRealTimers()
  }
}

const addSubtractQa = { questions: [['12', '5', '1234']], answers: ['1251'], questions1: [['12', '5', '1234']], answers1: ['1251'] }
const questionsByKind = { chain: addSubtractQa, whole: { questions: [['12', 'x3']], answers: ['36'] }, factors: { questions: [['12', 'x3', 'x2']], answers: ['72'] }, any: addSubtractQa }

/**
 * Mode settings that have no effect while the function returns true. The forms show them anyway, because other editions
 * open the same stored tasks, and there these settings have an effect.
 */
const settingsWithoutEffect: Record<string, (modeSettings: TrainingModeSettings, questions: QuestionProperties) => boolean> = {
  'listenHeartCal.columnRow': ({ mode, listenHeartCal }, { written }) => !listenHeartCal.isHideQuestion || !written.includes(mode),
  'lightningCal.duration': ({ lightningCal }) => lightningCal.disturb === 'roll',
  'lightningCal.imagestrokes': ({ lightningCal }) => lightningCal.showImage,
  'watchBeadCal.columnRow': (_, { kind }) => kind === 'chain',
}

const multiModeForms = (['student', 'teacher'] as const).flatMap(role => formsByRole[role].filter(form => form.questions).map(form => ({ role, title: form.title, form: form as MultiModeForm<any> })))

it.each(multiModeForms)('every training mode setting that the $role can change has an effect: $title', async ({ role, form }) => {
  const testedKinds = new Set<string>()
  for (const record of createRecordForEachOption(form, form.createRecord()).flatMap(record => createRecordForEachOption(form, record))) {
    const questions = form.questions(record)
    const questionsKind = JSON.stringify({ ...questions, strokes: Math.min(questions.strokes, 2) })
    if (testedKinds.has(questionsKind))
      continue
    testedKinds.add(questionsKind)
    const modeForm = createTrainingModeForm(questions, isServiceMode(form.mode), role === 'teacher')
    for (const mode of questions.modes) {
      const defaultSettings = { ...createDefaultModeSettings(form, record, role), mode }
      for (const modeSettings of createRecordForEachOption(modeForm, defaultSettings)) {
        const pathsWithoutEffect = await findFieldsWithoutEffect(modeForm, modeSettings, changedSettings => runDrill(createDrillConfig(form, record, changedSettings, 'practice', role), { ...createEmptyQuestionSet(), ...cloneDeep(questionsByKind[questions.kind]) }))
        expect(pathsWithoutEffect.filter(path => !settingsWithoutEffect[path]?.(modeSettings, questions)), `settings without effect must be hidden with \`when\`: ${JSON.stringify(modeSettings)} ${questionsKind}`).toEqual([])
      }
    }
  }
}, 60_000)

it.each(multiModeForms)('training mode settings that the $role can\'t see have no effect: $title', ({ role, form }) => {
  setRandomSource(createSeededRandom(3))
  /** Makes 60 random choices. Some of them hide other settings, which keep their last values. */
  function createRandomSettings(record: any) {
    const defaultRecord = form.createRecord()
    const modeSettings = createDefaultModeSettings(form, defaultRecord, role)
    const defaultQuestions = form.questions(defaultRecord)
    const modeForms = [defaultQuestions, form.questions(record)].map(questions => createTrainingModeForm(questions, isServiceMode(form.mode), role === 'teacher'))
    for (let choice = 0; choice < 60; choice++) {
      modeSettings.mode = pickRandom(defaultQuestions.modes)
      changeRandomField(pickRandom(modeForms), modeSettings)
    }
    return modeSettings
  }
  for (let round = 0; round < 100; round++) {
    const record = form.createRecord()
    for (let choice = 0; choice < 10; choice++)
      changeRandomField(form, record)
    const questions = form.questions(record)
    const modeSettings = { ...createRandomSettings(record), mode: pickRandom(questions.modes) }
    const otherSettings = { ...createRandomSettings(record), mode: modeSettings.mode }
    // Make all visible settings equal, so that only hidden settings differ.
    for (const { path } of getVisibleFields(createTrainingModeForm(questions, isServiceMode(form.mode), role === 'teacher').fields, modeSettings))
      setValueAt(otherSettings, path, getValueAt(modeSettings, path))
    expect(createDrillConfig(form, record, otherSettings, 'practice', role), JSON.stringify(record)).toEqual(createDrillConfig(form, record, modeSettings, 'practice', role))
  }
})

/** Settings of single drills that have an effect only in other editions. */
const drillSettingsWithoutEffect = ['plmin.frac.digits.digit1', 'plmin.frac.digits.digit2']

const singleDrillForms = (['student', 'teacher'] as const).flatMap(role => formsByRole[role].filter(form => !form.questions).map(form => ({ role, title: form.title, form: form as SingleDrillForm<any> })))

it.each(singleDrillForms)('every drill setting that the $role can change has an effect: $title', async ({ form }) => {
  const generateQuestions = (record: any) => {
    setRandomSource(createSeededRandom(1))
    const data = createDrillConfig(form, record, { ...createLocalModeSettings(), numberOfQuestion: 1 }, 'practice')
    try {
      return { data, qa: getExerciseQa(data) }
    }
    catch {}
  }
  async function* generateQuestionsAndRunDrill(record: any) {
    const drill = generateQuestions(record)
    if (!drill)
      return
    yield JSON.stringify(drill.qa)
    yield* runDrill(drill.data, drill.qa)
  }
  const record = form.createRecord()
  // Increase the first numbers of the form, because a question with a single digit hides the effect of some settings.
  for (const field of getVisibleFields(form.fields, record).filter(({ kind }) => kind === 'number').slice(0, 3))
    changeValue(form, record, field.path, getOtherValues(field, record)[0])
  for (const state of createRecordForEachOption(form, record).filter(generateQuestions))
    expect((await findFieldsWithoutEffect(form, state, generateQuestionsAndRunDrill)).filter(path => !drillSettingsWithoutEffect.includes(path) && !(path === 'tingshubozhu.graph' && !state.tingshubozhu.visibleGraph))).toEqual([])
}, 60_000)
