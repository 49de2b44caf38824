// @vitest-environment happy-dom
/**
 * Checks that the expected answer is correct for the question that the child sees or hears, and that the result screen
 * shows the same question. One test asks a few questions in all training modes. In these questions, a missing digit or
 * sign would change the answer. The other test fills in every form randomly. `JUDGED=50` repeats this test 50 times.
 */
import type { Component } from 'vue'
import type { CalcCfg, CalcOptionsRow, ExerciseQa, QaInfo } from '@/config/exercise'
import type { GenerationCallName } from '@/config/service'
import type { TrainingMode, TrainingModeSettings } from '@/config/trainingModes'
import type { Form, Role } from '@/forms/formTypes'
import type { Lifetime } from '@/utils/lifetime'
import { disableAutoUnmount, mount } from '@vue/test-utils'
import { cloneDeep } from 'es-toolkit'
import { expect, it, vi } from 'vitest'
import { hasServiceQuestions, isServiceMode } from '@/config/exercise'
import { generationCalls } from '@/config/service'
import { trainingModes } from '@/config/trainingModes'
import * as forms from '@/forms'
import { createDrillConfig } from '@/forms/drillConfig'
import { changeValue, getValueAt, getVisibleFields } from '@/forms/form'
import { createDefaultModeSettings, createTrainingModeForm, limitOperandsShownAsBeads } from '@/forms/trainingModeForm'
import { changeRandomField, createRecordForEachOption, formsByRole } from '@/testing/formChoices'
import { calculateFromLeftToRight, getText, isCorrectAnswer, joinOperands, joinStaggeredRows, normalizeQuestion, parseSpokenOperand, readAbacusNumber, readDisplayedEquation } from '@/testing/readQuestions'
import { toPlainNumberText } from '@/utils/decimal'
import { countAnswers } from '@/utils/practice/judge'
import { countExpectedAnswers } from '@/utils/practice/questionStreams'
import { summarizeResults } from '@/utils/practice/summary'
import { getDrillName } from '@/utils/questions/displayNames'
import { getExerciseQa } from '@/utils/questions/exercise'
import { generateV2 } from '@/utils/questions/v2'
import { randomFraction as chance, createSeededRandom, pickRandom, randomInt, setRandomSource } from '@/utils/random'
import { createGenerationReply } from '../../../../service/generation'
import ResultMain from '../practice/ResultMain.vue'

const roundCount = Number(process.env.JUDGED ?? 1)

