// @vitest-environment client
/** What the main part of each drill shows from which second on. */
import type { Component } from 'vue'
import type { CalcCfg, CalcOptionsRow, ExerciseQa, QaInfo } from '@/config/exercise'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { calcTypeFormal } from '@/config/drills'
import { draw, stubPage } from '@/testing/page'
import { connectUser } from '@/utils/userSettings'

/** What was spoken at which speed, how long a text takes, and which can't be heard. */
const voice = vi.hoisted(() => ({ spoken: [] as string[], seconds: 0, fails: /^$/ }))
vi.mock('@/utils/audios', () => ({
  AudioCtrl: {
    getAC: () => ({
      async sound(what: string | string[], speed: number) {
        if (typeof what === 'string')
          return true
        const text = what.join('')
        voice.spoken.push(`${speed}/${text}`)
        await new Promise(resolve => setTimeout(resolve, voice.seconds * 1000))
        return !voice.fails.test(text)
      },
      stopSound() {},
    }),
  },
}))
const toasts = vi.hoisted(() => [] as string[])
vi.mock('@/utils/notice', () => ({ toast: (_: string, text: string) => toasts.push(text), settleComplaints() {} }))
// A painted field says nothing.
vi.mock('../disturb/DigitGrid.vue', () => ({ default: { data: () => ({ size: { columns: 23, rows: 10 } }), render: () => null } }))

const drills = import.meta.glob<Component>('./*/index.vue', { import: 'default', eager: true })

it('has a screen for every drill', () => {
  expect(Object.keys(drills).sort()).toEqual(Object.keys(calcTypeFormal).map(name => `./${name}/index.vue`).sort())
})

beforeEach(() => {
  stubPage()
  vi.useFakeTimers()
  connectUser(() => ({ engine: 'xfyun', serviceRoot: '', user: { read_plus: 1, read_ten: 0 } }))
  Object.assign(voice, { spoken: [], seconds: 0, fails: /^$/ })
  toasts.length = 0
})
afterEach(() => vi.useRealTimers())

interface More { cfg?: object, qa?: Partial<ExerciseQa> }
type Given = [calcType: CalcCfg['calcType'], options: object, more?: More]

function start(calcType: CalcCfg['calcType'], options: object, { cfg, qa }: More = {}) {
  const row: CalcOptionsRow = {
    title: '',
    data: { exerciseMode: 'plminusV2', calcType, gameType: 'practice', numberOfQuestion: 2, options, ...cfg } as CalcCfg,
    qa: { questions: [['12', '-5', '1234']], answers: ['1241'], userAnswers: [], questions1: [], answers1: [], userAnswers1: [], ...qa },
  }
  const began = Date.now()
  const { page, leave } = draw(drills[`./${calcType}/index.vue`]!, { data: row })
  return {
    leave,
    text: () => page.find('main')!.textContent.trim(),
    coming: () => page.find('main')!.all(({ attributes }) => /\bcomes\b/.test(String(attributes.get('class')))),
    /** Goes on to so many seconds after the start. */
    at: (seconds: number) => vi.advanceTimersByTimeAsync(Math.round(seconds * 1000) - (Date.now() - began)),
  }
}

const keypad = /确定/
const info = (given: Partial<QaInfo>) => given as QaInfo
const number = { questions: [['12345678901234567890'], ['7']] }

