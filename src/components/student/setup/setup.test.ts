// @vitest-environment client
import { expect, it, vi } from 'vitest'
import { deviceQuestionModes, wholeQuestionModes } from '@/forms/modesAndMessages'
import { renderComponent, stubBrowserGlobals } from '@/testing/renderComponent'
import FooterMain from './FooterMain.vue'
import ModeCfg from './ModeCfg.vue'

// The real component imports styles, which can't be loaded outside a browser.
vi.mock('@/components/baseComp/form/SelectBox.vue', () => ({ default: {} }))

it('shows default mode settings if the screen provides none', () => {
  stubBrowserGlobals()
  const renderText = (v2: boolean) => renderComponent(ModeCfg, { v2, questions: { kind: 'chain', modes: v2 ? wholeQuestionModes : deviceQuestionModes, written: [], strokes: 2 } }).page.textContent
  expect(renderText(true)).toBe('看心算听心算看珠算听珠算算式类型横展示时长秒')
  expect(renderText(false)).toBe('看心算听心算闪电算马拉松看珠算是否滚动竖算式类型竖展示时长秒影像笔数')
  expect(renderComponent(FooterMain, {}).page.textContent).toBe('练习竞技闯关')
})
