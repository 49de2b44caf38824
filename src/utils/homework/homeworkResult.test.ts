import type { CalcCfg } from '@/config/exercise'
import type { HomeworkDetail, SubHomework } from '@/config/service'
import { describe, expect, it } from 'vitest'
import { hasSameValue } from '../drill/typedAnswers'
import { countAnswers } from '../practice/judge'
import { summarizeResults } from '../practice/summary'
import { calculateHomeworkResult, isGoodEnoughForPoster } from './homeworkResult'
import { getDrillOfTask, getLatestSubmission, getTaskTypeName } from './tasks'

const exercise = { questions: [['1', '2']], answers: ['3'], userAnswers: [], questions1: [], answers1: [], userAnswers1: [] }
const createConfig = (changes: object) => ({ exerciseMode: 'plminusV2', calcType: 'watchheartcal', gameType: 'practice', numberOfQuestion: 1, options: {}, ...changes }) as CalcCfg

function createDrillTask(id: number, title: string, changes: object = {}): SubHomework {
  return { id, homework_content: { mode: 'zzct', title, status: 'normal', exercise, data: createConfig(changes) } }
}
function createOralTask(id: number): SubHomework {
  return { id, homework_content: { mode: 'kszy', title: '口述作业', status: 'normal', exercise, data: { options: { text: '背口诀' } } } }
}

function createHomework(subHomework: SubHomework[], ...submissions: [taskId: number, rightCount: number, wrongCount: number][]): HomeworkDetail {
  return {
    id: 1,
    homework: { title: '综合练习', end_time: '' },
    subHomework,
    studentSubHomework: submissions.map(([sub_homework_id, correct_count, incorrect_count]) =>
      ({ sub_homework_id, correct_count, incorrect_count, duration: 10, student_homework_content: { userAnswers: [], userAnswers1: [] } })),
    done: 1,
    comment: '',
    totalTime: 0,
    correctRate: '1%',
    done_time: '',
  }
}

