import type { CalcCfg, CalcOptionsRow, ExerciseQa, QaInfo } from '@/config/exercise'
import { expect, it } from 'vitest'
import { drawFrom, pick, randomInt, seeded } from '../random'
import { judge } from './judge'
import { starsFor } from './stars'
import { streams } from './streams'
import { percent, summary } from './summary'
import { merge, withoutAnswers, wrongRun } from './wrongRun'

const cfg: CalcCfg = { exerciseMode: 'settopic', calcType: 'watchbeadcal', gameType: 'practice', numberOfQuestion: 3, options: { columnRow: 'row' } }

/** Questions "1+at" whose answers are given as texts; a missing one wasn't answered. */
function row(answers: string[], userAnswers: (string | undefined)[], more: Partial<ExerciseQa> = {}, data: object = {}): CalcOptionsRow {
  const questions = answers.map((_, at) => ['1', `${at}`])
  return { title: '练习', data: { ...cfg, ...data } as CalcCfg, qa: { questions, answers, userAnswers: userAnswers as string[], questions1: [], answers1: [], userAnswers1: [], ...more } }
}

const flash = { calcType: 'lightningcal', options: { twins: true } }
const extended = { calcType: 'listenheartcal', params: { calsName: '扩位提速', apiName: 'increaseSpeedApi', apiParams: {} } }
const plainForm = (question?: string[], answer?: string) => ({ type: 'plminus', contrast: { question, answer } }) as QaInfo

/** 5+7 before 15+17; the second question was never extended, and stored sets hold no second stream. */
function listening(userAnswers: string[], userAnswers1: string[]) {
  return row(['32', '1'], userAnswers, { userAnswers1, questions: [['15', '17'], ['1', '0']], qaInfo: [plainForm(['5', '7'], '12'), plainForm()] }, extended)
}

it.each([
  ['1234', '1,234', true, 'correct'],
  ['5', '05', false, 'correct'],
  ['5', '5.0', false, 'error'],
  ['5', undefined, false, 'unsolved'],
  ['5', '', false, 'error'],
  ['9', 't_4__t_9', true, 'correct'],
  ['9', 't_4__f_8', false, 'error'],
  ['15', '12--15', true, 'correct'],
  ['15', '15--12', false, 'error'],
  ['1,234', '1233--1234', true, 'correct'],
  ['12余3', '12余3', true, 'correct'],
])('judges for %s the answer %s', (answer, given, counts, status) => {
  const answered = row([answer], [given])
  expect(judge(answered, 7)).toMatchObject({ duration: 7, correct_count: counts ? 1 : 0, incorrect_count: counts ? 0 : 1 })
  expect(summary([answered]).data[0]!.data[0]!.status).toBe(status)
})

it('counts both streams of a question, and shows them as they were asked', () => {
  const second = { questions1: [['2', '0'], ['2', '1']], answers1: ['2', '3'], userAnswers1: ['2', '9'] }
  const flashed = row(['1', '2'], ['1', '2'], second, flash)
  const sideBySide = row(['1', '2'], ['1', '2'], second, { calcType: 'twins' })
  const heard = listening(['32', '7'], ['12', '1'])
  const texts = (list: CalcOptionsRow) => summary([list]).data[0]!.data.map(({ text, status }) => `${text}${status === 'correct' ? '✓' : '✗'}`)

  expect([flashed, sideBySide, heard].map(one => judge(one, 0).correct_count)).toEqual([3, 3, 3])
  expect(texts(flashed)).toEqual(['1+0=✓', '2+0=✓', '1+1=✓', '2+1=✗'])
  expect(texts(sideBySide)).toEqual(['1+0=✓', '1+1=✓', '2+0=✓', '2+1=✗'])
  expect(texts(heard)).toEqual(['5+7=✓', '15+17=✓', '1+0=✓', '1+0=✗'])
})

it('shows a second stream without records of its own by its numbers', () => {
  const blank = { type: 'multi', symbol: 'x', isFill: true, fillCol: { o: '12', t: '3', tt: '36', key: 't' } } as QaInfo
  const both = row(['36'], [], { qaInfo: [blank], questions1: [['2', '3']], answers1: ['5'] })
  expect(summary([both]).data[0]!.data.map(({ text }) => text)).toEqual(['12×( )=36', '2+3='])
})

it('sums a list up', () => {
  const list = [row(['1', '2', '3'], ['1', '9']), row(['4'], ['4'])]
  expect(summary(list)).toMatchObject({ correctCount: 2, incorrectCount: 1, totalCount: 4, correctRate: '50%', incorrectRate: '25%', data: [{ title: '练习', correctRate: '33%' }, { correctRate: '100%' }] })
  expect(summary([])).toMatchObject({ totalCount: 0, correctRate: 'NaN%', data: [] })
  expect([percent(2, 3), percent(199, 200), percent(1, 200), percent(1, 201)]).toEqual([67, 100, 1, 0])
})

