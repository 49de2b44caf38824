// @vitest-environment client
import type { DrillSetupState } from './useDrillSetup'
import { expect, it, vi } from 'vitest'
import * as questions from '@/api/questions'
import { dbz } from '@/forms'
import { deviceQuestionModes, wholeQuestionModes } from '@/forms/modesAndMessages'
import { renderComponent, stubBrowserGlobals } from '@/testing/renderComponent'
import FooterMain from './FooterMain.vue'
import ModeCfg from './ModeCfg.vue'
import { useDrillSetup } from './useDrillSetup'

const alerts = vi.hoisted(() => [] as string[])
vi.mock('@/utils/notice', () => ({ alert: (text: string) => alerts.push(text) }))

// The real component imports styles, which can't be loaded outside a browser.
vi.mock('@/components/baseComp/form/SelectBox.vue', () => ({ default: {} }))

it('shows default mode settings if the screen provides none', () => {
  stubBrowserGlobals()
  const renderText = (v2: boolean) => renderComponent(ModeCfg, { v2, questions: { kind: 'chain', modes: v2 ? wholeQuestionModes : deviceQuestionModes, written: [], strokes: 2 } }).page.textContent
  expect(renderText(true)).toBe('看心算听心算看珠算听珠算算式类型横展示时长秒')
  expect(renderText(false)).toBe('看心算听心算闪电算马拉松看珠算是否滚动竖算式类型竖展示时长秒影像笔数')
  expect(renderComponent(FooterMain, {}).page.textContent).toBe('练习竞技闯关')
})

it('shows the reason if no questions can be generated', async () => {
  stubBrowserGlobals()
  vi.spyOn(questions, 'generateQuestions').mockRejectedValueOnce(new Error('没有这样的题目'))
  let setup: DrillSetupState<any>
  renderComponent({
    setup() {
      setup = useDrillSetup(dbz('student'))
      return () => null
    },
  }, {})
  await setup!.startDrill('practice')
  expect(alerts).toEqual(['没有这样的题目'])
  expect(setup!.practice.currentView.value.view).toBe('main')
})
