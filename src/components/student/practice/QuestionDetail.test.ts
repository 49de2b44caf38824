// @vitest-environment client
import type { CalcCfg } from '@/config/exercise'
import { beforeEach, expect, it, vi } from 'vitest'
import { renderComponent, stubBrowserGlobals } from '@/testing/renderComponent'
import { parseQaData } from '@/utils/answerReview'
import QuestionDetail from './QuestionDetail.vue'

vi.mock('@/composables/useView', () => ({ useView: () => () => {} }))
vi.mock('@/components/baseComp/abacus/canvas', () => ({}))
vi.mock('./QuestionDemonstration.vue', () => ({ default: {} }))
beforeEach(stubBrowserGlobals)

it.each([
  ['8', '我的答案：8'],
  ['7--8', '我的答案：7 , 8'],
  [undefined, '答案：7'],
])('shows the child\'s answer %j as "%s"', (givenAnswer, text) => {
  const { page } = renderComponent(QuestionDetail, { question: parseQaData(['3', '4'], '7', givenAnswer), cfg: { calcType: 'watchheartcal' } as CalcCfg })
  expect(page.textContent.replace(/\s/g, '')).toContain(`3+4=${text.replace(/\s/g, '')}`)
})
