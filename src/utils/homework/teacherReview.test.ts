import type { QaInfo, TaskRow } from '@/config/exercise'
import type { Answers, SubHomework } from '@/config/service'
import { expect, it } from 'vitest'
import { countHomeworkQuestions, countSubmittedQuestions, getReviewedQuestions, reviewFilters } from './teacherReview'

const emptyQa = { questions: [], answers: [], userAnswers: [], questions1: [], answers1: [], userAnswers1: [] }
const task: SubHomework = {
  id: 1,
  homework_content: {
    mode: 'plminusV2',
    title: '加减综合',
    status: 'normal',
    exercise: { ...emptyQa, questions: [['1', '1'], ['2', '2'], ['3', '3']], answers: ['2', '4', '6'], questions1: [['5', '5']], answers1: ['10'] },
    data: { exerciseMode: 'plminusV2', calcType: 'watchbeadcal', gameType: 'practice', numberOfQuestion: 3, options: { columnRow: 'row' } },
  },
}
const oralTask: SubHomework = { id: 2, homework_content: { mode: 'kszy', title: '口述作业', status: 'normal', exercise: emptyQa, data: { options: { text: '背口诀' } } } }

/**
 * Each submission begins with the answer to the question in `questions1`. The answers to `questions` follow. The
 * service stores a skipped question as null.
 */
function createHomework(...submissions: (string | null)[][]) {
  return {
    subHomework: [task, oralTask],
    studentSubHomework: submissions.map(([secondStreamAnswer, ...firstStreamAnswers]) => ({
      sub_homework_id: 1,
      duration: 1,
      correct_count: 0,
      incorrect_count: 0,
      student_homework_content: { userAnswers: firstStreamAnswers, userAnswers1: secondStreamAnswer === undefined ? [] : [secondStreamAnswer] } as Answers,
    })),
  }
}

it.each([
  ['submitted once, with an empty and a skipped answer', createHomework(['10', '2', '', null]), { 当前错题: '2×1', 首次错题: '2×1', 未做题目: '3×0', 全部题目: '1×1 2×1 3×0 1×1' }],
  ['submitted twice, with other answers', createHomework(['9', '3', '4'], ['10', '2', '5', '6']), { 当前错题: '2×2', 首次错题: '1×2 1×2', 未做题目: '', 全部题目: '1×2 2×2 3×1 1×2' }],
  ['never submitted', createHomework(), { 当前错题: '', 首次错题: '', 未做题目: '1×0 2×0 3×0 1×0', 全部题目: '1×0 2×0 3×0 1×0' }],
])('selects the questions for each tab of the review: %s', (_, homework, expected) => {
  const questionsByTab = reviewFilters.map(filter => [filter.title, getReviewedQuestions(homework, task, filter).map(row => `${row.position}×${row.redoCount}`).join(' ')])
  expect(Object.fromEntries(questionsByTab)).toEqual(expected)
  expect(countHomeworkQuestions(homework.subHomework)).toBe(4)
  expect(getReviewedQuestions(homework, oralTask, reviewFilters[3]!)).toEqual([])
})

it('counts a question twice if it is read aloud in two forms, and counts the questions of the latest submission', () => {
  const { homework_content } = task
  const info = { type: 'plminus', contrast: { question: ['1', '2'], answer: '3' } } as QaInfo
  const shownTask = { ...homework_content, exercise: { ...emptyQa, questions: [['11', '12']], answers: ['23'], qaInfo: [info] } }
  const spokenTask = { ...shownTask, data: { ...shownTask.data, calcType: 'listenheartcal', params: { apiName: 'increaseSpeedApi' } } } as unknown as TaskRow
  expect([shownTask, spokenTask].map(homework_content => countHomeworkQuestions([{ id: 3, homework_content }]))).toEqual([1, 2])
  expect([createHomework(), createHomework(['10', '2', '', null]), createHomework(['9', '3', '4'], ['10', '2'])].map(countSubmittedQuestions)).toEqual([0, 4, 2])
})
