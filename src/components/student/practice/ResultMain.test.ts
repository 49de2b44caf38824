// @vitest-environment client
import type { CalcOptionsRow } from '@/config/exercise'
import { beforeEach, expect, it, vi } from 'vitest'
import { renderComponent, stubBrowserGlobals } from '@/testing/renderComponent'
import ResultMain from './ResultMain.vue'

vi.mock('@/composables/useView', () => ({ useView: () => () => {} }))
beforeEach(stubBrowserGlobals)

function renderText(userAnswers: string[], props: Partial<InstanceType<typeof ResultMain>['$props']> = {}) {
  const row = {
    title: '第一项',
    data: { exerciseMode: 'settopic', calcType: 'watchheartcal', gameType: 'practice', options: {} },
    qa: { questions: [['1', '2'], ['3', '4']], answers: ['3', '7'], userAnswers, questions1: [], answers1: [], userAnswers1: [] },
  } as unknown as CalcOptionsRow
  return renderComponent(ResultMain, { data: [row], ...props }).page.textContent
}

it('shows a message instead of an empty list if there are no wrong answers', () => {
  expect(renderText(['3', '8'], { visibleErrorQu: true })).toContain('第一项')
  const allRight = renderText(['3', '7'], { visibleErrorQu: true })
  expect(allRight).toContain('没有做错的题目')
  expect(allRight).not.toContain('第一项')
  const unanswered = renderText(['3'], { visibleErrorQu: true })
  expect(unanswered).toContain('有1题没有做答')
  expect(unanswered).not.toContain('没有做错的题目')
})

it('offers to repeat the wrong questions, unless the parent component turns this off', () => {
  expect(renderText(['3', '8'])).toContain('错题重做')
  expect(renderText(['3', '7'])).not.toContain('错题重做')
  expect(renderText(['3', '8'], { visibleOnlyErrorQu: false })).not.toContain('错题重做')
})