const courses: [what: string, ...Given, course: [second: number, text: string | RegExp][]][] = [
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
    [11, keypad],
  ]],
  ['flashed numbers among digits', 'lightningcal', { disturb: 'number', stayduration: 1, duration: 1.5 }, { qa: { questions: [['12', '-5']] } }, [
    [3, '第1题'],
    [4.4, ''],
    [4.8, '12'],
    [5.8, ''],
    [7.7, '-5'],
    [8.7, ''],
    [9.7, keypad],
  ]],
  ['two streams', 'lightningcal', { disturb: 'none', stayduration: 1, duration: 0, twins: true }, { qa: { questions: [['5', '5']], questions1: [['6', '-7']] } }, [
    [3, '第1题'],
    [4, '56'],
    [5, '5-7'],
    [6, ''],
    [7, /左：.*右：.*确定/],
  ]],
  ['rows that roll by', 'lightningcal', { disturb: 'roll', stayduration: 1, rollupduration: 1, duration: 0 }, { qa: { questions: [['5', '-7']] } }, [
    [3, '第1题'],
    [4.5, /^[\d.]{22}$/],
    [9.5, keypad],
  ]],
  ['a flashed product', 'lightningcal', { disturb: 'none', stayduration: 1, duration: 1.5, columnRow: 'row' }, { qa: { questions: [['12', 'x3']] } }, [
    [4, '12×3='],
    [7.5, keypad],
  ]],
  ['a still chain', 'watchheartcal', { rollupdirect: 'default', columnRow: 'row', rollupduration: '4' }, {}, [
    [3, '第1题'],
    [4.5, '12-5+1,234'],
    [8.5, keypad],
  ]],
  ['a chain that passes', 'watchheartcal', { rollupdirect: 'row', rollupduration: 4 }, {}, [
    [4.5, '12-5+1,234'],
    // As long as the screen is wide, after a moment in which it is laid out.
    [13.2, keypad],
  ]],
  ['a watched product', 'watchheartcal', { rollupdirect: 'column', columnRow: 'row', rollupduration: 4 }, { qa: { questions: [['12', '÷3']] } }, [
    [4.5, '12÷3='],
    [8.8, keypad],
  ]],
  ['an exam', 'marathon', { rollupdirect: 'column', columnRow: 'column', rollupduration: 1 }, { cfg: { params: { mode: '等级鉴定' } }, qa: { questions: [['12', 'x3']] } }, [
    [4.5, '12×3='],
    [5.8, keypad],
  ]],
  ['an equation beside the keypad', 'watchbeadcal', { columnRow: 'row' }, {}, [
    [3, '第1题'],
    [4, /^12-51,234.*确定/],
  ]],
  ['a question that is heard', 'listenheartcal', { duration: 1.2, speechspeed: 1, isHideQuestion: true }, {}, [
    [3, '第1题'],
    [5, '12'],
    [6.05, '-5'],
    [7.1, '1,234'],
    [8.1, keypad],
  ]],
  ['a number that is shown', 'timer', { duration: '0.5' }, { qa: number }, [
    [3, '第1题'],
    [4.5, '12,345,678,901,234,567,890'],
    [5, keypad],
  ]],
  ['a number among flickering digits', 'timer', { duration: 0.2, isDisturb: true }, { qa: { questions: [['123']] } }, [
    [4.5, ''],
    [4.9, '123'],
    [5.1, keypad],
  ]],
  ['a number that is read', 'tingshuxieshu', { speed: 2, readTopicMode: 'join' }, { qa: number }, [
    [3, '第1题'],
    [4.5, keypad],
  ]],
  ['a number to be dialled', 'tingshubozhu', { duration: '2', speed: 2 }, { qa: { ...number, answers: ['12', '7'] } }, [
    [3, '请听题'],
    [5, keypad],
  ]],
  ['a number in beads', 'kanzhuxieshu', { duration: 1, graph: 'bead', isFlicker: true }, { qa: number }, [
    [3, '第1题'],
    [4.5, ''],
    [5.5, keypad],
  ]],
  ['a chain that is shown', 'dbz', { bType: 'kd', intervalDuration: 0.2, duration: 0.8 }, { qa: { questions: [['15', '-1', '+1234']] } }, [
    [3, ''],
    [3.2, '15'],
    [4, ''],
    [4.2, '-1'],
    [5, ''],
    [5.2, '1,234'],
    [6, keypad],
  ]],
  ['a chain that is read', 'dbz', { bType: 'td', intervalDuration: 0.5, speed: 'fast' }, { qa: { questions: [['15', '-1']] } }, [
    [3, ''],
    [3.5, '请听题'],
    [4, keypad],
  ]],
  ['a fixed number that is read', 'dsjj', { bType: 'td', intervalDuration: 1, speed: 'fast' }, { qa: { questions: [['25', '+25', '+25']] } }, [
    [3, ''],
    [3.1, '请听题'],
    [4.6, keypad],
  ]],
  ['two chains', 'twins', { speed: 1 }, { qa: { questions: [['5', '-1234']], questions1: [['6', '56.7']] } }, [
    [3, ''],
    [4, '56'],
    [4.5, ''],
    [5.5, '-1,23456.7'],
    [6, keypad],
  ]],
  ['chains to be drawn', 'drawbead', {}, {}, [
    [3, /^12-5\+1,234 提交/],
  ]],
]