const spokenTexts = vi.hoisted(() => [] as string[])
vi.mock('@/utils/audios', () => ({
  AudioCtrl: {
    getAC: () => ({
      sound() {},
      async speak(texts: string[], life: Lifetime) {
        spokenTexts.push(texts.join(''))
        await life.wait(500)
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

interface DisplayedQuestion {
  /** The question as one line of text, if the whole question was displayed at once. */
  whole?: string
  /** Direction in which the question scrolled: "column" or "row". */
  motion?: string
  /** Operands that were displayed one by one. Two lists, because some drills ask two questions at the same time. */
  numbers: string[][]
  /** Numbers that were displayed as beads. Also two lists. */
  beads: string[][]
}

/** Runs a drill with a single question. Returns what was displayed before the drill asked for the answer. */
async function recordQuestion(row: CalcOptionsRow): Promise<DisplayedQuestion> {
  vi.useFakeTimers()
  spokenTexts.length = 0
  const { calcType } = row.data
  const page = mount(drills[`./${calcType}/index.vue`]!, { props: { data: row } })
  const displayed: DisplayedQuestion = { numbers: [[], []], beads: [[], []] }
  const startTime = Date.now()
  const lastTexts = new Map<Element, string>()
  /** Returns a function that adds the number in an element to the list of its question, if the number is new. */
  const createRecorder = (lists: string[][], readNumber: (element: Element) => string) => (element: Element | null, streamIndex: number) => {
    const text = element ? readNumber(element) : ''
    if (/\d/.test(text) && lastTexts.get(element!) !== text)
      lists[streamIndex]!.push(text)
    lastTexts.set(element!, text)
  }
  for (;;) {
    const main = page.get('main').element
    const isAnswerRequested = /确定|提交/.test(main.textContent)
    const wholeQuestion = main.querySelector('.fittedBox:is(.multiDivis, .equation)')
    if (wholeQuestion) {
      displayed.whole = readDisplayedEquation(wholeQuestion)
      displayed.motion = ['column', 'row'].find(direction => wholeQuestion.classList.contains(direction))
      displayed.beads[0] = Array.from(wholeQuestion.querySelectorAll('.abacus'), readAbacusNumber)
    }
    else if (calcType === 'drawbead') {
      displayed.numbers[0] = Array.from(main.querySelectorAll('.row > p'), getText)
    }
    else if (!isAnswerRequested) {
      const scrollingRows = [...main.querySelectorAll('.cells:has(.plus, .minus)')]
      if (scrollingRows.length)
        displayed.numbers[0] = scrollingRows.map(row => (row.querySelector('.minus') ? '-' : '') + Array.from(row.querySelectorAll('.plus, .minus'), getText).join(''))
      const bothQuestions = [...main.querySelectorAll('.pair > div')]
      const streams = bothQuestions.length ? bothQuestions : [main]
      if (!/第/.test(getText(main)) && !scrollingRows.length)
        streams.map(stream => stream.querySelector(':is(.fittedBox, .run, .way > p):not(:has(.abacus))')).forEach(createRecorder(displayed.numbers, getText))
      streams.map(stream => stream.querySelector('.abacus')).forEach(createRecorder(displayed.beads, readAbacusNumber))
    }
    if (isAnswerRequested)
      break
    expect(Date.now() - startTime, `${calcType} didn't ask for an answer within an hour`).toBeLessThan(3_600_000)
    await vi.advanceTimersToNextTimerAsync()
    // Run all other timers that end at the same time.
    await vi.advanceTimersByTimeAsync(0)
  }
  page.unmount()
  vi.useRealTimers()
  return displayed
}

const callNames = Object.fromEntries(Object.entries(generationCalls).map(([name, { path }]) => [path, name as GenerationCallName]))
/** Generates questions with the code of the local service. Copies all data as JSON, like a real request. */
async function postToLocalService(path: string, body: object) {
  return JSON.parse(JSON.stringify(createGenerationReply(callNames[path]!, JSON.parse(JSON.stringify(body)))))
}

interface GeneratedDrill {
  /** A drill with one question. */
  row: CalcOptionsRow
  /** The training mode settings that the form shows, by name, such as `speechspeed`. */
  settings: Record<string, unknown>
}

/**
 * Makes random choices in a form, as a user could, and generates a question. Returns undefined if no question can be
 * generated, or if it is too long for this test.
 */
async function generateRandomDrill(form: Form<any>, role: Role, [previousRecord, record]: any[], mode?: TrainingMode): Promise<GeneratedDrill | undefined> {
  const modeSettings = createDefaultModeSettings(form, previousRecord, role)
  const createModeForm = (formRecord = record) => createTrainingModeForm(form.questions!(formRecord), isServiceMode(form.mode), role === 'teacher')
  // Simulate a form that the user has already used for other questions.
  for (let choice = form.questions ? randomInt(0, 8) : 0; choice; choice--) {
    modeSettings.mode = mode ?? modeSettings.mode
    changeRandomField(createModeForm(previousRecord), modeSettings)
  }
  form.adaptModeSettings?.(modeSettings, record, 'calc')
  for (let choice = randomInt(4, 16); choice; choice--) {
    if (form.questions)
      modeSettings.mode = choice > 4 || !mode ? pickRandom(form.questions(record).modes) : mode
    if (form.questions && (choice <= 4 || chance() < 0.4)) {
      changeRandomField(createModeForm(), modeSettings)
      continue
    }
    const changedPath = changeRandomField(form, record)
    form.adaptModeSettings?.(modeSettings, record, changedPath)
    if (form.questions)
      limitOperandsShownAsBeads(modeSettings, form.questions(record))
  }
  if (form.findError?.(record) || (mode && !form.questions!(record).modes.includes(mode)))
    return
  const drill = await generateDrill(form, role, record, modeSettings).catch(() => undefined)
  return drill && drill.row.qa.questions[0]!.length <= 30 ? drill : undefined
}

/** Generates a drill with one question from the choices in a form. */
async function generateDrill(form: Form<any>, role: Role, record: any, modeSettings: TrainingModeSettings): Promise<GeneratedDrill> {
  const data = createDrillConfig(form, record, { ...modeSettings, numberOfQuestion: 3 }, 'practice', role)
  const fields = form.questions ? getVisibleFields(createTrainingModeForm(form.questions(record), isServiceMode(form.mode), role === 'teacher').fields, modeSettings) : []
  const qa = hasServiceQuestions(data) ? await generateV2(data, postToLocalService) : getExerciseQa(data)
  return {
    row: { title: '', data, qa: selectQuestion(qa, randomInt(0, qa.questions.length - 1)) },
    settings: Object.fromEntries(fields.map(({ path }) => [path.split('.')[1], getValueAt(modeSettings, path)])),
  }
}

function selectQuestion(qa: ExerciseQa, index: number): ExerciseQa {
  const selectItem = <T>(list: T[] | undefined) => list?.slice(index, index + 1) as T[]
  return { ...qa, questions: selectItem(qa.questions), answers: selectItem(qa.answers), questions1: selectItem(qa.questions1), answers1: selectItem(qa.answers1), ...qa.qaInfo && { qaInfo: selectItem(qa.qaInfo) } }
}

/**
 * Returns the question that was read aloud, as text such as "12+5". In 扩位提速, the second text is the short form of the
 * question. Returns an empty list if the drill doesn't read questions aloud.
 */
function getSpokenQuestions({ calcType }: CalcCfg, questionInfo?: QaInfo): string[] {
  if (!/^(?:listenheartcal|ting|dbz|dsjj)/.test(calcType))
    return []
  const operands = spokenTexts.filter(text => !/第.*题|拨去|错位/.test(text))
  const separatorIndex = operands.indexOf('扩位题')
  return (separatorIndex < 0 ? [operands] : [operands.slice(separatorIndex + 1), operands.slice(0, separatorIndex)]).filter(({ length }) => length).map((questionOperands) => {
    const numbers = questionOperands.map(parseSpokenOperand)
    return questionInfo?.isDislocation ? joinStaggeredRows(numbers, numbers.map((_, index) => questionInfo.type === 'divis' ? Math.max(1, index) : index)) : joinOperands(numbers)
  })
}

/** Runs a drill, and compares its expected answers with everything that was displayed and spoken. */
async function checkDrill({ row, settings }: GeneratedDrill, drillName: string) {
  const { qa, data } = row
  const [question, questionInfo] = [qa.questions[0]!, qa.qaInfo?.[0]]
  const expectedAnswers = [qa.answers[0]!, qa.answers1[0] ?? questionInfo?.contrast.answer ?? '']
  const displayed = await recordQuestion(row)
  const spokenQuestions = getSpokenQuestions(data, questionInfo)
  const [{ data: reviewedQuestions }] = summarizeResults([row]).data as [ReturnType<typeof summarizeResults>['data'][0]]
  const details = JSON.stringify({ drillName, question, expectedAnswers, options: data.options, questionInfo, displayed, spokenQuestions, reviewedQuestions: reviewedQuestions.map(({ text }) => text) })

  // The expected answer must be correct for the displayed or spoken question.
  const estimatePrefix = reviewedQuestions[0]!.text.startsWith('估商') ? '估商' : ''
  const displayedLines = displayed.whole ? [displayed.whole] : displayed.numbers.filter(({ length }) => length).map(joinOperands)
  const lines = spokenQuestions.length ? spokenQuestions : displayedLines.length ? displayedLines : displayed.beads[0]!
  if (!lines.length)
    expect.fail(`Neither \`recordQuestion\` nor \`getSpokenQuestions\` can read the question of ${data.calcType}: ${details}`)
  for (const [streamIndex, line] of lines.entries())
    expect(isCorrectAnswer(estimatePrefix + line, expectedAnswers[streamIndex]!), `${line} ${details}`).toBe(true)
  if (spokenQuestions.length && displayedLines.length)
    expect(isCorrectAnswer(estimatePrefix + displayedLines[0], expectedAnswers[0]!), `${displayedLines} ${details}`).toBe(true)

  // The drill must follow the settings that the form shows.
  if (settings.rollupduration || settings.stayduration || settings.speechspeed !== undefined) {
    const isAddSubtract = !/[x÷]/.test(question.join(''))
    const runningTotals = question.map((_, index) => `${calculateFromLeftToRight(normalizeQuestion(joinOperands(question.slice(0, index + 1))))}`)
    const beadNumbers = question.map(number => toPlainNumberText(number.replace(/[-+x÷]/, ''))).slice(0, Number(settings.imagestrokes ?? 0))
    if (isAddSubtract)
      expect(displayed.beads[0], details).toEqual(settings.showImage ? runningTotals : beadNumbers)
    else if (!settings.showImage)
      expect(displayed.beads[0], details).toEqual([])
    expect(displayed.numbers[1]!.length > 0, details).toBe(!!settings.twins)
    if (drillName === '看心算' && isAddSubtract && !data.isColumnRow)
      expect(displayed.motion ?? 'default', details).toBe(settings.rollupdirect ?? 'default')
    if (spokenQuestions.length)
      expect(displayedLines.length > 0, details).toBe(!!settings.isHideQuestion)
  }

  // If the child gives the expected answers, the result must be right, and the result screen shows the same question.
  qa.userAnswers = [expectedAnswers[0]!]
  qa.userAnswers1 = [expectedAnswers[1]!]
  expect(countAnswers(row, 1).incorrect_count, details).toBe(0)
  for (const { text, answer } of reviewedQuestions)
    expect(isCorrectAnswer(text, answer), `${text} ${answer} ${details}`).toBe(true)
  const result = mount(ResultMain, { props: { data: [row] } })
  const cards = result.findAll('.card').map(({ element }) => getText(element))
  result.unmount()
  expect(cards, details).toHaveLength(countExpectedAnswers(row))
  for (const card of cards)
    expect(card, details).toContain(`题目：${drillName}`)
}

it.each<[string, Form<any>, [string, unknown][]]>([
  ['an add-subtract question with long decimals', forms.plminusV2('student'), [['calc', '小数训练'], ['decimal.mode', 3], ['decimal.maxdigits', 2], ['decimal.decimal', 4], ['decimal.strokes', 3]]],
  ['an add-subtract question with whole numbers', forms.plminusV2('student'), [['uniformity.mode', 3], ['uniformity.digits.digit2', 3], ['uniformity.digits.digit4', 1]]],
  ['a multiplication', forms.multidrillV2('student'), [['calc', '乘算综合'], ['multiSynthesis.multiplicand.frac', 3], ['multiSynthesis.answerRetain', 4]]],
  ['a staggered division', forms.dividedrillV2('student'), [['calc', '错位相减']]],
  ['a range of numbers', forms.dbz('student'), [['plminus', 'minus'], ['minus.end', 12]]],
  ['a number that is subtracted many times', forms.dsjj('student'), [['plminus', 'minus'], ['minus.destiny', 12], ['minus.count', 4]]],
  ['two add-subtract questions at the same time', forms.twins(), [['mode', '2'], ['strokes', 4]]],
])('expects the correct answer to %s, in all training modes and with all options', async (_, form, choices) => {
  setRandomSource(createSeededRandom(1))
  const record = form.createRecord()
  for (const [path, value] of choices)
    changeValue(form, record, path, value)
  const defaultSettings = createDefaultModeSettings(form, record, 'student')
  const questions = form.questions?.(record)
  for (const mode of questions?.modes ?? []) {
    for (const modeSettings of createRecordForEachOption(createTrainingModeForm(questions!, isServiceMode(form.mode)), { ...defaultSettings, mode }))
      await checkDrill(await generateDrill(form, 'student', record, modeSettings), mode)
  }
  // The form of a single drill has no training modes. Its own fields contain the options.
  for (const state of questions ? [] : createRecordForEachOption(form, record)) {
    const drill = await generateDrill(form, 'student', state, defaultSettings)
    await checkDrill(drill, getDrillName(drill.row.data))
  }
  setRandomSource()
}, 60_000)

it.each((['student', 'teacher'] as const).flatMap(role => formsByRole[role].map(form => ({ role, form, title: form.title }))))('expects the correct answers after random choices of a $role: $title', async ({ role, form }) => {
  setRandomSource(createSeededRandom(1))
  // Start from many different records, so that each question type is tested equally often.
  const startRecords = createRecordForEachOption(form, form.createRecord()).flatMap(record => createRecordForEachOption(form, record))
  for (const mode of form.questions ? trainingModes.map(({ text }) => text) : [undefined]) {
    for (let round = 0, attempts = 0; round < roundCount && attempts < 20 * roundCount; attempts++) {
      const drill = await generateRandomDrill(form, role, cloneDeep([pickRandom(startRecords), pickRandom(startRecords)]), mode)
      if (!drill)
        continue
      round++
      await checkDrill(drill, mode ?? getDrillName(drill.row.data))
    }
  }
  setRandomSource()
}, 60_000 + 10_000 * roundCount)
