// @vitest-environment happy-dom
import type { CalcOptionsRow } from '@/config/exercise'
import { mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { getText } from '@/testing/readQuestions'
import ResultMain from './ResultMain.vue'

vi.mock('@/components/baseComp/abacus/canvas', () => ({}))

/**
 * Mounts the result of one drill with two questions, 1+2 and 3+4, whose right answers are 3 and 7.
 * If `userAnswers` is shorter than two, the remaining questions count as unanswered.
 */
function renderResult(userAnswers: string[], props: Partial<InstanceType<typeof ResultMain>['$props']> = {}) {
  const row = {
    title: '第一项',
    data: { exerciseMode: 'settopic', calcType: 'watchheartcal', gameType: 'practice', options: {} },
    qa: { questions: [['1', '2'], ['3', '4']], answers: ['3', '7'], userAnswers, questions1: [], answers1: [], userAnswers1: [] },
  } as unknown as CalcOptionsRow
  return mount(ResultMain, { props: { data: [row], ...props } })
}
const renderText = (...resultArguments: Parameters<typeof renderResult>) => renderResult(...resultArguments).text()

it('shows the child\'s answer to each question, and the right answer if there is none', async () => {
  // The answer 5 belongs to the first question. The second has none, so its card shows the right
  // answer 7.
  const result = renderResult(['5'])
  const cards = result.findAll('.card')
  expect(cards.map(card => getText(card.element))).toEqual([expect.stringContaining('答案：5'), expect.stringContaining('答案：7')])
  // Clicking a card opens its question in the detail area, so the same area must show another
  // question after each click.
  for (const [index, expectedText] of ['1+2=我的答案：5', '3+4=答案：7'].entries()) {
    await cards[index]!.trigger('click')
    expect(getText(result.get('.detail').element)).toContain(expectedText)
  }
})

it('shows a message instead of an empty list if there are no wrong answers', () => {
  // The title of the drill tells whether the list is rendered: it appears with the wrong answer 8,
  // but not when a message takes the place of the list.
  expect(renderText(['3', '8'], { visibleErrorQu: true })).toContain('第一项')
  const allRight = renderText(['3', '7'], { visibleErrorQu: true })
  expect(allRight).toContain('没有做错的题目')
  expect(allRight).not.toContain('第一项')
  // An unanswered question gets its own message here, and must not be reported as if everything
  // were right.
  const unanswered = renderText(['3'], { visibleErrorQu: true })
  expect(unanswered).toContain('有1题没有做')
  expect(unanswered).not.toContain('没有做错的题目')
})

it('offers to repeat the wrong questions, unless the parent component turns this off', () => {
  expect(renderText(['3', '8'])).toContain('错题重做')
  expect(renderText(['3', '7'])).not.toContain('错题重做')
  expect(renderText(['3', '8'], { visibleOnlyErrorQu: false })).not.toContain('错题重做')
})

it('counts a question that the child hasn\'t answered as wrong', () => {
  // One right answer of two questions gives 50%. The unanswered question is part of the wrong ones
  // in these totals.
  expect(getText(renderResult(['3']).element)).toContain('共2题，做对1题，做错1题，正确率：50%')
})
