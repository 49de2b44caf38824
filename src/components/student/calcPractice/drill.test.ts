import type { Script } from './drill'
import type { CalcCfg, CalcOptionsRow, ExerciseQa } from '@/config/exercise'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { onShow } from '@/utils/clock'
import { Lifetime } from '@/utils/lifetime'
import { Drill } from './drill'

/** Everything that could be heard or seen, with the second in which it came. */
let log: string[]
let began: number
const note = (what: string) => void log.push(`${(Date.now() - began) / 1000} ${what}`)
/** How long every spoken text takes. */
let speech = 0

vi.mock('@/utils/speech', () => ({ convertSound: String }))
vi.mock('@/utils/notice', () => ({ toast: (_: string, text: string) => note(text) }))
vi.mock('@/utils/audios', () => ({
  AudioCtrl: {
    getAC: () => ({
      async sound(what: string | string[]) {
        note(typeof what === 'string' ? what : what.join(''))
        if (typeof what !== 'string')
          await new Promise(resolve => setTimeout(resolve, speech * 1000))
      },
      stopSound: () => note('silence'),
    }),
  },
}))

beforeEach(() => {
  vi.useFakeTimers()
  vi.stubGlobal('localStorage', { setItem() {}, removeItem() {} })
  log = []
  began = Date.now()
  speech = 0
})
afterEach(() => vi.useRealTimers())

const script: Script = async (drill) => {
  await drill.announce(1.5)
  drill.present()
  await drill.wait(2)
  return drill.answer()
}

function start(cfg: Partial<CalcCfg> = {}, qa: Partial<ExerciseQa> = {}, question = script, lives = 2) {
  const row = {
    title: '',
    data: { calcType: 'watchheartcal', gameType: 'practice', options: {}, ...cfg },
    qa: { questions: [['1', '2'], ['3', '4']], answers: ['3', '7'], userAnswers: [], questions1: [], answers1: [], userAnswers1: [], ...qa },
  } as unknown as CalcOptionsRow
  const life = new Lifetime()
  let covers = 0
  const drill: Drill = new Drill(row, {
    life,
    cover: () => {
      covers++
      return () => covers = 0
    },
    keypad: () => null,
    footer: () => ({
      createRecordTimer: () => note('clock'),
      clearRecordTimer() {},
      endTime: () => void drill.endcalc(12, 'end'),
      minusLifeNumber() {
        note('life lost')
        if (--lives > 0)
          return false
        void drill.endcalc(9, 'life')
        return true
      },
    }),
    ended: seconds => note(`ended after ${seconds}`),
  })
  void drill.run(question)
  return { drill, row, life, covered: () => covers > 0 }
}

const pass = (seconds: number) => vi.advanceTimersByTimeAsync(seconds * 1000)

it('counts down, announces, presents and takes the answers of all questions', async () => {
  const { drill, row, covered } = start()
  await pass(2.9)
  expect(drill.ready).toBe(1)
  await pass(0.1)
  expect([drill.ready, drill.loopStatus]).toEqual([0, 'number'])
  await pass(1.5)
  expect(drill.loopStatus).toBe('operand')
  await pass(2)
  expect(drill.loopStatus).toBe('answer')

  drill.confirm('')
  expect(row.qa.userAnswers).toEqual([])
  drill.confirm('3.0')
  drill.confirm('4')
  expect(covered()).toBe(true)
  await pass(0.5)
  expect([drill.questionIndex, drill.loopStatus, covered()]).toEqual([1, 'number', false])
  await pass(3.5)
  drill.confirm('8')
  await pass(0.5)
  expect(row.qa.userAnswers).toEqual(['3.0', '8'])
  expect(log).toEqual(['0 dududoo', '3 第1题', '4 clock', '6.5 输入内容不能为空！', '7 第2题', '11 silence', '11 ended after 12'])
})

it('goes on only when the number of the question is spoken', async () => {
  speech = 4
  const { drill } = start()
  await pass(6.9)
  expect(drill.loopStatus).toBe('number')
  await pass(0.1)
  expect(drill.loopStatus).toBe('operand')
})

it.each([
  ['a wrong answer', '4', 2, ['life lost', 'fail', '第2题']],
  ['the same value', '3.00', 2, ['第2题']],
  ['the last life', '4', 1, ['life lost', 'silence', 'fail', 'silence', 'ended after 9']],
])('takes a life where lives count: %s', async (_, typed, lives, after) => {
  const { drill, covered } = start({ gameType: 'emigrated' }, {}, script, lives)
  await pass(6.5)
  log = []
  drill.confirm(typed)
  await pass(0.5)
  expect(drill.verdict?.message).toBe(lives === 1 ? '再接再厉哦' : undefined)
  expect(covered()).toBe(false)
  await pass(1.6)
  expect(log.map(line => line.replace(/^\S+ /, ''))).toEqual(after)
})

it('loses one life for two wrong answers, and asks for both', async () => {
  const { drill, row } = start({ gameType: 'emigrated' }, { answers1: ['5', '5'] }, async (drill) => {
    await drill.wait(1)
    return drill.answer([{}, { to: 'userAnswers1' }])
  }, 3)
  await pass(4)
  drill.confirm('1')
  expect([drill.isLockUp, drill.focusInput]).toEqual([false, 1])
  drill.confirm('2')
  await pass(0.5)
  expect([row.qa.userAnswers, row.qa.userAnswers1]).toEqual([['1'], ['2']])
  expect(log.filter(line => line.endsWith('life lost'))).toHaveLength(1)
})

it('ends as ever when the time runs out just after the last answer', async () => {
  const { drill } = start({}, { questions: [['1']], answers: ['1'] })
  await pass(6.5)
  log = []
  drill.confirm('1')
  await pass(0.2)
  void drill.endcalc(60, 'time')
  expect(drill.verdict).toBeUndefined()
  await pass(5)
  expect(log).toEqual(['7 silence', '7 ended after 12'])
})

it.each([
  ['has answered all', ({ drill }: ReturnType<typeof start>) => drill.confirm('1'), '7 ended after 12'],
  ['has run out of time', ({ drill }: ReturnType<typeof start>) => void drill.endcalc(60, 'time'), '8 ended after 60'],
])('ends also for a child that puts the device away as soon as it %s', async (_, end, ended) => {
  const run = start({}, { questions: [['1']], answers: ['1'] })
  await pass(6.5)
  end(run)
  onShow.stop()
  await pass(5)
  onShow.go()
  expect(log.at(-1)).toBe(ended)
})

it('asks and says nothing more once the time has run out', async () => {
  speech = 3
  const { drill, row } = start({}, {}, async (drill) => {
    await drill.announce(1.5)
    await drill.read('十二')
    await drill.read('五')
    return drill.answer()
  })
  await pass(8)
  log = []
  void drill.endcalc(60, 'time')
  drill.confirm('3')
  await pass(10)
  expect(log).toEqual(['8 silence', '8 fail', '9.5 silence', '9.5 ended after 60'])
  expect(row.qa.userAnswers).toEqual([])
})

it.each([1, 3.2, 5, 6.6])('leaves nothing behind when it is left after %d s', async (seconds) => {
  const { drill, life, covered } = start()
  await pass(seconds)
  drill.confirm('3')
  life.end()
  log = []
  await pass(100)
  expect([log, covered(), vi.getTimerCount()]).toEqual([[], false, 0])
})

it.each([[[]], [[['1'], []]]])('ends at once with the questions %j', async (questions) => {
  start({}, { questions })
  expect(log).toEqual(['0 silence', '0 ended after 0'])
})