it.each([
  [7, 3, [60, 80, 100], 1],
  [17, 3, [60, 80, 100], 2],
  [199, 1, [60, 80, 100], 3],
  [1, 9, [60, 80, 100], 0],
  [0, 0, [0, 80, 100], 0],
])('gives %i right and %i wrong answers their stars', (right, wrong, rates, stars) => {
  const ranges = rates.map((rate, at) => ({ rate, star: at + 1 }))
  expect(starsFor(right, wrong, ranges)).toBe(stars)
})

it('lets the last star entry decide that is reached', () => {
  expect(starsFor(17, 3, [{ rate: 100, star: 3 }, { rate: 80, star: 2 }, { rate: 60, star: 1 }])).toBe(1)
})

it('asks again what was not right, in both streams, and puts the new answers back', () => {
  const right = row(['1', '2'], ['01', '2'])
  const twins = row(['1', '2', '3', '4', '5'], ['1', '0', '3', '4', '5'], {
    questions1: ['a', 'b', 'c', 'd', 'e'].map(name => [name]),
    answers1: ['6', '7', '8', '9', '10'],
    userAnswers1: ['6', '7', '8', '0', '10'],
  }, { calcType: 'twins' })
  const list = [right, twins, listening(['32', '1'], ['0', '1'])]
  const run = wrongRun(list)

  expect(run.map(({ index, questions }) => [index, questions])).toEqual([[1, [1, 3]], [2, [0]]])
  const [two, heard] = run.map(({ row }) => row) as [CalcOptionsRow, CalcOptionsRow]
  expect(two.qa).toMatchObject({ answers: ['2', '4'], questions1: [['b'], ['d']], answers1: ['7', '9'], userAnswers: [], userAnswers1: [] })
  expect(streams(heard).map(({ answers }) => answers)).toEqual([['12'], ['32']])

  two.qa.userAnswers.push('2', '4')
  two.qa.userAnswers1.push('7')
  heard.qa.userAnswers1.push('12')
  const merged = merge(list, run)
  expect(merged.map(({ qa }) => [qa.userAnswers, qa.userAnswers1])).toEqual([
    [['1', '2'], []],
    [['1', '2', '3', '4', '5'], ['6', '7', '8', '0', '10']],
    [['32', '1'], ['12', '1']],
  ])
  // What is on show stays as it was until the run has ended.
  expect(twins.qa.userAnswers[1]).toBe('0')
})

it('runs a list whole when nobody has answered it', () => {
  const list = [row(['1', '2'], ['1', '2']), listening(['32'], ['12'])]
  expect(wrongRun(list.slice(0, 1))).toEqual([])
  expect(wrongRun(list.map(withoutAnswers)).map(({ row }) => row)).toEqual(list.map(withoutAnswers))
})

it('never loses an answer, however often and however briefly the wrong questions are done again', () => {
  drawFrom(seeded(7))
  for (let round = 0; round < 200; round++) {
    /** What a student last answered to each question, under the question's own name. */
    const given = new Map<string, string>()
    const work = ({ qa }: CalcOptionsRow) => {
      const reached = randomInt(0, qa.questions.length)
      for (const [questions, answers, list] of [[qa.questions, qa.answers, 'userAnswers'], [qa.questions1, qa.answers1, 'userAnswers1']] as const) {
        qa[list] = answers.slice(0, reached).map(answer => pick([answer, `${answer}0`]))
        qa[list].forEach((answer, at) => given.set(questions[at]![0]!, answer))
      }
    }
    const names = (stream: string, length: number) => Array.from({ length }, (_, at) => [`${stream}${at}`])
    const answersTo = (questions: string[][]) => questions.map(() => `${randomInt(1, 99)}`)
    let list = ['a', 'b', 'c'].map((name) => {
      const [questions, questions1] = [names(name, randomInt(1, 6)), [] as string[][]]
      if (round % 2)
        questions1.push(...names(`${name}'`, questions.length))
      return row(answersTo(questions), [], { questions, questions1, answers1: answersTo(questions1) }, { calcType: 'twins' })
    })
    list.forEach(work)

    for (let again = 0; again < 3; again++) {
      const run = wrongRun(list)
      run.forEach(({ row }) => work(row))
      list = merge(list, run)
      const kept = list.flatMap(({ qa }) => [
        ...qa.questions.map(([name], at) => [name, qa.userAnswers[at]]),
        ...qa.questions1.map(([name], at) => [name, qa.userAnswers1[at]]),
      ])
      expect(kept).toEqual(kept.map(([name]) => [name, given.get(name!)]))
      // As it is sent, a question that was never reached isn't there at all.
      expect(JSON.stringify(list.map(({ qa }) => [qa.userAnswers, qa.userAnswers1]))).not.toContain('null')
    }
  }
  drawFrom()
})