it.each(courses)('keeps the time of %s', async (_, calcType, options, more, course) => {
  const { at, text } = start(calcType, options, more)
  for (const [index, [second, shown]] of course.entries()) {
    // A flashed number counts from the frame in which it is seen, so a long question may lag by some frames.
    for (const moment of [second + 0.06, (course[index + 1]?.[0] ?? Infinity) - 0.01].filter(Number.isFinite)) {
      await at(moment)
      expect(text(), `${moment} s`)[typeof shown === 'string' ? 'toBe' : 'toMatch'](shown)
    }
  }
})

const distractions = ['none', 'number', 'barrier', 'insideRadiation', 'exteriorRadiation'] as const
const ways: [what: string, options: object][] = [['alone', {}], ['with beads', { showImage: true }], ['with a few beads', { imagestrokes: 2 }], ['in two streams', { twins: true }]]

it.each(distractions.flatMap(disturb => ways.map(([what, options]) => [disturb, what, options] as const)))('shows every number for as long as it should stay: %s, %s', async (disturb, _, options) => {
  const numbers = ['12', '34', '56']
  const { at, text } = start('lightningcal', { disturb, stayduration: 0.1, duration: 0, ...options }, { qa: { questions: [numbers], questions1: [['78', '78', '78']] } })
  const seen = numbers.map(() => 0)
  for (let ms = 4000; !keypad.test(text()); ms += 2) {
    await at(ms / 1000)
    const shown = numbers.findIndex(number => text().startsWith(number))
    if (shown >= 0)
      seen[shown]! += 2
  }
  expect(Math.min(...seen)).toBeGreaterThanOrEqual(100)
})

const readings: [what: string, ...Given, spoken: string[]][] = [
  ['as a whole', 'tingshuxieshu', { speed: 3, readTopicMode: 'join' }, { qa: { questions: [['305']] } }, ['1/第1题', '2/3百05']],
  ['digit by digit', 'tingshubozhu', { duration: 0.1, speed: 0, readTopicMode: 'single', duboqu: true }, { qa: { questions: [['25']], answers: ['25'] } }, ['0.8/二五', '0.8/拨去']],
  ['in a run', 'dbz', { bType: 'td', intervalDuration: 0, speed: 'fast' }, { qa: { questions: [['+15', '+4', '-3']] } }, ['1.5/十5', '1.5/4', '1.5/-3']],
  ['plain, then with more digits', 'listenheartcal', { duration: 0, speechspeed: 3 }, {
    cfg: { params: { calsName: '扩位提速', apiName: 'increaseSpeedApi' } },
    qa: { questions: [['15', '-12']], qaInfo: [info({ contrast: { question: ['5', '-2'], answer: '3' } })] },
  }, ['1/第1题', '2/5', '2/-2', '1/扩位题', '2/十5', '2/-十2']],
  ['in staggered rows', 'listenheartcal', { duration: 0, speechspeed: 3 }, {
    cfg: { params: { calsName: '错位相加' } },
    qa: { questions: [['305', '12']], qaInfo: [info({ isDislocation: true, disCol: ['305', '12', '7'] })] },
  }, ['1/第1题', '1/错位相加', '2/三零五', '2/+一二', '2/+七']],
  ['with a blank in a product', 'listenheartcal', { duration: 0, speechspeed: 3 }, {
    qa: { questions: [['6', 'x5']], qaInfo: [info({ symbol: 'x', isFill: true, fillCol: { o: '6', t: '5', tt: '30', f: '', key: 't', fs: '( )' } })] },
  }, ['1/第1题', '2/6', '2/x几', '2/等于3十']],
  ['with a blank before a remainder', 'listenheartcal', { duration: 0, speechspeed: 3 }, {
    qa: { questions: [['17', '÷5']], qaInfo: [info({ symbol: '÷', isFill: true, fillCol: { o: '17', t: '5', tt: '3', f: '2', key: 'tt', fs: '( )' } })] },
  }, ['1/第1题', '2/十7', '2/÷5', '2/等于几余2']],
  ['again and again', 'dsjj', { bType: 'td', intervalDuration: 0, speed: 'celerity' }, { qa: { questions: [['+5', '+5']] } }, ['2/5', '2/+5']],
]

