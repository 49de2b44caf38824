// @vitest-environment happy-dom
/** Checks what each drill displays at which time, and what it reads aloud. */
import type { Component } from 'vue'
import type { CalcCfg, CalcOptionsRow, ExerciseQa, QaInfo } from '@/config/exercise'
import type { Lifetime } from '@/utils/lifetime'
import { mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { calcTypeFormal } from '@/config/drills'

/**
 * Simulated speech. `spoken` collects the texts with their speech rate, such as "1.5/十5". Each text takes `seconds`.
 * Texts that match `fails` can't be played.
 */
const voice = vi.hoisted(() => ({ spoken: [] as string[], seconds: 0, fails: /^$/ }))
vi.mock('@/utils/audios', () => ({
  AudioCtrl: {
    getAC: () => ({
      sound() {},
      async speak(texts: string[], life: Lifetime, speechRate: number) {
        const text = texts.join('')
        voice.spoken.push(`${speechRate}/${text}`)
        await life.wait(voice.seconds * 1000)
        return !voice.fails.test(text)
      },
      stopSound() {},
    }),
  },
}))
const toasts = vi.hoisted(() => [] as string[])
vi.mock('@/utils/notice', () => ({ toast: (_: string, text: string) => toasts.push(text), closeWarnings() {} }))
// The real component draws on a canvas, which doesn't exist here.
vi.mock('../disturb/DigitGrid.vue', () => ({ default: { data: () => ({ size: { columns: 23, rows: 10 } }), render: () => null } }))

const drills = import.meta.glob<Component>('./*/index.vue', { import: 'default', eager: true })

it('every drill has a component', () => {
  expect(Object.keys(drills).sort()).toEqual(Object.keys(calcTypeFormal).map(name => `./${name}/index.vue`).sort())
})

beforeEach(() => {
  vi.useFakeTimers()
  Object.assign(voice, { spoken: [], seconds: 0, fails: /^$/ })
  toasts.length = 0
})
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

interface DrillData { cfg?: object, qa?: Partial<ExerciseQa> }
type StartArguments = [calcType: CalcCfg['calcType'], options: object, drillData?: DrillData]

function startDrill(calcType: CalcCfg['calcType'], options: object, { cfg, qa }: DrillData = {}) {
  const row: CalcOptionsRow = {
    title: '',
    data: { exerciseMode: 'plminusV2', calcType, gameType: 'practice', numberOfQuestion: 2, options, ...cfg } as CalcCfg,
    qa: { questions: [['12', '-5', '1234']], answers: ['1241'], userAnswers: [], questions1: [], answers1: [], userAnswers1: [], ...qa },
  }
  const startTime = Date.now()
  const page = mount(drills[`./${calcType}/index.vue`]!, { props: { data: row } })
  return {
    text: () => page.get('main').text(),
    coming: () => page.findAll('main .comes').map(({ element }) => element),
    /** Lets time pass until this many seconds after the start. */
    async at(seconds: number) {
      // Without this limit, a test that waits for the keypad would run forever if the keypad doesn't appear.
      expect(seconds).toBeLessThan(60)
      await vi.advanceTimersByTimeAsync(Math.round(seconds * 1000) - (Date.now() - startTime))
    },
  }
}

const keypadText = /确定/
const createQaInfo = (qaInfo: Partial<QaInfo>) => qaInfo as QaInfo
const longAndShortNumber = { questions: [['12345678901234567890'], ['7']] }

/** The text that is displayed from each second on, until the next one. */
const timelines: [description: string, ...StartArguments, timeline: [second: number, text: string | RegExp][]][] = [
  ['flashed numbers', 'lightningcal', { disturb: 'none', stayduration: 1, duration: '1.5' }, {}, [
    [0, '3'],
    [1, '2'],
    [2, '1'],
    [3, '第1题'],
    [4, '12'],
    [5, ''],
    [6.5, '-5'],
    [7.5, ''],
    [9, '1,234'],
    [10, ''],
    [11, keypadText],
  ]],
  ['flashed numbers among digits', 'lightningcal', { disturb: 'number', stayduration: 1, duration: 1.5 }, { qa: { questions: [['12', '-5']] } }, [
    [3, '第1题'],
    [4.4, ''],
    [4.8, '12'],
    [5.8, ''],
    [7.7, '-5'],
    [8.7, ''],
    [9.7, keypadText],
  ]],
  ['two questions at the same time', 'lightningcal', { disturb: 'none', stayduration: 1, duration: 0, twins: true }, { qa: { questions: [['5', '5']], questions1: [['6', '-7']] } }, [
    [3, '第1题'],
    [4, '56'],
    [5, '5-7'],
    [6, ''],
    [7, /左：.*右：.*确定/],
  ]],
  ['scrolling rows of digits', 'lightningcal', { disturb: 'roll', stayduration: 1, rollupduration: 1, duration: 0 }, { qa: { questions: [['5', '-7']] } }, [
    [3, '第1题'],
    [4.5, /^[\d.]{22}$/],
    [9.5, keypadText],
  ]],
  ['a flashed multiplication', 'lightningcal', { disturb: 'none', stayduration: 1, duration: 1.5, columnRow: 'row' }, { qa: { questions: [['12', 'x3']] } }, [
    [4, '12×3='],
    [7.5, keypadText],
  ]],
  // A stored drill can contain null or an unknown direction.
  ...['default', null, 'unknown'].map((rollupdirect): typeof timelines[number] => [`an add-subtract question with the direction ${rollupdirect}, which doesn't scroll`, 'watchheartcal', { rollupdirect, columnRow: 'row', rollupduration: '4' }, {}, [
    [3, '第1题'],
    [4.5, '12-5+1,234'],
    [8.5, keypadText],
  ]]),
  ['a scrolling add-subtract question', 'watchheartcal', { rollupdirect: 'row', rollupduration: 4 }, {}, [
    [4.5, '12-5+1,234'],
    // 0.7 s until the text is laid out, then 8 s of scrolling: the text and the screen have the same width, 4 s each.
    [13.2, keypadText],
  ]],
  ['a division', 'watchheartcal', { rollupdirect: 'column', columnRow: 'row', rollupduration: 4 }, { qa: { questions: [['12', '÷3']] } }, [
    [4.5, '12÷3='],
    [8.8, keypadText],
  ]],
  ['a question of a grading exam', 'marathon', { rollupdirect: 'column', columnRow: 'column', rollupduration: 1 }, { cfg: { params: { mode: '等级鉴定' } }, qa: { questions: [['12', 'x3']] } }, [
    [4.5, '12×3='],
    [5.8, keypadText],
  ]],
  ['an equation beside the keypad', 'watchbeadcal', { columnRow: 'row' }, {}, [
    [3, '第1题'],
    [4, /^12-51,234.*确定/],
  ]],
  ['a question that is read aloud and displayed', 'listenheartcal', { duration: 1.2, speechspeed: 1, isHideQuestion: true }, {}, [
    [3, '第1题'],
    [5, '12'],
    [6.05, '-5'],
    [7.1, '1,234'],
    [8.1, keypadText],
  ]],
  ['a number', 'timer', { duration: '0.5' }, { qa: longAndShortNumber }, [
    [3, '第1题'],
    [4.5, '12,345,678,901,234,567,890'],
    [5, keypadText],
  ]],
  ['a number among random digits', 'timer', { duration: 0.2, isDisturb: true }, { qa: { questions: [['123']] } }, [
    [4.5, ''],
    [4.9, '123'],
    [5.1, keypadText],
  ]],
  ['a spoken number that the child types', 'tingshuxieshu', { speed: 2, readTopicMode: 'join' }, { qa: longAndShortNumber }, [
    [3, '第1题'],
    [4.5, keypadText],
  ]],
  ['a spoken number that the child sets on an abacus', 'tingshubozhu', { duration: '2', speed: 2 }, { qa: { ...longAndShortNumber, answers: ['12', '7'] } }, [
    [3, '请听题'],
    [5, keypadText],
  ]],
  ['a number that is shown as beads', 'kanzhuxieshu', { duration: 1, graph: 'bead', isFlicker: true }, { qa: longAndShortNumber }, [
    [3, '第1题'],
    [4.5, ''],
    [5.5, keypadText],
  ]],
  ['numbers that are displayed one by one', 'dbz', { bType: 'kd', intervalDuration: 0.2, duration: 0.8 }, { qa: { questions: [['15', '-1', '+1234']] } }, [
    [3, ''],
    [3.2, '15'],
    [4, ''],
    [4.2, '-1'],
    [5, ''],
    [5.2, '1,234'],
    [6, keypadText],
  ]],
  ['numbers that are read aloud one by one', 'dbz', { bType: 'td', intervalDuration: 0.5, speed: 'fast' }, { qa: { questions: [['15', '-1']] } }, [
    [3, ''],
    [3.5, '请听题'],
    [4, keypadText],
  ]],
  ['a spoken number that is added many times', 'dsjj', { bType: 'td', intervalDuration: 1, speed: 'fast' }, { qa: { questions: [['25', '+25', '+25']] } }, [
    [3, ''],
    [3.1, '请听题'],
    [4.6, keypadText],
  ]],
  ['two add-subtract questions at the same time', 'twins', { speed: 1 }, { qa: { questions: [['5', '-1234']], questions1: [['6', '56.7']] } }, [
    [3, ''],
    [4, '56'],
    [4.5, ''],
    [5.5, '-1,23456.7'],
    [6, keypadText],
  ]],
  ['an add-subtract question that the child sets on abacuses', 'drawbead', {}, {}, [
    [3, /^12-5\+1,234 提交/],
  ]],
]

it.each(timelines)('shows each text at the right time: %s', async (_, calcType, options, drillData, timeline) => {
  const { at, text } = startDrill(calcType, options, drillData)
  for (const [index, [second, expectedText]] of timeline.entries()) {
    // Each number waits for the next animation frame. These short delays add up, so the test allows 0.06 s.
    for (const testedSecond of [second + 0.06, (timeline[index + 1]?.[0] ?? Infinity) - 0.01].filter(Number.isFinite)) {
      await at(testedSecond)
      expect(text(), `${testedSecond} s`)[typeof expectedText === 'string' ? 'toBe' : 'toMatch'](expectedText)
    }
  }
})

const distractions = ['none', 'number', 'barrier', 'insideRadiation', 'exteriorRadiation'] as const
const displayOptions: [description: string, options: object][] = [['only digits', {}], ['running total as beads', { showImage: true }], ['two operands as beads', { imagestrokes: 2 }], ['two questions at the same time', { twins: true }]]

it.each(distractions.flatMap(disturb => displayOptions.map(([description, options]) => [disturb, description, options] as const)))('shows every number for its full display time: %s, %s', async (disturb, _, options) => {
  const numbers = ['12', '34', '56']
  const { at, text } = startDrill('lightningcal', { disturb, stayduration: 0.1, duration: 0, ...options }, { qa: { questions: [numbers], questions1: [['78', '78', '78']] } })
  const visibleMs = numbers.map(() => 0)
  for (let ms = 4000; !keypadText.test(text()); ms += 2) {
    await at(ms / 1000)
    const visibleIndex = numbers.findIndex(number => text().startsWith(number))
    if (visibleIndex >= 0)
      visibleMs[visibleIndex]! += 2
  }
  expect(Math.min(...visibleMs)).toBeGreaterThanOrEqual(100)
})

const spokenQuestions: [description: string, ...StartArguments, expectedSpeech: string[]][] = [
  ['as a whole', 'tingshuxieshu', { speed: 3, readTopicMode: 'join' }, { qa: { questions: [['305']] } }, ['1/第1题', '2/3百05']],
  ['digit by digit', 'tingshubozhu', { duration: 0.1, speed: 0, readTopicMode: 'single', duboqu: true }, { qa: { questions: [['25']], answers: ['25'] } }, ['0.8/二五', '0.8/拨去']],
  ['one after another', 'dbz', { bType: 'td', intervalDuration: 0, speed: 'fast' }, { qa: { questions: [['+15', '+4', '-3']] } }, ['1.5/十5', '1.5/4', '1.5/-3']],
  ['first in the short form, then with more digits', 'listenheartcal', { duration: 0, speechspeed: 3 }, {
    cfg: { params: { calsName: '扩位提速', apiName: 'increaseSpeedApi' } },
    qa: { questions: [['15', '-12']], qaInfo: [createQaInfo({ contrast: { question: ['5', '-2'], answer: '3' } })] },
  }, ['1/第1题', '2/5', '2/-2', '1/扩位题', '2/十5', '2/-十2']],
  ['in staggered rows', 'listenheartcal', { duration: 0, speechspeed: 3 }, {
    cfg: { params: { calsName: '错位相加' } },
    qa: { questions: [['305', '12']], qaInfo: [createQaInfo({ isDislocation: true, disCol: ['305', '12', '7'] })] },
  }, ['1/第1题', '1/错位相加', '2/三零五', '2/+一二', '2/+七']],
  ['with a missing factor', 'listenheartcal', { duration: 0, speechspeed: 3 }, {
    qa: { questions: [['6', 'x5']], qaInfo: [createQaInfo({ symbol: 'x', isFill: true, fillCol: { o: '6', t: '5', tt: '30', f: '', key: 't', fs: '( )' } })] },
  }, ['1/第1题', '2/6', '2/x几', '2/等于3十']],
  ['with a missing quotient before a remainder', 'listenheartcal', { duration: 0, speechspeed: 3 }, {
    qa: { questions: [['17', '÷5']], qaInfo: [createQaInfo({ symbol: '÷', isFill: true, fillCol: { o: '17', t: '5', tt: '3', f: '2', key: 'tt', fs: '( )' } })] },
  }, ['1/第1题', '2/十7', '2/÷5', '2/等于几余2']],
  ['with the plus sign', 'dsjj', { bType: 'td', intervalDuration: 0, speed: 'celerity' }, { qa: { questions: [['+5', '+5']] } }, ['2/5', '2/+5']],
]

it.each(spokenQuestions)('reads numbers aloud %s', async (_, calcType, options, drillData, expectedSpeech) => {
  const { at, text } = startDrill(calcType, options, drillData)
  await at(20)
  expect(text()).toMatch(keypadText)
  expect(voice.spoken).toEqual(expectedSpeech)
})

const drillsWithEqualOperands: StartArguments[] = [
  ['dsjj', { bType: 'kd', intervalDuration: 0, duration: 0.3 }],
  ['dsjj', { bType: 'td', intervalDuration: 0, speed: 'celerity' }],
  ['listenheartcal', { duration: 0, speechspeed: 3 }],
  ['lightningcal', { disturb: 'none', stayduration: 0.1, duration: 0 }],
]

it.each(drillsWithEqualOperands)('animates each number, even if it equals the previous one: %s %j', async (calcType, options) => {
  voice.fails = /5/
  const { at, coming, text } = startDrill(calcType, options, { qa: { questions: [['25', '25', '25', '25']] } })
  const animatedElements = new Set<object>()
  for (let second = 3; !keypadText.test(text()); second += 0.05) {
    await at(second)
    coming().forEach(element => animatedElements.add(element))
  }
  expect(animatedElements.size).toBe(4)
})

const spokenDrills: StartArguments[] = [
  ['listenheartcal', { duration: 0, speechspeed: 1 }],
  ['dbz', { bType: 'td', intervalDuration: 0, speed: 'middle' }],
  ['dsjj', { bType: 'td', intervalDuration: 0, speed: 'middle' }],
  ['tingshuxieshu', { speed: 1, readTopicMode: 'join' }],
  ['tingshubozhu', { duration: 0, speed: 1, readTopicMode: 'join', visibleGraph: true }],
]

it.each(spokenDrills)('displays the numbers that can\'t be read aloud: %s', async (calcType, options) => {
  const isAddSubtract = !calcType.startsWith('tingshu')
  voice.fails = isAddSubtract ? /5/ : /2/
  const { at, text } = startDrill(calcType, options, { qa: { questions: [isAddSubtract ? ['12', '-5', '-7'] : ['12']], answers: ['12'] } })
  const displayedTexts = new Set<string>()
  for (let second = 3; !keypadText.test(text()); second += 0.1) {
    await at(second)
    displayedTexts.add(text())
  }
  expect([...displayedTexts].filter(displayedText => /^[-\d]+$/.test(displayedText))).toEqual(isAddSubtract ? ['-5', '-7'] : ['12'])
  expect(toasts).toHaveLength(1)
  // After the first failure, the drill doesn't try to read the next number.
  expect(voice.spoken.filter(text => /7/.test(text))).toEqual([])
})

it('doesn\'t begin before the bead pictures are loaded, and retries failed pictures', async () => {
  const images: { src: string, onload: () => void, onerror: () => void }[] = []
  vi.stubGlobal('Image', class {
    src = ''
    complete = true
    onload = () => {}
    onerror = () => {}
    constructor() {
      images.push(this)
    }
  })
  const { at, text } = startDrill('kanzhuxieshu', { duration: 1, graph: 'cherry', isFlicker: false })
  const getBeadImages = () => images.filter(({ src }) => src.endsWith('cherry.png'))
  await at(2)
  expect(text()).toBe('')
  // The delay before each retry is longer than the last one.
  for (const [failureCount, retrySecond] of [3, 5, 9, 17].entries()) {
    expect(getBeadImages()).toHaveLength(failureCount + 1)
    getBeadImages().at(-1)!.onerror()
    await at(retrySecond - 0.1)
    expect(getBeadImages()).toHaveLength(failureCount + 1)
    await at(retrySecond)
  }
  expect(toasts).toEqual(['网络连接失败，请检查网络'])
  images.forEach(({ onload }) => onload())
  await at(17.1)
  expect(text()).toBe('3')
})
