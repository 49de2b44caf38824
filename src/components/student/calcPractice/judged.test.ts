// @vitest-environment client
/**
 * What is seen and heard is what is judged, and what is said about it afterwards. A few questions in which every lost
 * digit and sign shows are asked in each way, with each option. Besides, every way of asking of every form is played with
 * random settings: once, or fifty times with JUDGED=50.
 */
import type { Component } from 'vue'
import type { CalcCfg, CalcOptionsRow, ExerciseQa, QaInfo } from '@/config/exercise'
import type { GenerationCall } from '@/config/service'
import type { ModeCfgParams, TrainingMode } from '@/config/trainingModes'
import type { Form, Side } from '@/forms/form'
import type { Element } from '@/testing/reading'
import { cloneDeep } from 'es-toolkit'
import { beforeEach, expect, it, vi } from 'vitest'
import { isServed, isV2 } from '@/config/exercise'
import { generationCalls } from '@/config/service'
import { trainingModes } from '@/config/trainingModes'
import * as all from '@/forms'
import { askingForm, freshAsking, holdStrokes } from '@/forms/asking'
import { configure } from '@/forms/configure'
import { edit, shown, valueAt } from '@/forms/form'
import { setups } from '@/forms/setups'
import { chooseAny, states } from '@/testing/choices'
import { draw, stubPage } from '@/testing/page'
import { bare, beadsOf, holds, is, joined, placed, saidAs, textOf, wholeOf, worth } from '@/testing/reading'
import { plain } from '@/utils/decimal'
import { judge } from '@/utils/practice/judge'
import { answerCount } from '@/utils/practice/streams'
import { summary } from '@/utils/practice/summary'
import { getExerciseQa } from '@/utils/questions/exercise'
import { displayName } from '@/utils/questions/labels'
import { generateV2 } from '@/utils/questions/v2'
import { draw as chance, drawFrom, pick, randomInt, seeded } from '@/utils/random'
import { connectUser } from '@/utils/userSettings'
import { generate } from '../../../../service/generation'
import ResultMain from '../practice/ResultMain.vue'

const rounds = Number(process.env.JUDGED ?? 1)

const spoken = vi.hoisted(() => [] as string[])
vi.mock('@/utils/audios', () => ({
  AudioCtrl: {
    getAC: () => ({
      async sound(what: string | string[]) {
        if (typeof what !== 'string') {
          spoken.push(what.join(''))
          await new Promise(resolve => setTimeout(resolve, 500))
        }
        return true
      },
      stopSound() {},
    }),
  },
}))
vi.mock('@/utils/notice', () => ({ settleComplaints() {} }))
vi.mock('@/composables/useView', () => ({ useView: () => () => {} }))
// A painted field says nothing.
vi.mock('../disturb/DigitGrid.vue', () => ({ default: { data: () => ({ size: { columns: 23, rows: 10 } }), render: () => null } }))

const drills = import.meta.glob<Component>('./*/index.vue', { import: 'default', eager: true })

interface Seen {
  /** A question that stands there as a whole, and how it moves. */
  whole?: string
  motion?: string
  /** Numbers that come one after the other, and those that come as beads, of each stream. */
  numbers: string[][]
  beads: string[][]
}

