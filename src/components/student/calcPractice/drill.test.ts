import type { AskQuestion } from './drill'
import type { CalcCfg, CalcOptionsRow, ExerciseQa } from '@/config/exercise'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { visibleTimeClock } from '@/utils/clock'
import { Lifetime } from '@/utils/lifetime'
import { Drill } from './drill'

/** Sounds, spoken texts, messages and events, each with the time in seconds: "3 第1题". */
let log: string[]
let startTime: number
const logEvent = (event: string) => void log.push(`${(Date.now() - startTime) / 1000} ${event}`)
/** Duration of every spoken text, in seconds. */
let speechDuration = 0

vi.mock('@/utils/spokenNumbers', () => ({ convertSound: String }))
vi.mock('@/utils/notice', () => ({ toast: (_: string, text: string) => logEvent(text) }))
vi.mock('@/utils/audios', () => ({
  AudioCtrl: {
    getAC: () => ({
      sound: logEvent,
      async speak(texts: string[], life: Lifetime) {
        logEvent(texts.join(''))
        await life.wait(speechDuration * 1000)
      },
      stopSound: () => logEvent('silence'),
    }),
  },
}))

beforeEach(() => {
  vi.useFakeTimers()
  vi.stubGlobal('localStorage', { setItem() {}, removeItem() {} })
  log = []
  startTime = Date.now()
  speechDuration = 0
})
afterEach(() => vi.useRealTimers())

const askDefaultQuestion: AskQuestion = async (drill) => {
  await drill.announceQuestion(1.5)
  drill.showOperand()
  await drill.wait(2)
  return drill.askForAnswers()
}

function startDrill(cfg: Partial<CalcCfg> = {}, qa: Partial<ExerciseQa> = {}, askQuestion = askDefaultQuestion, lives = 2) {
  const row = {
    title: '',
    data: { calcType: 'watchheartcal', gameType: 'practice', options: {}, ...cfg },
    qa: { questions: [['1', '2'], ['3', '4']], answers: ['3', '7'], userAnswers: [], questions1: [], answers1: [], userAnswers1: [], ...qa },
  } as unknown as CalcOptionsRow
  const life = new Lifetime()
  let overlayCount = 0
  const drill: Drill = new Drill(row, {
    life,
    showLoadingOverlay: () => {
      overlayCount++
      return () => overlayCount = 0
    },
    getKeypad: () => null,
    getFooter: () => ({
      createRecordTimer: () => logEvent('clock'),
      clearRecordTimer() {},
      endTime: () => void drill.endcalc(12, 'end'),
      minusLifeNumber() {
        logEvent('life lost')
        if (--lives > 0)
          return false
        void drill.endcalc(9, 'life')
        return true
      },
    }),
    onEnd: seconds => logEvent(`ended after ${seconds}`),
  })
  void drill.run(askQuestion)
  return { drill, row, life, hasOverlay: () => overlayCount > 0 }
}

const passTime = (seconds: number) => vi.advanceTimersByTimeAsync(seconds * 1000)

it('shows the countdown, then asks all questions and stores the typed answers', async () => {
  const { drill, row, hasOverlay } = startDrill()
  await passTime(2.9)
  expect(drill.ready).toBe(1)
  await passTime(0.1)
  expect([drill.ready, drill.loopStatus]).toEqual([0, 'number'])
  await passTime(1.5)
  expect(drill.loopStatus).toBe('operand')
  await passTime(2)
  expect(drill.loopStatus).toBe('answer')

  drill.submitAnswer('')
  expect(row.qa.userAnswers).toEqual([])
  drill.submitAnswer('3.0')
  drill.submitAnswer('4')
  expect(hasOverlay()).toBe(true)
  await passTime(0.5)
  expect([drill.questionIndex, drill.loopStatus, hasOverlay()]).toEqual([1, 'number', false])
  await passTime(3.5)
  drill.submitAnswer('8')
  await passTime(0.5)
  expect(row.qa.userAnswers).toEqual(['3.0', '8'])
  expect(log).toEqual(['0 dududoo', '3 第1题', '4 clock', '6.5 输入内容不能为空！', '7 第2题', '11 silence', '11 ended after 12'])
})

it('writes into local storage what it displays, so that other programs can see it', async () => {
  const flags: Record<string, string> = {}
  vi.stubGlobal('localStorage', { setItem: (name: string, value: string) => flags[name] = value, removeItem() {} })
  startDrill()
  await passTime(3)
  expect(flags).toEqual({ question_index: '1', equation: '' })
  await passTime(1.5)
  expect(flags).toEqual({ question_index: '1', equation: '1', write_questions: '' })
})

