// @vitest-environment happy-dom
import type { HomeworkDetail } from '@/config/service'
import { mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { calculateHomeworkResult } from '@/utils/homework/homeworkResult'
import HomeworkSummary from './HomeworkSummary.vue'

// The chart is replaced by a function that renders one word, so the summary can be mounted without
// the real one.
vi.mock('@/components/student/share/RadarMap.vue', () => ({ default: () => '图表' }))

// The deadline is 2026-03-06 00:00:00. The first row finishes six hours before it, the second one
// second after it, so its title lacks “按时” and there is no poster button. 3 of 5 right answers
// give 60%, and 65 seconds are shown as 1 minute and 5 seconds.
it.each([
  ['2026-03-05 18:00:00', 3, '小新按时完成了作业：口算', '共 5 题，做对 3 题，做错 2 题，正确率：60%，用时00时01分05秒', true],
  ['2026-03-06 00:00:01', 2, '小新完成了作业：口算', '共 5 题，做对 2 题，做错 3 题，正确率：40%，用时00时01分05秒', false],
])('summarizes a homework that was finished at %s with %i right answers', (done_time, rightCount, title, totals, hasPoster) => {
  const homework: HomeworkDetail = {
    id: 1,
    homework: { title: '口算', end_time: '2026-03-06 00:00:00' },
    subHomework: [{ id: 2, homework_content: { mode: 'kszy', title: '口述作业', status: 'normal', data: { options: { text: '' } }, exercise: { questions: [], answers: [], userAnswers: [], questions1: [], answers1: [], userAnswers1: [] } } }],
    studentSubHomework: [{ sub_homework_id: 2, correct_count: rightCount, incorrect_count: 5 - rightCount, duration: 65, student_homework_content: { userAnswers: [], userAnswers1: [] } }],
    done: 1,
    comment: '很好',
    totalTime: 65,
    correctRate: '',
    done_time,
  }
  // The calculated fields are spread last, so they win over fields of the same name in the raw
  // homework.
  const summary = mount(HomeworkSummary, { props: { work: { ...homework, ...calculateHomeworkResult(homework) }, name: '小新' } })
  // Runs of whitespace become one space, so that line breaks in the template don't matter.
  const text = summary.text().replace(/\s+/g, ' ')
  expect(text).toContain(title)
  expect(text).toContain(totals)
  expect(text).toContain('老师评语：很好')
  expect(text.includes('炫耀一下')).toBe(hasPoster)
})