/** What a drill shows of its only question until an answer is asked for. */
async function play(row: CalcOptionsRow): Promise<Seen> {
  vi.useFakeTimers()
  spoken.length = 0
  const { calcType } = row.data
  const { page, leave } = draw(drills[`./${calcType}/index.vue`]!, { data: row })
  const seen: Seen = { numbers: [[], []], beads: [[], []] }
  const begun = Date.now()
  const shown = new Map<Element, string>()
  const note = (lists: string[][], read: (element: Element) => string) => (element: Element | undefined, stream: number) => {
    const text = element ? read(element) : ''
    if (/\d/.test(text) && shown.get(element!) !== text)
      lists[stream]!.push(text)
    shown.set(element!, text)
  }
  for (;;) {
    const main = page.find('main')!
    const isAsked = /确定|提交/.test(main.textContent)
    const [whole] = main.all(is('multiDivis', 'equation')).filter(is('fittedBox'))
    if (whole) {
      seen.whole = wholeOf(whole)
      seen.motion = ['column', 'row'].find(motion => is(motion)(whole))
      seen.beads[0] = whole.all(is('abacus')).map(beadsOf)
    }
    else if (calcType === 'drawbead') {
      seen.numbers[0] = main.all(({ tag, parent }) => tag === 'p' && is('row')(parent!)).map(textOf)
    }
    else if (!isAsked) {
      const rolling = main.all(({ children }) => children.some(is('plus', 'minus')))
      if (rolling.length)
        seen.numbers[0] = rolling.map(({ children }) => (children.some(is('minus')) ? '-' : '') + children.filter(is('plus', 'minus')).map(textOf).join(''))
      const pair = main.all(({ tag, parent }) => tag === 'div' && is('pair')(parent!))
      const streams = pair.length ? pair : [main]
      const isNumber = (element: Element) => is('fittedBox', 'run')(element) || (element.tag === 'p' && is('way')(element.parent!))
      if (!/第/.test(textOf(main)) && !rolling.length)
        streams.map(stream => stream.all(isNumber).find(number => !number.all(is('abacus')).length)).forEach(note(seen.numbers, textOf))
      streams.map(stream => stream.all(is('abacus'))[0]).forEach(note(seen.beads, beadsOf))
    }
    if (isAsked)
      break
    expect(Date.now() - begun, `${calcType} has asked for no answer within an hour`).toBeLessThan(3_600_000)
    await vi.advanceTimersToNextTimerAsync()
    // All that happens at the same moment.
    await vi.advanceTimersByTimeAsync(0)
  }
  leave()
  vi.useRealTimers()
  return seen
}

const names = Object.fromEntries(Object.entries(generationCalls).map(([name, { path }]) => [path, name as GenerationCall]))
async function post(path: string, body: object) {
  return JSON.parse(JSON.stringify(generate(names[path]!, JSON.parse(JSON.stringify(body)))))
}

interface Asked {
  row: CalcOptionsRow
  /** What the form shows about the way of asking. */
  settings: Record<string, unknown>
}

/** A person chooses this and that, and has one question made; nothing when the form wants something else first. */
async function ask(form: Form<any>, side: Side, [earlier, record]: any[], mode?: TrainingMode): Promise<Asked | undefined> {
  const asking = freshAsking(form, earlier, side)
  const ways = (of = record) => askingForm(form.questions!(of), isV2(form.mode), side === 'teacher')
  // The form has been used for other questions before.
  for (let choice = form.questions ? randomInt(0, 8) : 0; choice; choice--) {
    asking.mode = mode ?? asking.mode
    chooseAny(ways(earlier), asking)
  }
  form.arrange?.(asking, record, 'calc')
  for (let choice = randomInt(4, 16); choice; choice--) {
    if (form.questions)
      asking.mode = choice > 4 || !mode ? pick(form.questions(record).modes) : mode
    if (form.questions && (choice <= 4 || chance() < 0.4)) {
      chooseAny(ways(), asking)
      continue
    }
    const at = chooseAny(form, record)
    form.arrange?.(asking, record, at)
    if (form.questions)
      holdStrokes(asking, form.questions(record))
  }
  if (form.refusal?.(record) || (mode && !form.questions!(record).modes.includes(mode)))
    return
  const asked = await put(form, side, record, asking).catch(() => undefined)
  return asked && asked.row.qa.questions[0]!.length <= 30 ? asked : undefined
}