describe('result of a homework', () => {
  it('counts only the latest submission of each task, and gives every question the same weight', () => {
    const homework = createHomework([createDrillTask(1, 'a'), createOralTask(2), createDrillTask(3, 'not done')], [1, 0, 10], [2, 1, 0], [1, 9, 1])
    expect(getLatestSubmission(homework, createDrillTask(1, 'a'))?.correct_count).toBe(9)
    expect(calculateHomeworkResult(homework)).toEqual({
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
  ])('rates %i right and %i wrong answers as %s', (rightCount, wrongCount, rate, isGoodEnough) => {
    const result = calculateHomeworkResult(createHomework([createDrillTask(1, 'a')], [1, rightCount, wrongCount]))
    expect(result.correctRate).toBe(rate)
    expect(result.chart[0]!.value).toBe(rate === '-' ? '0' : rate.replace('%', ''))
    expect(isGoodEnoughForPoster(result)).toBe(isGoodEnough)
  })

  it.each<[string, object, string]>([
    ['加减综合 · 均匀题型 · 看心算', {}, '加减综合\n均匀题型'],
    ['打百子', { exerciseMode: 'dbz' }, '打百子'],
    ['x', { exerciseMode: 'settopic', params: { calc: '加减算' } }, '综合出题\n加减算 · 看心算'],
    ['x', { exerciseMode: 'formulas', params: { formulasGroup: '满五加' }, calcType: 'lightningcal' }, '口诀出题\n满五加 · 闪电算'],
    ['x', { exerciseMode: 'expertdrill', params: { level: 3 }, calcType: 'listenheartcal' }, '能手出题\n3级 · 听心算'],
    ['x', { exerciseMode: 'leveldrill', params: { level: '3' }, calcType: 'watchbeadcal' }, '级别出题 · 看珠算'],
    ['x', { exerciseMode: 'settopic', calcType: 'marathon' }, '综合出题'],
  ])('labels the task %s with the settings %o on the chart as %j', (title, changes, label) => {
    expect(calculateHomeworkResult(createHomework([createDrillTask(1, title, changes)], [1, 1, 0])).chart[0]!.label).toBe(label)
  })
})

it('returns the name of each task, and no drill for an oral task', () => {
  expect([createOralTask(1), createDrillTask(2, 'a'), createDrillTask(3, 'a', { isListen: true, calcType: 'listenheartcal' }), createDrillTask(4, 'a', { calcType: 'dbz' })].map(getTaskTypeName))
    .toEqual(['口述作业', '看心算', '听珠算', '打百子'])
  expect(getDrillOfTask(createOralTask(1))).toBeUndefined()
  expect(getDrillOfTask(createDrillTask(2, 'a'))).toMatchObject({ title: 'a', qa: exercise })
})

it('adds missing lists and options to an old stored task, and converts its short answers to text', () => {
  const { homework_content: { exercise: { questions1, answers1, ...exercise }, data: { options, ...data }, ...task } } = createDrillTask(1, 'a') as any
  const qaInfo = [{ contrast: { answer: '1,011' } }, { contrast: { answer: 12 } }, { contrast: {} }]
  expect(getDrillOfTask({ homework_content: { ...task, exercise: { ...exercise, answers1: null, qaInfo }, data } })).toMatchObject({
    qa: { questions: exercise.questions, questions1: [], answers1: [], qaInfo: [{ contrast: { answer: '1011' } }, { contrast: { answer: '12' } }, { contrast: {} }] },
    data: { options: { columnRow: 'row' } },
  })
})

const multiplicationSettings = (decimalCount: number) => ({ params: { calsName: '乘算综合', apiName: 'synthesisMultipliApi', apiParams: { answerDecimalCount: decimalCount } } })
const localSettings = (calc: string) => ({ params: { calc, divis: { mode: 'onetick' } } })

it.each<[string, object, [question: string, expectedAnswer: string | number, typedAnswer: string, isRight: boolean][]]>([
  ['rounds answers to 2 decimals', multiplicationSettings(2), [
    ['12.25 x1.02', '12.5', '12.50', true],
    ['12.25 x1.02', '12.50', '12.5', true],
    ['1.5 x3', '4.5', '4.50', true],
    ['2.5 x0.8', '2', '2.00', true],
    ['2.5 x0.8', '2', '20', false],
    ['1.25 x1.05', '1.31', '1.3125', false],
    ['500 x4', '2,000', '2000', true],
    ['500 x4', 2000, '2000.00', true],
  ]],
  ['shows the hint to keep 2 decimals beside one question', localSettings('除算'), [['8 ÷3', '2.67', '2.67', true], ['7 ÷2', '3.5', '3.50', true], ['6 ÷3', '2', '2.00', true]]],
  ['has only exact answers', localSettings('除算'), [['7 ÷2', '3.5', '3.50', false], ['6 ÷3', '2', '2.0', false]]],
  ['rounds answers to whole numbers', multiplicationSettings(0), [['2.5 x2', '5', '5.0', false], ['2.5 x0.9', '2', '2.0', true]]],
  ['has answers with a remainder', localSettings('除算'), [['8 ÷3', '2......2', '2......20', false], ['8003 ÷4', '2,000余3', '2000余3', true]]],
  ['adds numbers', {}, [['2 3', 5, '5', true], ['2 3', '5', '5.0', false], ['1200 800', '2,000', '2000', true], ['1200 800', 2000, '2001', false]]],
])('checks the typed answers of a stored drill that %s', (_, changes, cases) => {
  const exercise = { questions: cases.map(([question]) => question.split(' ')), answers: cases.map(([, expectedAnswer]) => expectedAnswer) } as any
  const drill = getDrillOfTask({ homework_content: { mode: 'zzct', title: '', status: 'normal', exercise, data: createConfig(changes) } })!
  drill.qa.userAnswers = cases.map(([,, typedAnswer]) => typedAnswer)
  const expectedResults = cases.map(testCase => testCase[3])
  expect(summarizeResults([drill]).data[0]!.data.map(({ status }) => status === 'correct')).toEqual(expectedResults)
  expect(countAnswers(drill, 1).correct_count).toBe(expectedResults.filter(Boolean).length)
  // The running drill must accept every answer that counts as right later.
  cases.forEach(([,, typedAnswer, isRight], index) => isRight && expect(hasSameValue(typedAnswer, drill.qa.answers[index]!)).toBe(true))
})
