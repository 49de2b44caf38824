// @vitest-environment happy-dom
/** Answers all questions of each drill, and checks what the child sees and hears, and which answers are stored. */
import type { Component } from 'vue'
import type { CalcCfg, CalcOptionsRow, ExerciseQa, QaInfo } from '@/config/exercise'
import type { Lifetime } from '@/utils/lifetime'
import { mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { clickButtons, findButton } from '@/testing/buttons'
import { getText, readAbacusNumber } from '@/testing/readQuestions'

const spokenTexts = vi.hoisted(() => [] as string[])
const playedClips = vi.hoisted(() => [] as string[])
vi.mock('@/utils/audios', () => ({
  AudioCtrl: {
    getAC: () => ({
      sound: (clipName: string) => playedClips.push(clipName),
      async speak(texts: string[], life: Lifetime) {
        spokenTexts.push(texts.join(''))
        await life.wait(300)
        return true
      },
      stopSound() {},
    }),
  },
}))
vi.mock('@/utils/notice', () => ({ toast() {}, closeWarnings() {} }))
vi.mock('@/utils/modals', () => ({ blockPageBehindModal: () => () => {} }))
// The real component draws on a canvas, which doesn't exist here.
vi.mock('../disturb/DigitGrid.vue', () => ({ default: { data: () => ({ size: { columns: 23, rows: 10 } }), render: () => null } }))

const drills = import.meta.glob<Component>('./*/index.vue', { import: 'default', eager: true })

beforeEach(() => {
  vi.useFakeTimers()
  spokenTexts.length = 0
  playedClips.length = 0
})
afterEach(() => vi.useRealTimers())

interface DrillData { cfg?: object, qa?: Partial<ExerciseQa> }
type StartArguments = [calcType: CalcCfg['calcType'], options: object, drillData?: DrillData]

function startDrill(...[calcType, options, { cfg, qa } = {}]: StartArguments) {
  const row: CalcOptionsRow = {
    title: '第一项',
    data: { exerciseMode: 'plminusV2', calcType, gameType: 'emigrated', lifeNumbers: 3, duration: 10, numberOfQuestion: 3, options, ...cfg } as CalcCfg,
    qa: { questions: [['12', '5'], ['40', '-3'], ['2', '2']], answers: ['17', '37', '4'], userAnswers: [], questions1: [], answers1: [], userAnswers1: [], ...qa },
  }
  const endEvents: number[] = []
  const page = mount(drills[`./${calcType}/index.vue`]!, { props: { data: row, onEndcalc: (seconds: number) => endEvents.push(seconds) } })

  /** Lets time pass until this button can be clicked. Returns everything that is displayed until then. */
  async function waitForButton(name: string): Promise<string> {
    const displayed = new Set<string>()
    const canClick = () => findButton(page, name)?.element.disabled === false && !page.find('.taken').exists()
    for (let waitedMs = 0; !canClick(); waitedMs += 20) {
      expect(waitedMs, `${name} ${[...displayed]}`).toBeLessThan(30_000)
      await vi.advanceTimersByTimeAsync(20)
      displayed.add(readQuestionArea(page.get('main').element))
    }
    return [...displayed].filter(Boolean).join(' ')
  }

  return {
    qa: row.qa,
    page,
    endEvents,
    waitForButton,
    /** Types an answer into each answer box. Then lets time pass until the next question begins. */
    async typeAnswers(...answers: string[]) {
      for (const answer of answers)
        await clickButtons(page, ...answer, '确定')
      spokenTexts.length = 0
      await vi.advanceTimersByTimeAsync(500)
    },
    countLives: () => page.findAll('[src*=love_solid]').length,
  }
}

/** Returns the displayed numbers. Numbers on an abacus are in brackets. Leaves out the keypad and random digits. */
function readQuestionArea(questionArea: Element): string {
  const markedDigits = [...questionArea.querySelectorAll('.plus, .minus')]
  if (markedDigits.length)
    return markedDigits.map(getText).join('')
  const abacusNumbers = Array.from(questionArea.querySelectorAll('.abacus'), abacus => `[${readAbacusNumber(abacus)}]`)
  return getText(questionArea).replace(/123←456789确定0.*/, '') + abacusNumbers.join('')
}

const singleNumbers = { questions: [['17'], ['37'], ['4']] }
const flashTimes = { stayduration: 0.1, duration: 0, rollupduration: 0.1 }

it.each<[name: string, displayedQuestion: string, spokenQuestion: string, ...StartArguments]>([
  ['闪电算', '第2题 40 -3', '第2题', 'lightningcal', { ...flashTimes, disturb: 'none' }],
  ['闪电算 with beads', '第2题 40[40] -3[37]', '第2题', 'lightningcal', { ...flashTimes, disturb: 'number', showImage: true }],
  ['闪电算 with scrolling rows', '第2题 403', '第2题', 'lightningcal', { ...flashTimes, disturb: 'roll' }],
  ['看心算', '第2题 40-3', '第2题', 'watchheartcal', { rollupdirect: 'column', columnRow: 'row', rollupduration: 1 }],
  ['马拉松', '第2题 40-3', '第2题', 'marathon', { rollupdirect: 'row', columnRow: 'row', rollupduration: 1 }],
  ['看珠算', '第2题 40-3', '第2题', 'watchbeadcal', { columnRow: 'row' }],
  ['听心算', '第2题 请听题', '第2题 4十 -3', 'listenheartcal', { duration: 0, speechspeed: 1 }],
  ['听心算 with numbers and beads', '第2题 40[40] -3[37]', '第2题 4十 -3', 'listenheartcal', { duration: 0, speechspeed: 1, isHideQuestion: true, showImage: true }],
  ['看数写数', '第2题 37', '第2题', 'timer', { duration: 0.5 }, { qa: singleNumbers }],
  ['看数写数 among random digits', '第2题 37', '第2题', 'timer', { duration: 0.5, isDisturb: true }, { qa: singleNumbers }],
  ['听数写数', '第2题 请听题', '第2题 3十7', 'tingshuxieshu', { speed: 2, readTopicMode: 'join' }, { qa: singleNumbers }],
  ['看珠写数', '第2题 [37]', '第2题', 'kanzhuxieshu', { duration: 1, graph: 'bead' }, { qa: singleNumbers }],
  ['打百子', '40 -3', '', 'dbz', { bType: 'kd', intervalDuration: 0.2, duration: 0.8 }],
  ['定数加减', '请听题', '4十 -3', 'dsjj', { bType: 'td', intervalDuration: 0.2, speed: 'fast' }],
])('%s: after the first answer, the next question is asked, and a wrong answer costs a life', async (_, displayedQuestion, spokenQuestion, ...startArguments) => {
  const drill = startDrill(...startArguments)
  await drill.waitForButton('确定')
  await drill.typeAnswers('17')
  expect(await drill.waitForButton('确定')).toBe(displayedQuestion)
  expect(spokenTexts.join(' ')).toBe(spokenQuestion)
  expect(drill.countLives()).toBe(3)
  await drill.typeAnswers('38')
  expect(drill.countLives()).toBe(2)
  expect(drill.page.get('h1').text()).toBe('第一项')
  await drill.waitForButton('确定')
  expect(drill.endEvents).toEqual([])
  await drill.typeAnswers('4')
  expect([drill.qa.userAnswers, drill.qa.userAnswers1]).toEqual([['17', '38', '4'], []])
  expect(drill.endEvents).toHaveLength(1)
})

const secondQuestions = { questions1: [['1', '1'], ['30', '-2'], ['5', '1']], answers1: ['2', '28', '6'] }
const shortForms = [[['2', '5'], '7'], [['4', '-3'], '1'], [['1', '1'], '2']].map(([question, answer]) => ({ contrast: { question, answer } }) as QaInfo)

interface TwoAnswersCase {
  name: string
  startArguments: StartArguments
  displayedQuestion: string
  spokenQuestion: string
  /** Both answers to each of the three questions, in the order in which they are typed. */
  typedAnswers: [string, string][]
  stored: { userAnswers: string[], userAnswers1: string[] }
}

it.each<TwoAnswersCase>([
  {
    name: '闪电算',
    startArguments: ['lightningcal', { ...flashTimes, disturb: 'none', twins: true, showImage: true }, { qa: secondQuestions }],
    displayedQuestion: '第2题 4030[40][30] -3-2[37][28] 左：右：',
    spokenQuestion: '第2题',
    typedAnswers: [['17', '2'], ['37', '29'], ['4', '6']],
    stored: { userAnswers: ['17', '37', '4'], userAnswers1: ['2', '29', '6'] },
  },
  {
    name: '一脑双算',
    startArguments: ['twins', { speed: 0.5 }, { qa: secondQuestions }],
    displayedQuestion: '4030 -3-2',
    spokenQuestion: '',
    typedAnswers: [['17', '2'], ['37', '29'], ['4', '6']],
    stored: { userAnswers: ['17', '37', '4'], userAnswers1: ['2', '29', '6'] },
  },
  {
    name: '扩位提速',
    startArguments: ['listenheartcal', { duration: 0, speechspeed: 1 }, { cfg: { params: { calsName: '扩位提速', apiName: 'increaseSpeedApi' } }, qa: { qaInfo: shortForms } }],
    displayedQuestion: '第2题 请听题 非扩位：扩位题：',
    spokenQuestion: '第2题 4 -3 扩位题 4十 -3',
    typedAnswers: [['7', '17'], ['2', '37'], ['2', '4']],
    stored: { userAnswers: ['17', '37', '4'], userAnswers1: ['7', '2', '2'] },
  },
])('$name: the child gives two answers to each question, and one wrong answer costs a life', async ({ startArguments, displayedQuestion, spokenQuestion, typedAnswers: [first, second, last], stored }) => {
  const drill = startDrill(...startArguments)
  await drill.waitForButton('确定')
  await drill.typeAnswers(...first!)
  expect(await drill.waitForButton('确定')).toBe(displayedQuestion)
  expect(spokenTexts.join(' ')).toBe(spokenQuestion)
  expect(drill.countLives()).toBe(3)
  await drill.typeAnswers(...second!)
  expect(drill.countLives()).toBe(2)
  await drill.waitForButton('确定')
  await drill.typeAnswers(...last!)
  expect(drill.qa).toMatchObject(stored)
  expect(drill.endEvents).toHaveLength(1)
})

it.each<[origin: string, drillData: DrillData, expectedAnswer: string]>([
  ['the service', { qa: { qaInfo: [{ type: 'divis', isRemainderBtn: true }, {}] as QaInfo[] } }, '3......2'],
  ['this device', { cfg: { params: { calc: '除算', divis: { mode: 'diy1', diy1: { visibleType: 'rem' } } } } }, '3余2'],
])('the child can type the remainder of a division from %s', async (_, { cfg, qa }, expectedAnswer) => {
  const drill = startDrill('watchbeadcal', { columnRow: 'row' }, { cfg, qa: { questions: [['17', '÷5'], ['4', 'x3']], answers: [expectedAnswer, '12'], ...qa } })
  await drill.waitForButton('确定')
  await drill.typeAnswers('3余2')
  expect(drill.qa.userAnswers).toEqual([expectedAnswer])
  expect(drill.countLives()).toBe(3)
  await drill.waitForButton('确定')
  // The service says for each question whether it has a remainder.
  expect(!!findButton(drill.page, '余')).toBe(!qa)
})

it('the child can type all digits of a very long answer', async () => {
  const answer = '123456789'.repeat(4)
  const drill = startDrill('watchbeadcal', { columnRow: 'row' }, { qa: { questions: [[answer]], answers: [answer] } })
  await drill.waitForButton('确定')
  await drill.typeAnswers(answer)
  expect(drill.qa.userAnswers).toEqual([answer])
})

it('听数画珠: the abacus is empty again for the next number', async () => {
  const drill = startDrill('tingshubozhu', { duration: 0, speed: 2, readTopicMode: 'join' }, { qa: { questions: [['12'], ['50']], answers: ['12', '50'] } })
  await drill.waitForButton('确定')
  await clickButtons(drill.page, '第6档下珠1', '第7档下珠2', '确定')
  await vi.advanceTimersByTimeAsync(20)
  await drill.waitForButton('确定')
  await clickButtons(drill.page, '第6档上珠', '确定')
  expect(drill.qa.userAnswers).toEqual(['12', '50'])
})

it('闪电算 with scrolling rows: the digits of the operands are marked by colour, and a hint explains the colours', async () => {
  const drill = startDrill('lightningcal', { ...flashTimes, disturb: 'roll' })
  await vi.advanceTimersByTimeAsync(5000)
  expect(drill.page.findAll('.plus.color, .minus.color')).toHaveLength(3)
  expect(getText(drill.page.element)).toContain('蓝色为加法,紫色为减法')
})

it('画珠训练: the abacuses are empty again for the next question, and show the beads that were missing', async () => {
  const drill = startDrill('drawbead', {}, { qa: { questions: [['12'], ['50', '-30']], answers: ['12', '20'] } })
  for (const buttons of [['第1档下珠1', '第2档下珠2', '提交', '下一题'], ['第1档上珠', '提交', '结束答题']]) {
    for (const name of buttons) {
      await drill.waitForButton(name)
      await clickButtons(drill.page, name)
    }
  }
  await vi.advanceTimersByTimeAsync(0)
  expect(drill.qa.userAnswers).toEqual(['t_12', 't_50__f_0'])
  expect(playedClips).toEqual(['dududoo', 'win', 'fail'])
  expect(drill.page.findAll('[src*=border_answer_true]')).toHaveLength(2)
  expect(drill.endEvents).toHaveLength(1)
})

it.each([true, false])('看珠写数: the beads fly across the screen only if this is chosen: %s', async (isFlicker) => {
  const drill = startDrill('kanzhuxieshu', { duration: 1, graph: 'bead', isFlicker }, { qa: singleNumbers })
  await vi.advanceTimersByTimeAsync(5000)
  expect(drill.page.findAll('.flying')).toHaveLength(isFlicker ? 1 : 0)
})