/** One question of a form, to be asked in the way that was chosen. */
async function put(form: Form<any>, side: Side, record: any, asking: ModeCfgParams): Promise<Asked> {
  const data = configure(form, record, { ...asking, numberOfQuestion: 3 }, 'practice', side)
  const fields = form.questions ? shown(askingForm(form.questions(record), isV2(form.mode), side === 'teacher').fields, asking) : []
  const qa = isServed(data) ? await generateV2(data, post) : getExerciseQa(data)
  return {
    row: { title: '', data, qa: only(qa, randomInt(0, qa.questions.length - 1)) },
    settings: Object.fromEntries(fields.map(({ at }) => [at.split('.')[1], valueAt(asking, at)])),
  }
}

function only(qa: ExerciseQa, at: number): ExerciseQa {
  const one = <T>(list: T[] | undefined) => list?.slice(at, at + 1) as T[]
  return { ...qa, questions: one(qa.questions), answers: one(qa.answers), questions1: one(qa.questions1), answers1: one(qa.answers1), ...qa.qaInfo && { qaInfo: one(qa.qaInfo) } }
}

/** The question as it was read aloud; of an extended one its plain form comes first. */
function saidOf({ calcType }: CalcCfg, info?: QaInfo) {
  if (!/^(?:listenheartcal|ting|dbz|dsjj)/.test(calcType))
    return []
  const parts = spoken.filter(text => !/第.*题|拨去|错位/.test(text))
  const extended = parts.indexOf('扩位题')
  return (extended < 0 ? [parts] : [parts.slice(extended + 1), parts.slice(0, extended)]).filter(({ length }) => length).map((parts) => {
    const numbers = parts.map(saidAs)
    return info?.isDislocation ? placed(numbers, numbers.map((_, at) => info.type === 'divis' ? Math.max(1, at) : at)) : joined(numbers)
  })
}

async function check({ row, settings }: Asked, name: string) {
  const { qa, data } = row
  const [question, info] = [qa.questions[0]!, qa.qaInfo?.[0]]
  const keys = [qa.answers[0]!, qa.answers1[0] ?? info?.contrast.answer ?? '']
  const seen = await play(row)
  const said = saidOf(data, info)
  const [{ data: afterwards }] = summary([row]).data as [ReturnType<typeof summary>['data'][0]]
  const told = JSON.stringify({ name, question, keys, options: data.options, info, seen, said, afterwards: afterwards.map(({ text }) => text) })

  // What stood there or was said comes to what is judged.
  const estimated = afterwards[0]!.text.startsWith('估商') ? '估商' : ''
  const shownLines = seen.whole ? [seen.whole] : seen.numbers.filter(({ length }) => length).map(joined)
  const lines = said.length ? said : shownLines.length ? shownLines : seen.beads[0]!
  if (!lines.length)
    expect.fail(`Neither \`play\` nor \`saidOf\` can read what ${data.calcType} asks: ${told}`)
  for (const [stream, line] of lines.entries())
    expect(holds(estimated + line, keys[stream]!), `${line} ${told}`).toBe(true)
  if (said.length && shownLines.length)
    expect(holds(estimated + shownLines[0], keys[0]!), `${shownLines} ${told}`).toBe(true)

  // No more than the form shows.
  if (settings.rollupduration || settings.stayduration || settings.speechspeed !== undefined) {
    const isChain = !/[x÷]/.test(question.join(''))
    const totals = question.map((_, at) => `${worth(bare(joined(question.slice(0, at + 1))))}`)
    const numbers = question.map(number => plain(number.replace(/[-+x÷]/, ''))).slice(0, Number(settings.imagestrokes ?? 0))
    if (isChain)
      expect(seen.beads[0], told).toEqual(settings.showImage ? totals : numbers)
    else if (!settings.showImage)
      expect(seen.beads[0], told).toEqual([])
    expect(seen.numbers[1]!.length > 0, told).toBe(!!settings.twins)
    if (name === '看心算' && isChain && !data.isColumnRow)
      expect(seen.motion ?? 'default', told).toBe(settings.rollupdirect ?? 'default')
    if (said.length)
      expect(shownLines.length > 0, told).toBe(!!settings.isHideQuestion)
  }

  // What is said afterwards.
  qa.userAnswers = [keys[0]!]
  qa.userAnswers1 = [keys[1]!]
  expect(judge(row, 1).incorrect_count, told).toBe(0)
  for (const { text, answer } of afterwards)
    expect(holds(text, answer), `${text} ${answer} ${told}`).toBe(true)
  const { page, leave } = draw(ResultMain, { data: [row] })
  const cards = page.all(is('card')).map(textOf)
  leave()
  expect(cards, told).toHaveLength(answerCount(row))
  for (const card of cards)
    expect(card, told).toContain(`题目：${name}`)
}

