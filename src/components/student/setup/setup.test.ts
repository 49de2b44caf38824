// @vitest-environment client
import type { DrillSetupState } from './useDrillSetup'
import { expect, it, vi } from 'vitest'
import { h, nextTick, reactive } from 'vue'
import * as questions from '@/api/questions'
import { createServiceModeSettings } from '@/config/trainingModes'
import { dbz, plminusV2 } from '@/forms'
import { deviceQuestionModes, wholeQuestionModes } from '@/forms/modesAndMessages'
import { renderComponent, stubBrowserGlobals } from '@/testing/renderComponent'
import DrillForm from './DrillForm.vue'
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

it('offers the training modes of the selected question type, and selects another mode if necessary', async () => {
  stubBrowserGlobals()
  const form = plminusV2('student')
  const record = reactive(form.createRecord())
  const modeSettings = reactive(createServiceModeSettings())
  const { page } = renderComponent(() => h(DrillForm<typeof record>, { form, record, modeSettings, questions: form.questions(record) }), {})
  const selectAndReadMode = async (name: string) => {
    page.findButton(name)!.click()
    await nextTick()
    return modeSettings.mode
  }
  expect(await selectAndReadMode('画珠训练')).toBe('画珠训练')
  expect(await selectAndReadMode('随机题型')).toBe('画珠训练')
  expect(await selectAndReadMode('小数训练')).toBe('看心算')
  expect(page.findButton('画珠训练')).toBeUndefined()
})
