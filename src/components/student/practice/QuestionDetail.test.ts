// @vitest-environment happy-dom
import type { AbacusConfig, CalcCfg } from '@/config/exercise'
import { mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { h } from 'vue'
import { clickButtons } from '@/testing/buttons'
import { getText } from '@/testing/readQuestions'
import { parseQaData } from '@/utils/answerReview'
import QuestionDetail from './QuestionDetail.vue'

// An empty module takes the place of the canvas code, so that importing the component doesn't run
// any of it.
vi.mock('@/components/baseComp/abacus/canvas', () => ({}))
// The real abacus is drawn on a canvas. This one shows the colour of its beads as text.
vi.mock('@/components/baseComp/abacus/WorkedCalculation.vue', () => ({ default: {
  props: ['config'],
  methods: { show() {} },
  render: ({ config }: { config: AbacusConfig }) => h('p', config.abacusStyle),
} }))

// An answer with “--” holds two numbers, so “7--8” is shown as “7 , 8”. Without an answer, the
// right answer 7 appears, and the label lacks “我的”.
it.each([
  ['8', '我的答案：8'],
  ['7--8', '我的答案：7 , 8'],
  [undefined, '答案：7'],
])('shows the child\'s answer %j as "%s"', (givenAnswer, text) => {
  const detail = mount(QuestionDetail, { props: { question: parseQaData(['3', '4'], '7', givenAnswer), cfg: { calcType: 'watchheartcal' } as CalcCfg } })
  // The expected text loses its spaces before the comparison, so “7 , 8” is looked for as “7,8”.
  // The leading “3+4=” makes sure that “答案：7” isn't found inside “我的答案：7”.
  expect(getText(detail.element)).toContain(`3+4=${text.replace(/\s/g, '')}`)
})

it('demonstrates a question on an abacus with the bead colour that the teacher has chosen for the homework', async () => {
  const cfg = { calcType: 'watchheartcal', abacusConfig: { abacusStyle: 'yellow' } } as CalcCfg
  const detail = mount(QuestionDetail, { props: { question: parseQaData(['3', '4'], '7'), cfg } })
  // The replaced abacus prints its bead style, so the word “yellow” shows that the setting reached
  // it.
  await clickButtons(detail, '查看珠算演示')
  expect(detail.text()).toContain('yellow')
})
