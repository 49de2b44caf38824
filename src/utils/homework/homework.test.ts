import type { CalcCfg } from '@/config/exercise'
import type { HomeworkDetail, SubHomework } from '@/config/service'
import { describe, expect, it } from 'vitest'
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
  expect(drillOf({ homework_content: { ...task, exercise, data } })).toMatchObject({
    qa: { questions: exercise.questions, questions1: [], answers1: [] },
    data: { options: { columnRow: 'row' } },
  })
})
