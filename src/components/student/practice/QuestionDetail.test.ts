// @vitest-environment happy-dom
import type { CalcCfg } from '@/config/exercise'
import { mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { getText } from '@/testing/readQuestions'
import { parseQaData } from '@/utils/answerReview'
import QuestionDetail from './QuestionDetail.vue'

vi.mock('@/composables/useView', () => ({ useView: () => () => {} }))
vi.mock('@/components/baseComp/abacus/canvas', () => ({}))
vi.mock('./QuestionDemonstration.vue', () => ({ default: {} }))

it.each([
  ['8', '我的答案：8'],
  ['7--8', '我的答案：7 , 8'],
  [undefined, '答案：7'],
])('shows the child\'s answer %j as "%s"', (givenAnswer, text) => {
  const detail = mount(QuestionDetail, { props: { question: parseQaData(['3', '4'], '7', givenAnswer), cfg: { calcType: 'watchheartcal' } as CalcCfg } })
  expect(getText(detail.element)).toContain(`3+4=${text.replace(/\s/g, '')}`)
})