beforeEach(() => {
  stubPage()
  connectUser(() => ({ engine: 'xfyun', serviceRoot: '', user: { read_plus: 1, read_ten: 0 } }))
})

const editions: [Side, Form<any>][] = [
  ...Object.values(setups).map((form): [Side, Form<any>] => ['student', form(0, 'new')]),
  ...[all.plminusV2, all.formulasV2, all.multidrillV2, all.dividedrillV2, all.leveldrillV2, all.drawbead, all.dbz, all.dsjj].map((form): [Side, Form<any>] => ['teacher', form('teacher') as Form<any>]),
  ...[all.settopic, all.formulas, all.leveldrill, all.basic].map((form): [Side, Form<any>] => ['teacher', form() as Form<any>]),
]

it.each<[string, Form<any>, [string, unknown][]]>([
  ['long decimals', all.plminusV2('student'), [['calc', '小数训练'], ['decimal.mode', 3], ['decimal.maxdigits', 2], ['decimal.decimal', 4], ['decimal.strokes', 3]]],
  ['whole numbers', all.plminusV2('student'), [['uniformity.mode', 3], ['uniformity.digits.digit2', 3], ['uniformity.digits.digit4', 1]]],
  ['products', all.multidrillV2('student'), [['calc', '乘算综合'], ['multiSynthesis.multiplicand.frac', 3], ['multiSynthesis.answerRetain', 4]]],
  ['staggered rows', all.dividedrillV2('student'), [['calc', '错位相减']]],
  ['a run of numbers', all.dbz('student'), [['plminus', 'minus'], ['minus.end', 12]]],
  ['one number again and again', all.dsjj('student'), [['plminus', 'minus'], ['minus.destiny', 12], ['minus.count', 4]]],
  ['two chains', all.twins(), [['mode', '2'], ['strokes', 4]]],
])('judges %s by every digit and sign, in whatever way they are put', async (_, form, choices) => {
  drawFrom(seeded(1))
  const record = form.initial()
  for (const [at, value] of choices)
    edit(form, record, at, value)
  const fresh = freshAsking(form, record, 'student')
  const questions = form.questions?.(record)
  for (const mode of questions?.modes ?? []) {
    for (const asking of states(askingForm(questions!, isV2(form.mode)), { ...fresh, mode }))
      await check(await put(form, 'student', record, asking), mode)
  }
  // Of a single drill the form itself has the options.
  for (const state of questions ? [] : states(form, record)) {
    const asked = await put(form, 'student', state, fresh)
    await check(asked, displayName(asked.row.data))
  }
  drawFrom()
}, 60_000)

it.each(editions.map(([side, form]) => ({ side, form, title: form.title })))('judges a $side by what was asked: $title', async ({ side, form }) => {
  drawFrom(seeded(1))
  /** Every kind of question comes as often as the others, however deep in the form it is chosen. */
  const kinds = states(form, form.initial()).flatMap(record => states(form, record))
  for (const mode of form.questions ? trainingModes.map(({ text }) => text) : [undefined]) {
    for (let round = 0, tries = 0; round < rounds && tries < 20 * rounds; tries++) {
      const asked = await ask(form, side, cloneDeep([pick(kinds), pick(kinds)]), mode)
      if (!asked)
        continue
      round++
      await check(asked, mode ?? displayName(asked.row.data))
    }
  }
  drawFrom()
}, 60_000 + 10_000 * rounds)
