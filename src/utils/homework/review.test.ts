import type { QaInfo, TaskRow } from '@/config/exercise'
import type { Answers, SubHomework } from '@/config/service'
import { expect, it } from 'vitest'
import { doneCount, questionCount, reviewRows, selections } from './review'

const none = { questions: [], answers: [], userAnswers: [], questions1: [], answers1: [], userAnswers1: [] }
const task: SubHomework = {
  id: 1,
  homework_content: {
    mode: 'plminusV2',
    title: '加减综合',
    status: 'normal',
    exercise: { ...none, questions: [['1', '1'], ['2', '2'], ['3', '3']], answers: ['2', '4', '6'], questions1: [['5', '5']], answers1: ['10'] },
    data: { exerciseMode: 'plminusV2', calcType: 'watchbeadcal', gameType: 'practice', numberOfQuestion: 3, options: { columnRow: 'row' } },
  },
}
const oral: SubHomework = { id: 2, homework_content: { mode: 'kszy', title: '口述作业', status: 'normal', exercise: none, data: { options: { text: '背口诀' } } } }

/** The service keeps a question that was passed over as null. */
function homework(...runs: (string | null)[][]) {
  return {
    subHomework: [task, oral],
    studentSubHomework: runs.map(([second, ...first]) => ({
      sub_homework_id: 1,
      duration: 1,
      correct_count: 0,
      incorrect_count: 0,
      student_homework_content: { userAnswers: first, userAnswers1: second === undefined ? [] : [second] } as Answers,
    })),
  }
}

it.each([
  ['once, with an empty answer and a gap', homework(['10', '2', '', null]), { 当前错题: '2×1', 首次错题: '2×1', 未做题目: '3×0', 全部题目: '1×1 2×1 3×0 1×1' }],
  ['wrong at first and right at last', homework(['9', '3', '4'], ['10', '2', '5', '6']), { 当前错题: '2×2', 首次错题: '1×2 1×2', 未做题目: '', 全部题目: '1×2 2×2 3×1 1×2' }],
  ['never', homework(), { 当前错题: '', 首次错题: '', 未做题目: '1×0 2×0 3×0 1×0', 全部题目: '1×0 2×0 3×0 1×0' }],
])('sorts what a child answered %s', (_, work, expected) => {
  const shown = selections.map(selection => [selection.title, reviewRows(work, task, selection).map(row => `${row.position}×${row.redoCount}`).join(' ')])
  expect(Object.fromEntries(shown)).toEqual(expected)
  expect(questionCount(work.subHomework)).toBe(4)
  expect(reviewRows(work, oral, selections[3]!)).toEqual([])
})

it('counts an extended question as often as it is asked, and what a child went through in its latest runs', () => {
  const { homework_content } = task
  const info = { type: 'plminus', contrast: { question: ['1', '2'], answer: '3' } } as QaInfo
  const extended = { ...homework_content, exercise: { ...none, questions: [['11', '12']], answers: ['23'], qaInfo: [info] } }
  const heard = { ...extended, data: { ...extended.data, calcType: 'listenheartcal', params: { apiName: 'increaseSpeedApi' } } } as unknown as TaskRow
  expect([extended, heard].map(homework_content => questionCount([{ id: 3, homework_content }]))).toEqual([1, 2])
  expect([homework(), homework(['10', '2', '', null]), homework(['9', '3', '4'], ['10', '2'])].map(doneCount)).toEqual([0, 4, 2])
})