it.each(readings)('reads numbers %s', async (_, calcType, options, more, spoken) => {
  const { at, text } = start(calcType, options, more)
  await at(20)
  expect(text()).toMatch(keypad)
  expect(voice.spoken).toEqual(spoken)
})

const repeated: Given[] = [
  ['dsjj', { bType: 'kd', intervalDuration: 0, duration: 0.3 }],
  ['dsjj', { bType: 'td', intervalDuration: 0, speed: 'celerity' }],
  ['listenheartcal', { duration: 0, speechspeed: 3 }],
  ['lightningcal', { disturb: 'none', stayduration: 0.1, duration: 0 }],
]

it.each(repeated)('lets each of some equal numbers be seen to come: %s %j', async (calcType, options) => {
  voice.fails = /5/
  const { at, coming, text } = start(calcType, options, { qa: { questions: [['25', '25', '25', '25']] } })
  const seen = new Set<object>()
  for (let second = 3; !keypad.test(text()); second += 0.05) {
    await at(second)
    coming().forEach(number => seen.add(number))
  }
  expect(seen.size).toBe(4)
})

const unheard: Given[] = [
  ['listenheartcal', { duration: 0, speechspeed: 1 }],
  ['dbz', { bType: 'td', intervalDuration: 0, speed: 'middle' }],
  ['dsjj', { bType: 'td', intervalDuration: 0, speed: 'middle' }],
  ['tingshuxieshu', { speed: 1, readTopicMode: 'join' }],
  ['tingshubozhu', { duration: 0, speed: 1, readTopicMode: 'join', visibleGraph: true }],
]

it.each(unheard)('shows a question that can\'t be read aloud: %s', async (calcType, options) => {
  const isChain = !calcType.startsWith('tingshu')
  voice.fails = isChain ? /5/ : /2/
  const { at, text } = start(calcType, options, { qa: { questions: [isChain ? ['12', '-5', '-7'] : ['12']], answers: ['12'] } })
  const seen = new Set<string>()
  for (let second = 3; !keypad.test(text()); second += 0.1) {
    await at(second)
    seen.add(text())
  }
  expect([...seen].filter(shown => /^[-\d]+$/.test(shown))).toEqual(isChain ? ['-5', '-7'] : ['12'])
  expect(toasts).toHaveLength(1)
  // Nothing is tried in vain.
  expect(voice.spoken.filter(text => /7/.test(text))).toEqual([])
})

it('waits for the beads that it asks about, asks for lost ones again, and can be left', async () => {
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
  const { at, text, leave } = start('kanzhuxieshu', { duration: 1, graph: 'cherry', isFlicker: false })
  const beads = () => images.filter(({ src }) => src.endsWith('cherry.png'))
  await at(2)
  expect(text()).toBe('')
  // Each time after a longer pause.
  for (const [before, next] of [3, 5, 9, 17].entries()) {
    expect(beads()).toHaveLength(before + 1)
    beads().at(-1)!.onerror()
    await at(next - 0.1)
    expect(beads()).toHaveLength(before + 1)
    await at(next)
  }
  expect(toasts).toEqual(['网络连接失败，请检查网络'])
  images.forEach(({ onload }) => onload())
  await at(17.1)
  expect(text()).toBe('3')
  leave()
})