it('shows the operands only after the question number has been spoken', async () => {
  speechDuration = 4
  const { drill } = startDrill()
  await passTime(6.9)
  expect(drill.loopStatus).toBe('number')
  await passTime(0.1)
  expect(drill.loopStatus).toBe('operand')
})

it.each([
  ['a wrong answer', '4', 2, ['life lost', 'fail', '第2题']],
  ['the same value', '3.00', 2, ['第2题']],
  ['the last life', '4', 1, ['life lost', 'silence', 'fail', 'silence', 'ended after 9']],
])('a wrong answer costs a life, but the same value in another notation doesn\'t: %s', async (_, typedAnswer, lives, expectedEvents) => {
  const { drill, hasOverlay } = startDrill({ gameType: 'emigrated' }, {}, askDefaultQuestion, lives)
  await passTime(6.5)
  log = []
  drill.submitAnswer(typedAnswer)
  await passTime(0.5)
  expect(drill.resultOverlay?.message).toBe(lives === 1 ? '再接再厉哦' : undefined)
  expect(hasOverlay()).toBe(false)
  await passTime(1.6)
  expect(log.map(line => line.replace(/^\S+ /, ''))).toEqual(expectedEvents)
})

it('two wrong answers to the same question cost only one life', async () => {
  const { drill, row } = startDrill({ gameType: 'emigrated' }, { answers1: ['5', '5'] }, async (drill) => {
    await drill.wait(1)
    return drill.askForAnswers([{}, { userAnswersKey: 'userAnswers1' }])
  }, 3)
  await passTime(4)
  drill.submitAnswer('1')
  expect([drill.isLockUp, drill.focusInput]).toEqual([false, 1])
  drill.submitAnswer('2')
  await passTime(0.5)
  expect([row.qa.userAnswers, row.qa.userAnswers1]).toEqual([['1'], ['2']])
  expect(log.filter(line => line.endsWith('life lost'))).toHaveLength(1)
})

it('ends normally if the time runs out just after the last answer', async () => {
  const { drill } = startDrill({}, { questions: [['1']], answers: ['1'] })
  await passTime(6.5)
  log = []
  drill.submitAnswer('1')
  await passTime(0.2)
  void drill.endcalc(60, 'time')
  expect(drill.resultOverlay).toBeUndefined()
  await passTime(5)
  expect(log).toEqual(['7 silence', '7 ended after 12'])
})

it.each([
  ['has given the last answer', ({ drill }: ReturnType<typeof startDrill>) => drill.submitAnswer('1'), '7 ended after 12'],
  ['has no time left', ({ drill }: ReturnType<typeof startDrill>) => void drill.endcalc(60, 'time'), '8 ended after 60'],
])('ends even if the page is hidden as soon as the child %s', async (_, endDrill, expectedEvent) => {
  const runningDrill = startDrill({}, { questions: [['1']], answers: ['1'] })
  await passTime(6.5)
  endDrill(runningDrill)
  visibleTimeClock.pause()
  await passTime(5)
  visibleTimeClock.resume()
  expect(log.at(-1)).toBe(expectedEvent)
})

it('stops speaking and ignores answers after the time has run out', async () => {
  speechDuration = 3
  const { drill, row } = startDrill({}, {}, async (drill) => {
    await drill.announceQuestion(1.5)
    await drill.speakOperand('十二')
    await drill.speakOperand('五')
    return drill.askForAnswers()
  })
  await passTime(8)
  log = []
  void drill.endcalc(60, 'time')
  drill.submitAnswer('3')
  await passTime(10)
  expect(log).toEqual(['8 silence', '8 fail', '9.5 silence', '9.5 ended after 60'])
  expect(row.qa.userAnswers).toEqual([])
})

it('reads the next question aloud again after the speech has failed once', async () => {
  const { drill } = startDrill({}, {}, async (drill) => {
    // The simulated speech always fails.
    await drill.speakOperand(drill.operands[0]!)
    return drill.askForAnswers()
  })
  await passTime(5)
  expect([log.at(-1), drill.hasSpeechFailed]).toEqual(['4 clock', true])
  log = []
  drill.submitAnswer('3')
  await passTime(0.5)
  expect(log[0]).toBe('5.5 3')
})

it.each([1, 3.2, 5, 6.6])('stops all timers and sounds when the child leaves the drill after %d s', async (seconds) => {
  const { drill, life, hasOverlay } = startDrill()
  await passTime(seconds)
  drill.submitAnswer('3')
  life.end()
  log = []
  await passTime(100)
  expect([log, hasOverlay(), vi.getTimerCount()]).toEqual([[], false, 0])
})

it.each([[[]], [[['1'], []]]])('ends immediately if questions or operands are missing: %j', async (questions) => {
  startDrill({}, { questions })
  expect(log).toEqual(['0 silence', '0 ended after 0'])
})
