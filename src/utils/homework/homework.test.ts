import type { CalcCfg } from '@/config/exercise'
import type { HomeworkDetail, SubHomework } from '@/config/service'
import { describe, expect, it } from 'vitest'
import { sameValue } from '../drill/answers'
import { judge } from '../practice/judge'
import { summary } from '../practice/summary'
import { achievement, isPresentable } from './achievement'
import { drillOf, kindOf, latestSubmission } from './tasks'

const exercise = { questions: [['1', '2']], answers: ['3'], userAnswers: [], questions1: [], answers1: [], userAnswers1: [] }
const cfg = (rest: object) => ({ exerciseMode: 'plminusV2', calcType: 'watchheartcal', gameType: 'practice', numberOfQuestion: 1, options: {}, ...rest }) as CalcCfg

function drill(id: number, title: string, data: object = {}): SubHomework {
  return { id, homework_content: { mode: 'zzct', title, status: 'normal', exercise, data: cfg(data) } }
}
function oral(id: number): SubHomework {
  return { id, homework_content: { mode: 'kszy', title: '口述作业', status: 'normal', exercise, data: { options: { text: '背口诀' } } } }
}

/** Runs as task, right, wrong. */
function work(subHomework: SubHomework[], ...runs: [task: number, right: number, wrong: number][]): HomeworkDetail {
  return {
    id: 1,
    homework: { title: '综合练习', end_time: '' },
    subHomework,
    studentSubHomework: runs.map(([sub_homework_id, correct_count, incorrect_count]) =>
      ({ sub_homework_id, correct_count, incorrect_count, duration: 10, student_homework_content: { userAnswers: [], userAnswers1: [] } })),
    done: 1,
    comment: '',
    totalTime: 0,
    correctRate: '1%',
    done_time: '',
  }
}

describe('what was achieved', () => {
  it('counts the latest run of each task, and every question alike', () => {
    const detail = work([drill(1, 'a'), oral(2), drill(3, 'not done')], [1, 0, 10], [2, 1, 0], [1, 9, 1])
    expect(latestSubmission(detail, drill(1, 'a'))?.correct_count).toBe(9)
    expect(achievement(detail)).toEqual({
      chart: [{ label: 'a', value: '90' }, { label: '口述作业', value: '100' }],
      totalSmallCount: 11,
      incorrectTotalCount: 1,
      correctRate: '91%',
    })
  })

  it.each([
    [2, 1, '67%', true],
    [1, 7, '13%', false],
    [119, 81, '60%', true],
    [59, 41, '59%', false],
    [0, 4, '0%', false],
    [0, 0, '-', false],
  ])('%i right and %i wrong are %s', (right, wrong, rate, presentable) => {
    const result = achievement(work([drill(1, 'a')], [1, right, wrong]))
    expect(result.correctRate).toBe(rate)
    expect(result.chart[0]!.value).toBe(rate === '-' ? '0' : rate.replace('%', ''))
    expect(isPresentable(result)).toBe(presentable)
  })

  it.each<[string, object, string]>([
    ['加减综合 · 均匀题型 · 看心算', {}, '加减综合\n均匀题型'],
    ['打百子', { exerciseMode: 'dbz' }, '打百子'],
    ['x', { exerciseMode: 'settopic', params: { calc: '加减算' } }, '综合出题\n加减算 · 看心算'],
    ['x', { exerciseMode: 'formulas', params: { formulasGroup: '满五加' }, calcType: 'lightningcal' }, '口诀出题\n满五加 · 闪电算'],
    ['x', { exerciseMode: 'expertdrill', params: { level: 3 }, calcType: 'listenheartcal' }, '能手出题\n3级 · 听心算'],
    ['x', { exerciseMode: 'leveldrill', params: { level: '3' }, calcType: 'watchbeadcal' }, '级别出题 · 看珠算'],
    ['x', { exerciseMode: 'settopic', calcType: 'marathon' }, '综合出题'],
  ])('the task %s %o stands on the chart as %j', (title, data, label) => {
    expect(achievement(work([drill(1, title, data)], [1, 1, 0])).chart[0]!.label).toBe(label)
  })
})

it('names the kind of a task; only oral ones have no drill', () => {
  expect([oral(1), drill(2, 'a'), drill(3, 'a', { isListen: true, calcType: 'listenheartcal' }), drill(4, 'a', { calcType: 'dbz' })].map(kindOf))
    .toEqual(['口述作业', '看心算', '听珠算', '打百子'])
  expect(drillOf(oral(1))).toBeUndefined()
  expect(drillOf(drill(2, 'a'))).toMatchObject({ title: 'a', qa: exercise })
})

it('completes a task that was kept before a list or a choice was there', () => {
  const { homework_content: { exercise: { questions1, answers1, ...exercise }, data: { options, ...data }, ...task } } = drill(1, 'a') as any
  expect(drillOf({ homework_content: { ...task, exercise: { ...exercise, answers1: null }, data } })).toMatchObject({
    qa: { questions: exercise.questions, questions1: [], answers1: [] },
    data: { options: { columnRow: 'row' } },
  })
})

const products = (places: number) => ({ params: { calsName: '乘算综合', apiName: 'synthesisMultipliApi', apiParams: { answerDecimalCount: places } } })
const free = (calc: string) => ({ params: { calc, divis: { mode: 'onetick' } } })

it.each<[string, object, [question: string, key: string | number, typed: string, right: boolean][]]>([
  ['keeps 2 decimals', products(2), [
    ['12.25 x1.02', '12.5', '12.50', true],
    ['12.25 x1.02', '12.50', '12.5', true],
    ['1.5 x3', '4.5', '4.50', true],
    ['2.5 x0.8', '2', '2.00', true],
    ['2.5 x0.8', '2', '20', false],
    ['1.25 x1.05', '1.31', '1.3125', false],
    ['500 x4', '2,000', '2000', true],
    ['500 x4', 2000, '2000.00', true],
  ]],
  ['has said once that 2 decimals are kept', free('除算'), [['8 ÷3', '2.67', '2.67', true], ['7 ÷2', '3.5', '3.50', true], ['6 ÷3', '2', '2.00', true]]],
  ['rounds nothing', free('除算'), [['7 ÷2', '3.5', '3.50', false], ['6 ÷3', '2', '2.0', false]]],
  ['keeps whole numbers', products(0), [['2.5 x2', '5', '5.0', false], ['2.5 x0.9', '2', '2.0', true]]],
  ['asks for a remainder', free('除算'), [['8 ÷3', '2......2', '2......20', false], ['8003 ÷4', '2,000余3', '2000余3', true]]],
  ['adds', {}, [['2 3', 5, '5', true], ['2 3', '5', '5.0', false], ['1200 800', '2,000', '2000', true], ['1200 800', 2000, '2001', false]]],
])('judges what was typed in a stored drill that %s', (_, data, asked) => {
  const exercise = { questions: asked.map(([question]) => question.split(' ')), answers: asked.map(([, key]) => key) } as any
  const row = drillOf({ homework_content: { mode: 'zzct', title: '', status: 'normal', exercise, data: cfg(data) } })!
  row.qa.userAnswers = asked.map(([,, typed]) => typed)
  const right = asked.map(one => one[3])
  expect(summary([row]).data[0]!.data.map(({ status }) => status === 'correct')).toEqual(right)
  expect(judge(row, 1).correct_count).toBe(right.filter(Boolean).length)
  // While the drill runs, values count.
  asked.forEach(([,, typed, right], at) => right && expect(sameValue(typed, row.qa.answers[at]!)).toBe(true))
})
